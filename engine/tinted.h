#pragma once

#include "engine/geometry.h"

namespace pane {

/** The interface of nodes with a colour and an opacity. It is a second base class beside Node,
 *  found with dynamic_cast. Children inherit neither value, unless a control passes it on. */
class Tinted {
public:
    virtual ~Tinted() = default;
    virtual Rgb color() const = 0;
    virtual void setColor(Rgb color) = 0;
    virtual uint8_t opacity() const = 0;
    virtual void setOpacity(uint8_t opacity) = 0;
};

/** The default implementation: it stores both values. */
class TintedBase : public Tinted {
public:
    Rgb color() const override { return color_; }
    void setColor(Rgb color) override { color_ = color; }
    uint8_t opacity() const override { return opacity_; }
    void setOpacity(uint8_t opacity) override { opacity_ = opacity; }

protected:
    Rgba tint() const { return {color_.r, color_.g, color_.b, opacity_}; }

private:
    Rgb color_;
    uint8_t opacity_ = 255;
};

} // namespace pane
