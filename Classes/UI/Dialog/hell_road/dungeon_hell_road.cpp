/*
 * Runs the hell road screen: it shows the next hell with its guards and prizes, starts the fight
 * and opens the shop of the completed roads. Refresh is the centre. It runs when the layer opens
 * and when the subject reports a change, asks FindNext where the hero stands, and stores the
 * answer in isOpen_ for the button. A fight starts in HitCallback, which notes the number of
 * completed roads in roadsBefore_. When the player returns, enter compares that number with the
 * current one and celebrates a road that was finished in between.
 */
#include "Classes/UI/Dialog/hell_road/dungeon_hell_road.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/goods_exchange.h"
#include "Classes/UI/GameControls/fight_preview.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/role_attributes.h"
#include "Classes/subject/hell_road_subject.h"
#include "Classes/unit/goods.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/pressed_item.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

// The lamps in crossed_ form an array that starts at 80511. With eight hells they reach 80518, and
// prize_ follows at 80519.
const LayoutNeeds DungeonHellRoad::kNeeds =
    NeedsOf<DungeonHellRoad>("ui/config/ui_config_dungeon_hellroad.xml")
        .part(80500, &DungeonHellRoad::road_)
        .part(80501, &DungeonHellRoad::hell_)
        .part(80502, &DungeonHellRoad::hit_)
        .part(80503, &DungeonHellRoad::exchange_)
        .part(80504, &DungeonHellRoad::message_)
        .part(80505, &DungeonHellRoad::magic_)
        .part(80506, &DungeonHellRoad::invitation_)
        .part(80507, &DungeonHellRoad::ground_)
        .part(80508, &DungeonHellRoad::needed_)
        .part(80509, &DungeonHellRoad::leader_)
        .part(80510, &DungeonHellRoad::prizeThings_)
        .part(80511, &DungeonHellRoad::crossed_)
        .part(80519, &DungeonHellRoad::prize_)
        .callback("HitCallback", &DungeonHellRoad::HitCallback)
        .callback("ExchangeCallback", &DungeonHellRoad::ExchangeCallback)
        .callback("GuiqiCallback", &DungeonHellRoad::GuiqiCallback);

bool DungeonHellRoad::initAfterCreate() {
    if (hit_) hit_->setPressEffect(false); // the whole scene is its background
    if (const auto road = heroSubject<QVHellroadSubject>())
        ofRoad_ = road->HellroadChanged.subscribe({this, &DungeonHellRoad::Refresh});
    return true;
}

void DungeonHellRoad::setVisible(bool visible) {
    // Must be read before the base call, which changes the visibility. A repeated setVisible(true)
    // therefore causes no second refresh.
    const bool opens = visible && !this->visible();
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!opens) return;
    if (const auto road = heroSubject<QVHellroadSubject>()) Refresh(road.get(), 0);
    // Uses the state of the feature's button on the main screen.
    const auto* button =
        NodeUtil::getDeepChildByTag<MainFuncBtn>(mainScreen(), buttonOf(Feature::MagicEquipment));
    SetShown(magic_, button && button->getValid());
}

/** The player comes back from a fight. */
void DungeonHellRoad::enter() {
    constexpr float kPause = 0.5f;
    CommonFullScreenFuncLayer::enter();
    const auto road = heroSubject<QVHellroadSubject>();
    // The exchange puts ~0 back, so one fight is celebrated at most once. ~0 is also the largest
    // value, so the comparison fails when no fight was started. With 2 roads before and 3 now, 3 >
    // 2 starts the celebration.
    if (road && road->CrossedRoads() > std::exchange(roadsBefore_, ~0u))
        runAfter(*this, kPause, pane::call({this, &DungeonHellRoad::celebrateRoad}));
}

