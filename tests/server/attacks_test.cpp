// Requests of modified clients.

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/session_records.h"
#include "server/features/dungeons.h"
#include "server/features/wallets.h"
#include "server/loopback.h"
#include "tests/server/on_server.h"
#include "tests/support/seed.h"
#include "tests/support/temporary_folder.h"

#include <algorithm>
#include <fcntl.h>
#include <random>
#include <sys/resource.h>

using namespace Hollowmere;
using namespace std::chrono_literals;

namespace {

struct Attacks : OnServer {
    /** All packets up to the answer to a ping. */
    static std::set<PacketId> settle(Player& player) {
        std::set<PacketId> ids;
        player.Ask(PacketId::Ping, NetPacket_Ping());
        for (PacketId id{}; id != PacketId::Ping && !player.closed; ids.insert(id))
            id = player.Next().id;
        return ids;
    }
};

TEST_F(Attacks, FightsNeedAReachableOpponent) {
    constexpr int32_t kPlaced = INT32_MIN;
    Player player(servers);
    player.Enter("甲");
    follow("money 1 1000");
    const struct {
        const char* order; // before it
        const char* scene;
        int32_t unit;
        bool fights;
    } steps[] = {
        {"value 20 100", "weidu.scene", 2, false}, // the first monster must be beaten first
        {"value 20 100", "weidu.scene", 5, false}, // the chest has guards
        {"value 20 100", "weidu.scene", 99, false},
        {"value 20 100", "yinghuopo.scene", 1, false}, // a mission opens it
        {"value 20 100", "weidu2.scene", 1, false},
        {"value 20 100", "samsara1.scene", 1, false},
        {"value 20 100", "../scene/weidu.scene", 1, false},
        {"value 20 100", "weidu.scene", 1, true},
        {"won weidu.scene 1", "WEIDU.scene", 2,
         false}, // another spelling must not have its own progress
        {"value 20 100", "weidu.scene", 2, true},
        {"won weidu.scene 2", "weidu.scene", 5, false},
        {"won weidu.scene 3", "weidu.scene", 5, false},
        {"won weidu.scene 4", "weidu.scene", 5, true},
        {"value 20 100", "weidu.scene", 5, false}, // empty
        {"clock 00:01", "weidu.scene", 5, false},  // on the next day, too
        {"value 20 100", "weidu2.scene", 1, true}, // open since
    };
    for (const auto& [words, scene, unit, fights] : steps) {
        follow(words);
        player.Ask(PacketId::BuyChallenge, NetPacket_IntString(5, scene)); // a chest is no battle
        player.Ask(PacketId::Fight, NetPacket_IntString(kPlaced + unit, scene));
        EXPECT_EQ(settle(player).count(PacketId::StopLoadingLayer), !fights) << scene << unit;
    }
}

TEST_F(Attacks, WalkingToABlockedPointIsRefused) {
    Player player(servers);
    player.Enter("甲");
    follow("place dengshi.scene 990 180");
    player.Expect<NetPacket_EnterScene>(PacketId::EnterScene);
    const auto walk = [&](int32_t x, int32_t y) {
        NetPacket_Client_MoveTo target;
        target.x = x;
        target.y = y;
        player.Ask(PacketId::WalkTo, target);
        return !settle(player).count(
            PacketId::TransmitTo); // otherwise the server moves the hero back
    };
    EXPECT_TRUE(walk(1100, 190));
    for (const auto& [x, y] :
         {std::pair{-10, 180}, {990, 900}, {INT32_MAX, INT32_MIN}, {4000, 180}})
        EXPECT_FALSE(walk(x, y)) << x << ' ' << y;
    const std::lock_guard lock(servers.world().mutex);
    EXPECT_EQ(servers.world().findHero("甲")->x, 1100);
}

TEST_F(Attacks, FunctionsAreRefusedUntilTheyOpen) {
    Player player(servers);
    player.Enter("甲");
    const auto isClosed = [&](PacketId id, const NetPacket& request) {
        player.Ask(id, request);
        return std::ranges::any_of(player.Settle(), [](const Player::Packet& packet) {
            return packet.id == PacketId::Error &&
                   Player::Read<NetPacket_IntString>(packet).text == "这里还没有开放";
        });
    };
    const NetPacket_Null nothing;
    const NetPacket_IntInt weapon(0, 1);
    const NetPacket_BuddyInherit inheritance;
    const struct {
        PacketId id;
        const NetPacket& request;
        std::vector<const char*> before;
        const char* opens;
    } functions[] = {
        {PacketId::RenewTreasures, nothing, {"level 19"}, "level 20"},
        {PacketId::InheritBuddy, inheritance, {"level 24"}, "level 25"},
        {PacketId::InheritBuddy,
         inheritance,
         {"level 24", "companion 阿灯", "companion 石敢当", "companion 纸童", "companion 收衣姑"},
         "companion 雾里青"},
        {PacketId::DigHole, weapon, {"level 30"}, "level 31"},
    };
    for (const auto& [id, request, before, opens] : functions) {
        for (const char* order : before) follow(order);
        EXPECT_TRUE(isClosed(id, request)) << "before " << opens;
        follow(opens);
        EXPECT_FALSE(isClosed(id, request)) << "after " << opens;
    }
}

TEST_F(Attacks, GiftsCanBeTakenOnce) {
    Player player(servers);
    player.Enter("甲");
    follow("level 12");
    follow("money 1 1000");
    const struct {
        PacketId gift;
        int32_t number;
        bool refused;
    } steps[] = {
        {PacketId::LoginAward, 0, false},     {PacketId::LoginAward, 0, true},
        {PacketId::LevelGift, 0, false},      {PacketId::LevelGift, 0, true},
        {PacketId::LevelGift, 1, true},       {PacketId::LevelGift, -1, true},
        {PacketId::TotalLoginGift, 0, false}, {PacketId::TotalLoginGift, 0, true},
        {PacketId::TotalLoginGift, 1, true},  {PacketId::TotalLoginGift, 64, true},
        {PacketId::VipGift, 0, true},         {PacketId::VipGift, 1, true},
        {PacketId::VipGift, -1, true},        {PacketId::ReturnCharge, -1, true},
        {PacketId::ReturnCharge, 0, false},   {PacketId::ReturnCharge, 2, true},
        {PacketId::ReturnCharge, 0, false}, // its answer may have been lost
    };
    const auto isRefusal = [](const Player::Packet& packet) {
        return packet.id == PacketId::Error && Player::Read<NetPacket_IntString>(packet).value < 0;
    };
    for (const auto& [gift, number, refused] : steps) {
        player.Ask(gift, NetPacket_Int(number));
        EXPECT_EQ(std::ranges::any_of(player.Settle(), isRefusal), refused)
            << NameOf(gift) << ' ' << number;
    }
    const auto cakesAfterCode = [&] {
        player.Ask(PacketId::RedeemCode, NetPacket_String("灯火长明"));
        settle(player);
        const std::lock_guard lock(servers.world().mutex);
        const auto& cake = *peers::record<ItemAttribute>("灯花糕");
        return servers.world().get<peers::Wallets>().count(*servers.world().findHero("甲"), cake);
    };
    const auto cakes = cakesAfterCode();
    EXPECT_GT(cakes, 0);
    EXPECT_EQ(cakesAfterCode(), cakes);
    const std::lock_guard lock(servers.world().mutex);
    // The first day brings 30 ingots, level 10 brings 50, and the bowl returns 150 for 100.
    EXPECT_EQ(servers.world().findHero("甲")->money(Money_Ingots), 1000 + 30 + 50 - 100 + 150);
}

TEST_F(Attacks, AClientThatReadsNothingDoesNotDelayOthers) {
    constexpr int kNotices = 400; // 12 MB, more than a socket holds
    Player idle(servers), neighbour(servers);
    idle.Enter("甲");
    neighbour.Enter("乙");
    const NetPacket_String text(XString(std::string(30000, 'a')));
    {
        const std::lock_guard lock(servers.world().mutex);
        for (int i = 0; i < kNotices; ++i) hero("甲").send(PacketId::Notice, text);
    }
    settle(neighbour);
    EXPECT_FALSE(neighbour.closed);
    // A server that waited for the idle client would disconnect it in the end, and lose notices.
    const auto received = idle.Settle();
    EXPECT_EQ(std::ranges::count(received, PacketId::Notice, &Player::Packet::id), kNotices);
}

TEST_F(Attacks, FrequentRequestsDelayOnlyTheirSender) {
    peers::Peers paced{{.pace = 20ms}};
    Player flooder(paced), neighbour(paced);
    flooder.Enter("甲");
    neighbour.Enter("乙");
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 400; ++i) flooder.Ask(PacketId::ArenaOpponents, NetPacket_Null());
    settle(neighbour);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 3s);
    settle(flooder);
    EXPECT_GT(std::chrono::steady_clock::now() - start, 3s)
        << "200 requests are above the burst limit";
    EXPECT_FALSE(flooder.closed);
}

