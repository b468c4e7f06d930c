#pragma once

#include "Classes/rules/home_state.h"
#include "server/feature.h"

namespace peers {

/** The home of every hero: its state, which is the client's own, and its buildings. What can be
 * done there are features of their own. */
class Home : public Feature {
public:
    explicit Home(World& world);

    /** Whoever changes it tells the client by one of the operations below. */
    Hollowmere::HomeState& of(const Hero& hero) { return of_[hero].home; }
    /** Somebody plays the hero, or has; the others' kitchens fill by themselves. */
    bool isLivedIn(const Hero& hero) { return of_[hero].livedIn; }

    /** Sends a notice of something at home; `value` and `second` mean what the event tells. */
    void tell(Hero& hero, Hollowmere::HomeFuncEvent event, int32_t value, int32_t second = 0);
    /** Whether that is kept at home; the numbers are those of an Award. */
    static bool keeps(int value);
    int32_t amount(const Hero& hero, HomeValue value);
    /** For those who have asked whether it is possible. */
    void changeAmount(Hero& hero, HomeValue value, int32_t change);
    /** Whether the hero has built what it is good for, and there is room. */
    bool canUse(const Hero& hero, HomeValue value);
    /** Adds food, or takes some away that is there. */
    void addFood(Hero& hero, Hollowmere::FoodMaterialClassify material, int32_t change,
                 bool silent = false);
    /** Also says so when there is none. */
    bool hasRoomFor(Hero& hero, Hollowmere::FoodMaterialClassify material);

private:
    struct State {
        Hollowmere::HomeState home;
        bool livedIn = false;
        void SerializeXml(XmlNode& node, int load);
    };

    void born(Hero& hero) override {
        of(hero).Farm.Fields = {
            {Hollowmere::FarmFieldUnit::kNoSeed, Hollowmere::FarmFieldUnit::kEmpty}};
    }
    void entered(Hero& hero) override { of_[hero].livedIn = true; }
    void nextDay(Hero& hero) override { of_[hero].home.BeginDay(); }
    void timeIsUp(Hero& hero, int timer) override;
    void write(const Hero& hero, XmlNode& root) { of_[hero].home.SerializeState(root, 0); }

    void raise(Hero& hero, Hollowmere::NetPacket_Int& building);
    void act(Hero& hero, Hollowmere::NetPacket_IntInt& request);
    void openSecondQueue(Hero& hero);
    bool order(Hero& hero, std::istream& words);
    bool orderFood(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

/** Base of the features that answer the home's general request, besides Feature. */
class HomeActivity {
public:
    virtual ~HomeActivity() = default;
    /** False when that isn't theirs. */
    virtual bool actAtHome(Hero& hero, Hollowmere::HomeFuncEvent what, int32_t how) = 0;
};

} // namespace peers
