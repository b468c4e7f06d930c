#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/netpkt/net_packet.h"
#include "Classes/netpkt/requests.h"
#include "server/activity.h"
#include "server/game_session.h"
#include "server/hero.h"
#include "server/keep.h"
#include "server/records.h"
#include "server/world.h"

#include <concepts>
#include <istream>
#include <utility>

namespace peers {

/** A state of a feature that is saved in two steps, so that the world is only locked while what has
 *  changed is copied. */
class KeptState {
public:
    KeptState() = default;
    KeptState(const KeptState&) = delete;
    virtual void load(XmlNode& part) = 0;
    /** Call it with the world locked; always from the same thread. */
    virtual void copy() = 0;
    /** Saves the copy. The world need not be locked. */
    virtual void save(XmlNode& part) = 0;

protected:
    ~KeptState() = default;
};

/** A part of the game: its state, its rules and its answers, in a file of features/. README.md
 *  explains how to write one. The world is locked during all calls. */
class Feature {
public:
    explicit Feature(World& theWorld) : world(theWorld) {}
    Feature(const Feature&) = delete;
    virtual ~Feature() = default;

    /** Called when the game's tables can be read, before the first request. */
    virtual void begin() {}
    /** Called for a new hero. */
    virtual void born(Hero&) {}
    /** Called when a player returns, also on a new day. Changes that depend on the return belong
     *  here, because the hero's documents are written afterwards. */
    virtual void arriving(Hero&) {}
    /** Adds attributes to the document from which a client loads its hero. */
    virtual void describe(const Hero&, XmlNode&) {}
    /** Called when the client has loaded its hero and enters the world. */
    virtual void entered(Hero&) {}
    virtual void left(Hero&) {}
    /** Called every second. */
    virtual void tick() {}
    /** Flags for all chat messages of the hero. */
    virtual uint32_t chatMarks(const Hero&) { return 0; }
    /** Adds the numbers of stored battles that a player can still watch. See Fights::remember. */
    virtual void listBattles(std::vector<_GUID>&) {}
    /** Called for each hero when a new day begins, even if its player is away. */
    virtual void nextDay(Hero&) {}
    /** Called when an event of db/schedule.xml enters a phase, counted from 0, or ends: -1. See
     *  Hours. */
    virtual void eventChanged(const std::string& /*event*/, int /*phase*/) {}
    /** Adds the feature's statistics to those of the hero (unit 0) or of a companion. The client's
     *  subject of the same name must give the same values, in OwnerBD and TeamBD. */
    virtual void strengthen(const Hero&, size_t /*unit*/, Hollowmere::BattleData& /*sum*/) {}
    /** Called for each counted action of a hero. See Activities. */
    virtual void did(Hero&, Activity, int32_t /*times*/, const _GUID& /*what*/) {}
    /** Called when the player has pressed the button of a tip of that kind. See Tips. */
    virtual void tipFollowed(Hero&, const std::string& /*kind*/) {}
    /** Called when a timer of the hero has run out, or was ended for ingots. See Timers. */
    virtual void timeIsUp(Hero&, int /*timer*/) {}
    /** Saves or loads the feature's state other than that of each hero. */
    virtual void SerializeXml(XmlNode&, int /*load*/) {}

    /** The states of the heroes, which SerializeXml leaves out. */
    const std::vector<KeptState*>& kept() const { return kept_; }

protected:
    /** Registers the function that answers a request:
     *
     *      answer(Request::BlowSkylamp, &SkyLamp::blow);
     *      void blow(Hero& hero, NetPacket_Null& request)
     *
     *  The function takes the record that clients send, or a class derived from it, and can take
     *  the GameSession instead of the hero. `refusal` is the kind of result that the client gets
     *  when a journey lets the server refuse the request. */
    template <class Sent, class Self, class Who, std::derived_from<Sent> Record>
    void answer(const Hollowmere::RequestOf<Sent>& request, void (Self::*operation)(Who&, Record&),
                int refusal = Result_Other) {
        add(request.id, operation, {.refusal = refusal});
    }
    /** The same for a request that is refused until that function of the main screen is open:
     *
     *      answer(Request::EatNextDish, &Banquet::eat, Hollowmere::Feature::Banquet); */
    template <class Sent, class Self, std::derived_from<Sent> Record>
    void answer(const Hollowmere::RequestOf<Sent>& request, void (Self::*operation)(Hero&, Record&),
                Hollowmere::Feature function) {
        add(request.id, operation, {.function = function});
    }
    /** The same for the few requests that need no login. */
    template <class Sent, class Self, std::derived_from<Sent> Record>
    void answerAnybody(const Hollowmere::RequestOf<Sent>& request,
                       void (Self::*operation)(GameSession&, Record&), int refusal = Result_Other) {
        add(request.id, operation, {.refusal = refusal, .needsHero = false});
    }

