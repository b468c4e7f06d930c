#pragma once

#include "engine/sprite.h"

namespace pane {

/** Shows a fraction of a sprite: a bar grows from its midpoint along the change rate, a radial one
 *  like a clock hand. The content size is the scaled size that the sprite had when it was set. */
class ProgressBar : public Node, public Tinted {
public:
    enum Kind { Radial, Bar };

    ProgressBar();
    static ProgressBar* create(Sprite* sprite);
    virtual bool init(Sprite* sprite);

    float percentage() const { return percentage_; }
    void setPercentage(float percentage); // 0 to 100, clamped
    Sprite* sprite() const { return sprite_; }
    void setSprite(Sprite* sprite);
    void setMidpoint(Vec2 fraction) { midpoint_ = fraction; }
    /** The layouts' numbers: 0 clockwise, 1 counter-clockwise, 2 from left, 3 from right, 4 from
     *  the bottom, 5 from the top. */
    void setLayoutType(int type);

    Rgb color() const override;
    void setColor(Rgb color) override;
    uint8_t opacity() const override;
    void setOpacity(uint8_t opacity) override;
    void draw() override;

private:
    Vertex at(Vec2 fraction) const;
    void addBar(std::vector<Vertex>& corners) const;
    void addSweep(std::vector<Vertex>& corners) const;

    Own<Sprite> sprite_;
    float percentage_ = 0;
    Kind kind_ = Bar;
    Vec2 midpoint_{0, 0.5f};
    Vec2 changeRate_{1, 0};
    bool reversed_ = false;
};

} // namespace pane
