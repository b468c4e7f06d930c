/*
 * Finds out what would make a beaten team stronger and takes the player there. Small searches over
 * FightResultLayer::fighters() each return a Lack, and firstOf takes the first one with a text, so
 * the order of a search list is the order of the advice. kWaysToStrength pairs features with the
 * functions that open them, and the public functions below pick from this table by opening level,
 * equipment and the number of ways already known. No result is kept between calls: it is worked
 * out anew from the hero, his team and the backpack.
 */
#include "Classes/UI/Dialog/fights/ways_to_strength.h"

#include "Classes/UI/Dialog/can_do/growth_ways.h"
#include "Classes/UI/Dialog/companions/recruits.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/forging/next_piece.h"
#include "Classes/UI/Dialog/friend_battles/dungeon_friend_map.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/rules/mine_rules.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/rules/plain_equipment.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/team_order.h"
#include "Classes/subject/wanted_piece.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

#include <algorithm>
#include <optional>

namespace Hollowmere {

namespace {

/** Sets out for the quest that brings the next level. */
void seekLevels(CMainGameLayer& main) {
    // Without such a quest the player still gets somewhere: to the general page of things to do.
    if (const MissionAttribute* quest = FindQuestAfterDefeat())
        FollowMission(quest->ID);
    else
        main.openFeature(Feature::CanDo);
}

/** Elixirs and equipment in the backpack that help somebody of the team, if there are any. */
std::optional<GrowthWay> wayInBag() {
    // Takes the first way that leads to the backpack, so the order of FindGrowthWays decides whom
    // it is for.
    const auto ways = FindGrowthWays();
    const auto bag = std::ranges::find(ways, Feature::Bag, &GrowthWay::feature);
    return bag == ways.end() ? std::nullopt : std::optional(*bag);
}

// Searches again at the tap, since the backpack may have changed after the way was offered. If
// nothing helps any more, nothing opens.
void openBag(CMainGameLayer& main) {
    if (const auto way = wayInBag()) way->open(main, way->unit);
}

/** Back to the foe who has beaten the hero and his allies. Only guilds have allies. */
void inviteAgain(CMainGameLayer& main) {
    // A hero without a guild is sent to the guild page first. If there is no guild subject at all,
    // the check is skipped and the map is tried.
    if (const auto guild = heroSubject<QVGuildSubject>(); guild && !guild->HasGuild())
        return main.openFeature(Feature::Guild);
    if (DungeonFriendMap* map = main.getDungeonFriendMap(true))
        map->InviteAgain();
    else
        main.btnScdDungeonFriend();
}

/** Something in the backpack that a fighter could wear instead of a weaker piece, or of none. */
Lack unusedPiece() {
    // Returns the first match, not the best one: fighters in team order, then goods in backpack
    // order. A piece for which GainOfWearing has no answer counts as a gain of 0 and is left out,
    // as is one that is no better than what is worn.
    for (const auto& fighter : FightResultLayer::fighters())
        for (const auto& goods : fighter->get_AllGoods(Wallet_Backpack)) {
            const ItemAttribute& item = *goods->Attribute;
            if (int64_t(item.RequireLevel) <= fighter->get_Level() &&
                GainOfWearing(*fighter, item, goods->ForgeLev).value_or(0) > 0)
                return {PYX::FormatTranslated("包里的%s，\n%s正好用得上", item.Name.c_str(),
                                              fighter->get_Name().c_str()),
                        Feature::Bag};
        }
    return {};
}

/** The lowest companion, if his level is far below the hero's. */
Lack laggard() {
    // The team is kept in a local because the iterator points into it. Among equals the first
    // fighter is taken, and an empty team ends at the check for end().
    const auto fighters = FightResultLayer::fighters();
    const auto lowest = std::ranges::min_element(
        fighters, {}, [](const auto& fighter) { return int(fighter->get_Level()); });
    if (lowest == fighters.end() || !FallsBehind(**lowest)) return {};
    return {PYX::FormatTranslated("%s才%d级，\n多带出去打几仗就追上了",
                                  (*lowest)->get_Name().c_str(), int((*lowest)->get_Level())),
            Feature::Missions};
}

/** Whether the place is empty although the forge sells something for it that the hero can pay. He
 *  himself waits for what a quest will give. */
bool isBare(const QVEquipableUnit& fighter, size_t slot) {
    // The hero's purse pays for companions, too. Only the fighter with RankId 0, the hero, is held
    // back by a quest; for a companion the slot is bare even if a quest gives the same piece.
    if (fighter.get_Goods(Wallet_Worn, slot)) return false;
    const ItemAttribute* piece =
        FindPlainEquipment(slot, fighter.get_Level(), fighter.get_BattleAttribute()->Profession);
    return piece && leadHero()->get_Currency(Money_Paper) >= int64_t(piece->BuyPrice) &&
           (fighter.RankId != 0 || !QuestThatWillGive(*piece));
}

/** The first fighter who could wear more. */
Lack missingPieces() {
    for (const auto& fighter : FightResultLayer::fighters()) {
        // Counts the bare slots of one fighter and stops at the first who has some. Each price is
        // compared alone with the whole purse: with 100 coins, two empty slots at 100 each count
        // as 2.
        int bare = 0;
        for (size_t slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
            bare += isBare(*fighter, slot);
        if (bare)
            return {PYX::FormatTranslated("%s还缺%d件装备，\n铁砧边上就有得买",
                                          fighter->get_Name().c_str(), bare),
                    Feature::Forging, int(fighter->RankId)};
    }
    return {};
}

/** Whether today's mine still has stones for the hero. */
bool canMineStones() {
    // One of the two kinds of mining without an objection is enough.
    const auto home = heroSubject<QVHomeSubject>();
    const VipCapability* vip = VipOf(leadHero().get());
    constexpr bool kHasRoom = true; // only crystals need it
    return home && (!MineObjection(*home, Mine_Picking, kHasRoom, vip) ||
                    !MineObjection(*home, Mine_Miners, kHasRoom, vip));
}

/** Whether the piece takes another blow today. */
bool canForge(const WornPiece& piece) {
    // A plan without steps means that the piece can't be forged further. Too few stones are no
    // obstacle as long as the mine can still supply them.
    const ForgePlan plan = PlanBlow(piece, 1);
    return plan.steps && (plan.stones <= CountForgeStones() || canMineStones());
}

/** The worn piece that could gain the most levels at the forge. */
Lack unforgedPiece() {
    Lack lack;
    // Starts at the tolerated gap, so a piece must be more than 3 levels behind its wearer to be
    // named. For a fighter of level 20, a piece at 17 is passed over, one at 15 sets the mark to
    // 5, and a later one at 12 replaces it with 8. On a tie the earlier piece stays.
    int most = kFairlyForged;
    for (const auto& fighter : FightResultLayer::fighters())
        for (const auto& goods : fighter->get_AllGoods(Wallet_Worn)) {
            const int behind = fighter->get_Level() - int(goods->ForgeLev);
            if (behind <= most || goods->Attribute->Slot > EquipSlot_LastOrdinary ||
                !canForge({fighter, goods}))
                continue;
            most = behind;
            const XString owner = fighter->get_Name();
            const XString& piece = goods->Attribute->Name;
            lack.unit = int(fighter->RankId);
            lack.text =
                goods->ForgeLev
                    ? PYX::FormatTranslated("%s的%s\n才强化到%d级", owner.c_str(), piece.c_str(),
                                            int(goods->ForgeLev))
                    : PYX::FormatTranslated("%s的%s\n还没强化过", owner.c_str(), piece.c_str());
        }
    return lack;
}

/** The first of them that is not empty. */
Lack firstOf(std::initializer_list<Lack (*)()> sought) {
    // Stops at the first text, so later searches don't run. An empty text is the sign for no lack,
    // hence each search must set one when it finds something.
    for (const auto find : sought)
        if (const Lack lack = find(); !lack.text.IsEmpty()) return lack;
    return {};
}

bool isMagic(const std::shared_ptr<QVGoods>& goods) {
    return goods->Attribute->Slot >= EquipSlot_FirstMagic &&
           goods->Attribute->Slot <= EquipSlot_LastMagic;
}

/** The page of magic equipment only improves what the team already has. */
bool ownsMagicEquipment() {
    // Looks at the pieces in the hero's own wallet as well as at those the team wears, for a worn
    // piece is kept in the fighter's Wallet_Worn.
    return !leadHero()->get_AllGoods(Wallet_MagicEquipment).empty() ||
           std::ranges::any_of(FightResultLayer::fighters(), [](const auto& fighter) {
               return std::ranges::any_of(fighter->get_AllGoods(Wallet_Worn), isMagic);
           });
}

/** Opens the page of the first fighter who lacks something there. */
template <Feature feature>
void openForWhomItHelps(CMainGameLayer& main) {
    // If nobody lacks anything there, the page opens without a chosen unit.
    const auto ways = FindGrowthWays();
    const auto way = std::ranges::find(ways, feature, &GrowthWay::feature);
    if (way == ways.end())
        main.openFeature(feature);
    else
        way->open(main, way->unit);
}

} // namespace

// Entries marked false are left out of isKnown, and so out of the count of known ways and of
// NextWay. The forge asks EquipmentLack only at the tap, to open with the unit in need; the unit
// is -1 if nothing is lacking or if the piece lies in the backpack.
const std::array<WayToStrength, 10> kWaysToStrength = {{
    {Feature::Forging,
     [](CMainGameLayer& main) { main.openEquipForgeDialg(EquipmentLack().unit); }},
    {Feature::Formation, [](CMainGameLayer& main) { main.openFormationDialog(); }},
    {Feature::MagicEquipment, openForWhomItHelps<Feature::MagicEquipment>},
    {Feature::Gems, openForWhomItHelps<Feature::Gems>},
    {Feature::GhostSouls, [](CMainGameLayer& main) { main.openJuHunDialog(); }},
    {Feature::LifeSoul, [](CMainGameLayer& main) { main.openLifeSoulDialog(); }},
    {kHiring, [](CMainGameLayer& main) { OpenRecruits(main); }, false},
    {Feature::Missions, seekLevels, false},
    {Feature::Bag, openBag, false},
    {Feature::FriendBattles, inviteAgain, false},
}};

// The gap must be greater than `enough`: with 3, a fighter of level 20 needs the forge for a piece
// at 16 but not for one at 17. The first slot that qualifies ends the search.
bool IsForgeOfUse(const std::shared_ptr<QVEquipableUnit>& fighter, size_t firstSlot,
                  size_t lastSlot, int enough) {
    for (size_t slot = firstSlot; slot <= lastSlot; ++slot) {
        const auto worn = fighter->get_Goods(Wallet_Worn, slot);
        if (isBare(*fighter, slot) ||
            (worn && fighter->get_Level() - int(worn->ForgeLev) > enough &&
             canForge({fighter, worn})))
            return true;
    }
    return false;
}

// Uses the default of 0 for `enough`, so a piece one level behind counts here already, while
// EquipmentLack only names gaps above kFairlyForged.
static bool isForgeOfUseToTeam() {
    return std::ranges::any_of(FightResultLayer::fighters(),
                               [](const auto& fighter) { return IsForgeOfUse(fighter); });
}

// Gems are opened by a special function, the others by their button on the main screen; the two
// have separate checks.
bool IsFeatureOpen(Feature feature, bool tells) {
    GameWorld& world = *GameWorld::shared();
    if (feature == Feature::Gems) return world.checkSpecFuncOpen(0, tells);
    return world.checkMainBtnFuncOpen(int(functionOf(feature)), tells);
}

// Reports nothing while the forge is closed, not even a piece in the backpack. What is free comes
// first, then what fills empty slots, then forging.
Lack EquipmentLack() {
    if (!IsFeatureOpen(Feature::Forging)) return {};
    return firstOf({unusedPiece, missingPieces, unforgedPiece});
}

// unusedPiece is asked a second time on purpose: EquipmentLack leaves it out while the forge is
// closed, and wearing something from the backpack needs no forge.
Lack TeamLack() {
    return firstOf({EquipmentLack, unusedPiece, laggard});
}

bool WayToStrength::isKnown() const {
    return isGeneral && IsFeatureOpen(feature);
}

/** Players who know many ways need no small hints. */
static bool NeedsGuidance() {
    constexpr ptrdiff_t kFew = 3;
    return std::ranges::count_if(kWaysToStrength, &WayToStrength::isKnown) <= kFew;
}

/** Beginners without another way are sent to the best one only. */
bool WayToStrength::isOfUse() const {
    // True for players with one to three known ways. Those with none get their hint from BestWay
    // instead.
    const bool takesAdvice = NeedsGuidance() && !KnowsNoWay();
    switch (feature) {
    case Feature::Forging:
        return isKnown() && isForgeOfUseToTeam();
    case Feature::MagicEquipment:
        return isKnown() && ownsMagicEquipment();
    case Feature::Bag:
        return takesAdvice && wayInBag();
    case Feature::Missions:
        return takesAdvice && !isForgeOfUseToTeam();
    default:
        return isKnown();
    }
}

bool KnowsNoWay() {
    return std::ranges::none_of(kWaysToStrength, &WayToStrength::isKnown);
}

Feature BestWay() {
    // Without a known way only the backpack and the quests are left. Past this line at least one
    // entry is known, so the find_if at the end can't miss and its result may be dereferenced.
    if (KnowsNoWay()) return wayInBag() ? Feature::Bag : Feature::Missions;
    if (const Lack lack = EquipmentLack(); !lack.text.IsEmpty()) return lack.way;
    // Missions is what WayToPower returns when it finds nothing, so it is not taken as an answer
    // here.
    if (const Feature way = WayToPower(); way != Feature::Missions) return way;
    return IsFeatureOpen(Feature::Formation)
               ? Feature::Formation
               : std::ranges::find_if(kWaysToStrength, &WayToStrength::isKnown)->feature;
}

// The order of FindGrowthWays decides; ways that have no entry in kWaysToStrength are skipped.
Feature WayToPower() {
    for (const GrowthWay& growth : FindGrowthWays())
        if (std::ranges::count(kWaysToStrength, growth.feature, &WayToStrength::feature))
            return growth.feature;
    return Feature::Missions;
}

/** Whether a closed way is worth waiting for. */
static bool opensSoon(const WayToStrength& way) {
    // A hero of level 18 is told of a way that opens at 23 but not of one at 24. Level 0 doesn't
    // count as an opening level. There is no lower limit: a way whose level is reached but which
    // is still closed counts as well.
    constexpr int kSoon = 5; // levels
    const auto hero = leadHero();
    const int level = OpeningLevel(way.feature);
    return way.isGeneral && level && hero && level <= hero->get_Level() + kSoon &&
           !IsFeatureOpen(way.feature);
}

// The lowest opening level wins, and on a tie the earlier entry. The pointer leads into
// kWaysToStrength, so it stays valid and must not be deleted.
const WayToStrength* NextWay() {
    const WayToStrength* next = nullptr;
    for (const WayToStrength& way : kWaysToStrength)
        if (opensSoon(way) && (!next || OpeningLevel(way.feature) < OpeningLevel(next->feature)))
            next = &way;
    return next;
}

} // namespace Hollowmere
