/*
 * Keeps a small table of bonuses for each hero, which run out by use, by time or both. Foods add
 * to an entry, fights use it up, and the tick clears entries whose end has passed. These changes
 * all go through set, which stores the entry and sends it to the client.
 */
#include "server/features/hero_states.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/rules/hero_states_rules.h"
#include "server/award.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** States that some foods give in addition to the effect in their record. */
constexpr struct {
    const char* item;
    HeroStates::Kind kind;
    int32_t value;
} kHelpful[] = {
    {"三更茶", HeroStates::SavesStamina, 20},
    {"灯鱼汤", HeroStates::SavesStamina, 10},
    {"孟婆家的汤", HeroStates::MoreExperience, 5},
    {"百鬼锅", HeroStates::MoreExperience, 10},
};

} // namespace

void HeroStates::All::SerializeXml(XmlNode& node, int load) {
    std::array<int32_t, KindCount> values;
    std::array<uint64_t, KindCount> ends;
    for (size_t i = 0; i < KindCount; ++i) values[i] = states[i].value, ends[i] = states[i].until;
    keep(node, load, "values", values);
    keep(node, load, "until", ends);
    // Copying back after both calls puts whatever keep has loaded into the states.
    for (size_t i = 0; i < KindCount; ++i) states[i] = {values[i], ends[i]};
}

HeroStates::HeroStates(World& theWorld) : Feature(theWorld) {
    subject("HeroState", &HeroStates::write);
}

void HeroStates::set(Hero& hero, Kind kind, int32_t value, uint64_t until) {
    of_[hero].states[kind] = {value, until};
    // The kind travels in the upper 32 bits and the value in the lower ones: kind 1 with value 5
    // is 4294967301. The cast to unsigned stops the sign of a negative value from overwriting the
    // kind.
    hero.send(PacketId::SynchHeroState,
              NetPacket_IntInt64(int64_t(kind) << 32 | uint32_t(value), int64_t(until)));
}

void HeroStates::consumed(Hero& hero, const ItemAttribute& item) {
    for (const auto& [name, kind, value] : kHelpful)
        if (item.Name == name) {
            const State now = get(hero, kind);
            // A negative value is left as it is. Otherwise the sum stops at INT32_MAX instead of
            // overflowing, and it is stored without an end.
            if (now.value >= 0) set(hero, kind, std::min(now.value, INT32_MAX - value) + value);
        }
}

int32_t HeroStates::staminaPrice(const Hero& hero, int32_t usual) {
    return StaminaPrice(usual, get(hero, SavesStamina).value);
}

void HeroStates::payStamina(Hero& hero, int32_t usual) {
    const int32_t price = staminaPrice(hero, usual);
    const State now = get(hero, SavesStamina);
    hero.setValue(Value_Stamina, hero.value(Value_Stamina) - price);
    // The state loses just the stamina it saved: a fight that costs 6 instead of 10 uses up 4
    // points.
    if (now.value > 0 && price < usual)
        set(hero, SavesStamina, now.value - (usual - price), now.until);
}

void HeroStates::teachMore(Hero& hero, Award& victory) {
    constexpr int64_t kMore = 30; // per cent
    const State now = get(hero, MoreExperience);
    const auto learned = victory.amounts.find(Value_Experience);
    // An award without experience does not use up a battle.
    if (now.value == 0 || learned == victory.amounts.end()) return;
    // The product is computed in 64 bits and rounded down: 99 points bring 29 more. A negative
    // value gives the bonus too, but is not counted down.
    learned->second += int32_t(learned->second * kMore / 100);
    if (now.value > 0) set(hero, MoreExperience, now.value - 1, now.until);
}

void HeroStates::tick() {
    for (const auto& hero : world.heroes())
        for (size_t kind = 0; kind < KindCount; ++kind) {
            const State& now = of_[*hero].states[kind];
            // An end of 0 never expires. Clearing also sets the value to 0, so each expiry is sent
            // once.
            if (now.value && now.until && int64_t(now.until) <= world.now())
                set(*hero, Kind(kind), 0);
        }
}

void HeroStates::write(const Hero& hero, XmlNode& root) {
    XString text;
    // Inactive states are written too, since the position in the text identifies the kind.
    for (const State& state : of_[hero].states) {
        XString pair;
        pair.Format("%lld,%d;", (long long)state.until, state.value);
        text += pair;
    }
    root.set_Text(text);
}

std::unique_ptr<Feature> make_hero_states(World& world) {
    return std::make_unique<HeroStates>(world);
}

} // namespace peers
