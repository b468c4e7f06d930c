#pragma once

#include "server/feature.h"

#include <random>
#include <unordered_map>

namespace peers {

/** What the residents say: a sentence on the world's channel every few minutes, and answers to the
 *  players who meet them. Their texts are in db/gossip.xml. */
class Gossip : public Feature {
public:
    explicit Gossip(World& theWorld) : Feature(theWorld) { order("silence", &Gossip::setSilence); }

    /** The resident answers a private message. */
    void answerTo(const Hero& player, const Hero& resident);
    /** Whether he has said something in the last minutes, and so can be spoken to. */
    bool hasSpoken(const Hero& resident) const;

private:
    struct Saying {
        std::string text;
        int32_t level = 0; // the least level of those who say it
    };

    void begin() override;
    void tick() override;
    void speak();
    /** "silence 600": nobody talks for ten minutes. */
    bool setSilence(Hero&, std::istream& words) { return bool(words >> silence_); }
    /** Each sentence comes once before any of them comes again. */
    const Saying& next(std::vector<Saying>& sayings, size_t& said);

    std::vector<Saying> sayings_, answers_;
    size_t said_ = 0, answered_ = 0;
    std::unordered_map<uint32_t, int64_t> spokeAt_; // by unit
    size_t silence_ = 0;                            // seconds until the next sentence
    std::minstd_rand chance_; // not the common one: talk must not decide fights
};

} // namespace peers
