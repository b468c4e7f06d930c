/*
 * Registers the kinds of skill effector under their class ids and moves their numbers between
 * objects and XML. A virtual SerializeXml call reaches the shared template, which casts to the
 * concrete kind and so picks the matching move overload; a combo passes on to its slots, which
 * create and serialize effectors of their own. A new kind needs a move overload and a line in
 * RegisterEffectors.
 */
#include "Classes/att/skill_effectors.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

namespace {

template <class Kind>
void add(const char* name) {
    PYXFactoryT<uint64_t, SkillEffector>::GetInstance().Register(
        Kind::kClassID, PYXFactoryCreatorImplT<Kind, SkillEffector>::sm_Factory, name);
}

// The fields of each kind, in the order in which they are written.

void move(XmlFields& fields, SkillEffector_Damage& damage) {
    fields("Add", damage.Add);
    fields("Mul", damage.Mul);
    fields("Repel", damage.Repel);
    fields("Thump", damage.Thump);
}

void move(XmlFields& fields, SkillEffector_Buffer& state) {
    fields("Permillage", state.Permillage);
    fields("Classify", state.Classify);
    fields.Pair("Value", state.Value[0], state.Value[1]);
    fields("Duration", state.Duration);
    fields("Behaviour", state.Behaviour);
    fields("Unique", state.Unique);
    // Trimming follows the field call because loading would overwrite an earlier trim.
    state.Unique.TrimLeft();
    state.Unique.TrimRight();
}

void move(XmlFields& fields, SkillEffector_Cure& cure) {
    fields("Permillage", cure.Permillage);
    fields("Add", cure.Add);
    fields("Mul", cure.Mul);
    fields("DMul", cure.DMul);
}

void move(XmlFields& fields, SkillEffector_AddAnger& anger) {
    fields("Permillage", anger.Permillage);
    fields("Add", anger.Add);
}

void move(XmlFields& fields, SkillEffector_Vampire& drain) {
    fields("Permillage", drain.Permillage);
    fields("Life", drain.Life);
    fields("DMul", drain.DMul);
}

void move(XmlFields& fields, SkillEffector_DoubleDamage& second) {
    fields("Permillage", second.Permillage);
}

void move(XmlFields& fields, SkillEffector_Combo& combo) {
    // Writing adds a node for an empty slot too, so the slots behind it keep their index.
    fields.Children("SubEffector", combo.Slots);
}

} // namespace

void SkillEffector::RegisterEffectors() {
    add<SkillEffector_Combo>("组合");
    add<SkillEffector_Damage>("伤害");
    add<SkillEffector_Buffer>("状态");
    add<SkillEffector_Cure>("治疗");
    add<SkillEffector_AddAnger>("气势");
    add<SkillEffector_Vampire>("吸血");
    add<SkillEffector_DoubleDamage>("连击");
}

// The move overloads must stand above this template: they are in an unnamed namespace, where
// lookup at instantiation would not find them.
template <class Kind, uint64_t classId>
int SkillEffectorKind<Kind, classId>::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    move(fields, static_cast<Kind&>(*this));
    return 1;
}

SkillEffector_Combo::SkillEffector_Combo(const SkillEffector_Combo& other)
    : SkillEffectorKind(other), Slots(other.Slots) {
    // Copying the array shares the effectors, so each is replaced by its own clone; otherwise a
    // change to the copy would alter the original.
    for (Slot& slot : Slots)
        if (slot.effector) slot.effector = slot.effector->Clone();
}

int SkillEffector_Combo::Slot::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // ClassID sits on the same node as the effector's own fields and is read first, as it selects
    // the class.
    XmlFields(node, load)("ClassID", classId);
    if (load) effector = SkillEffector::CreateEffector(classId);
    if (effector) effector->SerializeXml(node, load);
    return 1;
}

} // namespace Hollowmere
