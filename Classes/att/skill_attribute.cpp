/*
 * Reads and writes skills, their two effects and named actions as XML, with one field list for
 * both directions: a nonzero load fills the members from the node, zero writes them to it. A skill
 * hands each of its effects a child node, and the effect hands a child of its own to the effector,
 * whose class follows from the effect's ID.
 */
#include "Classes/att/skill_attribute.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

int SkillEffectAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Flags", Flags);
    fields.Decimal("Scope", Scope);
    fields("Radius", Radius);
    fields("ID", ID);
    // ID has to be read before this, since it selects the class whose virtual SerializeXml reads
    // the child below. A null result skips the child.
    if (load) Effector = SkillEffector::CreateEffector(ID);
    if (Effector)
        fields.Child("Effector", [this, load](pyx_singlebyte::XmlNode& child) {
            Effector->SerializeXml(child, load);
        });
    return 1;
}

int SkillAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // Wraps an effect in the callable that Child expects. It holds a reference, which is enough
    // because Child runs it before returning.
    const auto effect = [load](SkillEffectAttribute& part) {
        return [&part, load](pyx_singlebyte::XmlNode& child) { part.SerializeXml(child, load); };
    };
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields("strRemarks", strRemarks);
    fields("Desc", Desc);
    fields("Action", Action);
    fields("CmdSpeed", CmdSpeed);
    fields("Duration", Duration);
    fields("StartAttackTime", StartAttackTime);
    fields("AttackEffect", AttackEffect);
    fields("AttackEffectPos", AttackEffectPos);
    fields("CastSpellEffect", CastSpellEffect);
    fields("StartCastEffect", StartCastEffect);
    fields("CastSpellEffectPos", CastSpellEffectPos);
    fields("CastSound", CastSound);
    fields("StartCastSoundT", StartCastSoundT);
    fields("HitSound", HitSound);
    fields("FinishedAction", FinishedAction);
    fields("LeftAnger", LeftAnger);
    fields("Level", Level);
    fields("RequireLevel", RequireLevel);
    fields.Decimal("RequireProf", RequireProf);
    fields("Friendly", Friendly);
    fields("FireRange", FireRange);
    fields.Decimal("FireTarget", FireTarget);
    fields.Child("SelfEffector", effect(SelfEffector));
    fields.Child("TargetEffector", effect(TargetEffector));
    return 1;
}

int ActionAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    // Identity is not used here because it would pass Name through the translation.
    fields("ID", ID);
    fields("Guid", Guid);
    fields("Name", Name);
    fields("File", File);
    return 1;
}

} // namespace Hollowmere
