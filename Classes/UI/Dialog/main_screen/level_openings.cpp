/*
 * Lists what the hero's levels open: places, features, companions and gifts, each with a name and
 * a picture. openingsAfter() collects from the records and rules whatever opens above a given
 * level. OpeningsAt() sorts this by the levels still missing and keeps a few entries: first those
 * whose level is reached, then at most one to look forward to.
 */
#include "Classes/UI/Dialog/main_screen/level_openings.h"

#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

using Kind = LevelOpening::Kind;

/** The features whose opening is worth a word; their buttons have these pictures. */
static constexpr struct {
    Feature feature;
    const char* name;
    // Only the stem of the file name: "arena" becomes "ui/image/main/arena.png" in
    // openingsAfter().
    const char* picture;
} kFeaturesOfLevels[] = {
    {Feature::Formation, "阵型", "formation"},
    {Feature::Store, "商城", "store"},
    {Feature::Forging, "强化", "forge"},
    {Feature::Friends, "好友", "friends"},
    {Feature::Home, "自宅", "home"},
    {Feature::Experience, "鬼混", "experience"},
    {Feature::BuddyRank, "鬼品", "rank"},
    {Feature::Hometown, "望乡台", "hometown"},
    {Feature::Rankings, "排行榜", "ranking"},
    {Feature::Arena, "竞技场", "arena"},
    {Feature::Guild, "鬼盟", "guild"},
    {Feature::FriendBattles, "同盟助战", "friend_fight"},
    {Feature::Banquet, "百鬼宴", "banquet"},
    {Feature::DailyMissions, "每日任务", "daily"},
    {Feature::MagicEquipment, "鬼器", "magic"},
    {Feature::HellRoad, "黄泉路", "hell_road"},
    {Feature::GhostSouls, "鬼魂", "ghost_soul"},
    {Feature::Gems, "宝石", "gems"},
    {Feature::WorldBoss, "百鬼夜行", "boss"},
    {Feature::SoulRobbing, "争夺魂能", "rob_souls"},
    {Feature::Samsara, "轮回塔", "tower"},
    {Feature::Match1v1, "鬼道会", "match"},
    {Feature::GuildWar, "巅峰盟战", "guild_war"},
};

/** The companion whom the quest brings, or null. They come in the order of their records. */
static const BuddyAttribute* findNewcomer(const MissionAttribute& quest, const QVHeroUnit& hero) {
    const auto* hire = dynamic_cast<const MissionPurpose_HireBuddy*>(quest.Purpose.get());
    const auto& buddies = theAtt.List<BuddyAttribute>().Records();
    // Count serves as a position that starts at 1, so 3 picks buddies[2]. Zero, negative and too
    // large positions bring nobody.
    if (!hire || hire->Count < 1 || size_t(hire->Count) > buddies.size()) return nullptr;
    const BuddyAttribute* buddy = buddies[size_t(hire->Count) - 1].get();
    // A companion who is employed already is no news.
    return hero.IsBuddyEmployed(buddy->Guid) ? nullptr : buddy;
}

/** Everything that opens after the level `before`. */
static std::vector<LevelOpening> openingsAfter(int before, const QVHeroUnit& hero) {
    const int level = hero.get_Level();
    std::vector<LevelOpening> openings;
    // Drops what was open at `before` and clamps the missing levels at zero. With `before` 9 and
    // the hero at level 10, an opening at 9 is left out, one at 10 misses 0 levels and one at 12
    // misses 2.
    const auto add = [&](int opening, Kind kind, const char* name,
                         const pyx_singlebyte::XString& picture,
                         const pyx_singlebyte::XString& mission = {}) {
        if (opening > before)
            openings.push_back({kind, name, picture, std::max(opening - level, 0), mission});
    };
    // Elite zones and zones without a mission are left out. The mission is named only while the
    // zone is closed, so an empty one means that nothing but the level can be missing.
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
        if (!zone->Elite && zone->Mission)
            add(OpeningLevel(*zone), Kind::Place, zone->ZoneName.Translate(), zone->ZoneImage,
                IsZoneOpen(*zone, hero) ? pyx_singlebyte::XString() : OpeningMission(*zone));
    for (const auto& [feature, name, picture] : kFeaturesOfLevels)
        add(OpeningLevel(feature), Kind::Feature, TR(name),
            PYX::FormatGiven("ui/image/main/%s.png", "%s", picture),
            hero.IsFuncOpened(functionOf(feature)) ? pyx_singlebyte::XString()
                                                   : OpeningMission(feature));
    add(GhostMarketLevel(), Kind::Feature, TR("鬼市"), "ui/image/head/ghost_merchant.png");
    // The rules may know no quest for skills; then there is no entry.
    if (const MissionAttribute* quest = QuestThatOpens(HomeFunc_Skills))
        add(int(quest->RequireMinLevel), Kind::Feature, TR("学招式"),
            "ui/image/icon/skill/slot0.png",
            hero.IsMissionCompleted(quest->ID) ? pyx_singlebyte::XString() : quest->Name);
    // Looks through all quests, because a companion is known only by the quest that hires him. His
    // level is that of the quest.
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        if (const BuddyAttribute* buddy = findNewcomer(*quest, hero))
            add(int(quest->RequireMinLevel), Kind::Feature, buddy->Name, buddy->MainHeadIcon,
                quest->Name);
    // Gifts whose item has no record are skipped. They depend on the level alone and so name no
    // mission.
    for (const auto& gift : theAtt.LevelGifts)
        if (const auto* item = theAtt.Find<ItemAttribute>(gift.Item))
            add(gift.Level, Kind::Gift, item->Name, item->IconPath);
    return openings;
}

std::vector<LevelOpening> OpeningsAt(const QVHeroUnit& hero, int before) {
    constexpr size_t kMost = 4;
    std::vector<LevelOpening> openings = openingsAfter(before, hero);
    // A stable sort keeps the order of collection among equals: places, features, companions,
    // gifts.
    std::ranges::stable_sort(openings, {}, &LevelOpening::missing);
    // The first entry with a missing level; after the sort, everything before it has its level
    // reached.
    const auto later = std::ranges::find_if(openings, &LevelOpening::missing);
    // Missing levels of 0, 0, 3 and 5 give 2 + 1 = 3 entries. With five zeros and a 3 the count is
    // 6, which kMost cuts to 4, so the preview gives way to what is open.
    const size_t count = size_t(later - openings.begin()) + (later != openings.end());
    openings.resize(std::min(count, kMost), LevelOpening{});
    return openings;
}

} // namespace Hollowmere
