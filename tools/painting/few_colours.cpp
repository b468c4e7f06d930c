/*
 * Reduces a picture to at most 255 colours and a transparent one, and measures the loss. Pixels
 * are first gathered into shades, which cut() divides into boxes; the means of the boxes are the
 * first colours. Then choose() and centre() take turns, so that shades move to nearer colours and
 * colours to the middle of their shades. The colours keep their number and order throughout,
 * because each shade remembers its choice as an index.
 */
#include "tools/painting/few_colours.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
#include <unordered_map>

namespace {

// Together with the transparent colour this makes 256, so every number fits into a byte.
constexpr size_t kMost = 255; // plus the transparent colour
constexpr int kRefinements = 3;
// Ignores the two lowest bits of each channel: 0x81 and 0x83 are alike, 0x84 is not.
constexpr uint32_t kAlike = 0xFCFCFCFC; // colours that are equal in these bits are one shade

using Vector = std::array<float, 4>;

/** All pixels of about the same colour. */
struct Shade {
    // Holds a sum while pixels are being added and the mean after the division. The order is that
    // of the bytes, with alpha last.
    Vector colour{};
    float pixels = 0;
    uint8_t choice = 0;
};

float distance(const Vector& one, const Vector& other) {
    float sum = 0;
    for (int i = 0; i < 4; ++i) sum += (one[i] - other[i]) * (one[i] - other[i]);
    return sum;
}

/** A group of similar colours, which will be replaced by a single one. */
struct Box {
    // Finds the mean and the channel with the largest spread. There must be at least one shade, or
    // the mean would be divided by 0.
    explicit Box(std::span<Shade> all) : shades(all) {
        Vector squares{};
        float pixels = 0;
        for (const Shade& shade : shades) {
            pixels += shade.pixels;
            for (int i = 0; i < 4; ++i) {
                mean[i] += shade.colour[i] * shade.pixels;
                squares[i] += shade.colour[i] * shade.colour[i] * shade.pixels;
            }
        }
        for (int i = 0; i < 4; ++i) {
            mean[i] /= pixels;
            // The sum of the squared deviations, not their average, so boxes with many pixels are
            // split earlier. Single pixels of 10 and 20 give 500 - 15 * 15 * 2 = 50.
            const float spread = squares[i] - mean[i] * mean[i] * pixels;
            if (shades.size() < 2 || spread <= widest) continue;
            widest = spread;
            axis = i;
        }
    }

