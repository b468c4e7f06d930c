#pragma once

#include "engine/object.h"

/** What a menu item calls; it receives the item. */
using MenuCallback = pane::Callback<pane::Object*>;

/** Answers for the callback names in the layout below it. The nearest ancestor that knows a name is
 *  the one that is called. */
class CallbackNodeProtocol {
public:
    virtual ~CallbackNodeProtocol() = default;
    /** Null for a name that it does not know. */
    virtual MenuCallback getMenuSelectorFunc(const char* name) = 0;
};

namespace Hollowmere {

class LayoutNeeds;

/** Whoever tells what it expects of its layout in a table: its parts are bound once its children
 *  are built, and its callbacks are found. */
class LayoutOwner : public CallbackNodeProtocol {
public:
    virtual const LayoutNeeds* needs() const { return nullptr; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
};

/** A callback with the node that answered for its name. */
using SelectorObject = pane::Link<pane::Object*>;

} // namespace Hollowmere
