#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"

using namespace palette;

// The background of a chat message. Both parts are white; the game gives them the channel's colour.

namespace {

void words(Canvas& canvas) {
    canvas.fill(box(0, 1, canvas.width(), canvas.height() - 2, 8), white.fade(0.11));
}

/** A plate behind the name of the channel. */
void channel(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path plate = plaque(3, 4, width - 6, height - 8, 6);
    canvas.fill(plate, Paint::down(4, height - 4, {white.fade(0.2), white.fade(0.06)}));
    canvas.stroke(plate, 1.5, white.fade(0.6));
}

} // namespace

static const Room chat([]() -> Pictures {
    return {
        {"chat/words", 40, 40, "behind a line of the chat", words, {12, 12, 16, 16}},
        {"chat/channel", 64, 40, "behind the name of a channel", channel, {16, 14, 32, 12}},
    };
});
