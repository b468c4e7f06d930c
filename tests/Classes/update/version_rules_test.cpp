/*
 * Checks the rules that pick an update from a version list and that number resource packs, without
 * a server or files. Each case passes through choose(), which parses the entries, reads the offers
 * at a fixed time and condenses the result into a Choice that can be compared and printed.
 */
#include "Classes/update/update_records.h"

#include <gmock/gmock.h>

#include <ctime>

using namespace Hollowmere;

namespace {

// A fixed time keeps the cases with dates from changing their result as the years pass.
constexpr time_t kNow = 1'500'000'000; // in July 2017

struct Choice {
    int client; // version of the newer client
    int patch;  // version of the next patch; 0 for none
    std::string file;
    bool operator==(const Choice&) const = default;
    friend void PrintTo(const Choice& choice, std::ostream* out) {
        *out << "client " << choice.client << ", patch " << choice.patch << " " << choice.file;
    }
};

// Version -1 stands for no installed patch in the cases below.
versioninfo_tuple at(int version, const char* file = "", const char* md5 = "") {
    return {version, 0, file, md5};
}

/** Chooses an update from these entries. Entries without a "Begin" are valid since 2010. */
Choice choose(const std::string& entries, const versioninfo_tuple& installed) {
    pyx_singlebyte::XmlParse list;
    EXPECT_TRUE(list.Parse(("<list>" + entries + "</list>").c_str())) << entries;
    // An empty "Begin" is still found and stays empty, so the case without a beginning isn't
    // turned into a valid one.
    for (const auto& entry : list.get_Children())
        if (!entry->FindAttrib("Begin")) entry->AddAttrib("Begin") = "2010/1/1 0:0:0";
    const UpdateOffers offers = ReadVersionList(list, installed, kNow);
    const versioninfo_tuple* patch = ChoosePatch(offers.patches, installed.version);
    // There may be no suitable patch; the null pointer then becomes version 0 and an empty file
    // name.
    return {offers.client.version, patch ? patch->version : 0, patch ? patch->file.c_str() : ""};
}

TEST(VersionRules, ChooseTheNextPatch) {
    // The entries are out of order on purpose: with version 3 installed, 4 must be chosen although
    // 6 comes first. With version 2 nothing fits, as 4 needs 3.
    const std::string chain = R"(<p Ver="6" DependVersion="5" File="6"/>)"
                              R"(<p Ver="4" DependVersion="3" File="4"/>)"
                              R"(<p Ver="5" DependVersion="4" File="5"/>)";
    // The installed version alone doesn't decide: version 3 is offered again if its MD5 or file
    // differs. Of two entries for version 3 the last counts, so "a" leads to "b" but "b" never
    // back to "a". The client's version is 20335, which is why a maximum of 20335 includes it and
    // 20334 doesn't.
    const struct {
        const char* what;
        std::string entries;
        versioninfo_tuple installed;
        Choice expected;
    } cases[] = {
        {"an empty list", "", at(-1), {0, 0, ""}},
        {"a chain begins at its lower end", chain, at(3), {0, 4, "4"}},
        {"and goes on", chain, at(5), {0, 6, "6"}},
        {"a chain with a gap", chain, at(2), {0, 0, ""}},
        {"a full patch before one that needs it",
         R"(<p Ver="7" File="7"/><p Ver="8" DependVersion="7" File="8"/>)",
         at(-1),
         {0, 7, "7"}},
        {"an older one", R"(<p Ver="2" File="a"/>)", at(3), {0, 0, ""}},
        {"the installed one", R"(<p Ver="3" File="a" MD5="x"/>)", at(3, "a", "x"), {0, 0, ""}},
        {"the installed one, issued again",
         R"(<p Ver="3" File="a" MD5="y"/>)",
         at(3, "a", "x"),
         {0, 3, "a"}},
        {"the last of two of one version",
         R"(<p Ver="3" File="a"/><p Ver="3" File="b"/>)",
         at(3, "a"),
         {0, 3, "b"}},
        {"and no return to the first",
         R"(<p Ver="3" File="a"/><p Ver="3" File="b"/>)",
         at(3, "b"),
         {0, 0, ""}},
        {"one that needs itself", R"(<p Ver="3" DependVersion="3" File="a"/>)", at(-1), {0, 0, ""}},
        {"no file", R"(<p Ver="3"/>)", at(-1), {0, 0, ""}},
        {"for this client",
         R"(<p Ver="-1" Version="9" MinClientVersion="20300" MaxClientVersion="20335" File="a"/>)",
         at(-1),
         {0, 9, "a"}},
        {"for older clients",
         R"(<p Ver="-1" Version="9" MinClientVersion="20300" MaxClientVersion="20334" File="a"/>)",
         at(-1),
         {0, 0, ""}},
        {"without a beginning", R"(<p Ver="3" Begin="" File="a"/>)", at(-1), {0, 0, ""}},
        {"not yet", R"(<p Ver="3" Begin="2018-1-1 0:0:0" File="a"/>)", at(-1), {0, 0, ""}},
        {"no more", R"(<p Ver="3" End="2017/1/1 0:0:0" File="a"/>)", at(-1), {0, 0, ""}},
        {"still", R"(<p Ver="3" End="2018.1.1 0:0:0" File="a"/>)", at(-1), {0, 3, "a"}},
        {"the newest client",
         R"(<c ClientVersion="20337"/><c ClientVersion="20336"/><c ClientVersion="20335"/>)",
         at(-1),
         {20337, 0, ""}},
    };
    for (const auto& [what, entries, installed, expected] : cases)
        EXPECT_EQ(choose(entries, installed), expected) << what;
}

TEST(VersionRules, ResourcePacksAreNumberedByTheirFolder) {
    // Only a number that forms the whole folder name counts, so "x12totalinnerdata" gives 0.
    // Negative numbers, 99999 and other file names give 0 as well.
    const struct {
        const char* place;
        int number;
    } cases[] = {
        {"12/totalinnerdata.pak", 12}, {"3/totalinnerdata.zip", 3}, {"totalinnerdata.pak", 0},
        {"/totalinnerdata.pak", 0},    {"a/totalinnerdata", 0},     {"-1/totalinnerdata", 0},
        {"99999/totalinnerdata", 0},   {"1/other.pak", 0},          {"x12totalinnerdata", 0},
    };
    for (const auto& [place, number] : cases) EXPECT_EQ(PackNumber(place), number) << place;
}

} // namespace
