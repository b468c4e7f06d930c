#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/rules/chat_kinds.h"
#include "Classes/rules/forbidden_words.h"
#include "Classes/rules/names.h"
#include "server/feature.h"
#include "server/features/friends.h"
#include "server/features/gossip.h"
#include "server/features/walking.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Sends chat messages to their receivers, with the true name of the sender. A client shows its own
 *  lines at once, except private ones: the server sends these back. Players get no messages from
 *  players on their black list. */
class Chat : public Feature {
public:
    explicit Chat(World& theWorld) : Feature(theWorld) { answer(Request::Talk, &Chat::say); }

private:
    void say(Hero& hero, NetPacket_Msg& line) {
        constexpr int kLongest = 240; // bytes; the game's text fields take no more
        if (line.text.GetLength() > kLongest || line.receiver.GetLength() > kLongest)
            return hero.refuse("这句话太长了");
        if (!lines_.take(hero.unitId)) return hero.tell("说得太快了，歇一会儿吧");
        line.chatType &= 0xFF; // only the server may set the flags
        const uint32_t channel = line.chatType;
        line.sender = XString(hero.name);
        line.vipLevel = uint32_t(hero.vipLevel());
        if (line.text.IsEmpty()) return;
        std::string text = line.text.c_str(); // removes line breaks
        std::ranges::replace_if(text, IsControlCharacter, ' ');
        line.text = XString(text);
        ReplaceForbiddenWords(line.text);
        for (const auto& [name, feature] : world.features())
            line.chatType |= feature->chatMarks(hero);
        if (channel == Chat_Private) return whisper(hero, line);
        if (channel != Chat_World && channel != Chat_Guild) return;
        for (const auto& other : world.heroes()) {
            const bool hears = channel == Chat_World ||
                               (!hero.guildName.empty() && other->guildName == hero.guildName);
            if (hears && other.get() != &hero && other->inWorld() &&
                !world.get<Society>().blocks(*other, hero))
                other->send(PacketId::Talk, line);
        }
    }

    void whisper(Hero& hero, const NetPacket_Msg& line) {
        const Hero* partner = world.findHero(std::string(line.receiver.c_str()));
        if (!partner ||
            (!world.get<Walking>().isSeen(*partner) && !world.get<Gossip>().hasSpoken(*partner)))
            return hero.send(PacketId::Error, NetPacket_IntString(Result_NotOnline));
        if (partner == &hero || world.get<Society>().blocks(*partner, hero))
            return hero.send(PacketId::Error, NetPacket_IntString(Result_CantTalk));
        if (world.get<Society>().blocks(hero, *partner)) // he would never see an answer
            return hero.tell("对方在你的黑名单里，先移出才能聊");
        partner->send(PacketId::Talk, line);
        hero.send(PacketId::Talk, line);
        if (!partner->inWorld()) world.get<Gossip>().answerTo(hero, *partner);
    }

    Allowance<uint32_t> lines_{20, std::chrono::seconds(20)}; // by unit
};

} // namespace

std::unique_ptr<Feature> make_chat(World& world) {
    return std::make_unique<Chat>(world);
}

} // namespace peers
