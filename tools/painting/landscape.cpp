/*
 * Paints the layers of a night landscape onto a canvas, which the caller stacks by the order of
 * the calls. Sky, mountains, water and grass write pixels directly, while the moon, mist and
 * shimmer are built on blank canvases and drawn over what is there. water() reflects what the
 * canvas holds when it is called, so whatever should be mirrored has to be painted before it. The
 * shapes come from noise that the seeds vary.
 */
#include "tools/painting/landscape.h"

#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace landscape {

static float wave(double x, double y, uint32_t seed, int octaves = 4) {
    return cloudNoise(static_cast<float>(x), static_cast<float>(y), seed, octaves);
}

void sky(Canvas& canvas, const Colour& zenith, const Colour& horizon, double bottom,
         uint32_t seed) {
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // Below `bottom` the colour stays that of the horizon. The power further down holds the
        // zenith's colour longer: at half the height only 0.33 of the horizon is mixed in.
        const double height = std::clamp(y / bottom, 0.0, 1.0);
        const double cloud = ramp(0.45, 0.8, wave(x * 0.0035, y * 0.011, seed, 5));
        pixel = toPixel(zenith.mix(horizon, std::pow(height, 1.6))
                            .mix(horizon.mix(palette::mist, 0.5), cloud * 0.35 * (0.3 + height)));
    });
}

void moon(Canvas& canvas, double x, double y, double radius) {
    canvas.fill(disc(x, y, radius * 4.2),
                Paint::around(x, y, radius * 4.2,
                              {paleGold.fade(0.5), paleGold.fade(0.22), palette::mist.fade(0.09),
                               palette::mist.fade(0.03), palette::mist.fade(0)}));
    // The face has its own canvas, so that the seas tint it before it is laid over the halo.
    Canvas face = canvas.blank();
    // The centre of the light lies 0.39 radii from that of the disc, so 1.4 radii just reach the
    // far rim at 1.39.
    face.fill(disc(x, y, radius),
              Paint::around(x - radius * 0.25, y - radius * 0.3, radius * 1.4,
                            {white, palette::moon, palette::moon.mix(paleGold, 0.6)}));
    Canvas seas = canvas.blank();
    seas.eachPixel([&](int column, int row, uint32_t& pixel) {
        if (std::hypot(column - x, row - y) > radius) return;
        const double dark = ramp(0.42, 0.8, wave(column * 1.9 / radius, row * 1.9 / radius, 5));
        pixel = toPixel(agedPaper.mix(dusk, 0.4).fade(dark * 0.3));
    });
    face.draw(seas);
    canvas.draw(face);
}

namespace {

/** One of the mountains of a range. Distances are in widths of a peak, heights in rises. */
struct Peak {
    double middle, height, spread;
    uint32_t seed;

    /** Steep and rounded. */
    double heightAt(double place) const {
        const double offset = std::abs(place - middle) / spread;
        // Beyond `spread` the offset stays 1 and the height 0, so the peak goes on as level ground
        // at the foot.
        return height * (1 - std::pow(std::min(offset, 1.0), 1.7));
    }
};

/** The lower ones stand in front, so they come first. */
std::vector<Peak> peaksAround(double left, double right, uint32_t seed) {
    std::vector<Peak> peaks;
    // Peaks beyond both ends let their slopes reach into the picture. Adding 100 to the number
    // keeps the small negative ones from wrapping round in the seed.
    for (int number = static_cast<int>(std::floor(left)) - 2; number <= right + 2; ++number)
        peaks.push_back({number + 0.8 * speckle(number, 1, seed),
                         0.35 + 0.65 * speckle(number, 2, seed),
                         0.55 + 0.6 * speckle(number, 3, seed), seed + uint32_t(number + 100) * 7});
    std::ranges::sort(peaks, {}, &Peak::height);
    return peaks;
}

} // namespace

double crests(double across, double down, uint32_t seed) {
    // They spread towards the foot, and lie farther apart on a low hill.
    const double fan = across / (0.22 + 0.75 * std::max(down, std::abs(across)));
    double height = 0, share = 1;
    for (int octave = 0; octave < 4; ++octave) {
        const double scale = 1 << octave;
        const double bent =
            fan * 1.7 * scale + 0.9 * wave(across * 3, down * 3 * scale, seed + 9, 2);
        // Folding the noise at 0.5 makes a sharp crest there: 0.5 gives 1, while 0.4 and 0.6 both
        // give 0.8.
        height += share * (1 - std::abs(2 * noise(float(bent), float(down * 1.5 * scale),
                                                  seed + uint32_t(octave)) -
                                        1));
        share *= 0.5;
    }
    return height;
}

