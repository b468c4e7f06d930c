#pragma once

#include "engine/geometry.h"
#include "engine/motion.h"

#include <vector>

namespace pane {

class Cutout;

// Factories of all actions. "To" actions can't be reversed, "by" actions can; all can be copied.

Finite* delay(float seconds);
Finite* call(Link<> link);
Finite* callWithNode(Link<Node*> link);
Finite* removeSelf(bool cleanup = true);
Finite* show();
Finite* hide();
Finite* place(Vec2 position);

/** A move to a point, as a base class for the game's own moves. */
class MoveTo : public Span {
public:
    static MoveTo* create(float seconds, Vec2 destination);
    bool init(float seconds, Vec2 destination);
    void start(Node* target) override;
    void update(float progress) override;
    Motion* copy() override;

protected:
    Vec2 from_, to_;
};

/** A pause, as a base class that can override its start. */
class Delay : public Span {
public:
    static Delay* create(float seconds);
    void update(float) override {}
    Finite* reversed() override { return create(duration()); }
    Motion* copy() override { return create(duration()); }
};

Span* moveTo(float seconds, Vec2 destination);
Span* moveBy(float seconds, Vec2 distance);
Span* jumpTo(float seconds, Vec2 destination, float height, int jumps);
Span* jumpBy(float seconds, Vec2 distance, float height, int jumps);
/** Control points and end are relative to the start for "by". */
Span* bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
Span* bezierBy(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
Span* scaleTo(float seconds, float x, float y);
Span* scaleBy(float seconds, float x, float y);
Span* rotateTo(float seconds, float degrees);
Span* rotateBy(float seconds, float degrees);
Span* skewTo(float seconds, Vec2 degrees);
Span* fadeIn(float seconds);  // from 0 to 255
Span* fadeOut(float seconds); // from 255 to 0
Span* fadeTo(float seconds, uint8_t opacity);
Span* tintTo(float seconds, Rgb color);
Span* tintBy(float seconds, int red, int green, int blue);
Span* blink(float seconds, int times);
Span* progressTo(float seconds, float percentage);
Span* progressFromTo(float seconds, float from, float to);
Span* orbitCamera(float seconds, float radius, float deltaRadius, float angleZ, float deltaAngleZ,
                  float angleX, float deltaAngleX);
/** Shows the texture parts one after the other on a sprite. */
Span* frames(const std::vector<Cutout*>& cutouts, float secondsEach);

} // namespace pane
