/*
 * Plays scripts of player actions against the real client and servers in the same process, in
 * simulated time. play() reads the lines and step() looks each up in a table of actions, most of
 * which wait through waitUntil() for something on the screen or in the servers' world. Waiting
 * means calling pass(), which draws a frame, lets the servers' clock follow the client's and waits
 * for working threads, so that a script runs alike on fast and slow machines. The client exists
 * only between start() and end(), while the servers last as long as the journey. Their world is
 * shared with their threads and guarded by its mutex.
 */
#include "tests/journeys/journey.h"

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/server_connection/download_scene.h"
#include "Classes/application/game_application.h"
#include "Classes/netpkt/dispatch.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/update/update_records.h"
#include "engine/clock.h"
#include "engine/loop.h"
#include "engine/text_entry.h"
#include "engine/texture.h"
#include "framework/at_work.h"
#include "framework/local_time.h"
#include "framework/log.h"
#include "host/keys.h"
#include "server/chance.h"
#include "tests/journeys/memory.h"
#include "tests/journeys/spoken.h"
#include "tests/support/both_sides.h"
#include "tests/support/client_configuration.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <thread>
#include <utility>

namespace {

constexpr int64_t kFirstDay = 19675; // a Tuesday
// Minutes since midnight, so a journey begins at ten o'clock.
constexpr int kFirstMinute = 10 * 60;
// Seconds of the game in one frame; ten passes make a second, however long they really take.
constexpr double kFrame = 0.1;
// Limits how long tap() follows a control: 3 seconds of the game, so that one which never rests is
// tapped, too.
constexpr int kLongestFlight = 30; // frames
constexpr double kPause = 1;       // seconds between two quick taps

/** Writes a configuration file that names the servers of this journey. */
void writeConfiguration(const std::string& folder, const peers::Peers& servers) {
    // An output stream doesn't create missing folders; without this, nothing would be written.
    std::filesystem::create_directories(folder + "/config");
    std::ofstream(folder + "/config/qk_client.xml") << ClientConfiguration(
        "http://127.0.0.1:" + std::to_string(servers.httpPort()) + "/", servers.listPort());
}

/** Whether the program still unpacks data, looks for updates or reads tables. */
bool isPreparing() {
    // The cast gives null for any other screen and also if no screen runs.
    return dynamic_cast<Hollowmere::CDownloadScene*>(pane::Loop::shared().runningScreen());
}

/** Whether a message or a loading screen tells the player to wait. */
bool isHeld() {
    return Hollowmere::LoadingLayer::isShown() || Hollowmere::TipInfoLayer::Blocks();
}

bool hasAllPictures() {
    const auto [held, total] = pane::TextureStore::shared().report();
    return held == total;
}

} // namespace

// The servers don't tick by themselves and ask this object for the time, so their clock stands
// still until keepClocksTogether() moves it. The clock function captures `this`, so a journey must
// stay at its address.
Journey::Journey(Options options)
    : options_(std::move(options)), time_(PYX::LocalTime(kFirstDay, kFirstMinute)),
      peers_({.httpFolder = options_.served, .ticks = false, .clock = [this] {
                  return time_.load();
              }}) {
    if (options_.typed) patience_ = std::chrono::seconds(5); // interactive use
    // Journeys with the same seed get the same random numbers from the servers.
    peers::chance().seed(options_.seed);
    peers_.script().delays.Pass(0);
    // Needs the ports of the running servers, so it comes after their construction.
    writeConfiguration(options_.data, peers_);
}

Journey::~Journey() {
    end();
}

/** Only journeys about the first start unpack all data, as a phone does, because this takes as long
 *  as the rest of a journey. */
void Journey::start(bool first) {
    // Created before the marker is written, because it knows the path for downloads.
    device_ = std::make_unique<host::DesktopDevice>(options_.data, options_.package);
    if (first)
        patience_ = std::chrono::seconds(100);
    else
        std::ofstream((device_->downloadPath() + Hollowmere::FirstRunMarker()).c_str()).put(' ');
    std::unique_lock alone(peers_.world().mutex);
    pane::Device::install(device_.get());
    activity_ = std::make_unique<host::DesktopActivity>();
    Hollowmere::Activity::install(activity_.get());
    screen_ = std::make_unique<host::Offscreen>(options_.width, options_.height);
    // setClock() locks the same mutex, so it must be free during that call.
    alone.unlock();
    // Comes before the application is created, which thus starts with the servers' time.
    setClock();
    alone.lock();
    application_ = std::make_unique<Hollowmere::GameApplication>();
    application_->run();
    // Comes after run(), so that random numbers drawn during the start don't shift the sequence.
    srand48(long(options_.seed));
}

