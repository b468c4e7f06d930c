#include "tools/tables/telling.h"

#include "Classes/att/battle_data.h"
#include "Classes/att/classify.h"
#include "Classes/att/skill_effectors.h"

#include <algorithm>

using namespace Hollowmere;

const std::string* FieldOf(const Entry& entry, std::string_view name) {
    const auto found = std::find_if(entry.fields.begin(), entry.fields.end(),
                                    [name](const auto& field) { return field.first == name; });
    return found == entry.fields.end() ? nullptr : &found->second;
}

void TellWages(Entry& mission) {
    const std::string* money = FieldOf(mission, "AwardMoney");
    if (!money) return;
    std::string wages = *money + "纸钱";
    if (const std::string* experience = FieldOf(mission, "AwardExp"))
        wages += "、" + *experience + "经验";
    if (const std::string* items = FieldOf(mission, "AwardItems")) {
        std::string before = "\n外加";
        for (const std::string& item : Split(*items, ';')) { // such as "2*@list.name"
            const std::string count = item.substr(0, item.find('*'));
            wages += before + item.substr(item.find_last_of("@.") + 1);
            if (count != "1") wages += "×" + count;
            before = "、";
        }
    }
    for (auto& [name, text] : mission.fields)
        if (name == "AcceptDesc") text += "\n【酬劳】" + wages;
}

namespace {

/** The part with the effect of that class, or null. */
const Entry* EffectOf(const Entry& part, uint64_t effect) {
    const std::string* id = FieldOf(part, "ClassID");
    if (id && std::stoull(*id, nullptr, 16) == effect) return &part;
    for (const Entry& inner : part.parts)
        if (const Entry* found = EffectOf(inner, effect)) return found;
    return nullptr;
}

/** Such as "30%"; nothing for 0. */
std::string Percent(const Entry* effect, std::string_view field) {
    const std::string* permillage = effect ? FieldOf(*effect, field) : nullptr;
    const int percent = permillage ? std::stoi(*permillage) / 10 : 0;
    return percent ? std::to_string(percent) + "%" : "";
}

/** Such as "；30%几率对方速度-20%，2回合" or "；对方命中-200，2回合". */
std::string StateText(const Entry& state) {
    const std::string odds = Percent(&state, "Permillage");
    if (odds.empty()) return "";
    const auto changes = Split(*FieldOf(state, "Value"), ';'); // an amount, and a part per mille
    const int amount = std::stoi(changes.at(0)), percent = std::stoi(changes.at(1)) / 10;
    const int change = percent ? percent : amount;
    return "；" + (odds == "100%" ? "" : odds + "几率让") + (change < 0 ? "对方" : "") +
           BattleDataTitle(std::stoi(*FieldOf(state, "Classify")), false) +
           (change > 0 ? "+" : "") + std::to_string(change) + (percent ? "%，" : "，") +
           *FieldOf(state, "Duration") + "回合";
}

/** What a blow is a part of: the target's life, or an attribute of its user. Skills for everybody
 *  leave the attribute open. */
std::string MeasureOf(const Entry& skill) {
    const Entry* blow = EffectOf(skill, SkillEffector_Damage::kClassID);
    if (blow && *FieldOf(*blow, "Thump") == "1") return "是生命的";
    const int professions = std::stoi(*FieldOf(skill, "RequireProf"));
    if (professions == 1 << Profession_GhostFlame) return "是法攻的";
    return professions & 1 << Profession_GhostFlame ? "" : "是物攻的";
}

} // namespace

void TellEffects(Entry& skill) {
    constexpr const char* kReach[] = {"一人",     "一条线", "全体",     "并排的",
                                      "命最薄的", "后排",   "中间一路", "命最硬的"};
    const std::string reach = kReach[std::stoi(*FieldOf(skill, "FireTarget")) - 1];
    const auto percent = [&skill](uint64_t effect, std::string_view field) {
        return Percent(EffectOf(skill, effect), field);
    };
    const std::string damage = percent(SkillEffector_Damage::kClassID, "Mul");
    std::string effects = damage.empty() ? "治" + reach + "，回复攻击的" +
                                               percent(SkillEffector_Cure::kClassID, "Mul")
                                         : "打" + reach + "，伤害" + MeasureOf(skill) + damage;
    const std::string again = percent(SkillEffector_DoubleDamage::kClassID, "Permillage");
    const std::string drained = percent(SkillEffector_Vampire::kClassID, "DMul");
    if (!again.empty()) effects += "，" + again + "几率再打一下";
    if (!drained.empty()) effects += "，吸血" + drained;
    if (const Entry* anger = EffectOf(skill, SkillEffector_AddAnger::kClassID))
        if (const std::string& gained = *FieldOf(*anger, "Add"); gained != "0")
            effects += "，每打中一个怒气+" + gained;
    if (const Entry* state = EffectOf(skill, SkillEffector_Buffer::kClassID))
        effects += StateText(*state);
    for (auto& [name, text] : skill.fields)
        if (name == "Desc") text += "\n" + effects;
}
