#include "server/award.h"

#include "server/keep.h"
#include "server/records.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

int32_t sum(int64_t left, int64_t right) {
    return int32_t(std::clamp<int64_t>(left + right, INT32_MIN, INT32_MAX));
}

const char* nameOf(int kind) {
    static constexpr const char* kFood[] = {"水", "米", "菜", "鱼", "肉"};
    if (kind >= HomeValue_Water && kind <= HomeValue_Meat) return kFood[kind - HomeValue_Water];
    switch (kind) {
    case Money_Paper:
        return "纸钱";
    case Money_Ingots:
        return "元宝";
    case Money_GhostCrystals:
        return "鬼灵晶";
    case Value_Stamina:
        return "体力";
    case Value_Experience:
        return "经验";
    case Value_Prestige:
        return "声望";
    case Value_SkillPoints:
        return "技能点";
    case Value_SkyLamps:
        return "天灯";
    case HomeValue_SkySoul:
        return "天魂";
    case HomeValue_EarthSoul:
        return "地魂";
    case HomeValue_ForgeStones:
        return "强化石";
    case HomeValue_Phosphor:
        return "磷粉";
    case HomeValue_LifeSoul:
        return "命魂";
    default:
        return "奖励";
    }
}

} // namespace

Award& Award::addAmount(int kind, int32_t change) {
    int32_t& amount = amounts[kind];
    amount = sum(amount, change);
    if (amount == 0) amounts.erase(kind);
    return *this;
}

void Award::addItem(uint32_t id, int32_t count) {
    const auto known =
        std::find_if(items.begin(), items.end(), [id](auto& other) { return other.first == id; });
    if (known != items.end())
        known->second = sum(known->second, count);
    else if (count != 0)
        items.emplace_back(id, count);
}

Award& Award::add(const ItemAttribute* item, int32_t count) {
    addItem(item ? item->ID : 0, count);
    return *this;
}

Award& Award::add(const std::vector<std::pair<_GUID, int32_t>>& list) {
    for (const auto& [guid, count] : list) add(theAtt.Find<ItemAttribute>(guid), count);
    return *this;
}

Award& Award::add(const Award& more) {
    for (const auto& [kind, change] : more.amounts) addAmount(kind, change);
    for (const auto& [id, count] : more.items) addItem(id, count);
    return *this;
}

std::string Award::describe() const {
    std::string text;
    const auto add = [&text](const char* name, int32_t count) {
        if (!text.empty()) text += ' ';
        text += name + ("×" + std::to_string(count));
    };
    for (const auto& [kind, change] : amounts) add(nameOf(kind), change);
    for (const auto& [id, count] : items)
        if (const auto* item = theAtt.Find<ItemAttribute>(id)) add(item->Name.c_str(), count);
    return text;
}

void Award::SerializeXml(XmlNode& node, int load) {
    std::vector<int32_t> kinds, changes, counts;
    std::vector<uint32_t> ids;
    for (const auto& [kind, change] : amounts) kinds.push_back(kind), changes.push_back(change);
    for (const auto& [id, count] : items) ids.push_back(id), counts.push_back(count);
    keep(node, load, "kinds", kinds);
    keep(node, load, "amounts", changes);
    keep(node, load, "items", ids);
    keep(node, load, "counts", counts);
    if (!load) return;
    *this = {};
    for (size_t i = 0; i < std::min(kinds.size(), changes.size()); ++i)
        addAmount(kinds[i], changes[i]);
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) addItem(ids[i], counts[i]);
}

} // namespace peers
