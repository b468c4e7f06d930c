/*
 * Runs the game without a window, for pictures and scripted input. The constructor makes an EGL
 * context current, sets the clock to a fixed moment and prepares canvas, textures and view. From
 * then on time passes only through drawnFrame(), which frames(), until() and the gestures use.
 * Touches go straight to the view, and picture() reads the pixels back. All of this needs the
 * context, so it is created first and deleted last.
 */
#include "host/offscreen.h"

#include "engine/canvas.h"
#include "engine/clock.h"
#include "engine/loop.h"
#include "engine/text_entry.h"
#include "engine/texture.h"
#include "framework/at_work.h"
#include "host/memory.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

namespace host {
namespace {

constexpr int64_t kFirstMoment = 1'700'000'000'000; // always the same, for equal pictures and logs

} // namespace

/** A pbuffer on Mesa's surfaceless platform: frame buffer 0 works as it does in a window. */
struct Offscreen::Surface {
    int width, height;
    EGLDisplay display;
    EGLSurface surface = EGL_NO_SURFACE;
    EGLContext context = EGL_NO_CONTEXT;
    GLuint nothing = 0; // a frame buffer without pixels, for which the driver skips all draw calls

    Surface(int w, int h)
        : width(w), height(h),
          display(eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr)) {
        const EGLint looks[] = {EGL_SURFACE_TYPE,
                                EGL_PBUFFER_BIT,
                                EGL_RENDERABLE_TYPE,
                                EGL_OPENGL_ES2_BIT,
                                EGL_RED_SIZE,
                                8,
                                EGL_GREEN_SIZE,
                                8,
                                EGL_BLUE_SIZE,
                                8,
                                EGL_ALPHA_SIZE,
                                8,
                                EGL_NONE};
        const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
        const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint found = 0;
        if (eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API) &&
            eglChooseConfig(display, looks, &config, 1, &found) && found) {
            surface = eglCreatePbufferSurface(display, config, size);
            context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
        }
        // If a constructor throws, the destructor doesn't run, so what was created so far is
        // released here.
        if (!eglMakeCurrent(display, surface, surface, context)) {
            close();
            throw std::runtime_error("No off-screen surface: is Mesa's EGL installed?");
        }
        // Needs the context that has just become current.
        glGenFramebuffers(1, &nothing);
    }
    ~Surface() { close(); }

    void close() const {
        // EGL puts off destroying a context or surface while it is current, so it is let go first.
        eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(display, context);
        eglDestroySurface(display, surface);
        // The display stays open, because the leak checker would report the driver's memory.
    }
};

Offscreen::Offscreen(int width, int height) : surface_(new Surface(width, height)) {
    keepFreedMemory();
    pane::Clock::set(kFirstMoment);
    pane::Canvas::shared().rebuild();
    pane::TextureStore::shared().reloadAll();
    pane::Loop::shared().view().setFrameSize({float(width), float(height)});
}

Offscreen::~Offscreen() {
    // Loop and textures go while the context still exists. The clock returns to system time for
    // whatever runs afterwards.
    pane::Loop::reset();
    pane::TextureStore::destroy();
    pane::Clock::useSystem();
    delete surface_;
}

