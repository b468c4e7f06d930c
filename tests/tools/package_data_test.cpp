/*
 * Checks the tables of the package as the game loads them, and the tools that search them for
 * faults. The fixture loads the tables into the shared theAtt before each test. Most tests compare
 * these records with each other, with the program's texts or with the raw files. The last two turn
 * this round: they give the checkers invented trades or damaged records and expect a certain
 * message. The paths are relative to the folder that contains "package" and "game_sources".
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/role_attributes.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/rules/features.h"
#include "Classes/rules/home_buildings.h"
#include "framework/data_folder.h"
#include "framework/whole_file.h"
#include "tools/pictures/formation_shapes.h"
#include "tools/tables/check.h"
#include "tools/tables/promises.h"

#include <filesystem>
#include <functional>
#include <gmock/gmock.h>
#include <regex>
#include <set>
#include <sstream>

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;
using testing::HasSubstr;
using testing::IsEmpty;

class Package : public testing::Test {
protected:
    void SetUp() override {
        // The folder is set before the tables are loaded from it.
        ReadDataFrom("package/assets");
        theAtt.Reload(true, true, true);
    }
};

TEST_F(Package, HasNoFaults) {
    // The checkers return lists of faults, so a failure here prints the faults themselves.
    EXPECT_THAT(FaultsOf("package/assets"), IsEmpty());
    EXPECT_THAT(EmptyTables(), IsEmpty());
    EXPECT_THAT(StarsWithoutSky("package/assets"), IsEmpty());
    for (int slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
        EXPECT_TRUE(theAtt.GetItemForgeData(EquipSlotClassify(slot), 99)) << slot;
    for (int slot = EquipSlot_FirstMagic; slot <= EquipSlot_LastMagic; ++slot)
        EXPECT_TRUE(theAtt.GetMagicEquipForgeData(EquipSlotClassify(slot), 28)) << slot;
}

TEST_F(Package, HasTheDataThatTheGameRequires) {
    for (const auto& hero : theAtt.List<HeroAttribute>().Records()) {
        // The ID follows from profession and sex: profession 2 gives 3 for a male hero and 4
        // otherwise.
        EXPECT_EQ(hero->ID, uint32_t(2 * hero->Profession - (hero->Sex == Sexuality_Male)));
        EXPECT_TRUE(theAtt.Find<SkillAttribute>(hero->SkillId));
        EXPECT_GE(hero->Backpack, 60);
    }
    // For items with a slot, exactly those before EquipSlot_GhostSoul must have a positive value
    // index. Items without a slot are skipped.
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        if (item->Slot)
            EXPECT_NE(item->getValidValueIndex() > 0, item->Slot >= EquipSlot_GhostSoul)
                << item->Name.c_str();
    for (const auto& dinner : theAtt.List<DinnerAttribute>().Records())
        for (const ActivityBattleAttribute& stage : dinner->Stages) EXPECT_GT(stage.Exp, 0);
    for (const auto& recipe : theAtt.List<RecipeAttribute>().Records()) EXPECT_TRUE(recipe->Food);
    EXPECT_GE(theAtt.MainBtnOpenRules.size(), 44u);
    EXPECT_GT(theAtt.NewbieConfigs.size(), 57u);
    EXPECT_GE(theAtt.TipInfos.size(), 24u);
    EXPECT_GE(theAtt.SkillUpLevs.size(), 43u);
}

/** The built-in text has another level than the tables; the language file corrects it. */
TEST_F(Package, PaintsTheShapesOfItsFormations) {
    for (const auto& formation : theAtt.List<FormationIntensifyAttribute>().Records()) {
        // The two tables are joined by name, so a formation that is renamed in one of them fails
        // at the ASSERT, before the missing shape would be read.
        const auto* shape = std::ranges::find_if(kFormationShapes, [&](const auto& each) {
            return formation->Name.view() == each.name;
        });
        ASSERT_NE(shape, std::end(kFormationShapes)) << formation->Name.c_str();
        EXPECT_EQ(formation->Layout, shape->layout) << shape->name;
    }
}

