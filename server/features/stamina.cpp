#include "server/features/activities.h"
#include "server/features/awards.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Stamina can be bought a limited number of times a day, each time at a higher price; each day
 *  restores it for free. */
class Stamina : public Feature {
public:
    explicit Stamina(World& theWorld) : Feature(theWorld) {
        answer(Request::BuyStamina, &Stamina::buy);
    }

private:
    void nextDay(Hero& hero) override {
        hero.setValue(Value_StaminaBought, 0);
        const VipCapability* vip = hero.vip();
        if (!vip) return;
        if (hero.value(Value_Stamina) < vip->MaxStamina)
            hero.setValue(Value_Stamina, vip->MaxStamina);
        // A daily mission asks for a purchase, which would be refused until the rest is used up.
        if (hero.value(Value_Stamina) > vip->MaxStamina)
            world.get<Activities>().count(hero, Activity::RestoreStamina);
    }

    void buy(Hero& hero, NetPacket_Null&) {
        const VipCapability* vip = hero.vip();
        const int32_t bought = hero.value(Value_StaminaBought);
        const int32_t* price = RowOrLast(theAtt.BuyStamina, bought);
        if (!vip || !price || bought >= vip->StaminaPurchases)
            return hero.refuse("今日购买体力次数已用完");
        if (hero.value(Value_Stamina) >= vip->MaxStamina) return hero.refuse("体力已满,不需要购买");
        if (!hero.pay(Money_Ingots, *price)) return;
        hero.setValue(Value_StaminaBought, bought + 1);
        hero.setValue(Value_Stamina, vip->MaxStamina);
        world.get<Activities>().count(hero, Activity::RestoreStamina);
    }
};

} // namespace

std::unique_ptr<Feature> make_stamina(World& world) {
    return std::make_unique<Stamina>(world);
}

} // namespace peers
