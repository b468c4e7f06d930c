/*
 * Shows the secrets of the chosen kind in one list and the learned secrets of all kinds in
 * another. While the layer is visible it listens to the hero: changed skill points redraw the
 * offers and the marks on the tabs, and a changed skill redraws both lists. Taps pass their wish
 * to the skills subject and leave the display alone, which follows when SkillChanged arrives. The
 * list of learned skills also serves as memory: it still holds the old skill at that moment, and
 * so a replacement is noticed.
 */
#include "Classes/UI/Dialog/skills/skill_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/skills/skill_cells.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Tag of the first tab. The tag of a tab is this number plus its kind, so 15012 belongs to kind 2.
constexpr int kFirstTab = 15010;

/** How many levels the ghost fire needs until it unlocks the secret. */
int levelsUntil(const QVSkillSubject& skills, uint8_t secret) {
    // Counts the inactive secrets in the order of SecretsOfFire, up to and including the wanted
    // one, with one level for each. If the wanted secret is the third and the first is active, the
    // result is 2.
    int levels = 0;
    for (const uint8_t next : SecretsOfFire()) {
        levels += !skills.IsActive(next);
        if (next == secret) break;
    }
    return levels;
}

} // namespace

// The numbers are tags and the quoted names are callbacks of the layout file, so both have to be
// changed together with it.
const LayoutNeeds CHomeSkillLayer::kNeeds =
    NeedsOf<CHomeSkillLayer>("ui/config/home/ui_config_home_skill.xml")
        .part(15002, &CHomeSkillLayer::points_)
        .part(15005, &CHomeSkillLayer::learned_)
        .part(15006, &CHomeSkillLayer::skills_)
        .callback("TabClassify", &CHomeSkillLayer::btnTabClassifyCallback)
        .callback("btnLearn", &CHomeSkillLayer::btnLearnCallback)
        .callback("btnForget", &CHomeSkillLayer::btnForgetCallback);

// Subscribes when the layer appears and unsubscribes when it is hidden, so a hidden layer isn't
// redrawn. Without a hero nothing is subscribed, and the next try comes when the layer appears
// again.
void CHomeSkillLayer::setVisible(bool shown) {
    // Has to be read before the base class changes the visibility. A second call with true then
    // doesn't subscribe again.
    const bool appears = shown && !visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    if (!shown) {
        ofValues_.reset();
        ofSkills_.reset();
    }
    const auto hero = leadHero();
    if (!appears || !hero) return;
    ofValues_ = hero->SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int value, int, ValueChangedEvent) {
            if (kind != SingleValue_SkillPoints) return;
            showPoints(value);
            // The marks on the tabs and the affordable prices both depend on the points.
            updateSkillList();
        });
    if (const auto skills = heroSubject<QVSkillSubject>())
        ofSkills_ = skills->SkillChanged.subscribe([this](int, uint8_t learned) {
            // The order matters. tellReplaced reads the old cells, so it has to run before
            // updateLearned refills them, and celebrate looks for its cell in the list that
            // updateSkillList has just filled.
            updateSkillList();
            tellReplaced(learned);
            updateLearned();
            celebrate(learned);
        });
    showPoints(hero->get_SingleValue(SingleValue_SkillPoints));
    updateSkillList();
    updateLearned();
}

void CHomeSkillLayer::showPoints(int points) {
    if (!points_) return;
    points_->initData(ValueIcon_SkillPoints, 0);
    points_->setString(std::to_string(points).c_str());
}

void CHomeSkillLayer::btnTabClassifyCallback(pane::Object* tab) {
    const int kind = static_cast<pane::Node*>(tab)->tag() - kFirstTab;
    // Keeps kind_ a valid index, because updateSkillList uses it on the array of learned skills.
    if (kind < 0 || kind >= QVSkillSubject::kSlots) return;
    kind_ = kind;
    updateSkillList();
}

/** On the kinds for which the points are enough. */
void CHomeSkillLayer::showMarks(const QVSkillSubject& skills) {
    constexpr int kMark = 10;
    for (int kind = 0; kind < QVSkillSubject::kSlots; ++kind)
        if (pane::Node* tab = NodeUtil::getDeepChildByTag(this, kFirstTab + kind))
            SetShown(tab->childByTag(kMark), skills.CanImprove(kind));
}

void CHomeSkillLayer::updateSkillList() {
    constexpr size_t kMost = 8;
    const auto skills = heroSubject<QVSkillSubject>();
    // The marks of all tabs are renewed, though the list shows a single kind: the points are
    // shared by the kinds.
    if (skills) showMarks(*skills);
    const int points = leadHero() ? leadHero()->get_SingleValue(SingleValue_SkillPoints) : 0;
    std::vector<uint8_t> ofKind;
    // A skill is identified by its row in the table. The first eight rows of the kind are listed
    // and later ones are left out. Without the skills subject the list stays empty, so the lambda
    // below, which uses the subject unchecked, has no cell to run for.
    for (size_t row = 0; skills && row < theAtt.SkillUpLevs.size(); ++row)
        if (theAtt.SkillUpLevs[row].ShowClassify == kind_ && ofKind.size() < kMost)
            ofKind.push_back(uint8_t(row));
    fillList<SkillListCtl>(skills_.get(), ofKind, [&](SkillListCtl& cell, uint8_t skill) {
        cell.setData(skill, theAtt.SkillUpLevs[skill]);
        const uint8_t learned = skills->get_Learned()[size_t(kind_)];
        // The learned skill is tested first, because it may be active too and would then be
        // offered again.
        cell.setState(learned == skill          ? SkillListCtl::Learned
                      : skills->IsActive(skill) ? SkillListCtl::Open
                                                : SkillListCtl::Locked,
                      learned != QVSkillSubject::kNone);
        cell.setAffordable(skills->PriceOf(theAtt.SkillUpLevs[skill]) <= points);
    });
}

