/*
 * Writes pictures as PNG files, either in true colour or with a palette. Both ways first build the
 * rows in memory, each led by its filter byte, and then hand them to a PngFile. That writes the
 * signature and header when it is made, takes further chunks through add(), and compresses the
 * rows in finish(), which also ends the file and so must come last.
 */
#include "tools/painting/png_file.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <fstream>
#include <libdeflate.h>
#include <memory>
#include <stdexcept>

namespace {

using Bytes = std::vector<uint8_t>;
using Pixel = std::array<uint8_t, 4>; // red, green, blue, alpha; not premultiplied
constexpr size_t Alpha = 3;

enum ColourType : uint8_t { Indexed = 3, TrueColour = 6 };
enum Filter : uint8_t { None = 0, Paeth = 4 };

// Divides by the opacity with rounding: a part of 64 at alpha 128 becomes (64 * 255 + 64) / 128 =
// 128. Parts above their alpha are capped at 255, and alpha 0 gives zeros instead of a division by
// zero.
Pixel plain(uint32_t premultiplied) {
    const uint32_t alpha = premultiplied >> 24;
    const auto part = [&](int shift) {
        return alpha ? uint8_t(std::min(255u,
                                        ((premultiplied >> shift & 255) * 255 + alpha / 2) / alpha))
                     : uint8_t(0);
    };
    return {part(16), part(8), part(0), uint8_t(alpha)};
}

// PNG wants the highest byte first: 258 becomes 0, 0, 1, 2.
void addNumber(Bytes& bytes, uint32_t number) {
    for (const int shift : {24, 16, 8, 0}) bytes.push_back(uint8_t(number >> shift));
}

class PngFile {
public:
    PngFile(const std::string& file, int width, size_t height, ColourType type)
        : name_(file), out_(file, std::ios::binary) {
        out_.write("\x89PNG\r\n\x1a\n", 8);
        Bytes header;
        addNumber(header, uint32_t(width));
        addNumber(header, uint32_t(height));
        header.insert(header.end(), {8, type, 0, 0, 0}); // bits of a part; the usual methods
        add("IHDR", header);
    }
    void add(const char* kind, const Bytes& content) {
        // The checksum covers the kind and the content but not the length, so these two are joined
        // first.
        Bytes chunk(kind, kind + 4);
        chunk.insert(chunk.end(), content.begin(), content.end());
        Bytes length, check;
        addNumber(length, uint32_t(content.size()));
        addNumber(check, libdeflate_crc32(0, chunk.data(), chunk.size()));
        for (const Bytes* part : {&length, &chunk, &check})
            out_.write(reinterpret_cast<const char*>(part->data()), std::streamsize(part->size()));
    }
    /** Each row begins with its filter. */
    void finish(const Bytes& rows) {
        constexpr int kLevel = 7; // level 12 takes twice as long and saves one byte in twenty
        const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> packer(
            libdeflate_alloc_compressor(kLevel), libdeflate_free_compressor);
        // Room for the worst case, cut to the real size after packing.
        Bytes packed(libdeflate_zlib_compress_bound(packer.get(), rows.size()));
        packed.resize(libdeflate_zlib_compress(packer.get(), rows.data(), rows.size(),
                                               packed.data(), packed.size()));
        add("IDAT", packed);
        add("IEND", {});
        // The stream remembers a failure to open or write, so one check at the end covers the
        // whole file.
        if (!out_.flush()) throw std::runtime_error(name_ + " can't be written");
    }

private:
    std::string name_;
    std::ofstream out_;
};

/** The PNG format's guess of a value from those to the left, above, and above the left one. */
int guess(int left, int above, int corner) {
    const int sum = left + above - corner;
    const int toLeft = std::abs(sum - left), toAbove = std::abs(sum - above),
              toCorner = std::abs(sum - corner);
    // Ties must be settled in this order, left, above, corner, because readers of the file make
    // the same guess.
    if (toLeft <= toAbove && toLeft <= toCorner) return left;
    return toAbove <= toCorner ? above : corner;
}

/** What to add to the guess, for a value that may be wrong by `loss`. It is a multiple of
 *  2 * loss + 1, so that few different numbers are written, which are packed well. */
int difference(int value, int guessed, int loss) {
    const int exact = value - guessed, step = 2 * loss + 1;
    // With a loss of 1 the step is 3: an exact 5 becomes 6, and -4 becomes -3. With a loss of 0
    // nothing changes.
    const int rough = (std::abs(exact) + loss) / step * step * (exact < 0 ? -1 : 1);
    // A rounded sum outside a byte would wrap around: for 255 guessed as 250, 6 would give 256,
    // thus 0, so the exact 5 is kept.
    return guessed + rough < 0 || guessed + rough > 255 ? exact : rough;
}

} // namespace

void savePng(const std::string& file, int width, const std::vector<uint32_t>& picture) {
    const size_t columns = size_t(width), height = picture.size() / columns;
    // The zeros stand for the neighbours outside the picture, as the format demands. The first
    // entry is never written, so it stays zero when the rows are swapped.
    std::vector<Pixel> above(columns + 1), row(columns + 1); // the first one is left of the picture
    Bytes rows;
    for (size_t y = 0; y < height; ++y) {
        rows.push_back(Paeth);
        for (size_t x = 0; x < columns; ++x) {
            const Pixel pixel = plain(picture[y * columns + x]);
            for (size_t part = 0; part < 4; ++part) {
                const bool exact = part == Alpha || pixel[Alpha] == 0;
                const int guessed = guess(row[x][part], above[x + 1][part], above[x][part]);
                const int change = difference(pixel[part], guessed, exact ? 0 : 1);
                // Keeps the value that a reader will decode, not the original. Later guesses start
                // from it, so the errors don't add up.
                row[x + 1][part] = uint8_t(guessed + change);
                // Negative changes wrap, -3 to 253; readers add modulo 256.
                rows.push_back(uint8_t(change));
            }
        }
        std::swap(above, row);
    }
    PngFile(file, width, height, TrueColour).finish(rows);
}

void savePng(const std::string& file, int width, const std::vector<uint8_t>& pixels,
             const std::vector<uint32_t>& colours) {
    const size_t columns = size_t(width), height = pixels.size() / columns;
    Bytes palette, alphas, rows;
    for (const uint32_t colour : colours) {
        const Pixel entry = plain(colour);
        palette.insert(palette.end(), entry.begin(), entry.begin() + 3);
        alphas.push_back(entry[3]);
    }
    // The number of pixels must be a multiple of the width, or the iterator would miss the end.
    for (auto row = pixels.begin(); row != pixels.end(); row += width) {
        rows.push_back(None);
        rows.insert(rows.end(), row, row + width);
    }
    PngFile out(file, width, height, Indexed);
    // The format wants the palette before its opacities, and both before the pixels.
    out.add("PLTE", palette);
    out.add("tRNS", alphas);
    out.finish(rows);
}
