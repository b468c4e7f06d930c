#pragma once

#include "Classes/map/scene.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/guid.h"

#include <map>
#include <memory>
#include <vector>

namespace Hollowmere {

/** A map with its units: the hero, other players, and the populace, which means all other
 *  characters and things.
 *
 *  The map owns its units. Ids come from the server; a unit that the map's file has placed has its
 *  BID with the highest bit set. Each unit has a figure on a layer of the map, which refers to the
 *  unit weakly, so that a touch can find it. */
class SceneWithRole : public Scene {
public:
    using Units = std::map<uint32_t, std::shared_ptr<QVUnit>>;
    using Populace = std::map<uint32_t, std::shared_ptr<QVPopulaceUnit>>;

    static constexpr uint32_t kPlacedByFile = 0x80000000;
    static constexpr uint32_t kAvatar = 0; // id of the hero's figure on maps in dialogs

    /** With `populaceFromFile`, loading a map also creates the characters in its file. */
    explicit SceneWithRole(bool populaceFromFile);
    ~SceneWithRole() override;
    void update(float seconds) override;
    bool SerializeXml(XmlNode& node, int load) override;

    const Units& get_Units() const { return units_; }
    const Populace& get_Populace() const { return populace_; }
    /** Empty when there is no such unit. */
    std::shared_ptr<QVUnit> FindUnit(uint32_t id) const;
    /** The unit of that record that is nearest to the point, or empty. */
    std::shared_ptr<QVPopulaceUnit> FindPopulaceUnit(const _GUID& record, float x, float y) const;

    /** Creates a figure for the unit, which shows its idle action, and adds the unit under its id.
     *  A unit that has the same id already is removed. */
    ActionShape* PlaceUnit(const std::shared_ptr<QVUnit>& unit, const XString& actFile,
                           pane::Vec2 location, LayerClassify layer = MapLayer_Characters);
    // Adds a character that the server places; false when its record is unknown.
    bool CreatePopulace(const NetPacket_LoadPopulace& packet);
    bool CreatePlayer(const NetPacket_LoadPlayer& packet);
    bool SyncPopulaceBlood(const NetPacket_SyncPopulaceBlood& packet);
    /** A unit that looks like the hero and can't be touched, for maps in dialogs. */
    std::shared_ptr<QVPlayerUnit> CreateHero(const std::shared_ptr<QVHeroUnit>& hero);
    /** Returns false for an unknown id. */
    bool DeleteUnit(uint32_t id);
    void DeleteAllUnit();

    /** Selects the unit of this figure and calls its OnSelect. Any other shape, or null, ends the
     *  selection and returns false. */
    bool set_SelectedUnit(Shape* shape);
    std::weak_ptr<QVUnit> get_SelectedUnit() const { return selected_; }
    /** Called with the new unit, or empty. */
    PYX::MultDelegate<void(const std::shared_ptr<QVUnit>&)> SelectedUnitChanged;

    void set_HideOrShowOtherPlayers(bool hide);
    void HideAllPopulace();
    /** Shows the figure as dead; hides it when it has no such action. */
    static void SetActionShapeUnavailable(ActionShape* shape);

    /** Shows, greys out or hides characters according to the hero's progress, and marks those with
     *  a quest or a battle for him. `progress` are the battles won here, see QVBattleSchedule;
     *  `missions` may be null. */
    void FlushBattleVisible(const std::vector<uint32_t>& progress, QVMissionSubject* missions);
    /** Sets the marks of one character; `available`: its battle can be fought. */
    void AddIndicator(QVPopulaceUnit& unit, bool available, QVMissionSubject* missions);

    /** The fight that comes next for the hero: one that a quest asks for, else the first that he
     *  has not won. Empty when nothing is left. */
    std::shared_ptr<QVPopulaceUnit> FindNextFight(const QVMissionSubject* missions) const;
    /** The quest that brings the next fight: all before it are won, but nobody stands there yet. */
    const MissionAttribute* FindAwaitedMission(const QVMissionSubject& missions) const;
    /** The fight that a quest for this monster means, because it may stand in several places: one
     *  that is not won yet, else the deepest. Empty when the monster is not here. */
    std::shared_ptr<QVPopulaceUnit> FindBestTarget(const _GUID& record) const;
    /** The fight at the entrance, won or not. */
    std::shared_ptr<QVPopulaceUnit> FindFirstFight() const;

    /** Called when a unit that the view follows during a fight has moved by `step`. */
    virtual void FollowFighter(pane::Vec2 step) {}
    /** The node for effects on the map, in front of the characters. */
    pane::Node* get_EffectNode() const;

private:
    void take(const std::shared_ptr<QVUnit>& unit, ActionShape& figure, pane::Vec2 location,
              const XString& action);
    void placePopulaceOfFile();
    bool isBestTarget(const QVPopulaceUnit& target) const;

    const bool populaceFromFile_;
    Units units_;
    Populace populace_; // a subset of units_
    std::weak_ptr<QVUnit> selected_;
};

/** The first character on the main scene's map that offers that kind of function, or empty. */
std::shared_ptr<QVPopulaceUnit> FindPopulaceByFunctionClassify(int function);

} // namespace Hollowmere
