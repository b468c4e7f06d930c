#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/guild_rules.h"
#include "server/feature.h"

#include <list>
#include <utility>

namespace peers {

struct GuildMember {
    uint32_t unit = 0;
    int32_t position = Hollowmere::GuildPosition_Member;
    uint32_t contribution = 0;
    // What the other members were told last; not saved
    int32_t toldLevel = 0;
    bool toldPresent = false;
    void SerializeXml(XmlNode& node, int load);
};

struct GuildApplicant {
    uint32_t unit = 0;
    uint64_t since = 0;
    void SerializeXml(XmlNode& node, int load);
};

struct Guild {
    static constexpr uint32_t kMonster = UINT32_MAX; // a bought ghost in the ceremony

    std::string name, announcement;
    int32_t level = 1;
    int32_t experience = 0; // since the last level
    int32_t rank = 0;       // rank among all guilds, from 1 on
    uint32_t saving = 0;    // contribution of all members since the last reset
    int32_t clearDay = 0;   // the day on which `saving` is reset
    uint64_t nextGuest = 0; // when another resident will apply to a player's guild
    bool refuses = false;   // whether applicants are refused
    std::vector<GuildMember> members;
    std::vector<GuildApplicant> applicants;
    std::array<uint32_t, Hollowmere::kCeremonyPlaces> ceremony{}; // units in the places; 0: free

    const GuildMember* find(const Hero& hero) const;
    GuildMember* find(const Hero& hero) {
        return const_cast<GuildMember*>(std::as_const(*this).find(hero));
    }
    bool hasApplicant(const Hero& hero) const;
    bool isFull() const;
    /** The midnight before `clearDay`, converted as if the local time were UTC. */
    uint64_t clearTime() const;
    void SerializeXml(XmlNode& node, int load);
};

/** All guilds, their members and the members' rights. Hero::guildName is updated with them. */
class Guilds : public Feature {
public:
    explicit Guilds(World& world);

    /** Null when the hero has none. */
    Guild* of(const Hero& hero);
    Guild* find(const std::string& name);
    /** Sorted by rank. */
    const std::list<Guild>& all() const { return guilds_; }
    /** Creates guilds for heroes that have a guild's name but belong to none. */
    void gather();

    void send(const Guild& guild, Hollowmere::PacketId id,
              const Hollowmere::NetPacket& record) const;
    std::vector<Hero*> leadersOf(const Guild& guild) const;
    void tellLeaders(const Guild& guild, Hollowmere::PacketId id,
                     const Hollowmere::NetPacket& record) const;

    void admit(Guild& guild, Hero& hero, Hollowmere::GuildPosition position);
    /** The notice is also sent to the leaving member. */
    void remove(Guild& guild, Hero& hero, Hollowmere::PacketId notice);
    /** False if the hero hasn't applied. */
    bool dropApplication(Guild& guild, const Hero& hero);
    void tellDenied(const Guild& guild, Hero& applicant);
    /** Keeps news for a member or applicant who is away. */
    void report(Hero& hero, const std::string& text);

    /** The contribution that the hero can spend. */
    int32_t contribution(const Hero& hero) { return of_[hero].contribution; }
    void changeContribution(Hero& hero, int32_t change);
    int32_t bits(const Hero& hero) { return of_[hero].bits; }
    void setBits(Hero& hero, int32_t bits);

    enum Merit { Merit_Gift = 1, Merit_Ceremony = 2 };
    /** Adds contribution to the member and experience to the guild. */
    void credit(Guild& guild, Hero& hero, int32_t contribution, Merit merit);

private:
    struct State {
        int32_t contribution = 0;
        int32_t bits = 0; // a mask of GuildBit
        void SerializeXml(XmlNode& node, int load);
    };

    void nextDay(Hero& hero) override { setBits(hero, 0); }
    void tick() override;
    void SerializeXml(XmlNode& node, int load) override;
    void write(const Hero& hero, XmlNode& root);

    void listGuilds(Hero& hero, Hollowmere::NetPacket_IntInt& page);
    void listMembers(Hero& hero, Hollowmere::NetPacket_Null&);

    void found(Hero& hero, Hollowmere::NetPacket_String& name);
    void dismiss(Hero& hero, Hollowmere::NetPacket_Null&);
    void leave(Hero& hero, Hollowmere::NetPacket_Null&);
    void apply(Hero& hero, Hollowmere::NetPacket_String& name);
    void withdraw(Hero& hero, Hollowmere::NetPacket_String& name);

    Guild& add(const std::string& name);
    void rename(Hero& hero, const std::string& guild);
    /** The other members hear who comes, goes or reaches another level. */
    void tellChanges(Guild& guild);
    void sendInfo(const Guild& guild, Hero& hero);
    /** Whether a leader is a player; other guilds accept every applicant. */
    bool isLed(const Guild& guild);
    /** Now and then, a resident without a guild applies to one that a player leads. */
    void inviteResident(Guild& guild);
    void sort();
    bool order(Hero& hero, std::istream& words);

    std::list<Guild> guilds_;
    uint32_t stamp_ = 1; // version of the order of guilds
    OfEachHero<State> of_{*this};
};

} // namespace peers