/** A secret changes the hero's special blow. */
void CHomeSkillLayer::celebrate(uint8_t learned) {
    // Without a hero or without an attribute for the hero's blow, the loop below ends before its
    // first step and nothing is celebrated.
    const BattleAttribute* hero = leadHero() ? leadHero()->get_BattleAttribute() : nullptr;
    const auto* blow = hero ? theAtt.Find<SkillAttribute>(hero->SkillId) : nullptr;
    for (unsigned i = 0; blow && skills_ && i < skills_->getUnitCounts(); ++i)
        if (const auto* cell = dynamic_cast<SkillListCtl*>(skills_->getUnit(i));
            cell && cell->skill() == learned) {
            // The picture is numbered by the place in the list, counted from 1: the cell in row 0
            // gets picture 1. The secret has to be in the shown list, otherwise there is no cell
            // to take the row from.
            const SkillUpLevAttribute& secret = theAtt.SkillUpLevs[learned];
            Hollowmere::celebrate(
                {.title = secret.Name,
                 .note = PYX::FormatTranslated("绝技「%s」从此\n%s", blow->Name.c_str(),
                                               secret.Desc.c_str()),
                 .picture = numberedPicture(Picture_Secret, cell->row() + 1)});
        }
}

/** Expects that the list of learned skills is not updated yet. */
void CHomeSkillLayer::tellReplaced(uint8_t learned) {
    // A skill that isn't in the table, as when a slot is left empty, replaces nothing. Otherwise
    // the old skill is the enabled cell of the same kind. The placeholder for an empty list is
    // disabled and is passed over, since its number stands for no learned skill.
    const auto& rows = theAtt.SkillUpLevs;
    for (unsigned i = 0; learned < rows.size() && learned_ && i < learned_->getUnitCounts(); ++i) {
        const auto* cell = dynamic_cast<LearnedSkillCtl*>(learned_->getUnit(i));
        if (cell && cell->getEnable() &&
            rows[cell->skill()].ShowClassify == rows[learned].ShowClassify)
            inform(PYX::FormatTranslated("换下%s，技能点已退回", rows[cell->skill()].Name.c_str()));
    }
}

/** Kinds without a learned skill are left out. */
void CHomeSkillLayer::updateLearned() {
    const auto skills = heroSubject<QVSkillSubject>();
    std::vector<uint8_t> learned;
    if (skills)
        for (const uint8_t skill : skills->get_Learned())
            if (skill < theAtt.SkillUpLevs.size()) learned.push_back(skill);
    // An empty list gets one placeholder cell. kNone isn't a row of the table, so setData is
    // skipped for it and the cell is only disabled.
    const bool isEmpty = skills && learned.empty();
    if (isEmpty) learned.push_back(QVSkillSubject::kNone);
    fillList<LearnedSkillCtl>(learned_.get(), learned, [&](LearnedSkillCtl& cell, uint8_t skill) {
        if (!isEmpty) cell.setData(skill, theAtt.SkillUpLevs[skill]);
        cell.setEnable(!isEmpty);
        cell.setListener({this, &CHomeSkillLayer::onLearnedSkillClicked});
    });
}

void CHomeSkillLayer::btnLearnCallback(pane::Object* button) {
    const auto* cell = dynamic_cast<SkillListCtl*>(ListCell::around(button));
    const auto skills = heroSubject<QVSkillSubject>();
    if (!cell || !skills) return;
    // An open skill is learned at once. For another state the tap shows the description, with the
    // levels that the fire still needs as the title.
    if (cell->getEnable()) {
        skills->LearnSkill(cell->skill());
        return;
    }
    const auto unlocks = PYX::FormatTranslated("鬼火再升%d级", levelsUntil(*skills, cell->skill()));
    tell(this, theAtt.SkillUpLevs[cell->skill()].Desc, {}, {.yes = TR("确定"), .title = unlocks});
}

void CHomeSkillLayer::btnForgetCallback(pane::Object* button) {
    onLearnedSkillClicked(ListCell::around(button));
}

/** Forgets the skill without a question, because its points are returned. */
void CHomeSkillLayer::onLearnedSkillClicked(pane::Node* clicked) {
    // Both the button and a click on the cell itself end here. A button outside a cell gives null,
    // and the placeholder is disabled, so neither forgets anything.
    const auto* cell = dynamic_cast<LearnedSkillCtl*>(clicked);
    const auto skills = heroSubject<QVSkillSubject>();
    if (cell && cell->getEnable() && skills) skills->ForgetSkill(cell->skill());
}

} // namespace Hollowmere
