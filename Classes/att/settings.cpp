/*
 * Fills the game-wide settings of AttributeContent from three XML documents. LoadSettings reads
 * db/global.xml: number lists through a table of member pointers, then text lists and lists of '&'
 * rows. LoadPrices reads the price lists and the ghost-soul times from two further files. The Read
 * helpers supply a default for a missing element, so only a file that fails to load stops a method
 * early.
 */
#include "Classes/att/attribute_content.h"

#include "Classes/att/attributes.h"
#include "framework/path.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

using pyx_singlebyte::XmlNode;

// '&' is not among the separators, so a row such as "a&b&c" stays one piece for its Serialize to
// split. Its fields cannot contain blanks, commas or semicolons.
std::vector<XString> Pieces(const char* text) {
    std::vector<XString> pieces;
    _pyxSplitStringA(text, ",;\r\n\t\b ", pieces, true);
    return pieces;
}

// Bits that can be combined with |.
enum Options { AsWritten = 0, LeadingZero = 1, SkipZeros = 2 };

/** With LeadingZero, entry n belongs to level n although the data start at level 1. */
std::vector<int32_t> ReadIntList(const XmlNode& root, const char* key, int options = AsWritten,
                                 int32_t missing = 0) {
    const XmlNode* element = root.FindFirstNode(key);
    // The default is returned as it is, as a single entry: neither LeadingZero nor SkipZeros
    // applies to it.
    if (!element) return {missing};
    std::vector<int32_t> numbers;
    // With both options "100, 0, 200" becomes 0, 100, 200, so level 2 has 200. This first zero is
    // added outside the loop and so escapes SkipZeros.
    if (options & LeadingZero) numbers.push_back(0);
    for (const XString& piece : Pieces(element->get_Text())) {
        // atoi gives 0 for text that is no number, so SkipZeros drops such pieces too.
        const int32_t number = atoi(piece);
        if (number || !(options & SkipZeros)) numbers.push_back(number);
    }
    return numbers;
}

std::vector<XString> ReadTextList(const XmlNode& root, const char* key) {
    // A missing element gives one empty text. For a row list that means no rows, because an empty
    // text has too few fields.
    const XmlNode* element = root.FindFirstNode(key);
    return element ? Pieces(element->get_Text()) : std::vector<XString>{XString()};
}

/** The text is translated as a whole and split afterwards. */
std::vector<XString> ReadLangTextList(const XmlNode& root, const char* key) {
    const XmlNode* element = root.FindFirstNode(key);
    return element ? Pieces(ConvertLanguageString(element->get_Text()))
                   : std::vector<XString>{XString()};
}

/** Rows with missing fields are left out. */
template <class Row>
void ReadRowList(std::vector<Row>& rows, const std::vector<XString>& texts) {
    // Cleared first, so that loading again replaces the rows. A row left out moves the later ones
    // up: if the second of three is short, the third gets index 1.
    rows.clear();
    for (const XString& text : texts) {
        Row row;
        if (row.Serialize(text)) rows.push_back(row);
    }
}

} // namespace

