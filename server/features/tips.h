#pragma once

#include "server/feature.h"

#include <algorithm>

namespace peers {

/** Buttons on the main screen that show what a player can do now. They wait for players who are
 *  away, and stay until they are pressed or removed. */
class Tips : public Feature {
public:
    explicit Tips(World& world);

    /** `kind` is a row in the table of tips and determines the button's action. There is only one
     *  tip of each kind at a time. With `inView` the button is visible without opening the news. */
    void add(Hero& hero, const std::string& kind, const std::string& title = {},
             const std::string& text = {}, const std::string& parameter = {}, bool inView = false);
    /** Reports what a hero has earned in the player's absence. Reports are kept until they are
     *  read: each title has one tip, which contains the latest reports. */
    void report(Hero& hero, const std::string& title, const std::string& text);
    /** The same for news of which a player in the world gets another message. */
    void reportAway(Hero& hero, const std::string& title, const std::string& text) {
        if (!hero.inWorld()) report(hero, title, text);
    }
    void remove(Hero& hero, const std::string& kind);
    bool has(const Hero& hero, const std::string& kind) { return find(hero, kind); }
    struct Tip {
        uint32_t id = 0;
        std::string kind, title, text, parameter;
        bool unique = true; // the client replaces a tip of the same kind
        bool inView = false;
        bool sent = false;
        void SerializeXml(XmlNode& node, int load);
    };
    /** Null if there is none. Valid until the hero's tips change. */
    const Tip* find(const Hero& hero, const std::string& kind) {
        const auto& tips = of_[hero].tips;
        const auto found = std::ranges::find(tips, kind, &Tip::kind);
        return found == tips.end() ? nullptr : &*found;
    }
    /** Sends the tips that the client does not have yet. */
    void sendMore(Hero& hero);

private:
    struct State {
        uint32_t lastId = 0;
        std::vector<Tip> tips;
        void SerializeXml(XmlNode& node, int load);
    };

    /** Removes the tips for which `matches` is true. */
    template <class Match>
    void removeIf(Hero& hero, const Match& match);
    void arriving(Hero& hero) override;
    void entered(Hero& hero) override { sendMore(hero); }
    void pressed(Hero& hero, Hollowmere::NetPacket_Int64& tip);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
