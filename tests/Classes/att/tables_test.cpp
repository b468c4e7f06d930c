/*
 * Puts small XML and CSV texts into a DataFiles object, lets theAtt load them and compares its
 * tables with the values in the texts. The texts have to be in place before initGlobalDatabase or
 * Reload is called, and a change to them shows after a load that really reads the file again.
 * Because theAtt is one global object, each test that loads data names its files anew. Two tests
 * need no files: they call the CSV reader and the elixir formula directly.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "tests/support/data_files.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

static const std::string kGuid = "00000001-0000-0000-0000-000000000001";

TEST(Settings, ValueListsFollowTheirOptions) {
    DataFiles files;
    // Spaces, commas and semicolons separate the numbers, and empty parts between them are
    // dropped. HomeFuncUpLevSecs is expected in ascending order, HomeFarm_FuncBit in the order of
    // the text.
    files.texts["db/global.xml"] = R"(<any>
        <HomeFuncUpLevSecs>60 , 0;;120 300</HomeFuncUpLevSecs>
        <HomeFarm_FuncBit>1 0 3</HomeFarm_FuncBit>
        <HomeHuntData>net&amp;1&amp;2&amp;3 trap&amp;1&amp;2&amp;3&amp;4</HomeHuntData>
        <SkySoul_BD>0&amp;)" + kGuid +
                                   R"(&amp;5 3&amp;7&amp;5</SkySoul_BD>
        <Forge_Data>1&amp;9&amp;9&amp;9 1&amp;9&amp;9&amp;9 2&amp;1&amp;2&amp;3 1&amp;30&amp;300&amp;3</Forge_Data>
        </any>)";
    theAtt.initGlobalDatabase();
    EXPECT_THAT(theAtt.HomeFuncUpLevSecs, ElementsAre(0, 60, 120, 300));
    EXPECT_THAT(theAtt.HomeFarm_FuncBit, ElementsAre(1, 0, 3));
    EXPECT_THAT(theAtt.Cemetery_FireExp, ElementsAre(1)) << "missing";
    ASSERT_THAT(theAtt.HomeHuntData, SizeIs(1)) << "the net lacks a field";
    EXPECT_EQ(theAtt.HomeHuntData[0].Gold, 4);
    ASSERT_THAT(theAtt.SkySoul_BD, SizeIs(2));
    EXPECT_EQ(theAtt.SkySoul_BD[0].Guid, _String2Guid(kGuid.c_str()));
    EXPECT_EQ(theAtt.SkySoul_BD[1].Value, 7);

    // Slot 1 has two rows, is interrupted by slot 2 and then starts again with 1&30&300&3. The new
    // group leaves a single step, so index 0 has Money 300 and index 1 is null.
    const ItemForgeAttribute* step = theAtt.GetItemForgeData(EquipSlotClassify(1), 0);
    ASSERT_TRUE(step) << "the later rows of slot 1 replace the earlier ones";
    EXPECT_EQ(step->Money, 300);
    EXPECT_EQ(theAtt.GetItemForgeData(EquipSlotClassify(1), 1), nullptr);
    EXPECT_EQ(theAtt.GetItemForgeData(EquipSlotClassify(3), 0), nullptr);
}

TEST(Settings, AreLoadedAgainWhileTheFileIsMissing) {
    DataFiles files;
    theAtt.initGlobalDatabase();
    // An empty list means that nothing was loaded; a file without the element gives the default 0,
    // as the next load shows.
    EXPECT_THAT(theAtt.HomeFarm_FuncBit, IsEmpty());
    files.texts["db/global.xml"] = "<any/>";
    files.texts["db/plateform_config.xml"] = "<any><ghostsoul duration='1 02:03:04'/></any>";
    theAtt.initGlobalDatabase();
    EXPECT_THAT(theAtt.HomeFarm_FuncBit, ElementsAre(0));
    EXPECT_EQ(theAtt.GhostSoulActivity.duration, 0u) << "it is read after vip.xml only";
    files.texts["db/vip.xml"] = "<any/>";
    theAtt.initGlobalDatabase();
    EXPECT_EQ(theAtt.GhostSoulActivity.duration, 0u) << "loaded once";
    theAtt.Reload(false, true, true);
    // One day, 2 hours, 3 minutes and 4 seconds: 86400 + 7200 + 180 + 4 = 93784.
    EXPECT_EQ(theAtt.GhostSoulActivity.duration, 93784u);
}

TEST(CsvTables, AreCompleteOrEmpty) {
    DataFiles files;
    files.texts["db/global.xml"] = "<any/>";
    files.texts["db/csv/level.csv"] = "h\n1,100,4,2,3,5\n";
    files.texts["db/csv/charge_return.csv"] = "h\n500,1,2,,\n100,1,2,,\n1000,1,2,,\n";
    files.texts["db/csv/tipinfo.csv"] = "h\nHunt,a.png,\nHunt,b.png,\n";
    // Counted from 0, column 9 holds the 7 expected in First. Column 10 holds -1, so Second keeps
    // the 5 of column 6. The -9 at the end is an ordinary negative value.
    files.texts["db/csv/skill_up_level.csv"] = "h\n1,2,name,text,3,4,5,6,-1,7,-1,-9\n";
    files.texts["db/csv/buddy_rank_gift.csv"] = "h\n1," + kGuid + ":2;" + kGuid + "\n";
    // GUIDs and counts alternate here. The pair zero;5 is dropped because it has no valid GUID,
    // and odd because no count follows it.
    files.texts["db/csv/login_award.csv"] = "h\nx,1,2,3," + kGuid + ";4;zero;5;odd\n";
    theAtt.initGlobalDatabase();

    ASSERT_THAT(theAtt.HeroLevels, SizeIs(1));
    EXPECT_EQ(theAtt.HeroLevels[0].Exp, 100);
    EXPECT_EQ(theAtt.HeroLevels[0].IdleExp, 4);
    EXPECT_EQ(theAtt.HeroLevels[0].TrainExp, 5);
    ASSERT_THAT(theAtt.ChargeReturns, SizeIs(3));
    EXPECT_EQ(theAtt.ChargeReturns[0].Amount, 100u);
    EXPECT_EQ(theAtt.TipInfos.at("Hunt").Icon, "a.png");
    ASSERT_THAT(theAtt.SkillUpLevs, SizeIs(1));
    EXPECT_EQ(theAtt.SkillUpLevs[0].First, 7);
    EXPECT_EQ(theAtt.SkillUpLevs[0].Second, 5) << "-1 keeps the earlier column";
    EXPECT_EQ(theAtt.SkillUpLevs[0].Permillage, -9);
    const _GUID item = _String2Guid(kGuid.c_str());
    EXPECT_THAT(theAtt.BuddyRankGifts[0].Items,
                ElementsAre(std::pair(item, 2), std::pair(item, 0)));
    EXPECT_THAT(theAtt.LoginAwards[0].Items, ElementsAre(std::pair(item, 4)));

    files.texts["db/csv/level.csv"] = "h\n1,100,4,2,3,5\n2,200\n";
    files.texts.erase("db/csv/charge_return.csv");
    theAtt.Reload(false, true, true);
    EXPECT_THAT(theAtt.HeroLevels, IsEmpty()) << "one row is too short";
    EXPECT_THAT(theAtt.ChargeReturns, SizeIs(3)) << "a table without a file keeps its rows";
    EXPECT_EQ(RowOrLast(theAtt.HeroLevels, 5), nullptr);
}

TEST(CsvTables, NeedAColumnForEachField) {
    const CSVRows rows = {{"1", "2", "3", "4"}};
    std::vector<GuildLevelAtt> table;
    // The number of columns is a template parameter, so that arrays of different lengths can be
    // passed and a wrong length is reported by the result.
    const auto fills = [&]<size_t fields>(std::array<uint32_t, fields> columns) {
        return InitCSVContent(table, rows.begin(), rows.end(), columns);
    };
    EXPECT_TRUE(fills(std::array{1u, 3u}));
    EXPECT_FALSE(fills(std::array{1u})) << "a field is forgotten";
    EXPECT_FALSE(fills(std::array{1u, 2u, 3u})) << "there is no third field";
}

TEST(CsvTables, FindRecordsOfTheSameUpdate) {
    DataFiles files;
    files.texts["db/global.xml"] = "<any/>";
    files.texts["db/buddyattribute.xml"] = "<any/>";
    theAtt.Reload(true, true, true);
    EXPECT_FALSE(theAtt.Find<BuddyAttribute>(_String2Guid(kGuid.c_str())));
    // The gift row names a buddy that first appears in this same update. Its Buddy can be filled
    // only if the buddies are read before the gifts.
    files.texts["db/buddyattribute.xml"] = "<any><a Guid='" + kGuid + "'/></any>";
    files.texts["db/csv/buddy_rank_gift.csv"] = "h\n1," + kGuid + "\n";
    theAtt.Reload(true, true, true);
    ASSERT_THAT(theAtt.BuddyRankGifts, SizeIs(1));
    EXPECT_EQ(theAtt.BuddyRankGifts[0].Buddy, _String2Guid(kGuid.c_str()));
}

TEST(CsvTables, VipLevelsAreColumns) {
    DataFiles files;
    files.texts["db/global.xml"] = "<any/>";
    std::string& vip = files.texts["db/csv/vip.csv"];
    // Each row is one field: a label, the value of the first level and an empty cell for the
    // second. The values restart after 59, so row 60 holds 0 and row 66 holds 6.
    for (int row = 0; row < 67; ++row) vip += "label," + std::to_string(row % 60) + ",\n";
    theAtt.initGlobalDatabase();
    ASSERT_THAT(theAtt.VipCapabilities, SizeIs(2));
    const VipCapability& vip0 = theAtt.VipCapabilities[0];
    EXPECT_EQ(vip0.TotalGold, 1);
    EXPECT_TRUE(vip0.ArenaCooldown);
    EXPECT_FALSE(theAtt.VipCapabilities[1].ArenaCooldown);
    EXPECT_EQ(vip0.MineBombings, 66 % 60);
    EXPECT_EQ(vip0.GetValueForDesc(VipDescClassify(1)), 4);
    EXPECT_EQ(vip0.GetValueForDesc(VipDescClassify(26)), -1) << "a granted flag";
    EXPECT_EQ(vip0.GetValueForDesc(VipDescClassify(30)), 0);
    EXPECT_EQ(vip0.GetStrValueForDesc(VipDesc_Text), "1");
}

TEST(CsvTables, FurtherElixirsHaveASmallerEffect) {
    FoodsAttribute food;
    // The first elixir gives 10 and each further one 3 less, but not below 0, so five give 10 + 7
    // + 4 + 1 + 0 = 22. Levels count from 0: level 2 gives 4.
    food.values = {10, 3};
    EXPECT_EQ(food.GetTotalValue(0, 5), 22);
    EXPECT_EQ(food.GetTotalValue(0, 0), 0);
    EXPECT_EQ(food.GetLevelValue(0, 2), 4);
    EXPECT_EQ(food.GetLevelValue(0, 4), 0);
    EXPECT_EQ(food.GetTotalValue(6, 1), 0);
}
