/*
 * Connects the switches of the settings dialog with the parts of the game that own their state.
 * showSwitches copies the state into the check boxes, and the callbacks sound, hide and energy
 * carry a changed box back and then save the profile. The remaining callbacks reset the spending
 * reminders, leave the game or open the support page.
 */
#include "Classes/UI/Dialog/settings/set_up_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/settings/support_layer.h"
#include "Classes/application/activity.h"
#include "Classes/application/config.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "Classes/application/sound.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <cstring>

namespace Hollowmere {

const LayoutNeeds CSetUpLayer::kNeeds = NeedsOf<CSetUpLayer>("ui/config/ui_config_set_up.xml")
                                            .part(12001, &CSetUpLayer::music_)
                                            .part(12002, &CSetUpLayer::hidesPlayers_)
                                            .part(12003, &CSetUpLayer::changePassword_)
                                            .part(12004, &CSetUpLayer::lowEnergy_)
                                            .callback("sound", &CSetUpLayer::sound)
                                            .callback("hide", &CSetUpLayer::hide)
                                            .callback("energy", &CSetUpLayer::energy)
                                            .callback("ResetGoldInfo", &CSetUpLayer::ResetGoldInfo)
                                            .callback("ReturnLogin", &CSetUpLayer::ReturnLogin)
                                            .callback("ExitGame", &CSetUpLayer::ExitGame)
                                            .callback("Support", &CSetUpLayer::Support);

// Looks up callbacks by the name given in the layout. BindAcc is answered here because kNeeds
// doesn't list it; other names go to the base class. The name must not be null, as strcmp reads
// it.
MenuCallback CSetUpLayer::getMenuSelectorFunc(const char* name) {
    // The layouts of other channels have a button for this.
    if (strcmp(name, "BindAcc") == 0) return static_cast<MenuCallback>(&CSetUpLayer::BindAcc);
    return CommonFullScreenFuncLayer::getMenuSelectorFunc(name);
}

bool CSetUpLayer::initAfterCreate() {
    showSwitches();
    return true;
}

void CSetUpLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    // The state belongs to other objects and may have changed while the dialog was hidden, so it
    // is read again each time the dialog is shown.
    showSwitches();
    if (!changePassword_) return;
    changePassword_->setVisible(false);
    changePassword_->setString(TR("修改密码"));
}

void CSetUpLayer::showSwitches() {
    if (music_) music_->setChecked(GameSound::shared()->get_CanPlayMusic());
    const auto* scene = GameScenes::shared()->get_MainGameScene();
    // Without a main game scene there is nobody to hide, and the box shows as unchecked.
    if (hidesPlayers_) hidesPlayers_->setChecked(scene && scene->get_HidesOtherPlayers());
    if (lowEnergy_) lowEnergy_->setChecked(GameConfig::shared()->get_LowEnergyModel());
}

void CSetUpLayer::sound(pane::Object*) {
    // The box is the source here: its state is copied, not toggled, so the setting can't end up
    // opposite to what the player sees.
    if (music_) GameSound::shared()->set_CanPlayMusic(music_->getChecked());
    GameConfig::shared()->saveProfile();
}

void CSetUpLayer::hide(pane::Object*) {
    auto* scene = GameScenes::shared()->get_MainGameScene();
    // The scene holds this setting, so without a scene the press changes nothing there.
    if (hidesPlayers_ && scene) scene->setHideOrShowOtherPlayers(hidesPlayers_->getChecked());
    GameConfig::shared()->saveProfile();
}

void CSetUpLayer::energy(pane::Object*) {
    if (lowEnergy_) GameConfig::shared()->set_LowEnergyModel(lowEnergy_->getChecked());
    GameConfig::shared()->saveProfile();
}

void CSetUpLayer::ResetGoldInfo(pane::Object*) {
    auto* config = GameConfig::shared();
    // Removing the whole "Affirm" node drops the stored choices together, which is why the message
    // can say that all reminders are on again. Saving at once keeps this for the next run.
    config->get_Profile().DelNode("Affirm", true);
    config->saveProfile();
    inform(TR("元宝消费提醒已全部开启"));
}

void CSetUpLayer::ReturnLogin(pane::Object*) {
    // The action captures nothing, so it doesn't depend on this layer. It logs out first and then
    // changes the scene. LogoutGame gets 0 here, where the program goes on running, and 1 in
    // ExitGame, where the loop ends.
    ask(this, TR("确定要返回登录界面么？"),
        [] {
            Activity::shared().LogoutGame(0);
            GameScenes::shared()->SwitchTo_LoginScene(false);
        },
        {.title = TR("返回登录"), .picture = "ui/image/icon/matter/key.png"});
}

void CSetUpLayer::ExitGame(pane::Object*) {
    // Unlike ReturnLogin, this asks no question first. The logout has to come before the loop is
    // told to end.
    Activity::shared().LogoutGame(1);
    pane::Loop::shared().end();
}

void CSetUpLayer::Support(pane::Object*) {
    // The page hides itself instead of closing, so later presses find it and just show it again.
    // If creating it failed, m_pSupport stays null and the next press tries once more.
    if (!m_pSupport) m_pSupport = makeFromLayout<SupportLayer>(this);
    if (m_pSupport)
        m_pSupport->setVisible(true);
    else
        PYX::Log("CSetUpLayer::SupportLayer() failed: can not create m_pSupport");
}

} // namespace Hollowmere
