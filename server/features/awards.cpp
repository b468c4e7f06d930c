/*
 * Turns awards into changes of a hero's values, home and wallets. objection tests an award against
 * the present state and apply carries it out untested, so objection has to come first with the
 * same award. give does both for the whole award or nothing, which keeps a price and its goods
 * together. grant splits the award instead and keeps what finds no room in waiting_, until the
 * player follows the tip and tipFollowed tries again.
 */
#include "server/features/awards.h"

#include "Classes/rules/purchase_rules.h"
#include "Classes/rules/sky_lamp_rules.h"
#include "server/features/activities.h"
#include "server/features/companions.h"
#include "server/features/home.h"
#include "server/features/item_effects.h"
#include "server/features/skills.h"
#include "server/features/tips.h"
#include "server/features/wallets.h"

#include <algorithm>
#include <bit>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr char kTip[] = "ShowBackpack"; // this tip shows its text and opens the bag

} // namespace

int32_t Awards::amount(const Hero& hero, int kind) {
    return Home::keeps(kind) ? world.get<Home>().amount(hero, HomeValue(kind)) : hero.amount(kind);
}

Award Awards::unpack(const Hero& hero, const Award& award) {
    return replace(hero, award, &Consuming::gainOnArrival);
}

Award Awards::asShown(const Hero& hero, const Award& award) {
    return replace(hero, award, &Consuming::moneyOrStamina);
}

/** Replaces goods by what they add, if `gain` knows it. */
Award Awards::replace(const Hero& hero, const Award& award, Gain gain) {
    // Amounts pass unchanged. Goods stay goods if their count is not positive, as in a price, if
    // they have no record, or if `gain` returns nothing for them.
    Award unpacked{award.amounts, {}};
    for (const auto& [id, count] : award.items) {
        const auto* item = count > 0 ? theAtt.Find<ItemAttribute>(id) : nullptr;
        const Award added = item ? (world.get<Consuming>().*gain)(hero, *item, count) : Award();
        if (added.empty())
            unpacked.items.emplace_back(id, count);
        else
            unpacked.add(added);
    }
    return unpacked;
}

std::string Awards::objection(const Hero& hero, const Award& packed) {
    const Award award = unpack(hero, packed);
    for (const auto& [kind, change] : award.amounts) {
        if (kind == Value_Experience) continue; // there is no limit
        // The sum has 64 bits, because two large 32-bit numbers could overflow before the limit is
        // tested. With 100 owned, a change of -150 gives -50, which is reported as a shortage.
        const int64_t after = int64_t(amount(hero, kind)) + change;
        if (after < 0) return Hero::shortageOf(kind);
        if (after > Hero::kMostMoney) return "你已经带不下更多了";
        // Only a gain needs room, so lamps can still be spent while they are full.
        if (kind == Value_SkyLamps && change > 0 && !SkylampState::HasRoom(amount(hero, kind)))
            return "天灯已满";
    }
    return world.get<Wallets>().objection(hero, award.items);
}

// Tests nothing itself: give and grant call it right after objection returned an empty text for
// the same award.
void Awards::apply(Hero& hero, const Award& packed) {
    const Award award = unpack(hero, packed);
    for (const auto& [kind, change] : award.amounts) {
        if (Home::keeps(kind))
            world.get<Home>().changeAmount(hero, HomeValue(kind), change);
        else
            hero.changeAmount(kind, change);
        // A daily mission asks for a purchase, which is refused while the stamina is full.
        if (kind == Value_Stamina && change > 0)
            world.get<Activities>().count(hero, Activity::RestoreStamina);
    }
    world.get<Wallets>().exchange(hero, award.items);
}

bool Awards::give(Hero& hero, const Award& award) {
    const std::string reason = objection(hero, award);
    if (reason.empty())
        apply(hero, award);
    else
        hero.refuse(reason);
    return reason.empty();
}

