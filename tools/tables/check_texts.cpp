/*
 * Compares what descriptions, prices and one settings page tell the player with the values in the
 * loaded tables. CheckTexts goes through quests and daily missions itself and then calls the
 * narrower checks; they append to one shared list of faults, with a place from Places where the
 * source line is known. The checks read the global theAtt, so the tables have to be loaded first.
 * Number checks rest on NumbersIn, which turns numerals in a text into integers, and on
 * ExpectNumber, which searches them for the value in the table.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/role_attributes.h"
#include "framework/data_file.h"
#include "tools/tables/promises.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

/** The numbers up to 99 in a text, such as 十, 二十, 三十五, and 两 for amounts. */
std::vector<int> NumbersIn(std::string_view text) {
    constexpr std::pair<std::string_view, int> kNumerals[] = {
        {"一", 1}, {"二", 2}, {"两", 2}, {"三", 3}, {"四", 4}, {"五", 5},
        {"六", 6}, {"七", 7}, {"八", 8}, {"九", 9}, {"十", 10}};
    std::vector<int> numbers;
    // In 三十五 the 三 starts a number with 3, 十 multiplies it to 30, and 五 adds up to 35. A leading 十
    // starts with 10 itself, so 十五 gives 15. `inNumber` guarantees that back() has an element: it
    // is true only when the previous step pushed or extended a number.
    for (bool inNumber = false; !text.empty();) {
        const auto* numeral = std::ranges::find_if(
            kNumerals, [text](const auto& each) { return text.starts_with(each.first); });
        const bool isNumeral = numeral != std::end(kNumerals);
        if (isNumeral && !inNumber)
            numbers.push_back(numeral->second);
        else if (isNumeral && numeral->second == 10)
            numbers.back() *= 10;
        else if (isNumeral)
            numbers.back() += numeral->second;
        inNumber = isNumeral;
        // Other text is dropped byte by byte. In UTF-8 a byte from the middle of a letter can't
        // begin another letter, so this never finds a numeral that isn't there.
        text.remove_prefix(isNumeral ? numeral->first.size() : 1);
    }
    return numbers;
}

void ExpectNumber(const Place& place, const std::string& text, int number, Faults& faults) {
    // One matching number is enough: a text with both 三 and 十 in separate places passes for 3 and
    // for 10.
    if (!std::ranges::count(NumbersIn(text), number))
        AddFault(faults, place, "\"", text, "\" does not say ", std::to_string(number));
}

/** The monster or the item that a quest asks for, or null. */
const Attributes* AimOf(const MissionPurpose* purpose) {
    // A dynamic_cast of null gives null, so a quest without a purpose ends up with no aim here and
    // with a count of 1 in CountOf.
    if (const auto* kill = dynamic_cast<const MissionPurpose_KillMonster*>(purpose))
        return theAtt.Find<PopulaceAttribute>(kill->NPC);
    const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(purpose);
    return have ? theAtt.Find<ItemAttribute>(have->Goods) : nullptr;
}

int CountOf(const MissionPurpose* purpose) {
    if (const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(purpose))
        return have->Count;
    if (const auto* forge = dynamic_cast<const MissionPurpose_EquipmentForge*>(purpose))
        return forge->Count;
    if (const auto* build = dynamic_cast<const MissionPurpose_Building*>(purpose))
        return build->Count;
    if (const auto* fight = dynamic_cast<const MissionPurpose_Athletics*>(purpose))
        return fight->Count;
    // Other purposes count as 1, and CheckTexts then asks for no number in the text.
    return 1;
}

/** A price that is shown as reduced must not be above the former one. */
void CheckReductions(const Places& places, Faults& faults) {
    constexpr const char* kFault = "the reduced price is above the former one";
    // `line` also selects the n-th "item" part of the record in the sources, so the fault points
    // to the line of that very item. Equal prices pass.
    for (const auto& market : theAtt.List<TreasureItemSetAttribute>().Records())
        for (size_t line = 0; line < market->Items.size(); ++line)
            if (market->Items[line].Money > market->Items[line].MoneyOriginal)
                AddFault(faults, places.Of(market->Guid, "item", line), kFault);
    for (const auto& goods : theAtt.List<StoreGoodsAttribute>().Records())
        if (goods->discountedPrice > goods->price) AddFault(faults, places.Of(goods->Guid), kFault);
}

