#include "Classes/UI/Controller/touch_dispatcher.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/att/attribute_content.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/motion_runner.h"
#include "engine/texture.h"

#include <gtest/gtest.h>

using namespace Hollowmere;

namespace {

/** Resets global state after each test, because the tests of a suite share one process. Tests
 *  change the tables, add download folders, and leave loading screens, textures and delayed
 *  actions. */
struct FreshStart : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        c_fSlidingDistance = usualSliding; // large screens raise it
        LoadingLayer::s_SetLoading(nullptr);
        pane::Loop::shared().motions().removeAll();
        pane::TextureStore::destroy();
        FileUtils& files = *FileUtils::sharedFileUtils();
        for (const XString& path : files.getDownloadPath()) files.removeDownloadPath(path);
        std::destroy_at(&theAtt);
        std::construct_at(&theAtt);
    }

    const float usualSliding = c_fSlidingDistance;
};

[[maybe_unused]] const bool listens = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    return true;
}();

} // namespace
