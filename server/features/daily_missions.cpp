/*
 * Pays awards for groups of daily actions and remembers which groups a hero has taken today. The
 * counts themselves belong to Activities and are read anew for each message and each check; only
 * the taken IDs are stored here. A hero gets both lists on entering and on a new day, a single
 * count after an action, and the list of taken groups after an award.
 */
#include "Classes/att/mission_attributes.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/rules/daily_missions_rules.h"
#include "Classes/rules/home_functions.h"
#include "server/features/activities.h"
#include "server/features/awards.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

/** Awards for daily actions of heroes, in groups of four. */
class DailyMissions : public Feature {
public:
    explicit DailyMissions(World& theWorld) : Feature(theWorld) {
        answer(Request::DailyMissions, &DailyMissions::tellAll);
        answer(Request::DailyMissionAward, &DailyMissions::take,
               Hollowmere::Feature::DailyMissions);
    }

private:
    struct State {
        std::vector<int32_t> taken; // IDs of groups
        void SerializeXml(XmlNode& node, int load) { keep(node, load, "taken", taken); }
    };

    // The position in the list is the number of the activity, so the loop must run through them in
    // order and leave none out, even those with a count of 0.
    std::vector<int32_t> countersOf(const Hero& hero) {
        std::vector<int32_t> today;
        for (size_t kind = 0; kind < kActivities; ++kind)
            today.push_back(world.get<Activities>().today(hero, Activity(kind)));
        return today;
    }

    void tellAll(Hero& hero, NetPacket_Null&) {
        NetPacket_MissionDaily_FlushAll all;
        all.counters = countersOf(hero);
        hero.send(PacketId::DailyMissions, all);
        tellTaken(hero);
    }
    void tellTaken(Hero& hero) {
        NetPacket_MissionDaily_Award packet;
        packet.taken.insert(of_[hero].taken.begin(), of_[hero].taken.end());
        hero.send(PacketId::DailyMissionAward, packet);
    }

    void entered(Hero& hero) override {
        NetPacket_Null all;
        tellAll(hero, all);
    }
    void nextDay(Hero& hero) override {
        // The list is cleared before anything is sent, since entered() also sends the taken
        // groups. Heroes who are not in the world are cleared without a message.
        of_[hero].taken.clear();
        if (hero.inWorld()) entered(hero);
    }
    // The amount in the arguments is ignored: the client gets the day's total from Activities, not
    // the increase. Nothing is awarded here; the hero has to ask for it.
    void did(Hero& hero, Activity activity, int32_t, const _GUID&) override {
        const int32_t times = world.get<Activities>().today(hero, activity);
        hero.send(PacketId::MissionDaily_FlushSingle, NetPacket_IntInt(int32_t(activity), times));
    }

    void take(Hero& hero, NetPacket_Int& id) {
        const auto* group = theAtt.Find<MissionDailyAttribute>(uint32_t(id.value));
        std::vector<int32_t>& taken = of_[hero].taken;
        // An unknown ID is refused like an unfinished group. This test has to come first, because
        // give() needs the record.
        if (!group || !IsDone(*group, countersOf(hero))) return hero.refuse("还没有做完");
        if (std::ranges::find(taken, id.value) != taken.end())
            return hero.refuse("今天已经领取过了");
        // Noted before the award is granted; the client then gets the complete list again, not
        // just the new ID.
        taken.push_back(id.value);
        give(hero, *group);
        tellTaken(hero);
    }

    void give(Hero& hero, const MissionDailyAttribute& group) {
        // The table turns the group's small award number into the key of an Award, where money,
        // home values and hero values share one numbering. Award 2, for example, is Money_Ingots.
        // Rice has no constant of its own and is counted from the water.
        constexpr int kRice = int(HomeValue_Water) + Food_Rice;
        constexpr int kValues[] = {kRice,           HomeValue_SkySoul, Money_Ingots,
                                   Money_Paper,     Value_Prestige,    HomeValue_ForgeStones,
                                   Value_Experience};
        // The cast makes a negative number huge, so that one comparison catches both ends of the
        // range.
        if (size_t(group.Award) >= std::size(kValues)) return;
        Award award;
        award.amounts[kValues[group.Award]] = DailyAward(group, hero.level());
        world.get<Awards>().grant(hero, award);
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_daily_missions(World& world) {
    return std::make_unique<DailyMissions>(world);
}

} // namespace peers
