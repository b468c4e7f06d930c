#include "engine/device.h"
#include "host/known_accounts.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

namespace {

struct Desk : pane::Device {
    TemporaryFolder folder;
    pane::XString writablePath() override { return folder.path().c_str(); }
};

TEST(KnownAccounts, AreSavedAndReadableOnlyByTheUser) {
    Desk desk;
    pane::Device::install(&desk);
    const host::KnownAccounts::Account made = host::KnownAccounts().quickAccount();
    EXPECT_TRUE(host::KnownAccounts().lastWasQuick());
    host::KnownAccounts().rememberName("青灯客");
    EXPECT_STREQ(host::KnownAccounts().lastName(), "青灯客");
    EXPECT_FALSE(host::KnownAccounts().lastWasQuick());
    EXPECT_EQ(made.name.view().substr(0, 6), "quick-");
    EXPECT_TRUE(host::KnownAccounts().quickAccount().name == made.name);
    EXPECT_TRUE(host::KnownAccounts().quickAccount().password == made.password);
    EXPECT_EQ(std::filesystem::status(desk.folder / "accounts").permissions(),
              std::filesystem::perms::owner_all);
    pane::Device::install(nullptr);
}

} // namespace
