/*
 * Connects the records of zones, activities, arena awards and the global boss with their XML
 * nodes. Each SerializeXml pairs the names used in the data with its members through XmlFields and
 * passes the load argument on to nested records. Activities and the boss contain battles, which in
 * turn contain a goods drop. The quoted names belong to the data format, so renaming a member must
 * not change them.
 */
#include "Classes/att/feature_attributes.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

namespace {

/** The banquet and the hell road differ only in their number of stages. */
template <class Activity>
int SerializeActivity(Activity& activity, pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(activity);
    fields("MinLevel", activity.MinLevel);
    fields("strScene", activity.strScene);
    // The shop has a child element of its own, so its names can't collide with those of the
    // activity.
    fields.Child("Exchange", [&](pyx_singlebyte::XmlNode& shop) {
        activity.Exchange.SerializeXml(shop, load);
    });
    // The size of the array comes from the activity's type: 18 stages for the banquet, 8 for the
    // hell road.
    fields.Children("A", activity.Stages);
    return 1;
}

} // namespace

int ZoneAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("ID", ID);
    fields("Guid", Guid);
    fields("CopyName", CopyName);
    fields("CopyImage", CopyImage);
    fields("ZoneName", ZoneName);
    fields("ZoneImage", ZoneImage);
    fields("Mission", Mission);
    fields("Sort", Sort);
    fields("Scene", Scene);
    fields("Assemble", Assemble);
    fields("Elite", Elite);
    return 1;
}

int ActivityBattleAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // The drop uses the same node as the battle, not a child, so a new field here must not take a
    // name that the drop already uses.
    Drop.SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Formation", Formation);
    fields("Recommend", Recommend);
    fields("MonsterLv", MonsterLv);
    fields("Icon", Icon);
    fields("Exp", Exp);
    fields("Money", Money);
    fields("Soul", Soul);
    fields("Ghosts", Ghosts);
    return 1;
}

int DinnerAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // Passes the concrete type, because the common base Attributes doesn't declare the members
    // that the template needs.
    return SerializeActivity(*this, node, load);
}

int HellroadAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    return SerializeActivity(*this, node, load);
}

int AthleticsAwardAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("ID", ID);
    fields("Guid", Guid);
    fields("Money", Money);
    fields("Start", Start);
    fields("End", End);
    fields("Prestige", Prestige);
    fields("GuidItemSet", GuidItemSet);
    fields.Child("items", [this, load](pyx_singlebyte::XmlNode& list) {
        // The list is nested twice: one "items" element holds the "item" elements, so it needs an
        // XmlFields for the inner node.
        XmlFields(list, load).Children("item", Items);
    });
    fields.Child("Exchange", [this, load](pyx_singlebyte::XmlNode& shop) {
        Exchange.SerializeXml(shop, load);
    });
    return 1;
}

int GlobalBossAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("ID", ID);
    fields("Guid", Guid);
    // Money and Prestige are arrays of three here, unlike the single numbers of the arena award.
    fields("Money", Money);
    fields("Prestige", Prestige);
    // Stages and drops are children of the same node and are told apart only by the element names
    // "A" and "B".
    fields.Children("A", Stages);
    fields.Children("B", Drops);
    return 1;
}

} // namespace Hollowmere