TEST_F(Package, TellsWhereSkillsAreLearned) {
    // The language file must contain the program's own text word for word, so the two have to be
    // changed together.
    EXPECT_THAT(PYX::WholeFile("package/assets/language/chs/levels.txt"),
                HasSubstr(QVHomeMainFuncUnit::WhereOpens(HomeFunc_Skills).c_str()));
}

/** Adds all string literals of the source as they are written, with adjacent ones joined. */
static void collectLiterals(const std::string& source, std::set<std::string>& literals) {
    std::string text;
    for (size_t at = 0; (at = source.find('"', at)) != source.npos;) {
        for (++at; at < source.size() && source[at] != '"' && source[at] != '\n'; ++at) {
            // Escapes stay as two characters, as in the source, but \" becomes a plain quote.
            // Taking the character after a backslash here also keeps an escaped quote from ending
            // the literal.
            if (source[at] == '\\' && source[at + 1] != '"')
                text += source[at++];
            else if (source[at] == '\\')
                ++at;
            text += source[at];
        }
        const size_t next = source.find_first_not_of(" \n", at + 1);
        if (next != source.npos && source[next] == '"') continue;
        literals.insert(std::exchange(text, {}));
        ++at;
    }
}

TEST_F(Package, TranslatesTextsOfTheProgram) {
    std::set<std::string> literals, keys;
    for (const auto& file : std::filesystem::recursive_directory_iterator("game_sources/"))
        if (file.is_regular_file()) collectLiterals(PYX::WholeFile(file.path()), literals);
    for (const auto& file : std::filesystem::directory_iterator("package/assets/language/chs")) {
        std::istringstream lines(PYX::WholeFile(file.path()));
        for (std::string line; std::getline(lines, line);) {
            // Keys begin with a colon. What follows must equal a whole literal of the program; a
            // part of one is not enough. The set of keys is shared by the files, so a key that
            // occurs in two of them is reported as well.
            if (!line.starts_with(':') || line.starts_with(":BUFF")) continue; // numbered
            EXPECT_TRUE(literals.contains(line.substr(1))) << line << " is no text of the program";
            EXPECT_TRUE(keys.insert(line).second) << line << " is translated twice";
        }
    }
}

/** The last number of a secret's text is what it does, in per cent where it says so. */
TEST_F(Package, SecretsDoWhatTheyPromise) {
    // Names the kinds of secrets that need special treatment. The remaining kinds keep their
    // number in Value.
    enum { Reach, OwnState = 4, TargetState = 7 };
    // No digit may follow the match, so it is the last number: "20 turns, 15% more" gives 15 and
    // the sign.
    static const std::regex kNumber("([0-9]+)(%?)[^0-9]*$");
    for (const SkillUpLevAttribute& secret : theAtt.SkillUpLevs) {
        const std::string text = secret.Desc.c_str();
        std::smatch number;
        if (secret.Classify == Reach) continue; // says whom the skill hits
        ASSERT_TRUE(std::regex_search(text, number, kNumber)) << text;
        // The tables count in thousandths, so a promise of 15% must be stored as 150. A number
        // without the sign is compared as it is.
        const int promised = std::stoi(number[1]) * (number[2].length() ? 10 : 1);
        const bool isState = secret.Classify == OwnState || secret.Classify == TargetState;
        // A secret that changes a state must change the speed; its amount is then in Second for
        // the hero's own state and in Permillage for the target's.
        if (isState) EXPECT_EQ(secret.First, int(BattleData_Speed)) << text;
        EXPECT_EQ(secret.Classify == OwnState      ? secret.Second
                  : secret.Classify == TargetState ? secret.Permillage
                                                   : secret.Value,
                  promised)
            << text;
    }
}

