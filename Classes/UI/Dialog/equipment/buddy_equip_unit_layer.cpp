/*
 * Shows one fighter on a page of the equipment dialog: figure, worn goods, statistics, experience
 * and skill. BindUnit ties the page to a unit and subscribes to its worn goods and to the values
 * of its master. A change of goods refreshes the page at once, a change of values one frame later,
 * and both then pass the statistics on to the panel beside the pages. The power and the values
 * shown last are remembered, so that a rise can be animated and named; a shown power of 0 marks a
 * page that is new to its unit.
 */
#include "Classes/UI/Dialog/equipment/buddy_equip_unit_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/map/action_shape.h"
#include "Classes/rules/combat_value.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kNameFrame = 101029;
constexpr int kEmptyMark = 9; // of an icon

// Null for a unit that is not a companion. The callers then leave out the colours of quality.
const BuddyAttribute* buddyRecord(const std::shared_ptr<QVEquipableUnit>& unit) {
    const auto buddy = unit_cast<QVBuddyUnit>(unit);
    return buddy ? buddy->get_BuddyAttribute() : nullptr;
}

} // namespace

// Ties the tags and callback names of the layout file to the members and methods here. A number or
// name that is changed on one side has to be changed on the other too.
const LayoutNeeds BuddyEquipUnitLayer::kNeeds =
    NeedsOf<BuddyEquipUnitLayer>("ui/config/equip/ui_config_equip_grid_unit.xml")
        .part(991, &BuddyEquipUnitLayer::nameSize_)
        .part(992, &BuddyEquipUnitLayer::inFormation_)
        .part(993, &BuddyEquipUnitLayer::brief_)
        .part(994, &BuddyEquipUnitLayer::onlySkill_)
        .part(995, &BuddyEquipUnitLayer::howToGrow_)
        .part(996, &BuddyEquipUnitLayer::aura_)
        .part(101001, &BuddyEquipUnitLayer::name_)
        .part(101002, &BuddyEquipUnitLayer::profession_)
        .part(101003, &BuddyEquipUnitLayer::guild_)
        .part(101005, &BuddyEquipUnitLayer::figurePlace_)
        .part(101006, &BuddyEquipUnitLayer::toStatistics_)
        .part(101007, &BuddyEquipUnitLayer::toBag_)
        .part(101008, &BuddyEquipUnitLayer::toSkills_)
        .part(101009, &BuddyEquipUnitLayer::fire_)
        .part(101010, &BuddyEquipUnitLayer::skillMark_)
        .part(101011, &BuddyEquipUnitLayer::icons_)
        .part(101020, &BuddyEquipUnitLayer::experience_)
        .part(101021, &BuddyEquipUnitLayer::percent_)
        .part(101022, &BuddyEquipUnitLayer::life_)
        .part(101023, &BuddyEquipUnitLayer::attributes_)
        .part(101026, &BuddyEquipUnitLayer::skill_)
        .part(kNameFrame, &BuddyEquipUnitLayer::nameFrame_)
        .part(101030, &BuddyEquipUnitLayer::level_)
        .part(101031, &BuddyEquipUnitLayer::power_)
        .part(101032, &BuddyEquipUnitLayer::professionIcon_)
        .part(101040, &BuddyEquipUnitLayer::gains_)
        .callback("Link2Att", &BuddyEquipUnitLayer::btnLink2AttCallback)
        .callback("Link2Bag", &BuddyEquipUnitLayer::btnLink2BagCallback)
        .callback("Link2Skill", &BuddyEquipUnitLayer::btLink2SkillCallback)
        .callback("TellSkill", &BuddyEquipUnitLayer::btnTellSkillCallback)
        .callback("FireBuddy", &BuddyEquipUnitLayer::btnFireBuddyCallback);

BuddyEquipUnitLayer::BuddyEquipUnitLayer() {
    m_nNewbieGuideId = 2;
}

BuddyEquipUnitLayer::~BuddyEquipUnitLayer() {
    // The sprite of the figure hangs in figurePlace_, while figure_ is held by a reference of its
    // own, so it is detached before the page goes away.
    if (figure_) figure_->Detach();
}

