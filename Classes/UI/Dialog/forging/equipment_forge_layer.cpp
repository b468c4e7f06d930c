#include "Classes/UI/Dialog/forging/equipment_forge_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/lead_home.h"
#include "Classes/application/messages.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_rules.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/purchase.h"
#include "Classes/rules/forging_rules.h"
#include "Classes/rules/gems_rules.h"
#include "Classes/subject/home_openings.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/wanted_piece.h"
#include "Classes/unit/vip.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

namespace Hollowmere {

/** Before it, forging takes no stones. */
static constexpr int kFirstStoneLevel = 11;

namespace {

constexpr int kBeginner = 3; // up to this level of the hero, there are only single steps

/** What the hero owns, in red if it is not enough. */
void paint(IconValueCtl* owned, bool enough) {
    if (owned) owned->setStringColor(enough ? owned->layoutColor() : text_colors::kBad);
}

int64_t countMoney() {
    const auto hero = leadHero();
    return hero ? hero->get_Currency(Money_Paper) : 0;
}

/** The goods after the next step; every tenth step changes them into another item. */
std::shared_ptr<QVGoods> nextOf(const QVGoods& goods) {
    const bool becomesAnother = goods.ForgeLev && goods.ForgeLev % kForgeLevelsOfItem == 0;
    auto next =
        becomesAnother ? QVGoods::make(goods.Attribute->GuidForge) : QVGoods::make(goods.Attribute);
    if (next) next->set_ForgeLev(goods.ForgeLev + 1);
    return next;
}

/** How many more steps of this piece the player's quests require. */
int countWanted(const QVEquipableUnit& wearer, const QVGoods& goods) {
    const auto missions = heroSubject<QVMissionSubject>();
    const bool isBuddy = bool(wearer.GetBuddyIdentify());
    int wanted = 0;
    if (!missions) return wanted;
    for (const auto& [mission, forge] : missions->Underway<MissionPurpose_EquipmentForge>())
        if (forge->Slot == uint32_t(goods.Attribute->Slot) && forge->Buddy == isBuddy)
            wanted = std::max(wanted, forge->Count - int(goods.ForgeLev));
    return wanted;
}

} // namespace

const LayoutNeeds CEquipmentForgeLayer::kNeeds =
    NeedsOf<CEquipmentForgeLayer>("ui/config/equip/ui_config_equipment_forge.xml")
        .with(kTabs)
        .part(16001, &CEquipmentForgeLayer::units_)
        .part(16002, &CEquipmentForgeLayer::equipment_)
        .part(16003, &CEquipmentForgeLayer::nowItem_)
        .part(16004, &CEquipmentForgeLayer::nowStatistic_)
        .part(16005, &CEquipmentForgeLayer::nextItem_)
        .part(16006, &CEquipmentForgeLayer::nextStatistic_)
        .part(16007, &CEquipmentForgeLayer::levels_)
        .part(16010, &CEquipmentForgeLayer::paperMoney_)
        .part(16011, &CEquipmentForgeLayer::ingots_)
        .part(16012, &CEquipmentForgeLayer::stones_)
        .part(16013, &CEquipmentForgeLayer::moneyCost_)
        .part(16014, &CEquipmentForgeLayer::stoneCost_)
        .part(16017, &CEquipmentForgeLayer::forge_)
        .part(16018, &CEquipmentForgeLayer::mine_)
        .part(16019, &CEquipmentForgeLayer::anvil_)
        .part(16020, &CEquipmentForgeLayer::fiveTimes_)
        .part(16021, &CEquipmentForgeLayer::moneyOfFive_)
        .part(16022, &CEquipmentForgeLayer::stonesOfFive_)
        .part(16023, &CEquipmentForgeLayer::five_)
        .part(16025, &CEquipmentForgeLayer::neededLevel_)
        .part(16026, &CEquipmentForgeLayer::cost_)
        .part(16027, &CEquipmentForgeLayer::toGems_)
        .part(16028, &CEquipmentForgeLayer::pieces_)
        .part(16029, &CEquipmentForgeLayer::hint_)
        .part(16030, &CEquipmentForgeLayer::oneStep_)
        .part(16031, &CEquipmentForgeLayer::costPlate_)
        .part(16032, &CEquipmentForgeLayer::note_)
        .part(16033, &CEquipmentForgeLayer::costOfFive_)
        .callback("btnBuyEquip", &CEquipmentForgeLayer::btnBuyEquip)
        .callback("btnForge", &CEquipmentForgeLayer::btnForgeCallback)
        .callback("btnForge5", &CEquipmentForgeLayer::btnForge5TimesCallback)
        .callback("btnMineField", &CEquipmentForgeLayer::btnMineFieldCallback)
        .callback("btnGoToGem", &CEquipmentForgeLayer::btnGoToGemCallback);

bool CEquipmentForgeLayer::initAfterCreate() {
    if (const auto home = heroSubject<QVHomeSubject>())
        ofHome_ = home->HomeFuncChanged.subscribe({this, &CEquipmentForgeLayer::onHomeFuncChanged});
    if (oneStep_) left_ = oneStep_->position().x;
    if (toGems_) besideMine_ = toGems_->position();
    schedule(&CEquipmentForgeLayer::strikeWhileHeld);
    if (!EnhancementLayer::initAfterCreate()) return false;
    if (units_) ofUnits_ = units_->UnitChosen.subscribe({this, &CEquipmentForgeLayer::chooseNext});
    return true;
}

void CEquipmentForgeLayer::setVisible(bool shown) {
    const bool appears = shown && !visible();
    if (appears) {
        blowWaits_ = false; // a lost connection gives no answer
        const int level = leadHero() ? leadHero()->get_Level() : 0;
        SetShown(mine_.get(), level >= kFirstStoneLevel);
        SetShown(toGems_.get(), level >= kFirstGemLevel);
        placeWayToGems();
        showStones(false);
    }
    const int chosen = slot();
    EnhancementLayer::setVisible(shown);
    if (!appears) return;
    if (MainGameScene::ComesBack())
        chooseSlot(chosen);
    else
        chooseWanted();
}

/** Players would otherwise forge everybody's belt, because the last one had the belt chosen. */
void CEquipmentForgeLayer::chooseNext(const std::shared_ptr<QVEquipableUnit>& wearer) {
    const WornPiece next = wearer ? PieceToShow(wearer) : WornPiece();
    if (next.goods) chooseSlot(int(next.goods->PacketSlot));
}

void CEquipmentForgeLayer::chooseClothes() {
    constexpr size_t kAfterWeapon = EquipSlot_FirstOrdinary + 1;
    const WornPiece next = unit() ? PieceToShow(unit(), kAfterWeapon) : WornPiece();
    if (next.goods) chooseSlot(int(next.goods->PacketSlot));
}

/** Who comes for a quest need not look for the piece. Others see one that takes another blow. */
void CEquipmentForgeLayer::chooseWanted() {
    if (!units_) return;
    const WantedPiece wanted = FindWantedPiece();
    if (!wanted.wearer) return select(PieceToHit(selectedPiece(), 1));
    units_->choose(int(wanted.wearer->RankId));
    if (wanted.wearer->get_Goods(Wallet_Worn, size_t(wanted.slot))) chooseSlot(wanted.slot);
}

/** It stands in the middle until the player has a mine. */
void CEquipmentForgeLayer::placeWayToGems() {
    if (!mine_ || !toGems_) return;
    const pane::Vec2 middle = (mine_->position() + besideMine_) * 0.5f;
    toGems_->setPosition(mine_->visible() ? besideMine_ : middle);
}

// Next step

void CEquipmentForgeLayer::updateEquipmentData() {
    const auto goods = chosenGoods();
    const auto next = goods ? nextOf(*goods) : nullptr;
    const bool takesBlows =
        next && theAtt.GetItemForgeData(goods->Attribute->Slot, goods->ForgeLev);
    enableForging(takesBlows); // once, because disabling a button ends its press
    if (nextItem_) nextItem_->setItem(nullptr);
    if (nowItem_) nowItem_->setItem(goods);
    piece_.show(unit().get(), slot(), goods, nowItem_.get(), nowStatistic_.get());
    SetText(nextStatistic_.get(), "");
    SetText(levels_[kNow].get(),
            goods ? PYX::FormatTranslated("%d级", int(goods->ForgeLev)) : XString());
    SetText(levels_[kNext].get(), "");
    showCost(0, 0);
    placeButtons(goods != nullptr);
    SetShown(pieces_.get(), goods != nullptr);
    SetShown(hint_.get(), goods == nullptr);
    SetShown(cost_.get(), goods != nullptr);
    SetShown(costPlate_.get(), goods != nullptr);
    SetText(neededLevel_, "");
    showNote({});
    if (forge_) forge_->setString(TR("强化"));
    if (!goods) return;
    holes_ = int(goods->Attribute->InlaySlotCount);
    if (!takesBlows) {
        for (pane::Node* price : {cost_.get(), costPlate_.get(), costOfFive_.get()})
            SetShown(price, false);
        return SetText(levels_[kNext].get(), TR("已满级"));
    }
    if (nextItem_) nextItem_->setItem(next);
    SetText(nextStatistic_.get(), MainStatistic(*next));
    SetText(levels_[kNext].get(), PYX::FormatTranslated("%d级", int(next->ForgeLev)));
    showBlow();
    showBlows();
}

void CEquipmentForgeLayer::enableForging(bool enabled) {
    for (CMenuTTFLabel* button : {forge_.get(), five_.get()})
        if (button) button->setEnabled(enabled);
}

void CEquipmentForgeLayer::showCost(int64_t money, int64_t stones) {
    showPrice(moneyCost_.get(), money, countMoney());
    showPrice(stoneCost_.get(), stones, CountForgeStones());
    paint(paperMoney_.get(), countMoney() >= money);
    paint(stones_.get(), CountForgeStones() >= stones);
}

/** Below the pieces; empty for none. */
void CEquipmentForgeLayer::showNote(const XString& note) {
    SetShown(note_.get(), !note.IsEmpty());
    SetText(note_, note);
}

/** The only button stands in the middle: a beginner has no second one, nor has an empty anvil. */
void CEquipmentForgeLayer::placeButtons(bool hasPiece) {
    const bool isAlone = !hasPiece || leadHero()->get_Level() <= kBeginner;
    SetShown(fiveTimes_.get(), !isAlone);
    if (!oneStep_ || !fiveTimes_) return;
    const float right = fiveTimes_->position().x;
    oneStep_->setPosition({isAlone ? (left_ + right) / 2 : left_, oneStep_->position().y});
}

static bool canPay(const ForgePlan& plan) {
    return plan.money <= countMoney() && plan.stones <= CountForgeStones();
}

/** Why the piece can't be forged further. */
static XString obstacleOf(const WornPiece& piece) {
    const int level = piece.wearer->get_Level();
    return int64_t(piece.goods->ForgeLev) >= level
               ? PYX::FormatTranslated("升到%d级再来", level + 1)
               : XString(TR("还差强化石"));
}

/** The main button. Once the selected piece takes no more, the next tap goes on to another one, and
 *  a note tells why. */
void CEquipmentForgeLayer::showBlow() {
    const WornPiece selected = selectedPiece(), hit = PieceToHit(selected, 1);
    const ForgePlan plan = PlanBlow(hit, 1);
    const bool goesOn = hit.goods != selected.goods;
    const bool isFree = plan.steps > 0 && hit.wearer != unit(); // it only chooses the next fighter
    showCost(plan.money, plan.stones);
    showReady(forge_.get(), isFree || (plan.steps > 0 && canPay(plan)));
    SetShown(cost_.get(), plan.steps > 0 && !isFree);
    SetShown(costPlate_.get(), !isFree);
    if (plan.steps == 0) SetText(neededLevel_, obstacleOf(selected));
    if (goesOn) {
        if (forge_) forge_->setString(isFree ? TR("下一位") : TR("下一件"));
        return showNote(obstacleOf(selected));
    }
    const int wanted = countWanted(*selected.wearer, *selected.goods);
    if (wanted > 0)
        showNote(PYX::FormatTranslated("任务还差%d级", wanted));
    else if (plan.steps > 0 && leadHero()->get_Level() > kBeginner)
        showNote(TR("按住，给全队一路敲下去"));
}

/** The second button, for several steps at once. For a single one, the main button is enough. It
 *  rests when only the next fighter is left, to whom the main button leads. */
void CEquipmentForgeLayer::showBlows() {
    static constexpr const char* kBlows[] = {"敲不动了", "再打一下", "连打两下",
                                             "连打三下", "连打四下", "连打五下"};
    const WornPiece hit = PieceToHit(selectedPiece(), kForgeStepsAtOnce);
    const ForgePlan plan = PlanBlow(hit, kForgeStepsAtOnce);
    const bool goesOn = hit.goods != chosenGoods(), rests = hit.wearer != unit();
    if (five_) five_->setString(goesOn && !rests ? TR("连打下一件") : TR(kBlows[plan.steps]));
    // Held, it goes on through the whole team, and disabling it would end its press.
    if (five_ && rests && !five_->isSelected()) five_->setEnabled(false);
    // Beside the way to another fighter, it would look like the price of going there.
    SetShown(costOfFive_.get(), plan.steps > 1 && !rests);
    showReady(five_.get(), !rests && plan.steps > 0 && canPay(plan));
    showPrice(moneyOfFive_.get(), plan.money, countMoney());
    showPrice(stonesOfFive_.get(), plan.stones, CountForgeStones());
}

bool CEquipmentForgeLayer::isAllDone() const {
    const WornPiece selected = selectedPiece();
    return selected.goods && PlanBlow(PieceToHit(selected, 1), 1).steps == 0;
}

/** What was just bought comes before the pieces behind it, as for the rest of the team. An improved
 *  item may have more holes for gems. */
void CEquipmentForgeLayer::onWornChanged(int changed) {
    const auto worn = unit() && changed >= 0 && changed < slot()
                          ? unit()->get_Goods(Wallet_Worn, size_t(changed))
                          : nullptr;
    if (worn && worn->ForgeLev == 0) return chooseSlot(changed);
    if (changed == slot() && isAllDone())
        inform(IsPieceLeft() ? TR("老锤：石头敲完了，挖来再敲。")
                             : TR("老锤：能敲的都敲过了，火给你留着。"));
    const auto goods = changed == slot() ? chosenGoods() : nullptr;
    const int holes = goods ? int(goods->Attribute->InlaySlotCount) : 0;
    if (holes <= holes_ || holes_ < 0) return;
    const char* text = holes == 1 ? TR("装备获得%d个孔槽") : TR("装备获得%d个可开孔的孔槽");
    inform(PYX::FormatGiven(text, "%d", holes - holes_), 4);
}

void CEquipmentForgeLayer::showStones(bool fell) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!stones_ || !home) return;
    stones_->setString(std::to_string(home->GetForgeStoneAmount()).c_str());
    if (fell) stones_->blink();
}

void CEquipmentForgeLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int,
                                             int change, const XString&, ValueChangedEvent) {
    if (event != Home_ForgeStones) return;
    showStones(change < 0);
    if (visible()) updateEquipmentData();
}

// Actions

void CEquipmentForgeLayer::btnForgeCallback(pane::Object*) {
    blow(1);
}

void CEquipmentForgeLayer::btnForge5TimesCallback(pane::Object*) {
    blow(kForgeStepsAtOnce);
}

/** A button that is held goes on through all pieces of the whole team. It leaves half of the money:
 *  more than that takes another press. */
void CEquipmentForgeLayer::strikeWhileHeld(float seconds) {
    const bool holdsFive = five_ && five_->isSelected();
    const bool isHeld = visible() && (holdsFive || (forge_ && forge_->isSelected()));
    if (!isHeld) {
        moneyToKeep_ = countMoney() / 2;
        heldBlows_ = 0;
    }
    if (!press_.isDue(isHeld, seconds) || !selectedPiece().goods) return;
    // Who has seen five single blows wants to be done.
    const bool isQuick = holdsFive || heldBlows_ >= kForgeStepsAtOnce;
    const unsigned most = isQuick ? kForgeStepsAtOnce : 1;
    const WornPiece next = PieceToHit(selectedPiece(), most);
    const ForgePlan plan = PlanBlow(next, most);
    if (plan.steps == 0 || plan.stones > CountForgeStones()) return;
    if (countMoney() - plan.money < moneyToKeep_) {
        press_.stop();
        if (press_.hasActed()) inform(TR("老锤：钱敲掉一半了。还敲，就再按一回。"));
        return;
    }
    press_.acted();
    ++heldBlows_;
    forge(most);
}

