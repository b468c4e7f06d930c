/*
 * Shows the unworn souls as pages of icons and lets one soul devour others. `raise` puts the
 * chosen soul into `soul_` and its place into `request_` and `raised_`; clicks on icons then add
 * or remove slots in `request_.eatenSlots`, from which the preview of experience and level is
 * computed. `btnEat` sends the request, and both the answer and a timeout end in `showWhatIsLeft`,
 * which looks the soul up again. `initBag` has to run first, since it creates the icons and the
 * subscriptions.
 */
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_bag.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/connections.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/ghost_souls_rules.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "framework/translation.h"

#include <algorithm>
#include <tuple>

namespace Hollowmere {

namespace {

/** Sorts by quality, the best first, then by the statistic that they raise. */
std::vector<std::shared_ptr<QVGoods>> sorted(const QVWallet& bag) {
    std::vector<std::shared_ptr<QVGoods>> souls;
    for (size_t slot = 0; slot < size_t(bag.get_SlotCount()); ++slot)
        if (const auto soul = bag[slot]) souls.push_back(soul);
    const auto key = [](const std::shared_ptr<QVGoods>& soul) {
        // Negating gives descending order, and the signed 64-bit casts keep the negation from
        // wrapping if a field is unsigned.
        return std::tuple(-int64_t(soul->Attribute->Quality), -int64_t(soul->GhostSoulAttType));
    };
    // A stable sort leaves souls with equal keys in slot order, so icons do not swap places
    // between two refreshes.
    std::ranges::stable_sort(souls, {}, key);
    return souls;
}

} // namespace

const LayoutNeeds GhostSoulBag::kNeeds =
    NeedsOf<GhostSoulBag>("ui/config/equip/ui_config_ghostsoul_bag.xml")
        .part(103, &GhostSoulBag::bag_)
        .part(120, &GhostSoulBag::panel_)
        .part(16001, &GhostSoulBag::soul_)
        .part(16002, &GhostSoulBag::experience_)
        .part(16003, &GhostSoulBag::gain_)
        .part(16004, &GhostSoulBag::level_)
        .part(16005, &GhostSoulBag::statistic_)
        .part(16006, &GhostSoulBag::reaches_)
        .part(16007, &GhostSoulBag::eat_)
        .callback("btnAllSel", &GhostSoulBag::btnAllSel)
        .callback("btnEat", &GhostSoulBag::btnEat)
        .callback("btnCancelEat", &GhostSoulBag::btnEatCancel);

/** The callbacks of the icons, which are not in the layout. */
MenuCallback GhostSoulBag::getMenuSelectorFunc(const char* name) {
    static const LayoutNeeds kOfIcons =
        NeedsOf<GhostSoulBag>("").callback("itemGhostSoulBeEat", &GhostSoulBag::btnBag_SelSoul);
    // Names that are not known here fall through to the base class.
    if (MenuCallback own = kOfIcons.callback(name)) return own;
    return CommonLayer::getMenuSelectorFunc(name);
}

void GhostSoulBag::initBag(pane::Node* popupParent) {
    const auto hero = leadHero();
    const auto bag = hero ? hero->get_Wallet(Wallet_GhostSouls) : nullptr;
    if (!bag || !bag_) return;
    souls_ = bag;
    ofSouls_ = bag->WalletChanged.subscribe({this, &GhostSoulBag::OnWalletChanged});
    if (const auto subject = heroSubject<QVGhostSoulSubject>())
        ofSubject_ = subject->GhostSoulChanged.subscribe({this, &GhostSoulBag::OnGhostSoulChanged});
    // There is one icon for each slot of the wallet, so even a full bag can be shown. The icons
    // are still empty here; `btnEatCancel` below fills them through `updateGoods`.
    for (unsigned i = 0; i < unsigned(bag->get_SlotCount()); ++i) {
        auto* icon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
            "soul_cell", bag_.get());
        if (!icon) break;
        icon->setDescLayerParent(popupParent);
        bag_->addUnit(icon, i, false, false);
    }
    bag_->placePages(true, false, 0);
    btnEatCancel(nullptr);
}

