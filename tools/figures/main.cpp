#include "tools/figures/sheet.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <thread>

namespace fs = std::filesystem;

/** Free threads take the next figure. */
static void forEach(const std::vector<const Entry*>& figures,
                    const std::function<void(const Entry&)>& make) {
    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::vector<std::thread> painters(std::max(1u, std::thread::hardware_concurrency()));
    for (std::thread& painter : painters)
        painter = std::thread([&] {
            for (size_t number; !failed && (number = next++) < figures.size();) try {
                    make(*figures[number]);
                } catch (const std::exception& error) {
                    std::fprintf(stderr, "%s\n", error.what());
                    failed = true;
                }
        });
    for (std::thread& painter : painters) painter.join();
    if (failed) std::exit(1);
}

int main(int count, char** arguments) try {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    const bool samples = words.size() >= 2 && words[0] == "--samples";
    if (!samples && words.size() != 1) {
        std::fputs("usage: make_figures PACKAGE_ASSETS_FOLDER | --samples FOLDER [FIGURE...]\n",
                   stderr);
        return 2;
    }
    const Workshop workshop(".");
    std::vector<const Entry*> figures;
    for (const Entry& figure : workshop.figures())
        if (figure.kind == "figure" &&
            (words.size() < 3 ||
             std::find(words.begin() + 2, words.end(), figure.name) != words.end()))
            figures.push_back(&figure);
    const std::string folder = samples ? words[1] : words[0];
    fs::create_directories(folder);
    forEach(figures, [&](const Entry& figure) {
        if (samples)
            saveSample(workshop, figure, folder + "/" + figure.name + ".png");
        else
            saveFigure(workshop, figure, folder);
    });
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
