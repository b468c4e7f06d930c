/*
 * Keeps the guilds with their members, applicants, levels and ranks, and tells clients what
 * changes. A hero's guildName leads to the guild through of, and the guild's member list must
 * contain the hero too: admit, remove and dismiss change both sides, and gather builds missing
 * entries from the names. The list of guilds is held in order of rank, so code that changes a
 * level, experience or the number of guilds calls sort afterwards. What happens by time is done in
 * tick: the weekly clearing, applications while no leader is there, and residents who apply.
 */
#include "server/features/guild.h"

#include "Classes/rules/names.h"
#include "Classes/rules/opening_rules.h"
#include "framework/data_file.h"
#include "framework/local_time.h"
#include "server/chance.h"
#include "server/features/entering.h"
#include "server/features/home.h"
#include "server/features/tips.h"
#include "server/features/walking.h"
#include "server/guild_records.h"

using namespace Hollowmere;

namespace peers {

/** The next Monday. */
static int32_t clearDayAfter(int64_t now) {
    // Monday counts as 1: a Wednesday, 3, gives today + 5, and a Monday gives today + 7, not
    // itself.
    const int64_t today = PYX::LocalDay(now);
    return int32_t(today + 8 - PYX::Weekday(today));
}

// State

void GuildMember::SerializeXml(XmlNode& node, int load) {
    // The level and presence last told to the members are not kept; tellChanges notes them anew.
    keep(node, load, "unit", unit);
    keep(node, load, "position", position);
    keep(node, load, "contribution", contribution);
}

void GuildApplicant::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "unit", unit);
    keep(node, load, "since", since);
}

void Guild::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "name", name);
    keep(node, load, "announcement", announcement);
    keep(node, load, "level", level);
    keep(node, load, "experience", experience);
    keep(node, load, "rank", rank);
    keep(node, load, "saving", saving);
    keep(node, load, "clearDay", clearDay);
    keep(node, load, "nextGuest", nextGuest);
    keep(node, load, "refuses", refuses);
    keep(node, load, "ceremony", ceremony);
    keepEach(node, load, "member", members);
    keepEach(node, load, "applicant", applicants);
}

const GuildMember* Guild::find(const Hero& hero) const {
    // The pointer leads into members, so it must not be used after a member was added or removed.
    // It is null for a hero who is not in this guild.
    const auto found = std::ranges::find(members, hero.unitId, &GuildMember::unit);
    return found == members.end() ? nullptr : &*found;
}

bool Guild::hasApplicant(const Hero& hero) const {
    return std::ranges::count(applicants, hero.unitId, &GuildApplicant::unit) > 0;
}

bool Guild::isFull() const {
    const GuildLevelAtt* row = RowOrLast(theAtt.GuildLevels, level);
    // A guild without a row for its level counts as full, so that nobody joins without a known
    // limit.
    return !row || members.size() >= size_t(row->MaxMembers);
}

uint64_t Guild::clearTime() const {
    constexpr int64_t kDay = 24 * 60 * 60;
    // The 64-bit constant makes the product 64-bit too: from day 24856 on, the seconds no longer
    // fit into a signed 32-bit number.
    return uint64_t(clearDay * kDay);
}

void Guilds::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "contribution", contribution);
    keep(node, load, "bits", bits);
}

void Guilds::SerializeXml(XmlNode& node, int load) {
    keepEach(node, load, "guild", guilds_);
}

Guilds::Guilds(World& theWorld) : Feature(theWorld) {
    answer(Request::FoundGuild, &Guilds::found, Hollowmere::Feature::Guild);
    answer(Request::GuildList, &Guilds::listGuilds);
    answer(Request::GuildMembers, &Guilds::listMembers);
    answer(Request::LeaveGuild, &Guilds::leave);
    answer(Request::DismissGuild, &Guilds::dismiss);
    answer(Request::ApplyToGuild, &Guilds::apply, Hollowmere::Feature::Guild);
    answer(Request::CancelGuildApplication, &Guilds::withdraw);
    subject("Guild", &Guilds::write);
    // The method order of this class hides the inherited one, so the call has to name the base.
    Feature::order("guild", &Guilds::order);
}

Guild* Guilds::find(const std::string& name) {
    // Names are compared with IsSameName and not with ==, so found also refuses a name that this
    // function takes for an existing one.
    const auto found = std::ranges::find_if(
        guilds_, [&](const Guild& guild) { return IsSameName(guild.name.c_str(), name.c_str()); });
    return found == guilds_.end() ? nullptr : &*found;
}

