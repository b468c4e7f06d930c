/*
 * Holds the heroes and features of the running server, advances its clock, runs text orders and
 * keeps everything in one XML file. open() loads that file and starts a writer thread; save() and
 * saveNow() ask the thread for a numbered snapshot and wait until it was tried. The world's mutex
 * guards the state, fileMutex_ the numbers that callers and writer exchange. begin() starts the
 * features once, and tick() then updates them.
 */
#include "server/world.h"

#include "Classes/rules/names.h"
#include "framework/file.h"
#include "framework/fresh_file.h"
#include "framework/local_time.h"
#include "framework/log.h"
#include "framework/whole_file.h"
#include "server/feature.h"
#include "server/features.h"
#include "server/map_file.h"

#include <filesystem>
#include <random>
#include <sstream>
#include <thread>

namespace peers {

_GUID randomGuid() {
    std::random_device random;
    uint32_t words[4];
    for (uint32_t& word : words) word = random();
    _GUID guid;
    memcpy(&guid, words, sizeof guid);
    return guid;
}

World::World() : features_(makeFeatures(*this)) {}
// Defined here because unique_ptr needs the complete types Feature and MapFile to delete them.
World::~World() = default;

// Replaces a feature of the same name. The name is also that of its node in the file. Add features
// before begin(), which calls them only once.
void World::addFeature(const std::string& name, std::unique_ptr<Feature> feature) {
    features_[name] = std::move(feature);
}

// A second feature for the same id throws, and the first registration stays.
void World::addRequest(Hollowmere::PacketId id, Request request) {
    if (!requests_.emplace(id, std::move(request)).second)
        throw std::logic_error("Two features answer " + NameOf(id));
}

const World::Request* World::findRequest(Hollowmere::PacketId id) const {
    const auto found = requests_.find(id);
    return found == requests_.end() ? nullptr : &found->second;
}

/** Old worlds may contain several names that differ only in upper and lower case. */
Hero* World::findHero(const std::string& name) const {
    // An exact match wins even if a similar name comes earlier. With "Anna" and "anna" in the
    // list, "anna" finds its own hero and "ANNA" the first of the two.
    Hero* alike = nullptr;
    for (const auto& hero : heroes_) {
        if (hero->name == name) return hero.get();
        if (!alike && Hollowmere::IsSameName(hero->name.c_str(), name.c_str())) alike = hero.get();
    }
    return alike;
}

/** The first unit is 1. */
Hero* World::findHero(uint32_t unitId) const {
    // For unit 0 the subtraction wraps to 4294967295, which fails the comparison and gives null.
    return unitId - 1 < heroes_.size() ? heroes_[unitId - 1].get() : nullptr;
}

Hero* World::addHero(const std::string& name) {
    if (name.empty() || findHero(name)) return nullptr;
    Hero& hero = *heroes_.emplace_back(std::make_unique<Hero>());
    hero.name = name;
    // The unit is the position in the list plus 1, and findHero(unitId) relies on it: heroes must
    // not be reordered or erased.
    hero.unitId = uint32_t(heroes_.size());
    hero.guid = randomGuid();
    hero.awardToken = randomGuid();
    return &hero;
}

const MapFile* World::findMap(const std::string& name) {
    const auto known = maps_.find(name);
    if (known != maps_.end()) return known->second.get();
    // A map that can't be read is not remembered, so the next call tries again. Others stay in
    // maps_, and their pointers remain valid as long as the world.
    auto map = MapFile::read(name);
    return map ? maps_.emplace(name, std::move(map)).first->second.get() : nullptr;
}

void World::sendAll(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) const {
    for (GameSession* session : sessions) session->Send(id, record);
}

void World::begin() {
    if (std::exchange(begun_, true)) return;
    for (const auto& [name, feature] : features_) feature->begin();
    tick(); // updates the world before the first player enters
}

void World::tick() {
    for (const auto& [name, feature] : features_) feature->tick();
}

// Stops at the first hero for whom the order fails; heroes before that one keep its effect. The
// change is noted first for that reason.
bool World::follow(const std::string& order) {
    noteChange();
    const std::string_view clockOrder = "clock ";
    if (order.starts_with(clockOrder)) {
        std::istringstream time(order.substr(clockOrder.size()));
        return setClock(time);
    }
    bool followed = false;
    for (size_t i = 0; i < heroes_.size(); ++i) { // heroes may be added while the world is saved
        if (!heroes_[i]->inWorld()) continue;
        if (!followFor(*heroes_[i], order)) return false;
        followed = true;
    }
    return followed;
}

// The first word selects the function, which reads the remaining words from the same stream.
bool World::followFor(Hero& hero, const std::string& order) const {
    std::istringstream words(order);
    std::string name;
    words >> name;
    const auto found = orders.find(name);
    return found != orders.end() && found->second(hero, words);
}

void World::prepare(Hero& newHero) {
    std::erase_if(ordersForNewHero,
                  [&](const std::string& order) { return followFor(newHero, order); });
}

/** Advances the clock by a number of seconds, or to the next time of day ("20:00"), optionally on a
 *  day of the week ("20:00 6"). */
bool World::setClock(std::istream& words) {
    int64_t number;
    if (!(words >> number) || number < 0) return false;
    int minute;
    char colon;
    // A number alone fails here and stays a number of seconds; in "20:00" it becomes the hour.
    if (words >> colon >> minute) {
        int weekday = 0;
        // A missing weekday leaves 0, which accepts any day.
        words >> weekday;
        if (colon != ':' || number > 23 || minute < 0 || minute > 59 || weekday < 0 || weekday > 7)
            return false;
        // Tries day after day until the time lies ahead. At 21:00 the order "20:00" moves on to
        // tomorrow and advances the clock by 82800 seconds; at exactly 20:00 it advances a whole
        // day.
        int64_t day = PYX::LocalDay(now());
        const auto time = [&] { return PYX::LocalTime(day, int(number) * 60 + minute); };
        while (time() <= now() || (weekday && PYX::Weekday(day) != weekday)) ++day;
        number = time() - now();
    }
    ahead_ += uint64_t(number);
    tick();
    return true;
}

// Heroes are appended in the order of their nodes, which is the order in which write() adds them,
// so their positions survive. A feature without a node keeps its initial state.
void World::load(XmlNode& document) {
    keep(document, 1, "ahead", ahead_);
    int cursor = 0;
    while (XmlNode* child = document.FindNextNode(cursor, "hero"))
        heroes_.emplace_back(std::make_unique<Hero>())->SerializeXml(*child, 1);
    for (const auto& [name, feature] : features_) {
        XmlNode* part = document.FindFirstNode(name.c_str());
        if (!part) continue;
        for (KeptState* kept : feature->kept()) kept->load(*part);
        feature->SerializeXml(*part, 1);
    }
}

bool World::open(const std::string& path) {
    const std::lock_guard lock(mutex);
    if (std::filesystem::exists(path)) {
        const std::string text = PYX::WholeFile(path);
        pyx_singlebyte::XmlParse document;
        if (!document.Parse(text.data(), uint32_t(text.size())) || document.get_Name() != "world")
            return false;
        load(document);
    }
    // Set only after a successful load, and before the thread that uses it starts. While the path
    // is empty, save() and saveNow() report success without writing.
    path_ = path;
    writer_ = std::jthread([this](const std::stop_token& stop) { runWriter(stop); });
    return true;
}

/** All files are written on one thread, because each thread keeps the memory that it has freed. */
void World::runWriter(const std::stop_token& stop) {
    std::unique_lock turn(fileMutex_);
    // After a request to stop, wait() returns the condition itself, so a snapshot that is still
    // needed gets written before the thread ends.
    while (asked_.wait(turn, stop, [this] { return needed_ > tried_; })) {
        // Unlocked during the slow write, so that callers can register their numbers meanwhile.
        turn.unlock();
        const auto [snapshot, isKept] = write();
        turn.lock();
        tried_ = snapshot;
        if (isKept) written_ = snapshot;
        answered_.notify_all();
        // Frequent callers share the next file.
        constexpr auto kPause = std::chrono::milliseconds(100);
        // The condition is always false, so notifications don't shorten the pause; only a request
        // to stop does.
        asked_.wait_for(turn, stop, kPause, [] { return false; });
    }
}

/** The world is only locked while what has changed is copied. */
std::pair<uint64_t, bool> World::write() {
    pyx_singlebyte::XmlParse document;
    document.set_Name("world");
    std::vector<std::pair<Feature*, XmlNode*>> parts;
    std::unique_lock lock(mutex);
    keep(document, 0, "ahead", ahead_);
    // Only the writer's thread uses the copies, so they can be serialized after the world is
    // unlocked.
    copies_.resize(heroes_.size());
    for (size_t i = 0; i < heroes_.size(); ++i) copies_[i] = *heroes_[i];
    for (const auto& [name, feature] : features_) {
        XmlNode* part = document.AddNode(name.c_str());
        parts.emplace_back(feature.get(), part);
        for (KeptState* kept : feature->kept()) kept->copy();
        feature->SerializeXml(*part, 0);
    }
    // Both lines need the lock: a change after it sets the flag again and belongs to the next
    // number.
    changed_ = false;
    const uint64_t snapshot = ++snapshots_;
    lock.unlock();

    for (Hero& hero : copies_) hero.SerializeXml(*document.AddNode("hero"), 0);
    for (const auto& [feature, part] : parts)
        for (KeptState* kept : feature->kept()) kept->save(*part);
    VMemFile text;
    text.Open(nullptr, 0);
    document.Write(text, 0);
    PYX::FreshFile file(path_.c_str());
    const bool isKept = file.IsOpen() && file.Write({text.data(), text.GetLength()}) && file.Keep();
    if (!isKept) {
        PYX::Log("Can't write %s", path_.c_str());
        // Set again, so that the next save() makes another attempt.
        changed_ = true;
    }
    return {snapshot, isKept};
}

bool World::awaitFile(uint64_t needed) {
    std::unique_lock turn(fileMutex_);
    needed_ = std::max(needed_, needed);
    asked_.notify_all();
    // Waits for the attempt, not for success; otherwise a failed write would block the caller.
    // written_ then tells how it ended.
    answered_.wait(turn, [&] { return tried_ >= needed; });
    return written_ >= needed;
}

// The next snapshot contains all present changes.

bool World::save() {
    // Call it without holding the world's mutex: the writer needs that to copy the world, and this
    // thread waits for the writer.
    return path_.empty() || !changed_ || awaitFile(snapshots_ + 1);
}

bool World::saveNow() {
    if (path_.empty()) return true;
    // The number is taken while the caller still holds the lock. If snapshot 7 is already copied
    // but still being written, this waits for 8, which contains the caller's changes.
    return aside([this, needed = snapshots_ + 1] { return awaitFile(needed); });
}

} // namespace peers
