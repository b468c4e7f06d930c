#pragma once

#include "Classes/rules/home_state.h"
#include "server/feature.h"

namespace peers {

/** The home of every hero: its state, which has the same type as the client's, and its buildings.
 *  The activities at home are separate features. */
class Home : public Feature {
public:
    explicit Home(World& world);

    /** After a change, call one of the functions below to tell the client. */
    Hollowmere::HomeState& of(const Hero& hero) { return of_[hero].home; }
    /** Whether a player has ever used the hero; the kitchens of other heroes fill automatically. */
    bool isLivedIn(const Hero& hero) { return of_[hero].livedIn; }
    /** The heroes without a player. */
    std::vector<Hero*> residents();

    /** Sends an event of the home; the event defines the meaning of `value` and `second`. */
    void tell(Hero& hero, Hollowmere::HomeFuncEvent event, int32_t value, int32_t second = 0);
    /** Whether the value is stored at home; the numbers are those of an Award. */
    static bool keeps(int value);
    int32_t amount(const Hero& hero, HomeValue value);
    /** Call it only after checking that the change is possible. */
    void changeAmount(Hero& hero, HomeValue value, int32_t change);
    /** Whether the home has the function that uses the material, and room for more. */
    bool canUse(const Hero& hero, HomeValue value);
    /** Adds food; a negative amount removes food that must be there. */
    void addFood(Hero& hero, Hollowmere::FoodMaterialClassify material, int32_t change,
                 bool silent = false);
    /** If there is no room, tells the player. */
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
    void arriving(Hero& hero) override { of_[hero].livedIn = true; }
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

/** A second base class for features that handle the general request of the home. */
class HomeActivity {
public:
    virtual ~HomeActivity() = default;
    /** Returns false when the event belongs to another feature. */
    virtual bool actAtHome(Hero& hero, Hollowmere::HomeFuncEvent what, int32_t how) = 0;
};

} // namespace peers