void GhostSoulBag::updateGoods() {
    const auto bag = souls_.lock();
    if (!bag || !bag_) return;
    const auto souls = sorted(*bag);
    // An icon's index is a rank in the sorted list and not a wallet slot, which is why marks are
    // kept by `PacketSlot`. Icons beyond the last soul are emptied.
    for (unsigned i = 0; i < bag_->getUnitCounts(); ++i)
        if (auto* icon = dynamic_cast<ItemIconCtl*>(bag_->getUnit(i)))
            showSoul(*icon, i < souls.size() ? souls[i] : nullptr);
}

void GhostSoulBag::showSoul(ItemIconCtl& icon, const std::shared_ptr<QVGoods>& soul) const {
    const auto raised = soul_ ? soul_->goods() : nullptr;
    icon.setIconClassify(raised ? ItemIcon_SoulFood : ItemIcon_SoulBag);
    // The raised soul is shown in the panel, so its own cell in the bag stays empty and it cannot
    // be marked as its own food.
    icon.setItem(soul == raised ? nullptr : soul);
    if (!raised || !soul || soul == raised) return icon.setItemSoulState(Soul_None);
    const auto& food = request_.eatenSlots;
    const bool eaten = std::ranges::find(food, soul->PacketSlot) != food.end();
    // Barred wins over a mark. The marks are read from `request_`, so they survive a redraw that
    // moves souls to other icons.
    icon.setItemSoulState(!MayDevour(*raised->Attribute, *soul->Attribute) ? Soul_Barred
                          : eaten                                          ? Soul_Chosen
                                                                           : Soul_NotChosen);
}

// The soul to be raised

void GhostSoulBag::raise(const std::shared_ptr<QVGoods>& soul) {
    if (soul->GhostSoulLv >= kHighestGhostSoul) {
        refuse(TR("魂魄已经是最高等级"));
        return;
    }
    const auto hero = leadHero();
    if (!hero || !soul_) return;
    const bool worn = soul->PacketWallet == Wallet_Worn;
    // The two records name a bag soul differently: `raised_` uses unit 0, through which
    // `raisedSoul` looks it up, while the request carries `kInBag`.
    raised_ = {worn ? int(hero->curEquipUnitIndex) : 0, soul->PacketWallet, soul->PacketSlot};
    request_.unit = worn ? hero->curEquipUnitIndex : request_.kInBag;
    request_.slot = soul->PacketSlot;
    request_.eatenSlots.clear();
    // The soul must be in `soul_` before the refreshes below, because they read it from there.
    soul_->setItem(soul);
    SetShown(panel_.get(), true);
    RaisingChanged(true);
    refreshLvUpSoulInfo();
    updateGoods();
}

// Besides being the cancel button, this is the common way back to plain browsing: it drops the
// marks, stops waiting for an answer and empties `soul_`. The last step redraws the icons, which
// lose their marks because no soul is being raised any more.
void GhostSoulBag::btnEatCancel(pane::Object*) {
    request_.eatenSlots.clear();
    answerCame(*this);
    SetShown(panel_.get(), false);
    if (soul_) soul_->setItem(nullptr);
    RaisingChanged(false);
    updateGoods();
}

std::shared_ptr<QVGoods> GhostSoulBag::raisedSoul() const {
    const auto unit = leadHero() ? leadHero()->get_EquipableUnit(unsigned(raised_.unit)) : nullptr;
    return unit ? unit->get_Goods(raised_.wallet, raised_.slot) : nullptr;
}

