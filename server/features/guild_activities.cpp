#include "Classes/netpkt/common_records.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/guild.h"
#include "server/features/home.h"

#include <cstdlib>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int32_t kCeremonyReward = 50; // contribution

/** The activities of guild members: daily gifts, a lottery for contribution, and a ceremony for
 *  six. */
class GuildActivities : public Feature {
public:
    explicit GuildActivities(World& theWorld) : Feature(theWorld) {
        answer(Request::JoinCeremony, &GuildActivities::joinCeremony);
        answer(Request::CallCeremonyMonster, &GuildActivities::callMonster);
        answer(Request::GuildLottery, &GuildActivities::drawLottery);
        answer(Request::GiveToGuild, &GuildActivities::give);
        order("ghosts", &GuildActivities::callGhosts);
        order("slot", &GuildActivities::setSlot);
    }

private:
    Guilds& guilds() const { return world.get<Guilds>(); }
    Guild* guildOf(Hero& hero) const {
        Guild* guild = guilds().of(hero);
        if (!guild) hero.refuse("你还未加入任何鬼盟");
        return guild;
    }

    /** The feature Guilds has cleared the bits of the last day. */
    void nextDay(Hero& hero) override {
        if (!world.get<Home>().isLivedIn(hero)) spendDay(hero);
    }

    /** Members without a player also contribute, so that their guild continues to grow. */
    void spendDay(Hero& hero) {
        Guild* guild = guilds().of(hero);
        if (guild && !theAtt.GuildContributions.empty())
            guilds().credit(*guild, hero, theAtt.GuildContributions[0].Contribution,
                            Guilds::Merit_Gift);
        waitInCircle(hero);
    }

    /** After a ceremony, residents who have not celebrated today wait in the next circle. */
    void tick() override {
        std::erase_if(ends_, [this](const auto& end) {
            Guild* guild = guilds().find(end.first);
            if (guild && isResting(*guild)) return false;
            if (!guild) return true;
            for (const GuildMember& member : guild->members)
                if (Hero& hero = *world.findHero(member.unit); !world.get<Home>().isLivedIn(hero))
                    waitInCircle(hero);
            return true;
        });
    }

    /** The circle is empty on the first day of a world. */
    void arriving(Hero&) override {
        for (Hero* resident : world.get<Home>().residents()) waitInCircle(*resident);
    }

    void waitInCircle(Hero& hero) {
        constexpr int kAlone = 4; // this many members join the circle and wait
        Guild* guild = guilds().of(hero);
        if (guild && !hasCelebrated(hero) && !std::ranges::count(guild->ceremony, hero.unitId) &&
            std::ranges::count(guild->ceremony, 0u) > int(kCeremonyPlaces) - kAlone)
            stand(*guild, hero.unitId, hero, PacketId::JoinCeremony);
    }

    // Gifts

    void give(Hero& hero, NetPacket_Int& row) {
        constexpr int32_t kGiven = 1 << GuildBit_Donated;
        Guild* guild = guildOf(hero);
        if (!guild || row.value < 0 || size_t(row.value) >= theAtt.GuildContributions.size())
            return;
        const int32_t bits = guilds().bits(hero);
        if (bits & kGiven) return hero.refuse("每天只能捐献一次贡品");
        const GuildContributionAtt& gift = theAtt.GuildContributions[size_t(row.value)];
        Award price;
        price.add(gift.Price > 0 ? Money_Ingots : Money_Paper, -std::abs(gift.Price))
            .add(Value_Prestige, gift.Prestige);
        if (!world.get<Awards>().give(hero, price)) return;
        guilds().setBits(hero, bits | kGiven);
        guilds().credit(*guild, hero, gift.Contribution, Guilds::Merit_Gift);
        world.get<Activities>().count(hero, Activity::GiveToGuild);
    }

    // The lottery

    void drawLottery(Hero& hero, NetPacket_Null&) {
        const GuildLotteryAtt* prizes = GuildLotteryOf(hero.level());
        if (!guildOf(hero)) return;
        if (!prizes) return hero.refuse("等级过低，没有奖品数据");
        if (guilds().contribution(hero) < kGuildLotteryPrice)
            return hero.refuse("你的鬼盟贡献度不足");
        const size_t slot =
            nextSlot_ ? *std::exchange(nextSlot_, std::nullopt) : drawBelow(prizes->Prizes.size());
        const auto [icon, amount] = prizes->Prizes[slot];
        const auto prize = std::ranges::find(kGuildPrizeKinds, icon, &GuildPrizeKind::icon);
        if (prize == kGuildPrizeKinds.end()) return hero.refuse("这一格是空的");
        guilds().changeContribution(hero, -kGuildLotteryPrice);
        hero.send(PacketId::GuildLottery,
                  NetPacket_IntInt(int32_t(slot) | prize->kind << 16, amount));
        grant(hero, prize->kind, amount);
        world.get<Activities>().count(hero, Activity::DrawGuildLottery);
    }

