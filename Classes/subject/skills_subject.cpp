/*
 * Keeps which upgrade row sits in each slot and turns these rows into the hero's working skill.
 * Learning and forgetting only send requests; learned_ changes when ChangeSkill is called with the
 * result. Prices are differences to the row already in the slot, and points are held in the
 * owner's single value, not here. UpdateOwnerSkillAtt rebuilds the skill from the base and
 * recomputes the points, while ChgOwnerSkillUnit changes one upgrade on a given skill and settles
 * its cost.
 */
#include "Classes/subject/skills_subject.h"

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/skill_upgrade.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

/** Null past the end of the table. */
const SkillUpLevAttribute* rowOf(uint8_t skill) {
    // kNone is 255, so an empty slot gives null as long as the table has no more than 255 rows.
    // Callers rely on that.
    return skill < theAtt.SkillUpLevs.size() ? &theAtt.SkillUpLevs[skill] : nullptr;
}

bool isSlot(int slot) {
    return slot >= 0 && slot < QVSkillSubject::kSlots;
}

} // namespace

bool QVSkillSubject::Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) {
    // The array starts with zeros, and 0 is a valid row, so the slots must be marked empty
    // explicitly.
    learned_.fill(kNone);
    points_ = 0;
    return QVSubject::Initialize(owner, dirtyBit, parent);
}

int QVSkillSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Index", learned_);
    fields("Active", active_);
    fields("ASP", points_);
    return 1;
}

bool QVSkillSubject::IsActive(uint8_t skill) const {
    // Bits are spread over two words: skill 36 is bit 4 of word 1. The range test comes first
    // because kNone may be passed.
    return skill < 64 && (active_[skill / 32] >> (skill % 32) & 1);
}

bool QVSkillSubject::Active(uint8_t skill) {
    if (skill >= 64) return false;
    active_[skill / 32] |= 1u << (skill % 32);
    return true;
}

void QVSkillSubject::SetDefaultActive() {
    active_ = {};
    for (const uint8_t skill : {0, 1, 6, 12, 13, 18, 36, 42}) Active(skill);
    points_ = 0;
}

bool QVSkillSubject::Test_LearnSkill(uint8_t skill) const {
    if (!IsActive(skill) || !Owner) return false;
    const SkillUpLevAttribute* row = rowOf(skill);
    if (!row) return refuse(PYX::FormatTranslated("没有[%d]号技能数据", int(skill)));
    // Must precede PriceOf, which uses ShowClassify as an index without checking it.
    if (!isSlot(row->ShowClassify)) return false;
    return learned_[size_t(row->ShowClassify)] != skill && Test_AddSp(-PriceOf(*row));
}

int QVSkillSubject::PriceOf(const SkillUpLevAttribute& row) const {
    const uint8_t learned = learned_[size_t(row.ShowClassify)];
    // If the slot holds a row of cost 3, a row of cost 5 is priced at 2. The result is 0 for the
    // learned row itself and negative for a cheaper one.
    return row.Cost - (learned == kNone ? 0 : RowOrLast(theAtt.SkillUpLevs, learned)->Cost);
}

bool QVSkillSubject::CanLearnFirst() const {
    return CanImprove() &&
           std::ranges::all_of(learned_, [](uint8_t skill) { return skill == kNone; });
}

bool QVSkillSubject::CanImprove() const {
    for (int kind = 0; kind < kSlots; ++kind)
        if (CanImprove(kind)) return true;
    return false;
}

bool QVSkillSubject::CanImprove(int kind) const {
    if (!Owner || !Owner->HasHomeFunction(HomeFunc_Skills)) return false;
    const int points = Owner->get_SingleValue(SingleValue_SkillPoints);
    for (size_t skill = 0; skill < theAtt.SkillUpLevs.size(); ++skill) {
        const SkillUpLevAttribute& row = theAtt.SkillUpLevs[skill];
        if (!IsActive(uint8_t(skill)) || row.ShowClassify != kind) continue;
        // Null for an empty slot, in which case a row of any Classify will do; otherwise only rows
        // of the same Classify count as its next step.
        const SkillUpLevAttribute* learned = rowOf(learned_[size_t(kind)]);
        const int price = PriceOf(row);
        // A positive price leaves out the learned row itself and those that cost no more than it.
        if (price > 0 && price <= points && (!learned || learned->Classify == row.Classify))
            return true;
    }
    return false;
}

bool QVSkillSubject::LearnSkill(uint8_t skill) {
    return Test_LearnSkill(skill) && Request::ChangeSkill(1, skill);
}