    /** Registers the function that writes the document for a subject of the client's hero:
     *
     *      subject("Skylamp", &SkyLamp::write);     void write(const Hero& hero, XmlNode& root)
     *
     *  Writing must not change the state. */
    template <class Self>
    void subject(const char* name, void (Self::*operation)(const Hero&, XmlNode&)) {
        world.subjects[name] = std::bind_front(operation, static_cast<Self*>(this));
    }

    /** Registers an order for journeys, here "world lamps 3":
     *
     *      order("lamps", &SkyLamp::give);     bool give(Hero& hero, std::istream& words) */
    template <class Self>
    void order(const char* name, bool (Self::*operation)(Hero&, std::istream&)) {
        world.orders[name] = std::bind_front(operation, static_cast<Self*>(this));
    }

    World& world;

private:
    friend class World;
    template <class State>
    friend class OfEachHero;

    template <class Self, class Who, class Record>
    void add(Hollowmere::PacketId id, void (Self::*operation)(Who&, Record&),
             World::Request request) {
        request.answer = [self = static_cast<Self*>(this),
                          operation](GameSession& session, Hollowmere::NetReadStream& stream) {
            Record record;
            if (!record.ReadStream(stream)) return;
            if constexpr (std::is_same_v<Who, Hero>)
                (self->*operation)(*session.hero(), record);
            else
                (self->*operation)(session, record);
        };
        world.addRequest(id, std::move(request));
    }

    std::vector<KeptState*> kept_;
};

/** The state that a feature stores for each hero: lamps_[hero].left. It needs SerializeXml (see
 *  keep.h) and is saved with the world. */
template <class State>
class OfEachHero final : public KeptState {
public:
    explicit OfEachHero(Feature& owner) {
        // Several states of one feature need different element names.
        if (!owner.kept_.empty()) element_ += std::to_string(owner.kept_.size() + 1);
        owner.kept_.push_back(this);
    }

    /** The reference is valid as long as the world exists. But changes are only saved if they are
     *  made before the world is unlocked: look the state up again after World::aside. */
    State& operator[](const Hero& hero) { return touch(hero.unitId); }

    void load(XmlNode& part) override {
        int cursor = 0;
        while (XmlNode* child = part.FindNextNode(cursor, element_.c_str())) {
            uint32_t unit;
            keep(*child, 1, "unit", unit);
            touch(unit).SerializeXml(*child, 1);
        }
    }
    void copy() override {
        for (const uint32_t unit : touched_) {
            Current& current = states_[unit];
            current.isTouched = false;
            copies_[unit] = current.state;
        }
        touched_.clear();
    }
    void save(XmlNode& part) override {
        for (auto& [unit, state] : copies_) {
            XmlNode& child = *part.AddNode(element_.c_str());
            uint32_t key = unit;
            keep(child, 0, "unit", key);
            state.SerializeXml(child, 0);
        }
    }

private:
    struct Current {
        State state;
        bool isTouched = false;
    };
    State& touch(uint32_t unit) {
        Current& current = states_[unit];
        if (!std::exchange(current.isTouched, true)) touched_.push_back(unit);
        return current.state;
    }

    std::string element_ = "hero";
    std::map<uint32_t, Current> states_;
    std::vector<uint32_t> touched_; // may have changed since the last copy
    std::map<uint32_t, State> copies_;
};

} // namespace peers
