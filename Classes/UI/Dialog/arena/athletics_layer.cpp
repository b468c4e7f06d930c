/*
 * Fills the arena dialog from the arena subject and sends the player's wishes back to it. While
 * the dialog is visible it is subscribed to the subject: a new rank leads to a question for
 * opponents and past fights, and their answers come back as further events that fill the banners
 * and the history. A banner's row is both the index into the subject's opponents and the source of
 * the number sent with a challenge, so a selection must not outlive a change of the list
 * unnoticed. A challenge during the waiting time goes through a paid question first.
 */
#include "Classes/UI/Dialog/arena/athletics_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/arena/athletics_unit.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/goods_exchange.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/known_head.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/server_time.h"
#include "Classes/rules/arena_rules.h"
#include "Classes/subject/arena_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "framework/local_time.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

/** An event that only this dialog uses, in addition to the subject's events. */
constexpr int kShown = 10;

// The difference is cut off at 0 while it is still signed. A time 5 seconds ago would otherwise
// turn from -5 into about 4.29 billion seconds.
unsigned secondsUntil(int64_t time) {
    return unsigned(std::max<int64_t>(time - ServerTime(), 0));
}

/** The opponent's number for the server. If he is in the list no more, returns 0 and tells the
 *  player. */
unsigned findOpponent(const QVAthleticsSubject& arena, const XString& name) {
    // Numbers run against the rows: with six opponents, row 0 gives 6 and row 5 gives 1. So 0 is
    // free to mean that nobody was found.
    for (unsigned row = 0; row < arena.Opponents.size(); ++row)
        if (arena.Opponents[row].Name == name) return kArenaOpponents - row;
    refuse(TR("名次有变动，请重新选择对手"));
    return 0;
}

// Without an arena subject the price is 0, which the callers treat as nothing to pay.
int cooldownPrice() {
    const auto arena = heroSubject<QVAthleticsSubject>();
    return arena ? int(ArenaCooldownPrice(arena->CooldownEnd, ServerTime())) : 0;
}

} // namespace

const LayoutNeeds AthleticsHistoryLine::kNeeds =
    NeedsOf<AthleticsHistoryLine>("common_label_AthleticsHistory")
        .part(1, &AthleticsHistoryLine::text_)
        .part(3, &AthleticsHistoryLine::face_);

/** The other one in "你挑战甲获胜" or "甲挑战你，败下阵来". */
static std::string opponentIn(const std::string& report) {
    const std::string challenges = "挑战";
    const size_t middle = report.find(challenges);
    if (middle == std::string::npos) return {};
    // If the report doesn't begin with the player, the challenger's name is all that stands before
    // the verb: "甲挑战你，败下阵来" gives "甲".
    if (!report.starts_with("你")) return report.substr(0, middle);
    const std::string rest = report.substr(middle + challenges.size());
    // A word that isn't found yields npos, the largest value, so min() picks the one that does
    // occur: "甲获胜" is cut to "甲". With neither of them the whole rest is taken as the name.
    return rest.substr(0, std::min(rest.find("获胜"), rest.find("，")));
}

// Keeps the fight's id for btnHistory, which replays it. The name is looked for in the plain
// report, without the added hint. If no picture is known for it, the face is hidden, so a line
// that is filled again doesn't show somebody else.
void AthleticsHistoryLine::show(const FightRecordEntry& fight) {
    battle_ = fight.guid;
    SetText(text_, fight.text + TR("(点击查看)"));
    const XString head = knownHead(opponentIn(fight.text.c_str()).c_str());
    SetShown(face_.get(), !head.IsEmpty());
    if (face_ && !head.IsEmpty()) replacePicture(*face_, head);
}

