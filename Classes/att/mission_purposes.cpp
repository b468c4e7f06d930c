/*
 * Creates the task object of a mission and reads or writes its settings. MissionAttribute chooses
 * the class through CreatePurpose and then calls the virtual SerializeXml with the "Purpose" child
 * node. Each class lets CountedPurpose handle the text first and then takes its own attributes
 * from the same node.
 */
#include "Classes/att/mission_purposes.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

namespace {

// Converts to the base REF here, so that all cases of the switch return the same type.
template <class Purpose>
REF<MissionPurpose> make() {
    return REF<MissionPurpose>(new Purpose);
}

} // namespace

// Each call makes a new object, so missions of the same kind do not share settings.
REF<MissionPurpose> MissionPurpose::CreatePurpose(MissionPurposeClassify kind) {
    switch (kind) {
    case MissionPurpose_Kill:
        return make<MissionPurpose_KillMonster>();
    case MissionPurpose_Items:
        return make<MissionPurpose_HaveItems>();
    case MissionPurpose_Talk:
        return make<MissionPurpose_TalkWithNpc>();
    case MissionPurpose_Hire:
        return make<MissionPurpose_HireBuddy>();
    case MissionPurpose_Format:
        return make<MissionPurpose_UseFormat>();
    case MissionPurpose_Forge:
        return make<MissionPurpose_EquipmentForge>();
    case MissionPurpose_Build:
        return make<MissionPurpose_Building>();
    case MissionPurpose_Arena:
        return make<MissionPurpose_Athletics>();
    case MissionPurpose_Hell:
        return make<MissionPurpose_HellRoad>();
    // There is no default label, so a compiler can warn when a new enumerator is not handled. A
    // number outside the enum, such as 42, matches no case and also reaches the return below.
    case MissionPurpose_Visit:
        break;
    }
    return make<MissionPurpose_None>();
}

int CountedPurpose::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields(node, load)("Desc", Desc);
    return 1;
}

int MissionPurpose_KillMonster::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("NPC", NPC);
    // Count feeds both Needed() and counted(). With 5, the mission can be handed in at a progress
    // of 5 and the text gets a counter; with 1, it gets none.
    fields("Count", Count);
    return 1;
}

int MissionPurpose_HaveItems::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Goods", Goods);
    fields("Count", Count);
    fields("Keep", Keep);
    return 1;
}

int MissionPurpose_TalkWithNpc::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("NPC", NPC);
    fields("Tag", Tag);
    return 1;
}

int MissionPurpose_HireBuddy::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Buddy", Buddy);
    // Count sets the goal only if Buddy is zero: a Count of 3 then needs 3 hires, but with a
    // certain Buddy Needed() is 1.
    fields("Count", Count);
    fields("Fire", Fire);
    return 1;
}

int MissionPurpose_EquipmentForge::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Slot", Slot);
    // A forge level, not a number of pieces, so Needed() keeps the base value 1. IsForAll() is
    // true only for Count 0 with Buddy set.
    fields("Count", Count);
    fields("Buddy", Buddy);
    return 1;
}

int MissionPurpose_Building::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Slot", Slot);
    // A level too, but here it is the goal: Needed() turns 0 into 1 and leaves 4 as it is.
    fields("Count", Count);
    return 1;
}

int MissionPurpose_Athletics::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Rank", Rank);
    fields("Count", Count);
    fields("Win", Win);
    return 1;
}

int MissionPurpose_HellRoad::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    CountedPurpose::SerializeXml(node, load);
    XmlFields(node, load)("Road", Road);
    return 1;
}

// Needed() is INT32_MIN for this kind, so no progress value can fall short of it.
int MissionPurpose_None::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    return CountedPurpose::SerializeXml(node, load);
}

int MissionPurpose_UseFormat::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    return CountedPurpose::SerializeXml(node, load);
}

} // namespace Hollowmere
