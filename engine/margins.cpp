#include "engine/margins.h"

#include "engine/node.h"

namespace pane {

static Own<Node>& shownMargins() {
    static Own<Node>& shown = *new Own<Node>; // never destroyed: the loop gives the node up
    return shown;
}

void setMargins(Node* margins) {
    shownMargins() = margins;
}

void drawMargins() {
    if (shownMargins()) shownMargins()->visit();
}

} // namespace pane