Guild* Guilds::of(const Hero& hero) {
    // Null for a hero without a guild, but also when no guild bears the stored name; gather
    // creates the guild in that case.
    return hero.guildName.empty() ? nullptr : find(hero.guildName);
}

// Messages to clients

void Guilds::send(const Guild& guild, PacketId id, const NetPacket& record) const {
    // Each unit in members must belong to a hero whom the world can find, because the result is
    // used at once.
    for (const GuildMember& member : guild.members) world.findHero(member.unit)->send(id, record);
}

std::vector<Hero*> Guilds::leadersOf(const Guild& guild) const {
    std::vector<Hero*> leaders;
    for (const GuildMember& member : guild.members)
        if (LeadsGuild(GuildPosition(member.position)))
            leaders.push_back(world.findHero(member.unit));
    return leaders;
}

void Guilds::tellLeaders(const Guild& guild, PacketId id, const NetPacket& record) const {
    for (const Hero* leader : leadersOf(guild)) leader->send(id, record);
}

void Guilds::sendInfo(const Guild& guild, Hero& hero) {
    hero.send(PacketId::SynchGuildInfo, guildInfo(world, guild, hero));
}

void Guilds::write(const Hero& hero, XmlNode& root) {
    State state = of_[hero];
    keep(root, 0, "ConsumeCon", state.contribution);
    keep(root, 0, "Bit", state.bits);
    Guild* guild = of(hero);
    if (!guild) {
        // Applications are written only for a hero without a guild, as "name;name;". The attribute
        // is left out when there are none.
        XString applications;
        for (const Guild& each : guilds_)
            if (each.hasApplicant(hero)) applications += XString(each.name) + ";";
        if (!applications.IsEmpty()) root.AddAttrib("Apply") = applications;
        return;
    }
    // ConsumeCon above is what the hero can still spend; this is the member's own total in the
    // guild. credit raises both, changeContribution only the first.
    keep(root, 0, "Contribute", guild->find(hero)->contribution);
    writeGuild(world, *guild, *root.AddNode("guild"));
}

void Guilds::listGuilds(Hero& hero, NetPacket_IntInt& page) {
    constexpr size_t kPage = 6, kRanked = 10;
    NetPacket_SynchGuildList list;
    list.total = uint32_t(guilds_.size());
    // A negative start becomes a huge number and, like one past the end, is cut to the total,
    // which gives an empty page.
    list.start = std::min(uint32_t(page.second), list.total);
    list.stamp = stamp_;
    size_t place = 0;
    for (const Guild& guild : guilds_) {
        // One walk fills both parts. As the list is in order of rank, its first ten names are the
        // ranking, whatever page was asked for; a start of 6 takes the guilds at places 6 to 11,
        // counted from 0.
        if (place < kRanked) list.ranking += XString(guild.name) + ";";
        if (place >= list.start && list.guilds.size() < kPage)
            list.guilds.push_back(guildRow(world, guild));
        ++place;
    }
    hero.send(PacketId::GuildList, list);
}

void Guilds::listMembers(Hero& hero, NetPacket_Null&) {
    const Guild* guild = of(hero);
    if (!guild) return;
    std::vector<GuildMemberNetDefine> rows;
    for (const GuildMember& member : guild->members)
        rows.push_back(memberRow(*world.findHero(member.unit), member));
    sendPages(hero, PacketId::GuildMembers, &NetPacket_SynchGuildMemberList::members, rows, 10);
}

void Guilds::tellChanges(Guild& guild) {
    const Walking& walking = world.get<Walking>();
    for (GuildMember& member : guild.members) {
        const Hero& hero = *world.findHero(member.unit);
        // A former level of 0 means that none was noted yet, so it is stored without a message.
        const int32_t before = std::exchange(member.toldLevel, hero.level());
        if (before && before != hero.level())
            send(guild, PacketId::GuildMemberLevChanged,
                 NetPacket_IntString(hero.level(), hero.name.c_str()));
        // Compared with what the members were last told, so that each change is announced once and
        // not on every tick.
        const bool isPresent = walking.isSeen(hero);
        if (std::exchange(member.toldPresent, isPresent) != isPresent)
            send(guild, PacketId::GuildMemberOnlineChanged,
                 NetPacket_IntString(isPresent, hero.name.c_str()));
    }
}

