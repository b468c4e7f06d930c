/*
 * Defines a colour type and the named colours made with it. The constants are computed by the
 * compiler. The methods return changed copies, so calls can be chained, as in `tile.mix(night,
 * 0.5).fade(0.8)`.
 */
#pragma once

/** Colours with components from 0 to 1, not premultiplied. */
struct Colour {
    double red, green, blue, alpha = 1;

    // Not explicit, so that a plain number can stand for a colour: 0x3c9c88 has red 0x3c = 60,
    // stored as 60 / 255 = 0.235.
    constexpr Colour(unsigned rgb, double opacity = 1)
        : red((rgb >> 16 & 255) / 255.0), green((rgb >> 8 & 255) / 255.0),
          blue((rgb & 255) / 255.0), alpha(opacity) {}

    constexpr Colour fade(double opacity) const {
        Colour faded = *this;
        faded.alpha *= opacity;
        return faded;
    }

    // A share of 0 gives this colour and 1 the other one. The opacity is mixed too, and the share
    // isn't clamped.
    constexpr Colour mix(const Colour& other, double share) const {
        Colour mixed = *this;
        mixed.red += (other.red - red) * share;
        mixed.green += (other.green - green) * share;
        mixed.blue += (other.blue - blue) * share;
        mixed.alpha += (other.alpha - alpha) * share;
        return mixed;
    }
};

/** The palette of the game. All pictures mix their colours from these. */
namespace palette {
constexpr Colour night = 0x070e1a;
constexpr Colour ink = 0x0f1d30;
constexpr Colour slate = 0x1d3549;
constexpr Colour dusk = 0x3a5f76;
constexpr Colour mist = 0x9fc0c8;
constexpr Colour moon = 0xf6efd9;
constexpr Colour deepJade = 0x12443f;
constexpr Colour jade = 0x3c9c88;
constexpr Colour paleJade = 0xa5e3cb;
constexpr Colour bronze = 0x6b4222;
constexpr Colour gold = 0xd9a24b;
constexpr Colour paleGold = 0xffe7ad;
constexpr Colour paper = 0xeee1c3;
constexpr Colour agedPaper = 0xcdb688;
constexpr Colour vermilion = 0xc8452f;
constexpr Colour ember = 0xff9a45;
constexpr Colour violet = 0x8d62c9;
constexpr Colour azure = 0x4a8fd0;
constexpr Colour ash = 0x6e7a82;
constexpr Colour white = 0xffffff;
constexpr Colour black = 0x000000;
} // namespace palette
