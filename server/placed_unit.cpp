/*
 * Looks up units in the scene files and reads what they let people do. findPlacedUnit goes from
 * the unit's id to its shape in the scene, from there by Guid to its attribute record, and then
 * collects the functions of both. makeFunction turns one such element into an effector object,
 * while findBattles lists the shapes whose own function is a battle. The XML files are loaded anew
 * on each call.
 */
#include "server/placed_unit.h"

#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "framework/data_file.h"
#include "framework/xml_values.h"
#include "server/records.h"

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;

namespace peers {

namespace {

// Marks ids of units from a scene file. The rest of the id is the BID: 0x80000005 names the shape
// with BID 5.
constexpr uint32_t kPlacedByFile = 0x80000000;

/** The shape of that number on the map, looked for in all layers. */
REF<XmlNode> findShape(const XmlNode& scene, uint32_t number) {
    // Shapes without a Populace attribute are passed over even if their BID matches. Base 0
    // accepts decimal and hexadecimal numbers, so "0x1F" equals 31.
    for (const REF<XmlNode>& layer : scene.get_Children())
        for (const REF<XmlNode>& shape : layer->get_Children())
            if (shape->FindAttrib("Populace") &&
                strtoul(shape->FindAttribValue("BID").c_str(), nullptr, 0) == number)
                return shape;
    return {};
}

std::vector<REF<XmlNode>> functionsOf(const PopulaceAttribute& record) {
    std::vector<REF<XmlNode>> functions;
    pyx_singlebyte::XmlParse table;
    if (!LoadXmlFromFile(table, "db/populaceattribute.xml", true, true)) return functions;
    for (const REF<XmlNode>& item : table.get_Children()) {
        // The record is matched by Guid, and its Effector elements keep the order of the file, on
        // which the numbering in requests depends.
        if (!(_String2Guid(item->FindAttribValue("Guid").c_str()) == record.Guid)) continue;
        for (const REF<XmlNode>& part : item->get_Children())
            if (part->get_Name() == "Effector") functions.push_back(part);
    }
    return functions;
}

} // namespace

std::optional<PlacedUnit> findPlacedUnit(const std::string& scene, uint32_t unitId) {
    pyx_singlebyte::XmlParse document;
    if (!(unitId & kPlacedByFile) ||
        !LoadXmlFromFile(document, ("scene/" + scene).c_str(), true, true))
        return {};
    PlacedUnit unit;
    unit.shape = findShape(document, unitId & ~kPlacedByFile);
    if (!unit.shape) return {};
    unit.record = theAtt.Find<PopulaceAttribute>(
        _String2Guid(unit.shape->FindAttribValue("Populace").c_str()));
    // A shape whose record is not in the tables counts as not found, so a returned unit has both
    // shape and record.
    if (!unit.record) return {};
    if (XmlNode* function = unit.shape->FindFirstNode("Effector"))
        unit.function = REF<XmlNode>(new XmlNode(*function));
    unit.functions = functionsOf(*unit.record);
    return unit;
}

REF<PopulaceFunctionEffector> makeFunction(XmlNode& element) {
    // The ID selects the class; only when an effector was created does the element fill in its
    // values.
    const auto function = PopulaceFunctionEffector::CreateEffector(
        strtoull(element.FindAttribValue("ID").c_str(), nullptr, 0));
    if (function) function->SerializeXml(element, 1);
    return function;
}

std::vector<uint32_t> findBattles(const std::string& scene) {
    constexpr uint64_t kBattle = PopulaceFunction_Battle_Effector::kClassID;
    std::vector<uint32_t> battles;
    pyx_singlebyte::XmlParse document;
    if (!LoadXmlFromFile(document, ("scene/" + scene).c_str(), true, true)) return battles;
    for (const REF<XmlNode>& layer : document.get_Children())
        for (const REF<XmlNode>& shape : layer->get_Children()) {
            // Only the shape's first Effector counts; functions that come from its record are not
            // looked at.
            const XmlNode* function = shape->FindFirstNode("Effector");
            if (function && strtoull(function->FindAttribValue("ID"), nullptr, 0) == kBattle)
                battles.push_back(uint32_t(strtoul(shape->FindAttribValue("BID"), nullptr, 0)));
        }
    return battles;
}

} // namespace peers
