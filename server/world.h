#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/features.h"
#include "framework/xml_document.h"
#include "server/hero.h"
#include "server/strangers.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

namespace peers {

class Feature;
class MapFile;

/** One that nothing else has. */
_GUID randomGuid();

/** The kinds of results that PacketId::Error tells; the client acts on some of them. */
enum Result {
    Result_Other = 1,
    Result_LoggedIn = 2,
    Result_AccountCreated = 3,
    Result_PasswordChanged = 5,
    Result_NotOnline = 14,
    Result_CantTalk = 15,
    Result_BackToLogin = 16,
};

/** All that the game server knows: the heroes, and what each feature keeps. */
class World {
public:
    World();
    World(const World&) = delete;
    ~World();

    /** From now on the world is kept in this file. False when there is one that makes no sense; it
     *  is left alone then. */
    bool open(const std::string& path);
    /** Writes the file when something may have changed. */
    bool save();
    /** The same at once, for what nobody may be told before it is kept. As with aside(). */
    bool saveNow();

    std::mutex mutex; // guards all that follows

    /** Does something slow for who has locked the world, and lets everybody else have it meanwhile:
     *  the work doesn't touch the world, and what was looked up before may have changed. */
    template <class Work>
    auto aside(const Work& work) {
        struct Unlocked {
            std::mutex& mutex;
            explicit Unlocked(std::mutex& locked) : mutex(locked) { mutex.unlock(); }
            Unlocked(const Unlocked&) = delete;
            ~Unlocked() { mutex.lock(); }
        } meanwhile(mutex);
        return work();
    }

    /** Capitals make no difference. */
    Hero* findHero(const std::string& name) const;
    Hero* findHero(uint32_t unitId) const;
    /** Null when the name is taken or empty. */
    Hero* addHero(const std::string& name);
    const std::vector<std::unique_ptr<Hero>>& heroes() const { return heroes_; }

    /** Another feature, for what its header offers. */
    template <class Kind>
    Kind& get() const {
        for (const auto& [name, feature] : features_)
            if (auto* found = dynamic_cast<Kind*>(feature.get())) return *found;
        throw std::logic_error("There is no such feature");
    }
    const std::map<std::string, std::unique_ptr<Feature>>& features() const { return features_; }
    /** One more, besides those of features/. */
    void addFeature(const std::string& name, std::unique_ptr<Feature> feature);

    /** Seconds since 1970, by a clock that an order can put forward. */
    int64_t now() const { return clock() + int64_t(ahead_); }
    std::function<int64_t()> clock = [] { return time(nullptr); };
    /** Once the game's tables can be read; more calls do nothing. */
    void begin();
    void tick();

    struct Request {
        std::function<void(GameSession&, Hollowmere::NetReadStream&)> answer{};
        int refusal = Result_Other; // the kind of result that tells one
        bool needsHero = true;
        std::optional<Hollowmere::Feature> function{}; // whose level the hero needs
    };
    void addRequest(Hollowmere::PacketId id, Request request);
    const Request* findRequest(Hollowmere::PacketId id) const;
    std::set<Hollowmere::PacketId> unanswered; // requests that came and that no feature answers

    /** By the name of its file below scene/. Null when there is none. */
    const MapFile* findMap(const std::string& name);

    /** What subjects of the client's hero are loaded from: writes the root of their documents. */
    std::map<std::string, std::function<void(const Hero&, pyx_singlebyte::XmlNode&)>> subjects;

    /** "goods 灯花糕 3" for everybody in the world. False when nobody is there, or it can't be
     * done. */
    bool follow(const std::string& order);
    std::map<std::string, std::function<bool(Hero&, std::istream&)>> orders;

    /** To every client, also of players who are not in the world yet. */
    void sendAll(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) const;
    std::set<GameSession*> sessions;
    Strangers strangers;

    void noteChange() { changed_ = true; }

    std::string serverName;  // as players read it
    std::string pushedFiles; // folder of what is sent when a client asks for a file; or none

private:
    bool setClock(std::istream& words);
    void serialize(pyx_singlebyte::XmlNode& node, int load);
    /** With the file locked, and the world not. */
    bool write();

    std::map<Hollowmere::PacketId, Request> requests_;
    std::map<std::string, std::unique_ptr<MapFile>> maps_; // that somebody has asked for
    std::vector<std::unique_ptr<Hero>> heroes_;
    std::string path_;
    std::atomic<bool> changed_ = false;
    uint64_t snapshots_ = 0;
    std::mutex fileMutex_; // guards the next two; locked before the world
    uint64_t written_ = 0; // number of the snapshot in the file
    std::chrono::steady_clock::time_point lastWrite_;
    bool begun_ = false;
    uint64_t ahead_ = 0;
    std::map<std::string, std::unique_ptr<Feature>> features_; // last: they enter themselves above
};

} // namespace peers
