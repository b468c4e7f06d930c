/*
 * Declares a popup with one icon for each ceremony place, buttons to attend and to call a monster,
 * and a handler for guild events. Controls and icons are held by weak pointers, so they can be
 * gone while the layer lives and need a test before use. The guild subscription is a member, so
 * its lifetime is tied to the layer's.
 */
#pragma once

#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/subject/guild_subject.h"

#include <array>

namespace Hollowmere {

class CCeremonyIconCtl;
class CMenuTTFLabel;
class CTTFLabel;

/** Six places around a circle, for members or bought ghosts. When all are taken, a spirit comes. */
class GuildCeremonyLayer : public GuildPopup {
public:
    static const LayoutNeeds kNeeds;
    static constexpr char kSpirit[] = "act/headless_general.act";

    GuildCeremonyLayer() { m_nNewbieGuideId = 9; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

private:
    void btnAttendCeremonyCallback(pane::Object*);
    void btnMonsterCallback(pane::Object*);
    void OnGuildChanged(GuildEvent event, int value, const XString& name);
    void playAnimations(bool on);
    void endAnimations(float);
    void updateCeremonyIcons();
    void updateCeremonyIcon(int place, const XString& name);
    void showProgress();

    // Indexed by place from 0 to kCeremonyPlaces - 1; an entry stays empty until an icon is put
    // there.
    std::array<pane::Weak<CCeremonyIconCtl>, kCeremonyPlaces> places_;
    pane::Weak<CMenuTTFLabel> join_, callMonster_;
    pane::Weak<pane::Node> summoning_, idle_, spiritsPlace_;
    StandingFigure spirit_;
    pane::Weak<CTTFLabel> lamps_;
    bool summons_ = false;
    PYX::Subscription ofGuild_;
};

} // namespace Hollowmere
