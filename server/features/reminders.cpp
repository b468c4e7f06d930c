#include "Classes/att/role_attributes.h"
#include "Classes/rules/gems_rules.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/rules/plain_equipment.h"
#include "framework/bits.h"
#include "server/features/activities.h"
#include "server/features/bag.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/formations.h"
#include "server/features/gifts.h"
#include "server/features/home.h"
#include "server/features/missions.h"
#include "server/features/tips.h"
#include "server/opening.h"

#include <algorithm>
#include <set>

using namespace Hollowmere;

namespace peers {

namespace {

/** The reason for a reminder. */
struct Reason {
    int32_t count = 0; // 0: no reason
    _GUID unit{};      // the unit that it concerns; zero is the hero
};

// Gifts

Reason levelGifts(World&, const Hero& hero) {
    const auto& gifts = theAtt.LevelGifts;
    Reason reason;
    for (size_t i = 0; i < std::min<size_t>(gifts.size(), 32); ++i)
        reason.count += hero.level() >= gifts[i].Level &&
                        !PYX::HasBit(uint32_t(hero.value(Value_LevelGifts)), i);
    return reason;
}

/** The value is the number of days in a row * 2, plus 1 if today's award was taken. */
Reason loginAward(World&, const Hero& hero) {
    return {hero.value(Value_DailyLogin) % 2 == 0};
}

Reason totalLoginGifts(World&, const Hero& hero) {
    const auto& gifts = theAtt.TotalLoginGifts;
    Reason reason;
    for (size_t i = 0; i < std::min<size_t>(gifts.size(), 64); ++i)
        reason.count += hero.value(Value_LoginDays) >= gifts[i].Days &&
                        !PYX::HasBit(hero.longValue(kTotalLoginGifts), i);
    return reason;
}

Reason vipGifts(World&, const Hero& hero) {
    Reason reason;
    for (size_t level = 1; level < std::min<size_t>(theAtt.VipCapabilities.size(), 32); ++level)
        reason.count += hero.vipLevel() >= int32_t(level) &&
                        !PYX::HasBit(uint32_t(hero.value(Value_VipGifts)), level);
    return reason;
}

Reason salary(World& world, const Hero& hero) {
    return {isOpenTo(world, hero, Hollowmere::Feature::BuddyRank) &&
            !world.get<Activities>().today(hero, Activity::TakeSalary)};
}

// Companions

Reason newCompanion(World& world, const Hero& hero) {
    if (!isOpenTo(world, hero, Hollowmere::Feature::BuddyRank)) return {};
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records())
        if (world.get<Companions>().wouldCome(hero, *buddy)) return {1};
    return {};
}

/** Companions who don't fight although the formation has room for them. */
Reason emptyFormation(World& world, const Hero& hero) {
    const auto* formation = world.get<Formations>().current(hero);
    const auto* record =
        formation ? theAtt.Find<FormationIntensifyAttribute>(formation->id) : nullptr;
    if (!record || !isOpenTo(world, hero, Hollowmere::Feature::Formation)) return {};
    bool hasRoom = false;
    for (size_t slot = 0; slot < Formations::kSlots; ++slot)
        hasRoom |= (record->Layout >> slot & 1) && formation->slots[slot] == Formations::kNobody;
    if (!hasRoom) return {};
    return {int32_t(
        std::ranges::count_if(world.get<Companions>().hired(hero), [&](const Companion& companion) {
            return !std::ranges::count(formation->slots, companion.buddyId);
        }))};
}

// Equipment

/** The hero and the companions in the formation. */
std::set<size_t> fightersOf(World& world, const Hero& hero) {
    std::set<size_t> units{0};
    for (const Fights::Place& place : world.get<Fights>().placesOf(hero)) units.insert(place.unit);
    return units;
}

/** The first fighter with a slot of ordinary equipment for which `test` is true. */
template <class Test>
Reason findWorn(World& world, const Hero& hero, const Test& test) {
    if (!isOpenTo(world, hero, Hollowmere::Feature::Forging)) return {};
    for (const size_t unit : fightersOf(world, hero)) {
        const Wallet& worn = *world.get<Wallets>().find(hero, unit, Wallet_Worn);
        for (size_t slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
            if (slot < worn.slots.size() && test(unit, slot, worn.slots[slot]))
                return {1, world.get<Companions>().identify(hero, unit).value_or(_GUID{})};
    }
    return {};
}

/** Whether the backpack contains something that the unit could wear there. */
bool hasInBag(World& world, const Hero& hero, size_t unit, size_t slot) {
    const auto& slots = world.get<Wallets>().of(hero, Wallet_Backpack).slots;
    return std::ranges::any_of(slots, [&](const Goods& goods) {
        const auto* item = goods ? goods.item() : nullptr;
        return item && size_t(item->Slot) == slot && world.get<Bag>().mayUse(hero, unit, *item);
    });
}

/** A purchase is suggested only for what the hero neither has nor will get from a quest. */
Reason bareSlot(World& world, const Hero& hero) {
    Bag& bag = world.get<Bag>();
    const auto isCompleted = [&](uint32_t quest) {
        return world.get<Missions>().isCompleted(hero, quest);
    };
    return findWorn(world, hero, [&](size_t unit, size_t slot, const Goods& goods) {
        const auto* item =
            goods ? nullptr
                  : FindPlainEquipment(slot, bag.level(hero, unit), bag.profession(hero, unit));
        return item && hero.money(Money_Paper) >= int64_t(item->BuyPrice) &&
               !hasInBag(world, hero, unit, slot) &&
               (unit != 0 || !FindQuestThatGives(*item, hero.level(), isCompleted));
    });
}

Reason plainForging(World& world, const Hero& hero) {
    constexpr int32_t kBehind = 10; // levels
    const int32_t stones = world.get<Home>().amount(hero, HomeValue_ForgeStones);
    return findWorn(world, hero, [&](size_t unit, size_t, const Goods& goods) {
        if (!goods) return false;
        const uint32_t forged = goods.details().Forge;
        const auto* step = theAtt.GetItemForgeData(goods.item()->Slot, forged);
        return step && int32_t(forged) + kBehind <= world.get<Bag>().level(hero, unit) &&
               hero.money(Money_Paper) >= step->Money && stones >= step->Stones;
    });
}

Reason emptyHole(World& world, const Hero& hero) {
    if (hero.level() < kFirstGemLevel) return {};
    std::vector<const ItemAttribute*> gems;
    for (const Goods& goods : world.get<Wallets>().of(hero, Wallet_Gems).slots)
        if (goods && goods.item()->GemClassify) gems.push_back(goods.item());
    if (gems.empty()) return {};
    return findWorn(world, hero, [&](size_t, size_t, const Goods& goods) {
        const auto holes = goods ? goods.details().Gems : std::nullopt;
        if (!holes || std::ranges::find(*holes, _GUID{}) == holes->end()) return false;
        const auto isInlaid = [&](const ItemAttribute* gem) {
            return std::ranges::any_of(*holes, [gem](const _GUID& inlaid) {
                const auto* other = theAtt.Find<ItemAttribute>(inlaid);
                return other && other->GemClassify == gem->GemClassify;
            });
        };
        return !std::ranges::all_of(gems, isInlaid);
    });
}

// At home

Reason skySoul(World& world, const Hero& hero) {
    const HomeState& home = world.get<Home>().of(hero);
    const auto* point = SkySoulPoint(NextSkySoulPoint(home));
    return {home.GetHomeFuncData(HomeFunc_SkySoul) && point &&
            int64_t(home.Souls.SkySoul) >= point->Price};
}

Reason ripeFields(World& world, const Hero& hero) {
    return {int32_t(std::ranges::count(world.get<Home>().of(hero).Farm.Fields, FarmFieldUnit::kRipe,
                                       &FarmFieldUnit::State))};
}

Reason goldenEgg(World& world, const Hero& hero) {
    return {world.get<Home>().of(hero).Farm.ChickenState == HomeFarm::kEggReady};
}

Reason ghostFire(World& world, const Hero& hero) {
    const HomeCemetery& cemetery = world.get<Home>().of(hero).Cemetery;
    return {!cemetery.Host.IsEmpty() && !cemetery.MinutesLeft};
}

enum Place {
    kInNews, // in the column of news
    kInView, // beside the chat
    kWaits,  // the same, until the gift is taken: a player may only have looked at it
};

struct Reminder {
    const char* kind;
    const char* title;
    const char* text; // with none, a tap opens the dialog at once
    Reason (*find)(World&, const Hero&);
    Place place = kInNews;
    bool seldom = false; // checked less often, because it takes long
};
constexpr Reminder kReminders[] = {
    {"LoginGift", "每日点灯", "", loginAward, kWaits},
    {"LevelGift", "守灯贺礼", "", levelGifts, kWaits},
    {"TotalLoginGift", "常来坐坐", "", totalLoginGifts, kWaits},
    {"SystemGift", "VIP礼盒", "VIP页里有你的一份礼物，记得去领。", vipGifts, kWaits},
    {"GetRankReward", "今日俸禄", "", salary, kWaits},
    {"BuddyRank", "有鬼仆想跟你走", "", newCompanion, kInNews, true},
    {"DeployFormat", "有人歇着", "", emptyFormation, kInView},
    {"BuyEquip", "队里有人缺装备", "", bareSlot, kInNews, true},
    {"ForgeEquip", "装备可以强化", "", plainForging, kInNews, true},
    {"EquipGem", "可以镶宝石", "", emptyHole, kInNews, true},
    {"SkySoulOpen", "可以点亮天魂", "", skySoul},
    {"PlantRipe", "田里熟了", "去农场收一收吧。", ripeFields},
    {"GoldEgg", "金鸡下蛋了", "去农场把金蛋捡回来。", goldenEgg},
    {"GhostFireEnd", "鬼火烧完了", "去墓地收下它学到的东西。", ghostFire},
};

/** Tips that are shown while their condition is true. After a player has followed a tip, it is not
 *  repeated until its value increases, another unit is concerned or the player logs in again,
 *  unless a gift waits. */
class Reminders : public Feature {
public:
    using Feature::Feature;

private:
    struct State {
        std::array<int32_t, std::size(kReminders)> told{};
        std::array<_GUID, std::size(kReminders)> units{}; // that the player was told about
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "told", told);
            keep(node, load, "units", units);
        }
    };

