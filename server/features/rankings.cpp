/*
 * Answers a request for a ranking with at most 50 heroes, the best first. The order of the arena
 * is taken over as it is, while the other kinds are sorted by a number read from each hero. Only
 * the ranking by power is kept between requests, for all players together.
 */
#include "Classes/netpkt/battle_records.h"
#include "server/features/arena.h"
#include "server/features/powers.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr size_t kMostRows = 50;
// The client sends these numbers and gets them back, and `send` checks the range by the first and
// the last of them.
enum Ranking : int32_t { kByArena, kByPower, kByLevel, kByPrestige };

/** The rankings of all heroes, of four kinds. */
class Rankings : public Feature {
public:
    explicit Rankings(World& theWorld) : Feature(theWorld) {
        answer(Request::Rankings, &Rankings::send);
    }

private:
    int32_t valueOf(int32_t kind, const Hero& hero) {
        return kind == kByPower      ? world.get<Powers>().of(hero)
               : kind == kByPrestige ? hero.value(Value_Prestige)
                                     : hero.level();
    }

    using Rows = std::vector<std::pair<int32_t, const Hero*>>;

    /** Computes the power of all heroes at most once a minute, because it depends on all their
     *  goods. */
    Rows sorted(int32_t kind) {
        constexpr int64_t kMinute = 60;
        if (kind != kByPower) return sort(kind);
        // After a computation at second 1000, a request at 1059 gets the kept rows and one at 1060
        // sorts anew.
        if (world.now() - lookedUp_ >= kMinute) {
            lookedUp_ = world.now();
            byPower_ = sort(kind);
        }
        return byPower_;
    }

    Rows sort(int32_t kind) {
        Rows rows;
        // The arena's rows all get the value 0, so that the stable sort below leaves their order
        // alone.
        if (kind == kByArena)
            for (const Hero* hero : world.get<Arena>().ranking()) rows.emplace_back(0, hero);
        else
            for (const auto& hero : world.heroes())
                rows.emplace_back(valueOf(kind, *hero), hero.get());
        std::stable_sort(rows.begin(), rows.end(), [](const auto& one, const auto& other) {
            return one.first > other.first;
        });
        if (rows.size() > kMostRows) rows.resize(kMostRows);
        return rows;
    }

    void send(Hero& hero, NetPacket_Int& kind) {
        // Other numbers get no answer; `valueOf` would take them for the level.
        if (kind.value < kByArena || kind.value > kByPrestige) return;
        NetPacket_TopList packet;
        packet.type = kind.value;
        // Level, name and look are read now, even where the value and the order by power are up to
        // a minute old.
        for (const auto& [value, other] : sorted(kind.value))
            packet.rows.push_back({other->level(), value, XString(other->name), other->look()});
        hero.send(PacketId::Rankings, packet);
    }

    int64_t lookedUp_ = 0;
    Rows byPower_;
};

} // namespace

std::unique_ptr<Feature> make_rankings(World& world) {
    return std::make_unique<Rankings>(world);
}

} // namespace peers
