/*
 * Draws a small map from text, puts people on it and follows units as they move. openMap() turns
 * the picture and the shapes into a scene file and loads it as the back scene. The other helpers
 * that touch the map use the pointer stored there, so a test has to call openMap() first.
 * placeHero() then puts the hero on that map, and walk() advances it step by step while collecting
 * the points.
 */
#pragma once

#include "Classes/att/populace_attribute.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/populace_unit.h"
#include "tests/Classes/unit/hero_stage.h"
#include "tests/support/walk_map.h"

/** A hero on a small map. Tiles have 32 points. */
class HeroOnMap : public HeroStage {
protected:
    using Picture = std::vector<std::string>;
    using Vec2 = pane::Vec2;

    static constexpr uint32_t kHero = 7, kOther = 8;

    // Runs before the destructor of HeroStage, so the pointer is gone before the base class takes
    // down the application.
    ~HeroOnMap() override { map = nullptr; }

    /** `people` are the attributes of shapes, each beginning with its position: "100;50'
     *  BID='1". */
    void openMap(const Picture& ground, const std::vector<std::string>& people,
                 const std::string& attributes = "") {
        pyx_singlebyte::XmlNode mask;
        WalkMap(ground)->SerializeXml(mask, 0);
        mask.set_Name("walktile");
        pyx_singlebyte::XString walkTile;
        mask.ToString(walkTile);
        // The size is in points: 10 columns and 5 rows give '320;160'. The length of the first row
        // counts as the width.
        std::string file = "<Scene Size='" + std::to_string(ground[0].size() * 32) + ";" +
                           std::to_string(ground.size() * 32) + "' " + attributes +
                           "><Layer Index='4' Flags='1' Distance='100'>" + walkTile.c_str() +
                           "</Layer><Layer Index='5' Flags='1' Distance='100'>";
        const std::string record = _Guid2StringA(person()->Guid).c_str();
        // Each string closes the Location attribute itself when it adds more. "100;50' BID='1"
        // becomes Location='100;50' BID='1', with the last quote written here.
        for (const std::string& shape : people)
            file += "<Shape ClassID='" + std::to_string(Hollowmere::PopulaceShape::kClassID) +
                    "' Flags='1' Populace='" + record + "' Location='" + shape + "'/>";
        folder.write("download/scene/yard.scene", file + "</Layer></Scene>");
        // Loading replaces the old scene, and the assertion below may leave early; the pointer
        // must not outlast that scene.
        map = nullptr;
        ASSERT_TRUE(scene->initBackScene("scene/yard.scene", true));
        map = static_cast<Hollowmere::SceneWithRole*>(scene->getBackScene());
    }
    static Hollowmere::PopulaceAttribute* person() {
        return Hollowmere::theAtt.List<Hollowmere::PopulaceAttribute>().Records()[0].get();
    }
    std::shared_ptr<Hollowmere::QVPopulaceUnit> placed(uint32_t bid) const {
        return map->get_Populace().at(bid | Hollowmere::SceneWithRole::kPlacedByFile);
    }
    void placeHero(Vec2 point) {
        hero->set_UnitId(kHero);
        map->PlaceUnit(hero, hero->get_HeroAttribute()->Action, point);
    }
    static Vec2 placeOf(const Hollowmere::QVUnit& unit) {
        return unit.GetActionShape()->get_Location();
    }
    /** Runs the map until the unit stops, and returns the points that the unit passed. */
    std::vector<Vec2> walk(const Hollowmere::QVUnit& unit, float seconds = 0.1f) {
        std::vector<Vec2> way{placeOf(unit)};
        auto& move = const_cast<Hollowmere::QVUnit&>(unit).get_Move();
        // The limit ends the loop for a unit that doesn't arrive. The starting point is counted
        // too, so there are at most 999 updates.
        while (move.get_Moving() && way.size() < 1000) {
            map->update(seconds);
            way.push_back(placeOf(unit));
        }
        surface.frames(2); // the steps after the arrival
        return way;
    }

    Hollowmere::SceneWithRole* map = nullptr; // of the running scene
};