    void grant(Hero& hero, int32_t kind, int32_t amount) {
        static const std::map<int32_t, int> kValues{
            {0, Money_Paper},         {1, Money_Ingots},        {3, HomeValue_ForgeStones},
            {4, Money_GhostCrystals}, {5, Value_Prestige},      {6, HomeValue_Phosphor},
            {7, HomeValue_SkySoul},   {8, HomeValue_EarthSoul}, {9, HomeValue_LifeSoul}};
        if (const auto value = kValues.find(kind); value != kValues.end())
            world.get<Awards>().grant(hero, {{{value->second, amount}}, {}});
    }

    // The ceremony

    bool hasCelebrated(const Hero& hero) const {
        return guilds().bits(hero) >> GuildBit_Celebrated & 1;
    }

    void joinCeremony(Hero& hero, NetPacket_String&) {
        Guild* guild = guildOf(hero);
        if (!guild) return;
        if (hasCelebrated(hero)) return hero.refuse("今天已经唤过魔了，明天再来");
        if (std::ranges::count(guild->ceremony, hero.unitId)) return hero.refuse("正在唤魔阵中");
        if (isResting(*guild)) return hero.refuse("唤魔阵已满");
        stand(*guild, hero.unitId, hero, PacketId::JoinCeremony);
    }

    /** Who has celebrated today can't join the next circle, so it would bring him nothing. */
    void callMonster(Hero& hero, NetPacket_String&) {
        Guild* guild = guildOf(hero);
        if (!guild) return;
        if (hasCelebrated(hero)) return hero.refuse("今天已经唤过魔了，明天再来");
        if (isResting(*guild)) return hero.refuse("唤魔阵已满");
        const auto& circle = guild->ceremony;
        if (KeepsLastPlace(circle.size() - size_t(std::ranges::count(circle, 0u)),
                           std::ranges::count(circle, hero.unitId) > 0))
            return hero.refuse("先入阵，最后一位留给你");
        if (!hero.pay(Money_Ingots, kGuildMonsterPrice)) return;
        stand(*guild, Guild::kMonster, hero, PacketId::CallCeremonyMonster);
    }

    /** Clients show the end of a ceremony for some seconds. Requests during this time were meant
     *  for the ceremony that has just ended, so they are refused. */
    bool isResting(const Guild& guild) {
        constexpr int64_t kSeconds = 5;
        const auto end = ends_.find(guild.name);
        return end != ends_.end() && world.now() < end->second + kSeconds;
    }

    /** The sixth member ends the ceremony, so there is always a free place here. */
    void stand(Guild& guild, uint32_t unit, const Hero& caller, PacketId notice) {
        *std::ranges::find(guild.ceremony, 0u) = unit;
        guilds().send(guild, notice, NetPacket_String(caller.name.c_str()));
        if (std::ranges::count(guild.ceremony, 0u)) return;
        // Sent first, because the next messages already show the empty circle.
        guilds().send(guild, PacketId::GuildCeremonyEnd, NetPacket_Null());
        ends_[guild.name] = world.now();
        for (const uint32_t each : std::exchange(guild.ceremony, {})) {
            if (each == Guild::kMonster) continue;
            Hero& member = *world.findHero(each);
            guilds().setBits(member, guilds().bits(member) | 1 << GuildBit_Celebrated);
            guilds().credit(guild, member, kCeremonyReward, Guilds::Merit_Ceremony);
            guilds().report(member, "唤魔成功，得到鬼盟贡献×" + std::to_string(kCeremonyReward));
            world.get<Activities>().count(member, Activity::CelebrateWithGuild);
        }
    }

    /** "ghosts 4": places four ghosts in the circle. */
    bool callGhosts(Hero& hero, std::istream& words) {
        int count = 0;
        Guild* guild = guilds().of(hero);
        if (!guild || !(words >> count)) return false;
        while (count-- > 0) stand(*guild, Guild::kMonster, hero, PacketId::CallCeremonyMonster);
        return true;
    }

    /** "slot 3": the next prize. */
    bool setSlot(Hero&, std::istream& words) {
        size_t slot = 0;
        if (!(words >> slot) || slot > 7) return false;
        nextSlot_ = slot;
        return true;
    }

    std::optional<size_t> nextSlot_;
    std::map<std::string, int64_t> ends_; // end of the last ceremony, by guild
};

} // namespace

std::unique_ptr<Feature> make_guild_activities(World& world) {
    return std::make_unique<GuildActivities>(world);
}

} // namespace peers
