#pragma once

#include "Classes/att/item_attribute.h"
#include "server/hero.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace peers {

/** The things that a hero gets, and their price, which is negative:
 *
 *      Award().add(item, 3).add(Money_Ingots, -50)
 *
 *  The feature Awards gives all of it or nothing. */
struct Award {
    std::map<int, int32_t> amounts; // money, experience and other values, by number
    std::vector<std::pair<uint32_t, int32_t>> items; // by the IDs of their records

    Award& add(Hollowmere::MoneyClassify kind, int32_t change) { return addAmount(kind, change); }
    Award& add(HeroValue kind, int32_t change) { return addAmount(kind, change); }
    Award& add(HomeValue kind, int32_t change) { return addAmount(kind, change); }
    /** An unknown item makes the whole award impossible. */
    Award& add(const Hollowmere::ItemAttribute* item, int32_t count = 1);
    /** Adds a list in the form of the tables. */
    Award& add(const std::vector<std::pair<_GUID, int32_t>>& list);
    Award& add(const Award& more);

    bool empty() const { return amounts.empty() && items.empty(); }
    /** "纸钱×500 灯花糕×3" */
    std::string describe() const;
    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);

private:
    Award& addAmount(int kind, int32_t change);
    void addItem(uint32_t id, int32_t count);
};

} // namespace peers
