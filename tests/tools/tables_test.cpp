/*
 * Tests the tool that turns written tables into the game's data files. Each test puts small
 * sources into a temporary folder, runs a part of the tool and looks at the files or errors that
 * come out. World reads records and resolves references, where @ gives the GUID and # the number
 * of a named record. RecordNames carries the names and numbers from one run to the next.
 */
#include "framework/whole_file.h"
#include "tests/support/temporary_folder.h"
#include "tools/tables/check.h"
#include "tools/tables/documents.h"
#include "tools/tables/sheets.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::UnorderedElementsAre;

TEST(Tables, RecordsComeFromKindsSeriesAndNames) {
    const TemporaryFolder folder;
    RecordNames given;
    // The series makes tinlamp and ironlamp from one line: $ is the member's word and $+ the next
    // one, so tinlamp is forged to ironlamp. Curves advance along the series: MaxLife 10..*2 gives
    // 10 and then 20. Desc shows that a value may hold spaces and runs on to the next name with an
    // equals sign.
    const World world({folder.write("world.txt", R"(
kind Lamp ItemAttribute Desc={Name} of {metal} Slot=1
    BD MaxLife=10..*2
series tin iron
    Lamp $lamp metal=$ ID=7..+1 Level=1..+10 GuidForge=@$+lamp
kind Errand MissionAttribute AcceptNavigate=@{from}
PopulaceAttribute Keeper Talk=Take 2 lamps, please.
Errand Fetch from=Keeper AwardItems=2*@tinlamp;1*@Lamp.ironlamp
Errand Return from=Keeper PreQuest=#Fetch
)")},
                      given);
    std::filesystem::create_directories(folder / "db");
    world.Write(folder.path());

    const std::string tin = world.Resolve({}, "@tinlamp"), iron = world.Resolve({}, "@ironlamp");
    const std::string items = PYX::WholeFile(folder / "db/itemattribute.xml");
    EXPECT_THAT(items, HasSubstr("ID=\"7\" Guid=\"" + tin + "\""));
    EXPECT_THAT(items, HasSubstr("GuidForge=\"" + iron + "\""));
    EXPECT_THAT(items, HasSubstr("Desc=\"ironlamp of iron\""));
    EXPECT_THAT(items, HasSubstr("MaxLife=\"20\""));
    const std::string missions = PYX::WholeFile(folder / "db/missionattribute.xml");
    EXPECT_THAT(missions, HasSubstr("AwardItems=\"2*" + tin + ";1*" + iron + "\""));
    EXPECT_THAT(missions, HasSubstr("PreQuest=\"1\""));
    // Keeper's own line names no errand; the list is gathered from the errands that refer to it.
    EXPECT_THAT(PYX::WholeFile(folder / "db/populaceattribute.xml"),
                HasSubstr("AcceptMission=\"1;2;\""));
}

TEST(Tables, FaultsAreReportedWithTheirLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"\nItemAttribute Lamp GuidForge=@Moon", ":2: \"Moon\" names no record"},
        {"\nLampAttribute Lamp", ":2: there is no list LampAttribute"},
        {"ItemAttribute Lamp Levl=5", ":1: nobody reads Levl"},
        {"ItemAttribute Lamp Level=five", ":1: nobody reads Level"},
        {"ItemAttribute Lamp\n    BD MaxLive=5", ":2: nobody reads this BD"},
        {"ItemSetAttribute Bag\n    item ItemCount=1", ":2: nobody reads this item"},
    };
    for (const auto& [text, fault] : cases) {
        const TemporaryFolder folder;
        const std::string file = folder.write("w.txt", text);
        std::filesystem::create_directories(folder / "db");
        try {
            RecordNames given;
            World({file}, given).Write(folder.path());
            ADD_FAILURE() << text;
        } catch (const SourceError& error) {
            EXPECT_EQ(error.what(), file + fault);
        }
    }
}

TEST(Tables, PartsAreJoinedToOneDocument) {
    const TemporaryFolder folder;
    // A folder called game.xml holds the parts of one document. The attributes of Sound from both
    // parts end in a single element, and Map is the second child; the XML comment doesn't count.
    // The two tips below come from one file and stay apart.
    folder.write("from/config/game.xml/a.xml", "<c><!-- x --><Sound Hit='a'/></c>");
    folder.write("from/config/game.xml/b.xml", "<c><Sound Lamp='#lamp'/><Map/></c>");
    folder.write("from/db/tips.xml", "<tips><tip txt='1'/><tip txt='2'/></tips>");
    RecordNames given;
    const World world({folder.write("w.txt", "ItemAttribute lamp ID=5")}, given);
    WriteDocuments(world, folder / "from", folder.path());
    pyx_singlebyte::XmlParse game, tips;
    game.Parse(PYX::WholeFile(folder / "config/game.xml").c_str());
    EXPECT_EQ(game.FindAttribValueEx("Sound/Hit"), "a");
    EXPECT_EQ(game.FindAttribValueEx("Sound/Lamp"), "5");
    EXPECT_EQ(game.get_Children().size(), 2u);
    tips.Parse(PYX::WholeFile(folder / "db/tips.xml").c_str());
    EXPECT_EQ(tips.get_Children().size(), 2u);

    // This part gives Hit another value than a.xml does, and such a contradiction is refused.
    folder.write("from/config/game.xml/c.xml", "<c><Sound Hit='b'/></c>");
    EXPECT_THROW(WriteDocuments(world, folder / "from", folder.path()), SourceError);
}

