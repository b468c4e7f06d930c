/*
 * Checks the subjects behind a hero's further features, such as the arena, the matches, the guild
 * and the tower. Documents are read and written through SerializeXml, packets arrive through
 * receive, and asked() returns the requests sent since its last call. Several features open at a
 * certain level, so those tests raise the hero's level and announce it before they look up the
 * subject.
 */
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/subject/arena_subject.h"
#include "Classes/subject/foods_subject.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/match_1v1_subject.h"
#include "Classes/subject/samsara_subject.h"
#include "engine/clock.h"
#include "framework/xml_document.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;

namespace {

/** A hero with all features that its level opens. */
class FeatureSubjects : public HeroStage {
protected:
    // The final asked() discards the requests made so far, so each test starts with an empty list.
    FeatureSubjects() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        asked();
    }

    // The result can be null when the hero lacks the feature, so the tests assert it before use.
    template <class Subject>
    std::shared_ptr<Subject> find(const char* name) {
        return hero->QuerySubject<Subject>(name);
    }
};

// Writes the subject under a root named s, the same name that the documents below use, and returns
// the text.
std::string written(QVSubject& subject) {
    pyx_singlebyte::XmlParse document;
    document.set_Name("s");
    subject.SerializeXml(document, 0);
    XString text;
    document.ToString(text);
    return text.c_str();
}

TEST_F(FeatureSubjects, WriteTheDocumentsThatTheyHaveRead) {
    // The value 4294967297 is 2^32 + 1 and would come back as 1 if a subject kept it in 32 bits.
    const struct {
        const char* name;
        const char* document;
    } cases[] = {
        {"Dinner", "<s MD='18' CT='3' CD='7' FC='2'/>"},
        {"Hellroad", "<s CH='8' CL='2' LNL='5'/>"},
        {"Foods", "<s><F>2;;;;;;;1;\n;;;;;;;;\n;;3;;;;;;\n;;;;;;;;\n</F></s>"},
        {"Society", "<s><S N='甲' A='1,3,25,1000,2'/></s>"},
        {"BuddyRank", "<s A='1'/>"},
        {"FriendBattle", "<s AB='4'>3@甲\n4@乙\n</s>"},
        {"YearnHometown", "<s EC='6'/>"},
        {"AccumulateExperience", "<s OC='1' GT='4294967297'/>"},
        {"Athletics", "<s CC='9' AC='1' CD='4294967297' ST='8' AR='95'/>"},
        {"Guild", "<s Apply='甲;乙;' Contribute='5' ConsumeCon='6' Bit='2'/>"},
        {"Match1V1", "<s CG='650' E='True' C='True' A='甲' AU='5;;;;'><R d='首战'/></s>"},
        {"GhostSoul", "<s CoolDown='9' Lucky='3' UseNum='2' HaveUse10='5' LVFC='7'/>"},
        {"Store", "<s StoreGoodsLCount='1' SGL_0_ID='7' SGL_0_LeftTime='4294967297'/>"},
        {"MonthlyCard", "<s Geted='1' CanGetNum='12'/>"},
    };
    for (const auto& [name, text] : cases) {
        SCOPED_TRACE(name);
        const auto subject = QVSubjectFactory::CreateSubject(name);
        const auto again = QVSubjectFactory::CreateSubject(name);
        ASSERT_TRUE(subject);
        pyx_singlebyte::XmlParse document, copy;
        ASSERT_TRUE(document.Parse(text));
        subject->SerializeXml(document, 1);
        // Writing, reading into a second subject and writing again must give the same text. A
        // value lost at the first reading would pass this comparison, which is why the attributes
        // are also compared with the original document.
        const std::string first = written(*subject);
        ASSERT_TRUE(copy.Parse(first.c_str()));
        again->SerializeXml(copy, 1);
        EXPECT_EQ(written(*again), first);
        // The subject must write every attribute that it has read.
        for (const auto& attribute : document.get_Attributes())
            EXPECT_EQ(copy.FindAttribValue(attribute.name), attribute.value) << attribute.name;
        EXPECT_EQ(copy.get_Children().size(), document.get_Children().size());
    }
}

TEST_F(FeatureSubjects, ShowSixOpponentsOfTheArena) {
    // Setting the level is not enough; the change is also announced, and only then is the arena
    // looked up.
    hero->set_Level(11);
    hero->OnLevelChanged(0, 11);
    const auto arena = find<QVAthleticsSubject>("Athletics");
    ASSERT_TRUE(arena);
    size_t expected = 0;
    // Six opponents fill the list, seven are rejected and leave the six in place, and two replace
    // them, so the other four places must be cleared.
    for (const size_t count : {6, 7, 2}) {
        NetPacket_AthleticsForward packet;
        packet.opponents.resize(count);
        for (auto& opponent : packet.opponents) opponent.name = "甲";
        receive(PacketId::ArenaOpponents, packet);
        const auto shown = std::count_if(arena->Opponents.begin(), arena->Opponents.end(),
                                         [](const auto& one) { return !one.Name.IsEmpty(); });
        if (count <= arena->Opponents.size()) expected = count; // a longer list is invalid
        EXPECT_EQ(size_t(shown), expected);
    }
    asked();
    // Opponents are numbered from 1 to 6, so 0 and 7 are refused. Nine used challenges still allow
    // another and ten do not.
    EXPECT_FALSE(arena->Challenge(0));
    EXPECT_FALSE(arena->Challenge(7));
    arena->Used = 9;
    EXPECT_TRUE(arena->Challenge(6));
    arena->Used = 10;
    EXPECT_FALSE(arena->Challenge(6));
    EXPECT_EQ(asked(), "ArenaChallenge ");
}

