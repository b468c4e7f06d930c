/*
 * Maps the names of subjects to functions that create them. Registration fills one list, kept
 * sorted by a key made of level and order; creation searches it by name, and the query for a
 * hero's level walks it from the front, so that its result is already in the order of creation.
 * The list is shared by the whole program and is empty until RegisterAllFactory has run, so that
 * call must come before the others.
 */
#include "Classes/subject/subject_factory.h"

#include "Classes/subject/arena_subject.h"
#include "Classes/subject/banquet_subject.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "Classes/subject/coin_exchange_subject.h"
#include "Classes/subject/consumption_subject.h"
#include "Classes/subject/daily_missions_subject.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/experience_subject.h"
#include "Classes/subject/foods_subject.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/friend_battles_subject.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/guild_war_subject.h"
#include "Classes/subject/hell_road_subject.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/match_1v1_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/monthly_card_subject.h"
#include "Classes/subject/samsara_subject.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/subject/sky_lamp_subject.h"
#include "Classes/subject/store_subject.h"
#include "Classes/subject/timers_subject.h"
#include "Classes/subject/world_boss_subject.h"

#include <algorithm>

namespace Hollowmere {

namespace {

struct Factory {
    XString name;
    int key; // sorts by level, then by order
    QVSubjectFactory::Make make;
};

// The order takes the low 8 bits of the key and the level the bits above: level 10 with order 18
// gives 10 * 256 + 18 = 2578. An order above 255 would spill into the level.
constexpr int kLevelShift = 8;

/** The features, sorted by key. */
std::vector<Factory> factories;

struct Row {
    QVSubjectFactory::Make make;
    int level;
    int order;
};

// Gives each class a plain function of the same type, whose address fits into the constant table.
template <class Subject>
std::shared_ptr<QVSubject> make() {
    return std::make_shared<Subject>();
}

/** All features of the game: the level above which every hero has the subject, and its order. */
constexpr Row kRows[] = {
    {make<QVHeroStateSubject>, 0, 1},      {make<QVFormationSubject>, 0, 2},
    {make<QVBattleSchedule>, 0, 3},        {make<QVMissionSubject>, 0, 4},
    {make<QVFoodsSubject>, 0, 5},          {make<QVTimePoolSubject>, 0, 6},
    {make<QVHomeSubject>, 0, 7},           {make<QVSocietySubject>, 0, 8},
    {make<QVSkillSubject>, 0, 9},          {make<QVDinnerSubject>, 0, 10},
    {make<QVHellroadSubject>, 0, 11},      {make<QVSamsaraSubject>, 0, 12},
    {make<QVBuddyRankSubject>, 0, 13},     {make<QVSkylampSubject>, 0, 14},
    {make<QVFriendBattle>, 0, 15},         {make<QVYearnHometown>, 0, 16},
    {make<QVAccumulateExperience>, 0, 17}, {make<QVAthleticsSubject>, 10, 18},
    {make<QVGuildSubject>, 0, 19},         {make<QVGlobalBossSubject>, 0, 30},
    {make<QVMissionDailySubject>, 0, 31},  {make<QVMatch1V1Subject>, 1, 32},
    {make<QVGhostSoulSubject>, 0, 33},     {make<QVConsumptionSubject>, 0, 34},
    {make<QVGuildWarSubject>, 10, 35},     {make<QVStoreSubject>, 0, 1},
    {make<QVMonthlyCardSubject>, 0, 1},
};

} // namespace

void QVSubjectFactory::RegisterAllFactory() {
    for (const auto& [make, level, order] : kRows) RegisterSubjectFactory(make, level, order);
}

// Builds one subject just to ask for its name, so constructors run here without an owner and must
// not need one.
void QVSubjectFactory::RegisterSubjectFactory(Make make, int level, int order) {
    Factory factory{make()->get_SubjectName(), level << kLevelShift | order, make};
    for (const Factory& other : factories)
        if (other.name == factory.name) return;
    // The new entry goes behind those with an equal key, so equal keys keep the order of
    // registration. The three rows with level 0 and order 1 all have key 1 and stay in table
    // order, before the formations with key 2.
    const auto place =
        std::upper_bound(factories.begin(), factories.end(), factory.key,
                         [](int key, const Factory& other) { return key < other.key; });
    factories.insert(place, std::move(factory));
}

void QVSubjectFactory::ClearAllFactory() {
    factories.clear();
}

// Each call makes a new subject that has no owner yet; the caller has to initialise it, as
// SubjectSet::Add does.
std::shared_ptr<QVSubject> QVSubjectFactory::CreateSubject(const char* name) {
    for (const Factory& factory : factories)
        if (factory.name == name) return factory.make();
    return {};
}

std::vector<XString> QVSubjectFactory::QuerySubjects(int level) {
    std::vector<XString> names;
    // The comparison is strict: a row with level 10 is left out for a hero of level 10 and
    // included from level 11. Rows with level 0 are included from level 1.
    for (const Factory& factory : factories)
        if (factory.key >> kLevelShift < level) names.push_back(factory.name);
    return names;
}

} // namespace Hollowmere
