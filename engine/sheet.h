#pragma once

#include "engine/node.h"
#include "engine/tinted.h"

namespace pane {

/** A window-sized node, placed by its lower left corner, that can hear the keys. */
class Sheet : public Node {
public:
    Sheet();
    static Sheet* create();
    virtual void keyBack() {}
    virtual void keyMenu() {}

protected:
    /** Draws itself and its children, cut off at the window: a rectangle from the local origin. */
    void visitThrough(Size window);
};

/** Fills its content rectangle; black and fully transparent at first. */
class ColorSheet : public Sheet, public TintedBase {
public:
    ColorSheet();
    static ColorSheet* create();
    static ColorSheet* create(Rgba color, Size size);
    virtual bool init();
    void draw() override;
};

/** Shows one of its sheets; the others are kept off the tree. */
class MultiSheet : public Sheet {
public:
    bool init(const std::vector<Sheet*>& sheets);
    void switchTo(int index);

private:
    std::vector<Own<Sheet>> sheets_;
    int shown_ = 0;
};

/** What the loop runs: one at a time is on stage. */
class Screen : public Node {
public:
    Screen();
    static Screen* create();
    virtual bool init();
};

} // namespace pane
