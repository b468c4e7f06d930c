#pragma once

#include <cstdint>

/** The tag and the z order that a layout gives to a node. They are applied when the node is added
 *  to its parent. */
class UITagProtocol {
public:
    virtual ~UITagProtocol() = default;
    virtual int getUITag() { return tag_; }
    virtual int getUIZOrder() { return zOrder_; }
    virtual void setUIZOrder(int zOrder) { zOrder_ = zOrder; }
    virtual void setUITag(int tag) { tag_ = tag; }

private:
    int32_t tag_ = 0;
    int32_t zOrder_ = 0;
};
