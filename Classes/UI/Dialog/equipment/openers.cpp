#include "Classes/UI/Dialog/equipment/equip_layer.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/equipment/role_att_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/wanted_piece.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"

namespace Hollowmere {

/** Whom a quest wants to put something on, or the hero when the bag's dot says that it holds
 *  something for him. Otherwise null. */
static std::shared_ptr<QVEquipableUnit> findWearer() {
    if (const WantedPiece wanted = FindPieceToWear(); wanted.wearer) return wanted.wearer;
    const auto hero = leadHero();
    const auto strengthens = [&](const QVGoods& goods) { return Strengthens(*hero, goods); };
    return BackpackHolds(strengthens) ? hero : nullptr;
}

/** The quest that the open dialog offers to hand in, or 0. The next side panel comes with a new
 *  dialog, which has to offer it again. */
static unsigned fulfilledQuest(DialogCatalogue& dialogs) {
    const CEquipLayer* open = dialogs.getEquipLayer(true);
    return open ? open->fulfilled() : 0;
}

/** Whether the page is open: opening a side panel closes and replaces it, but the shown unit
 *  stays. */
static bool showsUnit(DialogCatalogue& dialogs) {
    const CEquipLayer* open = dialogs.getEquipLayer(true);
    return open && open->visible();
}

void DialogCatalogue::openEquipKitbagDialog() {
    const auto wearer = showsUnit(*this) ? nullptr : findWearer();
    if (const auto unit = wearer ? wearer : ShownUnit()) openKitbagOf(int(unit->RankId));
}

void DialogCatalogue::openKitbagOf(int rankId) {
    const unsigned fulfilled = fulfilledQuest(*this);
    freeSidePanels(Kitbag_Equipment);
    leadHero()->curEquipUnitIndex = unsigned(rankId);
    if (auto* equipment = getEquipLayer()) {
        equipment->offerHandIn(fulfilled);
        show(*equipment, Fullscreen, kNoCorner, Unguided);
        showBackpack(*equipment, Wallet_Backpack);
        display().openNewbieGuidLayer(equipment, true, 0, 0);
    }
}

void DialogCatalogue::openRoleAttDialog() {
    const unsigned fulfilled = fulfilledQuest(*this);
    const bool keepsUnit = showsUnit(*this);
    freeSidePanels(Kitbag_RoleAttributes);
    // It opens at the hero, although the forge may have selected somebody else.
    if (const auto hero = leadHero(); hero && !keepsUnit) hero->curEquipUnitIndex = 0;
    if (auto* equipment = getEquipLayer()) {
        equipment->offerHandIn(fulfilled);
        show(*equipment, Fullscreen, kNoCorner, Unguided);
        const auto owner = leadHero();
        if (!owner) return;
        const auto unit = owner->get_EquipableUnit(owner->curEquipUnitIndex);
        if (auto* values = getRoleAttLayer()) {
            values->refresh(unit->get_BattleAttribute());
            showBeside(*values, *equipment);
        }
    }
}

void DialogCatalogue::notifyRoleAttDialog(const BattleAttribute* attributes) {
    if (auto* values = getRoleAttLayer(true)) values->refresh(attributes);
    if (auto* bag = getKitbagLayer(true)) bag->markGoods();
}

void DialogCatalogue::openTargetDialog() {
    if (!ViewedPlayer) return;
    freeSidePanels(Kitbag_OtherPlayer);
    if (auto* equipment = getTargetEquipLayer()) {
        equipment->showTargetEquip(ViewedPlayer);
        show(*equipment, Fullscreen, kNoCorner, Unguided);
        if (auto* values = getRoleAttLayer()) {
            values->refresh(ViewedPlayer->get_BattleAttribute());
            showBeside(*values, *equipment);
        }
    }
    // Otherwise its panel would be visible behind the dialog, and the player in front of others.
    if (SceneWithRole* map = GameWorld::shared()->get_Map()) map->set_SelectedUnit(nullptr);
}

void DialogCatalogue::showBackpack(CommonLayer& partner, WalletClassify wallet) {
    if (auto* bag = getKitbagLayer()) {
        showBeside(*bag, partner);
        if (const auto owner = leadHero()) bag->BindWallet(owner->get_Wallet(wallet));
    }
}

} // namespace Hollowmere