// The ids and callback names tie the members to the layout, so they must change together with it.
// The parts are weak pointers, therefore the methods below test them before use.
const LayoutNeeds AthleticsLayer::kNeeds =
    NeedsOf<AthleticsLayer>("ui/config/ui_config_athletics_layer.xml")
        .part(80801, &AthleticsLayer::rank_)
        .part(80803, &AthleticsLayer::history_)
        .part(80804, &AthleticsLayer::item_)
        .part(80805, &AthleticsLayer::prestige_)
        .part(80806, &AthleticsLayer::money_)
        .part(80808, &AthleticsLayer::reward_)
        .part(80810, &AthleticsLayer::challenges_)
        .part(80812, &AthleticsLayer::buy_)
        .part(80813, &AthleticsLayer::cooldown_)
        .part(80814, &AthleticsLayer::waiting_)
        .part(80815, &AthleticsLayer::rows_)
        .part(80816, &AthleticsLayer::ready_)
        .part(80817, &AthleticsLayer::noHistory_)
        .part(80821, &AthleticsLayer::actions_)
        .callback("btnHistory", &AthleticsLayer::btnHistory)
        .callback("btnBuyChallengeNum", &AthleticsLayer::btnBuyChallengeNum)
        .with(kPlayerMenu)
        .callback("btnChallenge", &AthleticsLayer::btnChallenge)
        .callback("btnCooldown", &AthleticsLayer::btnCooldown)
        .callback("btnTopList", &AthleticsLayer::btnTopList)
        .callback("btnAthleticsShop", &AthleticsLayer::btnAthleticsShop);

// Makes the banners once; later they are just filled, shown and hidden. Each keeps its row, which
// showOpponents and btnChallenge rely on. They are placed together after the loop, and the dialog
// starts with nobody selected.
bool AthleticsLayer::initAfterCreate() {
    for (unsigned row = 0; rows_ && row < kArenaOpponents; ++row) {
        auto* unit = makeFromLayout<AthleticsUnit>(rows_);
        if (!unit) continue;
        unit->row = row;
        rows_->addUnit(unit, row, int(row), false);
    }
    if (rows_) rows_->placeUnits(false);
    if (cooldown_) cooldown_->setListener({this, &AthleticsLayer::cooldownIsOver});
    CancelSelect();
    return true;
}

void AthleticsLayer::setVisible(bool visible) {
    PlayerMenuLayer::setVisible(visible);
    // Dropped in both cases: a hidden dialog must not react to events, and showing it twice must
    // not leave two subscriptions.
    ofArena_.reset();
    const auto arena = heroSubject<QVAthleticsSubject>();
    if (!visible || !arena) return;
    Refresh(arena.get(), kShown);
    ofArena_ = arena->AthleticsChanged.subscribe({this, &AthleticsLayer::Refresh});
}

// Contents

void AthleticsLayer::Refresh(QVAthleticsSubject* arena, int event) {
    // kSameRank leaves the opponents and the selection alone, while kShown and kNewRank fetch a
    // new list. The history is asked for in all three cases.
    switch (event) {
    case kShown:
    case QVAthleticsSubject::kNewRank:
    case QVAthleticsSubject::kSameRank:
        showStanding(*arena);
        if (event != QVAthleticsSubject::kSameRank) askForOpponents(*arena);
        arena->QueryHistory();
        break;
    case QVAthleticsSubject::kOpponentsCame:
        showOpponents(*arena);
        break;
    case QVAthleticsSubject::kHistoryCame:
        // Must come before showHero(), which looks at whether this part is visible.
        SetShown(noHistory_.get(), arena->History.empty());
        showHero();
        fillList<AthleticsHistoryLine>(
            history_.get(), arena->History,
            [](AthleticsHistoryLine& line, const FightRecordEntry& fight) { line.show(fight); }, 0);
        break;
    default:
        break;
    }
}

/** From now on, the number of a row means somebody in the server's new list. */
void AthleticsLayer::askForOpponents(QVAthleticsSubject& arena) {
    CancelSelect();
    // The old banners stay hidden until kOpponentsCame. Otherwise a click on an old name could
    // challenge whoever has that row in the new list.
    if (rows_)
        for (pane::Node* row : rows_->units()) row->setVisible(false);
    arena.QueryForward();
}

void AthleticsLayer::showStanding(const QVAthleticsSubject& arena) {
    SetText(rank_, PYX::FormatTranslated("第%d名", int(arena.Rank)));
    // Both are converted before the subtraction, so a larger count of used challenges would give a
    // negative number and not a huge unsigned one.
    SetText(challenges_, int(kArenaChallenges) - int(arena.Used));
    enableUnless(buy_, arena.Used ? "" : TR("今天的次数还没用过，用掉几次再来增加。"));
    showReward(arena.Rank);
    if (reward_)
        reward_->setSecs(secondsUntil(PYX::FromWallClock(int64_t(arena.RewardTime))),
                         TimeCountCtl::kCountDown, TimeFormat_Clock);
    // This end is compared with the server time directly, while the reward's time above has to be
    // converted from wall clock time first.
    const unsigned wait = secondsUntil(int64_t(arena.CooldownEnd));
    if (cooldown_) cooldown_->setSecs(wait, TimeCountCtl::kCountDown, TimeFormat_Clock);
    SetShown(waiting_.get(), wait > 0);
    // With no waiting time but no challenge left either, both parts are hidden. With 30 seconds to
    // wait just the waiting part is shown.
    SetShown(ready_.get(), wait == 0 && arena.Used < kArenaChallenges);
    SetText(ready_, PYX::FormatTranslated("你的战力%d，点一面旗去挑战",
                                          int(arena.Owner->GetFormationFightPower())));
}