bool BuddyEquipUnitLayer::initAfterCreate() {
    // Both links stay hidden until setLinkBtnState shows one of them, which happens when a unit is
    // bound.
    for (CMenuTTFLabel* link : {toStatistics_.get(), toBag_.get()}) SetShown(link, false);
    return true;
}

BuddyEquipUnitLayer* BuddyEquipUnitLayer::addTo(CommonPageScroll& pages, unsigned place,
                                                pane::Node* popupParent) {
    auto* page = makeFromLayout<BuddyEquipUnitLayer>(nullptr);
    // When the layout cannot be made, the pages are left as they were and the caller gets null.
    if (!page) return nullptr;
    pages.addPage(page, place, int(place), false);
    page->setItemDescParent(popupParent);
    return page;
}

// Unit of the page

void BuddyEquipUnitLayer::BindUnit(const std::shared_ptr<QVEquipableUnit>& unit) {
    // Binding the same unit again changes nothing. The subscriptions stay, and so does the power
    // that the next rise is measured against.
    if (unit == unit_) return;
    unit_ = unit;
    // This has to be reset before updateEquipUnits below, which leads to showPower. Otherwise the
    // difference between two fighters would be celebrated as a rise.
    shownPower_ = 0;
    // The old subscriptions go before the test for null, so a page without a unit no longer hears
    // of its former one.
    worn_.reset();
    values_.reset();
    if (!unit) return;
    // A unit without a master has no hero whose values could be followed. Its worn goods are
    // watched all the same.
    if (const auto hero = unit->get_Master())
        values_ =
            hero->SingleValueChanged.subscribe({this, &BuddyEquipUnitLayer::OnSingleValueChanged});
    if (const auto worn = unit->get_Wallet(Wallet_Worn))
        worn_ = worn->WalletChanged.subscribe({this, &BuddyEquipUnitLayer::OnWalletChanged});
    showButtons();
    showNameFrame();
    updateGuildName(unit->GetGuildName());
    // A slot of -1 fills all icons and then the rest of the page.
    updateEquipUnits(-1);
}

void BuddyEquipUnitLayer::showButtons() {
    // The hero has a master and leads: he gets the skills but cannot be dismissed. A companion
    // with a master gets the buttons for dismissal and growth instead. For a unit without a master
    // the skills are shown as well, but the buttons below are disabled.
    const bool commanded = unit_->get_Master() != nullptr;
    const bool leads = unit_->get_Classify() == Unit_Hero || unit_->get_Classify() == Unit_Player;
    SetShown(toSkills_, leads || !commanded);
    SetShown(fire_, !leads);
    SetShown(howToGrow_.get(), !leads && commanded);
    setLinkBtnState(commanded);
    for (CMenuTTFLabel* button : {toStatistics_.get(), toBag_.get(), toSkills_.get(), fire_.get()})
        if (button) button->setEnabled(commanded);
}

/** For the hero the frame of the layout is kept. */
void BuddyEquipUnitLayer::showNameFrame() {
    if (unit_->get_Classify() == Unit_Hero || !nameFrame_ || !nameSize_) return;
    const BuddyAttribute* buddy = buddyRecord(unit_);
    // A unit without a companion record asks for the frame of quality 0. If there is no picture
    // for the quality, the frame of the layout stays.
    const XString picture =
        numberedConfigText("BuddyNameQualityFrame/Q", buddy ? int(buddy->RealQuality) : 0);
    if (picture.IsEmpty()) return;
    NodeUtil::ChangeSprite9Image(nameFrame_, nameSize_, nameSize_, {5, 5, {}, {}}, picture,
                                 nameSize_->contentSize());
    // The frame is looked up again by its tag, so that nameFrame_ points to the node that carries
    // the new picture.
    nameFrame_ = NodeUtil::getDeepChildByTag(this, kNameFrame);
}

void BuddyEquipUnitLayer::set_InFormation(bool inFormation) {
    SetShown(inFormation_, inFormation);
}

// Exactly one of the two links is shown, and one of the two texts with it: statistics and brief
// together, or bag and onlySkill.
void BuddyEquipUnitLayer::setLinkBtnState(bool bagShown) {
    SetShown(toStatistics_, bagShown);
    SetShown(toBag_, !bagShown);
    SetShown(brief_.get(), bagShown);
    SetShown(onlySkill_.get(), !bagShown);
}

