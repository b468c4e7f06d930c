/*
 * Keeps the units of a map in step with the figures that show them. Packets from the server, the
 * map's file and dialogs arrive at CreatePopulace, CreatePlayer, placePopulaceOfFile or
 * CreateHero, which give a new unit its figure and pass it to take, where it enters units_.
 * DeleteUnit undoes this. Characters of the populace are also stored in populace_ under the same
 * id, so both maps must change together. The selection is a weak pointer; set_SelectedUnit changes
 * it together with the look of the figures and tells the listeners.
 */
#include "Classes/map/scene_with_role.h"

#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/map/populace_shape.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/unit/guise.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr const char* kIdle = "待机";

template <class Kind>
REF<Kind> newFigure(Layer* layer) {
    const REF<Shape> shape = Shape::makeShapeFromClassID(layer, Kind::kClassID);
    // The cast relies on Kind having a kClassID of its own: the shape is built from that id, and
    // an inherited one would build the base class.
    return REF<Kind>::share(static_cast<Kind*>(shape.get()));
}

} // namespace

REF<BackScene> (*BackScene::make)(bool populaceFromFile) = [](bool populaceFromFile) {
    return REF<BackScene>(new SceneWithRole(populaceFromFile));
};

SceneWithRole::SceneWithRole(bool populaceFromFile) : populaceFromFile_(populaceFromFile) {}

// Units are shared and may outlive the map. One that another map has taken meanwhile names that
// map as its scene, and its figure there must stay.
SceneWithRole::~SceneWithRole() {
    for (const auto& [id, unit] : units_)
        if (unit->get_Scene() == this) unit->ClearShow();
}

void SceneWithRole::update(float seconds) {
    Scene::update(seconds);
    const Units units = units_; // a copy, because units may be added or removed meanwhile
    // The copy also keeps units alive: one that is deleted during this loop still gets its update,
    // and one that is added waits for the next call.
    for (const auto& [id, unit] : units) unit->update(seconds);
}

bool SceneWithRole::SerializeXml(XmlNode& node, int load) {
    if (!Scene::SerializeXml(node, load)) return false;
    // Comes after the base class has loaded, because the characters are taken from a layer that it
    // fills. Saving skips this.
    if (load && populaceFromFile_) placePopulaceOfFile();
    return true;
}

std::shared_ptr<QVUnit> SceneWithRole::FindUnit(uint32_t id) const {
    const auto found = units_.find(id);
    return found == units_.end() ? nullptr : found->second;
}

std::shared_ptr<QVPopulaceUnit> SceneWithRole::FindPopulaceUnit(const _GUID& record, float x,
                                                                float y) const {
    std::shared_ptr<QVPopulaceUnit> nearest;
    float nearestDistance = std::numeric_limits<float>::max();
    for (const auto& [id, unit] : populace_) {
        if (!unit->GetActionShape() || !(unit->get_Attribute()->Guid == record)) continue;
        const float distance = (unit->GetActionShape()->get_Location() - Vec2{x, y}).length();
        // At equal distance the lower id wins, since the map is walked in ascending order and a
        // later unit must be strictly nearer.
        if (distance >= nearestDistance) continue;
        nearest = unit;
        nearestDistance = distance;
    }
    return nearest;
}

// Adding and removing units

void SceneWithRole::take(const std::shared_ptr<QVUnit>& unit, ActionShape& figure, Vec2 location,
                         const XString& action) {
    // Must come before the insertion: DeleteUnit goes by id and would otherwise remove the new
    // unit instead of the former holder.
    DeleteUnit(unit->get_UnitId());
    units_[unit->get_UnitId()] = unit;
    figure.SetShadow(this);
    figure.set_Location(location);
    if (unit->GetActionShape() != &figure) unit->SetActionShape(&figure);
    figure.set_Unit(unit);
    unit->set_Scene(this);
    unit->SetNameLabel(false);
    // A record may name an action that the figure lacks; it then stands idle.
    if (!figure.set_ActName(action, true, true)) figure.set_ActName(kIdle, true, true);
}

void SceneWithRole::placePopulaceOfFile() {
    // A map that is loaded again starts without the units of the previous load.
    DeleteAllUnit();
    const auto schedule = heroSubject<QVBattleSchedule>();
    const XString name = _pyxFileGetRelativePathA("scene/", get_FilePath());
    for (const Layer::Populace& placed : get_Layer(MapLayer_Characters)->TakePopulace()) {
        PopulaceShape& figure = *placed.shape;
        const uint32_t id = QVPopulaceUnit::PlacedId(figure.BID, units_);
        const auto unit = std::make_shared<QVPopulaceUnit>();
        unit->Initialize(id, placed.record, &figure);
        unit->PlacedFunction = placed.effector;
        take(unit, figure, figure.get_Location(), placed.record->ActName);
        // Follows take, whose DeleteUnit also erases this id from populace_ when the id was in
        // use.
        populace_[id] = unit;
        // Without a schedule, or for a battle that it doesn't list as sweepable, the unit gets no
        // attack limit here.
        if (const uint32_t* won = schedule ? schedule->FindSweepable(name, figure.BID) : nullptr)
            unit->SetAttackLimit(figure.MaxChallenge, TimesFought(*won));
    }
}