// Membership

Guild& Guilds::add(const std::string& name) {
    // The new guild stands at the end of the list without a proper rank until the caller runs
    // sort.
    Guild& guild = guilds_.emplace_back();
    guild.name = name;
    // tick clears the savings when this day has come, so it must lie ahead from the start.
    guild.clearDay = clearDayAfter(world.now());
    return guild;
}

void Guilds::rename(Hero& hero, const std::string& guild) {
    hero.guildName = guild;
    world.get<Walking>().sendOthers(hero, PacketId::SynchPlayerGuildName,
                                    NetPacket_IntString(int32_t(hero.unitId), guild.c_str()));
}

bool Guilds::dropApplication(Guild& guild, const Hero& hero) {
    return std::erase_if(guild.applicants,
                         [&](const auto& each) { return each.unit == hero.unitId; }) > 0;
}

void Guilds::admit(Guild& guild, Hero& hero, GuildPosition position) {
    // The caller must make sure that the hero has no guild and that there is room; neither is
    // checked here. dropApplication stands first in the condition so that it also runs for the
    // joined guild, whose leaders need no cancellation because they get the join notice.
    for (Guild& other : guilds_)
        if (dropApplication(other, hero) && &other != &guild)
            tellLeaders(other, PacketId::GuildApplicantCanceled,
                        NetPacket_String(hero.name.c_str()));
    // The last two values count as already told, so that tellChanges does not announce the
    // newcomer's level and presence again.
    const GuildMember member{hero.unitId, position, 0, hero.level(),
                             world.get<Walking>().isSeen(hero)};
    NetPacket_SynchMember notice;
    notice.member = memberRow(hero, member);
    // Sent before the hero is on the list: the others get the join notice, while the hero gets the
    // whole guild info below.
    send(guild, PacketId::GuildMemberJoin, notice);
    guild.members.push_back(member);
    rename(hero, guild.name);
    sendInfo(guild, hero);
    // The info lacks this flag, and the flag's own notice would replace the welcome on the screen.
    if (guild.refuses) world.get<Entering>().sendSubject(hero, "Guild");
    report(hero, "你加入了鬼盟「" + guild.name + "」");
}

void Guilds::tellDenied(const Guild& guild, Hero& applicant) {
    applicant.send(PacketId::GuildApplyDenied, NetPacket_String(guild.name.c_str()));
    report(applicant, "鬼盟「" + guild.name + "」拒绝了你递交的加入申请");
}

void Guilds::remove(Guild& guild, Hero& hero, PacketId notice) {
    // Sent while the hero is still on the list, so that he receives the notice too.
    send(guild, notice, NetPacket_String(hero.name.c_str()));
    std::erase_if(guild.members, [&](const auto& each) { return each.unit == hero.unitId; });
    // The unit is overwritten with 0 and not erased, which leaves the other entries of the
    // ceremony in their places.
    std::ranges::replace(guild.ceremony, hero.unitId, 0u);
    of_[hero].contribution = 0;
    rename(hero, {});
}

void Guilds::gather() {
    std::vector<Hero*> without;
    for (const auto& hero : world.heroes())
        if (const Guild* guild = of(*hero);
            !hero->guildName.empty() && (!guild || !guild->find(*hero)))
            without.push_back(hero.get());
    // The highest level comes first and so becomes master of a guild that has no members yet.
    // Heroes of equal level stay in the world's order.
    std::ranges::stable_sort(without, std::greater(), &Hero::level);
    for (Hero* hero : without) {
        Guild* guild = of(*hero);
        if (!guild) guild = &add(hero->guildName);
        const size_t before = guild->members.size();
        // The number of earlier members decides: the first is master, the next kMostGuildOfficers
        // are officers, and the rest are plain members.
        const auto position = before == 0                    ? GuildPosition_Master
                              : before <= kMostGuildOfficers ? GuildPosition_Officer
                                                             : GuildPosition_Member;
        // A hero of level 40 starts with a contribution of 600.
        guild->members.push_back({hero->unitId, position, uint32_t(hero->level() * 15)});
        // The level follows the number of members: 7 give 1 + 7 / 3 = 3, and from 12 on it stays
        // at 5.
        guild->level = int32_t(std::min<size_t>(1 + guild->members.size() / 3, 5));
    }
    if (!without.empty()) sort();
}

/** Guilds of other servers come to the guild war, where two of the same name could not be told
 *  apart. */
