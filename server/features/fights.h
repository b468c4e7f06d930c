#pragma once

#include "Classes/netpkt/battle_records.h"
#include "server/award.h"
#include "server/feature.h"
#include "server/fight.h"
#include "server/map_file.h"

namespace peers {

/** A record of the tables that says how strong the opponents are. */
template <class Record>
concept TellsStrength = requires(const Record& record) {
    record.Recommend;
    record.MonsterLv;
};

/** Battles of heroes, and what they bring. */
class Fights : public Feature {
public:
    explicit Fights(World& world);

    struct Place {
        uint8_t slot;
        size_t unit; // 0 is the hero, n the n-th companion
    };
    /** Where the hero and its companions stand in a battle. */
    std::vector<Place> placesOf(const Hero& hero);

    /** The hero with the companions of its formation. */
    Team teamOf(const Hero& hero);
    /** What losers are told of those who have beaten them. */
    struct Advice {
        int32_t recommendedPower = 0, monsterLevel = 0;
        Advice() = default;
        Advice(int32_t power, int32_t level) : recommendedPower(power), monsterLevel(level) {}
        template <TellsStrength Record>
        Advice(const Record& record) : Advice(record.Recommend, record.MonsterLv) {}
    };
    /** A battle that waits on a map. */
    struct Encounter {
        Team opponents;          // nobody when the unit is no monster
        Award prize;             // with other drops each time
        int32_t doublePrice = 0; // ingots for twice as much, where that is offered
        Advice advice;
    };
    static Encounter encounterAt(const std::string& scene, uint32_t unitId);
    static Team opponentsAt(const std::string& scene, uint32_t unitId) {
        return encounterAt(scene, unitId).opponents;
    }
    /** The hero's team against others, whether somebody looks on or not; the map is a file below
     *  scene/. Another hero's team is `teamOf` it. */
    Battle fightFor(const Hero& hero, const std::string& map, const Team& opponents);
    /** The player watches the battle now, and then reads what came of it: the record of an award
     *  tells which kind of battle it was. Nothing is given here. */
    template <class Record>
    void show(const Hero& hero, const Record& award, const Battle& battle) {
        hero.send(packetOf(award), award);
        hero.send(Hollowmere::PacketId::BattleSimulate, battle.record);
    }
    /** Where a battle takes place, for clients. A chest is none, and sweeping only tells its prize.
     */
    enum Kind : uint8_t {
        kDungeon = 0,
        kBanquet = 2,
        kHellRoad = 3,
        kSamsara = 4,
        kFriend = 7,
        kSweep = 0x80,
        kChest = 0x81,
    };
    /** With the end of a fight in a dungeon: a loser reads advice, a winner what the victory
     * brings. */
    void show(const Hero& hero, const Award& victory, const Battle& battle, const Advice& advice,
              Kind kind = kDungeon);
    /** The prize alone, without a battle: give it before, for the client looks whether the hero has
     *  risen by it. */
    void show(const Hero& hero, const Award& prize, Kind kind);
    /** What a victory brings, and as much experience for each companion that fought. */
    void reward(Hero& hero, const Award& victory);

    /** Players may watch it later, by Request::OldBattle with this number, and read the text at its
     * end. It is kept as long as a feature lists it (Feature::listBattles). */
    _GUID remember(const Battle& battle, const std::string& text);

private:
    static constexpr Hollowmere::PacketId packetOf(const Hollowmere::NetPacket_BattleAward&) {
        return Hollowmere::PacketId::BattleAward;
    }
    static constexpr Hollowmere::PacketId packetOf(const Hollowmere::NetPacket_AthleticsAward&) {
        return Hollowmere::PacketId::AthleticsAward;
    }
    static constexpr Hollowmere::PacketId packetOf(const Hollowmere::NetPacket_RobKitchenAward&) {
        return Hollowmere::PacketId::RobKitchenAward;
    }
    static constexpr Hollowmere::PacketId packetOf(const Hollowmere::NetPacket_RobSoulAward&) {
        return Hollowmere::PacketId::RobSouls;
    }
    static constexpr Hollowmere::PacketId packetOf(const Hollowmere::NetPacket_GlobalBoss_Award&) {
        return Hollowmere::PacketId::GlobalBossAward;
    }

    struct Remembered {
        _GUID number;
        std::string text;
        std::string record; // as base64
        void SerializeXml(XmlNode& node, int load);
    };

    void SerializeXml(XmlNode& node, int load) override;
    void replay(Hero& hero, Hollowmere::NetPacket_Guid& number);

    /** Why the hero can't fight that unit, or open that chest; empty when nothing is against it. */
    std::string objection(const Hero& hero, const std::string& scene, uint32_t unitId,
                          const PlacedUnit& unit);
    void request(Hero& hero, Hollowmere::NetPacket_IntString& place);
    void sweep(Hero& hero, Hollowmere::NetPacket_IntIntString& place);
    bool order(Hero& hero, std::istream& words);

    /** Those that nobody can read of any more. */
    void forget();

    static constexpr size_t kMoreRemembered = 200; // until some are forgotten
    size_t mostRemembered_ = kMoreRemembered;
    std::vector<Remembered> remembered_; // the oldest first
};

/** Base of the features with fights of their own on a map, besides Feature. */
class FightingPlace {
public:
    virtual ~FightingPlace() = default;
    /** The hero stands before a monster there. False when it isn't theirs. */
    virtual bool fightAt(Hero& hero, const std::string& scene) = 0;
};

} // namespace peers
