#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/list_cell.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class CommonSprite;
class QVMissionDailySubject;
struct MissionDailyAttribute;
struct MissionDaily_SingleAttribute;

/** Daily missions in groups of four, and the award of each group. */
class DailyMissionLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    DailyMissionLayer() { m_nNewbieGuideId = 63; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

private:
    class DailyMissionTypeLable;
    class DailyMissionGotoLable;

    void Refresh(QVMissionDailySubject*, int event);
    void UpdataTypeLable();
    void UpdataGotoLable();
    void showReward(const QVMissionDailySubject& missions, const MissionDailyAttribute& group);
    void rewardCallback(pane::Object*);
    void TypeCallback(pane::Object* button);
    void GotoCallback(pane::Object* button);

    size_t shown_ = 0;   // index of the selected group
    bool takes_ = false; // the player has just asked for a reward
    pane::Weak<CommonPageScroll> groups_, missions_;
    pane::Weak<CMenuTTFLabel> take_;
    pane::Weak<CTTFLabel> reward_, done_;
    pane::Weak<CommonSprite> waits_, taken_, underway_;
    PYX::Subscription ofMissions_;
};

} // namespace Hollowmere
