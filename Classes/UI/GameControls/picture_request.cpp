/*
 * Loads one picture at a time for a control and silences requests that are no longer wanted. Each
 * callback sits in a Waiting object that the texture store calls back; drop empties the callback,
 * so a late answer finds nothing to call. A new load and the destructor both start with drop.
 */
#include "Classes/UI/GameControls/picture_request.h"

#include "engine/sprite.h"
#include "framework/log.h"

namespace Hollowmere {

class PictureRequest::Waiting : public pane::Object {
public:
    explicit Waiting(Arrival called) : arrival(std::move(called)) {}
    void onLoaded(pane::Texture* picture) {
        // The callback is taken out before it runs, so it runs at most once, even if it starts the
        // next load.
        if (const Arrival called = std::exchange(arrival, nullptr)) called(picture);
    }

    Arrival arrival; // empty after the answer, or when the request was dropped
};

PictureRequest::PictureRequest() = default;

PictureRequest::~PictureRequest() {
    drop();
}

void PictureRequest::load(const char* path, Arrival arrival) {
    drop();
    waiting_ = pane::Own<Waiting>::adopt(new Waiting(std::move(arrival)));
    const pane::Own<Waiting> current = waiting_; // the callback may request the next picture
    pane::TextureStore::shared().loadAsync(path, {current.get(), &Waiting::onLoaded});
}

void PictureRequest::loadInto(pane::Sprite* sprite, const char* path, const char* complaint) {
    if (!sprite) {
        drop();
        return;
    }
    // The sprite is held weakly, since it may be gone when the picture arrives.
    load(path, [sprite = pane::Weak(sprite), complaint](pane::Texture* picture) {
        if (!picture) PYX::Log("%s", complaint);
        if (!picture || !sprite) return;
        sprite->setTexture(picture);
        sprite->setVisible(true);
    });
}

void PictureRequest::drop() {
    if (waiting_) waiting_->arrival = nullptr;
    waiting_ = {};
}

} // namespace Hollowmere
