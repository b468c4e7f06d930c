#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

class CTTFLabel;
class QVFriendBattle;
class QVPopulaceUnit;

/** The map of monsters that no hero beats alone. Monsters beaten today lie on the ground. */
class DungeonFriendMap : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonFriendMap() { m_nNewbieGuideId = 20; } // that of its battles
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void update(float seconds) override;
    /** Null before the map is first shown. */
    SceneWithRole* get_Map() const { return copy_ ? copy_->get_Scene() : nullptr; }
    void FreshDungeon(QVFriendBattle* battles, int event);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    /** Opens the page with the allies against the last opponent. */
    void InviteAgain();

private:
    void inviteAgainst(const QVPopulaceUnit& unit);
    void leaveCallback(pane::Object*);
    void load();
    void advise();
    void showRecommendedPower(const QVPopulaceUnit& unit);

    pane::Weak<CopyLayer> copy_;
    pane::Weak<CTTFLabel> advice_;
    std::vector<pane::Weak<pane::Node>> powers_; // below the opponents
    uint32_t opponent_ = 0;                      // the last one against whom the hero has invited
    PYX::Subscription ofBattles_, ofGuild_;
};

} // namespace Hollowmere
