#include "server/features/waiting_awards.h"

#include "Classes/netpkt/common_records.h"

using namespace Hollowmere;

namespace peers {

void WaitingAwards::Award::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "id", id);
    keep(node, load, "title", title);
    keep(node, load, "content", content);
}

WaitingAwards::WaitingAwards(World& theWorld) : Feature(theWorld) {
    answerAnybody(Request::AwardNotifyToken, &WaitingAwards::query);
}

/** Requested with the hero's name, without a login; the token authenticates the request. */
void WaitingAwards::query(GameSession& session, NetPacket_StringString& request) {
    const Hero* hero = world.findHero(request.first.c_str());
    if (!hero || !(_Guid2StringA(hero->awardToken) == request.second))
        return session.Send(PacketId::AwardNotifyToken, NetPacket_IntStringString());
    const Award& award = of[*hero];
    session.Send(PacketId::AwardNotifyToken,
                 NetPacket_IntStringString(award.id, XString(award.title), XString(award.content)));
}

std::unique_ptr<Feature> make_waiting_awards(World& world) {
    return std::make_unique<WaitingAwards>(world);
}

} // namespace peers
