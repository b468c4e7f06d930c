#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/subject/guild.h"

#include <optional>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CTTFLabel;

class GuildMemberUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(const QVGuildMemberInfo& member);
    const XString& player() const { return player_; }

private:
    static constexpr size_t kLabels = 5;

    XString player_;
    /** Name, level, profession, contribution and position. */
    std::array<pane::Weak<CTTFLabel>, kLabels> labels_;
    std::array<std::optional<pane::Rgb>, kLabels> colors_; // colours in the layout
    pane::Weak<pane::Sprite> figure_;
    PictureRequest picture_;
};

/** The possible actions with a member or an applicant. */
class GuildSocietyBtnsLayer : public PlayerActions {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Called with this bar when its player is to be managed. */
    void setListener(pane::Link<pane::Node*> listener) { listener_ = listener; }
    void setExpelBtnVisible(bool visible);
    /** Does nothing for the hero itself. */
    void toggleFor(pane::Node& row, const XString& name);

private:
    void btnExpelCallback(pane::Object*);

    pane::Weak<pane::Node> manage_;
    pane::Link<pane::Node*> listener_;
};

} // namespace Hollowmere
