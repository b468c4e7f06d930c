/*
 * Turns the text rows of the settings into typed values. Most Serialize methods only name their
 * members in column order and leave the work to ReadRow, which splits the row and converts field
 * by field. The ghost-soul times come from XML attributes instead.
 */
#include "Classes/att/setting_rows.h"

#include "Classes/att/csv_cells.h"
#include "Classes/att/xml_fields.h"
#include "framework/path.h"

namespace Hollowmere {

namespace {

/** Reads the members in order; false, and no member is changed, when a field is missing. */
template <class... Members>
bool ReadRow(const XString& row, Members&&... members) {
    std::vector<XString> fields;
    _pyxSplitStringA(row, '&', fields, true);
    // Checked before the first assignment, so a short row changes nothing; surplus fields are
    // ignored.
    if (fields.size() < sizeof...(members)) return false;
    // The fold runs from left to right, so the order of the arguments is the order of the columns:
    // "Fox&5&60" gives its first member Fox, the second 5, the third 60.
    size_t next = 0;
    (SetFromCell(members, fields[next++]), ...);
    return true;
}

} // namespace

bool HuntAttribute::Serialize(const XString& row) {
    return ReadRow(row, Name, Meat, Seconds, Money, Gold);
}

bool PlantAttribute::Serialize(const XString& row) {
    return ReadRow(row, Name, Harvest, Money, Gold);
}

bool MinerAttribute::Serialize(const XString& row) {
    return ReadRow(row, Yields[0], Yields[1], Price, Value3);
}

bool SkySoulBDAttribute::Serialize(const XString& row) {
    XString gain;
    // The second column is read as text first, because its meaning depends on Kind: "3&50&20" sets
    // Value to 50, while in "0&G&20" G is read as a GUID.
    if (!ReadRow(row, Kind, gain, Price)) return false;
    if (Kind)
        Value = atoi(gain);
    else
        Guid = _String2Guid(gain);
    return true;
}

bool EarthSoulBuyAtt::Serialize(const XString& row) {
    return ReadRow(row, Amount, MoneyT, Price);
}

bool LifeSoulBDAttribute::Serialize(const XString& row) {
    return ReadRow(row, Kind, ValuePerLevel);
}

bool BuddyTrainAttribute::Serialize(const XString& row) {
    return ReadRow(row, ExpRate, HourPrice, Seconds, Hours);
}

bool NewbieReturnChargeAtt::Serialize(const XString& row) {
    return ReadRow(row, Gold, Returned, Value2);
}

bool GuildContributionAtt::Serialize(const XString& row) {
    return ReadRow(row, Contribution, Prestige, Price);
}

bool MonthlyCardAttribute::Serialize(const XString& row) {
    return ReadRow(row, Price, Value1, DailyIngots, RenewDays);
}

void GhostSoulActivityAttribute::SerializeXml(const pyx_singlebyte::XmlNode& node) {
    const pyx_singlebyte::XmlNode* window = node.FindFirstNode("ghostsoul");
    if (!window) return;
    // Once the element exists, all three times are replaced, and a missing attribute gives 0. Only
    // a document without the element leaves them unchanged.
    const auto read = [window](const char* name, auto fromString) -> uint64_t {
        const XString* text = window->FindAttrib(name);
        return text ? fromString(text->c_str()) : 0;
    };
    using Span = PropertyGridEditor::TimeSecondConvert<uint64_t>;
    start = read("start", PropertyGridEditor::DateConvert<>::FromString);
    duration = read("duration", Span::FromString);
    repeat = read("repeat", Span::FromString);
}

} // namespace Hollowmere