void BuddyEquipUnitLayer::setItemDescParent(pane::Node* parent) {
    for (ItemIconCtl* icon : icons_)
        if (icon) icon->setDescLayerParent(parent);
}

// Contents

void BuddyEquipUnitLayer::updateDatas() {
    // The methods below use the unit and its battle attribute without asking again, so this test
    // has to come first.
    if (!unit_ || !unit_->get_BattleAttribute()) return;
    showName();
    // Experience comes before statistics on purpose: showExperience reads shownPower_ to see
    // whether the page is new, and showStatistics sets it.
    showExperience();
    showStatistics();
    showFigure();
    showAura();
    showSkillsOpen();
}

void BuddyEquipUnitLayer::showSkillsOpen() {
    const auto hero = unit_->get_Master();
    // Without a master, the marks on the skills are left as they are.
    if (!hero) return;
    const auto& home = hero->get_Home();
    showReady(toSkills_.get(), home && home->GetHomeFuncData(HomeFunc_Skills));
    const auto skills = hero->QuerySubject<QVSkillSubject>("Skill");
    // The mark belongs to the page of the hero himself, so companions never show it.
    SetShown(skillMark_.get(), unit_ == hero && skills && skills->CanImprove());
}

void BuddyEquipUnitLayer::showName() {
    const BattleAttribute& record = *unit_->get_BattleAttribute();
    SetText(name_, unit_->get_Name());
    SetText(profession_, ProfessionName(record.Profession));
    SetText(level_, PYX::FormatTranslated("%d级", record.Level));
    if (const BuddyAttribute* buddy = buddyRecord(unit_))
        for (CTTFLabel* label : {name_.get(), profession_.get(), level_.get()})
            if (label) label->setColor(QualityColor(int(buddy->RealQuality)));
    pane::Texture* icon = pane::TextureStore::shared().load(
        numberedConfigText("fightscene/ProfessionIcon", record.Profession));
    // When the icon cannot be loaded, the previous one stays.
    if (professionIcon_ && icon) professionIcon_->setTexture(icon);
    markWeaponSlot(record.Profession);
}

/** While it is empty, the slot shows what the profession fights with. */
void BuddyEquipUnitLayer::markWeaponSlot(int profession) {
    static constexpr const char* kWeapons[] = {"blade", "daggers", "musket", "fan"};
    // The first icon stands for slot 1, which holds the weapon.
    auto* mark = icons_.front() ? NodeUtil::getChildByTag<pane::Sprite>(*icons_.front(), kEmptyMark)
                                : nullptr;
    // Professions count from 1 and the table from 0: profession 1 gets the blade and 4 the fan.
    // For any other number the mark of the layout stays.
    if (!mark || profession < 1 || profession > int(std::size(kWeapons))) return;
    XString path;
    path.Format("ui/image/icon/item/%s1.png", kWeapons[profession - 1]);
    if (pane::Texture* weapon = pane::TextureStore::shared().load(path)) mark->setTexture(weapon);
}

void BuddyEquipUnitLayer::showExperience() {
    if (!experience_) return;
    SetShown(experience_->parent(), unit_->get_Master() != nullptr); // with its track
    if (!unit_->get_Master()) return;
    const HeroLevelTable* level = RowOrLast(theAtt.HeroLevels, unit_->get_Level());
    // With 150 of 600 points this is 25, written as 25.00%. A level that needs no points, or has
    // no row, gives 0 instead of a division by zero.
    const float percentage =
        level && level->Exp > 0 ? float(unit_->get_Exp()) / float(level->Exp) * 100 : 0;
    XString text;
    text.Format("%.2f%%", percentage);
    // From 100 on, the text for the highest level replaces the number.
    SetText(percent_, percentage < 100 ? text.c_str() : TR("满级"));
    if (shownPower_) // else the page is new
        experience_->growTo(percentage);
    else
        experience_->setPercentage(percentage);
}

