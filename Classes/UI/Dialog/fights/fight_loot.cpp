/*
 * Turns an award into a centred row of trays and lets them jump into view. The six item icons are
 * made once and refilled by show(), which also rebuilds trays_ in the order money, crystals,
 * items. width() and throwOut() work from that list, so show() has to run before them. trays_
 * holds plain pointers and owns nothing.
 */
#include "Classes/UI/Dialog/fights/fight_loot.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_corner.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/home_subject.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

constexpr unsigned kMostItems = 6;
constexpr float kTray = 104; // width of a place

const LayoutNeeds FightLoot::kNeeds = NeedsOf<FightLoot>("ui/config/ui_config_fight_loot.xml")
                                          .part(1, &FightLoot::money_)
                                          .part(2, &FightLoot::crystals_)
                                          .part(3, &FightLoot::items_);

bool FightLoot::initAfterCreate() {
    // show() uses these parts without a check, so creation fails if one is missing.
    if (!money_ || !crystals_ || !items_) return false;
    for (unsigned cell = 0; cell < kMostItems; ++cell) {
        auto* icon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
            "common_item_icon", nullptr);
        if (!icon) return false;
        icon->setIconClassify(ItemIcon_Display);
        items_->addUnit(icon, cell, int(cell), false);
    }
    items_->placeUnits(false);
    return true;
}

void FightLoot::show(const NetPacket_BattleAward& award, pane::Node* dialog) {
    trays_.clear();
    showAmounts(award);
    // All six cells are visited, also those beyond the award, so that an icon filled by an earlier
    // award is hidden again. Items after the sixth are not shown, and an id without an
    // ItemAttribute takes no tray.
    for (size_t cell = 0; cell < kMostItems; ++cell) {
        auto* icon = static_cast<ItemIconCtl*>(items_->getUnit(unsigned(cell)));
        const bool used = cell < award.items.size();
        auto* item = used ? theAtt.Find<ItemAttribute>(award.items[cell].itemId) : nullptr;
        icon->setDescLayerParent(dialog);
        icon->setItemAtt(item, used ? unsigned(AmountWon(item, award.items[cell].count)) : 0);
        icon->setVisible(item != nullptr);
        if (item) trays_.push_back(icon);
    }
    setVisible(!trays_.empty());
}

void FightLoot::showAmounts(const NetPacket_BattleAward& award) {
    money_->setVisible(award.money > 0);
    if (award.money > 0) {
        money_->initData(ValueIcon_PaperMoney, award.money);
        money_->setString(std::to_string(award.money).c_str()); // the exact amount
        trays_.push_back(money_);
    }
    crystals_->setVisible(award.secondReward != 0);
    if (award.secondReward != 0) {
        crystals_->initData(ValueIcon_GhostCrystals, award.secondReward);
        const auto home = heroSubject<QVHomeSubject>();
        const int bonus = home ? home->GetHomeFuncData(HomeFunc_BluePoint) : 0;
        XString text;
        text.Format("%d", award.secondReward);
        // A reward of 50 with a bonus of 10 reads "50 +10%"; without a home or a bonus it stays
        // "50".
        if (bonus) text.Format("%d +%d%%", award.secondReward, bonus);
        crystals_->setString(text);
        trays_.push_back(crystals_);
    }
}

float FightLoot::width() const {
    return float(trays_.size()) * kTray;
}

void FightLoot::throwOut(float delay) {
    constexpr float kFlight = 0.35f, kNextTray = 0.1f, kHeight = 24, kFrom = 0.2f;
    // Three trays are 312 wide, so in a layer 600 wide the row starts at 144.
    float left = (contentSize().width - width()) / 2;
    for (pane::Node* tray : trays_) {
        const pane::Size size = tray->contentSize();
        const pane::Vec2 corner{left + (kTray - size.width) / 2, 0};
        tray->stopAllMotions();
        tray->setScale(1);
        placeCorner(*tray, corner);
        // Read at full scale, before the tray shrinks, because the jump must end where the
        // full-sized tray stands.
        const pane::Vec2 goal = tray->position();
        // It grows around its middle.
        tray->setScale(kFrom);
        // At scale 0.2 the corner moves in by 0.4 of the size: a part 100 wide starts 20 wide,
        // with 40 free on both sides.
        placeCorner(*tray, corner + pane::Vec2{size.width, size.height} * ((1 - kFrom) / 2));
        tray->setVisible(false);
        tray->run(pane::Sequence::create(
            {pane::delay(delay), pane::show(),
             pane::Together::create(
                 {pane::jumpTo(kFlight, goal, kHeight, 1),
                  pane::Ease::create(pane::scaleTo(kFlight, 1, 1), pane::ease::rateOut, 2)})}));
        left += kTray;
        // A flight lasts longer than this step, so up to four trays are in the air together.
        delay += kNextTray;
    }
}

} // namespace Hollowmere
