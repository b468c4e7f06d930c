#pragma once

#include "Classes/att/classify.h"
#include "Classes/netpkt/Forward.h"
#include "framework/guid.h"

#include <array>
#include <cstdint>
#include <string>

namespace Hollowmere {
struct VipCapability;
}
namespace pyx_singlebyte {
class XmlNode;
}

namespace peers {

class GameSession;

/** Adds experience and subtracts the amounts for the next levels; returns the new level. Used for
 *  heroes and companions. At the last level, experience always fills the bar. */
int32_t levelAfter(int32_t level, int32_t& experience, int32_t more);

/** Numbers of a hero other than money, as used in packets and documents. The client calls them
 *  SingleValueClassify. */
enum HeroValue {
    Value_Stamina = 20,
    Value_Rank = 21,
    Value_VipLevel = 22, // computed from the recharged ingots
    Value_Experience = 23,
    Value_Prestige = 24, // never spent: the buddy ranks ask for its total
    Value_BuddyRank = 25,
    Value_TotalGold = 26,
    Value_SkillPoints = 27,
    Value_SkyLamps = 28,
    Value_DailyLogin = 29,
    Value_StaminaBought = 30, // times bought today
    Value_LevelGifts = 31,
    Value_LoginDays = 32,
    Value_Power = 33, // see Powers
    Value_VipGifts = 34,
    Value_First = Value_Stamina,
    Value_End = 40,
};

/** Materials stored at home, in the feature Home. The numbers are those of the items' effects plus
 *  4. */
enum HomeValue {
    HomeValue_Water = 14, // the foods are all values from here to HomeValue_Meat
    HomeValue_Meat = 18,
    HomeValue_SkySoul = 41,
    HomeValue_EarthSoul = 42,
    HomeValue_ForgeStones = 43,
    HomeValue_Phosphor = 44,
    HomeValue_LifeSoul = 45,
};

/** A player's hero. It lives as long as the world, so features can keep a pointer. Packets for a
 *  player who is away are dropped: the client loads everything when it returns.
 *
 *  Changes tell the player's client at once. */
class Hero {
public:
    // Never changed
    std::string name;
    uint8_t profession = 0;
    uint8_t sex = 0;
    uint32_t unitId = 0; // unique on all maps; also the key of the features' states
    _GUID awardToken;

    /** The client's secret for the return after a lost connection. Each login changes it. */
    _GUID guid;
    std::string guildName;   // shown to other players; empty without a guild
    int64_t ingotsSpent = 0; // in total

    // Position
    std::string scene; // a file below scene/
    int32_t x = 0, y = 0;

    /** Whether a player has loaded the hero, or is loading it. */
    bool online() const { return session_ != nullptr; }
    /** Whether the hero is loaded and visible to others. */
    bool inWorld() const;
    void send(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) const;
    // The client's functions of the same names do the reverse: its `tell` shows a box, its `refuse`
    // a notice.
    /** Shows a text that disappears by itself. */
    void tell(const std::string& text) const;
    /** Shows the reason for a refusal in a box that the player closes. */
    void refuse(const std::string& text) const;

    static constexpr int32_t kMostMoney = 1'000'000'000;

    int32_t money(Hollowmere::MoneyClassify kind) const { return money_[kind]; }
    /** Adds or subtracts; returns false, and changes nothing, when the result is out of range. */
    bool changeMoney(Hollowmere::MoneyClassify kind, int32_t change);
    /** Takes the price. If the hero has less, tells the player and returns false. */
    bool pay(Hollowmere::MoneyClassify kind, int32_t price);
    /** The refusal if that kind of money, or another amount, is missing. */
    static const char* shortageOf(int kind);

    int32_t value(HeroValue kind) const { return values_[kind - Value_First]; }
    void setValue(HeroValue kind, int32_t value);
    uint64_t longValue(int kind) const { return longValues_[kind]; }
    void setLongValue(int kind, uint64_t value);

    /** Money or another value, by its number. */
    int32_t amount(int kind) const;
    /** Call it only after checking that the change is possible. */
    void changeAmount(int kind, int32_t change);

    int32_t level() const { return level_; }
    void setLevel(int32_t level);
    /** Raises the level when the experience is sufficient. */
    void addExperience(int32_t experience);
    /** The level that follows from the recharged ingots. */
    int32_t vipLevel() const;
    /** The allowances of the VIP level; null without a table. */
    const Hollowmere::VipCapability* vip() const;

    /** Profession and sex in the form from which clients choose a portrait. */
    uint8_t look() const { return uint8_t(profession | sex << 4); }

    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);

private:
    friend class GameSession;

    GameSession* session_ = nullptr;
    int32_t level_ = 1;
    std::array<int32_t, Hollowmere::Money_Count> money_{};
    std::array<int32_t, Value_End - Value_First> values_{};
    std::array<uint64_t, 40> longValues_{}; // index 0 is not used
};

} // namespace peers
