/*
 * Moves heroes through the floors and keeps where each one stands, what is left on the floor and
 * how hurt its monsters are. A new floor has no stored cells: the grid is derived from the map
 * until the first paid step saves it as text. A step checks everything before it takes a lamp,
 * then either changes the floor or has the obstacle overcome and moves the hero. Wounds are kept
 * apart from the grid, and each team is rebuilt from its formation with them. After a change, the
 * client gets the whole "Samsara" subject, written from the state and the map.
 */
#include "Classes/att/populace_functions.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/rules/samsara_grid.h"
#include "framework/path.h"
#include "server/drops.h"
#include "server/features/activities.h"
#include "server/features/entering.h"
#include "server/features/fights.h"
#include "server/map_file.h"
#include "server/reach.h"

using namespace Hollowmere;

namespace peers {

/** A tower of floors, each a grid of cells. A step costs a sky lamp. Monsters block their cell
 *  until they are beaten, and keep the damage of earlier fights. The gate leads to the next
 *  floor. */
class Samsara : public Feature {
public:
    explicit Samsara(World& theWorld) : Feature(theWorld) {
        answer(Request::SamsaraStep, &Samsara::step, Hollowmere::Feature::Samsara);
        subject("Samsara", &Samsara::write);
        order("samsara", &Samsara::set);
    }

private:
    using Place = SamsaraGrid::Place;
    using Lives = std::array<int32_t, 10>;
    static constexpr Place kStart{0, 4}; // the gate is at the other end

