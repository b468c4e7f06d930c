/*
 * Declares the dialog for repeating a won fight once or many times. OnShow takes the monster and
 * its battle, and the private callbacks, bound to the layout by name through kNeeds, work on them
 * later.
 */
#pragma once

#include "Classes/UI/Controller/Forward.h"
#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/populace_function_effector.h"
#include "Classes/unit/Forward.h"
#include "framework/reference.h"

#include <memory>

namespace Hollowmere {

/** Offers to repeat a fight that was won before, once or many times. */
class DungeonAttackLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonAttackLayer() { m_nNewbieGuideId = 41; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void OnShow(const std::shared_ptr<QVPopulaceUnit>& monster,
                const REF<PopulaceFunctionEffector>& battle);

private:
    void attackOnceCallback(pane::Object*);
    void attackMultiCallback(pane::Object*);
    void closeCallback(pane::Object*);

    // Kept from OnShow until the next one, since the buttons are pressed long after that call has
    // returned.
    std::shared_ptr<QVPopulaceUnit> monster_;
    REF<PopulaceFunctionEffector> battle_;
    StandingFigure foe_;
    pane::Weak<pane::Node> clearing_, nothing_, story_;
    pane::Weak<CTTFLabel> name_;
    pane::Weak<CommonPageScroll> drops_;
};

} // namespace Hollowmere