/** One more tap counts before the last blow, or a purchase, is answered. It is meant for the same
 *  piece. Who has to wait taps again because nothing happens, not because he wants another blow. */
void CEquipmentForgeLayer::blow(unsigned most) {
    if (press_.endsWithClick()) return;
    if (!Purchase::IsWaiting()) return forge(most);
    if (Purchase::IsSlow()) {
        Purchase::MayBegin(); // tells him to wait
        return;
    }
    if (std::exchange(blowWaits_, true)) return;
    WhenAllIsAnswered([dialog = pane::Weak<CEquipmentForgeLayer>(this), most, wearer = unit().get(),
                       slot = slot()] {
        if (!dialog) return;
        dialog->blowWaits_ = false;
        if (Purchase::IsSlow()) return;
        const WornPiece selected = dialog->selectedPiece();
        if (dialog->visible() && selected.wearer.get() == wearer && dialog->slot() == slot &&
            PieceToHit(selected, most).goods == selected.goods)
            dialog->forge(most);
    });
}

static bool forgeOnce(QVEquipableUnit& wearer, unsigned slot) {
    return wearer.Wallet_TestForgeGoods(slot) == Forge_Allowed &&
           wearer.Wallet_ForgeGoods_Client(slot, 0);
}

static bool forgeFiveTimes(QVEquipableUnit& wearer, unsigned slot) {
    ForgePlan plan;
    return wearer.Wallet_TestForge5TimesGoods(slot, plan) == Forge_Allowed &&
           wearer.Wallet_ForgeGoods5Times(slot);
}

