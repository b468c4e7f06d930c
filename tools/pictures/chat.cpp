#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"

using namespace palette;

namespace {

/** Dark, so that the line can be read on any picture. The game gives its white edge the colour of
 *  the channel. */
void words(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.fill(box(0, 1, width, height - 2, 6), black.fade(0.58));
    canvas.fill(box(0, 1, 5, height - 2, 2), white.fade(0.85));
}

} // namespace

static const Room chat([]() -> Pictures {
    return {
        {"chat/words", 40, 40, "behind a line of the chat", words, {12, 12, 16, 16}},
    };
});
