#pragma once

#include "engine/object.h"

/** The callback of a menu item; its parameter is the item. */
using MenuCallback = pane::Callback<pane::Object*>;

/** Provides the callbacks that the layout below this node names. For each name, the nearest
 *  ancestor that knows it is used. */
class CallbackNodeProtocol {
public:
    virtual ~CallbackNodeProtocol() = default;
    /** Returns null for an unknown name. */
    virtual MenuCallback getMenuSelectorFunc(const char* name) = 0;
};

namespace Hollowmere {

class LayoutNeeds;

/** A node with a LayoutNeeds table: its parts are bound when its children are built, and its
 *  callbacks are found by name. */
class LayoutOwner : public CallbackNodeProtocol {
public:
    virtual const LayoutNeeds* needs() const { return nullptr; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
};

/** A callback and the node that provides it. */
using SelectorObject = pane::Link<pane::Object*>;

} // namespace Hollowmere
