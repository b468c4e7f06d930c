/*
 * Decides whether data packs must be downloaded, asks the player, and reports through an answer
 * function whether the game may go on. Both checks reduce their request to the missing packs, then
 * pass through a question to a download with a progress dialog. Single files are handed to the
 * file manager, which uses the game connection. The rest looks after the thread that loads the
 * tables and the file cache that the engine's file utilities borrow.
 */
#include "Classes/application/content.h"

#include "Classes/UI/Dialog/loading/download_assemble_layer.h"
#include "Classes/application/down_file_manager.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/files/assemble_manager.h"
#include "Classes/files/cache_file_utils.h"
#include "Classes/files/pack_files.h"
#include "Classes/unit/scene_directory.h"
#include "engine/file_utils.h"
#include "engine/texture.h"
#include "framework/at_work.h"
#include "framework/translation.h"

#include <chrono>
#include <optional>

namespace Hollowmere {

namespace {

using Packs = std::vector<AssembleManager::AssembleInfo>;

void tellLoading() {
    inform(TR("数据包正在下载，请稍后再试"));
}

// The cached entries are purged first, so that the scene directory is read with fresh lookups that
// can find the files of the new packs.
void readNewMaps() {
    FileUtils::sharedFileUtils()->purgeCachedEntries();
    SceneDirectory::shared()->LoadSceneFromDirectory();
}

/** Downloads all packs one after the other; the dialog shows the progress of the last one. */
void download(const Packs& packs, const GameContent::ContentAnswer& answer) {
    const auto manager = GameContent::shared()->get_AssembleManager();
    DownloadAssembleLayer* dialog = DownloadAssembleLayer::create();
    // The answer must still be given when no dialog can be made, or the caller would wait for it
    // in vain. The list must not be empty, as its last pack is used here and below.
    if (!dialog) {
        answer(PYX::FormatTranslated("%s下载失败，请稍后重试", packs.back().name.c_str()), false);
        return;
    }
    // These packs get no callback, so their failure shows only in the check after the last one.
    // With three packs, the first two are started here and the third by the dialog.
    for (size_t i = 0; i + 1 < packs.size(); ++i) manager->DownloadAssemble(packs[i].name, nullptr);
    const int state = dialog->start(packs.back().name, [=](const XString& text, bool succeeded) {
        // The last pack may be complete although an earlier one has failed.
        XString missing;
        for (const auto& pack : packs) {
            XString length;
            if (manager->GetAssembleState(pack.name, length) == AssembleManager::kMissing)
                missing = pack.name;
        }
        if (succeeded && !missing.IsEmpty())
            return answer(PYX::FormatTranslated("%s下载失败，请稍后重试", missing.c_str()), false);
        // Reached only if the last pack succeeded and none of the others is missing.
        if (succeeded) readNewMaps();
        answer(text, succeeded);
    });
    // Here kMissing means that the download has begun and the callback will answer later. In the
    // other states the dialog has nothing to show and is removed; if the pack is already loading,
    // the player gets a notice and the answer is not called.
    if (state == AssembleManager::kMissing) return;
    dialog->removeFromParent();
    if (state == AssembleManager::kLoading)
        tellLoading();
    else
        answer(TR("数据包已经下载完毕"), true);
}

void offer(const XString& text, const Packs& packs, const GameContent::ContentAnswer& answer) {
    ask(Asker::always(), text, [=] { download(packs, answer); },
        {.yes = TR("立刻下载"), .no = TR("以后再说"), .title = TR("更 新"), .onNo = [=] {
             answer(TR("您已经取消了数据包下载"), false);
         }});
}

} // namespace

GameContent::GameContent()
    : downFiles_(std::make_shared<DownFileManager>()),
      assembles_(std::make_shared<AssembleManager>()) {}

GameContent::~GameContent() = default;

// False means that the answer will not be called: either there is none, or the pack is already
// loading. When nothing has to be downloaded, the answer is called before this returns; otherwise
// it follows the player's choice.
bool GameContent::CheckAndDownloadAssemble(const char* pack, const ContentAnswer& answer) {
    if (!answer) return false;
    if (!pack || !*pack) {
        answer(TR("数据包无需下载"), true);
        return true;
    }
    AssembleManager::AssembleInfo info;
    info.name = pack;
    switch (assembles_->GetAssembleState(info.name, info.length)) {
    case AssembleManager::kLoading:
        tellLoading();
        return false;
    case AssembleManager::kMissing:
        offer(PYX::FormatTranslated("继续游戏需要立刻下载一个大约%s大小的更新包(%s)\n开始下载吗？",
                                    info.length.c_str(), info.name.c_str()),
              {info}, answer);
        return true;
    default:
        answer(TR("数据包已经下载完毕"), true);
        return true;
    }
}

bool GameContent::CheckAndDownloadAssemble(int level, const ContentAnswer& answer) {
    if (!answer) return false;
    Packs packs;
    assembles_->GetAssemblesByLevel(level, packs);
    bool loading = false;
    std::erase_if(packs, [&](const auto& pack) {
        // Noted before the pack is dropped from the list, because afterwards only missing packs
        // are left. With one pack missing, one loading and one complete, the list shrinks to the
        // missing one and the loading one is passed over.
        loading |= pack.state == AssembleManager::kLoading;
        return pack.state != AssembleManager::kMissing;
    });
    // A single pack takes the other overload, which looks up its state again and words the
    // question for one pack.
    if (packs.size() == 1) return CheckAndDownloadAssemble(packs.front().name.c_str(), answer);
    if (packs.empty() && loading) {
        tellLoading();
        return false;
    }
    if (packs.empty()) {
        answer(TR("数据包已经下载完毕"), true);
        return true;
    }
    XString list;
    for (const auto& pack : packs)
        list += PYX::FormatTranslated("一个大约%s大小的更新包(%s)，", pack.length.c_str(),
                                      pack.name.c_str());
    offer(PYX::FormatTranslated("继续游戏需要立刻下载%s\n开始下载吗？", list.c_str()), packs,
          answer);
    return true;
}

void GameContent::DownFile(const char* path, const FileAnswer& answer) {
    downFiles_->DownFile(path, answer);
}

void GameContent::DownListFile(const char* path, const FileAnswer& answer) {
    downFiles_->DownListFile(path, answer);
}

void GameContent::uncacheFile(const char* path) {
    // The cache exists only between openFileCache and closeFileCache. The texture is removed in
    // either case, so the next use loads the file anew.
    if (fileCache_) fileCache_->uncacheFile(path);
    pane::TextureStore::shared().remove(path);
}

void GameContent::initializePak2FileSystem() {
    _InitPak2_FileSys();
}

void GameContent::initializeGlobalAtt() {
    using namespace std::chrono_literals;
    // Waiting for zero seconds only polls. Without this return, assigning a new future would block
    // until the running loader had finished, as the futures of std::async do. Once a load is
    // finished, a further call loads the tables again.
    if (tableLoader_.valid() && tableLoader_.wait_for(0s) != std::future_status::ready) return;
    // The AtWork object is made in the capture, on the calling thread, so it exists before the
    // loader starts to run.
    tableLoader_ = std::async(std::launch::async,
                              [work = std::optional<PYX::AtWork>(std::in_place)]() mutable {
                                  ConfigLoaderThread();
                                  work.reset(); // released here: the future keeps this function
                              });
}

void GameContent::reloadGlobalAttr() {
    theAtt.Reload(true, true, true);
}

void GameContent::waitForTables() {
    // Waiting leaves the future valid, unlike get, so this can be called repeatedly and
    // initializeGlobalAtt can still poll it.
    if (tableLoader_.valid()) tableLoader_.wait();
}

void GameContent::openFileCache() {
    if (fileCache_) return;
    fileCache_ = std::make_unique<QVCacheFileUtils>();
    FileUtils::sharedFileUtils()->setCache(fileCache_.get());
}

void GameContent::closeFileCache() {
    if (!fileCache_) return;
    // The file utilities hold a plain pointer to the cache, so it is taken from them before the
    // cache is destroyed.
    FileUtils::sharedFileUtils()->setCache(nullptr);
    fileCache_.reset();
}

} // namespace Hollowmere
