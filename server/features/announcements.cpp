/*
 * Sends notices to heroes who are in the world. When an event enters a new phase, eventChanged
 * looks up its hours, builds a sentence from title and phase, and sends it to the heroes to whom
 * the event's feature is open.
 */
#include "server/features/announcements.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/rules/features.h"
#include "server/features/hours.h"
#include "server/opening.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

struct Event {
    std::string_view name; // in the schedule
    Hollowmere::Feature feature;
};
// The names must equal those in the schedule; an event that is not listed here is not announced.
constexpr Event kEvents[] = {
    {"RobSoul", Hollowmere::Feature::SoulRobbing},
    {"GlobalBoss", Hollowmere::Feature::WorldBoss},
    {"Match1V1", Hollowmere::Feature::Match1v1},
    {"GuildWar", Hollowmere::Feature::GuildWar},
};

} // namespace

void Announcements::tellAll(const std::string& text) {
    for (const auto& hero : world.heroes()) tell(*hero, text);
}

void Announcements::tell(Hero& hero, const std::string& text) {
    // A hero outside the world misses the notice; it is not kept for him.
    if (hero.inWorld()) hero.send(PacketId::Notice, NetPacket_String(XString(text)));
}

void Announcements::eventChanged(const std::string& event, int phase) {
    const EventHours* hours = world.get<Hours>().find(event);
    const auto* found = std::ranges::find(kEvents, event, &Event::name);
    if (!hours || found == std::end(kEvents) || phase < 0 || size_t(phase) >= hours->Phases.size())
        return;
    const auto& [name, minutes] = hours->Phases[size_t(phase)];
    // With 5 minutes, "preparing" appends "还有5分钟就开始了" to the title. A phase with a name not
    // handled below is passed over silently.
    std::string news = hours->Title.c_str();
    if (name == "preparing")
        news += "还有" + std::to_string(minutes) + "分钟就开始了";
    else if (name == "running")
        news += "开始了";
    else if (name == "signUp")
        news += "开始报名了";
    else
        return;
    for (const auto& hero : world.heroes())
        if (isOpenTo(world, *hero, found->feature)) tell(*hero, news);
}

std::unique_ptr<Feature> make_announcements(World& world) {
    return std::make_unique<Announcements>(world);
}

} // namespace peers
