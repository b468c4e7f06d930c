#include "Classes/UI/Dialog/rankings/new_top_list_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/activity_unit_btn.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/application/dialogs.h"
#include "Classes/netpkt/requests.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

enum Ranking { kByArena, kByPower, kByLevel, kByPrestige };
constexpr const char* kTitles[NewTopListLayer::kTypes] = {"竞技排行", "战力排行", "等级排行",
                                                          "声望排行"};

XString valueText(int type, const NetPacket_TopList::UnitInfo& hero) {
    return type == kByPower      ? PYX::FormatTranslated("战力  %d", hero.value)
           : type == kByPrestige ? PYX::FormatTranslated("声望  %d", hero.value)
                                 : PYX::FormatTranslated("Lv%d", hero.level);
}

} // namespace

// Actions

const LayoutNeeds TopListBtn::kNeeds = NeedsOf<TopListBtn>("ui/config/ui_config_toplist_btn.xml")
                                           .callback("btnInfo", &TopListBtn::btnInfo)
                                           .callback("btnChat", &TopListBtn::btnChat)
                                           .callback("btnAddFriend", &TopListBtn::btnAddFriend);

void TopListBtn::btnInfo(pane::Object* button) {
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

void NewTopListUnit::show(const NetPacket_TopList::UnitInfo& hero, const XString& value, int rank) {
    constexpr uint32_t kProfession = 15, kSexBits = 4;
    showFace(face_.get(), {ProfessionClassify(hero.professionAndSex & kProfession),
                           SexualityClassify(hero.professionAndSex >> kSexBits)});
    if (name_) name_->setText(hero.name);
    if (value_) value_->setText(value);
    for (int place = 1; place <= int(medals_.size()); ++place)
        SetShown(medals_[size_t(place) - 1].get(), place == rank);
    SetShown(rank_.get(), rank > int(medals_.size()));
    if (rank_) rank_->setText(PYX::FormatTranslated("排名%d", rank));
}

unsigned NewTopListUnit::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer();
    if (event == kTouchClick && display && name_)
        if (NewTopListLayer* rankings = display->getNewTopListLayer(true))
            rankings->toggleActions(*this, name_->text().c_str());
    return event & touchFlags();
}

// The rankings

const LayoutNeeds NewTopListLayer::kNeeds =
    NeedsOf<NewTopListLayer>("ui/config/ui_config_new_toplist.xml")
        .part(1, &NewTopListLayer::rows_)
        .part(2000, &NewTopListLayer::scroll_)
        .part(2002, &NewTopListLayer::buttons_);

bool NewTopListLayer::initAfterCreate() {
    initBtns();
    actions_ = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<TopListBtn>(
        TopListBtn::kNeeds.source().c_str(), this);
    if (actions_) actions_->takeOff();
    return true;
}

void NewTopListLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (actions_) actions_->takeOff();
    if (!visible) return;
    refreshToplist(0);
    for (const int type : {2, 0, 3, 1}) Request::Rankings(type);
}

void NewTopListLayer::initBtns() {
    if (!scroll_ || !buttons_) return;
    buttons_->clear();
    for (int type = 0; type < kTypes; ++type) {
        auto* button = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ActivityUnitBtn>(
            "activity_btn", this);
        if (!button) continue;
        button->setDataAndType(TR(kTitles[type]), unsigned(type));
        button->setListener({this, &NewTopListLayer::onTopTypeUnitClicked});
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
    if (list.type < 0 || list.type >= kTypes) return;
    lists_[size_t(list.type)] = list;
    if (list.type == type_) refreshToplist(CommonPageScroll::kKeepPlace);
}

void NewTopListLayer::selectTopType(int type) {
    if (type < 0 || type >= kTypes) return;
    type_ = type;
    refreshToplist(0);
}

void NewTopListLayer::refreshToplist(int page) {
    if (buttons_)
        for (pane::Node* unit : buttons_->units())
            if (auto* button = dynamic_cast<ActivityUnitBtn*>(unit)) {
                const bool chosen = int(button->type()) == type_;
                button->setTitleColor(chosen ? pane::Rgb{255, 255, 0} : pane::Rgb{255, 243, 147});
                button->setBgImg(chosen);
            }
    if (actions_) actions_->takeOff();
    int rank = 0;
    fillList<NewTopListUnit>(
        rows_.get(), lists_[size_t(type_)].rows,
        [&](NewTopListUnit& row, const NetPacket_TopList::UnitInfo& hero) {
            row.show(hero, valueText(type_, hero), ++rank);
        },
        page);
}

void NewTopListLayer::toggleActions(NewTopListUnit& row, const XString& name) {
    constexpr float kBesideTheName = 486;
    if (actions_) actions_->toggleOn(row, name, kBesideTheName);
}

} // namespace Hollowmere