std::string Awards::objectionToScroll(const Hero& hero, const ItemAttribute& item) {
    return ObjectionToScroll(
               item,
               {hero.level(), hero.vipLevel(), hero.value(Value_BuddyRank),
                &world.get<Home>().of(hero),
                [&](uint8_t skill) { return world.get<Skills>().isUnlocked(hero, skill); },
                [&](const _GUID& buddy) { return world.get<Companions>().find(hero, buddy) != 0; }})
        .c_str();
}

bool Awards::sell(Hero& hero, const ItemSaleAttribute& line) {
    const auto* swapped = line.Swap ? theAtt.Find<ItemAttribute>(line.Swap) : nullptr;
    // A swapped item without a record is refused here, or else the purchase below would fall back
    // to the money price. A negative price would pay the player.
    if (!line.ItemRecord || line.Money < 0 || line.NSwap < 0 || (line.Swap && !swapped)) {
        hero.refuse("没有这件物品");
        return false;
    }
    if (const std::string reason = objectionToScroll(hero, *line.ItemRecord); !reason.empty()) {
        hero.refuse(reason);
        return false;
    }
    // Goods and price form one award, the price as a negative number, so give does both or
    // neither. A row of 3 items at a price of 20 becomes +3 items and -20 money.
    Award purchase;
    purchase.add(line.ItemRecord.get(), line.NItem);
    if (swapped)
        purchase.add(swapped, -line.NSwap);
    else
        purchase.add(line.MoneyT, -line.Money);
    return give(hero, purchase);
}

Award Awards::grant(Hero& hero, const Award& award) {
    if (objection(hero, award).empty()) {
        apply(hero, award);
        return award;
    }
    Award given, left;
    const auto offer = [&](const Award& part) {
        // A part that fits is applied at once, so the test of the next part already counts the
        // room it took.
        const bool fits = objection(hero, part).empty();
        if (fits) apply(hero, part);
        (fits ? given : left).add(part);
    };
    for (const auto& amount : award.amounts) offer({{amount}, {}});
    for (const auto& [id, count] : award.items) {
        const auto fits = [&, item = id](int32_t pieces) {
            return objection(hero, {{}, {{item, pieces}}}).empty();
        };
        int32_t room = 0; // pieces; found bit by bit, because each try copies the bag
        // Starts with the highest power of two in count and halves it. With count 13 and room for
        // 6, step 8 fails, 4 and 2 succeed and 1 fails: 6 pieces after four tries.
        for (auto step = int32_t(std::bit_floor(uint32_t(count))); step > 0; step /= 2)
            if (room + step <= count && fits(room + step)) room += step;
        if (room > 0) offer({{}, {{id, room}}});
        if (room < count) offer({{}, {{id, count - room}}});
    }
    if (left.empty()) return given;
    world.noteChange();
    // The tip lists everything that waits, including earlier leftovers, while its reason concerns
    // only the new ones.
    const Award& all = waiting_[hero].add(left);
    world.get<Tips>().add(hero, kTip, "有东西等你取",
                          "那时" + objection(hero, left) + "，都替你留着：" + all.describe());
    return given;
}

/** Awards that still don't fit into the bag keep waiting, with a new tip. */
void Awards::tipFollowed(Hero& hero, const std::string& kind) {
    if (kind != kTip) return;
    // The store is emptied before grant runs, because grant adds to it what still has no room.
    // Otherwise these goods would wait there twice.
    const Award taken = grant(hero, std::exchange(waiting_[hero], {}));
    hero.tell(taken.empty() ? objection(hero, waiting_[hero]) : "领到了" + taken.describe());
}

/** Removes the goods of records that no longer exist: there would never be room for them. */
void Awards::begin() {
    for (const auto& hero : world.heroes()) {
        Award& left = waiting_[*hero];
        const auto gone = std::erase_if(
            left.items, [](const auto& item) { return !theAtt.Find<ItemAttribute>(item.first); });
        if (gone > 0 && left.empty()) world.get<Tips>().remove(*hero, kTip);
    }
}

std::unique_ptr<Feature> make_awards(World& world) {
    return std::make_unique<Awards>(world);
}

} // namespace peers
