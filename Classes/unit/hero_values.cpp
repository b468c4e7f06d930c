/*
 * Keeps the hero's money and numbers in arrays indexed by kind, fills them from the hero's
 * document and reports later changes. Loading stores values silently; the VIP level is not in the
 * document and must be computed after the total of recharged ingots has been read. Later changes
 * replace the stored amount first and then call the listeners with the new amount and the
 * difference, so a listener that queries the hero sees the new state.
 */
#include "Classes/unit/hero_values.h"

#include "Classes/application/payment.h"
#include "Classes/att/attribute_content.h"
#include "engine/clock.h"
#include "framework/translation.h"
#include "framework/xml_values.h"

namespace Hollowmere {

namespace {

struct ValueField {
    const char* attribute;
    SingleValueClassify kind;
};

// Pairs each attribute of the document with the number it fills. The VIP level is absent because
// fillVipLevel derives it from TotalGold.
constexpr ValueField kValueFields[] = {
    {"Stamina", SingleValue_Stamina},
    {"Rank", SingleValue_ArenaRank},
    {"Exp", SingleValue_Experience},
    {"BExp", SingleValue_BuddyRankExp},
    {"BLvl", SingleValue_BuddyRank},
    {"TotalGold", SingleValue_TotalGold},
    {"SP", SingleValue_SkillPoints},
    {"SkyLamp", SingleValue_SkyLamps},
    {"Days", SingleValue_DailyLogin},
    {"BuyStaNum", SingleValue_StaminaBought},
    {"LevelAward", SingleValue_LevelGifts},
    {"LoginDays", SingleValue_TotalLoginDays},
    {"VipGift", SingleValue_VipGifts},
    {"FormationFightPower", SingleValue_FormationPower},
    {"FreeSweepLeftNum", SingleValue_FreeSweeps},
    {"ShareLeftNum", SingleValue_SharesLeft},
};

// The order matters: entry i fills the kind Money_GhostCrystals + i, so "c4" goes to
// Money_GhostCrystals + 2.
constexpr const char* kMoneyFields[] = {"c2", "c3", "c4", "c5", "c6", "c7"};

template <class Value>
Value read(XmlNode& node, const char* name) {
    Value value{};
    SerializeXmlAttCvtEx(1, node, name, value);
    return value;
}

/** Stops at the first missing entry, because the counts may be wrong. */
std::map<XString, std::set<int32_t>> readChargeRecords(XmlNode& document) {
    std::map<XString, std::set<int32_t>> records;
    XString key;
    const auto channels = read<int32_t>(document, "CRMAPSIZE");
    for (int32_t i = 0; i < channels; ++i) {
        key.Format("CR_%d_Name", i);
        const XString* name = document.FindAttrib(key);
        if (!name) break;
        // The entry is created even if no amount follows. A channel name that occurs twice shares
        // one set, and equal amounts are kept once.
        std::set<int32_t>& amounts = records[*name];
        key.Format("CR_%d_Size", i);
        const auto count = read<int32_t>(document, key);
        for (int32_t j = 0; j < count; ++j) {
            // Amounts are keyed by the channel's name, not its index: the first amount of a
            // channel "abc" is in CR_abc_0_Value. A missing one ends only this channel.
            key.Format("CR_%s_%d_Value", name->c_str(), j);
            if (!document.FindAttrib(key)) break;
            amounts.insert(read<int32_t>(document, key));
        }
    }
    return records;
}

/** The difference of two amounts; it wraps around like the numbers on the wire. */
int32_t difference(uint32_t before, uint32_t after) {
    // Unsigned subtraction can't overflow: from 100 to 70 it gives 4294967266, which becomes -30.
    return int32_t(after - before);
}

} // namespace

int HeroValues::get_Currency(MoneyClassify kind) const {
    // The cast turns a negative kind into a huge index, so one comparison rejects both ends.
    return size_t(kind) < money_.size() ? money_[size_t(kind)] : 0;
}

int HeroValues::get_SingleValue(SingleValueClassify kind) const {
    // The array starts at the stamina, so the VIP level, 22, is at index 2. The hero's level, 19,
    // lies before it and gives 0.
    return kind >= SingleValue_Stamina && kind < SingleValue_End
               ? values_[size_t(kind - SingleValue_Stamina)]
               : 0;
}

uint64_t HeroValues::get_SingleValueUint64(SingleValueUint64Classify kind) const {
    return size_t(kind) < longValues_.size() ? longValues_[size_t(kind)] : 0;
}

bool HeroValues::ChgCurrency(MoneyClassify kind, int amount, ValueChangedEvent event) {
    if (size_t(kind) >= money_.size()) return false;
    const int before = std::exchange(money_[size_t(kind)], amount);
    CurrencyChanged(kind, amount, difference(uint32_t(before), uint32_t(amount)), event);
    return true;
}

bool HeroValues::ModifySingleValue(SingleValueClassify kind, int value, ValueChangedEvent event) {
    if (kind < SingleValue_Stamina || kind >= SingleValue_End) return false;
    const int before = std::exchange(values_[size_t(kind - SingleValue_Stamina)], value);
    // The hook runs after the value is stored and before the listeners, so they find the name and
    // VIP mark already updated.
    if (kind == SingleValue_VipLevel) onVipLevelChanged();
    SingleValueChanged(kind, value, difference(uint32_t(before), uint32_t(value)), event);
    return true;
}

bool HeroValues::ModifySingleValueUint64(SingleValueUint64Classify kind, uint64_t value) {
    if (kind < 1 || kind >= Uint64Value_End) return false;
    const uint64_t before = std::exchange(longValues_[size_t(kind)], value);
    Uint64ValueChanged(kind, int64_t(value), int64_t(value - before));
    return true;
}

bool HeroValues::TestChgCurrency(MoneyClassify kind, int64_t change, bool offer) const {
    // The sum has 64 bits, so that adding to a large amount can't overflow before it is compared.
    // A negative change is a price: 30 held and -50 give -20, which is refused.
    const int64_t amount = get_Currency(kind) + change;
    if (change == 0) return true;
    // Income is refused when it would pass the limit: 999,999,990 held and 20 more is too much.
    if (change > 0) return amount <= kMostMoney;
    if (amount >= 0) return true;
    if (kind == Money_Ingots && offer)
        GamePayment::shared()->notifyChargeGold(TR("元宝数量不足，是否充值？"));
    return false;
}

int HeroValues::get_MaxStamina() const {
    const VipCapability* vip =
        RowOrLast(theAtt.VipCapabilities, get_SingleValue(SingleValue_VipLevel));
    return vip ? vip->MaxStamina : 0;
}

void HeroValues::readValues(XmlNode& document) {
    for (int i = 0; i < int(std::size(kMoneyFields)); ++i)
        money_[size_t(Money_GhostCrystals + i)] = read<int32_t>(document, kMoneyFields[i]);
    for (const auto& [attribute, kind] : kValueFields)
        setSingleValue(kind, int(read<uint32_t>(document, attribute)));
    longValues_[Uint64Value_TotalLoginGifts] = read<uint64_t>(document, "TotalLoginAward");
    ChargeRecords = readChargeRecords(document);
    WalletUpdateSecs = read<uint32_t>(document, "TWalletUpdateSecs");
    const auto secondsLeft = read<uint32_t>(document, "NewbieEndTime");
    // The document gives the seconds left, which become a time on the local clock. 0 stays 0 and
    // so remains distinct from an end time.
    NewbieEndTime = secondsLeft ? uint32_t(pane::Clock::seconds()) + secondsLeft : 0;
    NewbieCharge = read<uint32_t>(document, "NewbieCharge");
    NewbieGoods = read<int32_t>(document, "NewbieGoods");
}

void HeroValues::fillVipLevel() {
    const auto& levels = theAtt.VipCapabilities;
    size_t reached = 0;
    // Counts the rows whose threshold is reached, which needs a table in ascending order. With
    // thresholds 0, 100 and 500, a total of 250 reaches two rows and gives level 1. An empty
    // table, or a total below the first row, gives 0.
    while (reached < levels.size() &&
           levels[reached].TotalGold <= get_SingleValue(SingleValue_TotalGold))
        ++reached;
    setSingleValue(SingleValue_VipLevel, reached ? int(reached) - 1 : 0);
}

void HeroValues::dropValueListeners() {
    CurrencyChanged.clear();
    SingleValueChanged.clear();
    Uint64ValueChanged.clear();
}

} // namespace Hollowmere