/** The end of a road opens another shelf of its shop. */
void DungeonHellRoad::celebrateRoad() {
    const auto roads = heroSubject<QVHellroadSubject>();
    // Zero must be excluded, as the index below is the count minus one. With 3 completed roads the
    // last one is record 2.
    if (!roads || !roads->CrossedRoads()) return;
    const HellroadAttribute& road =
        *theAtt.List<HellroadAttribute>().Records()[roads->CrossedRoads() - 1];
    const auto first =
        road.Exchange.Items.empty() ? nullptr : QVGoods::make(road.Exchange.Items.front().Item);
    // A road without goods to exchange is not celebrated, since the message names the first of
    // them.
    if (!first) return;
    celebrate(
        {.title = road.Name,
         .note = PYX::FormatTranslated("走到头了。\n断弦可以换%s", first->Attribute->Name.c_str()),
         .goods = first});
}

void DungeonHellRoad::Refresh(QVHellroadSubject* road, int) {
    const auto hero = leadHero();
    if (!hero) return;
    const HellroadState::Next next = road->FindNext(hero->get_Level());
    if (!next.road) return;
    SetText(road_, next.road->Name);
    showHell(next.hell);
    // Hells count from 0, and next.hell may equal kHells. The minimum then keeps the last stage on
    // display instead of reading past the array.
    const ActivityBattleAttribute& fight = next.road->Stages[std::min(next.hell, kHells - 1)];
    showGuards(fight);
    showFightPrize(prizeThings_.get(), this, fight.Money, fight.Exp, fight.Drop);
    // Lamps below the next hell are lit, and its own lamp joins them while it is closed. For hell
    // 3 that means lamps 0 to 2 when it is open and 0 to 3 when it is closed.
    for (size_t i = 0; i < kHells; ++i)
        SetShown(crossed_[i], i < next.hell || (i == next.hell && !next.isOpen()));
    AddLabel(next.finished ? TR("已通关")
             : next.levelOfNext
                 ? PYX::FormatTranslated("下重将于%d级解锁", next.levelOfNext).c_str()
                 : "");
    // Stored before SetBtnEnable, which reads the member and also runs later from a timer.
    isOpen_ = next.isOpen();
    showNeededPower(needed_, fight.Recommend);
    // A recommended power of 0 means there is nothing to show.
    SetShown(needed_, isOpen_ && fight.Recommend);
    SetShown(prize_, isOpen_);
    SetBtnEnable();
    SetShown(invitation_, isOpen_);
    SetShown(exchange_, road->CrossedRoads() != 0);
}

// The texts are keyed from 1, so hell 0 reads DungeonHellRoad/HellName1. The name is set on each
// call, but the background is rebuilt only when the hell differs from shownHell_.
void DungeonHellRoad::showHell(uint32_t hell) {
    XString key, name;
    key.Format("DungeonHellRoad/Hell%u", hell + 1);
    name.Format("DungeonHellRoad/HellName%u", hell + 1);
    const GameConfig& config = *GameConfig::shared();
    SetText(hell_, ConvertLanguageString(config.get_ConfigText(name)));
    if (!hit_ || hell == shownHell_) return;
    const XString picture = config.get_ConfigText(key);
    // Without a configured picture the key itself is passed as the picture.
    NodeUtil::createBgImage(hit_, picture.IsEmpty() ? key : picture, aroundButton());
    shownHell_ = hell;
}

/** How far the picture reaches beyond its button, so that it fills every shape of screen. */
Expansion DungeonHellRoad::aroundButton() const {
    // Needs a live hit_, which showHell checks before the call. The picture keeps 16:9 and covers
    // the screen by taking the larger unit: 1280x960 gives max(80, 106.7), so about 1707x960. The
    // aside offset then centres it on the screen. On 1280x720, a button 200 wide whose middle lies
    // 40 right of the centre gets 580 on the left and 500 on the right, which reaches both edges.
    constexpr float kWide = 16, kHigh = 9;
    const pane::Size screen = contentSize(), button = hit_->contentSize();
    const float unit = std::max(screen.width / kWide, screen.height / kHigh);
    const pane::Vec2 middle = toLocal(hit_->toWorld({button.width / 2, button.height / 2}));
    const pane::Vec2 aside = pane::Vec2{screen.width / 2, screen.height / 2} - middle;
    const float across = (unit * kWide - button.width) / 2, up = (unit * kHigh - button.height) / 2;
    return {{across - aside.x, up - aside.y}, {across + aside.x, up + aside.y}};
}

