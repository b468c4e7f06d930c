// Paints what the maps of the game show below PACKAGE_ASSETS_FOLDER/scene, from the descriptions in
// this folder, which is also the working folder. notation.md tells how they are written.

#include "tools/scenes/preview.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <jpeglib.h>
#include <mutex>
#include <thread>

namespace fs = std::filesystem;

namespace {

void saveJpeg(Canvas& canvas, const std::string& file) {
    std::FILE* stream = std::fopen(file.c_str(), "wb");
    if (!stream) throw std::runtime_error(file + " cannot be written");
    jpeg_compress_struct encoder;
    jpeg_error_mgr errors;
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    jpeg_stdio_dest(&encoder, stream);
    encoder.image_width = unsigned(canvas.width());
    encoder.image_height = unsigned(canvas.height());
    encoder.input_components = 4;
    encoder.in_color_space = JCS_EXT_BGRX;
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, 84, true);
    jpeg_start_compress(&encoder, true);
    std::vector<uint32_t> row;
    canvas.eachPixel([&](int, int, uint32_t pixel) {
        row.push_back(pixel);
        if (int(row.size()) < canvas.width()) return;
        JSAMPROW bytes = reinterpret_cast<JSAMPROW>(row.data());
        jpeg_write_scanlines(&encoder, &bytes, 1);
        row.clear();
    });
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    std::fclose(stream);
}

void save(Canvas& canvas, const fs::path& file) {
    fs::create_directories(file.parent_path());
    file.extension() == ".jpg" ? saveJpeg(canvas, file) : canvas.save(file);
}

/** Free threads take the next picture. */
void paintAll(const Package& package,
              const std::function<void(const std::string&, Canvas)>& receive) {
    auto next = package.pictures.begin();
    std::mutex mutex;
    std::vector<std::thread> painters(std::max(1u, std::thread::hardware_concurrency()));
    for (std::thread& painter : painters)
        painter = std::thread([&] {
            while (true) {
                std::unique_lock lock(mutex);
                if (next == package.pictures.end()) return;
                const auto& [file, paint] = *next++;
                lock.unlock();
                receive(file, paint());
            }
        });
    for (std::thread& painter : painters) painter.join();
}

void makePackage(const Descriptions& all, const fs::path& assets) {
    Package package;
    for (const Entry& map : all.maps) setStage(all, map, package);
    for (const auto& [file, words] : package.texts) {
        fs::create_directories((assets / file).parent_path());
        std::ofstream(assets / file) << words;
    }
    paintAll(package, [&](const std::string& file, Canvas canvas) { save(canvas, assets / file); });
}

/** Pictures of the named maps as a player sees them: at their left end, in the middle and at the
 * right. */
void savePreviews(const Descriptions& all, const fs::path& folder,
                  const std::vector<std::string>& names) {
    for (const Entry& map : all.maps) {
        if (!names.empty() &&
            std::find(names.begin(), names.end(), text(map, "file")) == names.end())
            continue;
        Package package;
        const Stage stage = setStage(all, map, package);
        std::map<std::string, std::shared_ptr<Canvas>> painted;
        std::mutex mutex;
        paintAll(package, [&](const std::string& file, Canvas canvas) {
            const std::lock_guard lock(mutex);
            painted[file] = std::make_shared<Canvas>(std::move(canvas));
        });
        const double wide = stage.size.x - Stage::kWidth, high = stage.size.y - Stage::kHeight;
        const int views = wide > 0 ? 1 + int(std::ceil(wide / 860)) : 1;
        for (int number = 0; number < views; ++number)
            save(*std::make_unique<Canvas>(preview(
                     stage, painted, {views > 1 ? wide * number / (views - 1) : 0, high * 0.55})),
                 folder / (stage.file + std::to_string(number) + ".png"));
    }
}

} // namespace

int main(int count, char** arguments) {
    try {
        const Descriptions all = readDescriptions(textsIn("."));
        if (count == 2) {
            makePackage(all, arguments[1]);
        } else if (count > 2 && std::string_view(arguments[1]) == "--preview") {
            savePreviews(all, arguments[2], {arguments + 3, arguments + count});
        } else {
            std::fputs("usage: make_scenes PACKAGE_ASSETS_FOLDER | --preview FOLDER [MAP...]\n",
                       stderr);
            return 2;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
