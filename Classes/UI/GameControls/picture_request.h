#pragma once

#include "engine/object.h"

#include <functional>

namespace pane {
class Sprite;
class Texture;
} // namespace pane

namespace Hollowmere {

/** A picture that a control waits for. The next request, and the end of the control, cancel the
 *  previous one: its callback is then never called. */
class PictureRequest {
public:
    /** Called with null when the picture can't be loaded. */
    using Arrival = std::function<void(pane::Texture*)>;

    PictureRequest();
    PictureRequest(const PictureRequest&) = delete;
    ~PictureRequest();

    /** Calls back at once when the picture is cached. */
    void load(const char* path, Arrival arrival);
    /** Shows the picture in the sprite, which may be null; logs `complaint` after a failure. */
    void loadInto(pane::Sprite* sprite, const char* path, const char* complaint);
    void drop();

private:
    class Waiting;
    pane::Own<Waiting> waiting_;
};

} // namespace Hollowmere
