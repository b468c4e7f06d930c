#include "server/features/announcements.h"

#include "Classes/netpkt/common_records.h"
#include "server/features/hours.h"

using namespace Hollowmere;

namespace peers {

void Announcements::tellAll(const std::string& text) {
    for (const auto& hero : world.heroes())
        if (hero->inWorld()) hero->send(PacketId::Notice, NetPacket_String(XString(text)));
}

void Announcements::eventChanged(const std::string& event, int phase) {
    const EventHours* hours = world.get<Hours>().find(event);
    if (!hours || phase < 0 || size_t(phase) >= hours->Phases.size()) return;
    const auto& [name, minutes] = hours->Phases[size_t(phase)];
    const std::string title = hours->Title.c_str();
    if (name == "preparing") tellAll(title + "还有" + std::to_string(minutes) + "分钟就开始了");
    if (name == "running") tellAll(title + "开始了");
    if (name == "signUp") tellAll(title + "开始报名了");
}

std::unique_ptr<Feature> make_announcements(World& world) {
    return std::make_unique<Announcements>(world);
}

} // namespace peers
