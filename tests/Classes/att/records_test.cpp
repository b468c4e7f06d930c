/*
 * Checks how attribute records are read from XML, written back and found in their lists. Read and
 * Written call the same SerializeXml, whose second argument chooses the direction: 1 reads and 0
 * writes. The list tests take their files from DataFiles, which also counts the requests, so they
 * can show when a file is read again and when it is not.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "framework/log.h"
#include "tests/support/data_files.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;
using testing::ElementsAre;

static const std::string kFirst = "00000001-0000-0000-0000-000000000001";
static const std::string kSecond = "00000002-0000-0000-0000-000000000002";

template <class Record>
static REF<Record> Read(const std::string& text) {
    XmlParse document;
    EXPECT_TRUE(document.Parse(text.c_str())) << text;
    REF<Record> record(new Record);
    record->SerializeXml(document, 1);
    return record;
}

/** The element that the record writes. */
template <class Record>
static std::string Written(const REF<Record>& record) {
    // The element is always called item, whatever the source text used, so only two written texts
    // can be compared with each other.
    XmlNode node("item");
    record->SerializeXml(node, 0);
    XString text;
    node.ToString(text);
    return text.c_str();
}

TEST(Records, AnItemNormalisesWhatItReads) {
    const auto bare = Read<ItemAttribute>("<item/>");
    EXPECT_EQ(bare->RequireProf, 0) << "no profession may use it";
    EXPECT_EQ(bare->Wallet, Wallet_Backpack);
    EXPECT_EQ(bare->MaxStackDurable, 1);
    EXPECT_EQ(bare->getValidValueIndex(), 0);

    const auto item = Read<ItemAttribute>(R"(<item ID="0x1F" RequireProf="010" Wallet="5"
        GhostSoulRand="1029" Desc="LL@key"><BD Strenth="0, 50"/><Effector ID="77"/></item>)");
    EXPECT_EQ(item->ID, 31u);
    // A leading zero does not make the number octal: 010 is 10, while the ID above is read as
    // hexadecimal because of its 0x.
    EXPECT_EQ(item->RequireProf, 10);
    EXPECT_EQ(item->Wallet, Wallet_MagicEquipment);
    // Each set bit names a kind: 1029 is 1 + 4 + 1024, which sets bits 0, 2 and 10. Bit 10 is left
    // out of the list.
    EXPECT_THAT(item->GhostSoulKinds, ElementsAre(0, 2));
    EXPECT_EQ(item->Desc.key, "key");
    EXPECT_EQ(item->getValidValueIndex(), BattleData_Strenth);
    // The second number of the pair is the bonus. With the first at 0, the bonus alone makes
    // Strenth the item's valid value.
    EXPECT_EQ(item->getValueByIndex(BattleData_Strenth).bonus, 50);
    EXPECT_FALSE(ItemAttribute::isUsableItem(item.get())) << "effector 77 is not registered";
}

TEST(Records, ReadTheirOwnOutput) {
    // Has an empty entry in the middle, which must keep its place because the entries are matched
    // by position.
    const std::string guids = kFirst + ";;" + kSecond + ";";
    // These texts have been through one reading and writing, which brings them into the records'
    // own form. Reading and writing them once more must then change nothing.
    const std::string texts[] = {
        Written(Read<ItemCompoundAttribute>("<i Guid='" + kFirst + "' Before='" + guids +
                                            "' BeforeNum='3'/>")),
        Written(Read<FormationIntensifyAttribute>("<i ID='3'><Intensify Speed='5'/>"
                                                  "<Intensify Slot='12' Speed='5'/></i>")),
        Written(Read<GlobalBossAttribute>("<i Money='500'><B CommonDrop='" + kFirst +
                                          "'/><A Exp='7'/></i>")),
        Written(Read<MissionAnimateAttribute>("<i Id='2'><talk Words='hm'><role File='a' "
                                              "Location='100,200.5'/></talk></i>")),
        Written(Read<BuddyAttribute>("<i Level='10' Lv='4'><BD MaxLife='9'/></i>")),
    };
    // The list has four places, and the missing numbers become 1.
    EXPECT_THAT(texts[0], testing::HasSubstr("BeforeNum=\"3;1;1;1;\""));
    // The fourth GUID is missing and is written as one more empty entry.
    EXPECT_THAT(texts[0], testing::HasSubstr("Before=\"" + guids + ";"));
    EXPECT_THAT(texts[1], testing::HasSubstr("Slot=\"0\""));
    // An Intensify without a slot gets slot 0, and the one with slot 12 is dropped.
    EXPECT_THAT(texts[1], testing::Not(testing::HasSubstr("Slot=\"12\"")));
    // Missing sums stay empty here, unlike the numbers in BeforeNum.
    EXPECT_THAT(texts[2], testing::HasSubstr("Money=\"500;;;\""));
    EXPECT_THAT(texts[2], testing::HasSubstr("CommonDrop=\"" + kFirst));
    // Accepts a comma between the coordinates but writes a semicolon, and gives whole numbers a
    // decimal place.
    EXPECT_THAT(texts[3], testing::HasSubstr("Location=\"100.0;200.5\""));
    EXPECT_THAT(texts[4], testing::HasSubstr("Lv=\"4\""));
    EXPECT_EQ(Written(Read<ItemCompoundAttribute>(texts[0])), texts[0]);
    EXPECT_EQ(Written(Read<FormationIntensifyAttribute>(texts[1])), texts[1]);
    EXPECT_EQ(Written(Read<GlobalBossAttribute>(texts[2])), texts[2]);
    EXPECT_EQ(Written(Read<MissionAnimateAttribute>(texts[3])), texts[3]);
    EXPECT_EQ(Written(Read<BuddyAttribute>(texts[4])), texts[4]);
}