// Runs the game's logic without filling any pixels. Each frame moves the clock by the given
// seconds: 30 frames of 0.1 make 3 seconds of game time, however fast they run. Frame buffer 0 is
// bound again at the end, so that later drawing reaches the surface.
void Offscreen::frames(int count, double seconds) {
    glBindFramebuffer(GL_FRAMEBUFFER, surface_->nothing);
    for (; count > 0; --count) drawnFrame(seconds);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

// Draws into whatever frame buffer is bound: the surface if called directly, nothing if called by
// frames(). The clock moves first, so the pass already sees the new time.
void Offscreen::drawnFrame(double seconds) {
    pane::Clock::advance(seconds);
    pane::Loop::shared().pass(float(seconds));
}

// Asks before the first frame, so a condition that already holds costs no game time. The limit is
// real time, and it is checked between frames: the last one may end after it, and its result still
// counts.
bool Offscreen::until(const std::function<bool()>& done, double realSeconds) {
    using std::chrono::steady_clock;
    const auto end = steady_clock::now() + std::chrono::duration<double>(realSeconds);
    bool isDone = done();
    while (!isDone && steady_clock::now() < end) {
        frames(1);
        // While another thread works, the game's time must not be faster than real time.
        const auto next = steady_clock::now() + std::chrono::milliseconds(33);
        // Sleeps at least 1 ms after each frame, even if nobody works. The wait ends as soon as no
        // thread is working, or after 33 ms.
        do std::this_thread::sleep_for(std::chrono::milliseconds(1));
        while (PYX::AtWork::anybody() && steady_clock::now() < next);
        isDone = done();
    }
    return isDone;
}

bool Offscreen::untilLoaded(double realSeconds) {
    return until(
        [] {
            const auto [held, total] = pane::TextureStore::shared().report();
            // A store that expects nothing, 0 of 0, counts as loaded.
            return held == total;
        },
        realSeconds);
}

void Offscreen::press(float x, float y, int finger) {
    // Kept because release() gets no position: the finger is lifted where it was last pressed or
    // moved.
    fingers_[finger] = {x, y};
    pane::Loop::shared().view().touchesBegin(1, &finger, &x, &y);
}

void Offscreen::move(float x, float y, int finger) {
    fingers_[finger] = {x, y};
    pane::Loop::shared().view().touchesMove(1, &finger, &x, &y);
}

void Offscreen::release(int finger) {
    const auto [x, y] = fingers_[finger];
    pane::Loop::shared().view().touchesEnd(1, &finger, &x, &y);
}

void Offscreen::tap(float x, float y) {
    press(x, y);
    // The frame between lets the game handle the press before the release arrives.
    frames(1);
    release();
    frames(1);
}

// Moves in equal steps with a frame before each. From x = 0 to 100 in 4 steps, the finger goes to
// 25, 50, 75 and 100. With no steps it is released where it was pressed.
void Offscreen::drag(pane::Vec2 from, pane::Vec2 to, int steps) {
    press(from.x, from.y);
    for (int i = 1; i <= steps; ++i) {
        const pane::Vec2 at = from + (to - from) * (float(i) / float(steps));
        frames(1);
        move(at.x, at.y);
    }
    frames(1);
    release();
    frames(1);
}

void Offscreen::back() {
    pane::Loop::shared().view().keyDown(4);
}

void Offscreen::type(const char* text) {
    pane::Keyboard::type(text);
}

pane::Image Offscreen::picture() {
    // frames() leaves no pixels behind, so the scene is drawn now, unless the loop has ended.
    if (!pane::Loop::shared().ended()) pane::Loop::shared().draw();
    const int width = surface_->width, height = surface_->height;
    const size_t row = size_t(width) * 4, size = row * height;
    std::vector<uint8_t> upwards(size);
    // Rows must follow each other without padding, because the copy below finds them by row * y.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upwards.data());
    pane::Image image{width, height, false, std::vector<uint8_t>(size), {}};
    uint8_t* pixels = image.rgba.data();
    // OpenGL delivers the bottom row first, and the image starts at the top. With 2 x 3 pixels a
    // row has 8 bytes of 24: row 0 goes to byte 16, row 2 to byte 0.
    for (int y = 0; y < height; ++y)
        std::copy_n(&upwards[row * y], row, pixels + size - row * (y + 1));
    // Transparent pixels are black in a window, too.
    for (size_t alpha = 3; alpha < size; alpha += 4) pixels[alpha] = 255;
    return image;
}

bool Offscreen::save(const char* pngPath) {
    return pane::writePng(pngPath, picture());
}

} // namespace host
