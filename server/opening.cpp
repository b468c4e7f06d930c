#include "server/opening.h"

#include "Classes/att/attribute_content.h"

namespace peers {

int32_t levelThatOpens(Hollowmere::Feature feature) {
    const size_t function = Hollowmere::functionOf(feature);
    const auto& rules = Hollowmere::theAtt.MainBtnOpenRules;
    return function < rules.size() ? int32_t(rules[function].Level) : 1;
}

bool isOpenTo(const Hero& hero, Hollowmere::Feature feature) {
    const bool open = hero.level() >= levelThatOpens(feature);
    if (!open) hero.refuse("这里还没有开放");
    return open;
}

} // namespace peers
