/*
 * Shows one arena opponent on a banner and reports clicks on it. The dialog fills the banner with
 * show() and later reads the name back through player(), while a click goes through the main
 * screen to the dialog's SetSelect.
 */
#include "Classes/UI/Dialog/arena/athletics_unit.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/arena/athletics_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds AthleticsUnit::kNeeds =
    NeedsOf<AthleticsUnit>("ui/config/ui_config_athletics_unit.xml")
        .part(1, &AthleticsUnit::rank_)
        .part(2, &AthleticsUnit::figure_)
        .part(3, &AthleticsUnit::name_)
        .part(4, &AthleticsUnit::power_)
        .part(5, &AthleticsUnit::level_)
        .part(6, &AthleticsUnit::own_);

// May be called again and again for different opponents, so each part is set anew, also when it
// has to return to its plain look.
void AthleticsUnit::show(const QVAthleticsSubject::Opponent& opponent) {
    player_ = opponent.Name;
    SetText(rank_, PYX::FormatTranslated("第%d名", int(opponent.Rank)));
    SetText(name_, opponent.Name);
    SetText(level_, PYX::FormatTranslated("Lv%d", int(opponent.Level)));
    const auto hero = leadHero();
    // Equal strength counts as weaker: with a power of 5000, an opponent of 5000 is marked and one
    // of 5001 is not. Without a hero nobody is marked.
    const bool weaker = hero && int(opponent.Shown) <= hero->GetFormationFightPower();
    if (power_) {
        power_->setString(std::to_string(opponent.Shown).c_str());
        power_->setStringColor(weaker ? text_colors::kGood : power_->layoutColor());
    }
    SetShown(own_.get(), hero && opponent.Name == hero->get_Name());
    showFigure(figure_.get(), picture_, Face::of(opponent.Look, player_));
}

unsigned AthleticsUnit::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    // Just passes itself on. Whether the click opens or closes the menu is decided by the dialog,
    // which knows the selection.
    if (event == kTouchClick)
        if (CMainGameLayer* display = mainScreen())
            if (AthleticsLayer* arena = display->getAthleticsLayer(true)) arena->SetSelect(this);
    return event & touchFlags();
}

} // namespace Hollowmere
