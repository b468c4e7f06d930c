/*
 * Manages the formations that the hero has learned and which of them is used in battle. Each
 * formation stores its slots twice: Slots holds the records that are saved, Units the live units
 * found for them, and a change has to keep both in step through put, link or a double swap.
 * Loading fills only Slots; FinishSerializeXml then repairs them, links the units and chooses the
 * battle formation. Listeners learn of changes through FormationChanged, whose two numbers depend
 * on the event.
 */
#include "Classes/subject/formations_subject.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

std::shared_ptr<QVEquipableUnit> QVFormationUnit::UnitIn(size_t slot) const {
    const auto unit = slot < kSlots ? Units[slot].lock() : nullptr;
    // Rank 0 is the hero, who needs no further test. A buddy counts only while its master still
    // employs it, so a slot can look free here although Slots and Units still name somebody.
    if (!unit || unit->RankId == 0) return unit;
    const auto hero = unit->get_Master();
    return hero && hero->IsBuddyEmployed(unit->GetBuddyIdentify()) ? unit : nullptr;
}

bool QVFormationUnit::HasRoom(size_t slots) const {
    for (size_t slot = 0; slot < slots; ++slot)
        if (IsAllowed(slot) && !UnitIn(slot)) return true;
    return false;
}

namespace {

constexpr size_t kSlots = QVFormationUnit::kSlots;

bool isHero(const std::weak_ptr<QVEquipableUnit>& place) {
    const auto unit = place.lock();
    return unit && unit->RankId == 0;
}

_GUID recordOf(const QVEquipableUnit& unit) {
    return unit.RankId == 0 ? QVFormationUnit::kHero : unit.GetBuddyIdentify();
}

// An empty piece means the hero, "1" a free slot, and other text is a buddy's GUID. With the hero
// in slot 2 and nobody else, the text is "1;1;;1;1;1;1;1;1;1;". Slots without a piece keep kNobody
// from the constructor, and surplus pieces are ignored.
void readSlots(QVFormationUnit& formation, const XString& text) {
    std::vector<XString> pieces;
    pyx_singlebyte::_SplitString(pieces, text, ';', false);
    for (size_t i = 0; i < std::min(pieces.size(), kSlots); ++i)
        formation.Slots[i] = pieces[i].IsEmpty() ? QVFormationUnit::kHero
                             : pieces[i] == "1"  ? QVFormationUnit::kNobody
                                                 : _String2Guid(pieces[i]);
}

XString writeSlots(const QVFormationUnit& formation) {
    XString text;
    for (const _GUID& slot : formation.Slots) {
        if (slot == QVFormationUnit::kNobody)
            text += "1";
        else if (slot != QVFormationUnit::kHero)
            text += _Guid2StringA(slot);
        text += ";";
    }
    return text;
}

} // namespace

bool QVFormationSubject::Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) {
    QVSubject::Initialize(owner, dirtyBit, parent);
    if (const HeroAttribute* hero = owner ? owner->get_HeroAttribute() : nullptr)
        for (const _GUID& record : hero->Formats) learn(record);
    // Has to follow the loop, since it picks from the formations just learned.
    takeFirstAsBattle();
    return true;
}

// Keeps an existing choice. battleRecord_ is set as well, because that is what gets saved.
void QVFormationSubject::takeFirstAsBattle() {
    if (battle_ || learned_.empty()) return;
    battle_ = learned_[0];
    battleRecord_ = battle_->Attribute->Guid;
}

int QVFormationSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields(node, load)("Cur", battleRecord_);
    if (!load) {
        for (const Formation& formation : learned_) {
            XmlNode& child = *node.AddNode("unit");
            XmlFields(child, load)("Prototype", formation->Attribute->Guid);
            child.set_Text(writeSlots(*formation));
        }
        return 1;
    }
    // The old length decides which formations are announced as learned: with 1 before and 3 after
    // loading, the events name places 1 and 2. A list that didn't grow announces none.
    const size_t before = learned_.size();
    learned_.clear();
    battle_ = nullptr;
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "unit");) {
        _GUID guid;
        XmlFields(*child, load)("Prototype", guid);
        auto* record = theAtt.Find<FormationIntensifyAttribute>(guid);
        // A formation that is no longer in the tables is dropped, so each entry of learned_ has an
        // Attribute, on which the other methods rely.
        if (!record) continue;
        const auto formation = std::make_shared<QVFormationUnit>();
        formation->Attribute = REF<FormationIntensifyAttribute>::share(record);
        readSlots(*formation, child->get_Text());
        learned_.push_back(formation);
    }
    for (size_t place = before; place < learned_.size(); ++place)
        FormationChanged(Formation_Learned, int(place), 0);
    // While the hero is loading, this is done at the end, when its buddies exist.
    if (Owner && !Owner->get_Loading()) FinishSerializeXml();
    return 1;
}

void QVFormationSubject::FinishSerializeXml() {
    // CheckFormation links only what it had to change, so every slot is linked here anyway. If no
    // formation matches battleRecord_, battle_ stays empty and the first one is taken below.
    for (const Formation& formation : learned_) {
        if (formation->Attribute->Guid == battleRecord_) battle_ = formation;
        CheckFormation(*formation);
        for (size_t slot = 0; slot < kSlots; ++slot) link(*formation, slot);
    }
    takeFirstAsBattle();
    // Loops over a copy, so a listener that changes learned_ can't invalidate the iteration. The
    // events start only when all formations are linked and the battle formation is known.
    for (const Formation& formation : std::vector(learned_))
        for (size_t slot = 0; slot < kSlots; ++slot)
            FormationChanged(Formation_Joined, int(formation->Attribute->ID), int(slot));
}

void QVFormationSubject::link(QVFormationUnit& formation, size_t slot) const {
    const _GUID& guid = formation.Slots[slot];
    // The pointer is cleared first: if no unit is found, Units is empty while Slots keeps the
    // record.
    formation.Units[slot].reset();
    if (Owner && guid != QVFormationUnit::kNobody)
        formation.Units[slot] = Owner->get_EquipableUnit(guid);
}

void QVFormationSubject::CheckFormation(QVFormationUnit& formation) const {
    if (!Owner || !formation.Attribute) return;
    auto& slots = formation.Slots;
    bool changed = false;
    for (auto slot = slots.begin(); slot != slots.end(); ++slot) {
        if (*slot == QVFormationUnit::kNobody) continue;
        // Searches only the slots before this one, so the first occurrence stays and later ones
        // are freed. For A, B, A the third slot finds A at the first and becomes kNobody.
        const bool isTwice = std::find(slots.begin(), slot, *slot) != slot;
        if (formation.IsAllowed(size_t(slot - slots.begin())) && !isTwice) continue;
        *slot = QVFormationUnit::kNobody;
        changed = true;
    }
    // A missing hero takes the first allowed slot, even from a buddy that stands there. If the
    // layout allows no slot, the hero isn't placed.
    if (std::ranges::find(slots, QVFormationUnit::kHero) == slots.end()) {
        size_t first = 0;
        while (first < kSlots && !formation.IsAllowed(first)) ++first;
        if (first < kSlots) slots[first] = QVFormationUnit::kHero;
        changed = true;
    }
    for (size_t slot = 0; changed && slot < kSlots; ++slot) link(formation, slot);
}

// Queries

QVFormationSubject::Formation QVFormationSubject::QueryUnit(uint32_t id) const {
    const auto found =
        std::ranges::find(learned_, id, [](const Formation& each) { return each->Attribute->ID; });
    return found == learned_.end() ? nullptr : *found;
}

XString QVFormationSubject::GetFormationName(int place) const {
    // A negative place turns into a huge size_t and so fails the same comparison as one past the
    // end.
    return size_t(place) < learned_.size() ? learned_[size_t(place)]->Attribute->Name : XString();
}

bool QVFormationSubject::InBattleFormation(const _GUID& buddy) const {
    // kNobody is excluded because free slots contain it and would match. The search goes by
    // record, so a dismissed buddy that keeps its slot is still found.
    return battle_ && buddy != QVFormationUnit::kNobody &&
           std::ranges::find(battle_->Slots, buddy) != battle_->Slots.end();
}

