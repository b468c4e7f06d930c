// The profile of another player: the hero, its companions and the goods that they wear.

#include "Classes/netpkt/map_records.h"
#include "server/feature.h"
#include "server/features/companions.h"
#include "server/features/wallets.h"

using namespace Hollowmere;

namespace peers {

namespace {

// Keeps no state: each request names a player, who is looked up anew. Unit 0 is the hero itself,
// and higher numbers are its companions.
class Profiles : public Feature {
public:
    explicit Profiles(World& theWorld) : Feature(theWorld) {
        answer(Request::Player, &Profiles::sendHero);
        answer(Request::PlayerGoods, &Profiles::sendGoods);
        answer(Request::PlayerBuddies, &Profiles::sendCompanion);
    }

private:
    void sendHero(Hero& hero, NetPacket_String& name) {
        const Hero* other = world.findHero(name.text.c_str());
        // Only this request is refused for an unknown name; the other two still send their packet.
        if (!other) return hero.refuse("没有这个玩家");
        NetPacket_SynchPlayer packet;
        packet.name = name.text;
        packet.profession = other->profession;
        packet.sex = other->sex;
        packet.guildName = XString(other->guildName);
        packet.unitId = other->unitId;
        packet.level = uint32_t(other->level());
        packet.statistics = world.get<Wallets>().statistics(*other, 0);
        hero.send(PacketId::Player, packet);
    }

    /** The client requests the companion after the last one, starting with 0. */
    void sendCompanion(Hero& hero, NetPacket_IntString& place) {
        NetPacket_SynchBuddyOfPlayer packet;
        // Unit 0 is the hero, so 0 and negative numbers become 1, the first companion, while 2
        // stays 2. The limit comes before the cast, which would turn -1 into a huge number.
        const auto unit = size_t(std::max(place.value, 1));
        const Hero* other = world.findHero(place.text.c_str());
        if (const Companion* companion =
                other ? world.get<Companions>().find(*other, unit) : nullptr) {
            packet.buddyId = companion->buddyId;
            packet.index = uint8_t(unit);
            packet.level = uint32_t(companion->level);
            packet.statistics = world.get<Wallets>().statistics(*other, unit);
        }
        // Sent also when no player or companion was found; the packet then keeps its initial
        // values.
        hero.send(PacketId::PlayerBuddies, packet);
    }

    void sendGoods(Hero& hero, NetPacket_IntString& unit) {
        NetPacket_SynchPlayersItems packet;
        // Stays -1 when the player or the worn goods of the unit are not found. A unit that wears
        // nothing differs from that: it gets its number and an empty list.
        packet.unitIndex = -1;
        const Hero* other = world.findHero(unit.text.c_str());
        const Wallet* worn =
            other ? world.get<Wallets>().find(*other, size_t(unit.value), Wallet_Worn) : nullptr;
        if (worn) {
            packet.unitIndex = unit.value;
            // Empty slots are left out, so each piece is described with its slot number.
            for (size_t slot = 0; slot < worn->slots.size(); ++slot)
                if (worn->slots[slot]) packet.goods.push_back(worn->slots[slot].describe(slot));
        }
        hero.send(PacketId::PlayerGoods, packet);
    }
};

} // namespace

std::unique_ptr<Feature> make_profiles(World& world) {
    return std::make_unique<Profiles>(world);
}

} // namespace peers
