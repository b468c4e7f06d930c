/*
 * Plans blows on worn pieces and searches for the piece that gets the next one. PlanBlow() works
 * out the steps and their price, takesBlow() adds the test for enough stones, and findPiece()
 * walks the wearer's ordinary slots with either condition. PieceToHit() widens the search in
 * stages, from the selected piece to its wearer, then to the fighters of the team, and last to
 * blows of a single step.
 */
#include "Classes/UI/Dialog/forging/next_piece.h"

#include "Classes/application/lead_hero.h"
#include "Classes/rules/forging_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/team_order.h"

namespace Hollowmere {

int CountForgeStones() {
    const auto home = heroSubject<QVHomeSubject>();
    return home ? home->GetForgeStoneAmount() : 0;
}

ForgePlan PlanBlow(const WornPiece& piece, unsigned most) {
    ForgePlan plan;
    // An empty slot leaves the plan at its defaults. A piece with goods must also have a wearer,
    // whose level is read here.
    if (piece.goods)
        plan.steps =
            PlanForging(*piece.goods->Attribute, piece.goods->ForgeLev, piece.wearer->get_Level(),
                        most, CountForgeStones(), plan.money, plan.stones);
    return plan;
}

static bool takesBlow(const WornPiece& piece, unsigned most) {
    const ForgePlan plan = PlanBlow(piece, most);
    // Only the stones are compared. Missing money does not rule a piece out.
    return plan.steps > 0 && plan.stones <= CountForgeStones();
}

/** The first piece from that slot on for which `test` is true, or none. */
template <class Test>
static WornPiece findPiece(const std::shared_ptr<QVEquipableUnit>& wearer, size_t firstSlot,
                           const Test& test) {
    constexpr size_t kFirst = EquipSlot_FirstOrdinary, kSlots = EquipSlot_LastOrdinary + 1 - kFirst;
    for (size_t i = 0; i < kSlots; ++i) {
        // The walk wraps round, so each slot is tested once at most. With 6 slots and a start at
        // the third, the offsets are 2, 3, 4, 5, 0, 1. The difference is unsigned, so firstSlot
        // must not lie below kFirst.
        const size_t slot = kFirst + (firstSlot - kFirst + i) % kSlots;
        if (const WornPiece piece{wearer, wearer->get_Goods(Wallet_Worn, slot)}; test(piece))
            return piece;
    }
    return {};
}

WornPiece NextToForge(const std::shared_ptr<QVEquipableUnit>& wearer, unsigned most,
                      size_t firstSlot) {
    return findPiece(wearer, firstSlot,
                     [most](const WornPiece& piece) { return takesBlow(piece, most); });
}

WornPiece PieceToShow(const std::shared_ptr<QVEquipableUnit>& wearer, size_t firstSlot) {
    // Pieces that can be hit now go first. The second search drops the test for stones and asks
    // only for a possible step.
    if (const WornPiece next = NextToForge(wearer, 1, firstSlot); next.goods) return next;
    return findPiece(wearer, firstSlot,
                     [](const WornPiece& piece) { return PlanBlow(piece, 1).steps > 0; });
}

WornPiece PieceToHit(const WornPiece& selected, unsigned most) {
    const auto hero = leadHero();
    if (!hero || !selected.goods || takesBlow(selected, most)) return selected;
    const size_t slot = selected.goods->PacketSlot;
    // The search starts at the selected slot, which has just failed the same test, so in effect it
    // goes on with the slot after it.
    if (const WornPiece next = NextToForge(selected.wearer, most, slot); next.goods) return next;
    for (const auto& [fighter, fights] : TeamInOrder(hero, hero->get_RankedBuddies()))
        if (const WornPiece next = fights ? NextToForge(fighter, most) : WornPiece(); next.goods)
            return next;
    // The whole search is repeated for blows of one step. As `most` is 1 by then, it cannot
    // recurse again.
    return most > 1 ? PieceToHit(selected, 1) : selected;
}

bool IsPieceLeft() {
    const auto hero = leadHero();
    if (!hero) return false;
    for (const auto& [fighter, fights] : TeamInOrder(hero, hero->get_RankedBuddies()))
        for (size_t slot = EquipSlot_FirstOrdinary; fights && slot <= EquipSlot_LastOrdinary;
             ++slot)
            if (PlanBlow({fighter, fighter->get_Goods(Wallet_Worn, slot)}, 1).steps > 0)
                return true;
    return false;
}

} // namespace Hollowmere
