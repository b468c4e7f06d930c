/*
 * Builds map characters from a record plus placement data and decides what a tap on them does.
 * Both public Initialize overloads go through setRecord; one reads the placement from XML, the
 * other from a figure and also clones the record's functions. OnSelect either talks at once or
 * sends the hero, or his avatar on a dialog's map, on a walk with an action that carries this
 * unit. OnInteraction then picks one kind of answer: the server, the placed function, the unit's
 * own functions or the general dialog.
 */
#include "Classes/unit/populace_unit.h"

#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/att/populace_functions.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/map_rules.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/interaction.h"
#include "framework/translation.h"
#include "framework/xml_values.h"

namespace Hollowmere {

namespace {

uint32_t number(const XmlNode& shape, const char* attribute) {
    return PropertyGridEditor::PropertyConvert<uint32_t>::FromString(
        shape.FindAttribValue(attribute));
}

/** Who speaks to somebody looks at him. */
void turnVisitor(const SceneWithRole& scene, const QVHeroUnit& hero, float towards) {
    // On a dialog's map the hero may not be found under his own id; the avatar turns instead, and
    // without either nothing happens.
    auto visitor = scene.FindUnit(hero.get_UnitId());
    if (!visitor) visitor = scene.FindUnit(SceneWithRole::kAvatar);
    ActionShape* figure = visitor ? visitor->GetActionShape() : nullptr;
    // Flips the visitor when the target lies to his left: with him at x 300 and the target at 200,
    // SetFlip gets true.
    if (figure) figure->SetFlip(towards < figure->get_Location().x);
}

} // namespace

// Works on a copy, so changes to attribute_ do not reach the given record. The record's flags are
// added to those already set; without a record the unit stays untouched.
bool QVPopulaceUnit::setRecord(uint32_t unitId, PopulaceAttribute* record) {
    if (!record) return false;
    set_UnitId(unitId);
    attribute_ = REF<PopulaceAttribute>(new PopulaceAttribute(*record));
    set_Flags(get_Flags() | record->Flags);
    return true;
}

bool QVPopulaceUnit::Initialize(uint32_t unitId, PopulaceAttribute* record, const XmlNode& shape) {
    if (!setRecord(unitId, record)) return false;
    // Flags add up: 2 from the record and 0x20 from the shape give 0x23 together with
    // kFromSceneFile.
    set_Flags(get_Flags() | int32_t(number(shape, "Flags")) | kFromSceneFile);
    BID = number(shape, "BID");
    DependMission = number(shape, "DependMission");
    MaxChallenge = number(shape, "MaxChallenge");
    ExpendStamina = number(shape, "ExpendStamina");
    return true;
}

// The shape must not be null, as its fields are read without a check.
bool QVPopulaceUnit::Initialize(uint32_t unitId, PopulaceAttribute* record, PopulaceShape* shape) {
    if (!setRecord(unitId, record)) return false;
    BID = shape->BID;
    DependMission = shape->DependMission;
    MaxChallenge = shape->MaxChallenge;
    ExpendStamina = shape->ExpendStamina;
    SetActionShape(shape);
    for (const auto& effector : record->Effectors) Functions.push_back(effector->Clone());
    return true;
}

PopulaceAttribute* QVPopulaceUnit::get_PopulaceAttribute() const {
    return static_cast<PopulaceAttribute*>(get_Attribute());
}

PopulaceFunction_Battle_Effector* QVPopulaceUnit::PlacedFight() const {
    return dynamic_cast<PopulaceFunction_Battle_Effector*>(PlacedFunction.get());
}

// The placed function takes precedence over those of the record. typeid compares the dynamic
// class, so an effector of a derived class does not match.
PopulaceFunctionEffector* QVPopulaceUnit::LookupFirstEffector(const std::type_info& type) const {
    PopulaceFunctionEffector* placed = PlacedFunction.get();
    if (placed && typeid(*placed) == type) return placed;
    unsigned cursor = 0;
    return LookupNextEffector(cursor, type);
}

// Searches the record's effectors, not PlacedFunction. The cursor ends up behind the match, so the
// next call goes on from there: with the wanted class at positions 0 and 2 of three, the calls
// leave the cursor at 1 and 3, and the third call returns null.
PopulaceFunctionEffector* QVPopulaceUnit::LookupNextEffector(unsigned& cursor,
                                                             const std::type_info& type) const {
    if (!get_Attribute()) return nullptr;
    const auto& effectors = get_PopulaceAttribute()->Effectors;
    while (cursor < effectors.size()) {
        PopulaceFunctionEffector* effector = effectors[cursor++].get();
        if (typeid(*effector) == type) return effector;
    }
    return nullptr;
}

void QVPopulaceUnit::OnSelect(const std::shared_ptr<QVUnit>& unit) {
    // The cast is unchecked, so the caller must pass a pointer to this very unit.
    const auto self = std::static_pointer_cast<QVPopulaceUnit>(unit);
    const ActionShape* figure = GetActionShape();
    // A figure in its death action, under the Chinese or the translated name, ignores the tap.
    if (figure && (figure->get_ActName() == "死亡" || figure->get_ActName() == TR("死亡"))) return;
    // The hero does not pass the monsters that must be beaten before a grey one.
    if (!get_Scene() || (figure && figure->get_Gray())) return OnInteraction(self);

    const auto hero = leadHero();
    if (!hero) return;
    // Comparing the pointers shows that the hero himself is on this unit's map, not just some unit
    // with his id.
    if (get_Scene()->FindUnit(hero->get_UnitId()) == hero) {
        if (!figure || !figure->get_Node() || !hero->GetActionShape()) return;
        // A hero who is still moving gets a new target even when he is near enough, so the talk
        // waits for his arrival.
        if (StandsBefore(*hero, *figure) && !hero->get_Move().get_Moving())
            OnInteraction(self);
        else
            hero->MoveAndSend(PlaceBefore(figure->get_Location(), *hero, WaitingDistance(*figure)),
                              PopulaceInteractionAction::create(self));
        return;
    }
    // On a map in a dialog another unit represents the hero, and the server does not know it.
    const auto avatar = get_Scene()->FindUnit(SceneWithRole::kAvatar);
    // An avatar with another name does not represent the hero, so the talk starts without a walk.
    if (!avatar || avatar->get_Name() != hero->get_Name()) return OnInteraction(self);
    if (!figure || !figure->get_Node() || !avatar->GetActionShape()) return;
    if (StandsBefore(*avatar, *figure)) {
        // He may pass by on his way to somebody else, whom he forgets.
        avatar->get_Move().Stop();
        avatar->GetActionShape()->set_ActName(ActionShape::kIdle, true, true);
        OnInteraction(self);
    } else {
        const bool viewGlides = get_Scene()->Classify == kDungeonMap; // its dialog moves it
        avatar->get_Move().Init(
            PlaceBefore(figure->get_Location(), *avatar, WaitingDistance(*figure)),
            PopulaceInteractionAction::create(self), avatar.get(), !viewGlides);
    }
}

// The branches exclude each other in this order: a unit with kServerAnswers just sends the
// request, even if it has a placed function.
void QVPopulaceUnit::OnInteraction(const std::shared_ptr<QVPopulaceUnit>& self) {
    const auto hero = leadHero();
    if (!hero) return;
    if (ActionShape* figure = GetActionShape()) {
        figure->SetBlendDefault(); // the hero has arrived
        if (get_Scene()) turnVisitor(*get_Scene(), *hero, figure->get_Location().x);
    }
    if (get_Flags() & kServerAnswers) {
        Request::Interact(int32_t(get_UnitId()), -1);
    } else if (const auto placed = PlacedFunction) {
        // The local reference keeps the function alive even if PlacedFunction is reset during the
        // call.
        placed->OnInteraction(hero, self);
    } else if (get_Flags() & kRunsFunctions) {
        const auto functions = Functions; // a copy, because a function may end this unit
        for (const auto& function : functions) function->OnInteraction(hero, self);
    } else {
        GameWorld::shared()->showNpcInteraction(self, false);
    }
}

} // namespace Hollowmere