void CEquipmentForgeLayer::forge(unsigned most) {
    if (tone_ > 0 && isAllDone()) return; // a tap too many in the row: the smith says so
    const WornPiece next = PieceToHit(selectedPiece(), most);
    const bool isOfAnother = next.wearer != unit();
    select(next);
    if (isOfAnother) return; // the player sees first on whom the next blow is spent
    const auto forgeSteps = most == 1 ? forgeOnce : forgeFiveTimes;
    const auto wearer = unit();
    if (!wearer || !forgeSteps(*wearer, unsigned(slot()))) return;
    swingHammer();
}

void CEquipmentForgeLayer::select(const WornPiece& piece) {
    if (piece.goods == chosenGoods()) return;
    if (piece.wearer != unit()) units_->choose(int(piece.wearer->RankId));
    chooseSlot(int(piece.goods->PacketSlot));
}

void CEquipmentForgeLayer::swingHammer() {
    constexpr float kFall = 0.13f, kBounce = 0.12f, kGone = 0.15f; // seconds
    constexpr float kRaised = 70, kBounced = 18;                   // degrees
    constexpr pane::Vec2 kHand{172, -4};
    constexpr int kAbovePieces = 30, kTag = 1;
    pane::Sprite* hammer = pane::Sprite::create("ui/image/forging/hammer.png");
    if (!hammer || !anvil_ || !pieces_) return;
    pieces_->removeChildByTag(kTag);
    hammer->setTag(kTag);
    hammer->setAnchor({1, 0.5f});
    hammer->setPosition(anvil_->position() + kHand);
    hammer->setRotation(kRaised);
    pieces_->addChild(hammer, kAbovePieces);
    hammer->run(pane::Sequence::create(
        {pane::Ease::create(pane::rotateTo(kFall, 0), pane::ease::rateIn, 2),
         pane::call({this, &CEquipmentForgeLayer::strike}), pane::rotateTo(kBounce, kBounced),
         pane::fadeOut(kGone), pane::removeSelf()}));
}