TEST(Tables, RecordsKeepTheirNumbers) {
    const TemporaryFolder folder;
    // Returns the names by value, since the World ends with the call. It is built but never
    // written, so the made-up lists A and B will do.
    const auto number = [&](const char* records, RecordNames& given) {
        return World({folder.write("w.txt", records)}, given).Names();
    };
    RecordNames given;
    const RecordNames before = number("A lamp\nA moon ID=7\nB lamp\n", given);
    given.Save(folder / "names.txt");

    RecordNames known(folder / "names.txt");
    // The moon has lost its ID=7 here and the lamp has moved to the end; both must still get their
    // numbers from the saved file.
    const RecordNames after = number("A door\nA moon\nA wall\nA lamp\n", known);
    for (const char* name : {"A.lamp", "A.moon"}) {
        EXPECT_EQ(after.Id(name), before.Id(name)) << name;
        EXPECT_EQ(after.Guid(name), before.Guid(name)) << name;
    }
    EXPECT_EQ(after.Id("door"), 2u) << "the first free one";
    EXPECT_EQ(after.Id("wall"), 8u) << "after the record above";
    EXPECT_THROW(after.Id("B.lamp"), std::runtime_error) << "the record was removed";
    EXPECT_EQ(known.Id("B.lamp"), before.Id("B.lamp")) << "but its number stays taken";
    // A written ID may not contradict the remembered 7.
    EXPECT_THROW(number("A moon ID=8\n", known), SourceError);

    folder.write("twice.txt", "A x 1 00000001-0000-0000-0000-000000000001\n"
                              "A y 1 00000002-0000-0000-0000-000000000002\n");
    EXPECT_THROW(RecordNames(folder / "twice.txt"), std::runtime_error);
}

TEST(Tables, NamesAreReplacedInTexts) {
    RecordNames names;
    names.Add({"Item", "big lamp", 5, {5}});
    names.Add({"Item", "lamp", 6, {6}});
    names.Add({"Npc", "lamp", 7, {7}});
    names.AddKind("thing", "Item");
    // The kind "thing" leads to the list Item. An @ inside a word, as in LL@key, is no reference.
    EXPECT_EQ(names.Resolve("2*@thing.lamp;#Npc.lamp LL@key"),
              "2*" + std::string(_Guid2StringA({6}).view()) + ";7 LL@key");
    EXPECT_EQ(names.Id("big lamp"), 5u);
    EXPECT_THROW(names.Find("lamp"), std::runtime_error) << "the name is ambiguous";
}

TEST(Tables, RowsAndCellsRepeatWithCurves) {
    const TemporaryFolder folder;
    // The 2x in the header makes two columns, the one in the row two rows. Curves advance with the
    // row: Exp is 1000, then 1234.5, which comes out rounded as 1230.
    const std::string file = folder.write("growth.txt", R"(
[level]
Level | Exp | 2x Stage 1..+1
2x 1..+1 | 1000..*1.2345 | a, b | -
)");
    // The same sheet in a second file adds its rows to the first.
    const std::string more =
        folder.write("more.txt", "[level]\nLevel | Exp | 2x Stage 1..+1\n9 | 9 | - | -\n");
    std::filesystem::create_directories(folder / "db/csv");
    RecordNames given;
    WriteTables(World({}, given), {file, more}, folder.path());
    EXPECT_EQ(PYX::WholeFile(folder / "db/csv/level.csv"),
              "Level,Exp,Stage 1,Stage 2\n1,1000,\"a, b\",-\n2,1230,\"a, b\",-\n9,9,-,-\n");

    const std::string inside = folder.write("inside.txt", "[fire]\n10 10 48x 139..*1.18\n");
    EXPECT_THROW(ReadSheets(inside), SourceError);
}

TEST(Tables, TheCheckFindsIncompleteTables) {
    const TemporaryFolder folder;
    const std::string a = "00000001-0000-0000-0000-000000000001";
    const std::string b = "00000002-0000-0000-0000-000000000002";
    folder.write("db/lists.xml", "<L><item ID='1' Guid='" + a + "' Name='x'/><item ID='1' Guid='" +
                                     a + "' Name='y' GuidForge='" + b + "'/></L>");
    folder.write("db/csv/gaps.csv", "a,b\n1\n\n" + b + ",2\n");
    folder.write("db/csv/header.csv", "a,b\n");
    // Exactly these seven faults are expected, in any order. Of the two records that share ID and
    // GUID, only the second is blamed.
    EXPECT_THAT(FaultsOf(folder.path()),
                UnorderedElementsAre(
                    "lists.xml: y has no GUID of its own", "lists.xml: y has no ID of its own",
                    "lists.xml: " + b + " names no record",
                    "gaps.csv: row 1 is shorter than the header", "gaps.csv: row 2 is blank",
                    "gaps.csv: " + b + " names no record", "header.csv: has no rows"));
}
