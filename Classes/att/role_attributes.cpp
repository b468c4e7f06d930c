/*
 * Maps the records of fighting units and formations to XML and back. Each SerializeXml serves both
 * directions: load chooses between filling the members and writing them, so one list of field
 * names covers both. A derived record first calls its base class on the same node and then adds
 * its own fields. The battle values lie in a child element BD, which BattleAttribute handles first
 * and heroes and buddies extend.
 */
#include "Classes/att/role_attributes.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

int RoleAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields("Level", Level);
    fields("Profession", Profession);
    fields("Title", Title);
    fields("Action", Action);
    fields("HeadIcon", HeadIcon);
    fields("Info", Info);
    fields("MainHeadIcon", MainHeadIcon);
    return 1;
}

int BattleAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    RoleAttribute::SerializeXml(node, load);
    // Writing creates the element; loading only looks for it, and without one BD is left as it
    // was.
    pyx_singlebyte::XmlNode* data = load ? node.FindFirstNode("BD") : node.AddNode("BD");
    if (data) BD.SerializeRoleXml(*data, load);
    XmlFields fields(node, load);
    fields("SkillId", SkillId);
    fields("AtkDuration", AtkDuration);
    fields("AtkStartTime", AtkStartTime);
    fields("HeadIcon_ActionBar", HeadIcon_ActionBar);
    fields("LifeIncrementOfLevel", LifeIncrementOfLevel);
    return 1;
}

int HeroAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    BattleAttribute::SerializeXml(node, load);
    // When writing, the base call has already added the element, so searching is right in both
    // directions; AddNode would make a second BD. The base call must therefore stay first.
    if (pyx_singlebyte::XmlNode* data = node.FindFirstNode("BD")) BD.SerializeHeroXml(*data, load);
    XmlFields fields(node, load);
    fields("Sex", Sex);
    fields("Money", Money);
    fields("Gold", Gold);
    fields("Scene", Scene);
    fields.Pair("Location", Location[0], Location[1]);
    fields("Backpack", Backpack);
    fields("GhostSoulPack", GhostSoulPack);
    fields("Goods", Goods);
    fields("Formats", Formats);
    fields("ProfessionSexDesc", ProfessionSexDesc);
    fields("ProfessionSexIcon", ProfessionSexIcon);
    fields("ProfessionSexImage", ProfessionSexImage);
    return 1;
}

int BuddyAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    BattleAttribute::SerializeXml(node, load);
    if (pyx_singlebyte::XmlNode* data = node.FindFirstNode("BD")) BD.SerializeHeroXml(*data, load);
    XmlFields fields(node, load);
    fields("Cost", Cost);
    fields("Quality", Quality);
    fields("Vip", Vip);
    // RoleAttribute uses the same member for "Level", so this line has to run after the base call
    // for "Lv" to decide the loaded level.
    fields("Lv", Level);
    fields("Goods", Goods);
    fields("RefPopulace", RefPopulace);
    fields("CompleteMission", CompleteMission);
    fields("NeedItem", NeedItem);
    fields.Decimal("ShowType", ShowType);
    fields("RealQuality", RealQuality);
    return 1;
}

int BattleNpcAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    BattleAttribute::SerializeXml(node, load);
    XmlFields fields(node, load);
    // Declared in BattleAttribute, but passed to XML only here.
    fields("Flags", Flags);
    fields.Decimal("Classify", Classify);
    fields("RefPopulace", RefPopulace);
    return 1;
}

int FormationIntensifyAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields("Layout", Layout);
    fields("DescPath", DescPath);
    fields("Instead", Instead);
    // Role and hero values share one element here, without a BD child between.
    const auto serializePlace = [load](pyx_singlebyte::XmlNode& child, BattleData& place) {
        place.SerializeRoleXml(child, load);
        place.SerializeHeroXml(child, load);
    };
    if (load) {
        // Slots without an element must not keep values from an earlier load.
        Intensify = {};
        for (int cursor = 0;
             pyx_singlebyte::XmlNode* child = node.FindNextNode(cursor, "Intensify");) {
            // An element without a Slot attribute counts as slot 0.
            uint32_t slot = 0;
            SerializeXmlAttUInt(load, *child, "Slot", slot);
            // There are 10 places, so an element with slot 10 or higher is ignored.
            if (slot < Intensify.size()) serializePlace(*child, Intensify[slot]);
        }
    } else {
        // Only slots with values are written: if just 0 and 3 have some, two elements remain. The
        // test for emptiness must come before Slot is added, since the attribute itself would make
        // the element count as filled.
        for (size_t slot = 0; slot < Intensify.size(); ++slot) {
            pyx_singlebyte::XmlNode* child = node.AddNode("Intensify");
            serializePlace(*child, Intensify[slot]);
            // Slot 0 must be written too, but a typed attribute would leave out the default value.
            if (!node.DelNodeIfEmpty(child)) child->AddAttrib("Slot").Format("%u", unsigned(slot));
        }
    }
    return 1;
}

} // namespace Hollowmere
