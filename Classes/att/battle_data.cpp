/*
 * Adds up battle statistics, moves them to and from XML and gives their titles. The enum, kKinds
 * and the pairs share one order, but kinds count from 1 and pairs from 0, hence the "kind - 1"
 * throughout. The role and hero functions cover adjoining ranges that meet at Strenth, so a full
 * block takes both calls.
 */
#include "Classes/att/battle_data.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

namespace {

struct Kind {
    const char* attribute;
    const char* title;
};

// Indexed by kind, so a new row must stand at the place of its enumerator. Row 0 is never
// serialized, as both ranges start later; it gives the title for invalid kinds.
constexpr Kind kKinds[BattleData_End] = {
    {"", "无"},
    {"MaxLife", "生命"},
    {"OriginAnger", "初始怒气"},
    {"AddAnger", "怒气"},
    {"PhysicDamage", "物攻"},
    {"PhysicDefence", "物防"},
    {"MagicDamage", "法攻"},
    {"MagicDefence", "法防"},
    {"Speed", "速度"},
    {"Dodge", "闪避"},
    {"Hit", "命中"},
    {"Critical", "暴击"},
    {"Toughness", "韧性"},
    {"Block", "格挡"},
    {"Break", "破击"},
    {"Repel", "击退"},
    {"Volition", "意志"},
    {"Injury", "免伤"},
    {"FireRange", "射程"},
    {"AtkFirst", "先攻"},
    {"AtkFirstP", "先攻率"},
    {"Strenth", "气力"},
    {"Dexterity", "身法"},
    {"Intelligence", "灵根"},
};

// `end` is excluded: the role range, 1 to 21, fills pairs[0] to pairs[19], and the hero range, 21
// to 24, fills pairs[20] to pairs[22].
void Serialize(pyx_singlebyte::XmlNode& node, int load, BattleData& data, int first, int end) {
    XmlFields fields(node, load);
    for (int kind = first; kind < end; ++kind) {
        BattleData::Pair& pair = data.pairs[kind - 1];
        fields.Pair(kKinds[kind].attribute, pair.value, pair.bonus);
    }
}

} // namespace

void BattleData::Add(int32_t kind, Pair more) {
    if (!Exists(kind)) return;
    // Bonuses add up and then apply to the summed value: 100 with 100 per mille plus 50 with 200
    // gives 150 with 300, a total of 195, while separate totals would give 110 + 60 = 170.
    pairs[kind - 1].value += more.value;
    pairs[kind - 1].bonus += more.bonus;
}

BattleData& BattleData::operator+=(const BattleData& other) {
    for (int kind = BattleData_MaxLife; kind < BattleData_End; ++kind) Add(kind, other.Get(kind));
    return *this;
}

void BattleData::SerializeRoleXml(pyx_singlebyte::XmlNode& node, int load) {
    Serialize(node, load, *this, BattleData_MaxLife, BattleData_Strenth);
}

void BattleData::SerializeHeroXml(pyx_singlebyte::XmlNode& node, int load) {
    Serialize(node, load, *this, BattleData_Strenth, BattleData_End);
}

const char* BattleDataTitle(int32_t kind, bool unified) {
    // Other kinds keep their own titles even when unified.
    if (unified && (kind == BattleData_PhysicDamage || kind == BattleData_MagicDamage))
        return "攻击";
    return kKinds[BattleData::Exists(kind) ? kind : BattleData_None].title;
}

} // namespace Hollowmere
