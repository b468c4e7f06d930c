/*
 * Reads and writes the record of a character on a map: the role data, then its texts, missions and
 * places. Its functions are polymorphic, so loading creates each object from the class ID in its
 * node before the object reads its own settings.
 */
#include "Classes/att/populace_attribute.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

namespace {

/** Functions of unknown kinds are skipped and not counted in the index of the others. */
void ReadFunctions(pyx_singlebyte::XmlNode& node,
                   std::vector<REF<PopulaceFunctionEffector>>& functions) {
    // Without this, loading a record twice would append to the old functions and shift the
    // indices.
    functions.clear();
    for (int cursor = 0; pyx_singlebyte::XmlNode* child = node.FindNextNode(cursor, "Effector");) {
        uint64_t classId = 0;
        SerializeXmlAttUInt64(1, *child, "ID", classId);
        REF<PopulaceFunctionEffector> function = PopulaceFunctionEffector::CreateEffector(classId);
        if (!function) continue;
        function->ClassID = classId;
        // The size before the push equals the position in the vector: known, unknown, known gives
        // the indices 0 and 1.
        function->Index = int32_t(functions.size());
        function->SerializeXml(*child, 1);
        functions.push_back(std::move(function));
    }
}

} // namespace

int PopulaceNavigate::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Scene", Scene);
    fields.Pair("Location", Location[0], Location[1]);
    return 1;
}

int PopulaceGreeting::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Since", Since);
    fields("Text", Text);
    return 1;
}

int PopulaceAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    RoleAttribute::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("DoubleGold", DoubleGold);
    fields("ActName", ActName);
    fields("Talk", Talk);
    // Later greetings replace earlier ones, so their order in the file matters.
    fields.Children("Greeting", Greeting);
    fields("TalkOn", TalkOn);
    fields("Flags", Flags);
    fields.Decimal("Classify", Classify);
    fields.Decimal("FunctionClassify", FunctionClassify);
    fields("AcceptMission", AcceptMission);
    fields("CompleteMission", CompleteMission);
    // Only for loading, because it empties the list and builds new objects.
    if (load) ReadFunctions(node, Effectors);
    fields.Children("Navigate", Navigate);
    return 1;
}

} // namespace Hollowmere
