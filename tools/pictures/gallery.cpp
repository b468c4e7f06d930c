/*
 * Collects the painters that Room objects register during static initialisation, and joins their
 * lists when gallery() runs them.
 */
#include "tools/pictures/gallery.h"

#include "tools/painting/effects.h"

#include <algorithm>

// The local static is made on first use, so whichever source file registers a Room first finds it
// ready.
static std::vector<Pictures (*)()>& rooms() {
    static std::vector<Pictures (*)()> all;
    return all;
}

Room::Room(Pictures (*paint)()) {
    rooms().push_back(paint);
}

Pictures gallery() {
    Pictures all;
    for (const auto paint : rooms())
        for (Picture& picture : paint()) all.push_back(std::move(picture));
    return all;
}

std::function<void(Canvas&)> shining(std::function<void(Canvas&)> paint) {
    return [paint = std::move(paint)](Canvas& canvas) {
        paint(canvas);
        keepLightInside(canvas, 0.12 * std::min(canvas.width(), canvas.height()));
    };
}
