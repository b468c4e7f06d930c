#include "Classes/UI/Dialog/fights/fight_result_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/fight_request.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kAdviceButton = 6002;

void write(pane::Node* node, const char* text) {
    if (auto* label = dynamic_cast<CTTFLabel*>(node)) label->setText(text);
}

} // namespace

const LayoutNeeds FightResultLayer::kNeeds =
    NeedsOf<FightResultLayer>("ui/config/ui_config_fight_result.xml")
        .part(kAdviceButton, &FightResultLayer::adviceButton_)
        .part(6003, &FightResultLayer::title_)
        .part(6050, &FightResultLayer::first_)
        .part(6060, &FightResultLayer::second_)
        .part(6070, &FightResultLayer::third_)
        .part(6080, &FightResultLayer::fourth_)
        .part(6601, &FightResultLayer::money_)
        .part(6603, &FightResultLayer::value_)
        .part(6604, &FightResultLayer::items_)
        .part(6605, &FightResultLayer::victory_)
        .part(6607, &FightResultLayer::defeat_)
        .callback("btnCallback", &FightResultLayer::btnCallback);

bool FightResultLayer::initAfterCreate() {
    if (!items_) return false;
    for (unsigned cell = 0; cell < kMostItems; ++cell) {
        auto* icon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
            "common_item_icon", nullptr);
        if (!icon) return false;
        icon->setIconClassify(ItemIcon_Display);
        icon->setDescLayerParent(this);
        items_->addUnit(icon, cell, int(cell), false);
    }
    items_->placeUnits(false);
    return true;
}

void FightResultLayer::setResult(const NetPacket_BattleAward& award, bool chest) {
    SetShown(money_, false);
    SetShown(value_, false);
    if (award.money == -1)
        lose();
    else
        win(award, chest);
}

// Who fought

/** The hero comes first. */
FightResultLayer::Units FightResultLayer::fighters() {
    const auto hero = leadHero();
    if (!hero) return {};
    Units units{hero};
    const auto formation =
        hero->get_Formation() ? hero->get_Formation()->get_BattleFormation() : nullptr;
    if (!formation) return units;
    for (const auto& place : formation->Units)
        if (const auto unit = place.lock(); unit && unit != hero) units.push_back(unit);
    return units;
}

void FightResultLayer::showUnits(int experience) {
    const Units units = fighters();
    const Row* rows[kRows] = {&first_, &second_, &third_, &fourth_};
    for (size_t row = 0; row < kRows; ++row) {
        const bool used = row < units.size() && units[row]->get_BattleAttribute();
        SetShown((*rows[row])[kRow], used);
        if (!used) continue;
        const Row& parts = *rows[row];
        const BattleAttribute& record = *units[row]->get_BattleAttribute();
        XString level, gained;
        level.Format("Lv%d", record.Level);
        gained.Format("%s%d", TR("经验+"), experience);
        write(parts[kName], units[row]->get_Name());
        write(parts[kLevel], level);
        write(parts[kExperience], gained);
        SetShown(parts[kLevelUp], int64_t(units[row]->get_Exp()) < experience);
        portraits_[row].loadInto(dynamic_cast<pane::Sprite*>(parts[kHead].get()), record.HeadIcon,
                                 "FightResultLayer: no head icon");
    }
}

// What came of it

void FightResultLayer::lose() {
    SetText(title_, TR("失败"));
    advice_ = FightFailedPrompt::create();
    if (adviceButton_) adviceButton_->setString(advice_.text());
    SetShown(adviceButton_, true);
    showUnits(0);
    SetShown(items_, false);
    ShowAnimate(false, false);
}

void FightResultLayer::win(const NetPacket_BattleAward& award, bool chest) {
    SetText(title_, chest ? TR("宝箱奖励") : TR("胜利"));
    advice_ = {};
    SetShown(adviceButton_, false);
    showUnits(award.experience);
    setRewards(award);
    ShowAnimate(true, chest);
}

void FightResultLayer::setRewards(const NetPacket_BattleAward& award) {
    if (money_ && award.money > 0) {
        money_->initData(ValueIcon_PaperMoney, award.money);
        money_->setString(std::to_string(award.money).c_str()); // to the last note
        money_->setVisible(true);
    }
    if (value_ && award.secondReward != 0) {
        value_->initData(ValueIcon_GhostCrystals, award.secondReward);
        const auto hero = leadHero();
        const int bonus =
            hero && hero->get_Home() ? hero->get_Home()->GetHomeFuncData(HomeFunc_BluePoint) : 0;
        XString text;
        text.Format("%d", award.secondReward);
        if (bonus) text.Format("%d +%d%%", award.secondReward, bonus);
        value_->setString(text);
        value_->setVisible(true);
    }
    SetShown(items_, true);
    for (size_t cell = 0; cell < kMostItems; ++cell) {
        auto* icon = static_cast<ItemIconCtl*>(items_->getUnit(unsigned(cell)));
        const bool used = cell < award.items.size();
        icon->setItemAtt(used ? theAtt.Find<ItemAttribute>(award.items[cell].itemId) : nullptr,
                         used ? unsigned(award.items[cell].count) : 0);
    }
}

void FightResultLayer::ShowAnimate(bool win, bool chest) {
    SetShown(victory_, win && !chest);
    SetShown(defeat_, !win && !chest);
}

// The way out

void FightResultLayer::btnCallback(pane::Object* sender) {
    const pane::Own<FightResultLayer> held = this;
    const auto* button = dynamic_cast<pane::Node*>(sender);
    leave(); // first: it closes what lies above
    if (button && button->tag() == kAdviceButton) advice_.DoPrompt();
    playStory();
}

/** The one that the fight was to end with. */
void FightResultLayer::playStory() {
    CMainGameLayer* display = mainScreen();
    const _GUID story = FightRequest::TakeStory();
    if (!display || !story) return;
    TipInfoLayer::closeTip();
    display->PlayMissionAnimate(story);
}

void FightResultLayer::leave() {
    if (!FightScene::around(this)) return GameDialogs::shared()->popTopmostUI(this);
    setVisible(false);
    ExitFightScene(this);
}

void FightResultLayer::ExitFightScene(pane::Node* node) {
    if (FightScene* fight = FightScene::around(node)) fight->Leave();
}

} // namespace Hollowmere
