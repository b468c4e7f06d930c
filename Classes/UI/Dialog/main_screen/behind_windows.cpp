#include "Classes/UI/Dialog/main_screen/behind_windows.h"

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// Tags of templates
constexpr int kOwnShade = 595075; // the shade that a question, or a window in a page, brings along
constexpr int kOfWindow = 595076; // the backdrop of a window

/** Until then, the place of what it hides would flash up. */
bool hasCome(const pane::Node* shade) {
    return shade && shade->visible() && !shade->motionByTag(kComes);
}

bool isShaded(const pane::Node* layer) {
    return layer->childByTag(kOwnShade) && hasCome(layer);
}

/** The window that a page shows, with its shade, or null. */
pane::Node* windowIn(const pane::Node& page) {
    for (pane::Node* child : page.children()) {
        if (!child->visible() || !dynamic_cast<CommonLayer*>(child)) continue;
        if (isShaded(child)) return child;
        if (pane::Node* window = windowIn(*child)) return window;
    }
    return nullptr;
}

} // namespace

std::vector<pane::Node*> behindWindows(const pane::Node& scene, const pane::Node& display) {
    std::vector<pane::Node*> behind;
    const bool asked = std::ranges::any_of(scene.children(), isShaded);
    const pane::Node* shade = display.childByTag(kShade);
    for (pane::Node* dialog : display.children()) {
        if (!dialog->visible()) continue;
        const bool covered = asked || (hasCome(shade) && dialog->z() < shade->z());
        pane::Node* window = windowIn(*dialog);
        if (covered && window) behind.push_back(window);
        if (covered && (dialog->childByTag(kOfWindow) || dynamic_cast<InteractiveLayer*>(dialog)))
            behind.push_back(dialog);
        pane::Node* name = dialog->childByTag(kSignboard);
        if (name && (covered || window)) behind.push_back(name);
    }
    return behind;
}

} // namespace Hollowmere
