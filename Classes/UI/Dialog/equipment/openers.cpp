#include "Classes/UI/Dialog/equipment/equip_layer.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/equipment/role_att_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/team_order.h"
#include "Classes/subject/wanted_piece.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"

#include <algorithm>

namespace Hollowmere {

/** The one whom a quest wants to put something on, or else one who can use something from the
 *  backpack: the unit that was shown last, or the first of the team. */
static std::shared_ptr<QVEquipableUnit> findWearer() {
    if (const WantedPiece wanted = FindWantedPiece(); wanted.wearer) return wanted.wearer;
    const auto hero = leadHero();
    if (!hero) return nullptr;
    std::vector<TeamMember> team = TeamInOrder(hero, hero->get_RankedBuddies());
    team.insert(team.begin(), {ShownUnit(), true});
    const auto wearer = std::ranges::find_if(team, [](const TeamMember& member) {
        return BackpackHolds(
            [&](const QVGoods& goods) { return Strengthens(*member.unit, goods); });
    });
    return wearer == team.end() ? nullptr : wearer->unit;
}

void DialogCatalogue::openEquipKitbagDialog() {
    freeSidePanels(Kitbag_Equipment);
    const auto* open = getEquipLayer(true);
    if (!open || !open->visible())
        if (const auto wearer = findWearer())
            leadHero()->curEquipUnitIndex = unsigned(wearer->RankId);
    if (auto* equipment = getEquipLayer()) {
        show(*equipment, Fullscreen, kNoCorner, Unguided);
        showBackpack(*equipment, Wallet_Backpack);
        display().openNewbieGuidLayer(equipment, true, 0, 0);
    }
}

void DialogCatalogue::openRoleAttDialog() {
    freeSidePanels(Kitbag_RoleAttributes);
    if (auto* equipment = getEquipLayer()) {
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
    // The panel of the selected player would be visible behind the dialog.
    display().setTargetUnit(nullptr);
    display().setTargetRoleDataShowOrHide(false);
    freeSidePanels(Kitbag_OtherPlayer);
    if (auto* equipment = getTargetEquipLayer()) {
        equipment->showTargetEquip(ViewedPlayer);
        show(*equipment, Fullscreen, kNoCorner, Unguided);
        if (auto* values = getRoleAttLayer()) {
            values->refresh(ViewedPlayer->get_BattleAttribute());
            showBeside(*values, *equipment);
        }
        display().openNewbieGuidLayer(equipment, true, 0, 0);
    }
}

void DialogCatalogue::showBackpack(CommonLayer& partner, WalletClassify wallet) {
    if (auto* bag = getKitbagLayer()) {
        showBeside(*bag, partner);
        if (const auto owner = leadHero()) bag->BindWallet(owner->get_Wallet(wallet));
    }
}

} // namespace Hollowmere