    /** Not left to the next tick, which would reorder the tips that the player already sees. */
    void arriving(Hero& hero) override {
        of_[hero] = {};
        for (size_t i = 0; i < std::size(kReminders); ++i) remind(hero, i);
    }

    /** The phone of a player who is away asks for the gifts of the new day. The award for its login
     *  waits, too, although the day is only counted when the player comes. */
    void nextDay(Hero& hero) override {
        for (size_t i = 0; i < std::size(kReminders) && !hero.online(); ++i) {
            const auto& reminder = kReminders[i];
            if (reminder.place != kWaits) continue;
            remind(hero, i);
            if (reminder.find == loginAward && !world.get<Tips>().has(hero, reminder.kind))
                tell(hero, reminder, {});
        }
    }

    void tick() override {
        constexpr int64_t kSeldom = 10; // seconds
        for (const auto& hero : world.heroes()) {
            if (!hero->inWorld()) continue;
            const bool all = (world.now() + hero->unitId) % kSeldom == 0;
            for (size_t i = 0; i < std::size(kReminders); ++i)
                if (all || !kReminders[i].seldom) remind(*hero, i);
        }
    }

    void remind(Hero& hero, size_t number) {
        constexpr int32_t kKnowsTheGame = 10; // until then, the quests lead to all of this
        const auto& reminder = kReminders[number];
        const bool isInView = reminder.place != kInNews;
        if (!isInView && hero.level() < kKnowsTheGame) return;
        Tips& tips = world.get<Tips>();
        const Reason reason = reminder.find(world, hero);
        const int32_t told = std::exchange(of_[hero].told[number], reason.count);
        const _GUID unit = std::exchange(of_[hero].units[number], reason.unit);
        const bool isLeft = reminder.place == kWaits && !tips.has(hero, reminder.kind);
        if (reason.count == 0)
            tips.remove(hero, reminder.kind);
        else if (reason.count > told || isLeft || reason.unit != unit)
            tell(hero, reminder, reason.unit);
    }

    void tell(Hero& hero, const Reminder& reminder, const _GUID& unit) {
        world.get<Tips>().add(hero, reminder.kind, reminder.title, reminder.text,
                              _Guid2StringA(unit).c_str(), reminder.place != kInNews);
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_reminders(World& world) {
    return std::make_unique<Reminders>(world);
}

} // namespace peers
