/*
 * Checks a home in two ways. The first tests work on the plain HomeState and its XML, where mode 0
 * writes and mode 1 reads. The HomeTest cases use the home of a complete hero: packets go in, the
 * announced changes are collected as text, and requests to the server are compared by name.
 */
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/subject/home_subject.h"
#include "framework/xml_document.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;

namespace {

std::string written(HomeState& home) {
    pyx_singlebyte::XmlParse document;
    // The root element needs a name before it is written; "h" matches the texts that are read
    // here.
    document.set_Name("h");
    home.SerializeState(document, 0);
    XString text;
    document.ToString(text);
    return text.c_str();
}

HomeState read(const char* text) {
    pyx_singlebyte::XmlParse document;
    EXPECT_TRUE(document.Parse(text));
    HomeState home;
    home.SerializeState(document, 1);
    return home;
}

TEST(HomeDocument, IsReadAndWrittenCompletely) {
    // One value for each attribute that a home can have
    const char* const text =
        R"(<h FeedCount="3" ChickenState="1" FeedAward="2" IFed="甲;乙;" FedMine="丙;" FishNet="4")"
        R"( FoodArr="1;;3;4;5;" RobTimes="6" ForgeStone="7" MineBit="-1" ForgeNum="196610")"
        R"( SkySoulBit="18446744073709551615" SkySoulBit2="3" SkySoul="8" EarthSoulBit="129")"
        R"( EarthSoul="9" EarthSoulLev="10" LifeSoul="11" LifeSoulChance="12" LifeSoulVipCount="5")"
        R"( FireLev="13" FireExp="14" CemeteryFree="15" CemeteryGold="16" CemeterySavedSecs="17")"
        R"( CemeteryLastMins="18" MyFireLive="丁" GuestName="戊" GuestLev="19" GuestSecs="20")"
        R"( bitTimeTool="3" BuildRank="True" TB_Grid="00000001-0002-0003-0405-060708090A0B")"
        R"( TB_SIndex="1" TB_EIndex="2" TB_Mins="60"><func Id="1" Lev="21"/><func Id="9" Lev="5"/>)"
        R"(<farm PlantRTimes="1" PlantRHTimes="2" RiceQ="3" VegQ="1"><field State="2" Index="5"/>)"
        R"(<field State="1" Index="4294967295"/></farm>)"
        R"(<L id="00000001-0002-0003-0405-060708090A0B" llev="4" lev="1;2;;;;;7;" exp=";;3;;;;;"/>)"
        R"(</h>)";
    // Compares two written documents instead of the literal, so the order and form of attributes
    // don't matter. An attribute lost while reading would be missing from both, which is why some
    // values are looked up separately below.
    HomeState home = read(text);
    HomeState again = read(written(home).c_str());
    EXPECT_EQ(written(home), written(again));
    // Values that the written document must contain.
    for (const char* part : {"甲;乙;", "18446744073709551615", "\"-1\"", "196610", "True", "丁",
                             "1;2;;;;;7;", "4294967295"})
        EXPECT_NE(written(home).find(part), std::string::npos) << part;
    EXPECT_EQ(home.Buildings[Home_Farm].Level, 21u);
    // 196610 is 3 * 65536 + 2, so the count for place 1 is the 3 in the upper 16 bits.
    EXPECT_EQ(home.Mine.BombingsOf(1), 3u);
    // 4294967295 is the largest 32-bit number and means that nothing is planted.
    EXPECT_EQ(home.Farm.Fields[1].Index, FarmFieldUnit::kNoSeed);
}

TEST(HomeDocument, HasDefaults) {
    const HomeState bare = read("<h/>");
    EXPECT_EQ(bare.Mine.Bits, HomeMine::kAllWait);
    EXPECT_EQ(bare.Cemetery.FireLevel, 1u);
    // Without a farm element there are no fields, while an empty farm element gives one. Five
    // field elements give kMostFields.
    EXPECT_TRUE(bare.Farm.Fields.empty());
    EXPECT_EQ(read("<h><farm/></h>").Farm.Fields.size(), 1u);
    EXPECT_EQ(
        read("<h><farm><field/><field/><field/><field/><field/></farm></h>").Farm.Fields.size(),
        HomeFarm::kMostFields);
    // Truth values are read without regard to case, though they are written as "True".
    EXPECT_FALSE(read(R"(<h BuildRank="FALSE"/>)").Queues.SecondOpen);
}

class HomeTest : public HeroStage {
protected:
    HomeTest() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        home = hero->get_Home();
        // High levels open the functions of each building, so that the requests below aren't
        // refused for that reason.
        for (auto& building : home->Buildings) building.Level = 30;
        // Records an event as "building:event=value+change". A negative change brings its own
        // minus sign, so 20 after 50 reads "20-30".
        events = home->HomeFuncChanged.subscribe([this](HomeMainFuncClassify building,
                                                        HomeFuncEvent event, int value, int change,
                                                        const XString&, ValueChangedEvent) {
            told += std::to_string(building) + ":" + std::to_string(event) + "=" +
                    std::to_string(value) + (change < 0 ? "" : "+") + std::to_string(change) + " ";
        });
    }

