/*
 * Raises a hero's rank by prestige and pays a salary for it once a day. The rank and the prestige
 * are values of the hero, while State only remembers today's payment. findNext decides whether a
 * promotion is possible, both for the request and for the tip that announces it. Salaries and
 * gifts go through Awards, and the payment mark or the rank changes only after they were accepted.
 */
#include "Classes/rules/buddy_rank_rules.h"

#include "Classes/netpkt/common_records.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/tips.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr const char* kTip = "BuddyPrestige"; // tip: the next rank can be reached

/** The rank of a hero as a leader of companions. It improves the whole team, pays a daily salary,
 *  and rises with the prestige. */
class BuddyRank : public Feature {
public:
    explicit BuddyRank(World& theWorld) : Feature(theWorld) {
        answer(Request::TakeSalary, &BuddyRank::paySalary);
        answer(Request::RaiseBuddyRank, &BuddyRank::rise);
        subject("BuddyRank", &BuddyRank::write);
    }

private:
    struct State {
        int32_t paid = 0; // whether today's salary was paid
        void SerializeXml(XmlNode& node, int load) { keep(node, load, "A", paid); }
    };

    /** The next rank if the hero has enough prestige; else null. */
    static const BuddyRankAttribute* findNext(const Hero& hero) {
        // Rank 3 looks at row 4. After the last row there is no next rank, however much prestige
        // the hero has.
        const auto next = size_t(hero.value(Value_BuddyRank)) + 1;
        if (next >= theAtt.BuddyRanks.size()) return nullptr;
        const BuddyRankAttribute& row = theAtt.BuddyRanks[next];
        return hero.value(Value_Prestige) >= row.Exp ? &row : nullptr;
    }

    void write(const Hero& hero, XmlNode& root) { of_[hero].SerializeXml(root, 0); }

    void nextDay(Hero& hero) override {
        of_[hero].paid = 0;
        hero.send(PacketId::TakeSalary, NetPacket_Int(0));
    }

    // The unit's number is not used, so the bonus is the same for the hero and the companions.
    void strengthen(const Hero& hero, size_t, BattleData& sum) override {
        sum += BuddyRankStatistics(hero.value(Value_BuddyRank));
    }

    void paySalary(Hero& hero, NetPacket_Null&) {
        const auto* row = RowOrLast(theAtt.BuddyRanks, hero.value(Value_BuddyRank));
        if (!row || of_[hero].paid) return hero.refuse("你已领取俸禄，请明天再来");
        const Award salary =
            Award().add(Money_Paper, row->SalaryMoney).add(Value_Prestige, row->SalaryPrestige);
        // If the salary is refused, paid stays 0 and the player can ask again on the same day.
        if (!world.get<Awards>().give(hero, salary)) return;
        of_[hero].paid = 1;
        hero.send(PacketId::TakeSalary, NetPacket_Int(1));
        world.get<Activities>().count(hero, Activity::TakeSalary);
        // The salary may contain the prestige that the next rank still lacked.
        if (const auto* next = findNext(hero))
            world.get<Tips>().add(hero, kTip, next->Name.c_str());
    }

    void rise(Hero& hero, NetPacket_Null&) {
        if (!findNext(hero)) return hero.refuse("声望不足");
        const int32_t next = hero.value(Value_BuddyRank) + 1;
        const auto* gifts = RowOrLast(theAtt.BuddyRankGifts, next);
        Awards& awards = world.get<Awards>();
        // The gifts come before the rank: if they are refused, the hero keeps the old rank and can
        // try again.
        if (gifts && !gifts->Items.empty() &&
            !awards.give(hero, awards.asShown(hero, Award().add(gifts->Items))))
            return;
        hero.setValue(Value_BuddyRank, next);
        // Prestige is compared but not spent, so it may already suffice for another promotion,
        // which the tip then names.
        if (const auto* further = findNext(hero))
            world.get<Tips>().add(hero, kTip, further->Name.c_str());
        else
            world.get<Tips>().remove(hero, kTip);
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_buddy_rank(World& world) {
    return std::make_unique<BuddyRank>(world);
}

} // namespace peers
