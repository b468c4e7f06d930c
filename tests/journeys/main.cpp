#include "tests/journeys/journey.h"
#include "tests/support/seed.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <string_view>
#include <unistd.h>

/** journey PACKAGE PICTURES FILE [WIDTH HEIGHT]
 *
 *  The folder served/ beside FILE has the files of the HTTP server. If FILE is -, the steps are
 *  read from the input and each one is answered; served/ is then in the current folder. */
int main(int count, char** arguments) {
    if (count != 4 && count != 6) {
        fputs("usage: journey PACKAGE PICTURES FILE [WIDTH HEIGHT]\n", stderr);
        return 2;
    }
    Journey::Options options;
    options.package = std::filesystem::absolute(arguments[1]);
    options.pictures = arguments[2];
    options.served = std::filesystem::path(arguments[3]).parent_path() / "served";
    if (count == 6) {
        options.width = atoi(arguments[4]);
        options.height = atoi(arguments[5]);
    }
    char folder[] = "/tmp/journey-XXXXXX";
    if (!mkdtemp(folder)) return 2;
    options.data = folder;
    options.seed = Seed();
    options.typed = std::string_view(arguments[3]) == "-";

    std::ifstream file(arguments[3]);
    std::string failure = "cannot read the file";
    if (file || options.typed) failure = Journey(options).play(options.typed ? std::cin : file);
    std::filesystem::remove_all(folder);
    if (failure.empty()) return 0;
    fprintf(stderr, "%s: %s\n", arguments[3], failure.c_str());
    return 1;
}
