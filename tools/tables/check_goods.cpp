/*
 * Holds the loaded goods, companions, opening levels and home buildings, and the prices as written
 * in the sources, against each other, and adds what doesn't fit to the caller's list of faults.
 * The check of goods gathers GUIDs into three sets: what players are given, what something needs,
 * and what exists only once. It then holds each item against these sets. They come from the loaded
 * attributes, the placements in the maps and the trades that the caller passes in. The checks read
 * theAtt, so it must be filled first; they leave no state behind but the faults and can run in any
 * order.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/item_rules.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/features.h"
#include "Classes/rules/gems_rules.h"
#include "Classes/rules/home_buildings.h"
#include "Classes/rules/match_rules.h"
#include "tools/tables/promises.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

using Guids = std::set<_GUID>;

/** Items that the servers use by name: the first gift, and the material for soul slots. */
constexpr const char *kWelcome = "迎客盒", *kSoulSlotMaterial = "开槽灵砂";

// Searches the whole list and returns the first record with this name, so a second item of the
// same name is never found by its name. The result is null if there is none.
const ItemAttribute* Named(const std::string& name) {
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        if (item->Name.view() == name) return item.get();
    return nullptr;
}

// Adds what a box can drop, without regard to counts. The merging is done on a copy, so that the
// loaded data stays as it was.
void AddDrops(const GoodsDropInstance& box, Guids& given) {
    GoodsDropInstance drops = box;
    drops.MergeDropItems();
    std::vector<_GUID> items;
    drops.GetAllDropItem(items);
    given.insert(items.begin(), items.end());
}

// Adds the keys only: one piece of an item is enough to count as given.
void AddCounts(const ItemCounts& items, Guids& given) {
    for (const auto& [item, count] : items) given.insert(item);
}

/** Adds items that maps contain or drop, except those of shared drop lists. */
void AddFinds(const World& world, const Entry& entry, Guids& given) {
    for (const auto& [field, value] : entry.fields)
        if (field == "GuidItem")
            given.insert(_String2Guid(world.Resolve(entry.place, value).c_str()));
    // Entries are nested, so an item may be named at any depth below a placement.
    for (const Entry& part : entry.parts) AddFinds(world, part, given);
}

/** Items that players get in other ways than by trades and quests. */
Guids Presented(const World& world) {
    // The data must have an item of this name, since the result is dereferenced at once. Whoever
    // renames the item has to change kWelcome, too.
    Guids given{Named(kWelcome)->Guid};
    for (const Entry& entry : world.Placements()) AddFinds(world, entry, given);
    // These are the shared drop lists, which AddFinds leaves out.
    for (const auto& list : theAtt.List<ItemDropSumListAttribute>().Records())
        for (const ItemCountDroprate& item : list->Items) given.insert(item.GuidItem);
    for (const auto& set : theAtt.List<ItemSetAttribute>().Records())
        for (const ItemCountDroprate& item : set->Items) given.insert(item.GuidItem);
    for (const auto& hero : theAtt.List<HeroAttribute>().Records())
        given.insert(hero->Goods.begin(), hero->Goods.end());
    // Takes the records of any list whose members have Stages with a Drop, so that three lists can
    // share it.
    const auto addStages = [&](const auto& records) {
        for (const auto& record : records)
            for (const ActivityBattleAttribute& stage : record->Stages) AddDrops(stage.Drop, given);
    };
    addStages(theAtt.List<DinnerAttribute>().Records());
    addStages(theAtt.List<HellroadAttribute>().Records());
    addStages(theAtt.List<GlobalBossAttribute>().Records());
    // A global boss has Drops of its own besides those of its stages.
    for (const auto& boss : theAtt.List<GlobalBossAttribute>().Records())
        for (const GoodsDropAttribute& drops : boss->Drops) AddDrops(drops, given);
    for (const auto& rank : theAtt.List<AthleticsAwardAttribute>().Records())
        for (const ItemCountDroprate& item : rank->Items) given.insert(item.GuidItem);
    for (const LoginAwardAtt& day : theAtt.LoginAwards) AddCounts(day.Items, given);
    for (const BuddyRankGiftAtt& rank : theAtt.BuddyRankGifts) AddCounts(rank.Items, given);
    for (const LevelGiftAtt& gift : theAtt.LevelGifts) given.insert(gift.Item);
    for (const TotalLoginGiftAtt& gift : theAtt.TotalLoginGifts) given.insert(gift.Item);
    for (const VipCapability& level : theAtt.VipCapabilities)
        given.insert(level.Gifts.begin(), level.Gifts.end());
    return given;
}