    struct Wounded {
        uint32_t cell = 0;
        // The index is the fighter's slot, not its position in the team, so slots have to stay
        // below 10.
        Lives wounds{}; // missing life of each monster
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "cell", cell);
            keep(node, load, "wounds", wounds);
        }
    };
    // The default values describe a hero who has just arrived, so a state made from a floor number
    // alone is a complete fresh start.
    struct State {
        uint32_t floor = 0;
        Place place = kStart;
        XString cells; // empty: the hero has just arrived on the floor
        std::vector<Wounded> wounded;
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "floor", floor);
            keep(node, load, "x", place.x);
            keep(node, load, "y", place.y);
            keep(node, load, "cells", cells);
            keepEach(node, load, "wounded", wounded);
        }
        Lives woundsAt(Place cell) const {
            for (const Wounded& one : wounded)
                if (one.cell == cell.key()) return one.wounds;
            return {};
        }
        void setWounds(Place cell, const Lives& wounds) {
            // The old entry has to go first: woundsAt() returns the first match, so a leftover
            // would hide the new wounds.
            std::erase_if(wounded, [cell](const Wounded& one) { return one.cell == cell.key(); });
            wounded.push_back({cell.key(), wounds});
        }
    };

    /** The monsters or the chest on a cell. */
    struct Obstacle {
        // Owns the object that the three pointers below look into; they are valid only as long as
        // this reference is held.
        REF<PopulaceFunctionEffector> function;
        const PopulaceFunction_Battle_Effector* battle = nullptr;
        const PopulaceFunction_AwardRandom_Effector* chest = nullptr;
        const PopulaceFunction_NextSamsaraTower_Effector* gate = nullptr;
    };

    const MapFile* mapOf(uint32_t floor) {
        // The limit keeps the conversion to int from turning negative: floor 3000000000 is looked
        // up as 2147483647.
        const XString* scene = RowOrLast(theAtt.Samsara, int(std::min<uint32_t>(floor, INT32_MAX)));
        return scene ? world.findMap(_pyxFileGetRelativePathA("scene/", *scene).c_str()) : nullptr;
    }

    static Place placeOf(const PlacedUnit& unit) { return SamsaraGrid::PlaceOf(unit.x, unit.y); }

    static Obstacle obstacle(const PlacedUnit& unit) {
        Obstacle found;
        // A unit's own function goes before its list, of which only the first counts. With
        // neither, this is the null `unit.function`, and front() is never called on an empty list.
        const REF<XmlNode> told =
            unit.function || unit.functions.empty() ? unit.function : unit.functions.front();
        if (!told) return found;
        found.function = makeFunction(*told);
        auto* function = found.function.get();
        found.battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function);
        found.chest = dynamic_cast<PopulaceFunction_AwardRandom_Effector*>(function);
        found.gate = dynamic_cast<PopulaceFunction_NextSamsaraTower_Effector*>(function);
        return found;
    }

    static const PlacedUnit* findAt(const MapFile& map, Place place) {
        for (const auto& [number, unit] : map.units_)
            if (placeOf(unit) == place) return &unit;
        return nullptr;
    }

    // Needs an obstacle with a battle. A monster with 1000 life and 300 wounds starts with 700;
    // one with 1000 wounds is left out. After that, positions in the team no longer match slots,
    // so callers have to go through `fighter.slot`.
    Team teamAt(const Obstacle& obstacle, const Lives& wounds) {
        Team team = monsters(obstacle.battle->Formation);
        for (Fighter& fighter : team.fighters)
            fighter.life = lifeOf(fighter) - wounds[fighter.slot];
        std::erase_if(team.fighters, [](const Fighter& fighter) { return fighter.life <= 0; });
        return team;
    }
    static int32_t lifeOf(const Fighter& fighter) {
        // At least 1, so that an unhurt monster whose statistics give no life isn't removed as
        // beaten.
        return std::max(fighter.statistics.Get(BattleData_MaxLife).total(), 1);
    }

    SamsaraGrid cellsOf(const State& state) {
        SamsaraGrid grid;
        if (!state.cells.IsEmpty()) {
            grid.StateFromString(state.cells);
            return grid;
        }
        // The order matters, as later states replace earlier ones: first all cells are open, then
        // units block theirs, and at last the hero's own cell is passed, even if a unit stands
        // there.
        for (int x = 0; x < SamsaraGrid::kColumns; ++x)
            for (int y = 0; y < SamsaraGrid::kRows; ++y) grid.SetState({x, y}, SamsaraGrid::kOpen);
        // Chests and the gate are marked as monsters too; step() finds out from the unit what is
        // really there.
        if (const MapFile* map = mapOf(state.floor))
            for (const auto& [number, unit] : map->units_)
                grid.SetState(placeOf(unit), SamsaraGrid::kMonster);
        grid.SetState(state.place, SamsaraGrid::kPassed);
        return grid;
    }

    void write(const Hero& hero, XmlNode& root) {
        State& state = of_[hero];
        keep(root, 0, "CT", state.floor);
        XString place;
        place.Format("%d; %d", state.place.x, state.place.y);
        root.AddAttrib("Pos") = place;
        root.set_Text(cellsOf(state).StateToString());
        XmlNode& lives = *root.AddNode("Life");
        XmlNode& mostLives = *root.AddNode("MaxLife");
        const MapFile* map = mapOf(state.floor);
        if (!map) return;
        // All values are written, because the client keeps missing ones, even from another floor.
        // Zeros stand for monsters that nobody has wounded: they need no bar.
        for (const auto& [number, unit] : map->units_) {
            const Obstacle found = obstacle(unit);
            uint32_t cell = placeOf(unit).key();
            Lives now{}, most{};
            const Lives wounds = state.woundsAt(placeOf(unit));
            if (found.battle && wounds != Lives{}) {
                // The team is built without wounds, because beaten monsters would be missing
                // otherwise. With 1000 life and 300 wounds, `most` is 1000 and `now` is 700.
                for (const Fighter& fighter : teamAt(found, {}).fighters) {
                    most[fighter.slot] = lifeOf(fighter);
                    now[fighter.slot] = lifeOf(fighter) - wounds[fighter.slot];
                }
            }
            for (const auto& [node, values] : {std::pair{&lives, &now}, {&mostLives, &most}}) {
                XmlNode& entry = *node->AddNode("c");
                XString key;
                key.Format("%u", cell);
                entry.AddAttrib("xy") = key;
                keep(entry, 0, "v", *values);
            }
        }
    }

    void tell(Hero& hero) { world.get<Entering>().sendSubject(hero, "Samsara"); }

    void enterFloor(Hero& hero, uint32_t floor) {
        // Replaces the whole state, so the grid and the wounds of the old floor are forgotten. A
        // hero who comes back finds its monsters healthy again.
        of_[hero] = {.floor = floor};
        tell(hero);
    }

    void step(Hero& hero, NetPacket_Int& wish) {
        State& state = of_[hero];
        const auto direction = unsigned(wish.value);
        // Going back is handled before the other checks: it costs no lamp and needs no path. The
        // floor is unsigned, so 0 must not be decreased.
        if (direction == SamsaraGrid::kFloorBack) {
            if (state.floor) return enterFloor(hero, state.floor - 1);
            return hero.refuse("这里已经是第一层");
        }
        SamsaraGrid grid = cellsOf(state);
        const Place target = SamsaraGrid::Next(state.place, direction);
        const MapFile* map = mapOf(state.floor);
        std::string reason;
        if (!map || grid.StateOf(target) == SamsaraGrid::kNoCell) reason = "那里没有路";
        // A later reason replaces an earlier one, so the player sees only the last that applies.
        if (hero.value(Value_SkyLamps) <= 0) reason = "没有天灯了";
        // Only a cell that is still blocked has its unit looked up. A passed cell keeps its unit
        // on the map, but is entered without another fight or prize.
        const PlacedUnit* unit =
            map && grid.StateOf(target) == SamsaraGrid::kMonster ? findAt(*map, target) : nullptr;
        const Obstacle inTheWay = unit ? obstacle(*unit) : Obstacle();
        if (inTheWay.gate && hero.level() < inTheWay.gate->R_Level) reason = "下一层还没有开放";
        if (!reason.empty()) {
            tell(hero); // the client waits for an answer
            return hero.refuse(reason);
        }
        // From here on the step counts: the lamp is spent even if the fight is lost.
        hero.setValue(Value_SkyLamps, hero.value(Value_SkyLamps) - 1);
        // The gate has to be handled before overcome(), which would treat it as a free cell. The
        // state is replaced here, so nothing of this floor is saved.
        if (inTheWay.gate) {
            world.get<Activities>().count(hero, Activity::ClimbSamsara);
            return enterFloor(hero, state.floor + 1);
        }
        if (overcome(hero, inTheWay, target)) {
            grid.SetState(target, SamsaraGrid::kPassed);
            state.place = target;
        }
        // Saved after a defeat as well; from now on the grid comes from this text and no longer
        // from the map.
        state.cells = grid.StateToString();
        world.get<Activities>().count(hero, Activity::ClimbSamsara);
        tell(hero);
    }

    /** Fights the monster or opens the chest. Returns whether the cell is free now. */
    bool overcome(Hero& hero, const Obstacle& obstacle, Place place) {
        Fights& fights = world.get<Fights>();
        if (obstacle.battle) {
            // Starts from the old wounds, because monsters beaten earlier aren't in the team and
            // their slots must keep their values.
            Lives wounds = of_[hero].woundsAt(place);
            const Team team = teamAt(obstacle, wounds);
            const Battle battle = fights.fightFor(
                hero, _pyxFileGetRelativePathA("scene/", obstacle.battle->Scene).c_str(), team);
            const Award prize = Fights::praised(prizeOf(*obstacle.battle), battle);
            fights.show(hero, prize, battle, *obstacle.battle, Fights::kSamsara);
            for (size_t i = 0; i < team.fighters.size(); ++i)
                wounds[team.fighters[i].slot] = lifeOf(team.fighters[i]) - battle.livesLeft[i];
            of_[hero].setWounds(place, wounds);
            if (battle.won) fights.reward(hero, prize);
            return battle.won;
        }
        if (obstacle.chest) {
            // The chest's gold is paid as ingots on top of its random award.
            const Award prize = prizeOf(*obstacle.chest).add(Money_Ingots, obstacle.chest->Gold);
            fights.reward(hero, prize);
            fights.show(hero, prize, Fights::kChest);
        }
        return true;
    }

    /** "samsara 1 18 4": on the second floor, before the gate. */
    bool set(Hero& hero, std::istream& words) {
        // Read into a new state, so wrong input changes nothing, and a valid place starts with a
        // fresh grid and no wounds.
        State state;
        if (!(words >> state.floor >> state.place.x >> state.place.y) ||
            !SamsaraGrid::Exists(state.place))
            return false;
        of_[hero] = state;
        tell(hero);
        return true;
    }

    OfEachHero<State> of_{*this};
};

std::unique_ptr<Feature> make_samsara(World& world) {
    return std::make_unique<Samsara>(world);
}

} // namespace peers
