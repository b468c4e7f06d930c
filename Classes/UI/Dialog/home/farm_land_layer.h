/*
 * Declares two windows of the farm: one shows the fields and the other offers seeds for a chosen
 * field. CHomeFarmLayer creates the first one, shows it on a click and passes it each field that
 * it redraws, so that the yard and the window agree. The seed window remembers its field number,
 * which field() returns.
 */
#pragma once

#include "Classes/UI/GameControls/yard_layer.h"

#include <array>

namespace Hollowmere {

class CFarmlandUnitCtl;
class CHomeFarmLandPopup;
class CommonPageScroll;

/** The fields of the farm. */
class CHomeFarmLandLayer : public YardPopup {
public:
    static const LayoutNeeds kNeeds;

    CHomeFarmLandLayer() { m_nNewbieGuideId = 45; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    // CHomeFarmLayer::showField calls this with an index counted from 0, on field events as well
    // as on field timers.
    void updateFarmfield(unsigned field);
    void updateFarmfields();
    /** How a field looks that is not open yet: neighbours differ. */
    static const char* wildPicture(size_t field);

private:
    static constexpr size_t kFields = 4;

    void btnQuestionCallback(pane::Object*);
    void onFarmfieldClicked(pane::Node* control);
    void hurry(unsigned field);
    void buy(unsigned field);

    std::array<pane::Weak<CFarmlandUnitCtl>, kFields> fields_;
    pane::Weak<CHomeFarmLandPopup> seeds_;
};

/** The list of seeds for a field. */
class CHomeFarmLandPopup : public YardPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void open(unsigned field);
    unsigned field() const { return field_; }

private:
    void btnPlantCallback(pane::Object* button);

    unsigned field_ = 0;
    pane::Weak<CommonPageScroll> rice_, vegetables_;
};

} // namespace Hollowmere
