/*
 * Checks what DataGather passes on to an installed AnalyticsService. A Recorder installs itself,
 * turns the calls it receives into lines of text, and the test compares the whole list, order
 * included, after a run of calls.
 */
#include "Classes/application/data_gather.h"

#include <gmock/gmock.h>

namespace {

struct Recorder : AnalyticsService {
    std::vector<std::string> calls;

    Recorder() { DataGather::install(this); }
    ~Recorder() override { DataGather::install(nullptr); }
    void start(void*) override {}
    void setAccount(const char* id) override { calls.push_back(std::string("account ") + id); }
    void setAccountValue(const char* name, const char* value) override {
        calls.push_back(std::string(name) + " " + value);
    }
    void reportMission(const char* step, const char* id, const char* cause) override {
        calls.push_back(std::string(step) + " " + id + " " + cause);
    }
    void reportEvent(const char*, const Parameters&) override {}
};

TEST(DataGather, ReportsNothingBeforeTheAccountIsKnown) {
    Recorder service;
    DataGather::PlayerSetLevel(5);
    DataGather::AccountSetIDEx("a/b", "vy", "s=1?");
    DataGather::PlayerSetSex(3);
    DataGather::AccountSetIDEx("a", "", "s");
    DataGather::TaskDiscard(12, "tired");
    DataGather::UnInit();
    DataGather::PlayerSetLevel(6);
    // In the account '/', '=' and '?' become '+', while the server line keeps them, and an empty
    // middle part disappears with its '@'. Levels 5 and 6 leave no line, since one precedes the
    // first account and the other follows UnInit.
    EXPECT_THAT(service.calls, testing::ElementsAre("account a+b@vy@s+1+", "server s=1?", "sex 0",
                                                    "account a@s", "server s", "failed 12 tired"));
}

} // namespace
