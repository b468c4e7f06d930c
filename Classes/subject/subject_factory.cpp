#include "Classes/subject/subject_factory.h"

#include "Classes/subject/battle_schedule.h"
#include "Classes/subject/formation_subject.h"
#include "Classes/subject/hero_state_subject.h"
#include "Classes/subject/mission_subject.h"
#include "Classes/subject/skill_subject.h"
#include "Classes/subject/time_pool_subject.h"

#include <algorithm>

namespace Hollowmere {

namespace {

struct Factory {
    XString name;
    int key; // first the level, then the order
    QVSubjectFactory::Make make;
};

constexpr int kLevelShift = 8;

/** The features, sorted by key. */
std::vector<Factory> factories;

struct Row {
    QVSubjectFactory::Make make;
    int level;
    int order;
};

template <class Subject>
std::shared_ptr<QVSubject> make() {
    return std::make_shared<Subject>();
}

constexpr Row kRows[] = {
    {make<QVHeroStateSubject>, 0, 1}, {make<QVFormationSubject>, 0, 2},
    {make<QVBattleSchedule>, 0, 3},   {make<QVMissionSubject>, 0, 4},
    {make<QVTimePoolSubject>, 0, 6},  {make<QVSkillSubject>, 0, 9},
};

} // namespace

void QVSubjectFactory::RegisterAllFactory() {
    for (const auto& [make, level, order] : kRows) RegisterSubjectFactory(make, level, order);
}

void QVSubjectFactory::RegisterSubjectFactory(Make make, int level, int order) {
    Factory factory{make()->get_SubjectName(), level << kLevelShift | order, make};
    for (const Factory& other : factories)
        if (other.name == factory.name) return;
    const auto place =
        std::upper_bound(factories.begin(), factories.end(), factory.key,
                         [](int key, const Factory& other) { return key < other.key; });
    factories.insert(place, std::move(factory));
}

void QVSubjectFactory::ClearAllFactory() {
    factories.clear();
}

std::shared_ptr<QVSubject> QVSubjectFactory::CreateSubject(const char* name) {
    for (const Factory& factory : factories)
        if (factory.name == name) return factory.make();
    return {};
}

std::vector<XString> QVSubjectFactory::QuerySubjects(int level) {
    std::vector<XString> names;
    for (const Factory& factory : factories)
        if (factory.key >> kLevelShift < level) names.push_back(factory.name);
    return names;
}

} // namespace Hollowmere
