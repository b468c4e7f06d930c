/*
 * Compares the piece on display with the one shown before, and either writes its statistic plainly
 * or animates the rise. show() keeps a snapshot of the last piece in shown_, and the difference
 * between two snapshots is its only sign of progress, so it has to be called after each step and
 * also when another piece is selected. A rise counts the number up, plays the gain at the icon and
 * can end in celebrate().
 */
#include "Classes/UI/Dialog/forging/improved_piece.h"

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/att/item_rules.h"
#include "Classes/unit/goods.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

using pyx_singlebyte::XString;

static bool isMagic(const QVGoods& goods) {
    return goods.Attribute->Slot >= EquipSlot_FirstMagic;
}

XString MainStatistic(const QVGoods& goods) {
    const int kind = goods.Attribute->getValidValueIndex();
    return kind ? StatisticText(kind, goods.getValue()) : XString(TR("无"));
}

void ImprovedPiece::show(const QVEquipableUnit* wearer, int slot,
                         const std::shared_ptr<QVGoods>& goods, ItemIconCtl* icon,
                         CTTFLabel* statistic) {
    const Shown now = goods ? Shown{wearer,
                                    slot,
                                    goods->Attribute->ID,
                                    goods->ForgeLev,
                                    goods->getValue().value,
                                    int(goods->Attribute->InlaySlotCount)}
                            : Shown();
    // The snapshot is replaced before any return, so the next call compares with this one even if
    // nothing is animated. celebrate() also relies on shown_ holding the new state.
    const Shown before = std::exchange(shown_, now);
    const bool isSamePlace = before.wearer == now.wearer && before.slot == now.slot;
    // The item is left out of this test, because a step can turn the piece into another item.
    // Level 4 with value 100, then level 5 with value 120 in the same slot, is a rise.
    const bool rose = goods && isSamePlace && now.level > before.level && now.value > before.value;
    if (!isSamePlace) endGain(icon);
    // Start and end are both 0 and the function ignores its number: the text is written as a
    // whole, or emptied for an empty slot.
    if (!rose)
        return growNumber(statistic, 0, 0,
                          [&](int) { return goods ? MainStatistic(*goods) : XString(); });
    growNumber(statistic, before.value, now.value,
               [kind = goods->Attribute->getValidValueIndex()](int value) {
                   return StatisticText(kind, {value, 0});
               });
    playGain(icon, now.value - before.value);
    // An ordinary piece is celebrated only when it has become another item, a magic one at each
    // rise.
    if (now.item != before.item || isMagic(*goods)) celebrate(goods, before);
}

void ImprovedPiece::celebrate(const std::shared_ptr<QVGoods>& goods, const Shown& before) const {
    GrownThing piece{.title = goods->Attribute->Name, .goods = goods};
    // If a rank had 10 stars, level 23 would give rank 2 and 3 stars. The title counts ranks from
    // 1, so it would name rank 3.
    const int rank = int(goods->ForgeLev / kStarsOfRank),
              stars = int(goods->ForgeLev % kStarsOfRank);
    if (isMagic(*goods))
        piece.title = shown_.item != before.item ? PYX::FormatTranslated("升到%d阶", rank + 1)
                                                 : PYX::FormatTranslated("升到%d星", stars);
    piece.values = {
        {StatisticName(goods->Attribute->getValidValueIndex(), true), before.value, shown_.value}};
    if (shown_.holes > before.holes)
        piece.values.push_back({TR("宝石孔"), before.holes, shown_.holes});
    Hollowmere::celebrate(piece);
}

} // namespace Hollowmere