bool QVSkillSubject::ForgetSkill(uint8_t skill) {
    const SkillUpLevAttribute* row = rowOf(skill);
    return row && isSlot(row->ShowClassify) && learned_[size_t(row->ShowClassify)] != kNone &&
           Request::ChangeSkill(0, skill);
}

void QVSkillSubject::ChangeSkill(int slot, uint8_t skill) {
    if (!isSlot(slot)) return;
    learned_[size_t(slot)] = skill;
    // Called after the slot is written, so listeners that read get_Learned see the new skill.
    SkillChanged(slot, skill);
}

bool QVSkillSubject::Test_AddSp(int change) const {
    if (!Owner) return false;
    // A gain passes without looking at the points. The sum is made in 64 bits so that a large
    // negative change cannot overflow.
    return change >= 0 || int64_t(Owner->get_SingleValue(SingleValue_SkillPoints)) + change >= 0 ||
           refuse(TR("你的技能点不足") + XString(TR("，墓地的鬼火升级就有")));
}

// Uses Owner unchecked: both callers have established that there is one.
void QVSkillSubject::AddSp(int change) {
    Owner->ModifySingleValue(SingleValue_SkillPoints,
                             Owner->get_SingleValue(SingleValue_SkillPoints) + change,
                             ValueChanged_Shown);
}

// The skill of the hero

const SkillAttribute* QVSkillSubject::baseSkill() const {
    const HeroAttribute* hero = Owner ? Owner->get_HeroAttribute() : nullptr;
    return hero ? theAtt.Find<SkillAttribute>(hero->SkillId) : nullptr;
}

void QVSkillSubject::UpdateOwnerSkillAtt() {
    const SkillAttribute* base = baseSkill();
    if (!base || !base->SelfEffector.Effector || !base->TargetEffector.Effector) return;
    const auto home = Owner->get_Home();
    const int level = home ? home->Cemetery_GetData(Home_FireLevel) : 0;
    // Fire level 1 adds nothing and level 4 adds three shares. Level 0, or no home, leaves points_
    // alone.
    const int budget = points_ + (level ? kSkillPointsOfFireLevel * (level - 1) : 0);

    const REF<SkillAttribute> skill(new SkillAttribute(*base));
    // Upgrades write into the effects, so these are cloned; otherwise the base skill in the table
    // would change and each rebuild would start from raised numbers.
    skill->SelfEffector.Effector = base->SelfEffector.Effector->Clone();
    skill->TargetEffector.Effector = base->TargetEffector.Effector->Clone();
    Owner->set_UsingSkill(skill.get());

    int spent = 0;
    // Slots are paid in order. With a budget of 5 and costs 3, 3 and 2, the first is taken, the
    // second forgotten and the third still fits in the remaining 2.
    for (uint8_t& learned : learned_) {
        const SkillUpLevAttribute* row = rowOf(learned);
        const bool isPaid = row && (!home || uint32_t(row->Cost) <= uint32_t(budget - spent));
        if (isPaid && ApplyUpgrade(*skill, row->Classify, *row, base)) {
            spent += row->Cost;
            continue;
        }
        // Without a home the points are not recomputed below, so the cost of an upgrade that the
        // skill lacks is given back here.
        if (isPaid && !home) AddSp(row->Cost);
        learned = kNone;
    }
    // Written only when it differs, to avoid reporting a change that did not happen.
    if (home && budget - spent != Owner->get_SingleValue(SingleValue_SkillPoints))
        Owner->ModifySingleValue(SingleValue_SkillPoints, budget - spent, ValueChanged_Shown);
}

bool QVSkillSubject::ChgOwnerSkillUnit(SkillAttribute* skill, int classify, uint8_t index,
                                       bool apply) {
    const SkillUpLevAttribute* row = rowOf(index);
    if (!Owner || !skill || !row || !isSlot(row->ShowClassify)) return false;
    const bool isFree = learned_[size_t(row->ShowClassify)] == kNone;
    // Applying needs an empty slot and removing an occupied one. The slot itself is not updated
    // here; that is left to ChangeSkill.
    if (isFree != apply) return false;
    if (apply ? !ApplyUpgrade(*skill, classify, *row, baseSkill())
              : !RemoveUpgrade(*skill, classify, baseSkill()))
        return false;
    // Points move last, so a change that the skill rejects costs nothing.
    AddSp(apply ? -row->Cost : row->Cost);
    return true;
}

} // namespace Hollowmere
