#pragma once

#include "Classes/UI/Controller/held_press.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/UI/GameControls/yard_layer.h"
#include "Classes/rules/home_state.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

class CLabelSpriteCtl;
class HomeFuncPopupLayer;
class QVHomeSubject;

/** The player's home with its buildings, which open the dialogs of the home. */
class CHomeMainLayer : public YardLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeMainLayer() { m_nNewbieGuideId = 27; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    static constexpr size_t kBuildings = HomeState::kBuildings;
    static const LayoutNeeds kOfPopup; // the pop-up's buttons, whose callbacks are here

    void btnFuncLevupCallback(pane::Object*);
    void raiseWhileHeld(float seconds);
    void btnFuncEnterCallback(pane::Object*);
    void onFuncCtlClicked(pane::Node* control);
    void onClosedClicked(pane::Node* sign);
    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value,
                           int change, const XString& name, ValueChangedEvent how);
    void updateFuncCtls();
    void showHousehold();
    void updateFuncCtl(const QVHomeSubject& home, int building);
    void showComforts(int level);
    void pointAtWanted(float);
    void enterFunc(HomeMainFuncClassify building);
    void offerToFreeQueue(QVHomeSubject& home);
    void reveal(int building);
    void actionFuncShowEnd(pane::Node* control);

    std::array<pane::Weak<CLabelSpriteCtl>, kBuildings> buildings_;
    std::array<pane::Weak<CLabelSpriteCtl>, kBuildings - 1> closed_; // signs; the hall has none
    std::array<pane::Vec2, kBuildings> places_;                      // positions in the layout
    pane::Weak<HomeFuncPopupLayer> popup_;
    pane::Weak<pane::Node> ground_; // where the hero and its companions stand
    std::array<StandingFigure, 5> household_;
    std::array<pane::Weak<pane::Node>, 3> comforts_; // in the order in which they come
    pane::Weak<pane::Node> arrow_;
    HeldPress press_; // on the button that raises a building
    int goal_ = 0;    // the level at which a held press ends
    int awaited_ = 0; // the level that the last request brings
    int64_t moneyToKeep_ = 0;
    PYX::Subscription ofHome_;
};

} // namespace Hollowmere
