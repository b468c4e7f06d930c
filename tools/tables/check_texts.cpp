#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/role_attributes.h"
#include "framework/data_file.h"
#include "tools/tables/promises.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

/** The ways to write a number up to 99 in texts: 十, 二十, 三十五, and 两 for amounts. */
std::vector<std::string> Written(int number) {
    constexpr const char* kDigits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    std::string text = number >= 20 ? kDigits[number / 10 % 10] : "";
    if (number >= 10) text += "十";
    text += kDigits[number % 10];
    if (number == 2) return {text, "两"};
    return {text};
}

void ExpectNumber(const Place& place, const std::string& text, int number, Faults& faults) {
    const auto stands = [&](const std::string& word) { return text.find(word) != text.npos; };
    if (number > 1 && std::ranges::none_of(Written(number), stands))
        AddFault(faults, place, "\"", text, "\" does not say ", std::to_string(number));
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
    return 1;
}

/** The text of a VIP level must name an item of its gift. */
void CheckVipGifts(const Places& places, Faults& faults) {
    constexpr size_t kRow = 51; // row in the table, whose columns are the levels
    for (const VipCapability& level : theAtt.VipCapabilities) {
        const auto* gift = theAtt.Find<ItemAttribute>(level.Gifts[0]);
        const auto* box = gift ? dynamic_cast<Item_Drop_Effector*>(gift->Effector.get()) : nullptr;
        std::vector<_GUID> items;
        if (box) GoodsDropInstance(*box).GetAllDropItem(items);
        const auto isNamed = [&](const _GUID& item) {
            return level.DescText.view().find(theAtt.Find<ItemAttribute>(item)->Name.view()) !=
                   std::string_view::npos;
        };
        if (!level.DescText.IsEmpty() && std::ranges::none_of(items, isNamed))
            AddFault(faults, places.Row("vip", kRow), level.Name.c_str(), ": \"",
                     level.DescText.c_str(), "\" names nothing that the gift holds");
    }
}

/** A text of the program says that magic equipment can be raised for ingots from VIP 4 on. */
void CheckVipLevels(const Places& places, Faults& faults) {
    constexpr size_t kLevel = 4;
    const auto opens = [](auto member) {
        return size_t(std::ranges::find(theAtt.VipCapabilities, true, member) -
                      theAtt.VipCapabilities.begin());
    };
    if (opens(&VipCapability::MagicStarByGold) != kLevel ||
        opens(&VipCapability::MagicRankByGold) != kLevel)
        AddFault(faults, places.Row("vip", 0), "元宝升星 and 元宝升阶 open at VIP 4");
}

/** The activity centre lists companions of VIP gifts, and companions that require quests. */
void CheckPraise(Faults& faults) {
    pyx_singlebyte::XmlParse settings;
    LoadXmlFromFile(settings, "config/qk_client_game.xml", true, true);
    const pyx_singlebyte::XmlNode* praised = settings.FindFirstNode("GuiPuID");
    for (int i = 0; praised && praised->FindAttrib(("str" + std::to_string(i)).c_str()); ++i) {
        const auto number = [&](const char* name) {
            return atoi(praised->FindAttribValue((name + std::to_string(i)).c_str()));
        };
        const auto* buddy = theAtt.Find<BuddyAttribute>(uint32_t(number("str")));
        if (buddy && (number("class") ? buddy->CompleteMission.size() != 3 : buddy->Vip == 0))
            AddFault(faults, {"documents/config/qk_client_game.xml/activities.xml"},
                     buddy->Name.c_str(), " asks for something else than its bag says");
    }
}

} // namespace

void CheckTexts(const Places& places, Faults& faults) {
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        ExpectNumber(places.Of(quest->Guid), quest->Content.key.c_str(),
                     CountOf(quest->Purpose.get()), faults);
    for (const auto& group : theAtt.List<MissionDailyAttribute>().Records())
        for (const MissionDaily_SingleAttribute& mission : group->Conditions)
            ExpectNumber(places.Of(group->Guid), mission.Describe.key.c_str(), mission.Num, faults);
    CheckVipGifts(places, faults);
    CheckVipLevels(places, faults);
    CheckPraise(faults);
}