// Called by the countdown. Works out the standing again from the subject, so that the invitation
// to fight replaces the waiting part without a question to the server.
void AthleticsLayer::cooldownIsOver() {
    if (const auto arena = heroSubject<QVAthleticsSubject>()) showStanding(*arena);
}

// A rank without an award shows zeros and no item. Of several items just the first one is shown,
// and front() is reached only if there is one.
void AthleticsLayer::showReward(uint32_t rank) {
    const AthleticsAwardAttribute* award = FindArenaAward(rank);
    const auto fill = [](IconValueCtl* icon, ValueIconShow kind, int amount) {
        if (!icon) return;
        icon->initData(kind, 0);
        icon->setString(MoneyConvert(std::max(amount, 0)));
    };
    fill(money_.get(), ValueIcon_PaperMoney, award ? award->Money : 0);
    fill(prestige_.get(), ValueIcon_Prestige, award ? award->Prestige : 0);
    const bool any = award && !award->Items.empty();
    SetShown(item_.get(), any);
    if (any) ShowAwardItem(award->Items.front());
}

// An item that merely adds a value is shown as that value: 3 items that add 100 each appear as 300
// with the value's icon. The last branch may use `adds`, because without it the kind is
// ValueIcon_TextOnly.
void AthleticsLayer::ShowAwardItem(const ItemCountDroprate& award) {
    auto* item = theAtt.Find<ItemAttribute>(award.GuidItem);
    if (!item || !item_) return;
    const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(item->Effector.get());
    const ValueIconShow value =
        adds ? transItemAddClassifyToIconClassify(adds->Classify) : ValueIcon_TextOnly;
    if (value == ValueIcon_TextOnly)
        item_->initData(item, int(award.ItemCount), this);
    else
        item_->initData(value, int(award.ItemCount) * adds->Value);
}

void AthleticsLayer::showHero() {
    constexpr pane::Vec2 kFoot{118, 18};
    constexpr float kScale = 1.25f;
    // The hero stands on the part that replaces an empty history, so there is nothing to draw
    // while past fights are listed.
    if (const auto hero = leadHero(); hero && noHistory_ && noHistory_->visible())
        hero_.show(*noHistory_, DressedFigure(*hero), ActionShape::kIdle, kFoot, kScale);
}

/** The first row without an opponent ends the list. The buttons stay with the selected opponent, if
 *  he is still in the same row. */
void AthleticsLayer::showOpponents(const QVAthleticsSubject& arena) {
    AthleticsUnit* selected = selected_.get();
    // Copied before the loop, because show() overwrites the name in the banner.
    const XString player = selected ? selected->player() : XString();
    for (pane::Node* node : rows_ ? rows_->units() : std::vector<pane::Node*>()) {
        // The cast holds because initAfterCreate puts nothing but AthleticsUnit into this grid.
        auto& unit = static_cast<AthleticsUnit&>(*node);
        const auto& opponent = arena.Opponents[unit.row];
        unit.setVisible(!opponent.Name.IsEmpty());
        // The rows behind this one are not touched; askForOpponents hid them before it asked.
        if (opponent.Name.IsEmpty()) break;
        unit.show(opponent);
    }
    // SetSelect works as a switch: called with the banner that is selected already, it closes the
    // menu. That is wanted here, as the row now belongs to somebody else or is empty.
    if (selected && !(selected->visible() && selected->player() == player)) SetSelect(selected);
}

// Actions with a selected player

std::array<pane::Node*, 4> AthleticsLayer::menuButtons() const {
    return {actions_[0].get(), actions_[1].get(), actions_[2].get(), actions_[3].get()};
}

