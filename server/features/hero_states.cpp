#include "server/features/hero_states.h"

#include "Classes/netpkt/common_records.h"

using namespace Hollowmere;

namespace peers {

void HeroStates::All::SerializeXml(XmlNode& node, int load) {
    std::array<int32_t, KindCount> values;
    std::array<uint64_t, KindCount> ends;
    for (size_t i = 0; i < KindCount; ++i) values[i] = states[i].value, ends[i] = states[i].until;
    keep(node, load, "values", values);
    keep(node, load, "until", ends);
    for (size_t i = 0; i < KindCount; ++i) states[i] = {values[i], ends[i]};
}

HeroStates::HeroStates(World& theWorld) : Feature(theWorld) {
    subject("HeroState", &HeroStates::write);
}

void HeroStates::set(Hero& hero, Kind kind, int32_t value, uint64_t until) {
    of_[hero].states[kind] = {value, until};
    hero.send(PacketId::SynchHeroState,
              NetPacket_IntInt64(int64_t(kind) << 32 | uint32_t(value), int64_t(until)));
}

void HeroStates::write(const Hero& hero, XmlNode& root) {
    XString text;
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
