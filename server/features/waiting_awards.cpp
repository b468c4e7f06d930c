#include "Classes/netpkt/common_records.h"
#include "server/features/tips.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** The kinds of tips that stand for goods or money which the player only has to take. */
constexpr const char* kGifts[] = {"AthleticsAward", "ShowBackpack", "LoginGift",    "LevelGift",
                                  "TotalLoginGift", "SystemGift",   "GetRankReward"};

/** Tells the background service on a player's phone what waits for him while he is away. */
class WaitingAwards : public Feature {
public:
    explicit WaitingAwards(World& theWorld) : Feature(theWorld) {
        answerAnybody(Request::AwardNotifyToken, &WaitingAwards::query);
    }

private:
    /** Requested with the hero's name, without a login; the token authenticates the request. The
     *  hero may be online: a hidden game keeps its connection for a while. */
    void query(GameSession& session, NetPacket_StringString& request) {
        const Hero* hero = world.findHero(request.first.c_str());
        NetPacket_IntStringString answer; // 0: nothing waits
        if (hero && _Guid2StringA(hero->awardToken) == request.second) {
            for (const char* kind : kGifts) {
                const Tips::Tip* tip = world.get<Tips>().find(*hero, kind);
                if (!tip) continue;
                const std::string text = tip->text.empty() ? "回到谷里就能领取。" : tip->text;
                answer =
                    NetPacket_IntStringString(int32_t(tip->id), XString(tip->title), XString(text));
                break;
            }
        }
        session.Send(PacketId::AwardNotifyToken, answer);
    }
};

} // namespace

std::unique_ptr<Feature> make_waiting_awards(World& world) {
    return std::make_unique<WaitingAwards>(world);
}

} // namespace peers