TEST_F(Attacks, LongAndFrequentChatLinesAreRefused) {
    Player speaker(servers), listener(servers);
    speaker.Enter("甲");
    listener.Enter("乙");
    const auto heard = [&](int times, const NetPacket_Msg& line) {
        for (int i = 0; i < times; ++i) speaker.Ask(PacketId::Talk, line);
        settle(speaker);
        const auto packets = listener.Settle();
        return std::ranges::count(packets, PacketId::Talk, &Player::Packet::id);
    };
    NetPacket_Msg line;
    line.text = XString(std::string(20000, 'a'));
    EXPECT_EQ(heard(1, line), 0);
    std::swap(line.text, line.receiver);
    line.text = "在吗";
    EXPECT_EQ(heard(1, line), 0);
    line.receiver = "";
    EXPECT_EQ(heard(100, line), 20);
}

TEST(Loopback, AServerSurvivesALackOfDescriptors) {
    loopback::Server server([](loopback::Connection& client) {
        client.Send(client.Receive(1));
        client.Receive(1);
    });
    const auto makeClient = [] { return socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0); };
    const int sockets[] = {makeClient(), makeClient(), makeClient()};
    loopback::Connection early(sockets[0]), last(sockets[1]), late(sockets[2]);
    const auto join = [&](size_t client) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(server.port());
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        ASSERT_EQ(connect(sockets[client], reinterpret_cast<sockaddr*>(&address), sizeof address),
                  0);
    };
    const auto echo = [](loopback::Connection& client) {
        client.set_Patience(10);
        client.Send("x");
        return client.Receive(1);
    };
    join(0);
    EXPECT_EQ(echo(early), "x"); // the checkers open descriptors at their first use

    const int next = fcntl(sockets[0], F_DUPFD_CLOEXEC, 0);
    close(next);
    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    const rlimit full{rlim_t(next) + 1, usual.rlim_max}; // room for one more connection
    setrlimit(RLIMIT_NOFILE, &full);
    join(1);
    EXPECT_EQ(echo(last), "x");
    join(2);
    last.Shutdown();
    EXPECT_EQ(echo(late), "x") << "the server frees a descriptor only after it was refused one";
    setrlimit(RLIMIT_NOFILE, &usual);
}

