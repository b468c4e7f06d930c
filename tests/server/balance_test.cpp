#include "Classes/att/attribute_content.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/formations.h"
#include "server/features/wallets.h"
#include "server/feature.h"
#include "tests/support/data_files.h"
#include <gtest/gtest.h>
#include <iostream>
using namespace Hollowmere;
using namespace peers;
TEST(Balance, Table) {
    const DataFiles tables{"package/assets"};
    theAtt.Reload(true, true, true);
    World world;
    int n = 0;
    struct S { const char* what; const char* scene; int level; std::vector<const char*> wears; int forged; std::vector<const char*> buddies; int buddyLevel; };
    for (const S& s : std::vector<S>{
      {"new", "weidu.scene", 2, {}, 0, {}, 1},
      {"hat", "weidu.scene", 4, {"竹斗笠"}, 1, {}, 1},
      {"fox unprepared", "yinghuopo.scene", 6, {"竹斗笠"}, 1, {}, 1},
      {"fox adeng", "yinghuopo.scene", 6, {"竹斗笠", "竹腰带"}, 1, {"阿灯"}, 2},
      {"fox adeng forged", "yinghuopo.scene", 6, {"竹斗笠", "竹腰带"}, 5, {"阿灯"}, 2},
      {"fox 2 ", "yinghuopo.scene", 6, {"竹斗笠", "竹腰带"}, 5, {"阿灯", "石敢当"}, 2},
      {"market 2", "jiudengshi.scene", 8, {"竹斗笠", "竹腰带", "竹夜履"}, 8, {"阿灯", "石敢当"}, 4},
      {"market 2 full", "jiudengshi.scene", 9, {"竹斗笠", "竹腰带", "竹夜履", "竹指环"}, 9, {"阿灯", "石敢当"}, 6},
    }) for (int profession : {1, 2, 3}) {
                Hero& hero = *world.addHero("h" + std::to_string(n++));
                hero.profession = uint8_t(profession);
                hero.sex = 1;
                for (auto& [name, feature] : world.features()) feature->born(hero);
                hero.setLevel(s.level);
                auto& formation = const_cast<Formations::Formation&>(*world.get<Formations>().current(hero));
                size_t slot = 0;
                for (auto* b : s.buddies) world.get<Companions>().hire(hero, *record<BuddyAttribute>(b));
                for (auto& c : world.get<Companions>().hired(hero)) { formation.slots[slot++] = c.buddyId; c.level = s.buddyLevel; }
                Wallet& worn = *world.get<Wallets>().find(hero, 0, Wallet_Worn);
                for (auto* w : s.wears) { auto* item = record<ItemAttribute>(w); worn.slots[item->Slot] = Goods(*item); }
                for (auto& g : worn.slots) if (g) { auto d = g.details(); if (g.item()->Slot == 1 || s.forged == 1 || s.forged > 5) d.Forge = s.forged; g.setDetails(d); }
                std::cout << world.get<Fights>().teamOf(hero).fighters.back().statistics.Get(BattleData_PhysicDamage).value << " " << s.what << " p" << profession << " ";
                    for (uint32_t id = 1; id <= 4; ++id) {
                        int won = 0;
                        const Team ours = world.get<Fights>().teamOf(hero);
                        const Team theirs = Fights::opponentsAt(s.scene, id | 0x80000000);
                        for (uint32_t seed = 0; seed < 40; ++seed) won += fight("", ours, theirs, seed).won;
                        std::cout << won * 100 / 40 << " ";
                    }
                std::cout << std::endl;
            }
}
