#include "Classes/UI/Dialog/dungeons/fight_again.h"

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/battle/fight_request.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

bool MayFightAgain(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster) {
    const auto hero = leadHero();
    if (!hero || !monster || !monster->get_Scene() || !HasRoomForGoods(dialog, *hero) ||
        !FightRequest::CanPay(*hero, *monster))
        return false;
    if (HasChallenges(*monster)) return true;
    BuyChallenges(dialog, monster);
    return false;
}

bool HasRoomForGoods(CommonLayer& dialog, const QVHeroUnit& hero) {
    const auto bag = hero.get_Wallet(Wallet_Backpack);
    if (bag && bag->get_FreeSlots() > 0) return true;
    tell(&dialog, TR("背包没有多余的空间存放物品\n请先清理背包，然后再继续"), nullptr);
    return false;
}

bool HasChallenges(const QVPopulaceUnit& monster) {
    const auto schedule = heroSubject<QVBattleSchedule>();
    const uint32_t* won =
        schedule ? schedule->FindSweepable(FightRequest::SceneOf(monster), monster.BID) : nullptr;
    return HasChallengeLeft(won, monster.MaxChallenge);
}

void BuyChallenges(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster) {
    constexpr int kPrice = kChallengePrice;
    askToPay(&dialog,
             PYX::FormatTranslated("挑战次数已用完,要花费%d元宝重置该怪物挑战次数吗?", kPrice),
             kPrice, {"BuyChallenge/Value", TR("购买副本挑战次数")},
             [monster] {
                 const auto schedule = heroSubject<QVBattleSchedule>();
                 if (schedule && monster->get_Scene())
                     schedule->BuyChallenge(FightRequest::SceneOf(*monster), monster->BID);
             },
             {.yes = TR("购  买")});
}

} // namespace Hollowmere