void GhostSoulBag::refreshLvUpSoulInfo() {
    const auto soul = soul_ ? soul_->goods() : nullptr;
    if (!soul) return;
    // `raise` refuses such souls, so this is reached when a meal has brought the soul to the top;
    // the panel then closes.
    if (soul->GhostSoulLv >= kHighestGhostSoul) {
        btnEatCancel(nullptr);
        inform(TR("魂魄升到最高等级了"));
        return;
    }
    if (experience_) {
        const uint32_t next = SoulStep(*soul->Attribute, soul->GhostSoulLv);
        experience_->setText((std::to_string(soul->GhostExp) + "/" + std::to_string(next)).c_str());
    }
    if (statistic_) {
        const int kind = FirstStatistic(soul->GhostSoulBD);
        // `OnGhostSoulChanged` compares this value with the one after the meal to show the gain.
        shownValue_ = soul->GhostSoulBD.Get(kind).value;
        statistic_->setText(kind ? StatisticText(kind, soul->GhostSoulBD.Get(kind)) : XString());
    }
    refreshAddExpAndAfterLvShow();
}

std::vector<std::shared_ptr<QVGoods>> GhostSoulBag::food() const {
    std::vector<std::shared_ptr<QVGoods>> marked;
    if (const auto bag = souls_.lock())
        for (const uint32_t slot : request_.eatenSlots)
            if (const auto soul = (*bag)[slot]) marked.push_back(soul);
    return marked;
}

uint32_t GhostSoulBag::gain() const {
    // The sum is built in 64 bits and capped. In 32 bits, 3,000,000,000 + 2,000,000,000 would wrap
    // to 705,032,704 and the preview would show too little.
    uint64_t sum = 0;
    for (const auto& soul : food()) sum += SoulNourishment(*soul->Attribute, soul->GhostExp);
    return uint32_t(std::min<uint64_t>(sum, UINT32_MAX));
}

uint32_t GhostSoulBag::levelAfterMeal(const QVGoods& soul) const {
    // This is only a forecast: it starts from the present level and experience, and adds the gain
    // of the marked souls without touching the soul.
    return FeedSoul(*soul.Attribute, {soul.GhostSoulLv, soul.GhostExp}, gain()).level;
}

void GhostSoulBag::refreshAddExpAndAfterLvShow() {
    const auto soul = soul_ ? soul_->goods() : nullptr;
    if (!soul) return;
    SetText(gain_.get(), int64_t(gain()));
    SetText(level_.get(), levelAfterMeal(*soul));
    const bool eats = !request_.eatenSlots.empty();
    SetShown(reaches_.get(), levelAfterMeal(*soul) > soul->GhostSoulLv);
    showReady(eat_.get(), eats);
}

// The souls to be devoured

void GhostSoulBag::btnBag_SelSoul(pane::Object* sender) {
    // The icon's state is expected to have changed before this call, so it tells what the player
    // wants now: `Soul_NotChosen` means that a mark was just removed.
    auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto food = icon ? icon->goods() : nullptr;
    if (!food) return;
    auto& eaten = request_.eatenSlots;
    if (icon->soulState() == Soul_Barred) {
        refuse(TR("低品质魂魄无法吞噬高品质魂魄"));
        return;
    }
    if (icon->soulState() == Soul_NotChosen) {
        std::erase(eaten, food->PacketSlot);
    } else if (eaten.size() < request_.kMostEaten) {
        eaten.push_back(food->PacketSlot);
    } else {
        // The icon already shows the mark, so it is taken back to agree with the request.
        // `btnAllSel` also relies on this to notice that the request is full.
        icon->setItemSoulState(Soul_NotChosen);
        refuse(TR("一次吃不下更多魂魄了"));
        return;
    }
    refreshAddExpAndAfterLvShow();
}

