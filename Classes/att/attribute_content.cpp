/*
 * Loads the shared game data and answers lookups in it. ConfigLoaderThread fills the tables first
 * and then the lists, while initGlobalDatabase may also be called elsewhere, because a mutex and a
 * flag let one load succeed only once. Reload clears that flag and goes through the same function
 * again.
 */
#include "Classes/att/attribute_content.h"

#include "Classes/att/role_attributes.h"

namespace Hollowmere {

AttributeContent& theAtt = *new AttributeContent;

int AttributeContent::QueryInterface(uint64_t id, void** out) {
    return Answer(this, kInterfaceId, id, out);
}

AttributeContent* AttributeContent::initGlobalDatabase() {
    // Held during the whole load: a second caller waits, then finds the flag set and returns with
    // complete tables.
    const std::lock_guard lock(loadingGlobal_);
    if (!globalLoaded_ && LoadSettings()) {
        LoadTables();
        LoadPrices();
        globalLoaded_ = true;
    }
    return this;
}

void AttributeContent::Reload(bool lists, bool global, bool) {
    if (lists) ForgetLists(); // lists first, because tables look up records by name
    if (global) {
        {
            // The inner block releases the mutex before initGlobalDatabase locks it again; a
            // std::mutex can't be locked twice by one thread.
            const std::lock_guard lock(loadingGlobal_);
            globalLoaded_ = false;
        }
        initGlobalDatabase();
    }
}

namespace {

/** The forge steps of equipment: by slot, then by step. */
template <class Steps>
auto StepOf(const Steps& steps, EquipSlotClassify slot, uint32_t step) {
    const auto found = steps.find(slot);
    // Neither an unknown slot nor a step past the end falls back to another row: with ten rows,
    // step 9 finds the last and step 10 gives null. The pointer leads into the table itself and
    // must not be kept across a reload.
    return found != steps.end() && step < found->second.size() ? &found->second[step] : nullptr;
}

} // namespace

const ItemForgeAttribute* AttributeContent::GetItemForgeData(EquipSlotClassify slot,
                                                             uint32_t step) const {
    return StepOf(ItemForgeData, slot, step);
}

const MagicEquipForgeAttribute* AttributeContent::GetMagicEquipForgeData(EquipSlotClassify slot,
                                                                         uint32_t step) const {
    return StepOf(MagicEquipForgeData, slot, step);
}

FormationIntensifyAttribute* AttributeContent::FindFormation(uint32_t id) {
    return Find<FormationIntensifyAttribute>(id);
}

HeroAttribute* AttributeContent::FindHero(int profession, int sex) {
    // A linear search; the first match in list order wins.
    for (const auto& hero : List<HeroAttribute>().Records())
        if (hero->Profession == profession && hero->Sex == sex) return hero.get();
    return nullptr;
}

void ConfigLoaderThread() {
    theAtt.initGlobalDatabase();
    theAtt.LoadAllAttribute();
}

} // namespace Hollowmere
