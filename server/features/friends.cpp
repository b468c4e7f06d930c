/*
 * Keeps the friends and the blocked players of each hero in one list, where a flag tells them
 * apart, and keeps the client informed about them. The current state of a listed player is
 * computed afresh by look, while Known::told remembers what the client has. Each tick compares the
 * two and sends the differences.
 */
#include "server/features/friends.h"

#include "Classes/netpkt/society_records.h"
#include "server/features/cemetery.h"
#include "server/features/home.h"
#include "server/features/walking.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

Society::Society(World& theWorld) : Feature(theWorld) {
    answer(Request::AddFriend, &Society::befriend);
    answer(Request::RemoveSociety, &Society::remove);
    answer(Request::AddToBlackList, &Society::block);
    subject("Society", &Society::write);
}

// A name that belongs to no hero yields just the friend flag. Blocked players show level, look,
// home level and online state, but nothing about visits.
SocietyAttribute Society::look(const Known& known) const {
    SocietyAttribute seen;
    if (known.isFriend) seen.flags = SocietyAttribute::kFriend;
    const Hero* other = world.findHero(known.name);
    if (!other) return seen;
    const HomeState& home = world.get<Home>().of(*other);
    const HomeFarm& farm = home.Farm;
    seen.level = uint16_t(other->level());
    seen.look = other->look();
    seen.homeLevel = uint8_t(home.GetHomeMainFuncLev(Home_Cemetery));
    if (world.get<Walking>().isSeen(*other)) seen.flags |= SocietyAttribute::kOnline;
    if (!known.isFriend) return seen; // only friends are visited
    // The farm has to exist, its chicken has to be hungry, and there must be feedings left.
    if (home.GetHomeFuncData(HomeFunc_Farm) && farm.ChickenState == HomeFarm::kHungry &&
        farm.FeedCount < HomeFarm::kFeedings)
        seen.flags |= SocietyAttribute::kChickenHungry;
    if (world.get<Cemetery>().hasRoom(*other)) seen.flags |= SocietyAttribute::kCemeteryFree;
    return seen;
}

void Society::write(const Hero& hero, XmlNode& root) {
    for (const Known& known : of_[hero].known) {
        XmlNode& child = *root.AddNode("S");
        child.AddAttrib("N") = XString(known.name);
        look(known).SerializeXml(child, 0);
    }
}

void Society::tell(const Hero& hero, Known& known) {
    // Has to be stored as well as sent; otherwise renew would find the same difference at every
    // tick and send it again.
    known.told = look(known);
    NetPacket_UpdateSociety news;
    news.name = XString(known.name);
    news.level = known.told.level;
    news.look = known.told.look;
    news.flags = known.told.flags;
    news.homeLevel = known.told.homeLevel;
    hero.send(PacketId::UpdateSociety, news);
}

void Society::arriving(Hero& hero) {
    // told is not saved, so it is set here without sending anything. From then on renew reports
    // what differs from this moment.
    for (Known& known : of_[hero].known) known.told = look(known);
}

/** Sends changes of the friends: online state, level, and what visitors can do. */
void Society::tick() {
    for (const auto& hero : world.heroes()) renew(*hero);
}

void Society::renew(const Hero& hero) {
    if (!hero.inWorld()) return;
    for (Known& known : of_[hero].known)
        if (look(known) != known.told) tell(hero, known);
}

void Society::add(Hero& hero, const NetPacket_String& name, bool asFriend) {
    const Hero* other = world.findHero(name.text.c_str());
    if (!other) return hero.refuse("没有这个玩家");
    if (other == &hero) return hero.refuse("不能加自己");
    auto& all = of_[hero].known;
    if (has(hero, *other, asFriend))
        return hero.refuse(asFriend ? "目标已经在好友列表中" : "目标已经在黑名单中");
    // Counts the entries of the wanted kind, so both lists have the same limit but separate room.
    // Moving a player from one list to the other also needs room in the target list.
    if (std::ranges::count(all, asFriend, &Known::isFriend) >= SocietyAttribute::kMostFriends)
        return hero.refuse(asFriend ? "好友数已达到上限" : "黑名单已满");
    // There is one entry per name. Befriending a blocked player turns its entry into a friend, so
    // nobody is on both lists.
    auto known = std::ranges::find(all, other->name, &Known::name);
    if (known == all.end()) known = all.insert(known, {.name = other->name});
    known->isFriend = asFriend;
    tell(hero, *known);
}

void Society::remove(Hero& hero, NetPacket_String& name) {
    const std::string gone = name.text.c_str();
    // Removes the name from whichever list has it. An unknown name gets no answer.
    if (std::erase_if(of_[hero].known, [&](const Known& known) { return known.name == gone; }))
        hero.send(PacketId::RemoveSociety, name);
}

bool Society::has(const Hero& hero, const Hero& other, bool asFriend) {
    return std::ranges::any_of(of_[hero].known, [&](const Known& known) {
        return known.isFriend == asFriend && known.name == other.name;
    });
}

std::unique_ptr<Feature> make_friends(World& world) {
    return std::make_unique<Society>(world);
}

} // namespace peers