TEST(Records, ListsDropEmptyEntries) {
    const std::string item = "<item GuidItem='" + kFirst + "' ItemCount='1' DropRate='";
    const auto set = Read<ItemSetAttribute>("<i>" + item + "0'/>" + item + "9'/></i>");
    // The entry with a drop rate of 0 is gone.
    EXPECT_EQ(set->Items.size(), 1u);
    const auto treasure =
        Read<TreasureItemSetAttribute>("<i>" + item + "9'/>" + item + "9' Money='1'/></i>");
    // Both entries have the same rate and differ only in Money, and one of them remains.
    EXPECT_EQ(treasure->Items.size(), 1u);
}

TEST(RecordList, FindsRecordsByGuidAndId) {
    DataFiles files;
    files.texts["db/itemattribute.xml"] = "<L NextID='5' Version='1'><any ID='4294967295' Guid='" +
                                          kFirst + "' Name='last'/><item ID='3' Guid='" + kSecond +
                                          "' Name='first'/></L>";
    // The reference stays usable across the Reload() below, where NextID() is read through it.
    const auto& list = theAtt.List<ItemAttribute>();
    ASSERT_EQ(list.Records().size(), 2u);
    // Records are ordered by ID and not by their place in the file. The comparison has to be
    // unsigned: taken as a signed number, 4294967295 would be -1 and come first.
    EXPECT_EQ(list.Records()[0]->Name, "first");
    EXPECT_EQ(theAtt.Find<ItemAttribute>(_String2Guid(kFirst.c_str()))->Name, "last");
    EXPECT_EQ(theAtt.Find<ItemAttribute>(3u)->Name, "first");
    EXPECT_EQ(theAtt.Find<ItemAttribute>(4u), nullptr);
    EXPECT_EQ(theAtt.Find<ItemAttribute>(_GUID{}), nullptr);
    // None of the searches above made the file be read again.
    EXPECT_EQ(files.asked["db/itemattribute.xml"], 1);

    files.texts["db/itemattribute.xml"] =
        "<L><!-- one --><!-- two --><item ID='3' Guid='" + kFirst + "'/></L>";
    theAtt.Reload(true, false, false);
    EXPECT_EQ(theAtt.List<ItemAttribute>().Records().size(), 1u);
    // This text names no NextID, so it follows from the highest ID: 3 + 1 = 4. The XML comments do
    // not count as records.
    EXPECT_EQ(list.NextID(), 4u);
}

TEST(RecordList, ReadingStopsAtARepeatedGuid) {
    DataFiles files;
    // Static, because the sink captures nothing and can reach only variables of static storage.
    static std::string log;
    PYX::SetLogSink([](const char* line) { log += line; });
    files.texts["db/zoneattribute.xml"] = "<L><i ID='1' Guid='" + kFirst + "'/><i ID='2' Guid='" +
                                          kFirst + "'/><i ID='3' Guid='" + kSecond + "'/></L>";
    // Reading ends at the second record, so the third is missing too, although its own GUID is
    // new.
    EXPECT_EQ(theAtt.List<ZoneAttribute>().Records().size(), 1u);
    EXPECT_TRUE(theAtt.List<SkillAttribute>().Records().empty());
    EXPECT_TRUE(theAtt.List<SkillAttribute>().Records().empty());
    EXPECT_EQ(files.asked["db/skillattribute.xml"], 1) << "a missing file is not tried again";
    // Taken away before the checks, so that later log lines no longer go into this string.
    PYX::SetLogSink(nullptr);
    EXPECT_THAT(log, testing::HasSubstr("guid重复"));
    EXPECT_THAT(log, testing::HasSubstr("faild: file[db/skillattribute.xml]"));
}
