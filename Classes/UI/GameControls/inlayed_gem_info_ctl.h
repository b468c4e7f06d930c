#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/att/Forward.h"

namespace Hollowmere {

class CTTFLabel;
class ItemIconCtl;

/** A gem hole of an item: the gem and its bonus. */
class InlayedGemInfoCtl : public CommonNode, public LayoutOwner {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Null means a free hole. */
    void setData(ItemAttribute* gem);

private:
    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<CTTFLabel> label_;
};

} // namespace Hollowmere