/** Sparks fly, and the furnace with the piece shakes. Blows in a row play the theme of the valley
 *  on the anvil. */
void CEquipmentForgeLayer::strike() {
    constexpr float kShake = 0.04f, kReach = 5, kSongEnds = 2; // seconds, and points
    constexpr std::string_view kTheme = "612353212163";        // in the notation of the scores
    if (anvil_ && anvil_->children().empty()) playEffect(anvil_.get(), kForgeEffect);
    PlaySoundOf((std::string("Sound/Anvil") + kTheme[tone_++ % kTheme.size()]).c_str());
    scheduleOnce(&CEquipmentForgeLayer::endSong, kSongEnds);
    if (pieces_)
        pieces_->run(pane::Sequence::create({pane::moveBy(kShake, {0, -kReach}),
                                             pane::moveBy(kShake, {0, 2 * kReach}),
                                             pane::moveBy(kShake, {0, -kReach})}));
}

void CEquipmentForgeLayer::endSong(float) {
    tone_ = 0;
}

void CEquipmentForgeLayer::btnMineFieldCallback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    if (!home->GetHomeFuncData(HomeFunc_ForgeStones)) {
        leadHome(PYX::FormatTranslated("%s。\n奈何厅%d级，矿场就开门。\n每日点灯也送几颗强化石。",
                                       TR("石矿场未开放，请升级自宅以开放矿场"),
                                       HallLevelThatOpens(*home, Home_Workshop)));
        return;
    }
    const VipCapability* vip = VipOf(leadHero().get());
    if (vip && int(home->Mine.BombingsOf(Mineral_ForgeStones)) >= vip->MineBombings)
        inform(TR("今天的矿炸完了。主线任务和每日点灯也送强化石"));
    leaveFor(this,
             [](CMainGameLayer& display) { display.openMineFieldDialog(Mineral_ForgeStones); });
}

void CEquipmentForgeLayer::btnGoToGemCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openEquipGemDialg(chosenUnit());
}

} // namespace Hollowmere
