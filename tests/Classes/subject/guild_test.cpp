/*
 * Drives a guild held in memory through the checks it makes before it asks the server, and through
 * the updates that the server sends back. A request method returns whether it sent something; a
 * refusal may leave a tip for the player. The guild's lists change through the separate update
 * methods, so a request alone leaves members and applicants as they were. The other tests cover
 * order, duplicates and loading.
 */
#include "Classes/subject/guild.h"
#include "Classes/subject/guild_subject.h"
#include "framework/xml_document.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

class GuildTest : public HeroStage {
protected:
    GuildTest() {
        guild.Lev = 1;
        // Two rows, so that the guild's level 1 is a valid index into the table.
        theAtt.GuildLevels.assign(2, {});
        theAtt.GuildLevels[1].MaxMembers = 20;
        join("master", GuildPosition_Master, 500);
        join("officer", GuildPosition_Officer, 300);
        join("member", GuildPosition_Member, 100);
        // The master's name is kept apart from the position in the member's flags, so both are set
        // here.
        guild.Master = "master";
        NetPacket_SynchApplicant applicant;
        applicant.applicant.name = "guest";
        guild.ApplicantAdded(applicant);
    }

    void join(const char* name, GuildPosition position, uint32_t contribution) {
        GuildMemberNetDefine member;
        member.name = name;
        // The position is stored from bit 1 upwards; bit 0 stays clear.
        member.flags = uint8_t(position << 1);
        member.contribution = contribution;
        EXPECT_TRUE(guild.MemberJoinGuild(member));
    }
    std::vector<std::string> names() const {
        std::vector<std::string> names;
        for (const auto& member : guild.Members) names.emplace_back(member.name.c_str());
        return names;
    }

    QVGuild guild;
};

TEST_F(GuildTest, SendsOnlyAllowedRequests) {
    // The cases share one guild and run in order, and some change it for those that follow.
    // "guest" can still be denied after being accepted, because accepting only sends a request.
    // "OFFICER" gets as far as the check of the applicant, so names are compared without regard to
    // case.
    const struct {
        std::function<bool()> act;
        const char* refusal; // empty: silent refusal; null: allowed
        const char* request = "";
    } cases[] = {
        {[&] { return guild.AgreeApplicant("stranger", "guest"); }, ""},
        {[&] { return guild.AgreeApplicant("member", "guest"); }, "你的职位过低，不能执行此操作"},
        {[&] { return guild.AgreeApplicant("OFFICER", "nobody"); }, "该玩家并未申请加入鬼盟"},
        {[&] { return guild.AgreeApplicant("officer", "member"); }, "该玩家已经是鬼盟成员了"},
        {[&] { return guild.AgreeApplicant("officer", "guest"); }, nullptr,
         "AcceptGuildApplicant "},
        {[&] { return guild.DenyApplicant("master", "guest", false); }, nullptr,
         "DenyGuildApplicant "},
        {[&] { return guild.ExpelMember("officer", "master", false); }, "盟主不能被开除"},
        {[&] { return guild.ExpelMember("officer", "guest", false); }, "该玩家不是鬼盟成员"},
        {[&] { return guild.ExpelMember("officer", "member", false); }, nullptr,
         "ExpelGuildMember "},
        {[&] { return guild.Abdicate("officer", "member"); }, "只有盟主才能执行此操作"},
        {[&] { return guild.Abdicate("master", "member"); }, nullptr, "HandOverGuild "},
        {[&] { return guild.ChangePosition("officer", "member", GuildPosition_Officer); },
         "你的职位过低，不能执行此操作"},
        {[&] { return guild.ChangePosition("master", "member", GuildPosition_Master); }, ""},
        {[&] { return guild.ChangePosition("master", "member", GuildPosition_Officer); }, nullptr,
         "ChangeGuildPosition "},
        {[&] {
             // A second officer makes the promotion fail that was allowed in the case before. This
             // member stays in the guild, and the last case relies on that.
             join("second", GuildPosition_Officer, 0);
             return guild.ChangePosition("master", "member", GuildPosition_Officer);
         },
         "老鬼数量已达到最大"},
        {[&] { return guild.PublicAnnouncement("member", "hi", false); },
         "你的职位过低，不能执行此操作"},
        {[&] { return guild.PublicAnnouncement("master", "hi", false); }, nullptr,
         "GuildAnnouncement "},
        {[&] { return guild.ChangeApplyState("officer", true, false); }, nullptr,
         "RefuseGuildApplicants "},
        {[&] { return guild.Activity_CeremonyJoin("member"); }, nullptr, "JoinCeremony "},
        {[&] {
             // Marks the member as taking part, as the server's answer would, so that joining
             // again is refused.
             guild.Activity_CeremonyOnJoin("member");
             return guild.Activity_CeremonyJoin("member");
         },
         "正在唤魔阵中"},
        {[&] { return guild.Activity_CeremonyCallMonster("member"); }, "你的货币不足"},
        {[&] {
             // The guild now has four members: the three of the fixture and "second". A limit of 4
             // is therefore already reached. This case comes last because the lowered limit stays.
             theAtt.GuildLevels[1].MaxMembers = 4;
             return guild.AgreeApplicant("master", "guest");
         },
         "不能再加入更多的成员了"},
    };
    for (const auto& [act, refusal, request] : cases) {
        // Removes the tip of the previous case; otherwise a silent refusal would show the old
        // text.
        TipInfoLayer::closeTip();
        EXPECT_EQ(act(), refusal == nullptr);
        EXPECT_EQ(tip(), refusal ? refusal : "");
        // Reading the requests also empties the record, so each case sees just its own.
        EXPECT_EQ(asked(), request);
    }
}

