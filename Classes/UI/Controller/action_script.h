#pragma once

#include "engine/motion.h"
#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {

/** Provides the functions that "callfunc" scripts call. */
class ActionCallbackProtocol {
public:
    virtual ~ActionCallbackProtocol() = default;
    virtual pane::Callback<> getActionCallback(const char* script) = 0;
};

/** Creates the action that a layout describes, for example
 *  repeatforever(sequence(fadeout(0.5),fadein(0.5))). Null for an invalid text; inside a list, an
 *  invalid item is left out. */
pane::Motion* createActionFromString(const pyx_singlebyte::XString& script, pane::Node* node);

/** Splits "a(1,2),b(c(3))" at the commas outside of parentheses; returns the number of items. */
int SplitMethodAndParamToVector(const pyx_singlebyte::XString& text,
                                std::vector<pyx_singlebyte::XString>& items);

} // namespace Hollowmere
