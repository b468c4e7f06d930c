#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "framework/delegate.h"

namespace Hollowmere {

class QVFriendBattle;

/** Where those are whom nobody beats alone. Who was beaten today lies there dead. */
class DungeonFriendMap : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonFriendMap() { m_nNewbieGuideId = 20; } // that of its battles
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void update(float seconds) override;
    /** Null until it was shown. */
    SceneWithRole* get_Map() const { return copy_ ? copy_->get_Scene() : nullptr; }
    void FreshDungeon(QVFriendBattle* battles, int event);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void leaveCallback(pane::Object*);
    void load();

    pane::Weak<CopyLayer> copy_;
    PYX::Subscription ofBattles_;
};

} // namespace Hollowmere
