#pragma once

#include "Classes/att/classify.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <array>
#include <map>
#include <set>

namespace Hollowmere {

/** Numbers of the hero besides its money, as packets name them. */
enum SingleValueClassify : int32_t {
    SingleValue_HeroLevel = 19, // only announced: the hero's record has it
    SingleValue_Stamina = 20,
    SingleValue_ArenaRank = 21,
    SingleValue_VipLevel = 22, // worked out while the hero is loaded
    SingleValue_Experience = 23,
    SingleValue_BuddyRankExp = 24,
    SingleValue_BuddyRank = 25,
    SingleValue_TotalGold = 26, // ingots recharged in all
    SingleValue_SkillPoints = 27,
    SingleValue_SkyLamps = 28,
    SingleValue_DailyLogin = 29, // days in a row * 2 + 1 when today's award was taken
    SingleValue_StaminaBought = 30,
    SingleValue_LevelGifts = 31, // bit n: row n was taken
    SingleValue_TotalLoginDays = 32,
    SingleValue_FormationPower = 33,
    SingleValue_VipGifts = 34, // bit n: that of VIP level n was taken
    SingleValue_FreeSweeps = 35,
    SingleValue_SharesLeft = 36,
    SingleValue_End = 40,
};

enum SingleValueUint64Classify : int32_t {
    Uint64Value_TotalLoginGifts = 1, // bit n: row n was taken
    Uint64Value_End = 40,
};

/** How a change is shown to the player. */
enum ValueChangedEvent : int32_t { ValueChanged_Shown = 0, ValueChanged_Silent = 1 };

/** The part of the hero that has its money and its numbers.
 *
 * The server owns them: what changes them here takes the new amount, not a difference, and then
 * tells the listeners both. */
class HeroValues {
public:
    static constexpr int32_t kMostMoney = 1'000'000'000;

    using SingleValueEvent = void(SingleValueClassify, int value, int change, ValueChangedEvent);

    PYX::MultDelegate<void(MoneyClassify, int amount, int change, ValueChangedEvent)>
        CurrencyChanged;
    /** Levels of any unit, and the experience of buddies, are told with the unit's RankId in place
     *  of the change. */
    PYX::MultDelegate<SingleValueEvent> SingleValueChanged;
    PYX::MultDelegate<void(SingleValueUint64Classify, int64_t value, int64_t change)>
        Uint64ValueChanged;

    // What does not exist reads as 0, and changing it is refused.
    int get_Currency(MoneyClassify kind) const;
    int get_SingleValue(SingleValueClassify kind) const;
    uint64_t get_SingleValueUint64(SingleValueUint64Classify kind) const;
    bool ChgCurrency(MoneyClassify kind, int amount, ValueChangedEvent event);
    bool ModifySingleValue(SingleValueClassify kind, int value, ValueChangedEvent event);
    bool ModifySingleValueUint64(SingleValueUint64Classify kind, uint64_t value);

    /** Whether the hero can pay, or keep what it gains. `offer` leads a player who is short of
     *  ingots to the recharge. */
    bool TestChgCurrency(MoneyClassify kind, int64_t change, bool offer) const;
    int get_MaxStamina() const;

    /** The amounts recharged so far on each channel. */
    std::map<XString, std::set<int32_t>> ChargeRecords;
    uint32_t WalletUpdateSecs = 0; // until the treasure shop has new goods
    uint32_t NewbieEndTime = 0;
    uint32_t NewbieCharge = 0; // the next step of the recharge return
    int32_t NewbieGoods = 0;
    uint32_t ServerInfo = 0; // bit 0: the award for starting the game waits

protected:
    HeroValues() = default;
    ~HeroValues() = default;

    void readValues(XmlNode& document);
    /** What the gold recharged so far grants. */
    void fillVipLevel();
    /** Stores without a word to the listeners. */
    void setCurrency(MoneyClassify kind, int amount) { money_[kind] = amount; }
    void setSingleValue(SingleValueClassify kind, int value) {
        values_[kind - SingleValue_Stamina] = value;
    }
    virtual void onVipLevelChanged() = 0;
    void dropValueListeners();

private:
    std::array<int32_t, Money_Count> money_{};
    std::array<int32_t, SingleValue_End - SingleValue_Stamina> values_{};
    std::array<uint64_t, Uint64Value_End> longValues_{}; // the first is not used
};

} // namespace Hollowmere
