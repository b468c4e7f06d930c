#pragma once

#include "engine/node.h"
#include "engine/tinted.h"

namespace pane {

/** A node of the window's size, placed by its lower left corner, that can receive key events. */
class Sheet : public Node {
public:
    Sheet();
    static Sheet* create();
    virtual void keyBack() {}
    virtual void keyMenu() {}

protected:
    /** Draws itself and its children, clipped to a rectangle of this size from the local origin. */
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

/** Shows one of its sheets; the others are not in the node tree. */
class MultiSheet : public Sheet {
public:
    bool init(const std::vector<Sheet*>& sheets);
    void switchTo(int index);

private:
    std::vector<Own<Sheet>> sheets_;
    int shown_ = 0;
};

/** The root node that the loop runs; one at a time is on stage. */
class Screen : public Node {
public:
    Screen();
    static Screen* create();
    virtual bool init();
};

} // namespace pane
