/*
 * Declares the page about the hero's own guild: its figures, its members and the windows for
 * announcements and management. It holds no subscription; the dialog that owns the page must pass
 * guild events to OnGuildChanged. The nodes are weak pointers, except for the action bar, which
 * the page owns.
 */
#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/guild/guild_member_unit.h"
#include "Classes/subject/guild_subject.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CProgressTimer;
class CTTFLabel;
class CommonPageScroll;
class EditAnnouncementLayer;
class GuildMemberEdit;

/** The hero's guild and its members. */
class GuildInfoLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    // Can be called while the page is hidden, so it must not rely on the page being visible.
    void OnGuildChanged(GuildEvent event, int value, const XString& name);

private:
    void btnLeaveGuildCallback(pane::Object*);
    void btnDismissGuildCallback(pane::Object*);
    void btnAnnouncementCallback(pane::Object*);
    void onListUnitClicked(pane::Node* row);
    void onOpenEditMemeber(pane::Node* bar);

    void askMembers();
    void updateList();
    void updateInfo();
    void updateRights();
    void updateMemberCount();
    void updateAmmouncement(const XString& text);
    void updateExp(uint32_t experience);

    pane::Weak<CommonPageScroll> members_;
    pane::Weak<CTTFLabel> name_, level_, count_, rank_, experienceText_, announcement_, master_;
    pane::Weak<CProgressTimer> experience_;
    pane::Weak<pane::Node> leave_, announce_, dismiss_;
    pane::Weak<pane::Sprite> crest_;
    pane::Own<GuildSocietyBtnsLayer> actions_; // not always in the node tree
    // The editor and the management window are empty until first opened, so they need a check.
    pane::Weak<EditAnnouncementLayer> editor_;
    pane::Weak<GuildMemberEdit> management_;
};

} // namespace Hollowmere
