/*
 * Answers what goods can do for the hero and the buddies, and sends requests to use them. The
 * dialogs' questions start from ShownUnit, those about the team from the leading hero.
 * GainOfWearing is the core of the comparisons: TeamNeedOf runs it for each member of the team,
 * Strengthens for one unit, and both treat a missing value as no gain.
 */
#include "Classes/UI/GameControls/goods_actions.h"

#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/item_rules.h"
#include "Classes/rules/forging_rules.h"
#include "Classes/subject/foods_subject.h"
#include "Classes/subject/team_order.h"
#include "Classes/subject/wanted_piece.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

std::shared_ptr<QVEquipableUnit> ShownUnit() {
    const auto hero = leadHero();
    return hero ? hero->get_EquipableUnit(hero->curEquipUnitIndex) : nullptr;
}

bool LiesInItsPlace(const std::shared_ptr<QVGoods>& goods) {
    const auto unit = ShownUnit();
    // Compares the pointers, not the kind of item, so a stack that was replaced in the same slot
    // no longer counts as these goods.
    return unit && goods && unit->get_Goods(goods->PacketWallet, goods->PacketSlot) == goods;
}

std::shared_ptr<QVGoods> StackNow(const std::shared_ptr<QVGoods>& goods) {
    const auto unit = ShownUnit();
    if (!unit || !goods || !goods->Attribute->StackEnable) return goods;
    const auto now = unit->get_Goods(goods->PacketWallet, goods->PacketSlot);
    // If another item has moved into the slot, or it is empty, the caller gets its old goods back,
    // which may no longer lie there.
    return now && now->Attribute == goods->Attribute ? now : goods;
}

uint32_t ForgedWhenWorn(const QVEquipableUnit& unit, const ItemAttribute& item, uint32_t forged) {
    const auto worn = unit.get_Goods(Wallet_Worn, size_t(item.Slot));
    const bool takesOver = worn && TakesOverForging(item, forged, *worn->Attribute, worn->ForgeLev);
    return takesOver ? worn->ForgeLev : forged;
}

std::optional<int> GainOfWearing(const QVEquipableUnit& unit, const ItemAttribute& item,
                                 uint32_t forged) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    // The check of the slot must come before the lookup below, which uses item.Slot as an index
    // into the worn goods.
    if (!record || item.Slot < EquipSlot_FirstOrdinary || item.Slot > EquipSlot_LastOrdinary ||
        !AllowsProfession(item.RequireProf, record->Profession))
        return {};
    const auto worn = unit.get_Goods(Wallet_Worn, size_t(item.Slot));
    const uint32_t level = ForgedWhenWorn(unit, item, forged);
    // Builds a trial piece as it would be once worn: the item itself if the level stays, otherwise
    // its counterpart for the level taken over. The level has to be set before getValue. A trial
    // value of 120 against a worn 100 gives 20; with an empty slot the gain is the whole 120.
    const auto next = QVGoods::make((level == forged ? &item : ItemForgedTo(item, level))->Guid);
    if (!next) return {};
    next->set_ForgeLev(level);
    if (!worn) return next->getValue().value;
    if (worn->Attribute->getValidValueIndex() != item.getValidValueIndex()) return {};
    return next->getValue().value - worn->getValue().value;
}

// Hands out the spare pieces in the team's order. With one spare piece, three members who would
// gain and a quest that gives the item, the first takes the spare, the second gets the promise,
// and the third is returned as the wearer. Without a hero or a backpack the result is empty, with
// both flags false.
TeamNeed TeamNeedOf(const ItemAttribute& item) {
    const auto hero = leadHero();
    const auto backpack = hero ? hero->get_Wallet(Wallet_Backpack) : nullptr;
    if (!backpack) return {};
    TeamNeed need;
    int spare = backpack->NumOfItem(item.Guid);
    for (const auto& [unit, fights] : TeamInOrder(hero, hero->get_Buddies())) {
        const auto gain = GainOfWearing(*unit, item, 0);
        // Members who can't wear the piece, or not yet at their level, use up no spare and don't
        // set isMet.
        if (!gain || int64_t(item.RequireLevel) > unit->get_Level()) continue;
        // The count falls only for a member who would gain; one who already wears something as
        // good leaves the piece to the next.
        if (*gain > 0 && spare-- <= 0) {
            if (need.isPromised || !QuestThatWillGive(item)) return {unit};
            need.isPromised = true;
        }
        need.isMet = true;
    }
    return need;
}

/** Whether the unit fights better with one more, and can still eat it. */
static bool profitsFrom(const QVEquipableUnit& unit, const Item_Foods_Effector& elixir) {
    const auto hero = unit.get_Master();
    const FoodsAttribute* row = RowOrLast(theAtt.Foods, int(elixir.Lev));
    const auto foods = hero ? hero->QuerySubject<QVFoodsSubject>("Foods") : nullptr;
    // The null checks come first because the later conditions use both pointers. The required
    // level is compared with the hero's, even when a buddy is to eat.
    return row && foods && NeedsElixirs(unit, elixir.Classify) &&
           hero->get_Level() >= row->RequireLevel() &&
           foods->Test_EatFoods(hero->get_EquipableUnit(unsigned(unit.RankId)), elixir.Classify,
                                elixir.Lev);
}

bool Strengthens(const QVEquipableUnit& unit, const QVGoods& goods) {
    const ItemAttribute& item = *goods.Attribute;
    if (const auto* elixir = dynamic_cast<const Item_Foods_Effector*>(item.Effector.get()))
        return profitsFrom(unit, *elixir);
    const BattleAttribute* record = unit.get_BattleAttribute();
    // Equipment that can't be compared has no gain, and value_or turns that into 0, so it doesn't
    // strengthen.
    return record && uint32_t(record->Level) >= item.RequireLevel &&
           GainOfWearing(unit, item, goods.ForgeLev).value_or(0) > 0;
}

bool BackpackHolds(const std::function<bool(const QVGoods&)>& condition) {
    const auto hero = leadHero();
    const auto bag = hero ? hero->get_Wallet(Wallet_Backpack) : nullptr;
    // A missing backpack ends the loop at once; empty slots are skipped, so the condition always
    // gets real goods.
    for (int slot = 0; bag && slot < bag->get_SlotCount(); ++slot)
        if (const auto goods = (*bag)[size_t(slot)]; goods && condition(*goods)) return true;
    return false;
}

bool SendForGoods(const std::shared_ptr<QVGoods>& goods, uint8_t operation) {
    // This check must stay first: when it succeeds, both the goods and the shown unit exist, and
    // the next line can use them.
    return LiesInItsPlace(goods) &&
           ShownUnit()->sendUse(goods->PacketSlot, goods->PacketWallet, operation);
}

} // namespace Hollowmere