TEST_F(FeatureSubjects, RestAfterADefeatByTheServersClock) {
    hero->set_Level(11);
    hero->OnLevelChanged(0, 11);
    const auto arena = find<QVAthleticsSubject>("Athletics");
    ASSERT_TRUE(arena);
    constexpr int64_t kHour = 3600;
    const int64_t now = pane::Clock::seconds();
    const struct {
        int64_t told, end;
        bool isOver;
    } cases[] = {
        {now + 3 * kHour, now + 2 * kHour, true},
        {now - 3 * kHour, now - 2 * kHour, false},
        {0, now - kHour, true}, // this server doesn't tell its time
        {-1, now + kHour, false},
    };
    // The rows share one hero and their order matters: the 0 in the third must also cancel the
    // three hours by which the second put the server behind. The -1 becomes the largest unsigned
    // value and must not be taken for a time.
    for (const auto& [told, end, isOver] : cases) {
        WhenAllIsAnswered([] {});
        NetPacket_Ping answer;
        answer.value = uint64_t(told);
        receive(PacketId::Ping, answer);
        arena->CooldownEnd = uint64_t(end);
        EXPECT_EQ(arena->Challenge(6), isOver) << told - now;
    }
}

TEST_F(FeatureSubjects, FindTheChampion) {
    hero->set_Level(50);
    hero->OnLevelChanged(0, 50);
    const auto match = find<QVMatch1V1Subject>("Match1V1");
    ASSERT_TRUE(match);
    int begun = 0;
    const auto heard = match->MatchChanged.subscribe(
        [&begun](QVMatchSubject*, int event) { begun += event == QVMatchSubject::kStepChanged; });
    receive(PacketId::EnterMatch, NetPacket_Null());
    EXPECT_EQ(begun, 1);
    NetPacket_Match1V1Team teams;
    teams.step = 4;
    teams.stepFlag = -1;
    teams.stageResults = {0x0005, 1, 1, 1};
    // Each unit is named after its index, so the champion's name tells which entry was chosen.
    for (size_t i = 0; i < teams.units.size(); ++i) teams.units[i].name.Format("%d", int(i));
    receive(PacketId::MatchTeams, teams);
    const auto champion = std::dynamic_pointer_cast<QVMatchUnit1V1>(match->get_Champion());
    ASSERT_TRUE(champion);
    EXPECT_STREQ(champion->Name, "0");

    EXPECT_FALSE(match->AnteUp(7)) << "300 ingots must have been spent";
    // With the 300 ingots reported, 7 is still refused below for another reason, while 8 is
    // already outside the range 0 to 7.
    receive(PacketId::Match1V1_Gold, NetPacket_Int(300));
    EXPECT_FALSE(match->AnteUp(8)) << "eight are left";
    // A record with its default values is refused for backing; the one with match and flag set is
    // accepted.
    NetPacket_Match1V1Record watched; // of the previous round
    receive(PacketId::MatchRecord, watched);
    EXPECT_FALSE(match->AnteUpWatched(false));
    watched.match = 1;
    watched.flag = 3;
    receive(PacketId::MatchRecord, watched);
    EXPECT_TRUE(match->AnteUpWatched(true));
    receive(PacketId::BackInMatch, NetPacket_IntString(0x0100, "甲"));
    EXPECT_FALSE(match->AnteUp(7)) << "one backing in each knockout";
    // Earlier steps may have sent requests too, so only the last one is compared.
    EXPECT_TRUE(asked().ends_with("BackInMatch "));
}

