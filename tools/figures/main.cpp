/*
 * Chooses figures and effects by the command line and saves them in one of four ways: package
 * files, separate samples, a crowd or a gallery of portraits. The descriptions are read from the
 * current folder, and the chosen entries are pointers into the workshop, which lives until the end
 * of main. The exit code is 2 for wrong usage and 1 for an exception that arrives here.
 */
#include "tools/figures/portrait.h"
#include "tools/figures/sheet.h"
#include "tools/painting/painters.h"

#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>

namespace fs = std::filesystem;

int main(int count, char** arguments) try {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    const bool gallery = words.size() >= 2 && words[0] == "--portraits",
               crowd = words.size() >= 2 && words[0] == "--crowd",
               samples = gallery || crowd || (words.size() >= 2 && words[0] == "--samples");
    if (!samples && words.size() != 1) {
        std::fputs("usage: make_figures PACKAGE_ASSETS_FOLDER | --samples FOLDER [NAME...] | "
                   "--crowd PICTURE [NAME...] | --portraits PICTURE [NAME...]\n",
                   stderr);
        return 2;
    }
    const Workshop workshop(".");
    std::vector<const Entry*> things;
    // Names start at the third word. Without them everything is chosen, which includes the package
    // mode with its single word.
    for (const auto* all : {&workshop.figures(), &workshop.effects()})
        for (const Entry& thing : *all)
            if (words.size() < 3 ||
                std::find(words.begin() + 2, words.end(), thing.name) != words.end())
                things.push_back(&thing);
    if (crowd || gallery) {
        // These two modes paint figures into one picture, so words[1] is a file here and effects
        // are dropped.
        std::erase_if(things, [](const Entry* thing) { return thing->kind == "effect"; });
        gallery ? saveGallery(Studio("."), things, words[1])
                : saveCrowd(workshop, things, words[1]);
        return 0;
    }
    const std::string folder = samples ? words[1] : words[0];
    const auto name = [&](size_t number) { return things[number]->name; };
    paintAll(things.size(), name, [&](size_t number) {
        const Entry& thing = *things[number];
        const std::string sample = folder + "/" + thing.name + ".png";
        // The name of an entry may contain folders, so the parent of the sample is created first.
        if (samples) fs::create_directories(fs::path(sample).parent_path());
        if (thing.kind == "effect")
            samples ? saveSample(thing, sample) : saveEffect(thing, folder);
        else
            samples ? saveSample(workshop, thing, sample) : saveFigure(workshop, thing, folder);
    });
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
