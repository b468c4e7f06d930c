#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/unit/wallet.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CommonPageScroll;
class CTTFLabel;
class ItemIconCtl;
class QVGhostSoulSubject;

/** The souls that are not worn, the best first. A soul, worn or not, can be raised: it devours the
 *  souls that the player marks. */
class GhostSoulBag : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    /** Called with true while a soul is being raised. */
    PYX::MultDelegate<void(bool)> RaisingChanged;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    void initBag(pane::Node* popupParent);
    /** Selects the soul that devours the others. */
    void raise(const std::shared_ptr<QVGoods>& soul);
    void btnEatCancel(pane::Object*);
    /** Ends the raising when its soul was taken off: the request names the soul by its place. */
    void onWornChanged();

private:
    /** Where the raised soul is. The server may replace the goods object, so it is looked up. */
    struct Place {
        int unit = 0;
        WalletClassify wallet = Wallet_GhostSouls;
        size_t slot = 0;
    };

    void updateGoods();
    void showSoul(ItemIconCtl& icon, const std::shared_ptr<QVGoods>& soul) const;
    std::shared_ptr<QVGoods> raisedSoul() const;
    /** The souls that are marked to be devoured, and the experience that they give. */
    std::vector<std::shared_ptr<QVGoods>> food() const;
    uint32_t gain() const;
    uint32_t levelAfterMeal(const QVGoods& soul) const;
    void refreshLvUpSoulInfo();
    void refreshAddExpAndAfterLvShow();
    void btnBag_SelSoul(pane::Object* icon);
    void btnAllSel(pane::Object*);
    void btnEat(pane::Object*);
    void eat();
    void stopWaiting();
    /** Updates the dialog after a soul was raised, or after a failure. */
    void showWhatIsLeft();

    void OnWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent);
    void OnGhostSoulChanged(QVGhostSoulSubject*, int event);

    std::weak_ptr<QVWallet> souls_;
    PYX::Subscription ofSouls_, ofSubject_;
    NetPacket_GhostSoulLevelUp request_;
    Place raised_;

    pane::Weak<CommonPageScroll> bag_;
    pane::Weak<pane::Node> panel_, reaches_;
    pane::Weak<CMenuTTFLabel> eat_;
    pane::Weak<ItemIconCtl> soul_;
    int shownValue_ = 0; // of the statistic that it raises
    pane::Weak<CTTFLabel> experience_, gain_, level_, statistic_;
};

} // namespace Hollowmere
