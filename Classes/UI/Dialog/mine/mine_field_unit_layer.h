#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/classify.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CommonGrid;
class CTTFLabel;

/** One of the mines: its minerals, its free picking and its miners. */
class CHomeMineFieldUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    unsigned getMineIndex() const { return index_; }
    void setMineIndex(unsigned index);

    void showMoney(MoneyClassify kind, int amount, bool blink);
    void showMinerals(int amount);
    /** Shows or hides the way to the other mine. */
    void showWay(bool shown);
    /** Call it after a change of the miners or of the hero's VIP level. */
    void initMinerCtls();
    /** Call it after a change of the mine's bits. */
    void updateShowByBit();
    void refresh();

protected:
    static const LayoutNeeds kParts;

private:
    void btnFreeMineralCallback(pane::Object*);
    void btnOpenForgeCallback(pane::Object*);
    void btnOpenMarketCallback(pane::Object*);
    void btnOpenMagicEquipCallback(pane::Object*);
    void btnToCrystalsCallback(pane::Object*);
    void onMinerCtlClicked(pane::Object* button);
    unsigned bit(unsigned place) const;
    int getLeaveNum() const;
    void SetLeaveNum();
    void SetDoubleNum(int multiplier);
    void showPicking(bool waits);

    friend class CHomeCrystalMineLayer;

    static constexpr int kUnknown = -1;

    unsigned index_ = 0;
    int amount_ = kUnknown; // of minerals, as shown
    pane::Weak<CommonGrid> miners_;
    pane::Weak<pane::Node> picking_, pickingText_, wayMark_, wayText_, doubleText_, market_;
    pane::Weak<IconValueCtl> minerals_, paperMoney_, ingots_;
    pane::Weak<pane::Sprite> double_;
    pane::Weak<CTTFLabel> bombings_;
    PictureRequest doublePicture_;
};

/** The second mine, which has another button for its minerals. */
class CHomeCrystalMineLayer : public CHomeMineFieldUnitLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

} // namespace Hollowmere
