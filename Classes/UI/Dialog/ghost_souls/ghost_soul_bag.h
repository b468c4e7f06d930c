#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/unit/wallet.h"

namespace Hollowmere {

class CommonPageScroll;
class CTTFLabel;
class ItemIconCtl;
class QVGhostSoulSubject;

/** The souls that nobody wears, the best first. One soul, worn or not, can be raised: it devours
 *  those that the player marks. */
class GhostSoulBag : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    /** Whether a soul is being raised now. */
    PYX::MultDelegate<void(bool)> RaisingChanged;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    void initBag(pane::Node* popupParent);
    /** Makes it the one that devours the others. */
    void raise(const std::shared_ptr<QVGoods>& soul);
    void btnEatCancel(pane::Object*);

private:
    /** Where the raised soul lies. The server may have made other goods of it by the next look. */
    struct Place {
        int unit = 0;
        WalletClassify wallet = Wallet_GhostSouls;
        size_t slot = 0;
    };

    void updateGoods();
    void showSoul(ItemIconCtl& icon, const std::shared_ptr<QVGoods>& soul) const;
    std::shared_ptr<QVGoods> raisedSoul() const;
    void refreshLvUpSoulInfo();
    void refreshAddExpAndAfterLvShow();
    void btnBag_SelSoul(pane::Object* icon);
    void btnAllSel(pane::Object*);
    void btnEat(pane::Object*);
    void stopWaiting();
    /** After a meal, whatever came of it. */
    void showWhatIsLeft();

    void OnWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent);
    void OnGhostSoulChanged(QVGhostSoulSubject*, int event);

    std::weak_ptr<QVWallet> souls_;
    PYX::Subscription ofSouls_, ofSubject_;
    NetPacket_GhostSoulLevelUp request_;
    Place raised_;

    pane::Weak<CommonPageScroll> bag_;
    pane::Weak<pane::Node> panel_;
    pane::Weak<ItemIconCtl> soul_;
    pane::Weak<CTTFLabel> experience_, gain_, level_, statistic_;
};

} // namespace Hollowmere
