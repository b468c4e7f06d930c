#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/features.h"
#include "framework/xml_document.h"
#include "server/fair_mutex.h"
#include "server/hero.h"
#include "server/strangers.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <ctime>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace peers {

class Feature;
class MapFile;

/** A GUID that is used nowhere else. */
_GUID randomGuid();

/** The kinds of results in PacketId::Error; the client reacts to some of them. */
enum Result {
    Result_Other = 1,
    Result_LoggedIn = 2,
    Result_AccountCreated = 3,
    Result_PasswordChanged = 5,
    Result_NotOnline = 14,
    Result_CantTalk = 15,
    Result_BackToLogin = 16,
};

/** The complete state of the game server: the heroes, and the state of each feature. */
class World {
public:
    World();
    World(const World&) = delete;
    ~World();

    /** Loads the world from this file and saves it there from now on. False for an invalid file,
     *  which is not changed. */
    bool open(const std::string& path);
    /** Writes the file if something may have changed. */
    bool save();
    /** Writes the file now. Call it before an answer that must not be lost, such as a payment.
     *  Unlocks the world meanwhile, like aside(). */
    bool saveNow();

    FairMutex mutex; // guards all members below

    /** Runs a slow function without the lock that the caller holds. The function must not use the
     *  world, and afterwards earlier results of lookups may be invalid. */
    template <class Work>
    auto aside(const Work& work) {
        struct Unlocked {
            FairMutex& mutex;
            explicit Unlocked(FairMutex& locked) : mutex(locked) { mutex.unlock(); }
            Unlocked(const Unlocked&) = delete;
            ~Unlocked() { mutex.lock(); }
        } meanwhile(mutex);
        return work();
    }

    /** The name is not case-sensitive. */
    Hero* findHero(const std::string& name) const;
    Hero* findHero(uint32_t unitId) const;
    /** Returns null when the name is taken or empty. */
    Hero* addHero(const std::string& name);
    const std::vector<std::unique_ptr<Hero>>& heroes() const { return heroes_; }

    /** Another feature, for the functions in its header. */
    template <class Kind>
    Kind& get() const {
        for (const auto& [name, feature] : features_)
            if (auto* found = dynamic_cast<Kind*>(feature.get())) return *found;
        throw std::logic_error("There is no such feature");
    }
    const std::map<std::string, std::unique_ptr<Feature>>& features() const { return features_; }
    /** Adds a feature that is not in features/. */
    void addFeature(const std::string& name, std::unique_ptr<Feature> feature);

    /** Seconds since 1970; an order can advance this clock. */
    int64_t now() const { return clock() + int64_t(ahead_); }
    std::function<int64_t()> clock = [] { return time(nullptr); };
    /** Call it when the game's tables can be read; further calls do nothing. */
    void begin();
    void tick();

    struct Request {
        std::function<void(GameSession&, Hollowmere::NetReadStream&)> answer{};
        int refusal = Result_Other; // kind of the result after a refusal
        bool needsHero = true;
        std::optional<Hollowmere::Feature> function{}; // the hero needs the level of this function
    };
    void addRequest(Hollowmere::PacketId id, Request request);
    const Request* findRequest(Hollowmere::PacketId id) const;
    std::set<Hollowmere::PacketId> unanswered; // received requests that were dropped

    /** By its path below scene/. Null when there is none. */
    const MapFile* findMap(const std::string& name);

    /** The functions that write the documents of the client's subjects, by name. */
    std::map<std::string, std::function<void(const Hero&, pyx_singlebyte::XmlNode&)>> subjects;

    /** Runs an order such as "goods 灯花糕 3" for all heroes in the world. False when there is
     *  none, or when it fails. */
    bool follow(const std::string& order);
    /** Orders for the hero that will be created next. Those that fail stay here. */
    std::vector<std::string> ordersForNewHero;
    void prepare(Hero& newHero);
    std::map<std::string, std::function<bool(Hero&, std::istream&)>> orders;

    /** Sends to every client, also before its player has entered the world. */
    void sendAll(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) const;
    std::set<GameSession*> sessions;
    Strangers strangers;

    void noteChange() { changed_ = true; }

    /** The minimum average time between the requests of one client. */
    std::chrono::milliseconds pace{0};
    std::string serverName;  // name shown to players
    std::string pushedFiles; // folder of the files that clients can request; may be empty

private:
    bool followFor(Hero& hero, const std::string& order) const;
    bool setClock(std::istream& words);
    void load(pyx_singlebyte::XmlNode& document);
    void runWriter(const std::stop_token& stop);
    /** Returns the number of the snapshot, and whether it is in the file. */
    std::pair<uint64_t, bool> write();
    /** Returns whether a snapshot with at least that number is in the file. */
    bool awaitFile(uint64_t needed);

    std::map<Hollowmere::PacketId, Request> requests_;
    std::map<std::string, std::unique_ptr<MapFile>> maps_; // maps that were requested
    std::vector<std::unique_ptr<Hero>> heroes_;
    std::string path_;
    std::atomic<bool> changed_ = false;
    std::atomic<uint64_t> snapshots_ = 0;
    std::vector<Hero> copies_; // for the writer
    std::mutex fileMutex_; // guards the next five members; never held while waiting for the world
    std::condition_variable_any asked_, answered_;
    uint64_t needed_ = 0;  // the latest snapshot that somebody waits for
    uint64_t tried_ = 0;   // the latest snapshot that was written, or could not be
    uint64_t written_ = 0; // the snapshot in the file
    bool begun_ = false;
    uint64_t ahead_ = 0;
    std::map<std::string, std::unique_ptr<Feature>> features_; // they register above
    std::jthread writer_;                                      // last, so that it ends first
};

} // namespace peers