// Works column by column: it finds the tops of all peaks at that column, then shades a pixel as
// part of the first peak in the sorted list that reaches up to it. As lower peaks come first, they
// hide the higher ones behind them.
void mountains(Canvas& canvas, const Range& range) {
    const double width = canvas.width();
    const std::vector<Peak> peaks = peaksAround(0, width / range.width, range.seed);
    const double side = 1 / range.width;
    for (int x = 0; x < canvas.width(); ++x) {
        const double place = x / range.width;
        // Lowers the peaks around the moon: with a gap of 0.7 they keep 0.3 of their height right
        // below it, and about 0.74 at 0.24 of the canvas width to the side.
        const double open = range.gap * std::exp(-std::pow((x - range.moonX) / (width * 0.24), 2));
        const double rough = 0.16 * (wave(place * 5, 0, range.seed, 5) - 0.5) +
                             0.05 * (wave(x * 0.16, 0, range.seed + 9, 3) - 0.5);
        const auto topOf = [&](const Peak& peak) {
            return range.foot - range.rise * (peak.heightAt(place) * (1 - open) + rough);
        };
        std::vector<double> tops;
        for (const Peak& peak : peaks) tops.push_back(topOf(peak));
        const double highest = *std::ranges::min_element(tops);
        // Starts a row early for the soft edge: with the highest top at 100.4, row 100 gets a
        // cover of 0.6 and row 101 a full one.
        const int top = std::max(0, int(highest) - 1);
        const int end = std::min<int>(canvas.height(), int(range.foot + range.rise * 0.5) + 1);
        if (top >= end) continue;
        canvas.eachPixel({x, top, x + 1, end}, [&](int, int y, uint32_t& pixel) {
            // Passes over peaks whose top is below the pixel. The last one is taken even if it
            // does not reach the pixel either, so `depth` can be negative.
            size_t nearest = 0;
            while (nearest + 1 < peaks.size() && y < tops[nearest]) ++nearest;
            const Peak& peak = peaks[nearest];
            const double depth = y - tops[nearest];
            const double across = place - peak.middle;
            const double down = (y - range.foot + range.rise * peak.height * (1 - open)) * side;
            const double towards = x < range.moonX ? 1 : -1;
            // Each slope has a light and a dark side, and so has each crest on it.
            const double bend = 0.3 * (wave(down * 2.4, 1, peak.seed + 3, 3) - 0.5);
            const double flank = std::clamp((across + bend) * towards * 9, -1.0, 1.0);
            const double step = 0.02;
            // Compares the crests here with those a small step towards the moon: where the ground
            // falls away to that side, the result is positive and the slope is lit.
            const double fold = (crests(across, down, peak.seed) -
                                 crests(across + towards * step, down + step * 0.4, peak.seed)) /
                                step;
            const double light = std::clamp(0.26 * flank + 0.13 * fold, -0.75, 0.85);
            const double fog = ramp(0.12, 0.95, (y - range.foot + range.rise) / range.rise) * 0.92;
            // Without the maximum, the exponential would grow past 1 for pixels above the top of
            // their peak.
            const double rim = std::exp(-std::max(depth, 0.0) / 7) * 0.3;
            Colour rock = range.rock.mix(light > 0 ? range.haze : night, std::abs(light) * 0.62);
            rock = rock.mix(range.haze, rim).mix(range.haze, fog);
            const double cover = std::clamp(y - highest + 1, 0.0, 1.0) *
                                 (1 - ramp(range.foot, range.foot + range.rise * 0.5, y));
            // On an empty canvas the mountains fade to transparency.
            const Colour under = pixel ? Colour(pixel & 0xffffff) : rock.fade(0);
            pixel = toPixel(under.mix(rock, cover));
        });
    }
}

