/*
 * Runs the farm fields of the home and the list of seeds that opens over them. A click on a field
 * leads to buying, sowing, hurrying or harvesting, depending on its state. Steps that cost ingots
 * go through askToPay, and the subject is asked to act once the player agrees. updateFarmfield
 * draws a field from the subject's data and the hero's timers. The two layers share the field
 * number: the list remembers it in field_, and the fields layer reads it to close a list that no
 * longer fits.
 */
#include "Classes/UI/Dialog/home/farm_land_layer.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/farm_rows.h"
#include "Classes/UI/GameControls/follow_tip.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

#include <span>

namespace Hollowmere {

static const char* pictureOf(unsigned seed) {
    return CropOf(seed) == Food_Rice ? "ui/image/icon/item/rice.png"
                                     : "ui/image/icon/item/vegetable.png";
}

const LayoutNeeds CHomeFarmLandLayer::kNeeds =
    NeedsOf<CHomeFarmLandLayer>("ui/config/home/ui_config_home_farmland.xml")
        .part(1, &CHomeFarmLandLayer::fields_)
        .callback("btnQuestion", &CHomeFarmLandLayer::btnQuestionCallback);

bool CHomeFarmLandLayer::initAfterCreate() {
    for (size_t i = 0; i < kFields; ++i) {
        if (!fields_[i]) continue;
        fields_[i]->setListener({this, &CHomeFarmLandLayer::onFarmfieldClicked});
        fields_[i]->setWild(wildPicture(i));
    }
    seeds_ = YardPopup::create<CHomeFarmLandPopup>(this);
    updateFarmfields();
    return true;
}

const char* CHomeFarmLandLayer::wildPicture(size_t field) {
    constexpr const char* kPictures[] = {"ui/image/home/wild.png", "ui/image/home/wild2.png",
                                         "ui/image/home/wild3.png"};
    // The pictures repeat after three fields: field 3 looks like field 0, and field 4 like field
    // 1.
    return kPictures[field % std::size(kPictures)];
}

/** A player who has seen the fields needs no tip that they are ripe. */
void CHomeFarmLandLayer::setVisible(bool shown) {
    YardPopup::setVisible(shown);
    if (shown) return;
    followTip("PlantRipe");
    // The seed list belongs to a field on this layer, so it closes along with it.
    if (seeds_) seeds_->setVisible(false);
}

void CHomeFarmLandLayer::btnQuestionCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(this, false, 0, 1);
}

void CHomeFarmLandLayer::updateFarmfields() {
    for (unsigned field = 0; field < kFields; ++field) updateFarmfield(field);
}

void CHomeFarmLandLayer::updateFarmfield(unsigned index) {
    const auto home = heroSubject<QVHomeSubject>();
    // The range is tested before the array is read, so an index outside the fields does nothing.
    CFarmlandUnitCtl* control = index < kFields ? fields_[index].get() : nullptr;
    if (!home || !control) return;
    const FarmFieldUnit* field = home->GetFarmfieldData(index);
    // A field without data is treated as one that has not been bought.
    const int state = field ? field->State : int(FarmFieldUnit::kWild);
    control->setOpend(state != FarmFieldUnit::kWild);
    control->setExpandAvailable(home->GetExpandbleFieldIndex() == int(index));
    control->setExpandPrice(int(home->GetExpandFieldCost()));
    // The list may have been reopened before the answer to the last sowing arrived.
    if (seeds_ && seeds_->field() == index && state != FarmFieldUnit::kEmpty)
        seeds_->setVisible(false);
    // A ripe field needs no timer. Crop pictures are numbered from 1 while Index starts at 0, and
    // kRipe takes the place of the seconds.
    if (state == FarmFieldUnit::kRipe) {
        control->setPlant(numberedPicture(Picture_Crop, field->Index + 1));
        return control->setLastSecs(CFarmlandUnitCtl::kRipe);
    }
    const auto timers = leadHero()->get_TimePool();
    const int seconds =
        timers ? timers->GetTimerLastSecs(TimePoolClassify(TimePool_Field1 + index)) : 0;
    // Clamped before the cast, because -1 as an unsigned number would show as an enormous waiting
    // time.
    control->setLastSecs(unsigned(std::max(seconds, 0)));
}

void CHomeFarmLandLayer::onFarmfieldClicked(pane::Node* control) {
    const auto home = heroSubject<QVHomeSubject>();
    // The listener receives just the control, so its place in fields_ gives the field number.
    const auto clicked = std::ranges::find(fields_, control);
    if (!home || clicked == fields_.end()) return;
    const auto index = unsigned(clicked - fields_.begin());
    const FarmFieldUnit* field = home->GetFarmfieldData(index);
    switch (field ? field->State : int(FarmFieldUnit::kWild)) {
    case FarmFieldUnit::kWild:
        return buy(index);
    case FarmFieldUnit::kEmpty:
        if (seeds_) seeds_->open(index);
        return;
    case FarmFieldUnit::kGrowing:
        return hurry(index);
    case FarmFieldUnit::kRipe:
        home->Harvest(index, false);
    }
}

