#pragma once

#include "server/feature.h"

namespace peers {

/** What a hero has won in the dungeons. A battle is an entry with the number (BID) of who was
 * beaten in its high half, and how often it was fought today in its low half. */
class Dungeons : public Feature {
public:
    explicit Dungeons(World& world);

    /** Whether the hero may go there. */
    bool isOpen(const Hero& hero, const std::string& scene);
    /** Whether that unit of the map was beaten, or taken if it is a chest. */
    bool isWon(const Hero& hero, const std::string& scene, uint32_t unitId);
    /** Whether it can be fought once more today, of so many times. */
    bool hasChallengeLeft(const Hero& hero, const std::string& scene, uint32_t unitId,
                          uint32_t most);
    /** Counts a won fight. The last one of a map opens its elite twin. */
    void won(Hero& hero, const std::string& scene, uint32_t unitId);

private:
    struct Scene {
        std::string name;
        std::vector<uint32_t> battles; // sorted
        void SerializeXml(XmlNode& node, int load);
    };
    struct State {
        std::vector<Scene> scenes;
        void SerializeXml(XmlNode& node, int load);
    };

    uint32_t* find(const Hero& hero, const std::string& scene, uint32_t number);
    void add(const Hero& hero, const std::string& scene, uint32_t number);
    void tell(Hero& hero, const std::string& scene,
              Hollowmere::PacketId id = Hollowmere::PacketId::DungeonProgress);
    void openElite(Hero& hero, const std::string& scene);

    void nextDay(Hero& hero) override;
    void write(const Hero& hero, XmlNode& root);
    void answerOne(Hero& hero, Hollowmere::NetPacket_String& scene);
    void answerAll(Hero& hero, Hollowmere::NetPacket_Null&);
    void buy(Hero& hero, Hollowmere::NetPacket_IntString& battle);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