/** The leader is shown by a portrait, two others by their figures at its sides. */
void DungeonHellRoad::showGuards(const ActivityBattleAttribute& fight) {
    constexpr size_t kLeader = 4; // slot of the formation
    constexpr float kNear = 1.3f; // scale; larger figures are not sharp
    static constexpr struct {
        size_t slot;
        pane::Vec2 foot;
        bool facesLeft = false;
    } kPlaces[] = {{0, {410, 90}}, {2, {870, 90}, true}};
    const auto* leader = theAtt.Find<BattleNpcAttribute>(fight.Formation[kLeader]);
    SetShown(leader_, leader);
    if (leader) portrait_.loadInto(leader_, leader->MainHeadIcon, "DungeonHellRoad: no portrait");
    for (size_t i = 0; i < guards_.size(); ++i) {
        const auto* guard = theAtt.Find<BattleNpcAttribute>(fight.Formation[kPlaces[i].slot]);
        if (!guard || !ground_) {
            // Removes the figure of an earlier fight, which would otherwise stay beside the new
            // leader.
            guards_[i].leave();
            continue;
        }
        guards_[i].show(*ground_, guard->Action, "待机", kPlaces[i].foot, kNear,
                        kPlaces[i].facesLeft);
    }
}

void DungeonHellRoad::AddLabel(const char* text) {
    SetText(message_, text);
    SetShown(message_, *text != 0);
}

void DungeonHellRoad::HitCallback(pane::Object*) {
    constexpr float kRest = 2; // seconds
    const auto road = heroSubject<QVHellroadSubject>();
    if (!road) return;
    if (road->FindNext(leadHero()->get_Level()).finished)
        return AddLabel(TR("当前层已通过,下层还没解锁"));
    // Must be noted before the fight begins, or a road completed by it would already be counted
    // and enter would see no difference.
    roadsBefore_ = road->CrossedRoads();
    // A button that waits turns pale, but the background of this one is the whole scene.
    pane::callFor(nullptr, [&] { road->NextHurdles(); });
    if (hit_) hit_->setEnabled(false);
    // The pause holds back a second press. It ends in SetBtnEnable rather than a plain enable, so
    // a hell that Refresh has found closed meanwhile stays closed.
    run(pane::Sequence::create(
        {pane::delay(kRest), pane::call({this, &DungeonHellRoad::SetBtnEnable})}));
}

/** A closed hell lies in dim lamplight: the usual grey of disabled buttons would put out its
 *  fires. */
void DungeonHellRoad::SetBtnEnable() {
    constexpr pane::Rgb kDim{186, 146, 112};
    if (!hit_) return;
    // Follows isOpen_ as the last Refresh left it, so it can be called at any moment without
    // asking the subject again.
    hit_->setEnabled(isOpen_);
    if (!isOpen_) hit_->setBackgroundColor(kDim);
}

void DungeonHellRoad::ExchangeCallback(pane::Object*) {
    const auto road = heroSubject<QVHellroadSubject>();
    CMainGameLayer* display = mainScreen();
    // The number of completed roads limits the shop to the goods of the first roads in the table.
    if (road && display)
        display->openShopKitbagDialog(GoodsExchange::ofFirst<DungeonHellRoadExchange>(
            theAtt.List<HellroadAttribute>().Records(), road->CrossedRoads()));
}

void DungeonHellRoad::GuiqiCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openMagicEquipDialg();
}

} // namespace Hollowmere
