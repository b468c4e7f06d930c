#pragma once

#include "server/features/awards.h"

namespace Hollowmere {
struct MissionAttribute;
}

namespace peers {

/** The quests of the heroes. Progress is computed from the world every second; only events that
 *  leave no state, such as won fights, are counted. */
class Missions : public Feature {
public:
    explicit Missions(World& world);

    bool isCompleted(const Hero& hero, uint32_t id);
    bool isAccepted(const Hero& hero, uint32_t id) { return find(hero, int32_t(id)); }
    /** For quests that ask for a talk with that character, by its record. Returns false when none
     *  does. */
    bool talked(Hero& hero, const _GUID& person);
    /** For quests that require a fight in the arena. */
    void foughtInArena(Hero& hero, bool won);
    /** Whether the quest was ever accepted. */
    bool knows(const Hero& hero, uint32_t id) {
        return isAccepted(hero, id) || isCompleted(hero, id);
    }

private:
    using Record = Hollowmere::MissionAttribute;

    struct Mission {
        uint32_t id = 0;
        int32_t progress = 0;
        void SerializeXml(XmlNode& node, int load);
    };
    struct State {
        std::vector<Mission> accepted;
        std::vector<uint32_t> completed;
        void SerializeXml(XmlNode& node, int load);
    };

    void arriving(Hero& hero) override;
    void tick() override;
    void did(Hero& hero, Activity activity, int32_t times, const _GUID& what) override;
    void count(Hero& hero);
    int32_t progressOf(const Hero& hero, const Mission& mission);
    Mission* find(const Hero& hero, int32_t id);
    bool mayAccept(const Hero& hero, const Record& record);
    static Award awardOf(const Record& record);

    /** Gives the award and takes the required items, if that is possible. */
    bool finish(Hero& hero, const Record& record, const Award& award);
    void complete(Hero& hero, const Record& record);
    void advance(Hero& hero, Mission& mission, int32_t progress);

    bool order(Hero& hero, std::istream& words);
    void write(const Hero& hero, XmlNode& root);
    void accept(Hero& hero, Hollowmere::NetPacket_IntInt& request);
    void giveUp(Hero& hero, Hollowmere::NetPacket_Int& id);
    void handIn(Hero& hero, Hollowmere::NetPacket_IntInt& request);
    /** If it can't be handed in there, tells the player why. */
    bool takesBack(Hero& hero, const Hollowmere::NetPacket_IntInt& request);
    void handInForIngots(Hero& hero, Hollowmere::NetPacket_IntInt& request);
    void acceptFromAfar(Hero& hero, Hollowmere::NetPacket_Int& id);
    void begin(Hero& hero, const Record& record);

    OfEachHero<State> of_{*this};
};

} // namespace peers
