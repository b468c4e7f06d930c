#pragma once

#include "Classes/netpkt/battle_records.h"
#include "server/award.h"
#include "server/feature.h"
#include "server/fight.h"
#include "server/map_file.h"

namespace peers {

/** A record type that contains the opponents' strength. */
template <class Record>
concept TellsStrength = requires(const Record& record) {
    record.Recommend;
    record.MonsterLv;
};

/** The battles of heroes, and their awards. */
class Fights : public Feature {
public:
    explicit Fights(World& world);

    struct Place {
        uint8_t slot;
        size_t unit; // 0 is the hero, n the n-th companion
    };
    /** The positions of the hero and its companions in a battle. */
    std::vector<Place> placesOf(const Hero& hero);

    /** The hero and the companions in its formation. */
    Team teamOf(const Hero& hero);
    /** Texts for the loser about the winners' strength. */
    struct Advice {
        int32_t recommendedPower = 0, monsterLevel = 0;
        Advice() = default;
        Advice(int32_t power, int32_t level) : recommendedPower(power), monsterLevel(level) {}
        template <TellsStrength Record>
        Advice(const Record& record) : Advice(record.Recommend, record.MonsterLv) {}
    };
    /** A battle that is possible on a map. */
    struct Encounter {
        Team opponents;          // empty when the unit is no monster
        Award prize;             // drawn again each time
        int32_t doublePrice = 0; // ingots for the double award, if that is offered
        Advice advice;
    };
    static Encounter encounterAt(const std::string& scene, uint32_t unitId);
    static Team opponentsAt(const std::string& scene, uint32_t unitId) {
        return encounterAt(scene, unitId).opponents;
    }
    /** Computes a battle of the hero's team; `map` is a path below scene/. For another hero's team
     *  use `teamOf`. In dungeons, monsters far above the hero's level are harder to hurt. */
    Battle fightFor(const Hero& hero, const std::string& map, const Team& opponents,
                    int32_t monsterLevel = 0);
    /** The player watches the battle now and then sees its result: the type of the award's record
     *  tells the client the kind of battle. This function gives no award. */
    template <class Record>
    void show(const Hero& hero, const Record& award, const Battle& battle) {
        hero.send(packetOf(award), award);
        hero.send(Hollowmere::PacketId::BattleSimulate, battle.record);
    }
    using Kind = Hollowmere::NetPacket_BattleAward::Kind;
    using enum Hollowmere::NetPacket_BattleAward::Kind;
    /** Shows a fight in a dungeon. The client shows the award after a victory, else the advice. */
    void show(const Hero& hero, const Award& victory, const Battle& battle, const Advice& advice,
              Kind kind = kDungeon);
    /** Shows only the award, without a battle. Give it first, because the client compares the
     *  hero's level. */
    void show(const Hero& hero, const Award& prize, Kind kind);
    /** Gives the award of a victory, and the same experience to each companion that fought. */
    void reward(Hero& hero, const Award& victory);
    /** The award of a victory with all its stars contains more. */
    static Award praised(Award prize, const Battle& victory);
    /** Gives the hero's companions in the formation the experience that the hero gets. */
    void teachCompanions(Hero& hero, const Award& award);

    /** Stores a battle. Players can watch it later, by Request::OldBattle with the returned number,
     *  and see the text at its end. It is stored as long as a feature lists it (listBattles). */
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

    /** The same with bundles of paper money as a sum: they are opened as soon as they arrive. */
    Award withMoneyCounted(const Hero& hero, const Award& prize);

    struct Remembered {
        _GUID number;
        std::string text;
        std::string record; // encoded as base64
        void SerializeXml(XmlNode& node, int load);
    };

    void SerializeXml(XmlNode& node, int load) override;
    void replay(Hero& hero, Hollowmere::NetPacket_Guid& number);

    /** The reason why the hero can't fight that unit, or open that chest; empty when it can. */
    std::string objection(const Hero& hero, const std::string& scene, uint32_t unitId,
                          const PlacedUnit& unit);
    void request(Hero& hero, Hollowmere::NetPacket_IntString& place);
    void sweep(Hero& hero, Hollowmere::NetPacket_IntIntString& place);
    bool order(Hero& hero, std::istream& words);

    /** Deletes the battles that no player can watch any more. */
    void forget();

    static constexpr size_t kMoreRemembered = 200; // new battles between two calls of forget
    size_t mostRemembered_ = kMoreRemembered;
    std::vector<Remembered> remembered_; // the oldest one first
};

/** A second base class for features with their own fights on a map. */
class FightingPlace {
public:
    virtual ~FightingPlace() = default;
    /** Fights the monster in front of the hero. Returns false on a map of another feature. */
    virtual bool fightAt(Hero& hero, const std::string& scene) = 0;
};

} // namespace peers
