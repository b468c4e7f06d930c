/*
 * Holds the hero's subjects, unlocks them by level and adds up the battle data they provide.
 * During loading they are added, their shortcuts taken, and then they are finished and flushed;
 * later, OnLevelChanged adds what a new level unlocks. FlushSubject passes the hero the sum of own
 * and team data, and the buddies the team data alone.
 */
#include "Classes/unit/hero_subjects.h"

#include "Classes/application/data_gather.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/subject/subject_factory.h"
#include "Classes/subject/timers_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/statistics.h"

namespace Hollowmere {

// After an earlier dropSubjects the list is empty, so the second call does no harm.
HeroSubjects::~HeroSubjects() {
    dropSubjects();
}

QVHeroUnit& HeroSubjects::hero() {
    return static_cast<QVHeroUnit&>(*this);
}

bool HeroSubjects::AddSubject(const std::shared_ptr<QVSubject>& subject) {
    const size_t held = get_Subjects().size();
    if (held >= kMostSubjects) return false;
    // The number of subjects held gives the next bit: the third subject gets 4. kMostSubjects must
    // therefore not exceed 32.
    const uint32_t bit = uint32_t(1) << held;
    if (!subjects_.Add(subject, &hero(), bit, nullptr)) return false;
    SubjectDirtyMask |= bit;
    return true;
}

// Returns the held subject if there is one, so a name is not added twice. A new one is finished at
// once, unlike in addUnlockedSubjects, which leaves that to finishSubjects.
std::shared_ptr<QVSubject> HeroSubjects::EnableSubject(const char* name) {
    if (auto held = subjects_.Find(name)) return held;
    auto subject = QVSubjectFactory::CreateSubject(name);
    if (!AddSubject(subject)) return {};
    subject->FinishSerializeXml();
    return subject;
}

void HeroSubjects::addUnlockedSubjects() {
    for (const XString& name : QVSubjectFactory::QuerySubjects(hero().get_Level()))
        if (!subjects_.Find(name)) AddSubject(QVSubjectFactory::CreateSubject(name));
}

// A shortcut stays empty if its subject is not unlocked, so its users must check it.
void HeroSubjects::takeShortcuts() {
    heroState_ = QuerySubject<QVHeroStateSubject>("HeroState");
    formation_ = QuerySubject<QVFormationSubject>("Formation");
    mission_ = QuerySubject<QVMissionSubject>("Mission");
    home_ = QuerySubject<QVHomeSubject>("Home");
    timePool_ = QuerySubject<QVTimePoolSubject>("TimePool");
    society_ = QuerySubject<QVSocietySubject>("Society");
    skillSubject_ = QuerySubject<QVSkillSubject>("Skill");
    guild_ = QuerySubject<QVGuildSubject>("Guild");
}

/** The daily timer is finished first: without it, the home would start a new day. */
void HeroSubjects::finishSubjects() {
    if (timePool_ && !timePool_->HasTimer(TimePool_Daily)) timePool_->AddTimer(TimePool_Daily, 0);
    // An index stays valid even if a subject adds another one while it is finished.
    for (size_t i = 0; i < get_Subjects().size(); ++i) get_Subjects()[i]->FinishSerializeXml();
}

void HeroSubjects::dropSubjects() {
    // The subjects are told while the list and the shortcuts are still complete.
    for (const auto& subject : get_Subjects()) subject->OnOwnerDestroyed();
    heroState_ = nullptr;
    formation_ = nullptr;
    mission_ = nullptr;
    home_ = nullptr;
    timePool_ = nullptr;
    society_ = nullptr;
    skillSubject_ = nullptr;
    guild_ = nullptr;
    subjects_.Clear();
}

void HeroSubjects::FlushSubject() {
    // The sums start from zero, or a second flush would count the subjects twice.
    ownerBD_ = {};
    teamBD_ = {};
    for (const auto& subject : get_Subjects()) {
        ownerBD_ += subject->OwnerBD;
        teamBD_ += subject->TeamBD;
    }
    flushOwnStatistics();
    // Dismissed buddies are updated too, so their statistics are current when they return.
    for (const auto* buddies : {&hero().get_Buddies(), &hero().get_FiredBuddies()})
        for (const auto& buddy : *buddies)
            FlushStatistics(*buddy, *buddy->get_BuddyAttribute(), teamBD_);
    hero().FormationFigtPowerChange();
}

void HeroSubjects::flushOwnStatistics() {
    const HeroAttribute* record = hero().get_HeroAttribute();
    // Adds to a copy, so ownerBD_ stays without the team's share. With 10 of its own and 5 for the
    // team, the hero gets 15 and a buddy 5.
    BattleData ofFeatures = ownerBD_;
    ofFeatures += teamBD_;
    if (record) FlushStatistics(hero(), *record, ofFeatures);
}

void HeroSubjects::OnLevelChanged(unsigned rankId, int level) {
    if (rankId == 0) {
        // New subjects are enabled before the loop, so they hear of the level too. A buddy's level
        // skips this and just sets the mask and fires the event.
        for (const XString& name : QVSubjectFactory::QuerySubjects(level)) EnableSubject(name);
        for (size_t i = 0; i < get_Subjects().size(); ++i)
            get_Subjects()[i]->OnOwnerLevelChanged(level);
    }
    SubjectDirtyMask |= 1;
    hero().SingleValueChanged(SingleValue_HeroLevel, level, int(rankId), ValueChanged_Shown);
    if (rankId != 0) return;
    DataGather::PlayerSetLevel(level);
}

} // namespace Hollowmere
