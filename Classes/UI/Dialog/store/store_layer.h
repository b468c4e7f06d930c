#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/subject/store.h"
#include "Classes/unit/hero_values.h"

#include <array>

namespace Hollowmere {

class CommonPageScroll;
class CTabBtnUnit;
class IconValueCtl;

/** The shop for ingots: up to four pages of the server's catalogue.
 *
 *  The server decides about every purchase. The dialog is kept when it is closed, and updated
 *  whenever a new catalogue arrives. */
class StoreLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    /** Requests the catalogue; the dialog opens when the server answers. */
    static void OnOpenStore() { QVStore::shared()->RequestStoreVersion(); }

    StoreLayer() { m_nNewbieGuideId = 48; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    static constexpr size_t kPages = 4;

    void btnCallback(pane::Object* button);
    void tabStorePageChangedCallback0(pane::Object* tab) { showPage(tab, 0); }
    void tabStorePageChangedCallback1(pane::Object* tab) { showPage(tab, 1); }
    void tabStorePageChangedCallback2(pane::Object* tab) { showPage(tab, 2); }
    void tabStorePageChangedCallback3(pane::Object* tab) { showPage(tab, 3); }
    void showPage(pane::Object* tab, uint32_t page);

    void OnUpdateStore(QVStoreGoodsData& catalogue);
    void OnUpdateBuyGoods(uint32_t goodsID, uint32_t today, uint32_t inTotal,
                          QVStore::BuyResult result);
    void onCurrencyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);
    void OnStoreGoodsClicked(unsigned goodsID);
    void showMoney();
    void refreshStoreGoods();

    pane::Weak<CommonPageScroll> list_;
    pane::Weak<IconValueCtl> ingots_, paper_;
    std::array<pane::Weak<CTabBtnUnit>, kPages> tabs_;
    std::array<std::vector<StoreGoodsAttribute>, kPages> pages_; // including later purchases
    uint32_t page_ = 0;
    int64_t updated_ = 0; // local time at which the catalogue arrived
    PYX::Subscription ofCatalogue_, ofPurchases_, ofMoney_, ofDays_;
    std::vector<PYX::Subscription> ofCells_;
};

} // namespace Hollowmere