static bool isOfOtherServer(const XString& name) {
    pyx_singlebyte::XmlParse table;
    // Without the file no name counts as taken by another server.
    if (!LoadXmlFromFile(table, "db/guild_war.xml", true, true)) return false;
    return std::ranges::any_of(table.get_Children(), [&name](const REF<XmlNode>& guild) {
        return guild->FindAttribValue("Name") == name;
    });
}

void Guilds::found(Hero& hero, NetPacket_String& name) {
    if (of(hero)) return hero.refuse("退出当前所在鬼盟才能建立新的鬼盟");
    if (!IsName(name.text) || SoundsOfficial(name.text)) return hero.refuse("鬼盟不能叫这个名字");
    if (find(name.text.c_str()) || isOfOtherServer(name.text))
        return hero.refuse("已经有叫这个名字的鬼盟了");
    // Payment comes after all the other checks, because nothing below gives the ingots back.
    if (!hero.pay(Money_Ingots, kGuildFoundingPrice)) return;
    Guild& guild = add(name.text.c_str());
    // This gives the guild its rank before admit sends the info. The reference stays valid, since
    // sorting a linked list does not move its elements.
    sort();
    admit(guild, hero, GuildPosition_Master);
}

void Guilds::dismiss(Hero& hero, NetPacket_Null&) {
    Guild* guild = of(hero);
    if (!guild || guild->find(hero)->position != GuildPosition_Master)
        return hero.refuse("只有盟主才能执行此操作");
    // A copy, because the guild is destroyed on the next line while its name, members and
    // applicants are still needed for the messages.
    const Guild gone = *guild;
    guilds_.remove_if([&](const Guild& each) { return &each == guild; });
    send(gone, PacketId::DismissGuild, NetPacket_Null());
    for (const GuildMember& each : gone.members) {
        Hero& member = *world.findHero(each.unit);
        rename(member, {});
        report(member, "鬼盟「" + gone.name + "」被解散了");
    }
    for (const GuildApplicant& applicant : gone.applicants)
        tellDenied(gone, *world.findHero(applicant.unit));
    // Guilds behind the dismissed one move up, and sort tells them.
    sort();
}

void Guilds::leave(Hero& hero, NetPacket_Null&) {
    Guild* guild = of(hero);
    if (!guild) return hero.refuse("你还未加入任何鬼盟");
    // A master has to dismiss the guild instead, so that leaving cannot take the master away from
    // it.
    if (guild->find(hero)->position == GuildPosition_Master) return hero.refuse("盟主不能离开鬼盟");
    remove(*guild, hero, PacketId::LeaveGuild);
}

void Guilds::apply(Hero& hero, NetPacket_String& name) {
    Guild* guild = find(name.text.c_str());
    if (!guild) return hero.refuse("这个鬼盟已经不在了");
    if (of(hero)) return hero.refuse("你已经有鬼盟了");
    size_t applications = 0;
    // The hero's applications are stored only with the guilds, so they are counted over all of
    // them.
    for (const Guild& each : guilds_) applications += each.hasApplicant(hero);
    // Tested before the limit, so that a repeated application gets its own answer even when the
    // hero has no more to spare.
    if (guild->hasApplicant(hero)) return hero.refuse("已向该鬼盟递交过申请了");
    if (applications >= kMostGuildApplications) return hero.refuse("最多只能向3个鬼盟递交申请");
    if (guild->refuses || guild->applicants.size() >= kMostGuildApplicants)
        return hero.refuse("这个鬼盟暂时不收人");
    // Added at the end, so the front is the oldest; tick relies on that order and measures the
    // waiting time from this moment.
    guild->applicants.push_back({hero.unitId, uint64_t(world.now())});
    hero.send(PacketId::ApplyToGuild, NetPacket_String(guild->name.c_str()));
    NetPacket_SynchApplicant notice;
    notice.applicant = applicantRow(hero);
    tellLeaders(*guild, PacketId::GuildApplicantAdded, notice);
    for (Hero* leader : leadersOf(*guild))
        world.get<Tips>().report(*leader, "鬼盟", hero.name + "申请加入鬼盟");
}