bool QVFormationSubject::Test_AddUnit(const _GUID& record) const {
    return theAtt.Find<FormationIntensifyAttribute>(record);
}

// Changes

bool QVFormationSubject::learn(const _GUID& guid) {
    auto* record = theAtt.Find<FormationIntensifyAttribute>(guid);
    if (!record || QueryUnit(record->ID)) return false;
    const auto formation = std::make_shared<QVFormationUnit>();
    formation->Attribute = REF<FormationIntensifyAttribute>::share(record);
    // Counts down from the last slot, so the hero starts in the highest allowed one: with slots 1,
    // 4 and 7 allowed, in 7. CheckFormation, in contrast, uses the lowest.
    for (size_t slot = kSlots; slot-- > 0;) {
        if (!formation->IsAllowed(slot)) continue;
        formation->Slots[slot] = QVFormationUnit::kHero;
        break;
    }
    learned_.push_back(formation);
    for (size_t slot = 0; slot < kSlots; ++slot) link(*formation, slot);
    FormationChanged(Formation_Learned, int(learned_.size()) - 1, 0);
    return true;
}

bool QVFormationSubject::AddUnit(const _GUID& record) {
    if (!learn(record)) return false;
    // Makes the very first formation the battle formation. learn has sent its event before this,
    // so its listeners still see no battle formation then.
    takeFirstAsBattle();
    return true;
}

QVFormationSubject::Formation QVFormationSubject::SetBattleUnit(uint32_t id) {
    const Formation formation = QueryUnit(id);
    if (!formation) return {};
    battle_ = formation;
    battleRecord_ = formation->Attribute->Guid;
    const auto place = std::ranges::find(learned_, formation) - learned_.begin();
    FormationChanged(Formation_Chosen, int(id), int(place));
    return formation;
}

void QVFormationSubject::put(QVFormationUnit& formation, size_t slot,
                             const std::shared_ptr<QVEquipableUnit>& unit) {
    formation.Slots[slot] = unit ? recordOf(*unit) : QVFormationUnit::kNobody;
    formation.Units[slot] = unit;
}

void QVFormationSubject::JoinSlot(const Formation& formation, size_t slot, unsigned rankId) {
    if (!formation || slot >= kSlots || !Owner) return;
    const int id = int(formation->Attribute->ID);
    const auto unit = Owner->get_EquipableUnit(rankId);
    // A null unit must not be searched for, since the empty places also yield null and the first
    // of them would match.
    const auto before = unit ? std::ranges::find(formation->Units, unit,
                                                 [](const auto& place) { return place.lock(); })
                             : formation->Units.end();
    // A unit that is already in the formation swaps with the content of the slot, even with the
    // hero. With the hero in 2 and a buddy in 5, sending the buddy to 2 puts the hero in 5, and
    // both slots are announced. A newcomer instead replaces whoever is there, except the hero.
    if (before != formation->Units.end()) {
        const auto old = size_t(before - formation->Units.begin());
        std::swap(formation->Slots[slot], formation->Slots[old]);
        std::swap(formation->Units[slot], formation->Units[old]);
        FormationChanged(Formation_Joined, id, int(slot));
        FormationChanged(Formation_Joined, id, int(old));
    } else if (!isHero(formation->Units[slot])) {
        put(*formation, slot, unit);
        FormationChanged(Formation_Joined, id, int(slot));
    }
}

bool QVFormationSubject::LeaveSlot(const Formation& formation, size_t slot) {
    // A slot that is already free passes this test, so it also sends Formation_Left and returns
    // true.
    if (!formation || slot >= kSlots || isHero(formation->Units[slot])) return false;
    put(*formation, slot, nullptr);
    FormationChanged(Formation_Left, int(formation->Attribute->ID), int(slot));
    return true;
}

void QVFormationSubject::AutoJoinBattleSlot(unsigned rankId) {
    for (size_t slot = 0; battle_ && slot < kSlots; ++slot)
        if (battle_->IsAllowed(slot) && !battle_->UnitIn(slot))
            return JoinSlot(battle_, slot, rankId);
}

} // namespace Hollowmere
