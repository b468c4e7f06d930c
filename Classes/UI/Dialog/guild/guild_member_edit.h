/*
 * Declares the window for managing one guild member and the window for writing the announcement,
 * both of which are hidden rather than destroyed when closed.
 */
#pragma once

#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/subject/guild.h"
#include "engine/menu.h"

namespace Hollowmere {

class CTTFLabel;
class CTextField;

/** The actions of leaders with a member. */
class GuildMemberEdit : public GuildPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    // Has to come before the buttons are used, since they act on the name it stores.
    void initData(const QVGuildMemberInfo& member);
    const XString& player() const { return player_; }

private:
    void btnMasterCallback(pane::Object*);
    void btnViceMasterCallback(pane::Object*);
    void btnNewbieCallback(pane::Object*);
    void btnKickoutCallback(pane::Object*);

    // The member shown at present. Questions to the player copy it, because it changes with the
    // next initData.
    XString player_;
    PictureRequest picture_;
    pane::Weak<CTTFLabel> name_, level_, position_, contribution_, presence_;
    // Enabled and visible only where the hero's position permits the action.
    pane::Weak<pane::MenuItem> master_, officer_, member_, expel_;
};

/** The window in which the guild's announcement is written. */
class EditAnnouncementLayer : public GuildPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void btnConfirmCallback(pane::Object*);

    pane::Weak<CTextField> text_;
};

} // namespace Hollowmere
