/*
 * Runs the real quest subject of a hero on the quests in the loaded tables. The tests follow
 * quests from acceptance to completion by packets and calls, load a saved log to check its order,
 * and ask the forge helpers whose equipment a quest wants. The last one checks the texts,
 * payability and targets that the purposes of the quests produce. Quests are looked up by name,
 * since their numbers belong to the data.
 */
#include "Classes/att/mission_purposes.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/wanted_piece.h"
#include "tests/Classes/subject/hero_with_subjects.h"

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

struct MissionsTest : HeroWithSubjects {
    // Gives null for an unknown name. The tests use the result unchecked, so the names must match
    // the tables exactly.
    static MissionAttribute* quest(const char* name) {
        for (const auto& record : theAtt.List<MissionAttribute>().Records())
            if (record->Name == name) return record.get();
        return nullptr;
    }
};

TEST_F(MissionsTest, QuestsAreAcceptedCountedAndCompletedOnce) {
    std::string events;
    const auto listening = missions().MissionChanged.subscribe(
        [&](QVMissionSubject*, MissionEvent event, unsigned id, int value) {
            // An event is recorded as "kind:quest:value", where kind 0 is an accepted quest, 1 one
            // given up and 2 a completed one.
            events += std::to_string(event) + ":" + std::to_string(id) + ":" +
                      std::to_string(value) + " ";
        });
    const uint32_t second = quest("出谷之前")->ID;
    EXPECT_FALSE(missions().AcceptMission(second)) << "it requires the first quest";
    receive(PacketId::AcceptMission, NetPacket_IntInt(1, 0));
    receive(PacketId::HandInMission, NetPacket_Int(1));
    EXPECT_EQ(events, "0:1:0 3:1:0 2:1:0 ");
    // When the server hands a completed quest out again, its completion is taken back until the
    // next hand-in.
    receive(PacketId::AcceptMission, NetPacket_IntInt(1, 0));
    EXPECT_FALSE(missions().IsCompleted(1)) << "the server refused it";
    receive(PacketId::HandInMission, NetPacket_Int(1));
    EXPECT_TRUE(missions().IsCompleted(1));
    // A number far beyond the stored quests must simply count as not completed.
    EXPECT_FALSE(missions().IsCompleted(1 << 30));

    events.clear();
    EXPECT_TRUE(missions().AcceptMission(second));
    EXPECT_FALSE(missions().CompleteMission(second, false)) << "the quest's task is not done yet";
    asked();
    missions().DeleteMission(second, true);
    // The call and the server's answer both concern the same removal, but it is announced once.
    receive(PacketId::GiveUpMission, NetPacket_Int(second));
    const std::string id = std::to_string(second);
    EXPECT_EQ(events, "0:" + id + ":0 1:" + id + ":0 ");
    EXPECT_EQ(asked(), "GiveUpMission ");

    // Amounts above the limit are ignored.
    hero->ChgCurrency(Money_Paper, HeroValues::kMostMoney, ValueChanged_Silent);
    receive(PacketId::AcceptMission, NetPacket_IntInt(second, 1));
    // The hero already has the most money possible, and the quest stays in the log after this
    // hand-in.
    receive(PacketId::HandInMission, NetPacket_Int(second));
    EXPECT_TRUE(missions().LookforMission(second));
}

TEST_F(MissionsTest, TheMostUrgentQuestIsFirst) {
    const MissionAttribute& errand = *quest("修修老屋");
    const MissionAttribute& hunt = *quest("苇渡水声");
    // Of the five entries the unknown 999999 is dropped, which leaves four. R is the progress. The
    // element's own text holds the completed quests and is written back unchanged.
    const std::string text = "<Mission>AgAAAA==<M ID='" + std::to_string(errand.ID) + "'/><M ID='" +
                             std::to_string(hunt.ID) +
                             "'/><M ID='999999'/><M ID='2' R='1'/><M ID='" +
                             std::to_string(quest("出谷之前")->ID) + "' R='1'/></Mission>";
    load(missions(), text);
    std::vector<std::string> names;
    for (const auto& mission : missions().get_Missions())
        names.push_back(mission->Attribute->Name.c_str());
    // The first quest is the last in the text, but with progress 1 it can already be handed in.
    EXPECT_THAT(names, ElementsAre("出谷之前", "一件趁手的兵器", "苇渡水声", "修修老屋"));
    EXPECT_TRUE(missions().IsCompleted(1));

    pyx_singlebyte::XmlNode written;
    missions().SerializeXml(written, 0);
    EXPECT_STREQ(written.get_Text(), "AgAAAA==");
    EXPECT_EQ(written.get_Children().size(), 4u);
}