    /** Receives a value from the server. */
    std::string tell(HomeFuncEvent event, int value, int second = 0) {
        receive(PacketId::Home, NetPacket_4Int({event, value, 0, second}));
        // Hands out the text and empties it, so that each check sees only what its own packet
        // caused.
        return std::exchange(told, {});
    }

    std::shared_ptr<QVHomeSubject> home;
    std::string told;
    // Declared last and so destroyed first: the callback writes to told, which must outlive the
    // subscription.
    PYX::Subscription events;
};

TEST_F(HomeTest, ReportsChangesOfTheServer) {
    EXPECT_EQ(tell(Home_ForgeStones, 50), "4:19=50+50 ");
    // The packet carries the new total, and the change is worked out from the old one: 20 - 50 =
    // -30.
    EXPECT_EQ(tell(Home_ForgeStones, 20), "4:19=20-30 ");
    EXPECT_EQ(tell(Home_SkySoul, 9), "4:22=9+9 ");
    EXPECT_EQ(tell(Home_EarthSoul, -9) + tell(Home_LifeSoul, -9), "")
        << "amounts can't be negative";
    EXPECT_EQ(tell(Home_RaidsLeft, 3), "6:52=3+0 ");
    EXPECT_EQ(tell(Home_Hunt, 3), "") << "is only a request";
    // The packet names only the building, whose level goes up by one from the 30 of the fixture.
    receive(PacketId::RaiseBuilding, NetPacket_Int(Home_Farm));
    EXPECT_EQ(told, "1:0=31+0 ");
    EXPECT_EQ(home->GetForgeStoneAmount(), 20);
}

TEST_F(HomeTest, TheDailyTimerBeginsANewDay) {
    home->Kitchen.RaidsLeft = 0;
    home->Mine.Bits = 2;
    // Removing the timer is what starts the new day here. The raids are refilled, and the waiting
    // bits are added to the mine's bits, so the 2 set before survives.
    hero->get_TimePool()->DelTimer(TimePool_Daily);
    EXPECT_EQ(home->Kitchen.RaidsLeft, HomeKitchen::kRaids);
    EXPECT_EQ(home->Mine.Bits, HomeMine::kAllWait | 2);
    EXPECT_EQ(told, "6:1=0+0 ");
}

TEST_F(HomeTest, SendsOnlyRequestsOfOpenFunctions) {
    // Drops the requests sent while the hero was set up.
    asked();
    hero->ChgCurrency(Money_Paper, 1'000'000, ValueChanged_Silent);
    // Only field 0 exists, so planting in field 1 is refused and adds no second request.
    home->Farm.Fields = {{FarmFieldUnit::kNoSeed, FarmFieldUnit::kEmpty}};
    EXPECT_TRUE(home->Plant(0, 0));
    EXPECT_FALSE(home->Plant(1, 0)) << "that field is not open";
    EXPECT_EQ(asked(), "Farmland ");
    EXPECT_TRUE(home->Hunt(0));
    EXPECT_FALSE(home->UpgradeBuilding(Home_Farm)) << "the hero's level caps it";
    EXPECT_EQ(asked(), "Home ");
}

TEST_F(HomeTest, ASecondTapBuysNoSecondField) {
    // Delivers a new balance of 900 ingots, as the server does after a purchase.
    const auto pay = [this] {
        receive(PacketId::SynchSingleData, NetPacket_4Int({Money_Ingots, 900, 0, 0}));
    };
    pay();
    asked();
    home->Farm.Fields = {{FarmFieldUnit::kNoSeed, FarmFieldUnit::kEmpty}};
    EXPECT_TRUE(home->ExpandField());
    // The first request is still unanswered, so a second tap must not send another one.
    EXPECT_FALSE(home->ExpandField());
    pay();
    EXPECT_FALSE(home->ExpandField()) << "the answer may belong to another request";
    // The ping's packet ends the wait; a changed balance alone doesn't. Hence two requests are
    // sent in total.
    receive(PacketId::Ping, NetPacket_Ping());
    EXPECT_TRUE(home->ExpandField());
    EXPECT_EQ(asked(), "Farmland Farmland ");
}

} // namespace