// Does nothing without a running program, so the destructor can call it after the step `end`.
void Journey::end() {
    if (!application_) return;
    const std::lock_guard alone(peers_.world().mutex);
    pane::Loop::shared().end();
    // One more frame lets the loop carry out its end while the screen and the application still
    // exist.
    screen_->frames(1, kFrame);
    screen_.reset();
    application_.reset();
    // The objects themselves stay until the next start replaces them; only the global pointers to
    // them are cleared.
    Hollowmere::Activity::install(nullptr);
    pane::Device::install(nullptr);
}

// Compares the hero in the client with the one on the server. Messages may still be under way, so
// a difference counts only if it lasts until waitUntil() gives up; the last one found is logged.
// Without a hero there is nothing to compare, and the sides agree.
bool Journey::sidesAgree() {
    if (!application_ || !application_->get_LeadPlayer()) return true;
    std::string difference;
    const bool agree = waitUntil([&] {
        // Fetched anew for each try, because a new connection can replace the hero.
        const auto hero = application_->get_LeadPlayer();
        difference = " not connected";
        if (hero && !hero->get_Loading() && application_->get_Connected())
            difference = BothSides(peers_.world(), *hero).difference();
        return difference.empty();
    });
    if (!agree) PYX::Log("Both sides differ:%s", difference.c_str());
    return agree;
}

// Sets the client's clock to the servers' time after a start or a jump. The bases for measuring
// passed time are set with it; otherwise keepClocksTogether() would take the jump for time that
// has passed and add it again.
void Journey::setClock() {
    const std::lock_guard lock(peers_.world().mutex);
    gameTime_ = peers_.world().now();
    pane::Clock::set(gameTime_ * 1000);
    answered_ = pane::Clock::milliseconds();
}

// The client's clock leads, since drawing moves it. Delayed answers count milliseconds, but the
// servers' time moves in whole seconds: from 100.0 to 100.9 nothing happens, and at 101.0 `time_`
// grows by 1 and the world ticks once. A step over several seconds adds them all but still ticks
// once.
void Journey::keepClocksTogether() {
    const int64_t passed = pane::Clock::milliseconds() - answered_;
    answered_ += passed;
    peers_.script().delays.Pass(int(passed));
    const int64_t now = pane::Clock::seconds();
    if (now == gameTime_) return;
    time_ += now - std::exchange(gameTime_, now);
    const std::lock_guard lock(peers_.world().mutex);
    peers_.world().tick();
}

/** While the program prepares, it changes tables that the servers use, too. They are locked
 *  meanwhile. */
void Journey::draw() {
    // Deferred, so that an ordinary frame is drawn without the lock.
    std::unique_lock alone(peers_.world().mutex, std::defer_lock);
    if (isPreparing()) alone.lock();
    screen_->frames(1, kFrame);
}

// One step of the simulation. The order matters: the frame moves the client's clock, the servers
// follow it, and settle() comes last, so that their answers to this frame are there before the
// next one.
void Journey::pass() {
    draw();
    keepClocksTogether();
    for (auto& [name, visitor] : visitors_) visitor.update();
    if (!newcomer_) skipWhatIsKnown();
    settle();
}

/** Waits in real time until no thread works; the game's time stands still. During preparations it
 *  returns early, so that their progress is drawn. */
