#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/rules/home_functions.h"
#include "Classes/unit/Forward.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

#include <array>
#include <memory>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CommonGrid;
class CProgressTimer;
class CTTFLabel;
class QVHomeSubject;
class UnitColumn;

/** Ceremonies in the hall: a buddy is trained for some hours. The player chooses the buddy, the
 *  quality and the duration. While a ceremony is running, the dialog shows its values. */
class CHomeBuddyTrainLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeBuddyTrainLayer() { m_nNewbieGuideId = 39; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** 0 is the hero, n his n-th companion. */
    void ChooseUnit(int unit);

private:
    using Unit = std::shared_ptr<QVEquipableUnit>;

    void btnStartCallback(pane::Object*);
    void btnCompleteCallback(pane::Object*);
    void onExpRateCtlClicked(pane::Node* cell);
    void onTimeChooseCtlClicked(pane::Node* cell);
    void OnBuddyClicked(const Unit& buddy);
    void onSingleValueChanged(SingleValueClassify kind, int value, int rankId, ValueChangedEvent);
    void onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int, int, const XString&,
                           ValueChangedEvent);
    bool refuseWhileRunning(const char* why) const;
    void start(const Unit& buddy);

    void fillChoices();
    void updateShow();
    void showPupil(const Unit& running);
    void showBuddy();
    void updateExpProgress(bool animated);
    void showChoosedData();
    void showTrainData(const QVHomeSubject& home);
    void updateTrainTimer();
    void updateChoosedTrainRule();
    void celebrateLessons(float);

    /** The buddy in training, as it was when the dialog showed it first. */
    struct Pupil {
        Unit unit;
        int level = 0, life = 0;
    } before_;
    unsigned rate_ = 0, time_ = 0; // rows of the table
    pane::Weak<UnitColumn> buddies_;
    pane::Weak<CommonGrid> rates_, times_;
    pane::Weak<pane::Sprite> pupil_, candidate_; // in the ceremony, or chosen for the next one
    pane::Weak<pane::Sprite> colors_;
    pane::Weak<CProgressTimer> progress_;
    pane::Weak<CTTFLabel> progressText_, level_, gain_, duration_, runningGain_;
    pane::Weak<pane::Node> smoke_, start_, complete_, choice_, ceremony_;
    pane::Weak<IconValueCtl> price_;
    pane::Weak<TimeCountCtl> timeLeft_;
    PictureRequest picture_, colorsPicture_, candidatePicture_;
    std::array<PYX::Subscription, 3> subscriptions_;
    PYX::Subscription ofBuddies_;
};

} // namespace Hollowmere
