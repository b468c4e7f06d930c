/*
 * Sends the client packets that no correct server would send and expects it to keep running. The
 * packets are either random bytes behind a known ID, or real ones that recordedPackets() collects
 * from a correct server and changed() then damages. Both kinds go through dispatch(), which
 * repairs the header and hands them straight to the packet handlers without a network. The tests
 * bring the client into a certain place first, such as the login, the town, a dialog or a fight,
 * and mix the packets with frames, taps and the back key.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "framework/local_time.h"
#include "server/chance.h"
#include "tests/Classes/unit/hero_stage.h"
#include "tests/server/player.h"
#include "tests/support/seed.h"

#include <map>
#include <random>

using namespace Hollowmere;

namespace {

using Packet = std::vector<uint8_t>;

PacketId idOf(const Packet& packet) {
    return NetReadStream(packet.data(), uint32_t(packet.size())).header().id;
}

constexpr PacketId kFirst = PacketId::Subjects; // lower IDs are for the login

/** Sends requests of all features, valid or not. */
void askForEverything(Player& player, peers::World& world) {
    // Each request is sent with six bodies: nothing, a number, two numbers, a name, and the name
    // with 0 and with 1. 乙 is the neighbour that recordedPackets() lets enter, so requests about
    // another player find one.
    for (auto number = uint16_t(kFirst); number < Iocp::kPacketIdEnd; ++number) {
        const PacketId id{number};
        if (!world.findRequest(id) || id == PacketId::ComeBack || id == PacketId::LeaveGuild)
            continue;
        player.Ask(id, NetPacket_Null());
        player.Ask(id, NetPacket_Int(1));
        player.Ask(id, NetPacket_IntInt(0, 1));
        player.Ask(id, NetPacket_String("乙"));
        for (const int value : {0, 1}) player.Ask(id, NetPacket_IntString(value, "乙"));
    }
}

/** Records some packets of each kind from a correct server: those for a new account up to its first
 *  fight, and those for a hero with all features. */
std::vector<Packet> recordedPackets() {
    // A fixed clock keeps the recording independent of the day and hour at which the test runs.
    peers::Peers servers{
        {.ticks = false, .clock = [] { return PYX::LocalTime(19675, 600); }}}; // a Tuesday morning
    Player player(servers), neighbour(servers);
    std::vector<Packet> packets;
    // The capture copies the usual handler before the new one takes its place; calling
    // player.OnPacket inside would call this function again. The bytes are copied first, then
    // handled as before.
    player.OnPacket = [&packets, usual = player.OnPacket](auto* client, void* bytes, int length) {
        const auto* first = static_cast<uint8_t*>(bytes);
        packets.emplace_back(first, first + length);
        usual(client, bytes, length);
    };
    const auto order = [&](const char* words) {
        // The lock covers just this command and is released on return, so the next request can be
        // handled.
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow(words)) << words;
    };
    player.Ask(PacketId::VerifyVersion, NetPacket_IntIntString(20335, 20300, "chs"));
    player.Next();
    player.Account(PacketId::Login, "nobody", "secret");
    player.Next();
    player.Enter("甲");
    order("goods 碎萤石 3");
    order("companion 石敢当");
    order("tip Hunt");
    neighbour.Enter("乙");
    for (const int page : {0, 1}) player.Ask(PacketId::Buddies, NetPacket_Int(page));
    NetPacket_WalletSynchClient place;
    for (place.wallet = 0; place.wallet < 7; ++place.wallet) player.Ask(PacketId::Wallets, place);
    {
        const std::lock_guard lock(servers.world().mutex);
        // The bound is included: for n subjects the numbers 0 to n are asked for, n + 1 requests
        // in all.
        for (int i = 0; i <= int(servers.world().subjects.size()); ++i)
            player.Ask(PacketId::Subjects, NetPacket_Int(i));
    }
    player.Ask(PacketId::UnitsOfMap, NetPacket_Int(0));
    player.Ask(PacketId::Player, NetPacket_String("乙"));
    player.Ask(PacketId::PlayerBuddies, NetPacket_IntString(0, "乙"));
    player.Ask(PacketId::PlayerGoods, NetPacket_IntString(0, "乙"));
    player.Ask(PacketId::PlayerGoods, NetPacket_IntString(1, "乙"));
    player.Ask(PacketId::Fight, NetPacket_IntString(INT32_MIN + 1, "weidu.scene"));
    // The hero is raised after the requests above, so that the recording also holds the packets of
    // a new account. With the level and the money, more of the following requests can succeed.
    for (const char* words : {"level 60", "money 0 900000", "money 1 50000"}) order(words);
    askForEverything(player, servers.world());
    player.Ask(PacketId::AllDungeonProgress, NetPacket_Null());
    player.Ask(PacketId::Ping, NetPacket_Ping());
    // Ping is asked for last, and reading goes on until one comes back. A closed connection ends
    // the loop as well, or it would wait for an answer that cannot come.
    while (player.Next().id != PacketId::Ping && !player.closed) {
    }
    constexpr int kMostOfAKind = 4;
    std::map<PacketId, int> kinds;
    // Of each ID the first four packets stay and the fifth and later ones go. Otherwise frequent
    // kinds would crowd out the rare ones when a test picks at random. The counts are captured by
    // reference because the algorithm may copy the predicate.
    std::erase_if(packets,
                  [&](const Packet& packet) { return ++kinds[idOf(packet)] > kMostOfAKind; });
    return packets;
}

