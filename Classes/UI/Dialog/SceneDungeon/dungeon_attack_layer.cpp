/*
 * Offers a fight against one monster and starts it if nothing stands in the way. OnShow stores the
 * monster that the buttons work on, so it has to be called before the player can press them.
 * canFight tests the hero, the bag, the cost and the number of fights in that order, and where the
 * number is used up it offers to buy a reset.
 */
#include "Classes/UI/Dialog/SceneDungeon/dungeon_attack_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/Message/ask.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/world.h"
#include "Classes/att/populace_functions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/subject/battle_schedule.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "Classes/unit/wallet.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds DungeonAttackLayer::kNeeds =
    NeedsOf<DungeonAttackLayer>("ui/config/ui_config_dungeon_attack.xml")
        .callback("attackOnceCallback", &DungeonAttackLayer::attackOnceCallback)
        .callback("btnClose", &DungeonAttackLayer::closeCallback)
        .callback("closeCallback", &DungeonAttackLayer::closeCallback);

void DungeonAttackLayer::OnShow(const std::shared_ptr<QVPopulaceUnit>& monster,
                                const REF<PopulaceFunctionEffector>&) {
    monster_ = monster;
}

void DungeonAttackLayer::attackOnceCallback(pane::Object*) {
    if (FightRequest::Waits() || !canFight()) return;
    GameDialogs::shared()->popTopmostUI(this);
    // monster_ is read after the dialog has been taken off the screen, so this object has to
    // outlive the call to popTopmostUI.
    FightRequest::Fight(*monster_);
}

void DungeonAttackLayer::closeCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

/** Tells the player what is missing, or offers it. */
bool DungeonAttackLayer::canFight() {
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    if (!hero || !monster_ || !monster_->get_Scene()) return false;
    const auto bag = hero->get_Wallet(Wallet_Backpack);
    // A bag with 40 items in 40 slots is refused, one with 39 passes.
    if (!bag || bag->get_NumItemSlot() >= bag->get_SlotCount()) {
        tell(this, TR("背包没有多余的空间存放物品\n请先清理背包，然后再继续"), nullptr);
        return false;
    }
    if (!FightRequest::CanPay(*hero, *monster_)) return false;
    const auto schedule = hero->QuerySubject<QVBattleSchedule>("BattleSchedule");
    const uint32_t* won =
        schedule ? schedule->FindSweepable(FightRequest::SceneOf(*monster_), monster_->BID)
                 : nullptr;
    // Without a record of this monster the fight is allowed. With a MaxChallenge of 3, a count of
    // 2 passes and a count of 3 leads to the offer.
    if (!won || QVBattleSchedule::TimesFought(*won) < monster_->MaxChallenge) return true;
    buyChallenge();
    // Paying only resets the count; the player then has to press the attack button again.
    return false;
}

void DungeonAttackLayer::buyChallenge() {
    constexpr int kPrice = QVBattleSchedule::kChallengePrice;
    askToPay(this,
             PYX::FormatTranslated("挑战次数已用完,要花费%d元宝重置该怪物挑战次数吗?", kPrice),
             kPrice, {"BuyChallenge/Value", TR("购买副本挑战次数")},
             [this] {
                 // The answer can come much later than the question, so the hero and his schedule
                 // are looked up anew.
                 const auto hero = GameWorld::shared()->get_LeadPlayer();
                 const auto schedule =
                     hero ? hero->QuerySubject<QVBattleSchedule>("BattleSchedule") : nullptr;
                 if (schedule && monster_->get_Scene())
                     schedule->BuyChallenge(FightRequest::SceneOf(*monster_), monster_->BID);
             },
             {.yes = TR("购  买")});
}

} // namespace Hollowmere
