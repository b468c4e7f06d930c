#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CommonPageScroll;
class CHomeMineFieldUnitLayer;

/** The two mines, in the order of their pages. */
enum MineralClassify : int32_t { Mineral_ForgeStones = 0, Mineral_Crystals = 1 };

/** The mine below the workshop, with a page for forge stones and, once it is open, one for
 *  crystals. */
class CHomeMineFieldLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeMineFieldLayer() { m_nNewbieGuideId = 32; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void setPage(MineralClassify mineral);

private:
    CHomeMineFieldUnitLayer* page(unsigned index) const;
    template <class Page>
    void addPage(MineralClassify mineral);
    void updateMineUnit();
    void refreshPages();
    void onCurrencyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);
    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value, int,
                           const XString&, ValueChangedEvent);

    pane::Weak<CommonPageScroll> pages_;
    PYX::Subscription ofPages_, ofMoney_, ofValues_, ofHome_;
};

} // namespace Hollowmere