/** The text of a VIP level must name an item of its gift. */
void CheckVipGifts(const Places& places, Faults& faults) {
    constexpr size_t kRow = 60; // row in the table, whose columns are the levels
    for (const VipCapability& level : theAtt.VipCapabilities) {
        // Only the first gift is examined. If it isn't a box with a drop effector, `items` stays
        // empty, none_of is then true, and a level that has a text is reported.
        const auto* gift = theAtt.Find<ItemAttribute>(level.Gifts[0]);
        const auto* box = gift ? dynamic_cast<Item_Drop_Effector*>(gift->Effector.get()) : nullptr;
        std::vector<_GUID> items;
        if (box) GoodsDropInstance(*box).GetAllDropItem(items);
        const auto isNamed = [&](const _GUID& item) {
            return level.DescText.view().find(theAtt.Find<ItemAttribute>(item)->Name.view()) !=
                   std::string_view::npos;
        };
        // A level without a text promises nothing and is skipped.
        if (!level.DescText.IsEmpty() && std::ranges::none_of(items, isNamed))
            AddFault(faults, places.Row("vip", kRow), level.Name.c_str(), ": \"",
                     level.DescText.c_str(), "\" names no item of the gift");
    }
}

/** Texts of the program name the VIP level that opens these. */
void CheckVipLevels(const Places& places, Faults& faults) {
    static constexpr struct {
        bool VipCapability::*opens;
        size_t level, row; // in the table
        const char* name;
    } kNamed[] = {{&VipCapability::MagicStarByGold, 4, 14, "元宝升星"},
                  {&VipCapability::MagicRankByGold, 4, 15, "元宝升阶"},
                  {&VipCapability::HigherTraining, 3, 56, "高级供奉"}};
    for (const auto& named : kNamed) {
        // Searches for the first level whose flag is set. Its index is the VIP level, counted from
        // 0, so index 4 is VIP 4. If no level has the flag, the index is the size of the table.
        const auto first = std::ranges::find(theAtt.VipCapabilities, true, named.opens);
        if (size_t(first - theAtt.VipCapabilities.begin()) != named.level)
            AddFault(faults, places.Row("vip", named.row), named.name, " opens at VIP ",
                     std::to_string(named.level));
    }
}

/** The text of the material for soul places says how much the second and the third one need. */
void CheckSoulPlaces(const Places& places, Faults& faults) {
    // The name is tested in the inner condition, so other items get no pass at all. Step 0 is the
    // second place and step 1 the third; the same description has to contain both amounts.
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        for (size_t step = 0; item->Name.view() == "开槽灵砂" && step < 2; ++step)
            ExpectNumber(places.Of(item->Guid), item->Desc.key.c_str(),
                         theAtt.GhostSoulCombines[0].at(step).RaiseMaterial(), faults);
}

/** The activity centre lists companions of VIP gifts, and companions that require quests. */
void CheckPraise(Faults& faults) {
    pyx_singlebyte::XmlParse settings;
    LoadXmlFromFile(settings, "config/qk_client_game.xml", true, true);
    const pyx_singlebyte::XmlNode* praised = settings.FindFirstNode("GuiPuID");
    // The entries are numbered attributes: str0, str1 and so on. The first number that is absent
    // ends the list, so a gap would hide the entries behind it. Without the node there is nothing
    // to check.
    for (int i = 0; praised && praised->FindAttrib(("str" + std::to_string(i)).c_str()); ++i) {
        const auto number = [&](const char* name) {
            return atoi(praised->FindAttribValue((name + std::to_string(i)).c_str()));
        };
        const auto* buddy = theAtt.Find<BuddyAttribute>(uint32_t(number("str")));
        // An entry with a nonzero class must have exactly three quests to complete, and one with
        // class 0 must have a VIP level. An id that belongs to no companion is skipped.
        if (buddy && (number("class") ? buddy->CompleteMission.size() != 3 : buddy->Vip == 0))
            AddFault(faults, {"documents/config/qk_client_game.xml/activities.xml"},
                     buddy->Name.c_str(), " has other conditions than its page says");
    }
}

} // namespace

void CheckTexts(const Places& places, Faults& faults) {
    for (const auto& quest : theAtt.List<MissionAttribute>().Records()) {
        const Place place = places.Of(quest->Guid);
        const std::string text = quest->Content.key.c_str();
        // A quest for a single thing need not say so; a number is required only from 2 upwards.
        if (const int count = CountOf(quest->Purpose.get()); count > 1)
            ExpectNumber(place, text, count, faults);
        // The name has to occur in the text literally and in full. Quests without a monster or an
        // item as their aim are left out.
        if (const Attributes* aim = AimOf(quest->Purpose.get());
            aim && text.find(aim->Name.view()) == text.npos)
            AddFault(faults, place, "\"", text, "\" does not name ", aim->Name.c_str());
    }
    for (const auto& group : theAtt.List<MissionDailyAttribute>().Records()) {
        // Counts the conditions, so that a fault points to the "A" part with the same index.
        // Unlike for quests, the number has to be in the text even when it is 1.
        size_t part = 0;
        for (const MissionDaily_SingleAttribute& mission : group->Conditions)
            ExpectNumber(places.Of(group->Guid, "A", part++), mission.Describe.key.c_str(),
                         mission.Num, faults);
    }
    CheckReductions(places, faults);
    CheckVipGifts(places, faults);
    CheckVipLevels(places, faults);
    CheckSoulPlaces(places, faults);
    CheckPraise(faults);
}
