#pragma once

#include "engine/motion.h"
#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {

/** Answers the function that a "callfunc" script calls. */
class ActionCallbackProtocol {
public:
    virtual ~ActionCallbackProtocol() = default;
    virtual pane::Callback<> getActionCallback(const char* script) = 0;
};

/** Makes the action that a layout describes, for example
 *  repeatforever(sequence(fadeout(0.5),fadein(0.5))). Null for whatever it does not understand;
 *  inside a list such an item is left out. */
pane::Motion* createActionFromString(const pyx_singlebyte::XString& script, pane::Node* node);

/** Cuts "a(1,2),b(c(3))" at the commas outside of parentheses; answers how many items. */
int SplitMethodAndParamToVector(const pyx_singlebyte::XString& text,
                                std::vector<pyx_singlebyte::XString>& items);

} // namespace Hollowmere