void CHomeFarmLandLayer::buy(unsigned field) {
    const auto home = heroSubject<QVHomeSubject>();
    // Tested before the question and again after the answer. ExpandField takes no field number, so
    // if the next field had changed while the question was open, the player would pay for another
    // one.
    const auto isNext = [home, field] { return home->GetExpandbleFieldIndex() == int(field); };
    if (!isNext()) return;
    askToPay(this, TR("开垦新田需花费"), unsigned(home->GetExpandFieldCost()),
             {"HomeFarmLand/ExpandSpend", TR("农场")},
             [home, isNext] {
                 if (isNext()) home->ExpandField();
             },
             {.title = TR("开垦新田"), .picture = "ui/image/icon/item/rice.png"});
}

void CHomeFarmLandLayer::hurry(unsigned field) {
    const auto home = heroSubject<QVHomeSubject>();
    const auto timers = leadHero()->get_TimePool();
    const int seconds =
        timers ? timers->GetTimerLastSecs(TimePoolClassify(TimePool_Field1 + field)) : 0;
    // With no time left the harvest is requested without payment, which is what the false stands
    // for. With time left the same call is made with true, after the player has accepted a price
    // based on the seconds.
    if (seconds <= 0) { // the clocks may differ, so the server's message decides
        home->Harvest(field, false);
        return;
    }
    // The player may have meant to harvest a ripe field.
    askToPay(this, TR("加速生长需花费"), unsigned(HomeSpeedUpPrice(seconds)), {},
             [home, field] { home->Harvest(field, true); },
             {.yes = TR("加 速"),
              .title = TR("加速生长"),
              .picture = pictureOf(unsigned(home->GetFarmfieldData(field)->Index))});
}

// Seeds

const LayoutNeeds CHomeFarmLandPopup::kNeeds =
    NeedsOf<CHomeFarmLandPopup>("ui/config/home/ui_config_home_farmland_popup.xml")
        .part(1, &CHomeFarmLandPopup::rice_)
        .part(2, &CHomeFarmLandPopup::vegetables_)
        .callback("Plant", &CHomeFarmLandPopup::btnPlantCallback);

void CHomeFarmLandPopup::open(unsigned field) {
    field_ = field;
    const std::span seeds(theAtt.FarmPlantData);
    unsigned index = 0;
    // The index is captured by reference and runs on through both lists, so a cell's number is its
    // seed's place in FarmPlantData. If rice fills 0 to 4, the first vegetable gets 5.
    const auto fill = [&index](auto& cell, const PlantAttribute& seed) {
        // A seed without a price in money is sold for ingots: Money 0 and Gold 20 shows 20 ingots,
        // while Money 500 shows 500 in money.
        const bool inIngots = seed.Money == 0;
        cell.setData(index++, seed.Name, unsigned(seed.Harvest), inIngots,
                     unsigned(inIngots ? seed.Gold : seed.Money));
    };
    // Limits the split to the seeds that exist, as first and subspan must not go beyond the span.
    // With fewer seeds than kSeedQualities, the vegetable list is empty.
    const size_t rice = std::min(seeds.size(), size_t(kSeedQualities));
    fillList<CFarmPlantRiceCtl>(rice_.get(), seeds.first(rice), fill);
    fillList<CFarmPlantVegtableCtl>(vegetables_.get(), seeds.subspan(rice), fill);
    setVisible(true);
}

void CHomeFarmLandPopup::btnPlantCallback(pane::Object* button) {
    const auto home = heroSubject<QVHomeSubject>();
    // The tag of the button is used as the index into FarmPlantData.
    const auto seed = unsigned(static_cast<pane::Node*>(button)->tag());
    if (!home || !home->TestPlant(field_, seed)) return; // another seed may be cheaper
    const auto chooseAgain = [this] { open(field_); };
    // The field is copied into the answer, because field_ changes if the list is opened for
    // another field first.
    askToPay(this, TR("这颗种子需花费"), unsigned(theAtt.FarmPlantData[seed].Gold),
             {"HomeFarmLand/SeedSpend", TR("农场")},
             [home, field = field_, seed] { home->Plant(field, seed); },
             {.yes = TR("种下"),
              .title = TR("买下种子"),
              .picture = pictureOf(seed),
              .onNo = chooseAgain});
    // The list gives way to the question, and a refusal brings it back through chooseAgain.
    setVisible(false);
}

} // namespace Hollowmere
