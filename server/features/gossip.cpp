/*
 * Makes the residents listed by Home talk. After begin has loaded the sentences, tick counts down
 * the silence and calls speak, which sends one sentence in the name of a random resident and notes
 * the time. hasSpoken reads that note, and answerTo sends a private line from the second list.
 * Both lists are drawn through next, each with its own position.
 */
#include "server/features/gossip.h"

#include "Classes/netpkt/session_records.h"
#include "Classes/rules/chat_kinds.h"
#include "framework/data_file.h"
#include "server/features/friends.h"
#include "server/features/home.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr size_t kShortest = 100, kLongest = 260; // seconds of silence
constexpr int32_t kLeastLevel = 10;               // newcomers have enough to read

// The receiver is left unset; answerTo fills it in for a private line.
NetPacket_Msg lineOf(const Hero& speaker, ChatType channel, const std::string& text) {
    NetPacket_Msg line;
    line.chatType = channel;
    line.vipLevel = uint32_t(speaker.vipLevel());
    line.text = XString(text);
    line.sender = XString(speaker.name);
    return line;
}

} // namespace

void Gossip::begin() {
    pyx_singlebyte::XmlParse table;
    // Without the file both lists stay empty, and tick and answerTo then do nothing.
    if (!LoadXmlFromFile(table, "db/gossip.xml", true, true)) return;
    for (const REF<XmlNode>& row : table.get_Children()) {
        Saying saying;
        keep(*row, 1, "Text", saying.text);
        keep(*row, 1, "Level", saying.level);
        (row->get_Name() == "say" ? sayings_ : answers_).push_back(std::move(saying));
    }
    silence_ = kShortest;
    chance_.seed(uint32_t(world.now()));
}

const Gossip::Saying& Gossip::next(std::vector<Saying>& sayings, size_t& said) {
    // A new order is drawn only when a round begins. The list must not be empty, because of the
    // remainder below; tick and answerTo test that first.
    if (said == 0) std::ranges::shuffle(sayings, chance_);
    const Saying& saying = sayings[said];
    said = (said + 1) % sayings.size();
    return saying;
}

void Gossip::tick() {
    const bool isHeard = std::ranges::any_of(world.heroes(), [](const auto& hero) {
        return hero->inWorld() && hero->level() >= kLeastLevel;
    });
    // The countdown is the last test, so no silence passes while nobody can listen. At 0 the
    // decrement wraps the unsigned value round, and the next statement must set it anew.
    if (!isHeard || sayings_.empty() || silence_-- > 0) return;
    silence_ = std::uniform_int_distribution<size_t>(kShortest, kLongest)(chance_);
    speak();
}

void Gossip::speak() {
    // The sentence is used up even if no resident has the level for it; its turn comes again in
    // the next round.
    const Saying& saying = next(sayings_, said_);
    std::vector<Hero*> speakers = world.get<Home>().residents();
    std::erase_if(speakers, [&](const Hero* one) { return one->level() < saying.level; });
    if (speakers.empty()) return;
    std::ranges::shuffle(speakers, chance_);
    const Hero& speaker = *speakers.front();
    spokeAt_[speaker.unitId] = world.now();
    const NetPacket_Msg line = lineOf(speaker, Chat_World, saying.text);
    for (const auto& hero : world.heroes())
        if (hero->inWorld() && hero->level() >= kLeastLevel &&
            !world.get<Society>().blocks(*hero, speaker))
            hero->send(PacketId::Talk, line);
}

bool Gossip::hasSpoken(const Hero& resident) const {
    constexpr int64_t kStays = 10 * 60;
    const auto spoke = spokeAt_.find(resident.unitId);
    // A resident who spoke at second 1000 counts until second 1599.
    return spoke != spokeAt_.end() && world.now() < spoke->second + kStays;
}

void Gossip::answerTo(const Hero& player, const Hero& resident) {
    if (answers_.empty() || world.get<Society>().blocks(player, resident)) return;
    NetPacket_Msg line = lineOf(resident, Chat_Private, next(answers_, answered_).text);
    line.receiver = XString(player.name);
    player.send(PacketId::Talk, line);
}

std::unique_ptr<Feature> make_gossip(World& world) {
    return std::make_unique<Gossip>(world);
}

} // namespace peers