TEST_F(Attacks, OnlyPublicFilesAreSent) {
    Player player(servers);
    for (const char* path : {"CMakeCache.txt", "/etc/hostname", "../test/CMakeCache.txt"}) {
        player.Ask(PacketId::DownloadFile, NetPacket_IntIntString(1, 0, path));
        EXPECT_EQ(player.Expect<NetPacket_DownloadFile>(PacketId::DownloadFile).totalSize, -1)
            << path;
    }
}

TEST_F(Attacks, RequestsBeforeTheLoginAreLimited) {
    Player player(servers);
    player.Ask(PacketId::WalkTo, NetPacket_Client_MoveTo());
    player.Ask(PacketId::MoreTips, NetPacket_Null());
    EXPECT_EQ(settle(player), std::set<PacketId>{PacketId::Ping});
    player.Enter("甲");

    // The limits count over all connections: for new accounts, wrong passwords and other requests.
    const auto countAnswers = [this](int wanted, const auto& ask) {
        int given = 0;
        for (int i = 0; i < wanted; ++i) {
            Player stranger(servers);
            given += ask(stranger, std::to_string(i)) && !stranger.closed;
        }
        return given;
    };
    const auto makeAccount = [](Player& stranger, const std::string& name) {
        stranger.Account(PacketId::CreateAccount, name.c_str(), "secret");
        return stranger.Result() == 3;
    };
    const auto guess = [](Player& stranger, const std::string& password) {
        stranger.Account(PacketId::Login, "1", password.c_str());
        return stranger.Expect<NetPacket_IntString>(PacketId::Error).text == "密码错误";
    };
    const auto tryNames = [](Player& stranger, const std::string& name) {
        stranger.Account(PacketId::Login, ("nobody" + name).c_str(), "secret");
        return stranger.Expect<NetPacket_IntString>(PacketId::Error).text == "账号不存在";
    };
    const auto ping = [](Player& stranger, const std::string&) {
        for (int i = 0; i < 50; ++i) stranger.Ask(PacketId::Ping, NetPacket_Ping());
        return stranger.Settle().size() == 50;
    };
    EXPECT_EQ(countAnswers(210, makeAccount), 199);
    EXPECT_LE(countAnswers(40, guess), 30);
    EXPECT_LT(countAnswers(70, tryNames), 60);
    EXPECT_LT(countAnswers(8, ping), 6);
    settle(player);
    EXPECT_FALSE(player.closed) << "the limit does not apply after the login";

    Player again(servers);
    again.Account(PacketId::Login, "甲", "secret");
    EXPECT_EQ(again.Result(), 2) << "other clients at this address used up the limit";
}

