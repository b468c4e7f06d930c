/*
 * Fills the rows of the farm: one shows a field with its plant, clock and price, the others offer
 * choices to hunt or grow. Tables of numbered parts connect each row with its layout. The choices
 * share a base whose show writes name, count and price, and whose showPicture fetches the picture;
 * setData adds what differs, such as the colour. In a field, setLastSecs decides which parts are
 * seen, and has to follow setPlant, which makes the plant visible whatever its state.
 */
#include "Classes/UI/GameControls/farm_rows.h"

#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/UI/GameControls/value_names.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/log.h"

namespace Hollowmere {

const LayoutNeeds CFarmlandUnitCtl::kNeeds = NeedsOf<CFarmlandUnitCtl>("farmland_unit")
                                                 .part(1, &CFarmlandUnitCtl::open_)
                                                 .part(2, &CFarmlandUnitCtl::closed_)
                                                 .part(3, &CFarmlandUnitCtl::growing_)
                                                 .part(4, &CFarmlandUnitCtl::timeLeft_)
                                                 .part(5, &CFarmlandUnitCtl::button_)
                                                 .part(6, &CFarmlandUnitCtl::canExpand_)
                                                 .part(7, &CFarmlandUnitCtl::plant_)
                                                 .part(8, &CFarmlandUnitCtl::locked_)
                                                 .part(9, &CFarmlandUnitCtl::price_);

CFarmlandUnitCtl::CFarmlandUnitCtl() {
    addTouchFlags(kTakesClicks);
}

/** The plant may be hidden again before its picture is loaded. */
void CFarmlandUnitCtl::setPlant(const char* path) {
    // Done here and not in the callback, so that a call of setLastSecs in between has the last
    // word.
    if (plant_) plant_->setVisible(true);
    picture_.load(path, [sprite = plant_](pane::Texture* picture) {
        if (!picture) PYX::Log("CFarmlandUnitCtl::setFuncImg cannot create pFuncImg");
        if (picture && sprite) sprite->setTexture(picture);
    });
}

void CFarmlandUnitCtl::setWild(const char* path) {
    if (auto* picture = pane::TextureStore::shared().load(path); picture && closed_)
        closed_->setTexture(picture);
}

void CFarmlandUnitCtl::setOpend(bool open) {
    if (open_) open_->setVisible(open);
    if (closed_) closed_->setVisible(!open);
}

void CFarmlandUnitCtl::setExpandAvailable(bool available) {
    if (canExpand_) canExpand_->setVisible(available);
    if (locked_) locked_->setVisible(!available);
}

void CFarmlandUnitCtl::setExpandPrice(int ingots) {
    priceFormat_.fill(price_, ingots);
}

// There are three states: 0 is an empty field and hides all these parts, kRipe shows the plant
// alone, and other values are the seconds to go. With 3600, the clock, the button and the growing
// picture are seen and the plant is hidden.
void CFarmlandUnitCtl::setLastSecs(unsigned seconds) {
    const bool ripe = seconds == kRipe, grows = seconds && !ripe;
    // Has to run before the plant is hidden below, because its old visibility is the sign of a
    // harvest. As setPlant sets that too, calling it just before a 0 also plays the effect.
    if (!seconds && plant_ && plant_->visible()) { // it was harvested
        const pane::Size field = contentSize();
        playEffect(this, kForgeEffect, {field.width / 2, field.height / 2});
    }
    if (timeLeft_) {
        // A ripe field passes 0, so that kRipe is never counted down as a time.
        timeLeft_->setSecs(grows ? seconds : 0, TimeCountCtl::kCountDown, TimeFormat_Clock);
        timeLeft_->setVisible(grows);
    }
    if (button_) button_->setVisible(grows);
    if (growing_) growing_->setVisible(grows);
    if (plant_) plant_->setVisible(ripe);
}

// Names no layout, because the rows add these parts to their own tables. It has to stay above
// those tables, as objects in one file are initialised in order. Number 3 is left to the hours of
// the hunt row.
const LayoutNeeds FarmChoiceCtl::kParts = NeedsOf<FarmChoiceCtl>("")
                                              .part(1, &FarmChoiceCtl::name_)
                                              .part(2, &FarmChoiceCtl::count_)
                                              .part(4, &FarmChoiceCtl::paperPrice_)
                                              .part(5, &FarmChoiceCtl::ingotPrice_)
                                              .part(6, &FarmChoiceCtl::button_)
                                              .part(7, &FarmChoiceCtl::goods_);

void FarmChoiceCtl::show(unsigned index, pane::Rgb color, const char* name, unsigned count,
                         bool inIngots, unsigned price) {
    // A null or empty name leaves the present text.
    if (name_ && *name) name_->setText(name);
    countFormat_.fill(count_, int(count));
    for (CTTFLabel* label : {name_.get(), count_.get()})
        if (label) label->setColor(color);
    // One of the two prices is visible; the hidden one keeps its old text.
    const auto showPrice = [price](CTTFLabel* label, bool shown) {
        if (!label) return;
        label->setVisible(shown);
        if (shown) label->setText(MoneyConvert(price));
    };
    showPrice(paperPrice_, !inIngots);
    showPrice(ingotPrice_, inIngots);
    if (button_) button_->setTag(int(index));
}

void FarmChoiceCtl::showPicture(NumberedPicture kind, unsigned index) {
    // Choices count from 0 and pictures from 1, so choice 0 gets picture 1.
    picture_.loadInto(goods_.get(), numberedPicture(kind, int(index) + 1),
                      "A choice of the farm cannot find its picture");
}

const LayoutNeeds CFarmHuntCtl::kNeeds =
    NeedsOf<CFarmHuntCtl>("hunt_unit").part(3, &CFarmHuntCtl::hours_).with(kParts);

void CFarmHuntCtl::setData(unsigned index, const char* name, unsigned count, unsigned seconds,
                           bool inIngots, unsigned price) {
    const pane::Rgb color = QualityColor(int(index));
    show(index, color, name, count, inIngots, price);
    // Whole hours, rounded down: 7200 seconds give 2, and 5400 give 1.
    hoursFormat_.fill(hours_, int(seconds / 3600));
    if (hours_) hours_->setColor(color);
    showPicture(Picture_Trap, index);
}

const LayoutNeeds CFarmPlantRiceCtl::kNeeds =
    NeedsOf<CFarmPlantRiceCtl>("plant_rice_unit").with(kParts);

/** Eight plants use four colours. */
void CFarmPlantRiceCtl::setData(unsigned index, const char* name, unsigned count, bool inIngots,
                                unsigned price) {
    // An index up to 3 is used as it is, and from 4 to 9 the colours start again, so 5 gives 1 and
    // 7 gives 3. From 10 on it is 0.
    const unsigned quality = index < 4 ? index : index < 10 ? index - 4 : 0;
    show(index, QualityColor(int(quality)), name, count, inIngots, price);
    showPicture(Picture_Crop, index);
}

const LayoutNeeds CFarmPlantVegtableCtl::kNeeds =
    NeedsOf<CFarmPlantVegtableCtl>("plant_vegtable_unit").with(kParts);

} // namespace Hollowmere
