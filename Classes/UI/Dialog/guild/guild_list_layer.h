#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/subject/guild_subject.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class CTextField;
class IconValueCtl;

class GuildListUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(int number, const GuildListNetDefine& guild, int mostMembers);
    const XString& guild() const { return guild_; }
    void setApplyBtnEnableState(bool mayApply, bool hasApplied);
    /** `place` counts from 0; -1 for a guild that is not in the ranking. */
    void setHundredWalkRankShow(int place);

private:
    void btnApplyCallback(pane::Object*);

    XString guild_;
    pane::Weak<CTTFLabel> number_, name_, level_, master_, members_;
    pane::Weak<CMenuTTFLabel> apply_;
    pane::Weak<pane::Sprite> crest_;
    PictureRequest badge_;
};

/** The window in which a new guild gets its name. */
class CreateGuildLayer : public GuildPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

private:
    void btnConfirmCallback(pane::Object*);
    void CreateGuild();

    pane::Weak<CTextField> name_;
    pane::Weak<IconValueCtl> price_;
};

/** All guilds. A page is requested when the player opens it. */
class GuildListLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void OnGuildChanged(GuildEvent event, int value, const XString& name);

private:
    void btnCreateGuildCallback(pane::Object*);
    void onListPageChanged(unsigned page);
    void showFounding();
    void updateList(int start);
    void showArrows();
    GuildListUnit* rowAt(unsigned index);
    void fill(GuildListUnit& row, unsigned index);
    void updateApplyBtnState(const XString& guild);

    pane::Weak<CommonPageScroll> rows_;
    pane::Weak<pane::Node> earlier_, later_, found_;
    pane::Weak<CreateGuildLayer> founding_;
    unsigned page_ = 99; // an invalid page, so that the first one counts as new
    PYX::Subscription ofPages_;
};

} // namespace Hollowmere
