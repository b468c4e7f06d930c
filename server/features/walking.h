#pragma once

#include "server/feature.h"

namespace peers {

/** The positions of heroes on the maps, and what players there see of each other. */
class Walking : public Feature {
public:
    explicit Walking(World& world);

    /** Moves the hero to a place on this or another map, which the client then loads. After that
     *  the client follows the command, "goto x,y" or "talk GUID x,y". */
    void move(Hero& hero, const std::string& scene, int32_t x, int32_t y,
              const std::string& command = {});
    /** Moves the hero to a place on the same map, at once. */
    void transmit(Hero& hero, int32_t x, int32_t y);
    /** A resident, who has no player, comes to the map, walks there, and leaves it. */
    void appear(Hero& resident, const std::string& scene, int32_t x, int32_t y);
    void stroll(Hero& resident, int32_t x, int32_t y);
    void vanish(Hero& resident);
    /** Whether others on the hero's map see it. */
    bool isSeen(const Hero& hero) const;
    /** Sends a packet to all other players on the hero's map. */
    void sendOthers(const Hero& hero, Hollowmere::PacketId id,
                    const Hollowmere::NetPacket& record) const;

private:
    void entered(Hero& hero) override { arrive(hero, {}); }
    void left(Hero& hero) override;
    void tick() override;
    void arrive(Hero& hero, const std::string& command);
    void walk(Hero& hero, Hollowmere::NetPacket_Client_MoveTo& target);
    void nextUnits(Hero& hero, Hollowmere::NetPacket_Int& page);
    void findUnit(Hero& hero, Hollowmere::NetPacket_Int& unit);
    void travel(Hero& hero, Hollowmere::NetPacket_IntString& gate);
    void useFunction(Hero& hero, Hollowmere::NetPacket_IntInt& function);
    bool passGate(Hero& hero, const REF<XmlNode>& function, const std::string& command);
    bool place(Hero& hero, std::istream& words);

    std::set<uint32_t> residents_; // those on a map, by unit
    /** The level and the VIP level that the others on the map know, by unit. */
    std::map<uint32_t, std::pair<int32_t, int32_t>> shownLevels_;
};

} // namespace peers
