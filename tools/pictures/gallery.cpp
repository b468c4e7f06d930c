#include "tools/pictures/gallery.h"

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
