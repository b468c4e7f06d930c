/*
 * Plays sessions against a server in the same process: each test builds the servers, connects one
 * or more clients and checks the packets that come back. Orders given directly to the world create
 * states that would take long to reach by playing. They run in the test's thread beside the
 * servers, so the world's mutex is held for them and for looking at heroes, and it is released
 * before a test waits for an answer.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/session_records.h"
#include "framework/whole_file.h"
#include "server/features/companions.h"
#include "server/features/walking.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"
#include "tests/support/temporary_folder.h"

using namespace Hollowmere;
using namespace std::chrono_literals;

namespace {

// Each test gets its own folder, so no test finds the world of another one. The path is built from
// the folder and must be declared after it. It matters only where a test passes it in the options.
struct Session : testing::Test {
    const DataFiles tables{"package/assets"};
    TemporaryFolder folder;
    const std::string worldFile = folder / "world.xml";

    // Locks the mutex itself, so a caller must not hold it already. TheWorldIsSaved holds it for
    // several orders and therefore calls the world directly.
    static void follow(peers::World& world, const char* order) {
        const std::lock_guard lock(world.mutex);
        EXPECT_TRUE(world.follow(order)) << order;
    }
};

// Follows a new player from the version check to the first scene: account, hero, then the pages of
// companions, goods and subjects, and at last the map with nobody else on it.
TEST_F(Session, ANewAccountEntersTheWorld) {
    peers::Peers servers;
    Player player(servers);
    player.Ask(PacketId::VerifyVersion, NetPacket_IntIntString(20335, 20300, "chs"));
    EXPECT_EQ(player.Expect<NetPacket_IntInt>(PacketId::VerifyVersion).second, 20300);
    player.Account(PacketId::CreateAccount, "account", "secret");
    EXPECT_EQ(player.Result(), 3);
    player.Expect<NetPacket_Null>(PacketId::CreateHero);

    NetPacket_NewHero wish;
    wish.name = "无名";
    wish.profession = 9;
    player.Ask(PacketId::CreateHero, wish);
    EXPECT_EQ(player.Result(), -1) << "there is no such hero record";
    // The refused wish has created nothing, so it can be corrected on the same connection.
    wish.profession = 2;
    wish.sex = 1;
    player.Ask(PacketId::CreateHero, wish);
    const auto hero = player.Expect<NetPacket_LoadHero>(PacketId::LoadHero);
    EXPECT_STREQ(hero.name, "无名");
    EXPECT_EQ(hero.profession, 2);
    EXPECT_EQ(hero.level, 1);
    EXPECT_EQ(hero.paperMoney, 1000);
    pyx_singlebyte::XmlParse document;
    ASSERT_TRUE(document.Parse(hero.document));
    EXPECT_GT(atoi(document.FindAttribValue("Stamina")), 0);
    EXPECT_TRUE(bool(_String2Guid(document.FindAttribValue("ANToken"))));

    // Each page names the next one, which the client then requests.
    player.Ask(PacketId::Buddies, NetPacket_Int(0));
    // An id of 0 ends the list of companions, and a new hero has none.
    EXPECT_EQ(player.Expect<NetPacket_SynchBuddy>(PacketId::Buddies).buddyId, 0u);
    NetPacket_WalletSynchClient place;
    std::map<int, size_t> goods;
    // One request brings the whole wallet: its pages follow each other until one has the bit 0x80
    // in wallet. The lower seven bits still name the wallet, so 0x81 ends wallet 1. Each answer
    // overwrites place, which is why unit and wallet are set again in each round.
    for (int wallet = 0; wallet < 7; ++wallet) {
        place.unit = 0;
        place.wallet = uint8_t(wallet);
        player.Ask(PacketId::Wallets, place);
        while (!((place = player.Expect<NetPacket_WalletSynchClient>(PacketId::Wallets)).wallet &
                 0x80))
            goods[wallet] += place.goods.size();
        EXPECT_EQ(place.wallet & 0x7F, wallet);
    }
    // An entry is created only by a page before the closing one. Empty wallets send just the
    // closing one and so don't appear here.
    EXPECT_EQ(goods, (std::map<int, size_t>{{0, 2}, {1, 2}}));
    // The hero is unit 0. Without a companion there is no unit 1, which the answer shows by the
    // unit 255.
    place.unit = 1;
    place.wallet = 0;
    player.Ask(PacketId::Wallets, place);
    EXPECT_EQ(player.Expect<NetPacket_WalletSynchClient>(PacketId::Wallets).unit, 255);
    std::string subjects;
    for (int page = 0;;) {
        player.Ask(PacketId::Subjects, NetPacket_Int(page));
        const auto subject = player.Expect<NetPacket_SynchSubject>(PacketId::Subjects);
        // A negative index ends the list. The check for failures ends the loop when the connection
        // is lost, because the empty record that Expect then returns need not have a negative
        // index.
        if (subject.pageIndex < 0 || testing::Test::HasFailure()) break;
        EXPECT_TRUE(document.Parse(subject.document)) << subject.name.c_str();
        subjects += subject.name.c_str() + std::string(" ");
        // The next request has the next index in its lower 16 bits and the number of pages above
        // them: after page 0 of 3 it is 1 | 3 << 16, which is 196609.
        page = (subject.pageIndex + 1) | subject.pageCount << 16;
    }
    EXPECT_THAT(subjects,
                testing::AllOf(testing::HasSubstr("Formation "), testing::HasSubstr("HeroState ")));
    player.Ask(PacketId::MoreTips, NetPacket_Null());
    EXPECT_STREQ(player.Expect<NetPacket_EnterScene>(PacketId::EnterScene).sceneFile,
                 "dengshi.scene");
    player.Ask(PacketId::UnitsOfMap, NetPacket_Int(0));
    // A negative value ends the list of units.
    EXPECT_LT(player.Expect<NetPacket_Int>(PacketId::UnitsOfMap).value, 0);
    player.Ask(PacketId::Ping, NetPacket_Ping());
    EXPECT_NE(player.Expect<NetPacket_Ping>(PacketId::Ping).value, 0u);
}

// Two heroes on the same map must learn of each other's arrival, walking, change of map and
// departure. The unit id from the first packet has to fit in all later ones.
TEST_F(Session, PlayersSeeEachOther) {
    peers::Peers servers;
    Player first(servers), second(servers);
    first.Enter("甲");
    second.Enter("乙");
    const auto arrived = first.Expect<NetPacket_LoadPlayer>(PacketId::LoadPlayer);
    EXPECT_STREQ(arrived.name, "乙");
    // Enter has chosen profession 1 and sex 2, which share one byte: 1 << 4 | 2 is 0x12.
    EXPECT_EQ(arrived.professionAndSex, 0x12);
    second.Ask(PacketId::UnitsOfMap, NetPacket_Int(0));
    // The one who was there first is told of the arrival, but the newcomer has to ask who is on
    // the map.
    const uint32_t firstUnit = second.Expect<NetPacket_LoadPlayer>(PacketId::LoadPlayer).unitId;
    EXPECT_LT(second.Expect<NetPacket_Int>(PacketId::UnitsOfMap).value, 0);

    NetPacket_Client_MoveTo target;
    target.x = 1010;
    target.y = 190;
    first.Ask(PacketId::WalkTo, target);
    const auto walk = second.Expect<NetPacket_Server_MoveTo>(PacketId::WalkTo);
    EXPECT_EQ(walk.unitId, firstUnit);
    EXPECT_EQ(walk.x, 1010);

    // The profile of the other player, with all requests of the client
    second.Ask(PacketId::Player, NetPacket_String("甲"));
    const auto profile = second.Expect<NetPacket_SynchPlayer>(PacketId::Player);
    EXPECT_EQ(profile.unitId, firstUnit);
    EXPECT_GT(profile.statistics.Get(BattleData_MaxLife).value, 0);
    second.Ask(PacketId::PlayerBuddies, NetPacket_IntString(0, "甲"));
    EXPECT_EQ(second.Expect<NetPacket_SynchBuddyOfPlayer>(PacketId::PlayerBuddies).buddyId, 0u);
    second.Ask(PacketId::PlayerGoods, NetPacket_IntString(0, "甲"));
    EXPECT_EQ(second.Expect<NetPacket_SynchPlayersItems>(PacketId::PlayerGoods).goods.size(), 2u);
    // Index 0 is the hero himself. He has no companion, so index 1 is answered with a negative
    // one.
    second.Ask(PacketId::PlayerGoods, NetPacket_IntString(1, "甲"));
    EXPECT_LT(second.Expect<NetPacket_SynchPlayersItems>(PacketId::PlayerGoods).unitIndex, 0);

    // Changes to another map, and leaves
    const auto order = [&](const char* text) {
        // Returns the world's answer instead of expecting success as follow does, because one of
        // the orders must be refused.
        const std::lock_guard lock(servers.world().mutex);
        return servers.world().follow(text);
    };
    EXPECT_FALSE(order("dance"));
    // The order moves both heroes one after the other. The second client sees the first hero
    // vanish, then enters the new map itself, and there the first client sees him arrive with the
    // same unit id as before.
    EXPECT_TRUE(order("place wugang.scene 300 270"));
    EXPECT_EQ(first.Expect<NetPacket_EnterScene>(PacketId::EnterScene).x, 300);
    EXPECT_EQ(uint32_t(second.Expect<NetPacket_Int>(PacketId::DeleteUnit).value), firstUnit);
    second.Expect<NetPacket_EnterScene>(PacketId::EnterScene);
    EXPECT_EQ(first.Expect<NetPacket_LoadPlayer>(PacketId::LoadPlayer).unitId, arrived.unitId);
    second.Close();
    EXPECT_EQ(uint32_t(first.Expect<NetPacket_Int>(PacketId::DeleteUnit).value), arrived.unitId);

    // The end of an event moves a disconnected hero, which is not sent to others.
    {
        const std::lock_guard lock(servers.world().mutex);
        peers::World& world = servers.world();
        world.get<peers::Walking>().move(*world.findHero("乙"), "wugang.scene", 300, 270);
    }
    // A packet caused by the move would arrive before the answer to this ping, so reading up to it
    // shows that none was sent.
    first.Ask(PacketId::Ping, NetPacket_Ping());
    for (PacketId id{}; id != PacketId::Ping && !first.closed;) {
        id = first.Next().id;
        EXPECT_NE(id, PacketId::LoadPlayer);
    }
}

// The two clients stand for the old and the new connection of one player. The Guid from LoadHero
// takes the place of the password, so a wrong one is refused, while the right one takes the hero
// over and the old connection is told so.
TEST_F(Session, APlayerCanReturnAfterALostConnection) {
    peers::Peers servers;
    Player before(servers), now(servers);
    const auto hero = before.Enter("甲");
    now.Ask(PacketId::ComeBack, NetPacket_StringString("甲", "0"));
    EXPECT_EQ(now.Result(), -16) << "the hero belongs to another account";
    now.Ask(PacketId::ComeBack, NetPacket_StringString("甲", _Guid2StringA(hero.guid)));
    EXPECT_EQ(now.Expect<NetPacket_LoadHero>(PacketId::LoadHero).guid, hero.guid);
    now.Ask(PacketId::MoreTips, NetPacket_Null());
    EXPECT_STREQ(now.Expect<NetPacket_EnterScene>(PacketId::EnterScene).sceneFile, "dengshi.scene");
    EXPECT_EQ(before.Result(), -16);
    // The second pass names the old password again, although it has been changed already.
    // Repeating the same change must succeed, because the client can't know whether its first
    // request has arrived.
    for (const char* time : {"first", "again, because the answer was lost"}) {
        now.Account(PacketId::ChangePassword, "secret", "other");
        EXPECT_EQ(now.Result(), 5) << time;
    }
    now.Ask(PacketId::ComeBack, NetPacket_StringString("甲", _Guid2StringA(hero.guid)));
    EXPECT_EQ(now.Expect<NetPacket_LoadHero>(PacketId::LoadHero).guid, hero.guid)
        << "he has changed his password himself";
    now.Account(PacketId::Login, "甲", "other");
    EXPECT_EQ(now.Result(), 2);
    // The same Guid worked for the other connection above, but it can't take the hero back from a
    // client that has logged in with the new password.
    before.Ask(PacketId::ComeBack, NetPacket_StringString("甲", _Guid2StringA(hero.guid)));
    EXPECT_EQ(before.Result(), -16) << "the hero is played on another device";
}

TEST_F(Session, CompanionsKeepTheirSlotsInFormations) {
    peers::Peers servers;
    Player player(servers);
    player.Enter("甲");
    {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow("companion 石敢当"));
    }
    player.Expect<NetPacket_SynchBuddy>(PacketId::Buddies);
    // Requests the subjects page by page until the formation is found, and turns it into one
    // letter for each slot, so that a whole formation can be compared at a glance.
    const auto slots = [&] {
        NetPacket_SynchSubject formation;
        for (int i = 0; formation.name != "Formation" && formation.pageIndex >= 0; ++i) {
            player.Ask(PacketId::Subjects, NetPacket_Int(i));
            formation = player.Expect<NetPacket_SynchSubject>(PacketId::Subjects);
        }
        pyx_singlebyte::XmlParse document;
        EXPECT_TRUE(document.Parse(formation.document));
        const std::string text = document.FindFirstNode("unit")->get_Text().c_str();
        std::string kinds; // h: the hero, -: nobody, c: a companion
        std::istringstream pieces(text);
        // An empty piece is the hero and "1" is a free slot, so "1;1;;1" becomes "--h-".
        for (std::string piece; std::getline(pieces, piece, ';');)
            kinds += piece.empty() ? 'h' : piece == "1" ? '-' : 'c';
        return kinds;
    };
    EXPECT_EQ(slots(), "----h-----");
    const uint32_t id = theAtt.List<FormationIntensifyAttribute>().Records()[0]->ID;
    const auto place = [&](int slot, int unit) {
        // The slot is in the lower 16 bits and the unit above them. Unit 0 is the hero and 1 the
        // first companion, so place(2, 1) sends 2 | 1 << 16, which is 65538.
        player.Ask(PacketId::JoinFormation, NetPacket_IntInt(int32_t(id), slot | unit << 16));
    };
    place(2, 1);
    EXPECT_EQ(player.Expect<NetPacket_IntInt>(PacketId::JoinFormation).second, 2 | 1 << 16);
    // The hero moves from slot 4 to 2, where the companion stands, so the companion gets slot 4.
    place(2, 0); // they change places
    player.Expect<NetPacket_IntInt>(PacketId::JoinFormation);
    EXPECT_EQ(slots(), "--h-c-----");
    place(9, 1); // invalid slot
    place(0, 2); // nobody
    player.Ask(PacketId::LeaveFormation, NetPacket_IntInt(int32_t(id), 2));
    player.Ask(PacketId::LeaveFormation, NetPacket_IntInt(int32_t(id), 4));
    // Expect takes the first answer of this kind. It names slot 4, so the request for slot 2 got
    // no answer: the hero can't leave his own formation.
    EXPECT_EQ(player.Expect<NetPacket_IntInt>(PacketId::LeaveFormation).second, 4);
    EXPECT_EQ(slots(), "--h-------");
}

// Runs through refused and accepted requests with one hero, and checks the number of companions
// and the money after each, so that a refusal which still costs something is noticed.
TEST_F(Session, HiringChecksPriceAndConditions) {
    peers::Peers servers;
    Player player(servers);
    player.Enter("甲");
    peers::World& world = servers.world();
    // Each row continues from the one before. The hero starts with 1000 and gets 99000 more;
    // hiring for 2800 leaves 97200. Dismissing returns nothing, and hiring the same one again
    // costs the full price, which leaves 94400.
    const struct {
        const char* order; // before it
        PacketId request;
        const char* buddy;
        size_t hired;
        int32_t money;
    } steps[] = {
        {"value 25 0", PacketId::HireBuddy, "纸童", 0, 1000},        // the rank is too low
        {"value 25 9", PacketId::HireBuddy, "纸童", 0, 1000},        // costs 2800
        {"money 0 99000", PacketId::HireBuddy, "灯市猫", 0, 100000}, // is not for hire
        {"value 25 9", PacketId::HireBuddy, "雾里青", 0, 100000},    // requires a quest
        {"value 25 9", PacketId::HireBuddy, "纸童", 1, 97200},
        {"value 25 9", PacketId::HireBuddy, "纸童", 1, 97200},   // already hired
        {"value 25 9", PacketId::FireBuddy, "石敢当", 1, 97200}, // isn't
        {"value 25 9", PacketId::FireBuddy, "纸童", 0, 97200},
        {"value 25 9", PacketId::HireBuddy, "纸童", 1, 94400}, // comes back
    };
    for (const auto& [order, request, buddy, hired, money] : steps) {
        follow(world, order);
        player.Ask(request, NetPacket_Guid(peers::record<BuddyAttribute>(buddy)->Guid));
        // Accepted and refused requests cause different packets. Settle waits for the answer to a
        // later ping instead, after which the request has been handled in either case.
        player.Settle();
        const std::lock_guard lock(world.mutex);
        const peers::Hero& hero = *world.findHero("甲");
        EXPECT_EQ(world.get<peers::Companions>().hired(hero).size(), hired) << buddy;
        EXPECT_EQ(hero.money(Money_Paper), money) << buddy;
    }
}

TEST_F(Session, OnlyBeatenMonstersCanBeSwept) {
    // The units are numbered upwards from here, while the order "won" counts from 1, so its 5
    // belongs to kFirst + 4.
    constexpr int32_t kFirst = INT32_MIN + 1; // the first unit on the map
    peers::Peers servers;
    Player player(servers);
    player.Enter("甲");
    peers::World& world = servers.world();
    // The stamina is the one after the sweep. A successful sweep costs 5, so 12 becomes 7 and then
    // 2, which is too little for another one. Each row needs an order, and "value 25 0" leaves the
    // stamina as it is.
    const struct {
        const char* order; // before it
        int32_t unit, stamina;
    } steps[] = {
        {"value 20 12", kFirst, 12},
        {"won weidu.scene 1", kFirst, 7},
        {"won weidu.scene 5", kFirst + 4, 7}, // a chest
        {"value 25 0", 1, 7},                 // nobody
        {"value 25 0", kFirst, 2},
        {"value 25 0", kFirst, 2}, // too tired
    };
    for (const auto& [order, unit, stamina] : steps) {
        follow(world, order);
        player.Ask(PacketId::Sweep, NetPacket_IntIntString(1, unit, "weidu.scene"));
        player.Settle();
        const std::lock_guard lock(world.mutex);
        EXPECT_EQ(world.findHero("甲")->value(peers::Value_Stamina), stamina) << order;
    }
}

// The first block fills a world and ends its servers; the second one starts new servers with the
// same file and looks for everything that the orders have added. The record of the hero is
// declared outside, because its Guid is needed for the return.
TEST_F(Session, TheWorldIsSaved) {
    NetPacket_LoadHero before;
    {
        peers::Peers servers{{.worldFile = worldFile}};
        Player player(servers);
        before = player.Enter("无名");
        // Declared last, the lock is released first at the end of the block, before the client and
        // the servers are destroyed.
        const std::lock_guard lock(servers.world().mutex);
        for (const char* order : {"level 12", "money 2 30", "value 27 5", "goods 碎萤石 120",
                                  "companion 石敢当", "tip Hunt"})
            EXPECT_TRUE(servers.world().follow(order)) << order;
    }
    // The password must not be readable in the file, and yet the login below has to accept it.
    EXPECT_THAT(PYX::WholeFile(worldFile), Not(testing::HasSubstr("secret")));
    {
        peers::Peers servers{{.worldFile = worldFile}};
        Player player(servers);
        // The Guid is still valid after the restart, so a client can return without a new login.
        player.Ask(PacketId::ComeBack, NetPacket_StringString("无名", _Guid2StringA(before.guid)));
        EXPECT_EQ(player.Expect<NetPacket_LoadHero>(PacketId::LoadHero).guid, before.guid);
        player.Account(PacketId::Login, "无名", "secret");
        EXPECT_EQ(player.Result(), 2);
        const auto hero = player.Expect<NetPacket_LoadHero>(PacketId::LoadHero);
        EXPECT_EQ(hero.level, 12);
        EXPECT_THAT(hero.document.c_str(), testing::HasSubstr("c2=\"30\""));
        EXPECT_THAT(hero.document.c_str(), testing::HasSubstr("SP=\"5\""));
        player.Ask(PacketId::Buddies, NetPacket_Int(0));
        EXPECT_EQ(player.Expect<NetPacket_SynchBuddy>(PacketId::Buddies).index, 1);
        NetPacket_WalletSynchClient gems;
        gems.wallet = Wallet_Gems;
        player.Ask(PacketId::Wallets, gems);
        gems = player.Expect<NetPacket_WalletSynchClient>(PacketId::Wallets);
        // The 120 stones come back as two stacks, of which only the sum is checked.
        ASSERT_EQ(gems.goods.size(), 2u);
        EXPECT_EQ(gems.goods[0].stack + gems.goods[1].stack, 120u);
        player.Expect<NetPacket_WalletSynchClient>(PacketId::Wallets);
        player.Ask(PacketId::MoreTips, NetPacket_Null());
        EXPECT_STREQ(player.Expect<NetPacket_Tipinfo>(PacketId::MoreTips).kind, "Hunt");
    }
    // An invalid file is not changed.
    folder.write("world.xml", "<world><hero");
    peers::Peers servers{{.worldFile = worldFile}};
    // The unfinished tag can't be parsed. The world then stays closed, rather than starting empty
    // and replacing the file.
    EXPECT_FALSE(servers.worldOpen());
}

// The speaker claims to be somebody else, but the listeners must see the name of his hero, which
// the server fills in.
TEST_F(Session, ChatReachesOtherPlayers) {
    peers::Peers servers;
    Player speaker(servers), listener(servers);
    speaker.Enter("无名");
    listener.Enter("阿灯");
    speaker.received.clear();
    NetPacket_Msg line;
    line.text = "在吗";
    line.sender = "somebody else";
    line.receiver = "阿灯";
    // ASSERT_TRUE returns from the function that contains it, so this lambda must not return a
    // value.
    const auto expectLine = [](Player& player, uint32_t type) {
        Player::Packet packet;
        do packet = player.Next();
        while (packet.id != PacketId::Talk && bool(packet.id));
        NetReadStream stream(packet.bytes.data(), uint32_t(packet.bytes.size()));
        NetPacket_Msg heard;
        ASSERT_TRUE(heard.ReadStream(stream));
        EXPECT_EQ(heard.chatType, type);
        EXPECT_STREQ(heard.sender, "无名");
    };
    line.chatType = 0xFF00; // a message to the world with a flag that only the server may set
    speaker.Ask(PacketId::Talk, line);
    // The flag in the upper byte is gone, and the lower byte, 0, still names the chat to the
    // world.
    expectLine(listener, 0);
    line.chatType = 1;
    speaker.Ask(PacketId::Talk, line);
    expectLine(listener, 1);
    // A message to one player also goes back to its sender.
    expectLine(speaker, 1);
    line.receiver = "nobody";
    speaker.Ask(PacketId::Talk, line);
    EXPECT_EQ(speaker.Result(), peers::Result_NotOnline);
}

// Sends all account requests over a single connection, so who is logged in at each step depends on
// the steps before it.
TEST_F(Session, Accounts) {
    peers::Peers servers;
    Player player(servers);
    struct Case {
        PacketId request;
        const char *first, *second;
        int result;
    };
    // The results are 2 for a login, 3 for a new account and 5 for a changed password or a bound
    // account, negative if refused. Blanks around names and passwords don't count, nor do capitals
    // in names. Changing the password of "mine" after a login as "quick-1" keeps the token valid;
    // changing it after a login by name ends it.
    const Case cases[] = {
        {PacketId::Login, "account", "secret", -2},         // the account does not exist yet
        {PacketId::ChangePassword, "secret", "other", -5},  // nobody logged in
        {PacketId::CreateAccount, " ", "secret", -3},       //
        {PacketId::CreateAccount, "account ", "secret", 3}, // phones add blanks
        {PacketId::CreateAccount, "account", "secret", 3},  // again: the answer may be lost
        {PacketId::CreateAccount, "account", "other", -3},  // taken
        {PacketId::Login, "Account", " secret", 2},         //
        {PacketId::Login, "account", "wrong", -2},          //
        {PacketId::ChangePassword, "wrong", "other", -5},   //
        {PacketId::ChangePassword, "secret", "other", 5},   //
        {PacketId::Login, "account", "secret", -2},         // the old password
        {PacketId::Login, "account", "other", 2},           //
        {PacketId::BindAccount, "mine", "secret", -5},      // not a quick account
        {PacketId::Login, "quick-1", "token", 2},           // made by its first login
        {PacketId::Login, "quick-1", "stolen", -2},         //
        {PacketId::BindAccount, "account", "secret", -5},   // taken
        {PacketId::BindAccount, "mine", "secret", 5},       //
        {PacketId::BindAccount, "mine", "secret", 5},       // again: the answer may be lost
        {PacketId::BindAccount, "mine", "wrong", -5},       //
        {PacketId::BindAccount, "second", "secret", -5},    // the hero has an account now
        {PacketId::Login, "quick-1", "token", 2},           // the same device still needs no name
        {PacketId::ChangePassword, "secret", "new", 5},     // of "mine", to which it leads
        {PacketId::Login, "quick-1", "token", 2},           //
        {PacketId::Login, "mine", "new", 2},                //
        {PacketId::ChangePassword, "new", "newer", 5},      // on another device
        {PacketId::Login, "quick-1", "token", -2},          //
        {PacketId::Login, "quick-2", "token", 2},           //
        {PacketId::BindAccount, "account", "wrong", -5},    //
        {PacketId::BindAccount, "account", "other", 5},     // registered before, without a hero
    };
    for (const Case& step : cases) {
        player.Account(step.request, step.first, step.second);
        EXPECT_EQ(player.Result(), step.result)
            << NameOf(step.request) << step.first << step.second;
        // None of these accounts has a hero, so each successful login or registration is followed
        // by the request to create one.
        if (step.result == 2 || step.result == 3)
            player.Expect<NetPacket_Null>(PacketId::CreateHero);
    }
}

// The script makes the server misbehave on purpose, so that a client can be tested with refusals,
// lost or late answers and a broken connection.
TEST_F(Session, Faults) {
    peers::Peers servers;
    // A line names a request and what happens to it. The two lines for Ping apply one after the
    // other: the first ping gets no answer and the second a late one. The empty line is skipped.
    ASSERT_TRUE(servers.script().Parse("Login refuse 维护中\n"
                                       "Ping silence\n"
                                       "Ping delay 30\n"
                                       "\n"
                                       "VerifyVersion cut 7\n"));
    // An unknown fault, an unknown request and a number instead of a name are refused. The rules
    // from above stay in force, as the following steps show.
    for (const char* wrong : {"VerifyVersion explode", "Nothing close", "6 close"})
        EXPECT_FALSE(servers.script().Parse(wrong)) << wrong;
    Player player(servers);
    player.Account(PacketId::Login, "quick-1", "token");
    EXPECT_STREQ(player.Expect<NetPacket_IntString>(PacketId::Error).text, "维护中");
    player.Ask(PacketId::Ping, NetPacket_Ping());
    // The time is taken after the ping that is left unanswered. If that one were answered after
    // all, Expect would return too early and the comparison below would fail.
    const auto start = std::chrono::steady_clock::now();
    player.Ask(PacketId::Ping, NetPacket_Ping());
    player.Expect<NetPacket_Ping>(PacketId::Ping);
    EXPECT_GE(std::chrono::steady_clock::now() - start, 30ms);
    player.Ask(PacketId::VerifyVersion, NetPacket_IntIntString());
    EXPECT_EQ(player.Next().id, PacketId());
    // Next returns an empty packet after its time limit too, so only closed shows that the
    // connection was really cut.
    EXPECT_TRUE(player.closed);
}

} // namespace
