/*
 * Reads sound files as 16-bit samples and checks their loudness, the seam of the repeating music,
 * and that the names in the data lead to files.
 */
#include "framework/whole_file.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>
#include <regex>

namespace fs = std::filesystem;

static const fs::path assets = "package/assets";

// Skips a header of fixed length and takes the rest as samples, without an odd last byte. A file
// of 44 bytes or fewer gives none, so its peak is 0 and the loudness test fails.
static std::vector<int16_t> Samples(const fs::path& file) {
    constexpr size_t header = 44;
    const std::string bytes = PYX::WholeFile(file);
    if (bytes.size() <= header) return {};
    std::vector<int16_t> samples((bytes.size() - header) / sizeof(int16_t));
    memcpy(samples.data(), bytes.data() + header, samples.size() * sizeof(int16_t));
    return samples;
}

TEST(Sounds, AreAudibleAndNotClipped) {
    for (const auto& file : fs::directory_iterator(assets / "sound")) {
        SCOPED_TRACE(file.path());
        int peak = 0;
        // Samples are widened to int, so that the absolute value of -32768 fits.
        for (const int sample : Samples(file)) peak = std::max(peak, std::abs(sample));
        EXPECT_GT(peak, 32767 / 5);
        EXPECT_LT(peak, 32767 * 0.89) << "less than 1 dB below full scale";
    }
}

TEST(Sounds, MusicRepeatsWithoutAClick) {
    for (const char* name : {"valley", "battle", "reel"}) {
        SCOPED_TRACE(name);
        const std::vector<int16_t> samples =
            Samples(assets / "sound" / (name + std::string(".wav")));
        constexpr size_t around = 1000;
        ASSERT_GT(samples.size(), around);
        int usual = 0;
        for (size_t i = 1; i < around; ++i) {
            const size_t before = samples.size() - i;
            usual = std::max({usual, std::abs(samples[i] - samples[i - 1]),
                              std::abs(samples[before] - samples[before - 1])});
        }
        // The step from the last sample back to the first may be no bigger than the largest step
        // near either end.
        EXPECT_LE(std::abs(samples.front() - samples.back()), usual);
    }
}

TEST(Sounds, ExistForAllNamesInTheData) {
    const std::regex quoted("\"(sound/[^\"]*)\"");
    for (const char* naming : {"config/qk_client.xml", "config/qk_client_game.xml",
                               "db/skillattribute.xml", "ui/config/ui_config_common.xml"}) {
        const std::string text = PYX::WholeFile(assets / naming);
        std::sregex_iterator name(text.begin(), text.end(), quoted);
        // A file in which no name is found would otherwise pass without any check.
        EXPECT_NE(name, std::sregex_iterator()) << naming;
        for (; name != std::sregex_iterator(); ++name)
            EXPECT_TRUE(fs::exists(assets / (*name)[1].str())) << naming << ": " << (*name)[1];
    }
}