bool SceneWithRole::CreatePopulace(const NetPacket_LoadPopulace& packet) {
    constexpr float kSmallest = 0.00001f;
    auto* record = theAtt.Find<PopulaceAttribute>(packet.populaceId);
    const auto figure = record ? newFigure<PopulaceShape>(get_Layer(MapLayer_Characters)) : nullptr;
    // Fails before anything is changed, for an unknown record as well as for a layer without a
    // node.
    if (!figure) return false;
    get_Layer(MapLayer_Characters)->AddShape(figure);
    figure->set_idPopulace(record->Guid);
    // Zero, negative, tiny and non-finite scales become 1: a packet with 0 shows the figure at
    // normal size, while 0.5 stays 0.5.
    figure->set_Scale(std::isfinite(packet.scale) && packet.scale > kSmallest ? packet.scale : 1);
    const auto unit = std::make_shared<QVPopulaceUnit>();
    unit->Initialize(packet.unitId, record, figure.get());
    unit->set_Flags(packet.flags);
    take(unit, *figure, {float(packet.x), float(packet.y)}, record->ActName);
    populace_[packet.unitId] = unit;
    return true;
}

// When no figure can be made, it returns null before take runs, so a unit that already has this id
// stays. The returned pointer doesn't keep the figure alive; the layer does.
ActionShape* SceneWithRole::PlaceUnit(const std::shared_ptr<QVUnit>& unit, const XString& actFile,
                                      Vec2 location, LayerClassify layer) {
    const auto figure = newFigure<ActionShape>(get_Layer(layer));
    if (!figure) return nullptr;
    get_Layer(layer)->AddShape(figure);
    figure->set_SpriteFile(actFile, true);
    figure->PrepareFile(false);
    take(unit, *figure, location, kIdle);
    return figure.get();
}

bool SceneWithRole::CreatePlayer(const NetPacket_LoadPlayer& packet) {
    // The profession is above the lowest four bits, the sex in them: 0x21 means profession 2, sex
    // 1.
    const int profession = packet.professionAndSex >> 4, sex = packet.professionAndSex & 0xF;
    HeroAttribute* record = theAtt.FindHero(profession, sex);
    if (!record) {
        PYX::Log("%s",
                 PYX::FormatTranslated("load player err 性别或是职业不对 sex %d, profession %d",
                                       sex, profession)
                     .c_str());
        return false;
    }
    // A known player keeps its unit, so that a new level ends neither its walk nor its selection.
    auto player = unit_cast<QVPlayerUnit>(FindUnit(packet.unitId));
    // The name is compared too, because an id may come back for somebody else. That player gets a
    // new unit, and take removes the old one.
    const bool isKnown = player && player->GetActionShape() && player->get_Name() == packet.name;
    if (!isKnown) {
        player = std::make_shared<QVPlayerUnit>();
        player->Initialize(packet.unitId, record);
        player->set_Name(packet.name);
    }
    player->set_Level(int(packet.level));
    player->GuildName = packet.guildName;
    player->set_VipMark(int(packet.vipLevel));
    const Vec2 place{float(packet.x), float(packet.y)};
    if (!isKnown) return PlaceUnit(player, InGuise(record->Action, packet.name), place);
    // A walking player isn't set to the packet's place, which would make it jump.
    if (!player->get_Move().get_Moving()) player->GetActionShape()->set_Location(place);
    player->SetNameLabel(false);
    return true;
}

// Returns empty without a hero, without his record or when the layer has no node. As the id is
// kAvatar each time, a second call replaces the first avatar.
std::shared_ptr<QVPlayerUnit> SceneWithRole::CreateHero(const std::shared_ptr<QVHeroUnit>& hero) {
    constexpr Vec2 kPlace{200, 200};
    auto* record = hero ? const_cast<HeroAttribute*>(hero->get_HeroAttribute()) : nullptr;
    if (!record) return {};
    const auto avatar = std::make_shared<QVPlayerUnit>();
    avatar->Initialize(kAvatar, record);
    avatar->set_Name(hero->get_Name());
    const ActionShape* figure = hero->GetActionShape();
    // Prefers the file that the hero's figure shows now, so that the avatar looks the same; the
    // record's file serves when he has no figure.
    ActionShape* copy = PlaceUnit(avatar, figure ? figure->get_SpriteFile() : record->Action,
                                  kPlace, MapLayer_Plants);
    if (!copy) return {};
    copy->set_Flags(copy->get_Flags() | Shape::kUntouchable);
    return avatar;
}