// Kept apart from Presented, because Unique must know which items come from quests and from no
// gift or drop.
Guids OfQuests() {
    Guids given;
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        AddCounts(quest->AwardItems, given);
    return given;
}

// Collects the material for soul slots, what quests ask players to have and what companions need.
// CheckGoods adds the costs of trades. As with kWelcome, an item with the name of the material
// must exist.
Guids Needed() {
    Guids needed{Named(kSoulSlotMaterial)->Guid};
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        if (const auto* have = dynamic_cast<MissionPurpose_HaveItems*>(quest->Purpose.get()))
            needed.insert(have->Goods);
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records())
        needed.insert(buddy->NeedItem);
    return needed;
}

// Turns the names in a trade into GUIDs. Names that belong to no item are left out, so a trade
// that takes none of the items has an empty set here.
Guids ItemsOf(const Amounts& amounts) {
    Guids items;
    for (const auto& [name, amount] : amounts)
        if (const ItemAttribute* item = Named(name)) items.insert(item->Guid);
    return items;
}

/** Items that exist only once: a quest gives them, or they are made of such items. */
Guids Unique(const Guids& presented, const std::vector<Trade>& trades) {
    // Starts with the rewards of quests that no gift or drop provides, then takes away what can be
    // traded for, and at last adds what is made of the rest.
    Guids unique;
    for (const _GUID& item : OfQuests())
        if (!presented.count(item)) unique.insert(item);
    const auto isUnique = [&](const _GUID& item) { return unique.count(item) > 0; };
    // A trade that takes nothing unique can be repeated, so what it gives isn't unique. If a quest
    // gives a ring and a shop sells the same ring for money, the ring is erased here.
    for (const Trade& trade : trades)
        if (std::ranges::none_of(ItemsOf(trade.takes), isUnique))
            for (const _GUID& item : ItemsOf(trade.gives)) unique.erase(item);
    // Has to follow the loop above: otherwise, goods made of a ring that a shop sells would be
    // added as unique, too.
    for (const Trade& trade : trades)
        if (std::ranges::any_of(ItemsOf(trade.takes), isUnique)) unique.merge(ItemsOf(trade.gives));
    return unique;
}

/** Pieces for the same place can exchange their forging, so the new piece must suit its wearer and
 *  have a hole for each gem. */
void CheckExchanges(const Places& places, Faults& faults) {
    std::map<std::pair<int, int>, const ItemAttribute*> first; // by place and level
    for (const auto& item : theAtt.List<ItemAttribute>().Records()) {
        if (item->Slot < EquipSlot_FirstOrdinary || item->Slot > EquipSlot_LastOrdinary) continue;
        // If the key is there already, emplace keeps the old entry and returns it. The first piece
        // of a place and level is thus compared with itself and passes, and each later one is
        // compared with that first piece.
        const ItemAttribute& other =
            *first.emplace(std::pair(item->Slot, item->ForgeLev), item.get()).first->second;
        if (item->RequireLevel != other.RequireLevel ||
            item->InlaySlotCount != other.InlaySlotCount)
            AddFault(faults, places.Of(item->Guid), item->Name.c_str(),
                     " needs the same level and holes as ", other.Name.c_str(),
                     ", with which it can exchange its forging");
    }
}

} // namespace

