/*
 * Holds the hero's temporary states and converts them to and from one text. ModifyState reports
 * changes to listeners, while loading fires no event.
 */
#include "Classes/subject/hero_states_subject.h"

#include "framework/xml_document.h"

#include <cstdlib>

namespace Hollowmere {

/** The text contains "until,value;" for each state. */
int QVHeroStateSubject::SerializeXml(XmlNode& node, int load) {
    if (!load) {
        XString text;
        for (const State& state : states_) {
            XString pair;
            pair.Format("%lld,%d;", static_cast<long long>(state.value64), state.value);
            text += pair;
        }
        node.set_Text(text);
        return 1;
    }
    XString text = node.get_Text();
    // With one separator the numbers simply alternate: "90,3;" becomes 90 and 3, the end and value
    // of state 0.
    text.Replace(',', ';');
    std::vector<XString> numbers;
    pyx_singlebyte::_SplitString(numbers, text, ';', true);
    for (size_t i = 0; i < states_.size(); ++i) {
        states_[i].value = 0;
        // A state without a full pair stays inactive: five numbers fill only states 0 and 1.
        if (2 * i + 1 >= numbers.size()) continue;
        states_[i] = {atoi(numbers[2 * i + 1]), uint64_t(strtoll(numbers[2 * i], nullptr, 10))};
    }
    return 1;
}

void QVHeroStateSubject::ModifyState(HeroStateClassify classify, int value, uint64_t value64) {
    if (classify < 0 || classify >= HeroState_Count) return;
    State& state = states_[size_t(classify)];
    // Needs the old value, so it precedes the assignment: 0 to 3 is kBegun, 3 to 5 kReplaced.
    const Change change = value == 0 ? kEnded : state.value == 0 ? kBegun : kReplaced;
    state = {value, value64};
    StateChanged(classify, value, change);
}

} // namespace Hollowmere
