/*
 * Combines what a skill does in a fight from the effect tree in db/skillattribute.xml, the skill's
 * record and its upgrades. The first Skill built from a record pointer reads the whole file into a
 * table that later ones share. A Skill copies its entry from there, and upgrade() then alters only
 * that copy, one row at a time.
 */
#include "server/skill_effects.h"

#include "Classes/rules/skill_reach.h"
#include "framework/data_file.h"
#include "framework/xml_values.h"

#include <cstdio>
#include <cstdlib>
#include <map>

using pyx_singlebyte::XmlNode;

namespace peers {

namespace {

enum : uint64_t {
    kDamage = 0xFB68152C513D8762,
    kState = 0x50C6AC9A513D8768,
    kHealing = 0x69E3FBFA513D876F,
    kDrain = 0x18215908513D877D,
    kAgain = 0xA15E94B1514018D2,
    kAnger = 0x58726E23513D8775,
};

int32_t number(const XmlNode& node, const char* name) {
    return int32_t(strtol(node.FindAttribValue(name).c_str(), nullptr, 10));
}

void readState(const XmlNode& node, SkillEffects& effects) {
    auto& state = effects.state;
    state.odds = number(node, "Permillage");
    state.kind = number(node, "Classify");
    state.turns = number(node, "Duration");
    // "30;5" sets the value to 30 and the bonus to 5; with "30" alone the bonus keeps what it had.
    sscanf(node.FindAttribValue("Value").c_str(), "%d;%d", &state.change.value,
           &state.change.bonus);
}

/** Effects may be nested in groups. */
void readEffects(const XmlNode& node, SkillEffects& effects) {
    for (const REF<XmlNode>& part : node.get_Children()) {
        // A node with another ClassID is taken for a group and searched in turn. Values are
        // assigned, not added, so of two effects of one kind the later one counts.
        switch (strtoull(part->FindAttribValue("ClassID").c_str(), nullptr, 16)) {
        case kDamage:
            effects.power = number(*part, "Mul");
            effects.thumps = PropertyGridEditor::PropertyConvert<bool>::FromString(
                part->FindAttribValue("Thump").c_str());
            break;
        case kHealing:
            effects.healing = number(*part, "Mul");
            break;
        case kDrain:
            effects.drain = number(*part, "DMul");
            break;
        case kAgain:
            effects.again = number(*part, "Permillage");
            break;
        case kAnger:
            effects.anger = number(*part, "Add");
            break;
        case kState:
            readState(*part, effects);
            break;
        default:
            readEffects(*part, effects);
        }
    }
}

std::map<uint32_t, SkillEffects> readTable() {
    std::map<uint32_t, SkillEffects> skills;
    pyx_singlebyte::XmlParse table;
    // If the file can't be loaded, the table stays empty and skills keep their default effects.
    if (!Hollowmere::LoadXmlFromFile(table, "db/skillattribute.xml", true, true)) return skills;
    for (const REF<XmlNode>& skill : table.get_Children())
        if (const XmlNode* target = skill->FindFirstNode("TargetEffector"))
            readEffects(*target, skills[uint32_t(number(*skill, "ID"))]);
    return skills;
}

} // namespace

Skill::Skill(const Hollowmere::SkillAttribute* itsRecord) : record(itsRecord) {
    // Initialised once, even if several threads construct skills at the same time; a failed load
    // isn't repeated.
    static const std::map<uint32_t, SkillEffects> table = readTable();
    if (!record) return;
    if (const auto found = table.find(record->ID); found != table.end()) effects = found->second;
    reach = record->FireTarget;
    anger = record->LeftAnger;
}

void Skill::upgrade(const Hollowmere::SkillUpLevAttribute& row) {
    // The numbers are those of Classify: Anger is 5 and HitAnger is 10. Rows with 2, 3 or 6 change
    // nothing.
    enum { Reach, Power, OwnState = 4, Anger, TargetState = 7, Drain, Again, HitAnger };
    const SkillEffects::State state{
        row.Permillage, row.First, {row.Value, row.Second}, row.Duration};
    switch (row.Classify) {
    case Reach:
        // A First of SkillReach_One or less leaves the reach alone, so a row can change just the
        // spread.
        if (row.First > Hollowmere::SkillReach_One) reach = row.First;
        spread = row.Permillage;
        break;
    case Power:
        // The product is formed in 64 bits and the quotient is cut: 1250 with a Value of 50 gives
        // 1312. Rows compound, so two of 100 turn 1000 into 1210, not 1200.
        effects.power = int32_t(int64_t(effects.power) * (1000 + row.Value) / 1000);
        break;
    case OwnState:
        ownState = state;
        break;
    case Anger:
        anger += row.Value;
        break;
    case TargetState:
        effects.state = state;
        break;
    case Drain:
        effects.drain += row.Value;
        break;
    case Again:
        effects.again += row.Value;
        break;
    case HitAnger:
        effects.anger += row.Value;
        break;
    }
}

} // namespace peers
