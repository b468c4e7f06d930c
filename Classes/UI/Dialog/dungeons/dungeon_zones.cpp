/*
 * Answers which dungeons a level lists, whether one is open, what opens it, and how strong a team
 * its battles ask for. Everything is read afresh from the attribute tables, the hero or the XML of
 * the map on each call. The mission record of a zone supplies both the opening level and the
 * mission name, and WhatOpens picks one of them for the player.
 */
#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/rules/map_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

std::vector<const ZoneAttribute*> DungeonZones(int level, bool elite) {
    constexpr int kBand = 10, kInBand = 3;
    std::vector<const ZoneAttribute*> zones;
    // A band counts as soon as the level reaches its start: level 20 gives the bands 0, 10 and 20,
    // so the places 1 to 3, 11 to 13 and 21 to 23. The elite list looks for 10, 20, 30, 110 and so
    // on instead.
    for (int band = 0; band <= level; band += kBand)
        for (int place = band + 1; place <= band + kInBand; ++place)
            for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
                if (zone->Sort == (elite ? place * 10 : place)) zones.push_back(zone.get());
    return zones;
}

bool IsZoneOpen(const ZoneAttribute& zone, const QVHeroUnit& hero) {
    return IsZoneOpen(zone, [&hero](uint32_t mission) {
        return hero.IsMissionCompleted(mission) || hero.HoldsMission(mission);
    });
}

int OpeningLevel(const ZoneAttribute& zone) {
    const auto* mission = theAtt.Find<MissionAttribute>(zone.Mission);
    return mission ? int(mission->RequireMinLevel) : 0;
}

pyx_singlebyte::XString OpeningMission(const ZoneAttribute& zone) {
    const auto* mission = theAtt.Find<MissionAttribute>(zone.Mission);
    return mission ? mission->Name : pyx_singlebyte::XString();
}

pyx_singlebyte::XString WhatOpens(const ZoneAttribute& zone, const QVHeroUnit& hero) {
    const int level = OpeningLevel(zone);
    return hero.get_Level() < level
               ? PYX::FormatTranslated("%d级起，接到任务就开放", level)
               : PYX::FormatTranslated("接到「%s」就开放", OpeningMission(zone).c_str());
}

RecommendedPowers RecommendedPowersOf(const pyx_singlebyte::XString& scene) {
    RecommendedPowers powers;
    pyx_singlebyte::XmlParse document;
    if (!LoadXmlFromFile(document, scene, true, true)) return powers;
    for (const auto& layer : document.get_Children())
        for (const auto& shape : layer->get_Children()) {
            const auto* function = shape->FindFirstNode("Effector");
            const int power = function ? atoi(function->FindAttribValue("Recommend")) : 0;
            // A least of 0 means that none was found yet, so the first positive power is taken.
            // Powers of 300, 0 and 200 give least 200 and most 300.
            if (power > 0 && (!powers.least || power < powers.least)) powers.least = power;
            powers.most = std::max(powers.most, power);
        }
    return powers;
}

} // namespace Hollowmere