    std::span<Shade> shades;
    Vector mean{};
    float widest = 0;
    int axis = 0;
};

/** Splits the box with the largest differences until there are enough boxes. */
std::vector<Vector> cut(std::vector<Shade>& shades) {
    std::vector<Box> boxes;
    if (!shades.empty()) boxes.emplace_back(shades);
    while (!boxes.empty() && boxes.size() < kMost) {
        Box& box = *std::max_element(boxes.begin(), boxes.end(), [](const Box& a, const Box& b) {
            return a.widest < b.widest;
        });
        const auto middle =
            std::partition(box.shades.begin(), box.shades.end(), [&box](const Shade& shade) {
                return shade.colour[box.axis] < box.mean[box.axis];
            });
        const auto below = size_t(middle - box.shades.begin());
        if (below == 0 || below == box.shades.size()) break; // only rounding errors remain
        // The next line overwrites the span in `box`, so it is kept here. The new box is added
        // last, because growing the vector may invalidate the reference.
        const std::span<Shade> all = box.shades;
        box = Box(all.first(below));
        boxes.emplace_back(all.subspan(below));
    }
    std::vector<Vector> means;
    for (const Box& box : boxes) means.push_back(box.mean);
    return means;
}

/** Assigns the nearest colour to each shade, beginning with its last choice. */
void choose(std::vector<Shade>& shades, const std::vector<Vector>& colours) {
    // A colour can't be nearer than the chosen one if it is twice as far from that as the shade.
    std::vector<std::array<float, kMost>> limits(colours.size());
    // If a shade is 3 away from its colour and another colour is 6 away from that one, the other
    // is at least 3 away from the shade. In squares, 36 / 4 = 9 isn't below 9, so it is skipped.
    for (size_t i = 0; i < colours.size(); ++i)
        for (size_t other = 0; other < colours.size(); ++other)
            limits[i][other] = distance(colours[i], colours[other]) / 4; // of squares
    for (Shade& shade : shades) {
        float nearest = distance(shade.colour, colours[shade.choice]);
        for (size_t i = 0; i < colours.size(); ++i) {
            if (limits[shade.choice][i] >= nearest) continue;
            const float away = distance(shade.colour, colours[i]);
            if (away >= nearest) continue;
            nearest = away;
            shade.choice = uint8_t(i);
        }
    }
}

/** Moves each colour to the mean of its shades. */
void centre(const std::vector<Shade>& shades, std::vector<Vector>& colours) {
    std::vector<Shade> sums(colours.size());
    for (const Shade& shade : shades) {
        Shade& sum = sums[shade.choice];
        sum.pixels += shade.pixels;
        for (int i = 0; i < 4; ++i) sum.colour[i] += shade.colour[i] * shade.pixels;
    }
    for (size_t colour = 0; colour < colours.size(); ++colour)
        for (int i = 0; i < 4 && sums[colour].pixels > 0; ++i)
            colours[colour][i] = sums[colour].colour[i] / sums[colour].pixels;
}

} // namespace

FewColours::FewColours(const std::vector<uint32_t>& picture)
    : colours{0}, pixels(picture.size()), error(0) {
    std::vector<Shade> shades;
    std::vector<uint32_t> shadeOf(picture.size());
    std::unordered_map<uint32_t, uint32_t> known; // the numbers of the shades
    for (size_t place = 0; place < picture.size(); ++place) {
        const uint32_t pixel = picture[place];
        // Keeps number 0, the transparent colour, and has no part in the shades or the error.
        if (pixel == 0) continue;
        const auto [found, isNew] = known.try_emplace(pixel & kAlike, uint32_t(shades.size()));
        if (isNew) shades.emplace_back();
        shadeOf[place] = found->second;
        Shade& shade = shades[found->second];
        for (int part = 0; part < 4; ++part) shade.colour[part] += float(pixel >> 8 * part & 255);
        shade.pixels += 1;
    }
    for (Shade& shade : shades)
        for (float& part : shade.colour) part /= shade.pixels;

    // cut() needs a copy, as `shadeOf` refers to the shades by their position.
    std::vector<Shade> order = shades;
    std::vector<Vector> means = cut(order);
    for (int i = 0; i < kRefinements; ++i) {
        choose(shades, means);
        centre(shades, means);
    }
    // The colours have moved once more, so the choices have to be brought up to date.
    choose(shades, means);

    for (const Vector& mean : means) {
        uint32_t colour = 0;
        for (int part = 0; part < 4; ++part)
            colour |= uint32_t(std::clamp(mean[part] + 0.5f, 0.0f, 255.0f)) // sums are not exact
                      << 8 * part;
        // An alpha of at least 1 keeps each of these colours different from the transparent one.
        colours.push_back(std::max(colour, 1u << 24));
    }
    for (size_t place = 0; place < picture.size(); ++place)
        if (picture[place] != 0) pixels[place] = uint8_t(shades[shadeOf[place]].choice + 1);
    double painted = 0;
    for (const Shade& shade : shades) {
        // A quarter of the squared distance is the mean over the channels, so the root below is a
        // typical deviation per channel: 2 in all four gives 16 / 4 = 4, and then 2. It is
        // measured from the mean of each shade.
        error += distance(shade.colour, means[shade.choice]) * shade.pixels / 4;
        painted += shade.pixels;
    }
    if (painted > 0) error = std::sqrt(error / painted);
}
