/*
 * Draws the rows of a ranking and handles the panel of actions for the hero in a row. A click on a
 * row climbs to the dialog around it, which opens its one shared panel beside that row with the
 * hero's name. Each action takes the panel off before it does its work.
 */
#include "Classes/UI/Dialog/rankings/ranking_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/face.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

static XString valueText(int type, const NetPacket_TopList::UnitInfo& hero) {
    // The order follows the ranking types 0 to 3. The arena ranking shows the level as well, since
    // it has no case of its own.
    enum Ranking { kByArena, kByPower, kByLevel, kByPrestige };
    return type == kByPower      ? PYX::FormatTranslated("战力  %d", hero.value)
           : type == kByPrestige ? PYX::FormatTranslated("声望  %d", hero.value)
                                 : PYX::FormatTranslated("Lv%d", hero.level);
}

// Actions

const LayoutNeeds TopListBtn::kNeeds = NeedsOf<TopListBtn>("ui/config/ui_config_toplist_btn.xml")
                                           .callback("btnInfo", &TopListBtn::btnInfo)
                                           .callback("btnChat", &TopListBtn::btnChat)
                                           .callback("btnAddFriend", &TopListBtn::btnAddFriend);

void TopListBtn::btnInfo(pane::Object* button) {
    // takeOff may give up the last other reference to this panel, so one is held here until
    // btnLook has finished. The other two actions do the same.
    const pane::Own<TopListBtn> held = this;
    takeOff();
    btnLook(button);
}

void TopListBtn::btnChat(pane::Object* button) {
    const pane::Own<TopListBtn> held = this;
    takeOff();
    btnTalk(button);
}

void TopListBtn::btnAddFriend(pane::Object* button) {
    const pane::Own<TopListBtn> held = this;
    takeOff();
    btnBefriend(button);
}

// A row

const LayoutNeeds NewTopListUnit::kNeeds = NeedsOf<NewTopListUnit>("toplist_unit")
                                               .part(2, &NewTopListUnit::face_)
                                               .part(3, &NewTopListUnit::name_)
                                               .part(4, &NewTopListUnit::value_)
                                               .part(5, &NewTopListUnit::rank_)
                                               .part(11, &NewTopListUnit::medals_);

void NewTopListUnit::show(int type, const NetPacket_TopList::UnitInfo& hero, int rank) {
    showFace(face_.get(), Face::of(hero.professionAndSex, hero.name));
    SetText(name_, hero.name);
    SetText(value_, valueText(type, hero));
    // Places start at 1, so rank 0 lights no medal. With three medals, rank 2 shows the second one
    // and hides the rank text, while rank 4 shows the text alone.
    for (int place = 1; place <= int(medals_.size()); ++place)
        SetShown(medals_[size_t(place) - 1].get(), place == rank);
    SetShown(rank_.get(), rank == 0 || rank > int(medals_.size()));
    SetText(rank_, rank ? PYX::FormatTranslated("排名%d", rank).c_str() : TR("榜外"));
}

unsigned NewTopListUnit::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    // Ends at null when the row is not inside a ranking dialog, and the click then opens nothing.
    pane::Node* around = this;
    while (around && !dynamic_cast<RankingLayer*>(around)) around = around->parent();
    if (event == kTouchClick && around && name_)
        static_cast<RankingLayer*>(around)->toggleActions(*this, name_->text().c_str());
    return event & touchFlags();
}

// The dialog

bool RankingLayer::initAfterCreate() {
    actions_ = makeFromLayout<TopListBtn>(this);
    // The panel is made once and stays off until toggleActions opens it.
    if (actions_) actions_->takeOff();
    return true;
}

void RankingLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    // Done on showing and on hiding alike, so the panel does not linger beside a row from an
    // earlier view.
    if (actions_) actions_->takeOff();
}

void RankingLayer::toggleActions(NewTopListUnit& row, const XString& name) {
    if (actions_) actions_->openBeside(row, name);
}

} // namespace Hollowmere
