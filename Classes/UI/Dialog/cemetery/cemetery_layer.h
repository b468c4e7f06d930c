#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;
class QVSocietySubject;
enum SocietyEvent : int32_t;
enum TimePoolClassify : int32_t;

/** The cemetery with two graves. The hero's ghost fire trains in the left one, which may represent
 *  that of a friend; the fire of another player may train in the right one. */
class CHomeCemeteryLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeCemeteryLayer() { m_nNewbieGuideId = 30; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnMyGraveCallback(pane::Object*);
    void btnGoldSpeedupCallback(pane::Object*);
    void btnFreeSpeedupCallback(pane::Object*);
    void btnAwardExpCallback(pane::Object*);
    void btnExpelCallback(pane::Object*);
    void btnSkillCallback(pane::Object*);
    void btnFriendCallback(pane::Object*);
    void speedUpForIngots();

    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int, int,
                           const XString&, ValueChangedEvent);
    void onSocietyChanged(QVSocietySubject*, SocietyEvent event, const XString& name);
    void onCemeteryChanged(HomeFuncEvent event, int value, const XString& name);
    void OnTimerCallback(TimePoolClassify timer, int seconds, int);

    void updateOwnerGrave();
    void updateGuestGrave();
    void showOwnCemetery();
    void showHost();
    void showFire(const QVHomeSubject& home, const XString& host);
    void showGuest(const QVHomeSubject& home, const XString& guest);
    void moveFire(bool trains, float seconds);
    void showFireLevel(int level);
    void growFire();
    void actionLevelEnd();
    void showTimeLeft();
    void showPhosphor();
    void showSaving(const char* text, float scale, float seconds);

    int shownLevel_ = 0;
    bool grows_ = false;                  // the bar is being animated through several levels
    int waiting_ = 0;                     // experience that can be collected
    pane::Vec2 firePlace_, speedUpPlace_; // positions in the layout
    pane::Weak<pane::Node> fire_, guestFire_, invitation_, recall_;
    pane::Weak<pane::Node> training_, gain_, toSecrets_, guestTraining_, emptyRoom_;
    pane::Weak<CProgressTimer> progress_;
    pane::Weak<CTTFLabel> hostExp_, saved_, level_, hostLevel_, speedUp_, ownExp_, guestSaved_,
        owner_, guest_, ownLevel_, phosphor_;
    pane::Weak<TimeCountCtl> timeLeft_, guestTimeLeft_;
    std::array<pane::Weak<CMenuTTFLabel>, 2> onlyTraining_; // the second one is for ingots
    pane::Weak<CMenuTTFLabel> goldSpeedUp_, expel_;
    std::array<PYX::Subscription, 4> subscriptions_;
};

} // namespace Hollowmere