void mist(Canvas& canvas, double y, double thickness, const Colour& colour, uint32_t seed) {
    Canvas bank = canvas.blank();
    bank.eachPixel([&](int column, int row, uint32_t& pixel) {
        const double distance = (row - y) / thickness;
        // Rows farther away stay transparent, and the power below never gets a negative base.
        // Halfway out the envelope is 0.65.
        if (std::abs(distance) > 1) return;
        const double body = wave(column * 0.0042, row * 0.016, seed, 5);
        const double envelope = std::pow(1 - distance * distance, 1.5);
        pixel = toPixel(colour.fade(colour.alpha * envelope * ramp(0.28, 0.72, body)));
    });
    canvas.draw(bank);
}

void water(Canvas& canvas, double shore, const Colour& depth, uint32_t seed) {
    const Canvas above = [&] {
        Canvas copy = canvas.blank();
        copy.draw(canvas);
        return copy;
    }();
    // Reflections are read from this copy, not from pixels that have already become water. The
    // index used below needs eachPixel() to go row by row from the top, and from left to right.
    std::vector<uint32_t> mirror;
    Canvas reader = above.blank();
    reader.draw(above);
    reader.eachPixel([&](int, int, uint32_t pixel) { mirror.push_back(pixel); });
    const int width = canvas.width();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double below = y - shore;
        if (below < 0) return;
        const double near = below / (canvas.height() - shore);
        const double ripple =
            wave(x * 0.012 / (0.4 + near), below * 0.5 / (0.35 + near * 2.4), seed, 3) - 0.5;
        const int sourceX =
            std::clamp(static_cast<int>(x + ripple * (8 + 50 * near)), 0, width - 1);
        // The reflection is squeezed to 0.62 of its height: with the shore at 400 and no ripple,
        // row 500 shows row 338. The upper bound keeps the source above the shore, which must be
        // at least 1 for the bounds to be in order.
        const int sourceY = std::clamp(static_cast<int>(shore - below * 0.62 + ripple * 60 * near),
                                       0, static_cast<int>(shore) - 1);
        const Colour image{mirror[static_cast<size_t>(sourceY * width + sourceX)] & 0xffffff};
        const Colour lit =
            image.mix(depth, 0.3 + 0.62 * near).mix(palette::mist, std::max(0.0, ripple) * 0.25);
        pixel = toPixel(lit.mix(palette::mist, 0.3 * std::exp(-below / 5)));
    });
}

void shimmer(Canvas& canvas, double x, double shore, double width, uint32_t seed) {
    Canvas light = canvas.blank();
    light.eachPixel([&](int column, int row, uint32_t& pixel) {
        const double below = row - shore;
        if (below < 1) return;
        const double near = below / (canvas.height() - shore);
        const double offset = (column - x) / (width * (0.35 + near));
        const double ripple =
            wave(column * 0.02 / (0.3 + near), below * 0.9 / (0.35 + near * 2.4), seed, 3);
        // The threshold rises from 0.52 in the middle to 0.68 at an offset of 1, so the glints
        // thin out sideways.
        const double glitter = ramp(0.52 + 0.16 * std::abs(offset), 0.74, ripple);
        pixel = toPixel(
            palette::moon.fade(glitter * std::exp(-offset * offset * 2) * (0.75 - 0.35 * near)));
    });
    canvas.draw(light);
}

void grass(Canvas& canvas, int top, const Colour& colour, uint32_t seed) {
    const double height = canvas.height() - top;
    canvas.eachPixel({0, top, canvas.width(), canvas.height()}, [&](int x, int y, uint32_t& pixel) {
        // The wavy edge lies 1 to 13 pixels below `top`, and so never leaves the area being
        // painted.
        const double edge = top + 7 + 6 * std::sin(x * 0.013 + seed);
        if (y < edge) return;
        const double depth = (y - top) / height;
        const double blades = wave(x * 0.16, y * 0.045, seed);
        pixel = toPixel(colour.mix(night, 0.5 - 0.2 * depth).mix(paleGold, 0.3 * (blades - 0.35)));
    });
}

void vignette(Canvas& canvas, double strength) {
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0;
    // The radius reaches the corners, and the transparent colours at the start leave the middle as
    // it is.
    canvas.cover(Paint::around(
        x, y, std::hypot(x, y),
        {night.fade(0), night.fade(0), night.fade(strength * 0.3), night.fade(strength)}));
}

} // namespace landscape
