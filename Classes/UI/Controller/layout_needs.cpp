/*
 * Keeps a registry of the finished layout tables and applies a table to its owner: bind fills the
 * members from tagged descendants, and callback finds a handler by its name. Both also cover the
 * base tables.
 */
#include "Classes/UI/Controller/layout_needs.h"

#include "Classes/UI/Controller/node_util.h"
#include "framework/log.h"

namespace Hollowmere {

// Created on first use, because static tables in other source files may be built before the
// statics of this one.
static std::vector<const LayoutNeeds*>& tables() {
    static std::vector<const LayoutNeeds*> all;
    return all;
}

LayoutNeeds::LayoutNeeds(LayoutNeeds&& built)
    : source_(std::move(built.source_)), parts_(std::move(built.parts_)),
      callbacks_(std::move(built.callbacks_)), base_(built.base_) {
    tables().push_back(this);
}

LayoutNeeds::~LayoutNeeds() {
    std::erase(tables(), this);
}

const std::vector<const LayoutNeeds*>& LayoutNeeds::all() {
    return tables();
}

void LayoutNeeds::bind(pane::Node& owner) const {
    if (base_) base_->bind(owner);
    for (const Part& part : parts_) {
        pane::Node* found = NodeUtil::getDeepChildByTag(&owner, part.tag);
        // Also runs when nothing was found, so that the member becomes null.
        part.bind(owner, found);
        if (!part.fits(found))
            PYX::Log("layout [%s] lacks the part [%d], or it is of another kind", source_.c_str(),
                     part.tag);
    }
}

MenuCallback LayoutOwner::getMenuSelectorFunc(const char* name) {
    const LayoutNeeds* table = needs();
    return table ? table->callback(name) : nullptr;
}

// A name in this table hides the same name in its base.
MenuCallback LayoutNeeds::callback(const char* name) const {
    for (const Named& known : callbacks_)
        if (known.name == name) return known.function;
    return base_ ? base_->callback(name) : nullptr;
}

} // namespace Hollowmere