void Guilds::withdraw(Hero& hero, NetPacket_String& name) {
    Guild* guild = find(name.text.c_str());
    // dropApplication both tests and removes: its result is false when there was nothing to
    // withdraw.
    if (!guild || !dropApplication(*guild, hero)) return hero.refuse("你未向该鬼盟递交过申请");
    hero.send(PacketId::CancelGuildApplication, NetPacket_String(guild->name.c_str()));
    tellLeaders(*guild, PacketId::GuildApplicantCanceled, NetPacket_String(hero.name.c_str()));
}

// Contribution and levels

void Guilds::changeContribution(Hero& hero, int32_t change) {
    int32_t& contribution = of_[hero].contribution;
    // The sum is made in 64 bits and then limited: 2147483000 + 1000 stops at INT32_MAX instead of
    // overflowing, and a loss larger than the balance stops at 0.
    contribution = int32_t(std::clamp<int64_t>(int64_t(contribution) + change, 0, INT32_MAX));
    hero.send(PacketId::GuildMyConsumeContribution, NetPacket_Int(contribution));
}

void Guilds::setBits(Hero& hero, int32_t bits) {
    if (of_[hero].bits == bits) return;
    of_[hero].bits = bits;
    hero.send(PacketId::GuildMyBit, NetPacket_Int(bits));
}

void Guilds::credit(Guild& guild, Hero& hero, int32_t contribution, Merit merit) {
    // The hero must be a member of this guild, because the result is used unchecked.
    GuildMember& member = *guild.find(hero);
    // Tested before adding, so one contribution can carry the total past the limit. After that
    // neither the member's total nor the sum to spend grows, but the guild still gains savings and
    // experience.
    if (member.contribution <= kMostGuildContribution) {
        member.contribution += uint32_t(contribution);
        changeContribution(hero, contribution);
    }
    guild.saving += uint32_t(contribution);
    // The second number carries two values: the amount is shifted up by four bits and the merit
    // fills those below, so 50 with merit 2 is 802. A merit must therefore stay under 16.
    send(guild, PacketId::GuildMemberContributionChange,
         NetPacket_IntIntString(int32_t(member.contribution), contribution << 4 | merit,
                                hero.name.c_str()));
    const int32_t before = guild.level;
    guild.experience += contribution;
    // One contribution can raise several levels. With 1300 experience at level 2, and rows 2 and 3
    // asking for 500 and 700, the guild reaches level 4 with 100 left. The condition keeps the
    // level from passing the last row, and a row asking for nothing also ends the climb.
    while (guild.level + 1 < int32_t(theAtt.GuildLevels.size())) {
        const int32_t needed = theAtt.GuildLevels[size_t(guild.level)].Exp;
        if (needed <= 0 || guild.experience < needed) break;
        guild.experience -= needed;
        ++guild.level;
    }
    const auto* last = RowOrLast(theAtt.GuildLevels, guild.level);
    // This matters at the last level, where the loop no longer takes experience away and it would
    // otherwise grow without end.
    if (last && last->Exp > 0) guild.experience = std::min(guild.experience, last->Exp);
    if (guild.level != before) send(guild, PacketId::SynchGuildLev, NetPacket_Int(guild.level));
    send(guild, PacketId::SynchGuildExp, NetPacket_Int(guild.experience));
    sort();
    sendInfo(guild, hero); // no other message contains the member's contribution
}

/** Guilds whose rank has changed are told. */
void Guilds::sort() {
    // Level counts before experience: level 3 with 0 stands above level 2 with 900. Equal guilds
    // keep their order, because the sort of a list is stable, so ranks do not flicker between
    // them.
    guilds_.sort([](const Guild& left, const Guild& right) {
        return std::pair(left.level, left.experience) > std::pair(right.level, right.experience);
    });
    int32_t rank = 0;
    for (Guild& guild : guilds_) {
        ++rank;
        // Only guilds with a new rank are told, and each of them raises the stamp that listGuilds
        // sends along.
        if (std::exchange(guild.rank, rank) == rank) continue;
        ++stamp_;
        send(guild, PacketId::SynchGuildRank, NetPacket_Int(rank));
    }
}

// Changes by time

bool Guilds::isLed(const Guild& guild) {
    // One leader, master or officer, whose home is lived in is enough; tick then leaves the
    // applicants to the leaders.
    return std::ranges::any_of(guild.members, [this](const GuildMember& member) {
        return LeadsGuild(GuildPosition(member.position)) &&
               world.get<Home>().isLivedIn(*world.findHero(member.unit));
    });
}

