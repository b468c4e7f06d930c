#pragma once

#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/sheet.h"
#include "host/offscreen.h"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

/** A running screen without a window, with the pictures and the font of the package. */
class Stage : public testing::Test {
protected:
    explicit Stage(int width = 1280, int height = 720) : surface(width, height) {
        FileUtils::sharedFileUtils()->setResourceDirectory("package/");
        screen = pane::Screen::create();
        pane::Loop::shared().run(screen);
        surface.frames(1);
    }

    struct Pixel {
        int r, g, b;
        bool operator==(const Pixel&) const = default;
        friend void PrintTo(const Pixel& pixel, std::ostream* out) {
            *out << pixel.r << ' ' << pixel.g << ' ' << pixel.b;
        }
    };
    /** Draws a frame and returns a pixel, counted from the lower left corner. */
    Pixel pixelAt(int x, int y) {
        surface.drawnFrame();
        uint8_t rgba[4];
        glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
        return {rgba[0], rgba[1], rgba[2]};
    }
    /** Saves a picture for a person to look at. */
    void save(const std::string& name) {
        surface.frames(1);
        std::filesystem::create_directories("pictures");
        ASSERT_TRUE(surface.save(("pictures/" + name + ".png").c_str()));
    }

    host::Offscreen surface;
    pane::Screen* screen;
};
