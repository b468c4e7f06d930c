#pragma once

#include "tools/painting/canvas.h"

#include <algorithm>
#include <cmath>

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

    /** Approximates a Gaussian blur by three passes of running means. */
    void soften(int reach) {
        for (int pass = 0; pass < 3; ++pass) {
            average(height, width * channels, width, channels, reach);
            average(width, channels, height, width * channels, reach);
        }
    }

private:
    void average(int lines, int lineStep, int length, int step, int reach) {
        std::vector<float> line(static_cast<size_t>(length + 2 * reach + 1));
        const float share = 1.0f / static_cast<float>(2 * reach + 1);
        for (int number = 0; number < lines * channels; ++number) {
            float* first =
                &values[static_cast<size_t>(number / channels * lineStep + number % channels)];
            for (int place = 0; place < static_cast<int>(line.size()); ++place)
                line[static_cast<size_t>(place)] =
                    first[std::clamp(place - reach, 0, length - 1) * step];
            const float* source = line.data();
            float sum = 0;
            for (int place = 0; place < 2 * reach; ++place) sum += source[place];
            for (int place = 0; place < length; ++place, ++source) {
                sum += source[2 * reach];
                first[place * step] = sum * share;
                sum -= source[0];
            }
        }
    }

    Canvas::Area area;
    int width, height;
    std::vector<float> values;
};
