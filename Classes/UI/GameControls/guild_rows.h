#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CMenuTTFLabel;
class IconValueCtl;
struct GuildContributionAtt;

/** One kind of gift to the guild. */
class ContributionCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(const GuildContributionAtt& row, unsigned index);
    bool getEnable() const { return enabled_; }
    void setEnable(bool enabled);
    /** The listener receives the button, whose parent is this row. */
    void setListener(pane::Link<pane::Object*> listener);
    unsigned index() const { return index_; }
    /** The price in ingots; 0 when it is paid in paper money. */
    int goldCost() const { return goldCost_; }

private:
    pane::Weak<pane::Sprite> icon_;
    pane::Weak<CTTFLabel> contribution_, prestige_;
    pane::Weak<CMenuTTFLabel> button_;
    pane::Weak<IconValueCtl> cost_;
    pane::Weak<Node> mark_; // visible while the hero can give
    LayoutFormat contributionFormat_, prestigeFormat_;
    PictureRequest picture_;
    unsigned index_ = 0;
    int goldCost_ = 0;
    bool enabled_ = false, payable_ = true;
};

/** A place in the ceremony. Hiding it shows an empty place; the node itself stays visible. */
class CCeremonyIconCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void setIcon(const char* picture);
    void setName(const char* name);

private:
    pane::Weak<pane::Sprite> icon_;
    pane::Weak<CTTFLabel> name_;
    PictureRequest picture_;
};

} // namespace Hollowmere
