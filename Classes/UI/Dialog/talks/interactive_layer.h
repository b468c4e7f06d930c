#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/talks/mission_functions.h"
#include "Classes/map/action_shape.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

/** The talk with somebody on the map: who it is, what he says, and up to four things that the
 *  player can answer. A quest is told in the same dialog, with one answer. */
class InteractiveLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    /** Hidden, on the running scene; null when its layout or the list of icons can't be had. */
    static InteractiveLayer* create();

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void keyBack() override;

    void setNpcUnit(const std::shared_ptr<QVPopulaceUnit>& npc);
    void refreshNpcUnit();
    void setNpcMission(const std::shared_ptr<QVPopulaceUnit>& npc,
                       const PopulaceFunction_Mission_Effector* mission);
    static bool hasMissions(const std::shared_ptr<QVPopulaceUnit>& npc) {
        return npc && !MissionFunctionsOf(*npc).empty();
    }

private:
    static constexpr size_t kCommands = 4;
    /** Of each command: the button, and on it the icon and the title. */
    enum Place { kButton, kIcon, kTitle, kPlaces };

    void btnCallback(pane::Object* button);
    void show(const XString& talk, const PopulaceFunctions& commands);
    void showCommand(size_t index, const PopulaceFunctionEffector* command);
    void SetNpcImage();

    std::shared_ptr<QVPopulaceUnit> npc_;
    bool tellsMission_ = false; // and not what he has to say himself
    REF<ActionShape> portrait_;
    std::array<REF<PopulaceFunctionEffector>, kCommands> commands_;
    std::vector<PYX::Subscription> subscriptions_; // while it is visible

    pane::Weak<pane::Node> frame_;
    pane::Weak<CTTFLabel> talker_, content_;
    std::array<pane::Weak<pane::Node>, kCommands * kPlaces> controls_;
};

} // namespace Hollowmere
