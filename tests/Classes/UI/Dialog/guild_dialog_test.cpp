/*
 * Tests three guild dialogs against answers that arrive in pieces, late or with values out of
 * range. The fixture's open builds a dialog from the layout that its class names, and receive then
 * delivers packets as the server would. The list test follows pages of guilds into rows, the card
 * test reuses one card for two members, and the wheel test lets frames pass until the prize is
 * reached. Sent requests are compared through asked(), which empties its record on reading.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Dialog/guild/guild_layer.h"
#include "Classes/UI/Dialog/guild/guild_list_layer.h"
#include "Classes/UI/Dialog/guild/guild_lottery_layer.h"
#include "Classes/UI/Dialog/guild/guild_member_edit.h"
#include "tests/Classes/UI/GameControls/things_stage.h"

using namespace Hollowmere;

namespace {

class GuildDialog : public ThingsStage {
protected:
    GuildDialog() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        asked();
    }

    template <class Dialog>
    Dialog* open() {
        // The class names its own layout in kNeeds. Two frames run after it is shown, so that what
        // opening triggers has happened before the test goes on.
        auto* dialog = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<Dialog>(
            Dialog::kNeeds.source().c_str(), stage);
        dialog->setVisible(true);
        surface.frames(2);
        return dialog;
    }
    // Names each guild after its place in the whole list, so that the rows built later tell which
    // places were filled.
    static NetPacket_SynchGuildList page(uint32_t start, uint32_t total, size_t rows) {
        NetPacket_SynchGuildList page;
        page.start = start;
        page.total = total;
        for (size_t i = 0; i < rows; ++i)
            page.guilds.emplace_back().name = std::to_string(start + i).c_str();
        return page;
    }
};

TEST_F(GuildDialog, CreatesRowsOnlyForReceivedGuilds) {
    auto* dialog = open<CGuildLayer>();
    auto* rows = NodeUtil::getDeepChildByTag<CommonPageScroll>(dialog, 26202);
    // Lists the guilds whose rows exist. A unit without a received guild is no GuildListUnit and
    // is skipped, so 500 units may yield just six names.
    const auto built = [&] {
        std::string places;
        for (unsigned i = 0; i < rows->getUnitCounts(); ++i)
            if (const auto* row = dynamic_cast<GuildListUnit*>(rows->getUnit(i)))
                places += std::string(row->guild().c_str()) + " ";
        return places;
    };
    const auto arrows = [&] {
        const auto shown = [&](int tag) {
            return NodeUtil::getDeepChildByTag(dialog, tag)->visible();
        };
        return std::string(shown(26203) ? "<" : "") + (shown(26204) ? ">" : "");
    };
    // Opening may send other requests first; only the last one matters here.
    EXPECT_TRUE(asked().ends_with("GuildList "));
    receive(PacketId::GuildList, page(0, 500, 6));
    EXPECT_EQ(rows->getUnitCounts(), 500u);
    EXPECT_EQ(built(), "0 1 2 3 4 5 ");
    EXPECT_EQ(arrows(), ">");
    // With six rows a page, 500 guilds fill 84 pages, so 83 is the last index. Turning to it twice
    // before the answer must ask just once.
    rows->setChoosedPageIndex(83, true, true);
    rows->setChoosedPageIndex(83, true, true);
    EXPECT_EQ(asked(), "GuildList ");
    // The last page starts at 83 * 6 = 498 and has only two rows.
    receive(PacketId::GuildList, page(498, 500, 2));
    EXPECT_EQ(built(), "0 1 2 3 4 5 498 499 ");
    EXPECT_EQ(arrows(), "<");
    // The guild list has shrunk to three while the player was on a later page. Rows past the new
    // total must go, and one page needs no arrows.
    receive(PacketId::GuildList, page(3, 3, 0));
    EXPECT_EQ(built(), "0 1 2 ");
    EXPECT_EQ(arrows(), "");
    receive(PacketId::GuildList, page(0, 4'000'000'000, 6));
    EXPECT_EQ(rows->getUnitCounts(), 6u) << "no rows for pages that have not arrived";
}

TEST_F(GuildDialog, AMembersCardActsOnWhomItShows) {
    NetPacket_SynchGuildInfo info;
    // Makes the hero the master of the guild, which is the position from which the card is used to
    // expel members.
    info.master = hero->get_Name();
    receive(PacketId::SynchGuildInfo, info);
    auto* card = open<GuildMemberEdit>();
    // The same card is filled twice. On the second round the question must name the second member,
    // not the one from the first.
    for (const char* name : {"小满", "听雨"}) {
        QVGuildMemberInfo member;
        member.name = name;
        // The position is stored above the lowest bit of the flags, hence the shift.
        member.flags = GuildPosition_Member << 1;
        card->initData(member);
        EXPECT_EQ(textOf(card, 200), name);
        NodeUtil::getDeepChildByTag<pane::MenuItem>(card, 213)->activate(); // expels him
        ASSERT_TRUE(question());
        EXPECT_THAT(textIn(question(), 9002), testing::HasSubstr(name));
        // Removes the question, so that the next round can't find the old one.
        question()->removeFromParent();
    }
}

TEST_F(GuildDialog, TheWheelStopsAtTheServersPrize) {
    auto* dialog = open<GuildLotteryLayer>();
    auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(dialog, 29009);
    const auto place = [&](int tag) {
        return NodeUtil::getDeepChildByTag(dialog, tag)->position();
    };
    button->setEnabled(false); // as while it waits for the answer
    // Prizes count from 0, so 8 would be the ninth. The wheel can't stop there, but the button
    // must still be released.
    receive(PacketId::GuildLottery, NetPacket_IntInt(8, 1));
    EXPECT_TRUE(button->enabled()) << "there is no ninth prize";
    button->setEnabled(false);
    // Number 5 is the sixth prize. After 60 frames the wheel is still turning and the button stays
    // locked; after 600 more, node 29012 must lie on node 29006.
    receive(PacketId::GuildLottery, NetPacket_IntInt(5, 1000));
    surface.frames(60);
    EXPECT_FALSE(button->enabled());
    surface.frames(600);
    EXPECT_TRUE(button->enabled());
    EXPECT_EQ(place(29012).x, place(29006).x);
    EXPECT_EQ(place(29012).y, place(29006).y);
}

} // namespace
