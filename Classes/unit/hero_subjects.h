#pragma once

#include "Classes/subject/subject.h"

#include <memory>

namespace Hollowmere {

class QVFormationSubject;
class QVGuildSubject;
class QVHeroStateSubject;
class QVHomeSubject;
class QVMissionSubject;
class QVSkillSubject;
class QVSocietySubject;
class QVTimePoolSubject;

/** The part of the hero that contains its subjects, one for each feature of the game.
 *
 *  A subject exists when the server has sent it, or when the hero's level opens its feature; it
 *  then lives as long as the hero. */
class HeroSubjects {
public:
    /** Each subject has its own bit in the dirty mask. */
    static constexpr size_t kMostSubjects = 32;

    bool AddSubject(const std::shared_ptr<QVSubject>& subject);
    /** The subject of that name, created and finished if it is missing; empty for an unknown
     *  name. */
    std::shared_ptr<QVSubject> EnableSubject(const char* name);
    /** The subject of that name, cast to its class; empty if it is missing:
     *
     *      if (const auto boss = hero->QuerySubject<QVGlobalBossSubject>("GlobalBoss")) ... */
    template <class Subject>
    std::shared_ptr<Subject> QuerySubject(const char* name) const {
        return std::dynamic_pointer_cast<Subject>(subjects_.Find(name));
    }
    /** In the order of their creation. */
    const std::vector<std::shared_ptr<QVSubject>>& get_Subjects() const { return subjects_.List(); }

    // Shortcuts. They are empty until the hero is loaded.
    const std::shared_ptr<QVHeroStateSubject>& get_HeroState() const { return heroState_; }
    const std::shared_ptr<QVFormationSubject>& get_Formation() const { return formation_; }
    const std::shared_ptr<QVMissionSubject>& get_Mission() const { return mission_; }
    const std::shared_ptr<QVHomeSubject>& get_Home() const { return home_; }
    const std::shared_ptr<QVTimePoolSubject>& get_TimePool() const { return timePool_; }
    const std::shared_ptr<QVSocietySubject>& get_Society() const { return society_; }
    const std::shared_ptr<QVSkillSubject>& get_Skill() const { return skillSubject_; }
    const std::shared_ptr<QVGuildSubject>& get_Guild() const { return guild_; }

    /** Updates the statistics of the hero and all its buddies. */
    void FlushSubject();
    /** The sum of what all subjects gave to each unit of the team at that time. */
    const BattleData& get_SubjectTeamBD() const { return teamBD_; }
    /** Called after the unit's level was stored; 0 is the hero, n its n-th buddy. */
    void OnLevelChanged(unsigned rankId, int level);

    /** Not 0: the next frame updates the statistics. */
    uint32_t SubjectDirtyMask = 0;

protected:
    HeroSubjects() = default;
    ~HeroSubjects();

    void addUnlockedSubjects();
    void takeShortcuts();
    void finishSubjects();
    void dropSubjects();
    /** Updates only the hero, with the last sums of the subjects. */
    void flushOwnStatistics();

private:
    QVHeroUnit& hero(); // the hero that contains this part

    SubjectSet subjects_;
    BattleData ownerBD_;
    BattleData teamBD_;
    std::shared_ptr<QVHeroStateSubject> heroState_;
    std::shared_ptr<QVFormationSubject> formation_;
    std::shared_ptr<QVMissionSubject> mission_;
    std::shared_ptr<QVHomeSubject> home_;
    std::shared_ptr<QVTimePoolSubject> timePool_;
    std::shared_ptr<QVSocietySubject> society_;
    std::shared_ptr<QVSkillSubject> skillSubject_;
    std::shared_ptr<QVGuildSubject> guild_;
};

} // namespace Hollowmere
