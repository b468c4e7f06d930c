#pragma once

#include "Classes/att/mission_attributes.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/samsara_grid.h"
#include "server/activity.h"
#include "server/game_session.h"
#include "tools/balance/atlas.h"

#include <functional>
#include <map>
#include <set>
#include <thread>

/** A connection whose client reads all data and sends nothing. */
class SilentClient {
public:
    SilentClient();
    ~SilentClient();
    loopback::Connection& server() { return server_; }

private:
    explicit SilentClient(std::array<int, 2> sockets);
    const int socket_;
    loopback::Connection server_;
    std::jthread reader_;
};

/** Plays a hero as a careful player does, by the requests that the game sends. */
class Player {
public:
    struct Growth {
        int times = 0, power = 0;
    };
    /** The state of the hero at the end of a day. */
    struct Day {
        int level = 0;
        int32_t power = 0, paper = 0, ingots = 0;
        int crystals = 0, prestige = 0;
        int quests = 0, dungeons = 0;           // in all
        std::set<std::string> missed;           // daily missions
        std::set<std::string> lost;             // quests whose fights were lost all day long
        std::map<std::string, int64_t> learned; // experience, by the request that brought it
        std::map<std::string, Growth> grown;    // by the request that made the hero stronger
    };

    Player(peers::World& world, const std::string& name, bool pays);

    void beginDay();
    /** Does everything that is possible now, except the events. */
    void visit();
    /** Takes one turn in the event that is running. */
    void joinEvent();
    Day endDay();

private:
    template <class Sent, class... Values>
    void ask(const Hollowmere::RequestOf<Sent>& request, const Values&... values) {
        const std::vector<uint8_t> packet = Hollowmere::PackRecord(request.id, Sent(values...));
        Hollowmere::NetReadStream stream(packet.data(), uint32_t(packet.size()));
        const int64_t before = experience();
        const int weaker = power();
        world_.findRequest(request.id)->answer(session_, stream);
        if (const int more = power() - weaker; more > 0) {
            Growth& growth = grown_[NameOf(request.id, Sent(values...))];
            ++growth.times;
            growth.power += more;
        }
        if (const int64_t learned = experience() - before)
            learned_[Hollowmere::NameOf(request.id)] += learned;
    }
    /** With the number of the operation, if a request has several. */
    template <class Sent>
    static std::string NameOf(Hollowmere::PacketId id, const Sent& sent) {
        const std::string name = Hollowmere::NameOf(id);
        if constexpr (std::is_same_v<Sent, Hollowmere::NetPacket_WalletUseGoods>)
            return name + "." + std::to_string(sent.operation);
        if constexpr (std::is_same_v<Sent, Hollowmere::NetPacket_IntInt>)
            if (id == Hollowmere::Request::Home.id) return name + "." + std::to_string(sent.first);
        return name;
    }
    /** Sends a request of the home. */
    void act(int what, int how = 0);
    void order(const std::string& name, const std::string& words);
    /** Repeats the action as long as the measured value changes. */
    void repeat(const std::function<int64_t()>& measure, const std::function<void()>& act,
                int most = 30);

    int32_t today(peers::Activity activity);
    /** The total since level 1. */
    int64_t experience() const;
    const Spot* findPerson(const _GUID& person);
    bool goTo(const _GUID& person);
    void standBeside(const Spot& spot);
    void collectGifts();
    void takeDailyAwards();
    void useGoods();
    void wearBetter();
    void doQuests();
    void work(const Hollowmere::MissionAttribute& quest);
    bool hunt(const _GUID& monster, const Hollowmere::MissionAttribute& quest);
    void buy(const _GUID& item, int32_t count);

    int power();
    bool fight(const Spot& spot);
    void explore();
    void train();

    /** Eats or buys stamina. Returns false if there is no more. */
    bool rest();
    void exchangeIngots();
    void equip();
    void hire();
    void build();
    void workAtHome();
    void farm();
    void cook();
    void teach();
    void learnSecrets();
    void compete();
    void fightInArena();

    /** The hero and its companions. */
    size_t units();
    int32_t count(const Hollowmere::ItemAttribute& item);
    /** Whether that much paper money is a small part of the hero's savings. */
    bool canSpare(int64_t paper) const;
    /** Uses, wears or sells an item of that bag. */
    void treat(size_t unit, Hollowmere::WalletClassify wallet,
               const Hollowmere::ItemAttribute& item, uint8_t operation);
    bool buyInHell(const Hollowmere::ItemAttribute& item);
    void feedElixirs();
    void wearMagic();

    void gatherLamps();
    bool climbTo(Hollowmere::SamsaraGrid::Direction direction);
    void climb();
    void fightWithGuild();
    void visitMarket();
    void visitStore();
    void makeGems(const Hollowmere::ItemAttribute& gem, int32_t number);
    void inlayGems();
    void improveGems(size_t unit, uint32_t slot);
    void drawSouls();
    void wearSouls();

    /** The hero's place in the samsara tower. */
    struct Tower {
        int floor = -1;
        Hollowmere::SamsaraGrid::Place place;
        std::vector<Spot> left; // monsters and chests that are still there
    };

    peers::World& world_;
    const bool pays_;
    SilentClient client_;
    peers::Courier courier_;
    peers::Script script_;
    peers::GameSession session_;
    peers::Hero& hero_;
    std::map<std::string, std::vector<Spot>> maps_;
    std::map<std::pair<std::string, uint32_t>, int32_t> lostWith_; // this power
    std::map<std::string, int64_t> learned_;
    std::map<std::string, Growth> grown_;
    Tower tower_;
    size_t hells_ = 0;      // won
    bool hasBlown_ = false; // at the sky lamps, today
    int quests_ = 0;
    std::set<std::string> lost_; // quests, today
};
