/*
 * Provides the window-sized containers of the node tree. Sheet and Screen take the window's size
 * once, in their constructors. ColorSheet paints a rectangle beneath whatever Sheet draws, and
 * MultiSheet swaps a single child among the sheets it holds.
 */
#include "engine/sheet.h"

#include "engine/canvas.h"
#include "engine/loop.h"

namespace pane {

namespace {

void fillWindow(Node& node) {
    node.setContentSize(Loop::shared().windowSize());
    node.setAnchor({0.5f, 0.5f});
    node.setIgnoresAnchorForPosition(true);
}

} // namespace

Sheet::Sheet() {
    fillWindow(*this);
}

Sheet* Sheet::create() {
    return pooled<Sheet>();
}

void Sheet::visitThrough(Size window) {
    // An invisible sheet returns before the push, so each pushed clip has its pop.
    if (!visible()) return;
    Canvas::shared().pushClip((drawTransform() * toParent()).apply(Rect({}, window)));
    Node::visit();
    Canvas::shared().popClip();
}

ColorSheet::ColorSheet() {
    setColor({0, 0, 0});
    setOpacity(0);
}

ColorSheet* ColorSheet::create() {
    return pooled<ColorSheet>();
}

ColorSheet* ColorSheet::create(Rgba color, Size size) {
    ColorSheet* sheet = create();
    if (!sheet) return nullptr;
    sheet->setColor({color.r, color.g, color.b});
    // Alpha goes into the opacity, because the color property holds no alpha.
    sheet->setOpacity(color.a);
    sheet->setContentSize(size);
    return sheet;
}

bool ColorSheet::init() {
    return true;
}

void ColorSheet::draw() {
    // Opacity 0 skips just the fill; Sheet::draw() still runs.
    if (opacity() != 0) Canvas::shared().fill(drawTransform(), {{}, contentSize()}, tint());
    Sheet::draw();
}

bool MultiSheet::init(const std::vector<Sheet*>& sheets) {
    sheets_.assign(sheets.begin(), sheets.end());
    if (!sheets_.empty()) addChild(sheets_[0]);
    return true;
}

void MultiSheet::switchTo(int index) {
    // Checked before the removal, so a bad index or an empty slot leaves the current sheet in
    // place.
    if (index < 0 || index >= static_cast<int>(sheets_.size()) || !sheets_[index]) return;
    if (sheets_[shown_]) removeChild(sheets_[shown_]);
    shown_ = index;
    addChild(sheets_[index]);
}

Screen::Screen() {
    fillWindow(*this);
    setTouchFlags(kTouchReachable | kTouchChildren);
}

Screen* Screen::create() {
    return pooled<Screen>();
}

bool Screen::init() {
    return true;
}

} // namespace pane
