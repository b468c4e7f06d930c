/*
 * Keeps one list for each ranking type and shows the chosen one with its rows, the figures of the
 * leading heroes and the hero's own place. Showing the dialog draws the kept lists at once and
 * asks the server for new ones, which come in through SetTopList. A new list, a chosen tab and the
 * opening all end in refreshToplist, which draws from lists_ and type_ alone and calls showOwn
 * last.
 */
#include "Classes/UI/Dialog/rankings/new_top_list_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/activity_unit_btn.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/requests.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

// The position is the ranking type, which also indexes lists_ and the values in showOwn, so the
// orders must agree.
static constexpr const char* kTitles[NewTopListLayer::kTypes] = {"竞技排行", "战力排行", "等级排行",
                                                                 "声望排行"};

const LayoutNeeds NewTopListLayer::kNeeds =
    NeedsOf<NewTopListLayer>("ui/config/ui_config_new_toplist.xml")
        .part(1, &NewTopListLayer::rows_)
        .part(21, &NewTopListLayer::figures_)
        .part(31, &NewTopListLayer::firstName_)
        .part(41, &NewTopListLayer::ownPlace_)
        .part(2000, &NewTopListLayer::scroll_)
        .part(2002, &NewTopListLayer::buttons_);

bool NewTopListLayer::initAfterCreate() {
    initBtns();
    // The hero's own place uses the same kind of unit as a row, so showOwn can fill it with the
    // same call.
    if (ownPlace_) own_ = makeFromLayout<NewTopListUnit>(ownPlace_);
    return RankingLayer::initAfterCreate();
}

void NewTopListLayer::setVisible(bool visible) {
    RankingLayer::setVisible(visible);
    if (!visible) return;
    refreshToplist(CommonPageScroll::kKeepPlace); // the player may return from a hero in the list
    // All four types are requested, so a later change of tab can draw from lists_ without waiting
    // for an answer.
    for (const int type : {2, 0, 3, 1}) Request::Rankings(type);
}

void NewTopListLayer::initBtns() {
    constexpr int kTitle = 10;
    constexpr float kLarger = 1.25f;
    if (!scroll_ || !buttons_) return;
    buttons_->clear();
    for (int type = 0; type < kTypes; ++type) {
        auto* button = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ActivityUnitBtn>(
            "activity_btn", this);
        if (!button) continue;
        button->setDataAndType(TR(kTitles[type]), unsigned(type));
        // The layout reduces the buttons to tabs; their letters stay as large as elsewhere.
        if (auto* title = dynamic_cast<CMenuTTFLabel*>(button->childByTag(kTitle))) {
            const pane::Size size = title->contentSize();
            title->label()->setAnchor({0.5f, 0.5f});
            title->label()->setPosition({size.width / 2, size.height / 2});
            title->label()->setScale(kLarger);
        }
        button->setListener({this, &NewTopListLayer::onTopTypeUnitClicked});
        // The slot is the number of buttons so far, not the type, so a button that could not be
        // made leaves no gap.
        buttons_->addUnit(button, unsigned(buttons_->units().size()), type, false);
    }
    buttons_->placeUnits(true);
    scroll_->setContentSize(buttons_->contentSize());
    scroll_->updateDefaultOffset();
}

void NewTopListLayer::onTopTypeUnitClicked(pane::Object* title) {
    const auto* pressed = dynamic_cast<pane::Node*>(title);
    if (const auto* button = pressed ? dynamic_cast<ActivityUnitBtn*>(pressed->parent()) : nullptr)
        selectTopType(int(button->type()));
}

void NewTopListLayer::SetTopList(const NetPacket_TopList& list) {
    // The type comes from the packet and becomes an index, so values outside 0 to 3 are dropped.
    if (list.type < 0 || list.type >= kTypes) return;
    lists_[size_t(list.type)] = list;
    if (list.type == type_) refreshToplist(CommonPageScroll::kKeepPlace);
}

void NewTopListLayer::selectTopType(int type) {
    if (type < 0 || type >= kTypes) return;
    type_ = type;
    // Another ranking starts at its first page, whereas a newer list of the same type keeps the
    // player's place.
    refreshToplist(0);
}

void NewTopListLayer::refreshToplist(int page) {
    if (buttons_)
        for (pane::Node* unit : buttons_->units())
            if (auto* button = dynamic_cast<ActivityUnitBtn*>(unit))
                button->setChosen(int(button->type()) == type_);
    const NetPacket_TopList& list = lists_[size_t(type_)];
    showRanking(rows_.get(), list, page);
    // A list may have fewer rows than there are figures: with two rows the third figure is hidden.
    for (size_t place = 0; place < figures_.size(); ++place) {
        if (place < list.rows.size()) {
            const auto& one = list.rows[place];
            showFigure(figures_[place].get(), pictures_[place],
                       Face::of(one.professionAndSex, one.name));
        } else {
            hideFigure(figures_[place].get(), pictures_[place]);
        }
    }
    SetShown(firstName_.get(), !list.rows.empty());
    if (!list.rows.empty()) SetText(firstName_, list.rows.front().name);
    showOwn();
}

/** The hero's place is always in view, also when it is far below or not in the list. */
void NewTopListLayer::showOwn() {
    const auto hero = leadHero();
    const NetPacket_TopList& list = lists_[size_t(type_)];
    SetShown(own_.get(), hero && !list.rows.empty());
    if (!hero || !own_) return;
    // The hero is recognised by name; the row at index 4 has rank 5.
    const auto row =
        std::ranges::find(list.rows, hero->get_Name(), &NetPacket_TopList::UnitInfo::name);
    if (row != list.rows.end()) return own_->show(type_, *row, int(row - list.rows.begin()) + 1);
    // Ordered by ranking type, as type_ picks the value to show.
    constexpr auto kValues =
        std::to_array<SingleValueClassify>({SingleValue_ArenaRank, SingleValue_FormationPower,
                                            SingleValue_HeroLevel, SingleValue_BuddyRankExp});
    const HeroAttribute& look = *hero->get_HeroAttribute();
    // Builds a row from the hero's current values, with rank 0 for a place outside the list.
    // Profession fills the low four bits and Sex the bits above: 2 and 1 give 18.
    own_->show(type_,
               {hero->get_Level(), hero->get_SingleValue(kValues[size_t(type_)]), hero->get_Name(),
                uint32_t(look.Profession | look.Sex << 4)},
               0);
}

} // namespace Hollowmere