void BuddyEquipUnitLayer::showStatistics() {
    const BattleAttribute& record = *unit_->get_BattleAttribute();
    SetText(life_, record.BD.Get(BattleData_MaxLife).total());
    for (int i = 0; i < int(attributes_.size()); ++i)
        SetText(attributes_[size_t(i)], record.BD.Get(BattleData_Strenth + i).total());
    showPower(CombatValue_SelfValue(record.Profession == Profession_GhostFlame, record.BD));
    const auto* skill = theAtt.Find<SkillAttribute>(record.SkillId);
    SetText(skill_, skill && !skill->Name.IsEmpty() ? skill->Name.c_str() : TR("无"));
}

/** Names the values that have risen. Most of them stand on no label of the page. */
void BuddyEquipUnitLayer::tellGains(const BattleData& now) {
    constexpr float kLanding = 0.2f, kSeen = 1.6f, kLeaves = 0.4f, kFrom = 1.5f;
    constexpr int kMost = 2; // there is room for
    int told = 0;
    XString text;
    // The kinds are tried in their order and not by size. If life rises by 120, strength by 5 and
    // a later value by 50, life and strength are told and the 50 is left out.
    for (int kind = BattleData_MaxLife; kind < BattleData_End && told < kMost; ++kind) {
        const int gain = now.Get(kind).total() - shownValues_.Get(kind).total();
        // Values that have fallen or stayed the same are passed over and take up no room.
        if (gain <= 0) continue;
        XString one;
        one.Format("%s%s +%d", told++ ? " " : "", StatisticName(kind), gain);
        text += one;
    }
    if (!gains_ || !told) return;
    // An earlier message may still be running. Its fading and hiding would otherwise take the new
    // text away too soon.
    gains_->stopAllMotions();
    gains_->setText(text);
    // The last message ended faded out, so the opacity has to be restored before the text can be
    // seen again.
    gains_->setOpacity(255);
    gains_->setScale(kFrom);
    gains_->run(pane::Sequence::create({pane::show(), pane::scaleTo(kLanding, 1, 1),
                                        pane::delay(kSeen), pane::fadeOut(kLeaves), pane::hide()}));
}

/** A rise is only told on a page that is seen: the dialog above it has told it already. */
void BuddyEquipUnitLayer::showPower(int power) {
    const CMainGameLayer* screen = mainScreen();
    const bool grows = shownPower_ > 0 && power > shownPower_ && screen && isShownIn(*screen, this);
    // tellGains compares with shownValues_, so it has to run before the next line overwrites them.
    if (grows) tellGains(unit_->get_BattleAttribute()->BD);
    // The values are noted even when nothing is told. A rise that happened out of sight is
    // therefore not told later.
    shownValues_ = unit_->get_BattleAttribute()->BD;
    if (grows) playFlash(figurePlace_, 2);
    // From 1000 to 1200 on a visible page the number counts up from 1000. After a fall, on a new
    // page or out of sight it starts at its final value.
    if (power != shownPower_) growNumber(power_, grows ? shownPower_ : power, power);
    shownPower_ = power;
}

void BuddyEquipUnitLayer::showFigure() {
    constexpr float kFoot = 40, kScale = 1.55f; // the name of the guild is above the head
    const XString file = FigureOfAnyone(*unit_);
    if (!figurePlace_) return;
    // The figure is built again only when its file has changed, since this runs on every update of
    // the page.
    if (!figure_ || figure_->get_SpriteFile() != file) {
        if (figure_) figure_->Detach();
        figure_ = REF<ActionShape>(new ActionShape);
        figure_->set_SpriteFile(file, true);
        if (!figure_->get_Sprite()) return;
        figurePlace_->addChild(figure_->get_Sprite());
        figure_->SetAnchor(0.5f, 0);
        figure_->set_Location({figurePlace_->contentSize().width / 2, kFoot});
        figure_->SetShadow();
        figure_->set_Scale(kScale);
    }
    // The action is set only when another one is running, so that an update does not start the
    // movement over.
    if (figure_->get_ActName() != ActionShape::kNear)
        figure_->set_ActName(ActionShape::kNear, true, true);
}

