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

/** A map with the units that stand on it: the hero, other players, and the populace, which is
 *  everybody and everything else.
 *
 * The map owns its units. Ids are the server's; who is placed by the map's file has its BID with
 * the highest bit set. Each unit has its figure on a layer of the map, and the figure knows its
 * unit weakly: so a touch finds it. */
class SceneWithRole : public Scene {
public:
    using Units = std::map<uint32_t, std::shared_ptr<QVUnit>>;
    using Populace = std::map<uint32_t, std::shared_ptr<QVPopulaceUnit>>;

    static constexpr uint32_t kPlacedByFile = 0x80000000;
    static constexpr uint32_t kAvatar = 0; // id of who stands for the hero on maps in dialogs

    /** `populaceFromFile`: a map that is read also gets the populace of its file. */
    explicit SceneWithRole(bool populaceFromFile);
    ~SceneWithRole() override;
    void update(float seconds) override;
    bool SerializeXml(XmlNode& node, int load) override;

    const Units& get_Units() const { return units_; }
    const Populace& get_Populace() const { return populace_; }
    /** Empty when there is none. */
    std::shared_ptr<QVUnit> FindUnit(uint32_t id) const;
    /** The one of that record who stands nearest to the point, or empty. */
    std::shared_ptr<QVPopulaceUnit> FindPopulaceUnit(const _GUID& record, float x, float y) const;

    /** Gives the unit a figure, which shows its idle act, and takes it in under its id. One of the
     *  same id that is there already leaves. */
    ActionShape* PlaceUnit(const std::shared_ptr<QVUnit>& unit, const XString& actFile,
                           pane::Vec2 location, LayerClassify layer = MapLayer_Characters);
    // What the server places; false for what no record describes.
    bool CreatePopulace(const NetPacket_LoadPopulace& packet);
    bool CreatePlayer(const NetPacket_LoadPlayer& packet);
    bool SyncPopulaceBlood(const NetPacket_SyncPopulaceBlood& packet);
    /** Somebody who looks like the hero and can't be touched, for maps in dialogs. */
    std::shared_ptr<QVPlayerUnit> CreateHero(const std::shared_ptr<QVHeroUnit>& hero);
    /** False for an unknown id. */
    bool DeleteUnit(uint32_t id);
    void DeleteAllUnit();

    /** Selects the unit whose figure it is, and lets it act on that; everything else, also null,
     *  ends the selection and answers false. */
    bool set_SelectedUnit(Shape* shape);
    std::weak_ptr<QVUnit> get_SelectedUnit() const { return selected_; }
    /** With the new unit, or empty. */
    PYX::MultDelegate<void(const std::shared_ptr<QVUnit>&)> SelectedUnitChanged;

    void set_HideOrShowOtherPlayers(bool hide);
    void HideAllPopulace();
    /** Lies dead; who can't is hidden. */
    static void SetActionShapeUnavailable(ActionShape* shape);

    /** Shows, greys or hides the populace by what the hero has achieved, and marks who has a quest
     *  or a battle for him. `progress` are the battles won here, see QVBattleSchedule; `missions`
     *  may be null. */
    void FlushBattleVisible(const std::vector<uint32_t>& progress, QVMissionSubject* missions);
    /** The marks of one of them; `available`: its battle can be fought. */
    void AddIndicator(QVPopulaceUnit& unit, bool available, QVMissionSubject* missions);

    /** Somebody whom the view follows through a fight has moved on by that much. */
    virtual void FollowFighter(pane::Vec2 step) {}
    /** Where effects on the map are shown, in front of the characters. */
    pane::Node* get_EffectNode() const;

private:
    void take(const std::shared_ptr<QVUnit>& unit, ActionShape& figure, pane::Vec2 location,
              const XString& action);
    void placePopulaceOfFile();

    const bool populaceFromFile_;
    Units units_;
    Populace populace_; // also among the units
    std::weak_ptr<QVUnit> selected_;
};

/** The first on the map of the main scene who offers that kind of function, or empty. */
std::shared_ptr<QVPopulaceUnit> FindPopulaceByFunctionClassify(int function);

} // namespace Hollowmere
