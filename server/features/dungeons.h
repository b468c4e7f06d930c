#pragma once

#include "server/feature.h"

namespace peers {

/** The hero's victories in the dungeons. An entry has the number (BID) of the beaten unit in its
 *  high half, and the number of fights today in its low half. */
class Dungeons : public Feature {
public:
    explicit Dungeons(World& world);

    /** Whether the hero may go there. */
    bool isOpen(const Hero& hero, const std::string& scene);
    /** Whether that unit of the map was beaten, or that chest was opened. */
    bool isWon(const Hero& hero, const std::string& scene, uint32_t unitId);
    /** Whether the hero has beaten that enemy anywhere. */
    bool hasBeaten(const Hero& hero, const _GUID& enemy);
    /** Whether another fight is allowed today; `most` is the limit. */
    bool hasChallengeLeft(const Hero& hero, const std::string& scene, uint32_t unitId,
                          uint32_t most);
    /** Counts a victory. Beating the last enemy of a map opens its elite twin. */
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