/** Companions wear no other clothes in their pictures, so a light tells what they have. */
void BuddyEquipUnitLayer::showAura() {
    constexpr int kWeapon = 1, kClothes = 2, kFirstWithColour = 2;
    int quality = 0;
    // The better of weapon and clothes decides. Clothes of quality 3 and a weapon of quality 1
    // give 3, shown in colour 2, while quality 1 alone gives no light.
    for (const int slot : {kWeapon, kClothes})
        if (const auto goods = unit_->get_Goods(Wallet_Worn, slot))
            quality = std::max(quality, int(goods->Attribute->Quality));
    SetShown(aura_.get(), quality >= kFirstWithColour);
    if (aura_) aura_->setColor(QualityColor(quality - 1)); // the first quality of goods is 1
}

void BuddyEquipUnitLayer::updateEquipUnits(int slot) {
    const auto worn = unit_ ? unit_->get_Wallet(Wallet_Worn) : nullptr;
    // A unit without a wallet for worn goods stops here, so updateDatas is not reached from this
    // method either.
    if (!worn || slot == 0) return; // slot 0 is never used
    // Slot i belongs to icon i - 1. The loop ends with the icons or with the slots of the wallet,
    // whichever runs out first.
    for (int i = 1; i <= int(icons_.size()) && i < worn->get_SlotCount(); ++i)
        if (ItemIconCtl* icon = icons_[size_t(i - 1)]; icon && (slot < 0 || slot == i))
            icon->setItem((*worn)[size_t(i)]);
    // Goods change the statistics, the light and possibly the figure, so the whole page follows
    // even when a single slot has changed.
    updateDatas();
}

// The name must not be null, because its first character is read below. An empty name hides the
// label, which would otherwise show a pair of empty brackets.
void BuddyEquipUnitLayer::updateGuildName(const char* name) {
    XString text;
    text.Format("「%s」", name);
    SetText(guild_, text);
    SetShown(guild_, *name);
}

// Events

void BuddyEquipUnitLayer::OnWalletChanged(QVWallet*, WalletEvent event, int slot,
                                          ValueChangedEvent) {
    if (event != Wallet_SlotChanged) return;
    // The page is brought up to date first and the panel is told afterwards. Other events of the
    // wallet do not touch the page.
    updateEquipUnits(slot);
    notifyStatistics();
}

void BuddyEquipUnitLayer::OnSingleValueChanged(SingleValueClassify kind, int, int,
                                               ValueChangedEvent) {
    if (kind == SingleValue_Experience || kind == SingleValue_HeroLevel ||
        kind == SingleValue_FormationPower)
        scheduleOnce(&BuddyEquipUnitLayer::showStronger, 0);
}

/** The statistics are updated at the end of the frame, so this is called one frame later. */
void BuddyEquipUnitLayer::showStronger(float) {
    updateDatas();
    notifyStatistics();
}

/** The panel beside the pages is for the page that the player sees. */
void BuddyEquipUnitLayer::notifyStatistics() {
    const auto hero = unit_ ? unit_->get_Master() : nullptr;
    CMainGameLayer* display = mainScreen();
    // Every page gets the events of the hero, so each compares its rank with the chosen one.
    // Without this test the last page to be updated would fill the panel.
    if (hero && display && hero->curEquipUnitIndex == unsigned(unit_->RankId))
        display->notifyRoleAttDialog(unit_->get_BattleAttribute());
}

// Buttons

void BuddyEquipUnitLayer::btnLink2AttCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openRoleAttDialog();
}

void BuddyEquipUnitLayer::btnLink2BagCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openEquipKitbagDialog();
}

void BuddyEquipUnitLayer::btLink2SkillCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openSkillDialog();
}

void BuddyEquipUnitLayer::btnTellSkillCallback(pane::Object*) {
    const BattleAttribute* record = unit_ ? unit_->get_BattleAttribute() : nullptr;
    const auto* skill = record ? theAtt.Find<SkillAttribute>(record->SkillId) : nullptr;
    // Nothing happens without a unit, a battle attribute or a known skill.
    if (skill) tell(skill->Desc.Translate(), skill->Name.c_str());
}

void BuddyEquipUnitLayer::btnFireBuddyCallback(pane::Object*) {
    const auto hero = unit_ ? unit_->get_Master() : nullptr;
    // A unit without a master, or with a rank of 0, cannot be dismissed here. For the others the
    // hero asks the question.
    if (hero && unit_->RankId > 0) hero->Buddy_AskToFire(unsigned(unit_->RankId));
}

} // namespace Hollowmere
