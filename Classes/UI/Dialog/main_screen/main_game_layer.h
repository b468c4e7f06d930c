#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/guide/newbie_guide.h"
#include "Classes/UI/Dialog/main_screen/button_arrow.h"
#include "Classes/UI/Dialog/main_screen/dialog_catalogue.h"
#include "Classes/UI/Dialog/main_screen/dialog_stack.h"
#include "Classes/UI/Dialog/main_screen/function_buttons.h"
#include "Classes/UI/Dialog/main_screen/hero_panel.h"
#include "Classes/UI/Dialog/main_screen/map_notices.h"
#include "Classes/UI/Dialog/main_screen/tip_buttons.h"
#include "Classes/UI/Dialog/main_screen/tool_bars.h"
#include "Classes/rules/features.h"
#include "framework/delegate.h"

namespace Hollowmere {

enum HomeMainFuncClassify : int32_t;

/** The heads-up display: what the player sees over the map, and the way to every dialog.
 *
 * Each base class is one part of it, and is described in its own header. The main scene creates and
 * destroys the display. The display listens to the hero that existed when it was created. */
class CMainGameLayer : public CommonLayer,
                       public DialogStack,
                       public DialogCatalogue,
                       public HeroPanel,
                       public MapNotices,
                       public ToolBars,
                       public FunctionButtons,
                       public ButtonArrow,
                       public TipButtons,
                       public NewbieGuide {
public:
    static const LayoutNeeds kNeeds;

    CMainGameLayer();
    /** Null when the layout lacks a required part. */
    static CMainGameLayer* create(pane::Node* parent);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void enter() override;
    /** Closes the dialog on top, or else an open bar; otherwise it opens the settings. */
    void keyBack() override;
    void openFeature(Feature feature);

private:
    void makeParts();
    void listenTo(QVHeroUnit& hero);
    void onHeroValue(SingleValueClassify kind, int value, int change);
    void onWornGoods();
    void onMission(MissionEvent event, unsigned mission);
    void onBuildingRose(HomeMainFuncClassify building, int level);

    template <Feature feature>
    void opens(pane::Object*);
    void btnCallback(pane::Object* button);
    void btnRecharge(pane::Object*);
    void btnBuyStamina(pane::Object*);

    std::vector<PYX::Subscription> subscriptions_;
};

} // namespace Hollowmere
