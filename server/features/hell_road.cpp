/*
 * Serves the fights, the shop and the progress report of the hell road. The requests work on one
 * state per hero, which holds a road number and a count of the hells won there. A fight request
 * asks that state for the next open hell, fights its guard, moves the state forward after a
 * victory and reports the result to the client.
 */
#include "server/features/hell_road.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/event_records.h"
#include "framework/path.h"
#include "server/drops.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/fights.h"

using namespace Hollowmere;

namespace peers {

HellRoad::HellRoad(World& theWorld) : Feature(theWorld) {
    answer(Request::NextHurdles, &HellRoad::fightOn, Hollowmere::Feature::HellRoad);
    answer(Request::BuyInHell, &HellRoad::buy, Hollowmere::Feature::HellRoad);
    subject("Hellroad", &HellRoad::write);
    order("hellroad", &HellRoad::set);
}

void HellRoad::tell(Hero& hero) {
    NetPacket_FlushHellroad packet;
    packet.hell = of_[hero].Hell;
    packet.level = of_[hero].Road;
    hero.send(PacketId::NextHurdles, packet);
}

void HellRoad::fightOn(Hero& hero, NetPacket_Null&) {
    const HellroadState::Next next = of_[hero].FindNext(hero.level());
    if (!next.isOpen()) {
        tell(hero);
        return hero.refuse("当前层已通过,下层还没解锁");
    }
    const ActivityBattleAttribute& guard = next.road->Stages[next.hell];
    Fights& fights = world.get<Fights>();
    const Battle battle =
        fights.fightFor(hero, _pyxFileGetRelativePathA("scene/", next.road->strScene).c_str(),
                        monsters(guard.Formation));
    // The prize is settled before the report, so the player is shown the same award that is paid
    // below.
    const Award prize = Fights::praised(prizeOf(guard), battle);
    fights.show(hero, prize, battle, guard, Fights::kHellRoad);
    if (battle.won) {
        fights.reward(hero, prize);
        // next.hell is a zero-based index into the stages, while Hell counts completed ones: a
        // victory at index 7 stores 8.
        of_[hero].Road = next.number;
        of_[hero].Hell = next.hell + 1;
        world.get<Activities>().count(hero, Activity::WalkHellRoad);
    }
    tell(hero);
}

/** The goods of a road are sold to heroes who have completed it. */
void HellRoad::buy(Hero& hero, NetPacket_IntInt& wish) {
    const auto& roads = theAtt.List<HellroadAttribute>().Records();
    // A negative number turns into a huge one here, -1 into 4294967295, so the upper bounds reject
    // it too. The road must be tested first, because its row is read to count the goods.
    const auto road = uint32_t(wish.first), line = uint32_t(wish.second);
    if (road >= of_[hero].CrossedRoads() || line >= roads[road]->Exchange.Items.size())
        return hero.refuse("没有这件物品");
    world.get<Awards>().sell(hero, roads[road]->Exchange.Items[line]);
}

/** "hellroad 0 7": on the first road, with seven hells completed. */
bool HellRoad::set(Hero& hero, std::istream& words) {
    if (!(words >> of_[hero].Road >> of_[hero].Hell)) return false;
    tell(hero);
    return true;
}

std::unique_ptr<Feature> make_hell_road(World& world) {
    return std::make_unique<HellRoad>(world);
}

} // namespace peers