TEST_F(MissionsTest, TheForgeServesTheQuestThatThePlayerFollows) {
    const auto companion = hire(0);
    const uint32_t face = quest("鬼仆的脸面")->ID;
    load(missions(), "<Mission><M ID='" + std::to_string(quest("老锤的欠条")->ID) + "'/><M ID='" +
                         std::to_string(face) + "'/></Mission>");
    // Both quests want a piece of equipment. With none followed, the one for the hero is served;
    // following the other turns the choice to the companion.
    EXPECT_EQ(FindWantedPiece().wearer, hero);
    missions().Followed = face;
    EXPECT_EQ(FindWantedPiece().wearer, companion);
    EXPECT_FALSE(FindPieceToWear().wearer) << "nothing in the backpack helps";
}

TEST_F(MissionsTest, QuestsDescribeTheNextStep) {
    // Each row sets a progress and expects the text and whether the quest can be handed in. With 2
    // of 10 wicks the text ends in (2/10) and nothing is payable. The house quest shows (1/2)
    // despite a progress of 9, because the home supplies its count.
    const struct {
        const char* quest;
        int progress;
        const char* text;
        bool payable;
    } cases[] = {
        {"新来的守灯人", 0, "拜访 阿灯", true},
        {"一件趁手的兵器", 0, "把兵器强化到1级", false},
        {"出谷之前", 1, "击败 提灯小鬼", true},
        {"栈桥十盏灯", 2, "获得 灯芯草(2/10)", false},
        {"多一个鬼仆", 1, "招募鬼仆", true},
        {"排排站", 0, "让鬼仆站到你身边", false},
        {"斗笠要戴正", 1, "戴上竹斗笠", true},
        {"修修老屋", 9, "升级奈何厅(1/2)", false}, // updated by the home
        {"昨晚喊什么", 0, "拜访 守门人老苇", false},
    };
    for (const auto& [name, progress, text, payable] : cases) {
        const auto mission = QVMission::make(quest(name)->ID);
        // Stops here for an unknown quest, since the next line would use a null pointer.
        ASSERT_TRUE(mission) << name;
        mission->Progress = progress;
        EXPECT_STREQ(mission->Attribute->Purpose->GetDescription(mission.get(), &missions(), false),
                     text);
        EXPECT_EQ(missions().IsPayable(mission.get()), payable) << name;
    }
    // On an empty map there is no character to visit.
    const NavigateRefPopulace way = quest("出谷之前")->Purpose->GetNavigateRefs({});
    EXPECT_EQ(way.kind, NavigateRefPopulace::kMonster);
    EXPECT_EQ(way.Populace, way.Target);

    // Goods that nobody sells have to be won from a monster.
    const auto monster = [](const char* name) {
        // The names are compared as std::string, by their text and not by pointer. The found
        // record is used at once, so the monster must exist in the table.
        const auto& records = theAtt.List<PopulaceAttribute>().Records();
        return (*std::ranges::find(
                    records, name,
                    [](const auto& each) -> std::string { return each->Name.c_str(); }))
            ->Guid;
    };
    EXPECT_TRUE(quest("纸人不许看")->Purpose->IsTarget(monster("点睛纸人")));
    EXPECT_FALSE(quest("栈桥十盏灯")->Purpose->IsTarget(monster("提灯小鬼")));
}

} // namespace
