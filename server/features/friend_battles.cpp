/*
 * Lets a hero fight a unit of the map together with members of its guild. The client first asks
 * for helpers, and the IDs offered are kept in the hero's state; the request to fight then places
 * them by position, so without an earlier offer the hero stands alone. A fight runs through the
 * objections, the team, the battle and its display, and after a victory through payment, award and
 * thanks. Helpers receive a tip, and their prestige waits in their own state until they follow it.
 */
#include "Classes/netpkt/event_records.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/fights.h"
#include "server/features/formations.h"
#include "server/features/skills.h"
#include "server/features/tips.h"
#include "server/features/wallets.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

// Encounters are looked up in this scene, and a request has to name it; the battle itself takes
// place in kGround.
constexpr const char* kMap = "friend.scene";
constexpr const char* kGround = "battle-friend.scene";
constexpr const char* kThanksTip = "FriendBattle";
constexpr int32_t kThanks = 20;     // prestige for a hero who has helped
constexpr int32_t kMostThanks = 10; // thanks a day

/** Fights against enemies that are too strong for one hero. Three members of the hero's guild help,
 *  even if they are offline. */
class FriendBattles : public Feature {
public:
    explicit FriendBattles(World& theWorld) : Feature(theWorld) {
        answer(Request::FriendBattleFriends, &FriendBattles::invite);
        answer(Request::FriendBattle, &FriendBattles::fightTogether,
               Hollowmere::Feature::FriendBattles);
        subject("FriendBattle", &FriendBattles::write);
    }

private:
    struct State {
        // Holds no unit twice, because objection refuses a unit that is already listed.
        std::vector<uint32_t> beaten; // units of the map, beaten today
        int32_t helped = 0;           // number of battles in which it helped others today
        // Outlives the change of day, since nextDay leaves it alone; tipFollowed empties it.
        int32_t thanks = 0;           // prestige that was not collected yet
        // The helper at index i belongs to index i + 1 of the slots in the request, because index
        // 0 there is the hero.
        std::vector<uint32_t> allies; // the helpers offered last; 0: none
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "beaten", beaten);
            keep(node, load, "helped", helped);
            keep(node, load, "thanks", thanks);
            keep(node, load, "allies", allies);
        }
    };

    std::vector<XString> passed(const Hero& hero) {
        std::vector<XString> keys;
        for (const uint32_t unit : of_[hero].beaten)
            keys.push_back(XString(std::to_string(unit) + "@" + kMap));
        return keys;
    }

    void write(const Hero& hero, XmlNode& root) {
        keep(root, 0, "AB", of_[hero].helped);
        XString text;
        for (const XString& key : passed(hero)) text += key + "\n";
        root.set_Text(text);
    }

    // Sends the whole list rather than the change, so the same packet serves a victory and the
    // reset of a new day.
    void tellPassed(const Hero& hero) {
        NetPacket_FriendBattle_SynchPassed packet;
        packet.passed = passed(hero);
        hero.send(PacketId::FriendBattleSynch, packet);
    }

    void nextDay(Hero& hero) override {
        of_[hero].beaten.clear();
        of_[hero].helped = 0;
        tellPassed(hero);
        hero.send(PacketId::FriendBattleAssist, NetPacket_Int(0));
    }

    // Without the test for an empty name, all heroes without a guild would count as members of the
    // same one.
    static bool areTogether(const Hero& hero, const Hero& other) {
        return !hero.guildName.empty() && other.guildName == hero.guildName && &other != &hero;
    }

    void invite(Hero& hero, NetPacket_Null&) {
        NetPacket_FriendBattle_FlushFriends packet;
        std::vector<const Hero*> members;
        for (const auto& other : world.heroes())
            if (areTogether(hero, *other)) members.push_back(other.get());
        // Shuffled before the list is cut to the places of the packet, so that a large guild does
        // not offer the same members each time.
        std::shuffle(members.begin(), members.end(), chance());
        std::vector<uint32_t>& allies = of_[hero].allies;
        // Drops the previous offer. With two members and three places, the third ID stays 0, which
        // teamFor takes as nobody.
        allies.assign(packet.friends.size(), 0);
        for (size_t i = 0; i < std::min(members.size(), allies.size()); ++i) {
            allies[i] = members[i]->unitId;
            packet.friends[i].name = XString(members[i]->name);
            packet.friends[i].level = uint8_t(members[i]->level());
            packet.friends[i].look = members[i]->look();
        }
        hero.send(PacketId::FriendBattleFriends, packet);
    }

    /** The members that the request places into open slots of one of the hero's formations. The
     *  value 0 means the first slot for one of the helpers, and no slot for the others. */
    Team teamFor(const Hero& hero, const NetPacket_FriendBattle_StartBattle& wish) {
        Team team;
        // The request gives an index into this list, not the ID of a formation, so its order has
        // to match the client's. An unknown index leaves the formation null and the team empty,
        // which fightTogether refuses.
        const auto& learned = world.get<Formations>().learned(hero);
        if (wish.formation < learned.size())
            team.formation = theAtt.Find<FormationIntensifyAttribute>(learned[wish.formation].id);
        if (!team.formation) return team;
        std::vector<const Hero*> heroes{&hero};
        for (const uint32_t unit : of_[hero].allies) {
            // Membership is tested again, because a helper can have changed guilds since the
            // offer. A null takes the place of one who is gone, so that the others keep their
            // index in wish.slots.
            const Hero* ally = unit ? world.findHero(unit) : nullptr;
            heroes.push_back(ally && areTogether(hero, *ally) ? ally : nullptr);
        }
        // Pads with nulls or cuts, so that every index of the loop is valid in wish.slots too.
        heroes.resize(wish.slots.size());
        // Bit n is set while slot n is open. With a layout of binary 10110, slots 1, 2 and 4 are
        // open; once the hero takes slot 1, binary 10100 remains, and a helper who also asks for
        // slot 1 is left out.
        uint32_t open = uint32_t(team.formation->Layout);
        for (size_t i = 0; i < heroes.size(); ++i) {
            const uint8_t slot = wish.slots[i];
            // The range has to be tested before the shift, since shifting by the width of the type
            // or more is undefined.
            if (!heroes[i] || slot >= Formations::kSlots || !(open >> slot & 1)) continue;
            open &= ~(1u << slot);
            Fighter& fighter = team.fighters.emplace_back();
            fighter.kind = BattleCodes::kPlayer;
            fighter.record = findTemplate(heroes[i]->profession, heroes[i]->sex);
            fighter.level = heroes[i]->level();
            fighter.name = heroes[i]->name;
            fighter.statistics = world.get<Wallets>().statistics(*heroes[i], 0);
            // The bonus belongs to the slot, so the same fighter gets other statistics in another
            // place.
            fighter.statistics += team.formation->Intensify[slot];
            fighter.slot = slot;
            fighter.skill = world.get<Skills>().skillOf(*heroes[i]);
        }
        return team;
    }

    // Returns the reason for a refusal, or an empty string when the fight may start. It changes
    // nothing.
    std::string objection(const Hero& hero, const NetPacket_FriendBattle_StartBattle& wish,
                          const Fights::Encounter& enemy) {
        const auto& beaten = of_[hero].beaten;
        if (!(wish.scene == kMap) || enemy.opponents.fighters.empty()) return "这里没有什么可打的";
        if (std::ranges::find(beaten, wish.unit) != beaten.end()) return "今天已经打赢过了";
        // Has to come before the test of the money, because a price of 0 would be covered by any
        // balance.
        if (wish.doubled && enemy.doublePrice < 1) return "此副本不开启奖励翻倍";
        if (wish.doubled && hero.money(Money_Ingots) < enemy.doublePrice)
            return Hero::shortageOf(Money_Ingots);
        return {};
    }

    /** The double award is only paid when there is an award. */
    void fightTogether(Hero& hero, NetPacket_FriendBattle_StartBattle& wish) {
        Fights& fights = world.get<Fights>();
        const Fights::Encounter enemy = Fights::encounterAt(kMap, wish.unit);
        // The team is built only when there is no objection. An empty team therefore covers both
        // kinds of refusal below, and the reason tells them apart.
        const std::string reason = objection(hero, wish, enemy);
        const Team team = reason.empty() ? teamFor(hero, wish) : Team();
        if (team.fighters.empty()) return hero.refuse(reason.empty() ? "没有人上阵" : reason);

        const Battle battle = fight(kGround, team, enemy.opponents, chance()());
        Award prize = enemy.prize;
        // Doubles before Fights::praised, which thus works on the doubled award.
        if (wish.doubled) prize.add(enemy.prize);
        prize = Fights::praised(std::move(prize), battle);
        // The result is shown and counted as an activity after a defeat too. Beyond that a defeat
        // costs no ingots and leaves the unit open for another try today.
        fights.show(hero, prize, battle, {enemy.advice.recommendedPower, 0}, Fights::kFriend);
        world.get<Activities>().count(hero, Activity::FightForFriend);
        if (!battle.won) return;
        if (wish.doubled) hero.changeMoney(Money_Ingots, -enemy.doublePrice);
        world.get<Awards>().grant(hero, prize); // the companions have not fought
        of_[hero].beaten.push_back(wish.unit);
        tellPassed(hero);
        // A Fighter carries a name but no reference to its hero, hence the search. The hero is
        // part of its own team and must not thank itself.
        for (const Fighter& fighter : team.fighters)
            if (Hero* ally = world.findHero(fighter.name); ally && ally != &hero)
                thank(*ally, hero);
    }

    void thank(Hero& ally, const Hero& hero) {
        State& state = of_[ally];
        ally.send(PacketId::FriendBattleAssist, NetPacket_Int(++state.helped));
        // The tenth help still earns prestige, since 10 is not above the limit; the eleventh
        // merely raises the counter. That makes at most 10 × 20 = 200 a day.
        if (state.helped > kMostThanks) return;
        state.thanks += kThanks;
        // The tip names the whole sum that waits, not the last addition: 60 after three helps
        // without collecting.
        world.get<Tips>().add(ally, kThanksTip, "同盟助战",
                              hero.name + "有你帮忙，打赢了。谢礼：声望×" +
                                  std::to_string(state.thanks));
    }

    void tipFollowed(Hero& hero, const std::string& kind) override {
        // The exchange sets the sum to 0 as it is read, so following another such tip does not pay
        // it again.
        if (kind == kThanksTip)
            world.get<Awards>().grant(
                hero, Award().add(Value_Prestige, std::exchange(of_[hero].thanks, 0)));
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_friend_battles(World& world) {
    return std::make_unique<FriendBattles>(world);
}

} // namespace peers
