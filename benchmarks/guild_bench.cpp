/*
 * Measures frames in which a guild's member list or the list of guilds is scrolled, inside a
 * running game. Each benchmark opens a page, feeds the guild made-up packets, tells the page, and
 * hands its list to RunningGame::scroll. The long list is compared with one of only as many rows
 * as are seen, so a gap between the two shows the cost of rows out of view.
 */
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/guild/guild_info_layer.h"
#include "Classes/UI/Dialog/guild/guild_list_layer.h"
#include "benchmarks/running_game.h"

using namespace Hollowmere;

namespace {

/** Creates a page of the guild's dialog and finds its list. */
template <class Page>
Page* show(int listTag, CommonPageScroll*& list) {
    auto* page = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<Page>(
        Page::kNeeds.source().c_str(), pane::Loop::shared().runningScreen());
    page->setVisible(true);
    list = NodeUtil::getDeepChildByTag<CommonPageScroll>(page, listTag);
    return page;
}

void scrollMembers(benchmark::State& state, int count) {
    RunningGame game;
    game.takeHero();
    const auto& guild = game.hero->get_Guild();
    guild->UpdateGuildInfo({});
    CommonPageScroll* list;
    auto* page = show<GuildInfoLayer>(26102, list);
    for (int i = 0; i < count; ++i) {
        NetPacket_SynchGuildMemberList one;
        GuildMemberNetDefine& member = one.members.emplace_back();
        member.name = std::to_string(i).c_str();
        // The low bits go from 1 to 4 in turn and bit 4 is set in each: member 5 gets 2 | 16 = 18.
        member.profession = uint8_t(1 + i % 4) | 1 << 4;
        guild->UpdateMemberList(one);
    }
    guild->UpdateMemberList({});
    // The page is told only after the guild has been given all members.
    page->OnGuildChanged(Guild_MembersCame, 0, {});
    game.scroll(state, *list);
}
void ScrollMembers(benchmark::State& state) {
    scrollMembers(state, 100);
}
void ScrollMembersSeen(benchmark::State& state) {
    scrollMembers(state, 7);
}

void scrollGuilds(benchmark::State& state, uint32_t count) {
    RunningGame game;
    game.takeHero();
    const auto& guild = game.hero->get_Guild();
    CommonPageScroll* list;
    auto* page = show<GuildListLayer>(26202, list);
    NetPacket_SynchGuildList rows;
    rows.total = count;
    rows.guilds.resize(QVGuildSubject::kListPage);
    for (auto& row : rows.guilds) row.name = row.master = "灯会";
    // The start moves on by one packet's rows until it reaches count, and each packet is announced
    // with the index of its first row.
    for (; rows.start < count; rows.start += QVGuildSubject::kListPage) {
        guild->UpdateGuildList(rows);
        page->OnGuildChanged(Guild_ListCame, int(rows.start), {});
    }
    game.scroll(state, *list);
}
void ScrollGuilds(benchmark::State& state) {
    scrollGuilds(state, 500);
}
void ScrollGuildsSeen(benchmark::State& state) {
    scrollGuilds(state, 12);
}

const Row kMembers("Frame of 100 guild members that are scrolled", ScrollMembers,
                   "the 7 that are seen", ScrollMembersSeen);
const Row kGuilds("Frame of 500 guilds that are scrolled", ScrollGuilds, "the 12 that are seen",
                  ScrollGuildsSeen);

} // namespace