// There is a single grid here, so the second place stays null.
std::array<CommonGrid*, 2> AthleticsLayer::cardGrids() const {
    return {rows_.get(), nullptr};
}

void AthleticsLayer::CancelSelect() {
    PlayerMenuLayer::CancelSelect();
    selected_ = nullptr;
}

void AthleticsLayer::SetSelect(AthleticsUnit* unit) {
    if (!unit) return;
    // Must be found out before CancelSelect() clears the selection. A second click on the same
    // banner thus ends after the cancelling, and a click on another one moves the menu there.
    const bool again = selected_.get() == unit;
    CancelSelect();
    if (again) return;
    choosePlayer(unit->player(), *unit);
    selected_ = unit;
}

// Challenges at once or offers to pay for the waiting time first. The server gets a number and not
// a name: with six opponents, row 2 becomes number 4. For the paid way the name is handed over,
// since the rows may change before the player has answered.
void AthleticsLayer::btnChallenge(pane::Object*) {
    const auto arena = heroSubject<QVAthleticsSubject>();
    AthleticsUnit* unit = selected_.get();
    if (!arena || !unit) return;
    if (unit->player() == leadHero()->get_Name()) {
        refuse(TR("不能挑战自己"));
        return;
    }
    const int price = cooldownPrice();
    // If no challenge is left, or no waiting time, there is nothing to pay for. Who can't pay is
    // told to wait.
    if (arena->Used >= kArenaChallenges || price <= 0 || !arena->HasCoolDown())
        arena->Challenge(kArenaOpponents - unit->row);
    else
        askForCooldown(PYX::FormatTranslated("要花费%d元宝冷却并挑战吗?", price), price,
                       unit->player());
    // The banner is still selected, so this closes the menu.
    SetSelect(unit);
}

// For ingots

/** Afterwards challenges the opponent, if there is one. The ranks may change before the answer. */
void AthleticsLayer::askForCooldown(const XString& question, int price, const XString& opponent) {
    const auto arena = heroSubject<QVAthleticsSubject>();
    if (price <= 0 || !arena || !arena->MayCoolDown()) return;
    askToPay(
        this, question, unsigned(price), {"athletics/cooldown"},
        [opponent] {
            // The player may take his time to answer, so the subject is fetched again and just the
            // name is kept from before.
            const auto waiting = heroSubject<QVAthleticsSubject>();
            // The order matters: the opponent is looked up before the reset, so nothing is paid
            // for a fight with somebody who has left the list. Without a name the reset is all
            // there is to do.
            if (!waiting || (!opponent.IsEmpty() && !findOpponent(*waiting, opponent)) ||
                !waiting->ResetCoolDown() || opponent.IsEmpty())
                return;
            WhenAllIsAnswered([opponent] {
                const auto ready = heroSubject<QVAthleticsSubject>();
                // The number is looked up once more, as the list may have changed during the wait.
                // An opponent who went from row 2 to row 3 now has number 3 and not 4.
                const unsigned number = ready ? findOpponent(*ready, opponent) : 0;
                if (number) ready->Challenge(number);
            });
        },
        {.yes = TR("确 定"), .title = TR("免休整"), .picture = "ui/image/icon/matter/drum.png"});
}

void AthleticsLayer::btnCooldown(pane::Object*) {
    const int price = cooldownPrice();
    // The empty name means that no challenge follows. At price 0 askForCooldown returns without a
    // question.
    askForCooldown(PYX::FormatTranslated("要花费%d元宝冷却?", price), price, {});
}

void AthleticsLayer::btnBuyChallengeNum(pane::Object*) {
    if (const auto arena = heroSubject<QVAthleticsSubject>()) arena->AddChallengeCount();
}

// Other dialogs

void AthleticsLayer::btnHistory(pane::Object* button) {
    // The button knows nothing of the fight; the line around it does. If there is no such line,
    // nothing happens.
    if (const auto* line = dynamic_cast<AthleticsHistoryLine*>(ListCell::around(button)))
        holdPlayer(Request::OldBattle(line->battle()));
}

void AthleticsLayer::btnTopList(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->btnPaiHangBang();
}

void AthleticsLayer::btnAthleticsShop(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    PurchaseInterface* goods = AthleticsShopExchange::create();
    if (display && goods && heroSubject<QVAthleticsSubject>()) display->openShopKitbagDialog(goods);
}

} // namespace Hollowmere