TEST_F(FeatureSubjects, LoadTheListOfGuildsInPages) {
    const auto& guild = hero->get_Guild();
    std::string told;
    const auto listener =
        guild->GuildChanged.subscribe([&](GuildEvent event, int value, const XString& name) {
            told += std::to_string(event) + "=" + std::to_string(value) + name.c_str() + " ";
        });
    NetPacket_SynchGuildList page;
    // The page begins at 18 of 20 but brings six guilds. Just two fit, so guilds[1] lands at index
    // 19 and the other four are ignored.
    page.start = 18;
    page.total = 20;
    page.guilds.resize(6);
    page.guilds[1].name = "灯会";
    receive(PacketId::GuildList, page);
    EXPECT_EQ(guild->get_List().size(), 20u);
    EXPECT_STREQ(guild->get_List()[19].name, "灯会");
    // This page starts behind the last index and is reported with -1 in place of its start.
    page.start = 20;
    receive(PacketId::GuildList, page);
    EXPECT_EQ(std::exchange(told, {}), "18=18 18=-1 ");

    NetPacket_SynchGuildInfo info;
    info.name = "灯会";
    info.master = "甲";
    receive(PacketId::SynchGuildInfo, info);
    EXPECT_STREQ(hero->GetGuildName(), "灯会");
    EXPECT_FALSE(guild->DismissGuild());
    // The packet names the hero, so the hero's own membership ends and not just an entry in the
    // list.
    receive(PacketId::GuildMemberBeExpeled, NetPacket_String(hero->get_Name()));
    EXPECT_FALSE(guild->HasGuild());
    EXPECT_EQ(told, "4=0 0=0 ");
}

/** The server sends the documents again after a reconnection. */
TEST_F(FeatureSubjects, DropEntriesThatANewDocumentLacks) {
    // A failed ASSERT leaves only this lambda, not the test that calls it.
    const auto load = [](QVSubject& subject, const char* text) {
        pyx_singlebyte::XmlParse document;
        ASSERT_TRUE(document.Parse(text));
        subject.SerializeXml(document, 1);
    };
    const auto& society = hero->get_Society();
    load(*society, "<s><S N='甲' A='1,1'/><S N='乙' A='1,1'/></s>");
    // The second document names only 乙, so 甲 must disappear and the count falls to 1.
    load(*society, "<s><S N='乙' A='1,1'/></s>");
    EXPECT_EQ(society->GetFriendsCount(), 1);

    const auto& guild = hero->get_Guild();
    // Holds the result of the latest event, so Guild_Joined has to be the last one raised by the
    // loading.
    bool joined = false;
    const auto listener = guild->GuildChanged.subscribe(
        [&](GuildEvent event, int, const XString&) { joined = event == Guild_Joined; });
    load(*guild, "<s Name='灯会'/>");
    EXPECT_TRUE(joined);
    guild->MemberPositionChanged(hero->get_Name(), GuildPosition_Officer);
    EXPECT_EQ(tip(), "你被升职为【老鬼】") << "though the members are not known yet";
}

TEST_F(FeatureSubjects, MoveThroughTheTowerByCells) {
    QVSamsaraTower tower;
    // Each group of four hex digits is one column with two bits for each cell: 0x4000 >> 14 & 3
    // gives 1 for row 7 of column 0, and ffff gives 3 throughout column 1. Columns that the text
    // leaves out are written as 0000.
    tower.StateFromString("4000,ffff");
    EXPECT_EQ(tower.StateOf({0, 7}), 1);
    EXPECT_EQ(tower.StateOf({0, 6}), 0);
    EXPECT_EQ(tower.StateOf({1, 3}), 3);
    EXPECT_EQ(std::string(tower.StateToString()).substr(0, 15), "4000,ffff,0000,");
    // The answer is a set of bits, one for each direction, and here only the one to the right is
    // set.
    EXPECT_EQ(tower.GetMoveableDirection(0, 7), 1u << SamsaraGrid::kRight);
    EXPECT_TRUE(tower.WayToMonster({2, 6}).empty());
    // The monster at {4, 5} is three steps from {2, 6} and the one at {9, 6} is seven, so the
    // nearer is chosen. Down lowers the second coordinate.
    tower.SetState({9, 6}, SamsaraGrid::kMonster);
    tower.SetState({4, 5}, SamsaraGrid::kMonster);
    EXPECT_EQ(
        tower.WayToMonster({2, 6}),
        (std::vector<unsigned>{SamsaraGrid::kRight, SamsaraGrid::kRight, SamsaraGrid::kDown}));

    const auto tower2 = find<QVSamsaraSubject>("Samsara");
    EXPECT_FALSE(tower2->MoveStep(SamsaraGrid::kRight)) << "no document has arrived yet";
    pyx_singlebyte::XmlParse document;
    document.Parse("<s Pos='0; 7'>4000,ffff<Life><c xy='1' v='5;-1;7;'/></Life>"
                   "<MaxLife><c xy='1' v='9;9;9;'/></MaxLife></s>");
    tower2->SerializeXml(document, 1);
    EXPECT_TRUE(tower2->MoveStep(SamsaraGrid::kRight));
    // The second step is refused, so a single request is sent.
    EXPECT_FALSE(tower2->MoveStep(SamsaraGrid::kUp));
    EXPECT_EQ(asked(), "SamsaraStep ");
    int life = 0, most = 0;
    // The lives 5, -1 and 7 add up to 12, so the negative entry is left out; a plain sum would be
    // 11.
    EXPECT_TRUE(tower2->GetSpecPosNpcLifeAndMaxLife({1, 0}, life, most));
    EXPECT_EQ(life, 12);
}

} // namespace
