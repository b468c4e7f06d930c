#include "Classes/UI/Dialog/equipment/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/dialogs.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/world.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"

namespace Hollowmere {

void DialogCatalogue::openEquipKitbagDialog() {
    GameDialogs::shared()->kitbagMode = Kitbag_Equipment;
    with(getEquipLayer(true), [&](auto& open) { display().popTopmostUI(&open); });
    with(getEquipLayer(), [&](auto& equipment) {
        show(equipment, Fullscreen, kNoCorner, Unguided);
        showBackpack(Wallet_Backpack);
        display().openNewbieGuidLayer(&equipment, true, 0, 0);
    });
}

void DialogCatalogue::openRoleAttDialog() {
    GameDialogs::shared()->kitbagMode = Kitbag_RoleAttributes;
    with(getEquipLayer(true), [&](auto& open) { display().popTopmostUI(&open); });
    with(getEquipLayer(), [&](auto& equipment) {
        show(equipment, Fullscreen, kNoCorner, Unguided);
        const auto owner = GameWorld::shared()->get_LeadPlayer();
        if (!owner) return;
        const auto unit = owner->get_EquipableUnit(owner->curEquipUnitIndex);
        with(getRoleAttLayer(), [&](auto& values) {
            values.refresh(unit->get_BattleAttribute());
            showBeside(values);
        });
    });
}

void DialogCatalogue::notifyRoleAttDialog(const BattleAttribute* attributes) {
    with(getRoleAttLayer(true), [&](auto& values) { values.refresh(attributes); });
}

void DialogCatalogue::openTargetDialog() {
    if (!ViewedPlayer) return;
    display().setTargetRoleDataShowOrHide(false); // else it shows dimly behind the dialog
    with(getTargetEquipLayer(), [&](auto& equipment) {
        equipment.showTargetEquip(ViewedPlayer);
        GameDialogs::shared()->kitbagMode = Kitbag_OtherPlayer;
        show(equipment, Fullscreen, kNoCorner, Unguided);
        with(getRoleAttLayer(), [&](auto& values) {
            values.refresh(ViewedPlayer->get_BattleAttribute());
            showBeside(values);
        });
        display().openNewbieGuidLayer(&equipment, true, 0, 0);
    });
}

void DialogCatalogue::showBackpack(WalletClassify wallet) {
    with(getKitbagLayer(), [&](auto& bag) {
        showBeside(bag);
        if (const auto owner = GameWorld::shared()->get_LeadPlayer())
            bag.BindWallet(owner->get_Wallet(wallet));
    });
}

void DialogCatalogue::closeKitbagPartner() {
    const auto close = [this](auto& partner) { display().popTopmostUI(&partner); };
    switch (GameDialogs::shared()->kitbagMode) {
    case Kitbag_Equipment:
    case Kitbag_RoleAttributes:
        return with(getEquipLayer(true), close);
    case Kitbag_Store:
        return with(getShopLayer(true), close);
    case Kitbag_TreasureShop:
        return with(getTreasureShopLayer(true), close);
    case Kitbag_OtherPlayer:
        return with(getTargetEquipLayer(true), close);
    case Kitbag_ArenaShop:
        return;
    }
}

} // namespace Hollowmere