void Guilds::inviteResident(Guild& guild) {
    constexpr uint64_t kPause = 30 * 60; // seconds
    constexpr size_t kMostWait = 3;      // while nobody answers them
    const auto now = uint64_t(world.now());
    if (guild.nextGuest > now) return;
    // The pause starts again even if nobody is invited below. A guild whose nextGuest was 0 only
    // starts its first pause here, so its first resident comes half an hour later at the earliest.
    const bool isFirst = std::exchange(guild.nextGuest, now + kPause) == 0;
    world.noteChange();
    if (isFirst || guild.refuses || guild.isFull() || guild.applicants.size() >= kMostWait) return;
    std::vector<Hero*> free;
    for (Hero* hero : world.get<Home>().residents())
        if (hero->guildName.empty() && hero->level() >= OpeningLevel(Hollowmere::Feature::Guild) &&
            std::ranges::none_of(guilds_,
                                 [&](const Guild& each) { return each.hasApplicant(*hero); }))
            free.push_back(hero);
    if (free.empty()) return;
    NetPacket_String request(guild.name.c_str());
    // The resident goes through apply like a player, so the same limits hold and the leaders get
    // the same notices.
    apply(*anyOf(free), request);
}

void Guilds::report(Hero& hero, const std::string& text) {
    world.get<Tips>().reportAway(hero, "鬼盟", text);
}

void Guilds::tick() {
    constexpr uint64_t kHesitates = 10; // seconds
    const int64_t today = PYX::LocalDay(world.now());
    for (Guild& guild : guilds_) {
        tellChanges(guild);
        // Not only on the day itself: if the server was down on Monday, the first tick afterwards
        // clears. Several missed weeks are cleared at once, because the new day lies after today.
        if (today >= guild.clearDay) {
            guild.clearDay = clearDayAfter(world.now());
            guild.saving = 0;
            send(guild, PacketId::SynchGuildClearTime, NetPacket_Int64(int64_t(guild.clearTime())));
            world.noteChange();
        }
        if (isLed(guild)) {
            inviteResident(guild);
            continue;
        }
        if (guild.applicants.empty()) continue;
        // A copy, because dropApplication and admit erase the entry it comes from.
        const GuildApplicant first = guild.applicants.front();
        // An application made at second 100 is decided from second 110 on. Each guild decides at
        // most one in a tick, the oldest first.
        if (first.since + kHesitates > uint64_t(world.now())) continue;
        Hero& applicant = *world.findHero(first.unit);
        world.noteChange();
        // Tested again here, because the guild may have filled up since the application was made.
        if (guild.isFull()) {
            dropApplication(guild, applicant);
            tellDenied(guild, applicant);
        } else {
            admit(guild, applicant, GuildPosition_Member);
        }
    }
}

/** "guild applicant 小满": that hero applies to the hero's guild; "guild member 小满": joins it;
 *  "guild join 小满": the hero joins theirs; "guild contribution 500": can be spent; "guild level
 *  3". */
bool Guilds::order(Hero& hero, std::istream& words) {
    std::string what;
    words >> what;
    int32_t number = 0;
    // Handled before the guild is looked up, so it also works for a hero without one. A negative
    // number takes contribution away.
    if (what == "contribution" && words >> number) {
        changeContribution(hero, number);
        return true;
    }
    std::string name;
    if (what == "join") {
        const Hero* member = words >> name ? world.findHero(name) : nullptr;
        Guild* theirs = member ? of(*member) : nullptr;
        if (theirs && !of(hero)) admit(*theirs, hero, GuildPosition_Member);
        return theirs != nullptr;
    }
    Guild* guild = of(hero);
    if (!guild) return false;
    // Only the level is set; the experience stays as it was, and sort puts the guild in its new
    // place.
    if (what == "level" && words >> number && number > 0) {
        guild->level = number;
        send(*guild, PacketId::SynchGuildLev, NetPacket_Int(number));
        sort();
        return true;
    }
    Hero* other = words >> name ? world.findHero(name) : nullptr;
    if (!other || of(*other)) return false;
    NetPacket_String request(guild->name.c_str());
    apply(*other, request);
    // The application made just above is dropped again by admit. The hero joins even where apply
    // has refused, so its limits do not hold for this order.
    if (what == "member") admit(*guild, *other, GuildPosition_Member);
    return what == "member" || what == "applicant";
}

std::unique_ptr<Feature> make_guild(World& world) {
    return std::make_unique<Guilds>(world);
}

} // namespace peers