/** All openers without parameters. */
constexpr void (*kOpeners[])(CMainGameLayer&) = {
#define DIALOG(...)
#define OPENER(opener, ...) [](CMainGameLayer& display) { display.opener(); },
#define OPERATION(...)
#include "Classes/UI/Dialog/dialogs.inl"
#undef DIALOG
#undef OPENER
#undef OPERATION
    [](CMainGameLayer& display) { display.openEquipKitbagDialog(); },
    [](CMainGameLayer& display) { display.openRoleAttDialog(); },
    [](CMainGameLayer& display) { display.openTreasureShopKitbagDialog(); },
    [](CMainGameLayer& display) { display.openEliteDungeonDialog(); },
};

class HostileServer : public HeroStage {
protected:
    HostileServer() {
        // One seed feeds all three sources of chance: the choices of the tests, those of the
        // peers, and drand48 with its relatives. If one were left out, a failure could not be
        // repeated from its seed.
        const uint32_t seed = Seed();
        random.seed(seed);
        peers::chance().seed(seed);
        srand48(seed);
    }
    /** Loads a complete hero in the first town. */
    void enterTown() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        for (const uint32_t place : {0, 1}) {
            const auto buddy = QVBuddyUnit::make();
            buddy->Initialize(hero, buddyRecord(place));
            hero->Buddy_Add__(buddy, false);
        }
        NetPacket_EnterScene town;
        town.sceneFile = "dengshi.scene";
        town.x = 1010;
        town.y = 350;
        town.heroUnitId = 1;
        application.SwitchTo_GameMainScene(town, false);
        surface.frames(3);
    }
    // Takes a copy because the header is rewritten. The ID stays, while the length becomes the
    // real size, so a shortened or random packet reaches its handler instead of being judged by a
    // wrong length. The packet must hold at least a header, or the copy would write past its end.
    void dispatch(Packet packet) {
        const Iocp::NetHeader header{idOf(packet), uint16_t(packet.size())};
        memcpy(packet.data(), &header, sizeof header);
        // Names the packet in the message of any check that fails while it is handled.
        SCOPED_TRACE(NameOf(header.id));
        DispatchPacket(&client, packet.data(), int(packet.size()));
    }
    // Sends the first recorded packet of this kind. If there is none, the failure leaves this
    // method but not the test that called it.
    void repeat(const std::vector<Packet>& packets, PacketId id) {
        for (const Packet& packet : packets)
            if (idOf(packet) == id) return dispatch(packet);
        FAIL() << "nothing recorded of " << NameOf(id);
    }
    /** The packet with some changed bytes or numbers, or shortened. */
    Packet changed(Packet packet) {
        constexpr int32_t kNumbers[] = {0, 1, -1, 2, 5, 255, 32767, 65536, INT32_MAX, INT32_MIN};
        constexpr char kBytes[] = {0, 1, '0', '9', '-', '%', '<', '"', ';', '/', '\x7F', '\xFF'};
        // The packet must not be shorter than its header, since this unsigned difference would
        // wrap around.
        const size_t body = packet.size() - sizeof(Iocp::NetHeader);
        // Makes 0 to 3 changes, so some packets arrive just as the server sent them. An empty body
        // is skipped, because the remainder by 0 below is undefined.
        for (size_t times = random() % 4; times > 0 && body > 0; --times) {
            uint8_t* const place = packet.data() + sizeof(Iocp::NetHeader) + random() % body;
            const auto left = size_t(packet.data() + packet.size() - place);
            const int32_t number = kNumbers[random() % std::size(kNumbers)];
            // A number is written only where four bytes are left; two bytes before the end, a
            // single byte changes instead. The place need not be aligned, hence memcpy.
            if (random() % 2 && left >= sizeof number)
                memcpy(place, &number, sizeof number);
            else
                *place = uint8_t(kBytes[random() % std::size(kBytes)]);
        }
        // About one packet in 16 is cut. With a body of 10 bytes it loses 0 to 10, so the header
        // always remains, and the + 1 also keeps the divisor above 0 for an empty body.
        if (random() % 16 == 0) packet.resize(packet.size() - random() % (body + 1));
        return packet;
    }

    Iocp::Android::TcpClient client;
    std::mt19937 random;
};

