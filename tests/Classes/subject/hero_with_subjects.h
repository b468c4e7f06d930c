/*
 * Builds a hero with working subjects for the tests, which put saved XML into a subject through
 * load() and add companions through hire().
 */
#pragma once

#include "Classes/subject/missions_subject.h"
#include "tests/Classes/unit/hero_on_map.h"

/** A hero of level 10 with its quests, formations, dungeons, timers and skills. */
class HeroWithSubjects : public HeroOnMap {
protected:
    HeroWithSubjects() {
        /* Comes before takeHero(), so that the factories are known when the hero's subjects are
           made. */
        Hollowmere::QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
    }

    Hollowmere::QVMissionSubject& missions() { return *hero->get_Mission(); }
    static void load(Hollowmere::QVSubject& subject, const std::string& text) {
        pyx_singlebyte::XmlParse document;
        EXPECT_TRUE(document.Parse(text.c_str()));
        subject.SerializeXml(document, 1);
    }
    std::shared_ptr<Hollowmere::QVBuddyUnit> hire(uint32_t place) {
        const auto buddy = Hollowmere::QVBuddyUnit::make();
        /* The buddy gets its owner and record before the hero takes it in. */
        buddy->Initialize(hero, buddyRecord(place));
        hero->Buddy_Add__(buddy, false);
        return buddy;
    }
};
