#pragma once

#include "tools/painting/canvas.h"

#include <algorithm>
#include <utility>
#include <vector>

/** An array of numbers with several channels for each pixel, which can be blurred together. */
template <int channels>
class Field {
public:
    explicit Field(const Canvas::Area& covered)
        : area(covered), width(area.right - area.left), height(area.bottom - area.top),
          values(static_cast<size_t>(width * height * channels)) {}

    /** The values of the pixel, or of the nearest pixel inside the area. */
    float* at(int x, int y) {
        const int column = std::clamp(x - area.left, 0, width - 1);
        const int row = std::clamp(y - area.top, 0, height - 1);
        return &values[static_cast<size_t>((row * width + column) * channels)];
    }

    /** Approximates a Gaussian blur by three passes of running means in each direction. */
    void soften(int reach) {
        for (int direction = 0; direction < 2; ++direction) {
            for (int pass = 0; pass < 3; ++pass) average(reach);
            transpose();
        }
    }

private:
    /** Replaces each value by the mean of those above and below it. It adds whole rows, because a
     *  processor adds several independent numbers at once. */
    void average(int reach) {
        keep();
        const size_t length = static_cast<size_t>(width * channels);
        const auto row = [&](int y) {
            return &before[static_cast<size_t>(std::clamp(y, 0, height - 1)) * length];
        };
        std::vector<float> sums(length);
        for (int y = -reach; y < reach; ++y)
            for (size_t i = 0; i < length; ++i) sums[i] += row(y)[i];
        const float share = 1.0f / static_cast<float>(2 * reach + 1);
        for (int y = 0; y < height; ++y) {
            const float *next = row(y + reach), *last = row(y - reach);
            float* means = &values[static_cast<size_t>(y) * length];
            for (size_t i = 0; i < length; ++i) {
                const float sum = sums[i] + next[i];
                means[i] = sum * share;
                sums[i] = sum - last[i];
            }
        }
    }

    /** Keeps the values in `before`, for a pass that writes all of them. */
    void keep() {
        values.swap(before);
        values.resize(before.size());
    }

    void transpose() {
        keep();
        const float* from = before.data();
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x, from += channels)
                std::copy_n(from, channels,
                            &values[static_cast<size_t>((x * height + y) * channels)]);
        std::swap(width, height);
    }

    Canvas::Area area;
    int width, height;
    std::vector<float> values, before;
};