/** Calls the function for the node and all its descendants. */
static void ForEach(const XmlNode& node, const std::function<void(const XmlNode&)>& receive) {
    receive(node);
    for (const auto& child : node.get_Children()) ForEach(*child, receive);
}

TEST_F(Package, EveryItemCanBeObtained) {
    // Gathers the GUIDs that some source gives away, then looks for each item among them. The set
    // compares texts, so the files must spell a GUID just as _Guid2StringA does, including upper
    // and lower case.
    std::set<std::string> given;
    const auto collect = [&](std::string_view text) {
        static const std::regex kGuid("[0-9A-Fa-f]{8}(-[0-9A-Fa-f]{4}){3}-[0-9A-Fa-f]{12}");
        // One attribute can list several GUIDs, with other text between them.
        for (std::cregex_iterator found(text.begin(), text.end(), kGuid), end; found != end;
             ++found)
            given.insert(found->str());
    };
    for (const char* file :
         {"assets/db/athleticsawardattribute.xml", "assets/db/dinnerattribute.xml",
          "assets/db/globalbossattribute.xml", "assets/db/hellroadattribute.xml",
          "assets/db/itemattribute.xml", "assets/db/itemcompoundattribute.xml",
          "assets/db/itemdropsumlistattribute.xml", "assets/db/itemsetattribute.xml",
          "assets/db/missionattribute.xml", "assets/db/populaceattribute.xml",
          "assets/db/recipeattribute.xml", "assets/db/storegoodsattribute.xml",
          "assets/db/treasureitemsetattribute.xml", "placements.xml"}) {
        // The raw documents are searched instead of the loaded records, so one list of attribute
        // names serves for all these tables.
        XmlParse document;
        ASSERT_TRUE(document.Parse(PYX::WholeFile(std::string("package/") + file).c_str())) << file;
        ForEach(document, [&](const XmlNode& node) {
            // An item can be sold, dropped, awarded, forged, combined or cooked.
            for (const char* way : {"GuidItem", "Item", "AwardItems", "GuidForge", "After",
                                    "guidFood", "gameItemGUID"})
                collect(node.FindAttribValue(way).view());
        });
    }
    // These tables have no attributes to choose from, so a GUID anywhere in their text counts.
    for (const char* table :
         {"login_award", "level_gift", "total_login_gift", "buddy_rank_gift", "vip"})
        collect(PYX::WholeFile(std::string("package/assets/db/csv/") + table + ".csv"));
    constexpr std::string_view kWelcome = "迎客盒"; // each new hero has one
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        if (item->Slot != EquipSlot_GhostSoul && // ghost souls come from draws
            item->Name.view() != kWelcome)
            EXPECT_TRUE(given.count(_Guid2StringA(item->Guid).c_str())) << item->Name.c_str();
}