void Journey::settle() const {
    const auto end = std::chrono::steady_clock::now() +
                     (isPreparing() ? std::chrono::milliseconds(100) : patience_);
    // The limit keeps a thread that hangs from blocking the journey; the caller goes on as if all
    // were quiet.
    while (PYX::AtWork::anybody() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void Journey::skipWhatIsKnown() {
    constexpr int kMostPages = 20; // a closing guide needs some frames, too
    // Only whole captions match, so a longer text that contains these words isn't tapped.
    const auto isKnown = [](const pane::Node& node) {
        return says(node, "跳过", true) || says(node, "点一下继续", true) ||
               says(node, "下一页", true);
    };
    for (int i = 0; i < kMostPages; ++i) {
        const pane::Node* text = findOnScreen(isKnown);
        if (!text) break;
        const pane::Vec2 middle = middleOf(*text);
        // Taps without tapAt(), so that the script's last place and time of a tap stay as they
        // are.
        screen_->tap(middle.x, middle.y);
        screen_->frames(1, kFrame);
    }
}

// Checks before the first pass, so a condition that is already true costs no time. It gives up
// only when both limits are exceeded: 20 seconds of the game, which are 200 passes, and the
// patience in real time.
bool Journey::waitUntil(const std::function<bool()>& done) {
    // Without the program no frame can be drawn, so the condition gets a single try.
    if (!application_) return done();
    // The game's own time must pass, too, because it runs slowly on a busy machine.
    constexpr double kLeast = 20, kLongestHold = 120; // seconds
    const auto end = std::chrono::steady_clock::now() + patience_;
    double held = 0;
    for (double played = 0; !done(); played += kFrame) {
        // Counts only an unbroken hold; a moment without one starts it again at zero.
        held = isHeld() ? held + kFrame : 0;
        if (held > kLongestHold) return false; // a real player would be locked in
        // Who types must not wait long for what isn't there, nor lose hours of the game by it.
        const bool isTypo = options_.typed && !isPreparing();
        if (played > kLeast && (isTypo || std::chrono::steady_clock::now() > end)) return false;
        pass();
    }
    return true;
}

// Accepts a text, a tag such as "#4100", or a tag followed by a space and a text that must appear
// in or below the node. `least` is passed on to the search and limits which nodes count.
pane::Node* Journey::find(const std::string& text, Reach least) const {
    const int tag = text.starts_with('#') ? atoi(text.c_str() + 1) : -1;
    // Only a tag is split at a space; a caption such as "灯 会" stays whole.
    const size_t space = tag >= 0 ? text.find(' ') : text.npos;
    const std::string said = space == text.npos ? "" : text.substr(space + 1);
    const auto those = [&](const Matches& matches) { return findOnScreen(matches, least); };
    if (tag >= 0)
        return those([&](pane::Node& node) {
            return node.tag() == tag &&
                   (said.empty() ||
                    findBelow(node, [&](const pane::Node& part) { return says(part, said); }));
        });
    // A button with exactly this caption has precedence over a longer text.
    pane::Node* whole = those([&](const pane::Node& node) { return says(node, text, true); });
    return whole ? whole : those([&](const pane::Node& node) { return says(node, text); });
}

void Journey::run(double seconds) {
    // Rounds up, so that at least the given time passes: 0.25 seconds take 3 passes. Zero takes
    // none.
    for (int left = int(std::ceil(seconds / kFrame)); left > 0; --left) pass();
}

pane::Node* Journey::await(const Finder& finder) {
    // No frame is drawn between the last check and the second search, so both see the same nodes.
    // The result is good only until the next pass, which can delete nodes.
    return waitUntil([&] { return finder() && hasAllPictures(); }) ? finder() : nullptr;
}

bool Journey::tap(const std::string& text) {
    // Finds nothing while the player is held, so that the wait includes the end of the hold.
    const auto target = [&] { return isHeld() ? nullptr : find(text, Reach::Free); };
    const pane::Node* node = await(target);
    if (!node) return false;
    pane::Vec2 middle = middleOf(*node);
    // Waits for a moving control to stop, as a player does. A motion doesn't move in its first
    // frame.
    constexpr int kStopped = 2; // frames
    // Counts frames without motion in a row. If the control moves twice and then rests, the count
    // goes 0, 0, 1, 2, and the tap follows. A hurried tap skips this.
    int still = 0;
    for (int frames = 0;
         !hurries_ && still < kStopped && frames < kLongestFlight && isAnimated(node); ++frames) {
        pass();
        // Searched again after each pass, because the old pointer may be invalid by then.
        node = await(target);
        if (!node) return false;
        const pane::Vec2 before = std::exchange(middle, middleOf(*node));
        still = before == middle ? still + 1 : 0;
    }
    tapAt(middle);
    return true;
}

// The second tap goes to the place of the first, not to the control, which may have moved or
// vanished meanwhile. "0.3 确定" taps, lets 0.3 seconds pass and taps again.
bool Journey::tapTwice(const std::string& secondsAndText) {
    std::istringstream words(secondsAndText);
    double seconds;
    std::string text;
    if (!(words >> seconds) || !std::getline(words >> std::ws, text) || !tap(text)) return false;
    const pane::Vec2 place = lastPlace_;
    run(seconds);
    tapAt(place);
    return true;
}

bool Journey::meet(const std::string& name) {
    // Searches for the name and then goes to the figure above it. The cast fails if nothing was
    // found or if the figure isn't a sprite, and the step fails with it.
    const auto* figure = dynamic_cast<pane::Sprite*>(await([&] {
        return figureAbove(
            findOnScreen([&](pane::Node& node) { return says(node, name) && figureAbove(&node); }));
    }));
    if (!figure) return false;
    tapAt(inPixels(figure->toWorld(solidPointOf(*figure))));
    return true;
}

// The place is given in hundredths: of the node if a text follows, otherwise of the area for which
// the screens are designed. "50 25" is its middle across and a quarter of its height from its
// origin.
bool Journey::touch(const std::string& placeAndText) {
    std::istringstream words(placeAndText);
    pane::Vec2 place;
    std::string text;
    if (!(words >> place.x >> place.y) || !waitUntil([] { return !isHeld(); })) return false;
    place = place * 0.01f;
    screen_->untilLoaded();
    if (std::getline(words >> std::ws, text)) {
        const pane::Node* node = await([&] { return find(text); });
        if (node) tapAt(pointOf(*node, place));
        return node != nullptr;
    }
    // Displays of other shapes show more around this area, but most controls are in it.
    const pane::Rect design = pane::Loop::shared().view().viewport();
    tapAt(design.origin + pane::Vec2{place.x * design.size.width, place.y * design.size.height});
    return true;
}

bool Journey::visit(const std::string& nameAndPlace) {
    std::istringstream words(nameAndPlace);
    std::string name;
    int x, y;
    if (!(words >> name)) return false;
    // A visitor is created at the first use of the name; later steps with it find the same one.
    Visitor& visitor = visitors_.try_emplace(name, name.c_str(), peers_.gamePort()).first->second;
    if (!waitUntil([&] { return visitor.isInWorld(); })) return false;
    // The place is optional; without both numbers the visitor stays where he is.
    if (words >> x >> y) visitor.walk(x, y);
    return true;
}

// Takes its text by value, because the wildcard is replaced in it. Only its first occurrence is
// replaced, and without a hero it stays.
bool Journey::letAsk(std::string nameAndPacket) {
    const auto hero = application_ ? application_->get_LeadPlayer() : nullptr;
    const std::string wildcard = "HERO"; // the hero's real name is random
    if (const size_t place = nameAndPacket.find(wildcard); hero && place != std::string::npos)
        nameAndPacket.replace(place, wildcard.size(), hero->get_Name().c_str());
    std::istringstream words(nameAndPacket);
    std::string name;
    Hollowmere::PacketId id;
    if (!(words >> name >> id) || !visitors_.contains(name)) return false;
    const auto record = readRecord(words);
    // Nothing is sent if the rest of the line isn't a readable record; the step fails instead.
    if (record) visitors_.at(name).ask(id, *record);
    return record != nullptr;
}

bool Journey::letHear(const std::string& nameAndText) {
    // Only the first space separates, so the text to hear may contain spaces.
    const size_t space = nameAndText.find(' ');
    const auto visitor = visitors_.find(nameAndText.substr(0, space));
    return space != std::string::npos && visitor != visitors_.end() &&
           waitUntil([&] { return visitor->second.hears(nameAndText.substr(space + 1)); });
}

bool Journey::holdsNoMoreThan(const std::string& megabytes) {
    const size_t held = heldMemory();
    // The first call sets the mark, and later ones compare with it, not with each other, so slow
    // growth adds up. After a first 200 MB, 212 MB are 12 more, which fails with a limit of 10.
    const size_t before = std::exchange(heldBefore_, heldBefore_ ? heldBefore_ : held);
    const double more = before ? (double(held) - double(before)) / (1 << 20) : 0;
    PYX::Log("The program holds %.1f MB, %+.1f", double(held) / (1 << 20), more);
    return more <= atof(megabytes.c_str());
}

bool Journey::drag(const std::string& distanceAndText) {
    std::istringstream words(distanceAndText);
    pane::Vec2 distance; // in hundredths of the screen
    std::string text;
    if (!(words >> distance.x >> distance.y) || !std::getline(words >> std::ws, text)) return false;
    const pane::Node* node = await([&] { return find(text); });
    if (!node) return false;
    const pane::Vec2 start = middleOf(*node);
    // The hundredths refer to the whole screen here: with a height of 360, -30 is a way of -108
    // pixels.
    screen_->drag(start, start + pane::Vec2{distance.x * float(options_.width) / 100,
                                            distance.y * float(options_.height) / 100});
    return true;
}

bool Journey::hold(const std::string& secondsAndText) {
    std::istringstream words(secondsAndText);
    float seconds;
    std::string text;
    if (!(words >> seconds) || !std::getline(words >> std::ws, text)) return false;
    const pane::Node* node = await([&] { return find(text, Reach::Free); });
    if (!node) return false;
    const pane::Vec2 place = middleOf(*node);
    screen_->press(place.x, place.y);
    // The passes between press and release let the game measure how long the finger rests.
    run(seconds);
    screen_->release();
    return true;
}

bool Journey::key(const std::string& name) {
    constexpr int kMenu = 82;
    if (name == "enter")
        host::pressEnter();
    else if (name == "tab")
        host::pressTab();
    else if (name == "backspace")
        pane::Keyboard::backspace();
    else if (name == "menu")
        pane::Loop::shared().view().keyDown(kMenu);
    else
        return false;
    // The frame lets the game react to the key before the next step.
    screen_->frames(1);
    return true;
}

bool Journey::say(const std::string& packet) {
    std::istringstream words(packet);
    Hollowmere::PacketId id;
    if (!(words >> id)) return false;
    const auto record = readRecord(words);
    return record && waitUntil([&] {
               // Locked for each try only, so that the servers can accept a client between the
               // tries. The packet is sent again until somebody is there to get it.
               const std::lock_guard lock(peers_.world().mutex);
               peers_.world().sendAll(id, *record);
               return !peers_.world().sessions.empty();
           });
}

bool Journey::takePicture(const std::string& name) {
    screen_->untilLoaded();
    screen_->frames(1);
    return savePicture(name);
}

bool Journey::savePicture(const std::string& name) {
    // Without a folder for pictures the step counts as done, so the same script runs with and
    // without them.
    if (options_.pictures.empty()) return true;
    std::filesystem::create_directories(options_.pictures);
    return screen_->save((options_.pictures + "/" + name + ".png").c_str());
}

/** A player looks before he taps the next thing. Only the same tap again follows at once, or after
 *  a pause of less than a second. */
void Journey::look(const std::string& step) {
    constexpr int64_t kLook = 1200; // milliseconds
    // Compares the whole step with the one before and remembers it for the next.
    hurries_ = std::exchange(lastStep_, step) == step;
    while (!hurries_ && std::abs(pane::Clock::milliseconds() - lastTap_) < kLook) pass();
}

void Journey::tapAt(pane::Vec2 point) {
    screen_->tap(point.x, point.y);
    lastPlace_ = point;
    lastTap_ = pane::Clock::milliseconds();
}

bool Journey::type(const std::string& text) {
    screen_->type(text.c_str());
    screen_->frames(1);
    // Fails if no text is being edited, since what was typed then went nowhere.
    return pane::Keyboard::client() != nullptr;
}

bool Journey::back(const std::string&) {
    if (!waitUntil([] { return !isHeld(); })) return false;
    screen_->back();
    screen_->frames(1);
    return true;
}

bool Journey::enter(const std::string&) {
    const std::pair<const char*, const char*> usual[] = {
        {"start", ""},       {"see", "幽谷一区"}, {"tap", "进入游戏"}, {"tap", "不注册"},
        {"see", "创建角色"}, {"run", "2"},        {"tap", "创建角色"}};
    const auto play = [this](const auto& line) { return step(line.first, line.second); };
    // Stops at the first step that fails, so later ones don't act on the wrong screen.
    if (!std::ranges::all_of(usual, play)) return false;
    // The gifts of the day cover the town if the hero has more than level 9.
    const auto seesGifts = [this] { return find("灯 会") != nullptr; };
    if (!waitUntil([&] { return seesGifts() || find("#4100"); })) return false;
    if (seesGifts()) back("");
    // A guide may open soon, which closes the bars.
    return step("see", "#4100") && step("run", "1");
}

bool Journey::changeWorld(const std::string& order) {
    if (application_) pass();
    const bool followed = waitUntil([&] {
        const std::lock_guard lock(peers_.world().mutex);
        // Tried again after each pass while the program runs, since an order may need a hero who
        // isn't there yet.
        if (peers_.world().follow(order)) return true;
        // Without the program nobody would create this hero now, so the order is kept and the step
        // counts as done. play() reports orders that are still left at the end.
        if (!application_) peers_.world().ordersForNewHero.push_back(order);
        return !application_;
    });
    if (screen_) {
        // The order may have moved the servers' clock, and the client's must follow.
        setClock();
        run(2 * kFrame); // the client notices it
    }
    return followed;
}

// The clock jumps between the two calls, so the program finds the time gone when it returns, as
// after a real absence.
bool Journey::hide(const std::string& seconds) {
    application_->enterBackground();
    std::unique_lock lock(peers_.world().mutex);
    const bool passed = peers_.world().follow("clock " + seconds);
    // Released here because setClock() locks the same mutex.
    lock.unlock();
    setClock();
    application_->enterForeground();
    return passed;
}

bool Journey::changeServers(const std::string& what) {
    if (what == "stop")
        peers_.Stop();
    else if (what == "start")
        peers_.Start();
    else
        peers_.set_ServerCount(atoi(what.c_str()));
    return true;
}

// The words of a script and what they do. An action gets the rest of the line as its text and
// answers whether it was done.
const std::map<std::string, Journey::Step> Journey::kSteps = {
    {"start",
     [](Journey& journey, const std::string& text) {
         journey.start(text == "first");
         return true;
     }},
    {"enter", &Journey::enter},
    {"end",
     [](Journey& journey, const std::string&) {
         // Checked while the hero still exists; after end() there would be nothing to compare. If
         // the sides differ, the program keeps running.
         const bool agree = journey.sidesAgree();
         if (agree) journey.end();
         return agree;
     }},
    {"newcomer", [](Journey& journey, const std::string&) { return journey.newcomer_ = true; }},
    {"see",
     [](Journey& journey, const std::string& text) {
         return journey.waitUntil([&] { return journey.find(text) != nullptr; });
     }},
    {"gone",
     [](Journey& journey, const std::string& text) {
         return journey.waitUntil([&] { return journey.find(text) == nullptr; });
     }},
    {"tap", &Journey::tap},
    {"twice", &Journey::tapTwice},
    {"meet", &Journey::meet},
    {"touch", &Journey::touch},
    {"drag", &Journey::drag},
    {"hold", &Journey::hold},
    {"type", &Journey::type},
    {"key", &Journey::key},
    {"back", &Journey::back},
    {"run",
     [](Journey& journey, const std::string& seconds) {
         journey.run(atof(seconds.c_str()));
         return true;
     }},
    {"hide", &Journey::hide},
    {"picture", &Journey::takePicture},
    {"server", [](Journey& journey,
                  const std::string& fault) { return journey.peers_.script().Parse(fault); }},
    {"asked",
     [](Journey& journey, const std::string& request) {
         return journey.waitUntil([&] { return !journey.peers_.script().Waits(request); });
     }},
    {"servers", &Journey::changeServers},
    {"visitor", &Journey::visit},
    {"leaves",
     [](Journey& journey, const std::string& name) { return journey.visitors_.erase(name) > 0; }},
    {"asks", &Journey::letAsk},
    {"hears", &Journey::letHear},
    {"say", &Journey::say},
    {"memory", &Journey::holdsNoMoreThan},
    {"world", &Journey::changeWorld},
};

/** These are possible before the step `start` and after `end`. */
const std::set<std::string> kWithoutProgram = {"start",  "enter",   "end",  "newcomer",
                                               "server", "servers", "world"};

bool Journey::step(const std::string& what, const std::string& text) {
    // Most actions use the application and the screen without a check, so they must not be reached
    // without the program.
    if (!application_ && !kWithoutProgram.contains(what)) return false;
    settle(); // earlier requests must be answered first
    if (application_ && !newcomer_) skipWhatIsKnown();
    // These steps look first and remember themselves. Other steps clear the memory, except a `run`
    // of less than a second: with "run 0.5" between them, two equal taps still follow at once,
    // with "run 1" they don't.
    if (what == "tap" || what == "twice" || what == "meet" || what == "touch")
        look(what + text);
    else if (!(what == "run" && atof(text.c_str()) < kPause))
        lastStep_.clear();
    const auto found = kSteps.find(what);
    const bool isDone = found != kSteps.end() && found->second(*this, text);
    // Searched right after the failure, while the screen still shows what was in the way.
    obstacle_ = isDone ? "" : obstacle(what, text);
    return isDone;
}

// Explains a failed step by searching for its text again with lower demands. It returns an empty
// text for steps that search for nothing and for causes it can't name.
std::string Journey::obstacle(const std::string& what, const std::string& rest) const {
    static const struct {
        const char* step;
        int numbers; // before the text
        Reach needed;
    } kSearches[] = {{"see", 0, Reach::Shaded},   {"drag", 2, Reach::Shaded},
                     {"touch", 2, Reach::Shaded}, {"tap", 0, Reach::Free},
                     {"twice", 1, Reach::Free},   {"hold", 1, Reach::Free}};
    // The first entry that finds the text names the obstacle, so the order decides when several
    // would.
    static const std::pair<Reach, const char*> kObstacles[] = {
        {Reach::Disabled, ": disabled"},
        {Reach::Notice, ": only in a notice"},
        {Reach::Covered, ": behind a dialog or a loading screen"},
        {Reach::OutOfSight, ": out of sight"}};
    const auto* search =
        std::ranges::find(kSearches, what, [](const auto& each) { return each.step; });
    if (!application_ || search == std::end(kSearches)) return "";
    std::istringstream words(rest);
    std::string text;
    float number;
    // Skips the numbers to get to the text: `drag` has two of them, `tap` none.
    for (int i = 0; i < search->numbers; ++i) words >> number;
    if (!std::getline(words >> std::ws, text)) return "";
    if (find(text, search->needed)) return isHeld() ? ": behind a dialog or a loading screen" : "";
    for (const auto& [reach, name] : kObstacles)
        if (find(text, reach)) return name;
    return ": not there";
}

// Names the first request that the servers had no answer for or, failing that, the first message
// unknown to the client. An empty text means there is neither.
std::string Journey::unanswered() {
    const std::lock_guard lock(peers_.world().mutex);
    const auto& requests = peers_.world().unanswered;
    if (!requests.empty()) return "nobody answers request " + NameOf(*requests.begin());
    const auto& messages = Hollowmere::UnknownPackets();
    return messages.empty() ? "" : "the client doesn't know " + NameOf(*messages.begin());
}

std::string Journey::play(std::istream& text) {
    // Kept because the stream can't be read twice.
    std::vector<std::string> lines; // the lines so far, for `repeat`
    size_t repeated = 0;            // index of the first repeated line
    int timesLeft = 0;
    for (size_t number = 0;; ++number) {
        if (number == lines.size()) {
            std::string next;
            if (!std::getline(text, next)) break;
            lines.push_back(next);
        }
        const std::string line = lines[number];
        // The space after the sign is needed; a line that starts with "#" and something else
        // counts as a step.
        if (line.empty() || line.starts_with("# ")) continue;
        const size_t space = line.find(' ');
        const std::string what = line.substr(0, space);
        const std::string rest = space == line.npos ? "" : line.substr(space + 1);
        if (what == "repeat") {
            // There is one index and one count, so repetitions can't be nested; an inner one would
            // replace the outer.
            repeated = number;
            timesLeft = atoi(rest.c_str());
        } else if (what == "again") {
            // The loop adds 1 afterwards, so it continues below `repeat` and doesn't set the count
            // again. With "repeat 3" the count goes to 2 and 1, which each jump back, and then to
            // 0: the lines run three times.
            if (--timesLeft > 0) number = repeated;
        } else {
            std::string failure = step(what, rest) ? unanswered() : "it cannot be done";
            failure += std::exchange(obstacle_, "");
            if (options_.typed) {
                // Typed steps get an answer each and go on after a failure. It is flushed because
                // output to a pipe would otherwise stay in the buffer.
                puts(failure.empty() ? "done" : failure.c_str());
                fflush(stdout);
                continue;
            }
            if (failure.empty()) continue;
            // Draws no new frame, so the picture shows the moment of the failure.
            if (screen_) savePicture("failed");
            return "line " + std::to_string(number + 1) + ": " + line + ": " + failure;
        }
    }
    // An order that waited for a new hero in vain would make the script pass without its effect.
    if (const auto& left = peers_.world().ordersForNewHero; !left.empty())
        return "no new hero could follow \"" + left.front() + '"';
    // An empty result means success, so a script passes only if both sides agree and no request or
    // message was left open.
    return sidesAgree() ? unanswered() : "the client and the server differ at the end";
}
