#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"

namespace Hollowmere {

class CheckBoxButton;
class CMenuTTFLabel;
class SupportLayer;

/** Music, other players, power saving, and the logout. Each switch takes effect at once, and the
 *  part of the game that it concerns stores it; the dialog only shows the state. */
class CSetUpLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CSetUpLayer() { m_nNewbieGuideId = 13; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void sound(pane::Object*);
    void hide(pane::Object*);
    void energy(pane::Object*);
    void ResetGoldInfo(pane::Object*);
    void ReturnLogin(pane::Object*);
    void ExitGame(pane::Object*);
    void Support(pane::Object*);
    void BindAcc(pane::Object*) {} // the channel binds accounts itself
    void showSwitches();

    pane::Weak<CheckBoxButton> music_, hidesPlayers_, lowEnergy_;
    pane::Weak<CMenuTTFLabel> changePassword_;
    pane::Weak<SupportLayer> m_pSupport; // a child, created on first use
};

} // namespace Hollowmere