bool SceneWithRole::SyncPopulaceBlood(const NetPacket_SyncPopulaceBlood& packet) {
    // Searches populace_, so the id of a player gives false.
    const auto found = populace_.find(packet.unitId);
    if (found == populace_.end() || !found->second->GetActionShape()) return false;
    found->second->AddLableBlood();
    found->second->RefreshBlood(packet.lifeRatio);
    return true;
}

bool SceneWithRole::DeleteUnit(uint32_t id) {
    const auto unit = FindUnit(id);
    if (!unit) return false;
    // Erased before the selection ends, so that a listener which looks for this id, or deletes it
    // again, finds nothing. The local pointer keeps the unit alive until the return.
    units_.erase(id);
    // Precedes ClearShow, because set_SelectedUnit still needs the figure to restore its blending
    // and z bias.
    if (selected_.lock() == unit) set_SelectedUnit(nullptr);
    populace_.erase(id);
    if (unit->get_Scene() == this) unit->ClearShow();
    return true;
}

// Starts from the first unit each time instead of keeping an iterator, since DeleteUnit erases
// entries and its listeners may change the map as well.
void SceneWithRole::DeleteAllUnit() {
    while (!units_.empty()) DeleteUnit(units_.begin()->first);
}

// Selection

/** How far the figure must come forward, so that no other player covers it. Further forward, it
 *  would cover the names of those who stand before it. */
static int wayBeforePlayers(const SceneWithRole& map, const ActionShape& figure) {
    constexpr float kWidth = 120; // of two figures side by side
    // With the figure at z 1000 and a player at 1050 less than 120 away, foremost becomes 1051 and
    // the result 51. A selected player also meets itself in the loop, so it comes forward by at
    // least 1.
    int foremost = figure.get_ZOrder();
    for (const auto& [id, unit] : map.get_Units()) {
        const ActionShape* other = unit->GetActionShape();
        if (other && unit->get_Classify() == Unit_Player &&
            std::abs(other->get_Location().x - figure.get_Location().x) < kWidth)
            foremost = std::max(foremost, other->get_ZOrder() + 1);
    }
    return foremost - figure.get_ZOrder();
}

bool SceneWithRole::set_SelectedUnit(Shape* shape) {
    const auto before = selected_.lock();
    if (before && before->GetActionShape()) {
        before->GetActionShape()->SetBlendDefault();
        // The reset must precede wayBeforePlayers. If a player raised from 1000 to 1051 were
        // selected again without it, the way would be measured from 1051 and come out as 1.
        if (before->get_Classify() == Unit_Player) before->GetActionShape()->set_ZBias(0);
    }
    auto* figure = dynamic_cast<ActionShape*>(shape);
    const auto unit = figure ? figure->get_Unit() : nullptr;
    if (!unit) {
        // Here the selection is cleared before the listeners run, so they find none.
        selected_.reset();
        SelectedUnitChanged(nullptr);
        return false;
    }
    const auto held = REF<ActionShape>::share(figure); // a listener may remove the unit
    // Listeners are told before selected_ changes, so get_SelectedUnit still gives them the former
    // unit.
    SelectedUnitChanged(unit);
    selected_ = unit;
    figure->SetBlendLighten();
    if (unit->get_Classify() == Unit_Player) figure->set_ZBias(wayBeforePlayers(*this, *figure));
    unit->OnSelect(unit);
    return true;
}

// Visibility

void SceneWithRole::set_HideOrShowOtherPlayers(bool hide) {
    // Affects the players present at the time of the call. The avatar is a player unit too, and is
    // spared by its id.
    for (const auto& [id, unit] : units_)
        if (unit->get_Classify() == Unit_Player && id != kAvatar && unit->GetActionShape())
            unit->GetActionShape()->set_Visible(!hide);
}

void SceneWithRole::HideAllPopulace() {
    for (const auto& [id, unit] : populace_)
        if (unit->GetActionShape()) unit->GetActionShape()->set_Visible(false);
}

void SceneWithRole::SetActionShapeUnavailable(ActionShape* shape) {
    if (!shape) return;
    const bool liesDead = shape->set_ActName("死亡", true, true);
    // Both properties are set in either case, so a figure that was hidden and grey before recovers
    // when it can lie dead.
    shape->set_Visible(liesDead);
    shape->SetGray(!liesDead);
}

pane::Node* SceneWithRole::get_EffectNode() const {
    return get_Layer(MapLayer_Plants)->get_Node();
}

// Goes by ascending id, so units placed by the file, whose ids have the highest bit set, come
// after those with smaller ids. Empty without a main map.
std::shared_ptr<QVPopulaceUnit> FindPopulaceByFunctionClassify(int function) {
    const SceneWithRole* map = GameWorld::shared()->get_Map();
    if (!map) return {};
    for (const auto& [id, unit] : map->get_Populace())
        if (unit->get_PopulaceAttribute()->FunctionClassify == function) return unit;
    return {};
}

} // namespace Hollowmere
