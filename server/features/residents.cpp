/*
 * Creates heroes that nobody plays and puts worn equipment on units. On start, the table is read
 * row by row: "resident" rows become heroes at once, and other rows fill the outfits by
 * profession. Dressing looks an outfit up at that moment, so its row has to stand before the
 * residents and companions that wear it. Guilds are gathered once, after the last row.
 */
#include "server/features/residents.h"

#include "Classes/att/role_attributes.h"
#include "Classes/rules/forging_rules.h"
#include "framework/data_file.h"
#include "server/features/companions.h"
#include "server/features/entering.h"
#include "server/features/formations.h"
#include "server/features/guild.h"
#include "server/features/home.h"
#include "server/features/wallets.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

Goods forge(const ItemAttribute& plain, uint32_t forged) {
    // The forged item is a table row of its own, and the count is noted in the details too.
    // Without such a row, the result is empty goods.
    const ItemAttribute* item = ItemForgedTo(plain, forged);
    if (!item) return {};
    Goods goods(*item);
    GoodsDetails details = goods.details();
    details.Forge = forged;
    // `details` is a copy, so the new count only takes effect when it is written back.
    goods.setDetails(details);
    return goods;
}

} // namespace

/** Existing residents keep their present state. */
void Residents::begin() {
    pyx_singlebyte::XmlParse table;
    if (!LoadXmlFromFile(table, "db/residents.xml", true, true)) return;
    for (const REF<XmlNode>& row : table.get_Children()) {
        if (row->get_Name() == "resident") {
            settle(*row);
            continue;
        }
        int32_t profession;
        keep(*row, 1, "Profession", profession);
        keep(*row, 1, "Goods", outfits_[profession]);
    }
    world.get<Guilds>().gather();
}

void Residents::settle(XmlNode& row) {
    std::string name;
    int32_t profession, sex, level, gold;
    uint32_t forged;
    _GUID formation;
    std::vector<_GUID> companions;
    keep(row, 1, "Name", name);
    keep(row, 1, "Profession", profession);
    keep(row, 1, "Sex", sex);
    keep(row, 1, "Level", level);
    keep(row, 1, "Forged", forged);
    keep(row, 1, "Gold", gold);
    keep(row, 1, "Formation", formation);
    keep(row, 1, "Companions", companions);
    Hero* hero = world.get<Entering>().create(name, profession, sex);
    if (!hero) return;
    hero->setLevel(level);
    hero->setValue(Value_TotalGold, gold);
    hero->setValue(Value_Prestige, level * level); // the prestige of earlier fights
    keep(row, 1, "Guild", hero->guildName);
    // The table's length limits the buildings: with 50 rows, a hero of level 80 gets buildings of
    // level 50.
    for (auto& building : world.get<Home>().of(*hero).Buildings)
        building.Level = std::min(uint32_t(level), uint32_t(theAtt.HomeUpLevCoin.size()));
    dress(*hero, 0, profession, forged);

    auto& hired = world.get<Companions>().hired(*hero);
    for (const _GUID& guid : companions) {
        const auto* buddy = theAtt.Find<BuddyAttribute>(guid);
        // Companions that are unknown or can't be hired are skipped, and the next one takes their
        // unit number.
        if (!buddy || !world.get<Companions>().hire(*hero, *buddy)) continue;
        hired.back().level = level;
        // The size after hiring is the new companion's unit: the hero is unit 0, and the first
        // companion is unit 1.
        dress(*hero, hired.size(), buddy->Profession, forged);
    }
    if (const auto* record = theAtt.Find<FormationIntensifyAttribute>(formation))
        world.get<Formations>().lineUp(*hero, *record);
}

void Residents::dress(Hero& hero, size_t unit, int32_t profession, uint32_t forged) {
    // An unknown profession gets an empty outfit here, so the unit puts on nothing.
    for (const _GUID& guid : outfits_[profession])
        if (const auto* item = theAtt.Find<ItemAttribute>(guid))
            world.get<Wallets>().put(hero, unit, Wallet_Worn, size_t(item->Slot),
                                     forge(*item, forged));
}

/** "dressed 60": gives the hero all equipment of its profession, forged 60 times. */
bool Residents::order(Hero& hero, std::istream& words) {
    uint32_t forged;
    if (!(words >> forged)) return false;
    dress(hero, 0, hero.profession, forged);
    return true;
}

std::unique_ptr<Feature> make_residents(World& world) {
    return std::make_unique<Residents>(world);
}

} // namespace peers
