#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"
#include "benchmarks/row.h"
#include "benchmarks/running_game.h"
#include "engine/canvas.h"
#include "engine/texture.h"
#include "server/peers.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <map>
#include <string>
#include <thread>
#include <utility>
#include <vector>

// Delays that players notice on a phone.

using namespace Hollowmere;

namespace {

/** The processor time of this thread in seconds, which does not depend on other programs. */
double worked() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

/** A player with an advanced hero in a world of his own. */
class Town : public RunningGame {
public:
    Town() {
        GameApplication& game = *GameApplication::shared();
        game.set_ServerList({{"valley", "127.0.0.1", servers_.gamePort(), 4}});
        game.chooseServer("valley");
        game.connectToServer(nullptr);
        until([&] { return game.get_Connected(); });
        game.netSend(PacketId::CreateAccount,
                     NetPacket_4String({"account", "secret", "vy", "desk"}));
        run(kSettled); // the hero does not exist yet
        takeLongest();
        NetPacket_NewHero wish;
        wish.name = "无名";
        wish.profession = Profession_EarthFiend;
        wish.sex = Sexuality_Male;
        game.netSend(PacketId::CreateHero, wish);
        until([] { return mainScreen() != nullptr; });
        run(kSettled);
        order("level 60");
    }

    void order(const std::string& words) {
        {
            const std::lock_guard lock(servers_.world().mutex);
            servers_.world().follow(words);
        }
        run(kSettled);
    }
    void openFeature(Feature feature) {
        frame([feature] {
            if (CMainGameLayer* display = mainScreen()) display->openFeature(feature);
        });
        run(kSettled);
    }
    void closeAll() {
        if (CMainGameLayer* display = mainScreen()) display->closeAllUI(true);
        run(1);
    }
    /** Shows the fight for some time, then skips it. */
    void fight(const std::string& mapAndOpponents) {
        const auto running = [] {
            return dynamic_cast<FightScene*>(pane::Loop::shared().runningScreen());
        };
        order("fight battle-" + mapAndOpponents);
        until([&] { return running() != nullptr; });
        run(3 * kSettled);
        if (FightScene* fight = running()) fight->Skip();
        run(kSettled);
        if (FightScene* fight = running()) fight->Leave();
        run(kSettled);
    }
    void run(int frames) {
        while (frames-- > 0) frame();
        until([] {
            const auto [held, total] = pane::TextureStore::shared().report();
            return held == total && !LoadingLayer::isShown();
        });
    }
    /** Seconds of the longest frame since the last call, without those of loading screens. */
    double takeLongest() { return std::exchange(longest_, 0); }
    size_t mostTextures() const { return mostTextures_; } // bytes

private:
    static constexpr int kSettled = 20; // frames

    /** Runs a frame; `touch` is the player's action before it. */
    void frame(const std::function<void()>& touch = nullptr) {
        const double start = worked();
        if (touch) touch();
        screen.frames(1);
        if (!LoadingLayer::isShown()) longest_ = std::max(longest_, worked() - start);
        mostTextures_ = std::max(mostTextures_, pane::Texture::memoryOfAll());
        std::this_thread::sleep_for(std::chrono::milliseconds(1)); // time for servers and loaders
    }
    void until(const std::function<bool()>& done) {
        for (int frames = 0; !done() && frames < 10'000; ++frames) frame();
    }

    peers::Peers servers_;
    double longest_ = 0;
    size_t mostTextures_ = 0;
};

/** The longest frame of each part, in seconds. */
using Parts = std::map<std::string, double>;

struct Felt {
    Parts town, dialogs, journeys;
    double comingBack = INFINITY;                 // seconds
    double place = INFINITY, bareTown = INFINITY; // seconds of a frame that is drawn completely
    double textures = 0;                          // peak, in GB
};

/** Time from a lost GL context to the first complete picture. */
double comeBack(Town& town) {
    const double start = worked();
    pane::Canvas::shared().rebuild();
    pane::TextureStore::shared().reloadAll();
    town.screen.frames(1);
    return worked() - start;
}

/** Time to draw a frame. Without a graphics card, most of it is for filling pixels. */
double draw(Town& town) {
    using std::chrono::steady_clock;
    town.screen.drawnFrame();
    glFinish();
    const auto start = steady_clock::now();
    town.screen.drawnFrame();
    glFinish();
    return std::chrono::duration<double>(steady_clock::now() - start).count();
}

/** Keeps the smaller time, because other programs can only make a frame longer. */
void note(Parts& parts, const std::string& name, double seconds) {
    const auto [place, isNew] = parts.try_emplace(name, seconds);
    if (!isNew) place->second = std::min(place->second, seconds);
}

constexpr const char* kNames[] = {
#define FEATURE(name, ...) #name,
#include "Classes/rules/features.inl"
#undef FEATURE
};

/** Opens all dialogs, changes the map, and fights. */
void walk(Felt& felt) {
    Town town;
    note(felt.town, "town", town.takeLongest());
    for (size_t feature = 0; feature < std::size(kFeatures); ++feature) {
        town.openFeature(Feature(feature));
        town.closeAll();
        note(felt.dialogs, kNames[feature], town.takeLongest());
    }
    for (const std::string map : {"wugang", "taying", "dengshi"}) {
        town.order("place " + map + ".scene 420 420");
        note(felt.journeys, map, town.takeLongest());
    }
    for (const std::string fight :
         {"weidu.scene 坡上老狐 听雨井娘 提灯小鬼", "hujialin.scene 狐嫁新娘 骨笛老怪 千伞老妪"}) {
        town.fight(fight);
        note(felt.journeys, fight, town.takeLongest());
    }
    felt.bareTown = std::min(felt.bareTown, draw(town));
    town.openFeature(Feature::Settings);
    felt.place = std::min(felt.place, draw(town));
    felt.textures = std::max(felt.textures, double(town.mostTextures()) / 1e9);
    felt.comingBack = std::min(felt.comingBack, comeBack(town));
}

const Felt& felt() {
    constexpr int kWalks = 3;
    static const Felt once = [] {
        Felt all;
        for (int i = 0; i < kWalks; ++i) walk(all);
        return all;
    }();
    return once;
}

double longest(const Parts& parts) {
    double most = 0;
    for (const auto& [name, seconds] : parts) most = std::max(most, seconds);
    return most;
}

std::string slowestDialogs() {
    std::vector<std::pair<double, std::string>> all;
    for (const auto& [name, seconds] : felt().dialogs) all.emplace_back(seconds, name);
    std::sort(all.rbegin(), all.rend());
    std::string told;
    for (size_t i = 0; i < std::min<size_t>(3, all.size()); ++i)
        told += all[i].second + " " + std::to_string(std::lround(all[i].first * 1000)) + " ms ";
    return told;
}

double frame() {
    return 1 / 30.0;
}

const Row intoTown(
    "Longest frame on the way into a town", [] { return longest(felt().town); }, "a frame", frame);
const Row firstDialog(
    "Longest frame while dialogs open", [] { return longest(felt().dialogs); }, "half a frame",
    [] { return frame() / 2; }, slowestDialogs);
const Row travels(
    "Longest frame of travels and fights", [] { return longest(felt().journeys); }, "a frame",
    frame);
const Row back(
    "Come back to the game", [] { return felt().comingBack; }, "what nobody minds",
    [] { return 0.2; });
const Row textures(
    "Textures of the walk, a ms for each MB", [] { return felt().textures; }, "200 MB",
    [] { return 0.2; });
const Row place(
    "Pixels of a dialog that fills the screen", [] { return felt().place; }, "those of the town",
    [] { return felt().bareTown; });

} // namespace
