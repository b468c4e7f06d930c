#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/node.h"

namespace Hollowmere {

/** Base of the composite controls. */
class CommonNode : public pane::Node, public UITagProtocol {
public:
    static CommonNode* create() { return pane::pooled<CommonNode>(); }
};

/** Calls a listener when it is clicked. Its touch flags must contain the click. */
class CommonClickedNode : public CommonNode {
public:
    using Listener = pane::Link<pane::Node*>;

    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    virtual void setListener(Listener listener) { listener_ = listener; }

private:
    Listener listener_;
};

} // namespace Hollowmere