TEST_F(GuildTest, AMemberCanGiveOnceADay) {
    // Row 0 costs 500 and gives 10 contribution; row 1 takes 200 contribution instead of money.
    theAtt.GuildContributions = {{.Contribution = 10, .Prestige = 0, .Price = -500},
                                 {.Contribution = -200, .Prestige = 0, .Price = 0}};
    EXPECT_FALSE(guild.Activity_Contribution("member", 0));
    EXPECT_EQ(tip(), "每天只能捐献一次贡品") << "the hero has no guild";
    // Until the hero has this subject, a gift is refused with the tip for a second gift on the
    // same day.
    const auto feature = std::make_shared<QVGuildSubject>();
    feature->ChgContribution(400);
    hero->AddSubject(feature);
    hero->FinishLoad();
    EXPECT_FALSE(guild.Activity_Contribution("member", 0));
    EXPECT_EQ(tip(), "你的货币不足");
    hero->ChgCurrency(Money_Paper, 500, ValueChanged_Silent);
    // Brings the member to the maximum, where the gift is still sent but the tip says that only
    // the guild gains.
    guild.MemberContributionChange("member", 100000);
    EXPECT_TRUE(guild.Activity_Contribution("member", 0)) << "it still helps the guild";
    EXPECT_EQ(tip(), "你的贡献值已达到最大，将只增加鬼盟经验而不增加个人贡献值");
    // 199 is one short of the 200 that row 1 takes. The call after it names row 2, which doesn't
    // exist.
    guild.MemberContributionChange("member", 199);
    EXPECT_FALSE(guild.Activity_Contribution("member", 1));
    EXPECT_FALSE(guild.Activity_Contribution("member", 2));
    EXPECT_EQ(asked(), "GiveToGuild ");
    EXPECT_TRUE(guild.Activity_Lottery());
    // The lottery was granted after 400 and is refused after 399, so the second call sends no
    // request.
    feature->ChgContribution(399);
    EXPECT_FALSE(guild.Activity_Lottery());
    EXPECT_EQ(asked(), "GuildLottery ");
}

TEST_F(GuildTest, KeepsTheMembersSorted) {
    // The member now ties with the officer at 300. Equal contributions are ordered by name, and
    // the higher position doesn't count.
    guild.MemberContributionChange("member", 300);
    EXPECT_THAT(names(), ElementsAre("master", "member", "officer"));
    guild.MemberOnlineChanged("officer", true);
    guild.AskMemberList();
    // A second request is held back while the answer to the first is incomplete.
    guild.AskMemberList();
    EXPECT_EQ(asked(), "GuildMembers ") << "its pages are still to come";
    NetPacket_SynchGuildMemberList page;
    for (const char* name : {"b", "a"}) page.members.emplace_back().name = name;
    EXPECT_FALSE(guild.UpdateMemberList(page));
    // An empty page ends the list. Only then does the update report true, and the received names
    // have replaced the old members.
    page.members = {};
    EXPECT_TRUE(guild.UpdateMemberList(page));
    EXPECT_THAT(names(), ElementsAre("a", "b"));
    EXPECT_EQ(guild.Count, 2u);
    guild.MemberPositionChanged("b", GuildPosition_Master);
    EXPECT_TRUE(guild.IsGuildMaster("B"));
    // An empty name for the acting member matches nobody, so the request is refused.
    EXPECT_FALSE(guild.ExpelMember("", "c", true));
}

TEST_F(GuildTest, ListsEachPersonOnce) {
    NetPacket_SynchApplicantList applicants;
    // "Guest" is the applicant "guest" whom the fixture announced. The entry is updated in place,
    // so 1 + 2 names give 2 applicants, and the first now has level 7.
    applicants.applicants = {{.name = "Guest", .level = 7}, {.name = "other"}};
    guild.UpdateApplicnatList(applicants);
    ASSERT_EQ(guild.Applicants.size(), 2u) << "one applicant was announced before the list arrived";
    EXPECT_EQ(guild.Applicants[0].level, 7);
    NetPacket_SynchGuildMemberList members;
    members.members.emplace_back().name = "member";
    guild.UpdateMemberList(members);
    EXPECT_EQ(guild.Members.size(), 3u);
}

TEST_F(GuildTest, LoadsItsCeremony) {
    pyx_singlebyte::XmlParse document;
    // The ceremony text is split at semicolons, and empty pieces are free places. Of the seven
    // pieces six are kept: two free places, "member", "1", "2" and "3", which makes 4
    // participants.
    document.Parse("<guild Name='灯会' Lev='3' Flag='1' Ceremony=';;member;1;2;3;4'/>");
    guild.SerializeXml(document, 1);
    EXPECT_STREQ(guild.Ceremony[2], "member");
    EXPECT_TRUE(guild.RefusesApplicants);
    EXPECT_EQ(guild.Activity_CeremonyAlreadyMemberCount(), 4);
    guild.MemberLeave("member");
    // With "member" gone, places 0 to 2 are free and are filled from the lowest. The fourth call
    // finds none and gets -1.
    for (const int place : {0, 1, 2, -1}) EXPECT_EQ(guild.Activity_CeremonyOnJoin("x"), place);
    // Without a row for the guild's level the limit is 0, not a read past the table.
    theAtt.GuildLevels.clear();
    EXPECT_EQ(guild.GetMaxMemberCount(), 0u);
}

} // namespace