/** The first twelve quests can be played in a row, using only their own awards. */
TEST_F(Package, HasACompleteFirstChapter) {
    // Both are totals since level 1: the experience earned so far, and what the levels already
    // completed have cost.
    int64_t experience = 0, needed = 0;
    int32_t level = 1;
    std::set<int32_t> purposes;
    std::set<uint32_t> done;
    // A quest is next when it has TaskClassify 0, is not done yet and has all its PreQuest done.
    // One without any PreQuest qualifies at once.
    const auto isNext = [&done](const MissionAttribute& mission) {
        const auto isDone = [&done](uint32_t id) { return done.contains(id); };
        return mission.TaskClassify == 0 && !isDone(mission.ID) &&
               std::ranges::all_of(mission.PreQuest, isDone);
    };
    for (int quest = 0; quest < 12; ++quest) {
        const MissionAttribute* next = nullptr;
        // If several quests are possible, the first in the table is taken, so the order of the
        // records decides the path.
        for (const auto& mission : theAtt.List<MissionAttribute>().Records())
            if (!next && isNext(*mission)) next = mission.get();
        ASSERT_TRUE(next) << quest;
        // The level is checked before this quest's own award is added, so earlier awards must
        // suffice.
        EXPECT_GE(level, int32_t(next->RequireMinLevel)) << next->Name.c_str();
        EXPECT_TRUE(theAtt.Find<PopulaceAttribute>(next->AcceptNavigate)) << next->Name.c_str();
        EXPECT_TRUE(theAtt.Find<PopulaceAttribute>(next->CompletedNavigate)) << next->Name.c_str();
        purposes.insert(next->PurposeType);
        experience += next->AwardExp;
        // One award can raise several levels. If level 1 costs 100 and level 2 costs 150, a total
        // of 260 leads to level 3, and needed is then 250.
        while (experience >= needed + theAtt.HeroLevels[level].Exp)
            needed += theAtt.HeroLevels[level++].Exp;
        done.insert(next->ID);
    }
    // The first twelve quests must already show these five objectives. Then the same set is filled
    // up from all missions and must reach ten.
    EXPECT_THAT(purposes, testing::IsSupersetOf({0, 1, 4, 5, 6}));
    for (const auto& mission : theAtt.List<MissionAttribute>().Records())
        purposes.insert(mission->PurposeType);
    EXPECT_EQ(purposes.size(), 10u) << "every kind of objective";
}

TEST_F(Package, ReportsUnfairTradesWithTheirLine) {
    // A trade gives up its first list for its second. The places differ, so the expected messages
    // also show which trade is blamed.
    const Place shop{"people.txt", 7}, other{"feasts.txt", 9};
    const Trade wicks{shop, "wicks", {{"纸钱", 10}}, {{"wick", 1}}};
    // A wick costs 10, so a bundle of 30 costs 300. Opening it for 2000 is a profit and a fault;
    // for 300 it breaks even and is accepted.
    const Trade bundle{other, "swapping", {{"wick", 30}}, {{"bundle", 1}}};
    const auto opened = [&](double paper) {
        return Trade{other, "opening", {{"bundle", 1}}, {{"纸钱", paper}}};
    };
    const Trade stew{shop, "stew", {{"纸钱", 50}}, {{"[体力]", 20}}};
    // Differs from the stew only in its limit. By itself it must not be reported.
    Trade someStew = stew;
    someStew.limited = true;
    const Trade recipe{shop, "the recipe", {{"纸钱", 500}}, {{"recipe", 1}}};
    const Trade cooking{other, "cooking", {{"recipe", 1}, {"[菜]", 2}}, {{"[体力]", 40}}};
    const Trade dearWicks{other, "the store", {{"元宝", 1}}, {{"wick", 1}}};
    const Trade powder{other, "using powder", {{"bundle", 1}}, {{"[磷粉]", 5}}};
    const Trade mining{shop, "mining", {{"纸钱", 1000}}, {{"鬼灵晶", 10}}, true};
    const Trade exchange{other, "the exchange", {{"元宝", 1}}, {{"纸钱", 1000}}};
    // A crystal costs 1000 / 10 = 100 by mining and buys 5 wicks here. That makes 20 for a wick,
    // while the first trade sells it for 10.
    const Trade wicksForCrystals{other, "the market", {{"鬼灵晶", 1}}, {{"wick", 5}}, true};
    const struct {
        std::vector<Trade> trades;
        const char* fault; // null: none
    } cases[] = {
        {{wicks, bundle, opened(2000)}, "feasts.txt:9: bundle costs 300.0 纸钱 and brings 2000.0"},
        {{wicks, bundle, opened(300)}, nullptr},
        {{wicks, dearWicks}, "feasts.txt:9: the store is cheaper by wicks"},
        {{stew, exchange}, "people.txt:7: [体力] can be bought without a limit"},
        {{someStew}, nullptr},
        {{wicks, bundle, powder},
         "feasts.txt:9: [磷粉] can be bought without a limit, by swapping"},
        {{wicks, mining, wicksForCrystals}, "feasts.txt:9: the market is cheaper by wicks"},
        {{recipe, cooking}, "feasts.txt:9: [体力] can be bought without a limit, by cooking"},
    };
    // The message must begin with the file and line, and must occur exactly once. Cases without a
    // message must yield no fault at all.
    for (const auto& [trades, fault] : cases) {
        Faults faults;
        CheckTrades(trades, faults);
        if (fault)
            EXPECT_THAT(faults, testing::Contains(testing::StartsWith(fault)).Times(1));
        else
            EXPECT_THAT(faults, IsEmpty());
    }
}