/** Marks the souls of the page that nobody misses, as long as they raise the level. */
void GhostSoulBag::btnAllSel(pane::Object*) {
    const auto raised = soul_ ? soul_->goods() : nullptr;
    if (!bag_ || !raised) return;
    const unsigned page = bag_->getUnitCountsPerGridPage();
    // With 20 units on a page and page 2 chosen, the loop covers units 40 to 59.
    const unsigned first = bag_->getChoosedPageIndex() * page;
    for (unsigned i = first; i < first + page; ++i) {
        auto* icon = dynamic_cast<ItemIconCtl*>(bag_->getUnit(i));
        if (!icon || !icon->goods() || icon->soulState() != Soul_NotChosen ||
            IsPreciousSoul(*icon->goods()->Attribute, icon->goods()->GhostSoulLv))
            continue;
        // The check comes before marking, so the soul that lifts the forecast to the highest level
        // is still added and the next one is not.
        if (levelAfterMeal(*raised) >= kHighestGhostSoul) break;
        icon->setItemSoulState(Soul_Chosen);
        btnBag_SelSoul(icon);
        if (icon->soulState() != Soul_Chosen) break; // no further soul can be added
    }
}

void GhostSoulBag::btnEat(pane::Object*) {
    if (request_.eatenSlots.empty()) {
        refuse(TR("请选择要吞噬的魂魄"));
        return;
    }
    // The first precious soul found is named in the question, and `eat` is passed on as the
    // callback, so the request goes out only from there. Without precious souls it is sent at
    // once.
    for (const auto& soul : food())
        if (IsPreciousSoul(*soul->Attribute, soul->GhostSoulLv)) {
            ask(this,
                PYX::FormatTranslated("里面有%u级的「%s」，也吞掉？", soul->GhostSoulLv,
                                      soul->Attribute->Name.c_str()),
                {this, &GhostSoulBag::eat},
                {.title = TR("吞噬"), .picture = soul->Attribute->IconPath, .discards = true});
            return;
        }
    eat();
}

void GhostSoulBag::eat() {
    constexpr float kPatience = 5;
    // Waiting starts only when the request was accepted and the connection is up; otherwise the
    // marks stay and the player can press again.
    if (Request::RaiseGhostSoul(request_) && GameConnections::shared()->get_Connected())
        awaitAnswerOrRefusal(*this, {this, &GhostSoulBag::stopWaiting}, kPatience);
}

/** The answer was lost: shows the present state and allows the next action. */
void GhostSoulBag::stopWaiting() {
    answerCame(*this);
    showWhatIsLeft();
}

// Changes

void GhostSoulBag::OnWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent) {
    // Dropping the subscription means that later events of this wallet no longer reach the dialog.
    if (event == Wallet_Cleared) return ofSouls_.reset();
    // While the soul is being raised, the bag changes step by step; it is shown at the end.
    if (event == Wallet_SlotChanged && !awaitsAnswer(*this)) updateGoods();
}

void GhostSoulBag::onWornChanged() {
    if (soul_ && soul_->goods() && !raisedSoul()) btnEatCancel(nullptr);
}

void GhostSoulBag::OnGhostSoulChanged(QVGhostSoulSubject*, int event) {
    if (event != QVGhostSoulSubject::kEaten) return;
    // Both values must be read first: `answerCame` ends the waiting state and `showWhatIsLeft`
    // overwrites `shownValue_`. A statistic that goes from 120 to 150 plays a gain of 30, and an
    // unchanged one only a flash. If the soul reached the highest level, `soul_` is empty by then
    // and nothing is played.
    const bool wasEating = awaitsAnswer(*this);
    const int before = shownValue_;
    answerCame(*this);
    showWhatIsLeft();
    if (!wasEating || !soul_ || !soul_->goods()) return;
    if (shownValue_ > before)
        playGain(soul_.get(), shownValue_ - before);
    else
        playEffect(soul_.get(), kFlashEffect);
}

void GhostSoulBag::showWhatIsLeft() {
    request_.eatenSlots.clear();
    // A hidden panel means that nothing is being raised, so `raised_` may be outdated and is not
    // looked up.
    const auto soul = panel_ && panel_->visible() ? raisedSoul() : nullptr;
    if (!soul) return btnEatCancel(nullptr);
    soul_->setItem(soul);
    refreshLvUpSoulInfo();
    updateGoods();
}

} // namespace Hollowmere
