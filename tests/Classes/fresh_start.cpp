#include "Classes/att/attribute_content.h"
#include "engine/loop.h"
#include "engine/motion_runner.h"

#include <gtest/gtest.h>
#include <memory>

using namespace Hollowmere;

namespace {

/** Tests fill the tables as they need them, and some put off calls that nobody waits for. In one
 *  process the next test would find both. */
struct FreshStart : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        pane::Loop::shared().motions().removeAll();
        std::destroy_at(&theAtt);
        std::construct_at(&theAtt);
    }
};

[[maybe_unused]] const bool listens = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    return true;
}();

} // namespace