/** Each change to the real data must violate one of the rules. */
TEST_F(Package, FindsBrokenRules) {
    RecordNames given;
    const World sources({}, given);
    const Places places(sources);
    // Each change calls this after the reload, so it edits the records that are loaded now. An
    // unknown name throws, so a renamed quest can't make a case pass unnoticed.
    const auto quest = [](const char* name) {
        for (const auto& mission : theAtt.List<MissionAttribute>().Records())
            if (mission->Name == name) return mission.get();
        throw std::runtime_error(name);
    };
    // Openings is created anew in each run, after the change, so that it can't hold values from
    // before.
    const auto check = [&] {
        Faults faults;
        const Openings openings;
        CheckQuests(places, openings, faults);
        CheckLevels(places, faults);
        CheckTalks(places, faults);
        CheckDailyMissions(places, openings, faults);
        CheckTexts(places, faults);
        CheckRepeatedLevels(places, faults);
        for (const std::string& fault : PeopleElsewhere("package/assets")) faults.push_back(fault);
        return faults;
    };
    // The untouched data must have no faults. Otherwise one that was there already could be taken
    // for the effect of a change below.
    EXPECT_THAT(check(), IsEmpty());
    // Each entry damages one record or rule and names a part of the message that must follow.
    const std::pair<std::function<void()>, const char*> changes[] = {
        {[&] { quest("没有脸的戏")->CompletedNavigate = quest("倒着的城")->AcceptNavigate; },
         "没有脸的戏: its person can be reached from level 40 on"},
        {[&] { quest("寺门口的蛛网")->PreQuest.clear(); }, "needs PreQuest 钟为什么不响"},
        {[&] {
             // Without its Effectors this person no longer leads to the dungeons, and a quest that
             // relies on that must be reported.
             for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
                 if (person->Name == "守栈桥的二苇") person->Effectors.clear();
         },
         "雨中嫁娶: nobody in its town leads to the dungeons"},
        {[&] {
             // A shift by a single unit must be enough to be noticed.
             for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
                 if (person->Name == "橘猫") ++person->Navigate.front().Location[0];
         },
         "橘猫 does not stand at 1641;122"},
        {[&] { theAtt.MainBtnOpenRules[13].Level = 12; }, "is seen from 12"},
        {[&] { theAtt.MainBtnOpenRules[functionOf(Hollowmere::Feature::Gems)].Level = 35; },
         "opens at level 35, but kFirstGemLevel"},
        {[&] { quest("栈桥十盏灯")->Content.key = "收集十五根灯芯草。"; }, "does not say 10"},
        {[&] { quest("雾桥问路")->Content.key = "击败雾手。"; }, "does not name 雾桥青蛇"},
        {[&] { quest("空棺")->AwardExp = 0; }, "only lead to level 19"},
        {[&] { quest("船娘的回信")->RequireMinLevel = 60; }, "can be done from level 62 on"},
        {[&] { theAtt.List<StoreGoodsAttribute>().Records()[0]->discountedPrice = 999; },
         "the reduced price is above the former one"},
    };
    for (const auto& [change, fault] : changes) {
        // Undoes the previous change, so that each message comes from its own change alone.
        // Further faults caused by the same change are allowed.
        theAtt.Reload(true, true, true);
        change();
        EXPECT_THAT(check(), testing::Contains(testing::HasSubstr(fault))) << fault;
    }
}