// Builds the sets first and then goes through the items, recipes and formations.
void CheckGoods(const Places& places, const std::vector<Trade>& trades, Faults& faults) {
    CheckExchanges(places, faults);
    Guids given = Presented(places.Sources()), needed = Needed();
    // Must come before the rewards of quests are merged into `given`. Unique passes over what
    // `given` holds, so after the merge it would find no reward to start with.
    const Guids unique = Unique(given, trades);
    given.merge(OfQuests());
    for (const Trade& trade : trades) {
        // What hiring gives isn't counted, so an item that shares such a name still needs another
        // source.
        if (!trade.what.starts_with("hiring ")) given.merge(ItemsOf(trade.gives));
        // Being sold is no use. If these trades counted, anything that can be sold would pass as
        // needed.
        if (!trade.what.starts_with("selling ")) needed.merge(ItemsOf(trade.takes));
    }
    for (const auto& item : theAtt.List<ItemAttribute>().Records()) {
        const Place place = places.Of(item->Guid);
        const char* name = item->Name.c_str();
        const bool isWorn = item->Slot != 0, isUsed = item->Effector != nullptr;
        // Slots from EquipSlot_GhostSoul on are exempt: such items are not expected among the
        // gifts, drops and trades.
        if (!given.count(item->Guid) && item->Slot < EquipSlot_GhostSoul)
            AddFault(faults, place, name, " can't be obtained");
        // One reason is enough: the item is worn, has an effect, is a gem, or is asked for by a
        // quest, a companion or a trade.
        if (!isWorn && !isUsed && !item->GemClassify && !needed.count(item->Guid))
            AddFault(faults, place, name, " has no use");
        // A player who loses such an item can't get another one for what needs it. Both ways of
        // losing it must be closed, so DisableSale alone is not enough.
        if (unique.count(item->Guid) && needed.count(item->Guid) &&
            !(item->DisableSale && item->DisableAbandon))
            AddFault(faults, place, name, " exists only once, but can be sold or thrown away");
        // Forged pieces must start one level above a multiple of kForgeLevelsOfItem; level 0 is
        // left out. If the constant were 10, a piece of level 15 would be reported with 15 / 10 *
        // 10 + 1 = 11, as the integer division drops the rest.
        if (item->Slot >= EquipSlot_FirstOrdinary && item->Slot <= EquipSlot_LastOrdinary &&
            item->ForgeLev && item->ForgeLev % kForgeLevelsOfItem != 1)
            AddFault(faults, place, name, " is made by forging to level ",
                     std::to_string(item->ForgeLev / kForgeLevelsOfItem * kForgeLevelsOfItem + 1));
        if (const auto* scroll = dynamic_cast<Item_ActiveSkill_Effector*>(item->Effector.get());
            scroll && std::ranges::count(theAtt.Skill_UpLevDefault, int32_t(scroll->SkillIndex)))
            AddFault(faults, place, name, " teaches a skill that all heroes have");
    }
    for (const auto& recipe : theAtt.List<RecipeAttribute>().Records())
        if (recipe->Food && recipe->Food->Level == 0)
            AddFault(faults, places.Of(recipe->guidFood), recipe->Food->Name.c_str(),
                     " needs a Level: it is the price of a dish without materials");
    // A formation needs one of three sources: a point in either table of sky souls, or a hero who
    // has it among his Formats.
    for (const auto& formation : theAtt.List<FormationIntensifyAttribute>().Records()) {
        const auto teaches = [&](const auto& point) { return point.Guid == formation->Guid; };
        const auto knows = [&](const auto& hero) {
            return std::ranges::count(hero->Formats, formation->Guid) > 0;
        };
        if (std::ranges::none_of(theAtt.SkySoul_BD, teaches) &&
            std::ranges::none_of(theAtt.SkySoul2_BD, teaches) &&
            std::ranges::none_of(theAtt.List<HeroAttribute>().Records(), knows))
            AddFault(faults, places.Of(formation->Guid), formation->Name.c_str(),
                     " can't be learned");
    }
}

void CheckCompanions(const Places& places, Faults& faults) {
    // The row number is the rank, so the order of the gifts matters: the companion in row 2 must
    // have Quality 2. Rows without a known companion are skipped.
    for (size_t rank = 0; rank < theAtt.BuddyRankGifts.size(); ++rank) {
        const auto* buddy = theAtt.Find<BuddyAttribute>(theAtt.BuddyRankGifts[rank].Buddy);
        if (!buddy) continue;
        if (buddy->Quality != rank)
            AddFault(faults, places.Row("buddy_rank_gift", rank), buddy->Name.c_str(),
                     " comes at rank ", std::to_string(buddy->Quality));
        // The rank alone should bring this companion, so a quest, an item or a VIP level as a
        // further condition contradicts the gift.
        if (!buddy->CompleteMission.empty() || buddy->NeedItem || buddy->Vip)
            AddFault(faults, places.Row("buddy_rank_gift", rank), buddy->Name.c_str(),
                     " has other conditions than this rank");
    }
    for (const auto& item : theAtt.List<ItemAttribute>().Records()) {
        const auto* scroll = dynamic_cast<Item_HireBuddy_Effector*>(item->Effector.get());
        const auto* buddy = scroll ? theAtt.Find<BuddyAttribute>(scroll->Guid) : nullptr;
        // Both values must be 0. A companion who costs nothing but requires a VIP level still
        // gives the scroll a purpose.
        if (buddy && buddy->Cost == 0 && buddy->Vip == 0)
            AddFault(faults, places.Of(item->Guid), item->Name.c_str(), " calls ",
                     buddy->Name.c_str(), ", who can be hired for free");
    }
}