bool AttributeContent::LoadSettings() {
    pyx_singlebyte::XmlParse global;
    // Nothing has been changed yet at this point, so after a failure the earlier settings stay in
    // force.
    if (!LoadXmlFromFile(global, "db/global.xml", false, true)) return false;

    struct NumberList {
        Numbers AttributeContent::*list;
        const char* key;
        int options = AsWritten;
        int32_t missing = 0;
    };
    using Store = AttributeContent;
    // A new number list needs only a line here: the member, its element name and, where they
    // differ from the defaults, the options and the value for a missing element. Lists without
    // LeadingZero have their first number at index 0.
    static constexpr NumberList kNumberLists[] = {
        {&Store::HomeFuncUpLevSecs, "HomeFuncUpLevSecs", LeadingZero | SkipZeros},
        {&Store::HomeUpLevCoin, "HomeUpLevCoin", LeadingZero | SkipZeros},
        {&Store::HomeUpLevCoinRatio, "HomeUpLevCoinRatio", SkipZeros},
        {&Store::HomeMain_FuncBit, "HomeMain_FuncBit"},
        {&Store::HomeHall_Timepool, "HomeHall_Timepool"},
        {&Store::HomeHall_AwardRate, "HomeHall_AwardRate"},
        {&Store::HomeFarm_FuncBit, "HomeFarm_FuncBit"},
        {&Store::HomeFarm_FishCount, "HomeFarm_FishCount"},
        {&Store::HomeFarm_ChickenCD, "HomeFarm_ChickenCD"},
        {&Store::HomeFarm_ChickenGold, "HomeFarm_ChickenGold"},
        {&Store::Kitchen_FuncBit, "Kitchen_FuncBit"},
        {&Store::Kitchen_StoreSpace, "Kitchen_StoreSpace"},
        {&Store::Workshop_FuncBit, "Workshop_FuncBit"},
        {&Store::MineField_Stone, "MineField_Stone"},
        {&Store::MineField_Cristal, "MineField_Cristal"},
        {&Store::MineField_AddRate, "MineField_AddRate"},
        {&Store::Soul_FuncBit, "Soul_FuncBit"},
        {&Store::Soul_BluePoint, "Soul_BluePoint"},
        {&Store::Soul_YellowPoint, "Soul_YellowPoint"},
        {&Store::Cemetery_FuncBit, "Cemetery_FuncBit"},
        {&Store::Cemetery_Exp, "Cemetery_Exp"},
        {&Store::Cemetery_FreeSpeedUp, "Cemetery_FreeSpeedUp"},
        {&Store::Cemetery_LastSecs, "Cemetery_LastSecs"},
        {&Store::Cemetery_FireExp, "Cemetery_FireExp", LeadingZero | SkipZeros, 1},
        {&Store::Cemetery_FireGoldCost, "Cemetery_FireGoldCost", SkipZeros},
        {&Store::Skill_UpLevDefault, "Skill_UpLevDefault"},
        {&Store::LifeSoul_Exp, "LifeSoul_Exp", LeadingZero | SkipZeros, 1},
        {&Store::GhostSoulLvup, "GhostSoulLvup", SkipZeros},
    };
    for (const NumberList& entry : kNumberLists)
        this->*entry.list = ReadIntList(global, entry.key, entry.options, entry.missing);

    Home_Func_Name = ReadLangTextList(global, "Home_Func_Name");
    Home_OpenFunc_Name = ReadLangTextList(global, "Home_OpenFunc_Name");
    Samsara = ReadTextList(global, "Samsara");
    // These two kinds of row begin with a name and so go through the translation; the rows below
    // are read untranslated.
    ReadRowList(HomeHuntData, ReadLangTextList(global, "HomeHuntData"));
    ReadRowList(FarmPlantData, ReadLangTextList(global, "FarmPlantData"));
    ReadRowList(MinerData, ReadTextList(global, "MinerData"));
    ReadRowList(SkySoul_BD, ReadTextList(global, "SkySoul_BD"));
    ReadRowList(SkySoul2_BD, ReadTextList(global, "SkySoul2_BD"));
    // The element name differs from the member here, as it does for the guild contributions and
    // monthly cards.
    ReadRowList(EarthSoulBuys, ReadTextList(global, "EarthSoulBuyAtt"));
    ReadRowList(LifeSoul_BD, ReadTextList(global, "LifeSoul_BD"));
    ReadRowList(Buddy_Train_Data, ReadTextList(global, "Buddy_Train_Data"));
    ReadRowList(GuildContributions, ReadTextList(global, "GuildContributionAtt"));
    ReadRowList(MonthlyCards, ReadTextList(global, "MonthlyCardAttribute"));
    ReadRowList(NewbieReturnCharge, ReadTextList(global, "NewbieReturnCharge"));
    LoadItemForgeData(ReadTextList(global, "Forge_Data"));
    return true;
}

void AttributeContent::LoadItemForgeData(const std::vector<XString>& rows) {
    ForgeStepsReader<ItemForgeAttribute> steps(ItemForgeData);
    for (const XString& row : rows) {
        std::vector<XString> fields;
        if (_pyxSplitStringA(row, '&', fields, true) < 4) continue;
        // The columns are in another order than the members: "1&5&100&2" adds step 1 with Money
        // 100, Stones 2 and Bonus 5.
        steps.Add(atoi(fields[0]), {atoi(fields[2]), atoi(fields[3]), atoi(fields[1])});
    }
}

void AttributeContent::LoadPrices() {
    pyx_singlebyte::XmlParse document;
    if (!LoadXmlFromFile(document, "db/vip.xml", false, true)) return;
    // Without LeadingZero the first price that is not 0 gets index 0: "0, 10, 20" becomes 10, 20.
    // A missing element still gives a single 0.
    HometownCostGold = ReadIntList(document, "HometownCostGold", SkipZeros);
    HometownExchangeCopper = ReadIntList(document, "HometownExchangeCopper", SkipZeros);
    BuyStamina = ReadIntList(document, "BuyStamina", SkipZeros);
    RefreshDinner = ReadIntList(document, "RefreshDinner", SkipZeros);

    // The document is used again, so the price elements are removed before the next file is read.
    document.Clear();
    // If this file cannot be loaded, the activity keeps its present times.
    if (LoadXmlFromFile(document, "db/plateform_config.xml", false, true))
        GhostSoulActivity.SerializeXml(document);
}

} // namespace Hollowmere
