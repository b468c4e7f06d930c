// Money: what the payment services tell, and the offers made when the player is short of something.

#include "Classes/UI/Dialog/Function/purchase_interface.h"
#include "Classes/UI/Dialog/Message/ask.h"
#include "Classes/UI/Dialog/Message/message_layer.h"
#include "Classes/UI/Dialog/Message/tip_info_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "Classes/application/game_application.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/unit/hero_unit.h"
#include "framework/data_file.h"
#include "framework/json.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

namespace {

enum : uint16_t { kPaymentDone = 11, kBuyStamina = 163 };

} // namespace

void GameApplication::PaymentSucceeded(const char* order, int hundredths) {
    netSend(kPaymentDone, NetPacket_IntString(hundredths, order));
}

void GameApplication::ReportSdkUpdate(int code, const char* message) {
    if (code == 0 && message && *message)
        MessageLayer::create(message, kMessageButton1, TR("更 新"));
}

void GameApplication::IAB_ListInventory(const char* json) {
    if (!inAppPurchase_) inAppPurchase_ = std::make_unique<InAppPurchaseInterface>();
    std::vector<IAPSaleAttribute>& goods = inAppPurchase_->goods;
    if (!json) {
        goods.clear();
    } else if (*json) {
        JsonAccessor product;
        if (!product.Parse(json)) return;
        const auto member = [&](const char* name) {
            XString text;
            if (const JsonBase* value = product->FindObject(name)) value->GetValue(text);
            return text;
        };
        goods.push_back({"ui/image/function/iap/gold.png", member("title"), member("description"),
                         member("price"), member("productId")});
    } else {
        // Titles begin with the amount.
        std::stable_sort(goods.begin(), goods.end(), [](const auto& a, const auto& b) {
            return atoi(a.title) < atoi(b.title);
        });
        if (hudLayer_) hudLayer_->openNewChargeDialog(inAppPurchase_.get());
    }
}

void GameApplication::IAB_BuyInventory(bool succeeded, const char* message, const char* title) {
    if (!succeeded) MessageLayer::create(message, kMessageButton1, title);
}

void GameApplication::onRechargeCallback(pane::Object*) {
    if (!hudLayer_) return;
    if (authPurchase_ && authPurchase_->get_Count() > 0)
        hudLayer_->openNewChargeDialog(authPurchase_.get());
    else
        hudLayer_->openChargeInputDialog();
}

void GameApplication::set_AuthPurchase(std::unique_ptr<PurchaseInterface> goods) {
    authPurchase_ = std::move(goods);
}

void GameApplication::notifyChargeGold(const char* text) {
    ask(this, text, {this, &GameApplication::onChargeGoldCallback}, {.yes = TR("充值")});
}

void GameApplication::notifyGetCopper(const char* text) {
    ask(this, text, {this, &GameApplication::onGetCopperCallback}, {.yes = TR("前  往")});
}

void GameApplication::onChargeGoldCallback() {
    if (hudLayer_) hudLayer_->openVIPDialog();
}

void GameApplication::onGetCopperCallback() {
    if (hudLayer_) hudLayer_->openHometown();
}

void GameApplication::notifyBuyStamina(bool isShort) {
    if (!leadPlayer_) return;
    if (const auto goods = isShort ? leadPlayer_->FindStaminaGoods() : nullptr) {
        ask(leadPlayer_,
            PYX::FormatTranslated("体力不足,背包内有可以补充体力的道具[%s],是否立即使用?",
                                  leadPlayer_->get_GoodsName(goods).c_str()),
            [hero = leadPlayer_.get(), goods] { hero->UseGoods(goods); }, {.yes = TR("使  用")});
        return;
    }

    const VipCapability* vip =
        RowOrLast(theAtt.VipCapabilities, leadPlayer_->get_SingleValue(kVipLevel));
    const int bought = leadPlayer_->get_SingleValue(kStaminaBought);
    if (!vip || bought >= vip->StaminaPurchases) {
        if (enterGameValues_[0] != 0)
            TipInfoLayer::create(TR("体力不足，且购买次数已用完"), 3, false);
        else
            notifyChargeGold(
                isShort ? TR("体力不足,但购买体力次数已用完,充值提高vip可以增加购买体力次数")
                        : TR("购买体力次数已用完,充值提高vip可以增加购买体力次数"));
        return;
    }
    if (leadPlayer_->get_SingleValue(kStamina) >= vip->MaxStamina) {
        TipInfoLayer::create(TR("体力已满,不需要购买"), 3, false);
        return;
    }
    const auto* price = RowOrLast(theAtt.BuyStamina, bought);
    if (!price) return;
    if (*price > leadPlayer_->get_Currency(Money_Ingots)) {
        notifyChargeGold(isShort ? TR("体力不足,但现有元宝不足以购买体力")
                                 : TR("现有元宝不足以购买体力"));
    } else {
        const XString text =
            isShort ? PYX::FormatTranslated("体力不足,要花费%d元宝购买满体力吗?", int(*price))
                    : PYX::FormatTranslated("要花费%d元宝购买满体力吗?", int(*price));
        askToPay(this, text, *price, {"BuyStamina/Value", TR("购买体力")},
                 {this, &GameApplication::onBuyStaminaCallback}, {.yes = TR("购  买")});
    }
}

void GameApplication::onBuyStaminaCallback() {
    netSend(kBuyStamina, NetPacket_Null());
}

} // namespace Hollowmere
