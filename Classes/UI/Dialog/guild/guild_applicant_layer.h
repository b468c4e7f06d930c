#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Dialog/guild/guild_member_unit.h"
#include "Classes/subject/guild_subject.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CTTFLabel;
class CheckBoxButton;

/** A player who wants to join. */
class GuildApplicantUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(const GuildApplicantNetDefine& applicant);
    const XString& player() const { return player_; }

private:
    void btnAgreeCallback(pane::Object*);
    void btnDenyCallback(pane::Object*);

    XString player_;
    pane::Weak<CTTFLabel> name_, level_, profession_;
    pane::Weak<pane::Sprite> face_;
};

/** The players who want to join the guild, and the switch that refuses all of them. */
class GuildApplicantLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void OnGuildChanged(GuildEvent event);

private:
    void chkboxForbidCallback(pane::Object*);
    void onListUnitClicked(pane::Node* row);
    void updateList();
    void updateMemberCount();
    void updateApplicantCount();
    void updateForbidCheckBox();

    pane::Weak<CommonPageScroll> applicants_;
    pane::Weak<CTTFLabel> members_, count_;
    pane::Weak<CheckBoxButton> open_;
    pane::Own<GuildSocietyBtnsLayer> actions_; // not always in the node tree
};

} // namespace Hollowmere
