#pragma once

#include "Classes/att/classify.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <array>
#include <map>
#include <set>

namespace Hollowmere {

/** Numbers of the hero other than money, as packets identify them. */
enum SingleValueClassify : int32_t {
    SingleValue_HeroLevel = 19, // only announced; stored in the hero's record
    SingleValue_Stamina = 20,
    SingleValue_ArenaRank = 21,
    SingleValue_VipLevel = 22, // computed when the hero is loaded
    SingleValue_Experience = 23,
    SingleValue_BuddyRankExp = 24,
    SingleValue_BuddyRank = 25,
    SingleValue_TotalGold = 26, // total of recharged ingots
    SingleValue_SkillPoints = 27,
    SingleValue_SkyLamps = 28,
    SingleValue_DailyLogin = 29, // days in a row * 2 + 1 if today's award was taken
    SingleValue_StaminaBought = 30,
    SingleValue_LevelGifts = 31, // bit n: gift of row n was taken
    SingleValue_TotalLoginDays = 32,
    SingleValue_FormationPower = 33,
    SingleValue_VipGifts = 34, // bit n: gift of VIP level n was taken
    SingleValue_FreeSweeps = 35,
    SingleValue_SharesLeft = 36,
    SingleValue_End = 40,
};

enum SingleValueUint64Classify : int32_t {
    Uint64Value_TotalLoginGifts = 1, // bit n: gift of row n was taken
    Uint64Value_End = 40,
};

/** How the player is told about a change. */
enum ValueChangedEvent : int32_t { ValueChanged_Shown = 0, ValueChanged_Silent = 1 };

/** The part of the hero that contains its money and numbers.
 *
 *  The server owns them: functions that change them take the new amount, not a difference, and pass
 *  both to the listeners. */
class HeroValues {
public:
    static constexpr int32_t kMostMoney = 1'000'000'000;

    using SingleValueEvent = void(SingleValueClassify, int value, int change, ValueChangedEvent);

    PYX::MultDelegate<void(MoneyClassify, int amount, int change, ValueChangedEvent)>
        CurrencyChanged;
    /** For levels of any unit and the experience of buddies, `change` is the unit's RankId. */
    PYX::MultDelegate<SingleValueEvent> SingleValueChanged;
    PYX::MultDelegate<void(SingleValueUint64Classify, int64_t value, int64_t change)>
        Uint64ValueChanged;

    // Invalid kinds return 0, and can't be changed.
    int get_Currency(MoneyClassify kind) const;
    int get_SingleValue(SingleValueClassify kind) const;
    uint64_t get_SingleValueUint64(SingleValueUint64Classify kind) const;
    bool ChgCurrency(MoneyClassify kind, int amount, ValueChangedEvent event);
    bool ModifySingleValue(SingleValueClassify kind, int value, ValueChangedEvent event);
    bool ModifySingleValueUint64(SingleValueUint64Classify kind, uint64_t value);

    /** Whether the hero can pay, or receive, that amount. With `offer`, a player without enough
     *  ingots is led to the recharge. */
    bool TestChgCurrency(MoneyClassify kind, int64_t change, bool offer) const;
    int get_MaxStamina() const;

    /** The amounts recharged on each channel. */
    std::map<XString, std::set<int32_t>> ChargeRecords;
    uint32_t WalletUpdateSecs = 0; // seconds until the treasure shop has new goods
    uint32_t NewbieEndTime = 0;
    uint32_t NewbieCharge = 0; // the next step of the recharge return
    int32_t NewbieGoods = 0;
    uint32_t ServerInfo = 0; // bit 0: the award for starting the game is waiting

protected:
    HeroValues() = default;
    ~HeroValues() = default;

    void readValues(XmlNode& document);
    /** Sets the VIP level that the recharged ingots give. */
    void fillVipLevel();
    /** Stores the amount without calling listeners. */
    void setCurrency(MoneyClassify kind, int amount) { money_[kind] = amount; }
    void setSingleValue(SingleValueClassify kind, int value) {
        values_[kind - SingleValue_Stamina] = value;
    }
    virtual void onVipLevelChanged() = 0;
    void dropValueListeners();

private:
    std::array<int32_t, Money_Count> money_{};
    std::array<int32_t, SingleValue_End - SingleValue_Stamina> values_{};
    std::array<uint64_t, Uint64Value_End> longValues_{}; // the first one is not used
};

} // namespace Hollowmere
