#pragma once

#include "Classes/rules/foods_rules.h"
#include "server/feature.h"

namespace Hollowmere {
class Item_Foods_Effector;
}

namespace peers {

/** The elixirs that heroes and their companions have eaten. */
class Foods : public Feature {
public:
    explicit Foods(World& world) : Feature(world) { subject("Foods", &Foods::write); }

    /** The reason why the unit can't eat it; empty when it can. */
    std::string objection(const Hero& hero, size_t unit,
                          const Hollowmere::Item_Foods_Effector& food);
    /** Call it only after checking that the unit can eat it. */
    void eat(Hero& hero, size_t unit, const Hollowmere::Item_Foods_Effector& food);
    /** A zero GUID means the hero. */
    Hollowmere::EatenFoods& eatenBy(const Hero& hero, const _GUID& unit);

private:
    struct State {
        std::vector<Hollowmere::EatenFoods> eaten;
        void SerializeXml(XmlNode& node, int load) { keepEach(node, load, "F", eaten); }
    };

    void write(const Hero& hero, XmlNode& root) { of_[hero].SerializeXml(root, 0); }
    void strengthen(const Hero& hero, size_t unit, Hollowmere::BattleData& sum) override;

    OfEachHero<State> of_{*this};
};

} // namespace peers
