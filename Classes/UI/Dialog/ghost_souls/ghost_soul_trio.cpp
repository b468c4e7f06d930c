/*
 * Lets the player gather one soul to raise and three souls to consume, then requests the exchange.
 * Materials from the bag go into the first free icon. The button reads the icons again, stops at
 * the first one that is empty, compares the price with the hero's money and sends the four slots.
 * The icons themselves hold the choice, so clearing them discards it.
 */
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_trio.h"

#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/netpkt/requests.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

std::shared_ptr<QVGoods> goodsIn(const pane::Weak<ItemIconCtl>& icon) {
    return icon ? icon->goods() : nullptr;
}

} // namespace

const LayoutNeeds GhostSoulTrio::kNeeds =
    NeedsOf<GhostSoulTrio>("ui/config/equip/ui_config_ghostsoul_trio.xml")
        .part(117, &GhostSoulTrio::price_)
        .part(1005, &GhostSoulTrio::soul_)
        .part(1006, &GhostSoulTrio::materials_)
        .part(1009, &GhostSoulTrio::result_)
        .callback("btnLvUp", &GhostSoulTrio::btnLvUp)
        .callback("btnClearLvUp", &GhostSoulTrio::btnClearLvUp);

void GhostSoulTrio::btnBag_LevelUp_add(pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto material = icon ? icon->goods() : nullptr;
    const auto soul = goodsIn(soul_);
    const auto hero = leadHero();
    // Goods are compared by pointer: the soul to be raised can't be its own material, and no
    // material can be added twice.
    if (!material || !soul || !hero || material == soul ||
        std::ranges::find(materials_, material, goodsIn) != materials_.end() ||
        !hero->Wallet_TestGhostSoulMaterial(soul->PacketSlot, material->PacketSlot))
        return;
    // A missing icon also counts as free, because goodsIn gives null for it; hence the test before
    // the icon is used.
    const auto free = std::ranges::find(materials_, nullptr, goodsIn);
    if (free == materials_.end())
        refuse(TR("材料已满"));
    else if (*free)
        (*free)->setItem(material);
}

void GhostSoulTrio::btnLvUp(pane::Object*) {
    const auto hero = leadHero();
    const auto soul = goodsIn(soul_);
    if (!hero) return;
    if (!soul) {
        refuse(TR("请放置要升级的魂魄"));
        return;
    }
    // The raised soul comes first. Slot 12 with materials from 3, 4 and 7 gives {12, 3, 4, 7}.
    std::array<int32_t, 4> places{int32_t(soul->PacketSlot)};
    for (size_t i = 0; i < materials_.size(); ++i) {
        const auto material = goodsIn(materials_[i]);
        if (!material) {
            refuse(TR("请选择升级材料"));
            return;
        }
        places[i + 1] = int32_t(material->PacketSlot);
    }
    // The price is tested as a negative change of the money.
    if (price_ && !hero->TestChgCurrency(Money_Paper, -price_->value(), false)) {
        GamePayment::shared()->notifyGetCopper(TR("纸钱数量不足，是否前往望乡台获取?"));
        return;
    }
    // The icons keep the choice if the request returns false.
    if (Request::RaiseGhostSoulForMoney(places)) btnClearLvUp(nullptr);
}

void GhostSoulTrio::btnClearLvUp(pane::Object*) {
    for (const auto& icon : {soul_, materials_[0], materials_[1], materials_[2], result_})
        if (icon) icon->setItem(nullptr);
    if (price_) price_->setValue(0);
}

} // namespace Hollowmere
