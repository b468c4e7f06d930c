#pragma once

#include "server/feature.h"

namespace peers {

/** Buttons on the main screen that tell what a player can do now. They wait for players who are
 * away and stay until they are pressed or taken back. */
class Tips : public Feature {
public:
    explicit Tips(World& world);

    /** The kind names what the button does: a row of the table of tips. There is only one of each
     *  kind at a time. Those in view need no press on the button of the news first. */
    void add(Hero& hero, const std::string& kind, const std::string& title = {},
             const std::string& text = {}, const std::string& parameter = {}, bool inView = false);
    /** What somebody has earned while he looked elsewhere. Nothing that he has not read gets lost:
     *  each title has its tip, which tells the latest few. */
    void report(Hero& hero, const std::string& title, const std::string& text);
    void remove(Hero& hero, const std::string& kind);
    /** Those that the client has not got yet. */
    void sendMore(Hero& hero);

private:
    struct Tip {
        uint32_t id = 0;
        std::string kind, title, text, parameter;
        bool unique = true; // for the client, it takes the place of one of its kind
        bool inView = false;
        bool sent = false;
        void SerializeXml(XmlNode& node, int load);
    };
    struct State {
        uint32_t lastId = 0;
        std::vector<Tip> tips;
        void SerializeXml(XmlNode& node, int load);
    };

    /** Takes away those that match. */
    template <class Match>
    void removeIf(Hero& hero, const Match& match);
    void arriving(Hero& hero) override;
    void entered(Hero& hero) override { sendMore(hero); }
    void pressed(Hero& hero, Hollowmere::NetPacket_Int64& tip);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