TEST_F(Attacks, NamesCannotDamageTheSavedWorld) {
    const TemporaryFolder folder;
    const std::string file = folder / "world.xml";
    const char* const names[] = {"<hero name=\"甲\">",
                                 "]]>&amp;&#0;",
                                 "%s%n",
                                 "a\nb\tc",
                                 "\x01\x02",
                                 "\xFF\xC0",
                                 " ",
                                 "甲'\"",
                                 "甲;乙;",
                                 "*",
                                 "客服阿灯",
                                 "Lantern",
                                 "lanTERN",
                                 "甲-]]{}"};
    std::vector<std::string> taken;
    {
        peers::Peers kept{{.worldFile = file}};
        for (const char* name : names) {
            Player player(kept);
            player.Account(PacketId::CreateAccount, name, "secret");
            player.Result();
            NetPacket_NewHero wish;
            wish.name = name;
            wish.profession = 1;
            wish.sex = 2;
            player.Ask(PacketId::CreateHero, wish);
            settle(player);
            const peers::Hero* hero = kept.world().findHero(std::string(name));
            if (hero && hero->name == name) taken.push_back(name);
        }
    }
    peers::Peers kept{{.worldFile = file}};
    EXPECT_TRUE(kept.worldOpen());
    for (const std::string& name : taken) EXPECT_TRUE(kept.world().findHero(name)) << name;
    EXPECT_THAT(taken, testing::ElementsAre("Lantern", "甲-]]{}"));
}

/** Creates requests of all kinds with random numbers and names, some of them valid. */
class Babble {
public:
    void operator()(Player& player, PacketId id) {
        switch (random() % 8) {
        case 0:
            return player.Ask(id, NetPacket_Int(number()));
        case 1:
            return player.Ask(id, NetPacket_IntInt(number(), number()));
        case 2:
            return player.Ask(id, NetPacket_IntString(number(), text()));
        case 3:
            return player.Ask(id, NetPacket_IntIntString(number(), number(), text()));
        case 4:
            return player.Ask(id, NetPacket_StringString(text(), text()));
        case 5:
            return player.Ask(id, NetPacket_Guid(guid()));
        case 6:
            return player.Ask(id, NetPacket_IntIntGuid(number(), number(), guid()));
        default:
            return player.Ask(id, NetPacket_4Int({number(), number(), number(), number()}));
        }
    }

    std::mt19937 random{Seed()};

private:
    int32_t number() {
        const auto small = int32_t(random() % 12);
        switch (random() % 16) {
        case 0:
            return -small;
        case 1:
            return INT32_MAX - small;
        case 2:
            return int32_t(random());
        case 3:
            return small << 16 | int32_t(random() % 12);
        case 4:
            return int32_t(random() % 2000); // a place
        case 5:
        case 6:
        case 7:
        case 8:
            return INT32_MIN + small; // the ID of a unit on a map
        default:
            return small;
        }
    }
    XString text() {
        constexpr const char* kTexts[] = {"",       "甲",      "weidu.scene",    "dengshi.scene",
                                          "%s%n%d", "0;1;2;3", "<a b=\"&\">]]>", "\xFF\xC0\x01"};
        if (random() % 2) return "weidu.scene";
        return random() % 16 ? XString(kTexts[random() % std::size(kTexts)])
                             : XString(std::string(random() % 3000, 'a'));
    }
    _GUID guid() {
        const auto& items = theAtt.List<ItemAttribute>().Records();
        return random() % 4 ? items[random() % items.size()]->Guid : _GUID();
    }
};

TEST_F(Attacks, RandomRequestsDoNoHarm) {
    // Payments would be accepted, because there is no real service; the others end the session.
    constexpr PacketId kLeftOut[] = {PacketId::Payment,       PacketId::Login,
                                     PacketId::BindAccount,   PacketId::ChangePassword,
                                     PacketId::CreateAccount, PacketId::CreateHero,
                                     PacketId::ComeBack};
    Player player(servers), neighbour(servers);
    player.Enter("甲");
    neighbour.Enter("乙");
    for (const char* words :
         {"level 35", "money 0 100000", "money 1 5000", "companion 石敢当", "goods 碎萤石 90",
          "goods 灯花糕 9", "goods 竹斗笠 2", "tip Hunt", "done 一件趁手的兵器"})
        follow(words);
    std::vector<PacketId> known;
    for (uint16_t number = 0; number < Iocp::kPacketIdEnd; ++number)
        if (const PacketId id{number}; servers.world().findRequest(id) &&
                                       std::ranges::find(kLeftOut, id) == std::end(kLeftOut))
            known.push_back(id);
    Babble babble;
    for (int i = 0; i < 20000; ++i) {
        babble(player, known[babble.random() % known.size()]);
        if (i % 50 == 0) settle(player);
        ASSERT_FALSE(player.closed) << i;
    }
    settle(neighbour);
    EXPECT_FALSE(neighbour.closed);
    const std::lock_guard lock(servers.world().mutex);
    const peers::Hero& hero = *servers.world().findHero("甲");
    EXPECT_LE(hero.money(Money_Ingots), 5000 * 3);
    for (int kind = 0; kind < Money_Count; ++kind) EXPECT_GE(hero.money(MoneyClassify(kind)), 0);
}

} // namespace
