#pragma once

#include "Classes/rules/home_state.h"
#include "server/feature.h"

namespace peers {

/** Ghost fires gain experience by training in the cemetery of their owner or of a friend. A guest
 *  is simply the fire of another hero, so the same code handles both cases. */
class Cemetery : public Feature {
public:
    explicit Cemetery(World& world);

    /** Whether the fire of a friend can come. The fire of a resident leaves to make room. */
    bool hasRoom(const Hero& owner);

private:
    struct State {
        int32_t minutes = 0;      // duration of the whole training
        int32_t experience = 0;   // experience for the whole training
        int32_t phosphor = 0;     // free speed-ups that the hero got today
        uint64_t visit = 0;       // time of the last attempt of a resident's fire to come
        int32_t toldMinutes = -1; // the time last sent to the host; -1: none; not saved
        void SerializeXml(XmlNode& node, int load);
    };

    Hollowmere::HomeCemetery& of(const Hero& hero) const;
    int32_t offers(const Hero& owner, Hollowmere::HomeFuncClassify function) const;
    /** The guest who makes room for others: a resident, or at a resident's home a player who has
     *  left the game, after his fire's training. Else null. */
    Hero* neighbourIn(const Hero& owner) const;
    Hero* hostOf(const Hero& hero) const; // null while the fire doesn't train, or trains at home
    void tell(const Hero& hero, Hollowmere::HomeFuncEvent event, int32_t value) const;

    void tick() override;
    void nextDay(Hero& hero) override;
    void entered(Hero& hero) override;
    void timeIsUp(Hero& hero, int timer) override;

    void act(Hero& hero, Hollowmere::NetPacket_IntString& request);
    void moveIn(Hero& hero, const std::string& name);
    void settle(Hero& hero, Hero& owner);
    /** The fire keeps the experience that it has gained so far. */
    void depart(Hero& hero, const Hero* by);
    /** `by` has chased the fire away; null: it leaves by itself. */
    void end(Hero& hero, const Hero* by);
    void expelGuest(Hero& owner);
    void speedUp(Hero& hero, bool ingots);
    void shorten(Hero& hero, int32_t minutes);
    void finish(Hero& hero);
    void learn(Hero& hero, int32_t experience);
    void updateSaved(Hero& hero);
    void tellHostTime(Hero& hero);
    void tellHost(Hero& hero);
    void givePhosphor(Hero& hero);
    void visit(Hero& owner);
    bool orderGuest(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
