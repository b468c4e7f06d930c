/*
 * Fills the row of food counters with stock and storage space, both read from the home subject on
 * each call. The caller keeps the controls and decides when to refresh.
 */
#include "Classes/UI/Dialog/home/food_counters.h"

#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

void showFood(const FoodCounters& controls) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    const int room = home->GetHomeFuncData(HomeFunc_FoodStore);
    for (size_t i = 0; i < controls.size(); ++i) {
        IconValueCtl* control = controls[i].get();
        // A layout may leave out some of the counters.
        if (!control) continue;
        const int amount = home->GetFoodMaterial(int(i));
        // One index picks the control, the material and the icon, so all three must keep the same
        // order, starting with water.
        control->initData(ValueIconShow(ValueIcon_Water + int(i)), 0);
        control->setString((std::to_string(amount) + "/" + std::to_string(room)).c_str());
        // A full store is marked: 99/100 keeps the colour of the layout, 100/100 turns to the
        // warning colour.
        control->setStringColor(amount < room ? control->layoutColor() : text_colors::kBad);
    }
}

} // namespace Hollowmere