// The bodies consist of small and extreme numbers, so that many are valid IDs.
TEST_F(HostileServer, InvalidPacketsDoNoHarmInTown) {
    constexpr uint8_t kLikely[] = {0, 1, 2, 3, 5, 17, 62, 0x7F, 0x80, 0x81, 0xFE, 0xFF};
    constexpr auto first = uint16_t(kFirst);
    enterTown();
    ASSERT_TRUE(hero->get_Scene());
    for (int i = 0; i < 10000; ++i) {
        const PacketId id{uint16_t(first + random() % (Iocp::kPacketIdEnd - first))};
        if (id == PacketId::EnterScene) continue; // would leave the town
        // Packets have 4 to 63 bytes. The random filling also covers the header, so the ID is
        // written afterwards and dispatch() corrects the length.
        Packet packet(4 + random() % 60);
        for (uint8_t& byte : packet) byte = kLikely[random() % std::size(kLikely)];
        memcpy(packet.data(), &id, sizeof id);
        dispatch(std::move(packet));
        // One frame for 500 packets lets many of them pile up before the client draws and acts on
        // them.
        if (i % 500 == 0) surface.frames(1);
    }
    EXPECT_EQ(application.get_LeadPlayer(), hero);
}

TEST_F(HostileServer, InvalidPacketsDoNoHarmDuringLoginAndFights) {
    const std::vector<Packet> packets = recordedPackets();
    // There are seven places and 14 rounds, so each place is visited twice. The lambdas run later,
    // inside the loop, after the client has returned to the login.
    const std::function<void()> places[] = {
        [] {}, // the login
        [&] { application.SwitchTo_RoleCreationScene(); },
        [&] { repeat(packets, PacketId::LoadHero); },
        [&] { enterTown(); },
        [&] {
            enterTown();
            // Opens a random dialog of the town, so that packets also meet a screen showing the
            // data they change.
            kOpeners[random() % std::size(kOpeners)](*application.get_MainGameLayer());
        },
        [&] {
            enterTown();
            application.get_MainGameLayer()->openOrCloseDungeon(true, "scene/weidu.scene");
        },
        [&] {
            enterTown();
            repeat(packets, PacketId::BattleAward);
            repeat(packets, PacketId::BattleSimulate);
        },
    };
    for (int round = 0; round < 14; ++round) {
        application.SwitchTo_LoginScene(false);
        surface.frames(2);
        places[size_t(round) % std::size(places)]();
        surface.frames(int(random() % 5));
        for (int i = 0; i < 60; ++i) {
            dispatch(changed(packets[random() % packets.size()]));
            // Frames come at irregular intervals, so several packets may be handled between two of
            // them or an animation may be half done.
            if (random() % 4 == 0) surface.frames(1 + int(random() % 3));
            if (random() % 8 == 0) surface.tap(float(random() % 640), float(random() % 360));
            // The back key is not pressed on the login screen, where it ends the program.
            if (random() % 32 == 0 && application.get_MainGameScene()) surface.back();
        }
        // Ten more frames let delayed effects of the last packets happen before the check.
        surface.frames(10);
        ASSERT_FALSE(loop().ended()) << round;
    }
}

TEST_F(HostileServer, ARequestForANewRoleLeavesTheTown) {
    enterTown();
    receive(PacketId::CreateHero, NetPacket_Null());
    surface.frames(2);
    EXPECT_FALSE(application.get_MainGameScene());
    // This packet arrives when the town is already gone. No check follows, since the test is about
    // getting through it and the two frames.
    receive(PacketId::TreasureTime, NetPacket_Null());
    surface.frames(2);
}

TEST_F(HostileServer, AnUnknownHeroReturnsToTheLogin) {
    NetPacket_LoadHero packet;
    // No hero exists for this number. The client has to drop the hero and the town, if it had
    // them, and explain it with a question, both before and after entering a town.
    packet.profession = 77;
    packet.sex = 1;
    for (const bool inTown : {false, true}) {
        if (inTown) enterTown();
        receive(PacketId::LoadHero, packet);
        surface.frames(5);
        EXPECT_FALSE(application.get_LeadPlayer());
        EXPECT_FALSE(application.get_MainGameScene());
        EXPECT_THAT(answer(), testing::HasSubstr("无法读取角色数据"));
    }
}

} // namespace