// Reads the entries as they are written instead of the loaded records, because the question is
// whether a field is there, and not which value it has.
void CheckPricesAreWritten(const World& world, Faults& faults) {
    const auto has = [](const Entry& entry, std::string_view field) {
        return std::ranges::any_of(entry.fields,
                                   [field](const auto& each) { return each.first == field; });
    };
    // Gets itself as `self`, since a lambda has no name to call itself by. The return type must be
    // written out, as it can't be deduced while the body calls the same function.
    const auto checkSales = [&](const auto& self, const Entry& entry) -> void {
        const bool money = has(entry, "Money"), swap = has(entry, "Swap");
        if (entry.kind == "Items" && !money && !swap)
            AddFault(faults, entry.place, "has no price: write Money=0 for what costs nothing");
        if (entry.kind == "Items" && money && swap)
            AddFault(faults, entry.place, "has two prices, but only Swap would be taken");
        for (const Entry& part : entry.parts) self(self, part);
    };
    for (const RecordNames::Entry& name : world.Names().Entries()) {
        // Each name in the list must have an entry, since the pointer is dereferenced without a
        // test.
        const Entry& entry = *world.FindEntry(name.guid);
        checkSales(checkSales, entry);
        // Null for the other lists: their entries are only searched for sales.
        const char* price = name.list == "ItemAttribute"         ? "SellPrice"
                            : name.list == "StoreGoodsAttribute" ? "price"
                            : name.list == "BuddyAttribute"      ? "Cost"
                                                                 : nullptr;
        // DisableSale excuses a missing price by being there, whatever its value.
        if (price && !has(entry, price) && !has(entry, "DisableSale"))
            AddFault(faults, entry.place, name.name, " has no ", price,
                     ": write 0 for what is worth nothing");
    }
}

// Some opening levels are constants in the code as well as rows of the table. If only one of the
// two is changed, this check tells which constant and which row differ.
void CheckRepeatedLevels(const Places& places, Faults& faults) {
    constexpr struct {
        Feature feature;
        int level;
        const char* name;
    } kRepeated[] = {
        {Feature::Gems, kFirstGemLevel, "kFirstGemLevel in Classes/rules/gems_rules.h"},
        {Feature::Match1v1, MatchRules::kHeroLevel, "kHeroLevel in Classes/rules/match_rules.h"},
        {Feature::GuildWar, MatchRules::kHeroLevel, "kHeroLevel in Classes/rules/match_rules.h"},
    };
    for (const auto& [feature, level, name] : kRepeated) {
        const unsigned row = functionOf(feature);
        const int opens = theAtt.MainBtnOpenRules[row].Level;
        if (opens != level)
            AddFault(faults, places.Row("main_btn_open_rule", row), "opens at level ",
                     std::to_string(opens), ", but ", name, " is ", std::to_string(level));
    }
}

void CheckBuildings(const Places& places, Faults& faults) {
    // Indexed by the kind of building, so the order must be that of the enumerators. The assertion
    // below notices a missing or additional name, but not two that are swapped.
    constexpr const char* kSettings[] = {"HomeMain_FuncBit", "HomeFarm_FuncBit",
                                         "Kitchen_FuncBit",  "Soul_FuncBit",
                                         "Workshop_FuncBit", "Cemetery_FuncBit"};
    static_assert(std::size(kSettings) == Home_Whole);
    for (int kind = Home_Hall; kind < Home_Whole; ++kind) {
        const QVHomeMainFuncUnit building{HomeMainFuncClassify(kind)};
        // Starts at 2, because each level is compared with the one before it.
        for (unsigned level = 2; level <= theAtt.HomeUpLevCoin.size(); ++level) {
            const int opened = building.GetOpenFuncByLevel(int(level));
            // A function announced for level 5 is reported if the building has data for it at
            // level 4 already.
            if (opened != HomeFunc_None && building.GetChildFuncData(opened, level - 1))
                AddFault(faults, places.Row(kSettings[kind], 0), building.GetName().c_str(),
                         " announces ", theAtt.Home_Func_Name[size_t(opened)].c_str(), " at level ",
                         std::to_string(level), ", where it is open already");
        }
    }
}
