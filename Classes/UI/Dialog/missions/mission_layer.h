#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/mission_rows.h"
#include "Classes/subject/Forward.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class CommonGrid;
class CommonPageScroll;
enum MissionEvent : int32_t;

/** The hero's quests: the accepted ones on the left, and the details of the selected one. */
class CMissionLayer : public CommonFullScreenFuncLayer, public MissionListUnitDelegate {
public:
    static const LayoutNeeds kNeeds;

    CMissionLayer() { m_nNewbieGuideId = 35; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void onMissionListUnitClicked(unsigned mission) override;

private:
    static constexpr int kNone = -1;

    void onMissionChanged(QVMissionSubject& missions, MissionEvent event, unsigned mission);
    void updateMissionList();
    /** Returns false, and shows nothing, for a quest that the hero does not have. */
    bool updateMissionDesc(int mission);
    void choose(int mission);
    void showWhomToMeet(const MissionAttribute& record);
    void showWhereToGo(const MissionAttribute& record);
    void btnFollow(pane::Object*);

    int chosen_ = kNone; // ID of a quest
    pane::Weak<CommonPageScroll> list_;
    pane::Weak<pane::Node> none_, details_, thanks_;
    pane::Weak<pane::Node> framed_; // the picture of the place
    pane::Weak<CTTFLabel> count_, title_, content_, state_, progress_;
    pane::Weak<IconValueCtl> experience_, money_;
    pane::Weak<CommonGrid> awards_;
    pane::Weak<CommonSprite> person_, place_;
    pane::Weak<CMenuTTFLabel> follow_;
    PictureRequest portrait_, view_;
    pane::Own<pane::Texture> town_;  // the picture of the place without a quest
    PYX::Subscription subscription_; // only while the dialog is shown
};

} // namespace Hollowmere
