// What a hero who lacks ingots, paper money or stamina is offered.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/features.h"
#include "Classes/subject/coin_exchange_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <memory>

namespace Hollowmere {

// A yes leads through onChargeGoldCallback to the VIP page; nothing is paid by answering. The
// question has no owner that could be destroyed, so its answer is never dropped for that reason.
void GamePayment::notifyChargeGold(const char* text) {
    ask(Asker::always(), text, {this, &GamePayment::onChargeGoldCallback},
        {.yes = TR("充值"), .title = TR("去充值"), .picture = "ui/image/icon/item/gold_ingot.png"});
}

/** Whether the hero could exchange ingots for paper money now. */
static bool canExchange() {
    const auto hero = leadHero();
    const auto exchange = heroSubject<QVYearnHometown>();
    // All conditions must hold, or notifyGetCopper proposes a fight instead of an exchange that
    // the hero can't make. Exactly enough ingots will do: a cost of 20 passes with 20.
    return exchange && hero->IsFuncOpened(functionOf(Feature::Hometown)) &&
           exchange->IsEnableExchange() &&
           hero->get_Currency(Money_Ingots) >= exchange->get_CostGold();
}

/** Leads to the nearest money: a reward that waits in town, the exchange that the text names, or
 *  else a fight. */
void GamePayment::notifyGetCopper(const char* text) {
    const AskDetails details{.yes = TR("前  往"),
                             .title = TR("纸钱不足"),
                             .picture = "ui/image/icon/item/paper_money.png"};
    // A finished quest goes first, even if an exchange is possible. The caller's text appears only
    // in the exchange branch; the other two bring their own. The callback keeps the quest's ID and
    // not the pointer, because the answer comes later.
    if (const MissionAttribute* quest = FindQuestForMoney())
        ask(
            Asker::always(),
            PYX::FormatTranslated("纸钱不够。「%s」已经办好，交差能领%d纸钱，现在就去？",
                                  quest->Name.c_str(), int(quest->AwardMoney)),
            [id = quest->ID] { FollowMission(id); }, details);
    else if (canExchange())
        ask(Asker::always(), text, {this, &GamePayment::onGetCopperCallback}, details);
    else
        ask(
            Asker::always(), TR("纸钱不够。谷里的鬼身上有，去打一场？"),
            [] {
                // The main screen is looked up when the player answers, as it may have gone since
                // the question was asked.
                if (auto* display = mainScreen()) display->openOrCloseDungeonSelect(true);
            },
            details);
}

void GamePayment::onChargeGoldCallback() {
    if (auto* display = mainScreen()) display->openVIPDialog();
}

void GamePayment::onGetCopperCallback() {
    if (auto* display = mainScreen()) display->btnScdbtnhometownCallback();
}

/** Returns false if the hero has no goods that restore stamina. */
static bool offerStaminaGoods(const std::shared_ptr<QVHeroUnit>& hero, bool isShort) {
    const auto goods = hero->FindStaminaGoods();
    // Also false when no dialog can be shown, so callers go on to their next offer. The hero owns
    // the question: his plain pointer in the callback is used only while he is alive.
    return goods &&
           ask(hero,
               isShort
                   ? PYX::FormatTranslated("体力不足,背包内有可以补充体力的道具[%s],是否立即使用?",
                                           goods->Attribute->Name.c_str())
                   : PYX::FormatTranslated("背包里有「%s」，现在吃吗？",
                                           goods->Attribute->Name.c_str()),
               [user = hero.get(), goods] {
                   // The goods may have left their slot while the question was open.
                   if (user->get_Goods(Wallet_Backpack, goods->PacketSlot) == goods)
                       user->Wallet_UseGoods(goods->PacketSlot, Wallet_Backpack);
               },
               {.yes = TR("使  用"),
                .title = isShort ? TR("体力不足") : TR("补充体力"),
                .picture = goods->Attribute->IconPath});
}

// With isShort the hero lacks stamina for something, so food from the bag is offered before
// anything else. Without it, food is offered only when buying is impossible, and otherwise just
// mentioned in the question.
void GamePayment::notifyBuyStamina(bool isShort) {
    const auto hero = leadHero();
    if (!hero) return;
    if (isShort && offerStaminaGoods(hero, isShort)) return;

    const VipCapability* vip = VipOf(hero.get());
    const int bought = hero->get_SingleValue(SingleValue_StaminaBought);
    // Stamina may lie above the maximum: with a maximum of 100, both 100 and 120 end here. Without
    // VIP data the test is skipped and the next branch answers.
    if (vip && hero->get_SingleValue(SingleValue_Stamina) >= vip->MaxStamina)
        return inform(TR("体力已满,不需要购买"));
    // With 3 purchases allowed, counts 0 to 2 pass and 3 stops. Missing VIP data counts as no
    // purchases left.
    if (!vip || bought >= vip->StaminaPurchases) {
        // Where VIP is hidden, the advice to raise it by recharging would make no sense, so a
        // plain notice replaces it.
        if (GameWorld::shared()->get_HidesVip())
            inform(isShort ? TR("体力不足，且购买次数已用完") : TR("今日购买体力次数已用完"));
        else if (!vip || !offerStaminaGoods(hero, isShort))
            notifyChargeGold(
                isShort ? TR("体力不足,但购买体力次数已用完,充值提高vip可以增加购买体力次数")
                        : TR("购买体力次数已用完,充值提高vip可以增加购买体力次数"));
        return;
    }
    // The purchases made so far select the price of the next one.
    const auto* price = RowOrLast(theAtt.BuyStamina, bought);
    if (!price) return;
    // This must be tested here, because askToPay doesn't compare the price with the hero's ingots.
    if (*price > hero->get_Currency(Money_Ingots)) {
        // Nobody has to recharge who has food in the bag.
        if (offerStaminaGoods(hero, isShort)) return;
        notifyChargeGold(isShort ? TR("体力不足,但现有元宝不足以购买体力")
                                 : TR("现有元宝不足以购买体力"));
    } else {
        XString text =
            isShort ? PYX::FormatTranslated("体力不足,要花费%d元宝购买满体力吗?", int(*price))
                    : PYX::FormatTranslated("要花费%d元宝购买满体力吗?", int(*price));
        // A player who has switched this question off is asked again once the price exceeds what
        // he agreed to.
        AskNoMore choice{"BuyStamina/Value", TR("购买体力")};
        if (!isShort) { // a touch of the small button may not be meant
            // An empty key stores no choice and finds none, so an earlier "don't ask again" can't
            // buy at a mere touch.
            choice = {};
            // Always above zero, since full stamina has returned earlier: a maximum of 100 and a
            // stamina of 63 give 37.
            const int missing = vip->MaxStamina - hero->get_SingleValue(SingleValue_Stamina);
            const auto goods = hero->FindStaminaGoods();
            text += goods ? PYX::FormatTranslated("\n还差%d点，背包里的%s也能补。", missing,
                                                  goods->Attribute->Name.c_str())
                          : PYX::FormatTranslated("\n现在还差%d点。", missing);
        }
        askToPay(Asker::always(), text, *price, choice, {this, &GamePayment::onBuyStaminaCallback},
                 {.yes = TR("购  买"),
                  .title = TR("购买体力"),
                  .picture = "ui/image/icon/item/stamina.png"});
    }
}

// Only sends the request; the hero's ingots and stamina are not changed here.
void GamePayment::onBuyStaminaCallback() {
    Request::BuyStamina();
}

} // namespace Hollowmere
