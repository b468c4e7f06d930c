/*
 * Runs the dialog of one pack download, from its start to a single answer. start registers
 * onDownloadAssembleProgress with the AssembleManager, whose reports then move the bar and the
 * marker until finish closes the dialog and passes the result on. The destructor withdraws the
 * same method, so that the manager doesn't report to a destroyed layer.
 */
#include "Classes/UI/Dialog/loading/download_assemble_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/messages.h"
#include "Classes/files/assemble_manager.h"
#include "engine/loop.h"
#include "engine/progress.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {
constexpr float kTipSeconds = 5;
} // namespace

const LayoutNeeds DownloadAssembleLayer::kNeeds =
    NeedsOf<DownloadAssembleLayer>("ui/config/ui_config_download_assemble.xml")
        .part(101, &DownloadAssembleLayer::bar_)
        .part(102, &DownloadAssembleLayer::marker_)
        .part(103, &DownloadAssembleLayer::status_)
        .part(105, &DownloadAssembleLayer::hint_)
        .callback("btnClose", &DownloadAssembleLayer::DownloadLayerClose)
        .callback("DownloadLayerClose", &DownloadAssembleLayer::DownloadLayerClose);

DownloadAssembleLayer* DownloadAssembleLayer::create() {
    pane::Node* parent = mainScreen();
    if (!parent) parent = pane::Loop::shared().runningScreen();
    return makeFromLayout<DownloadAssembleLayer>(parent);
}

DownloadAssembleLayer::~DownloadAssembleLayer() {
    if (const auto manager = manager_.lock())
        manager->Withdraw({this, &DownloadAssembleLayer::onDownloadAssembleProgress});
}

int DownloadAssembleLayer::start(const XString& pack, const GameContent::ContentAnswer& answer) {
    // The answer is stored before the download starts, so a report that arrives during the call
    // below already finds it.
    answer_ = answer;
    const std::shared_ptr<AssembleManager> manager = GameContent::shared()->get_AssembleManager();
    manager_ = manager;
    return manager->DownloadAssemble(pack,
                                     {this, &DownloadAssembleLayer::onDownloadAssembleProgress});
}

bool DownloadAssembleLayer::initAfterCreate() {
    // Later positions are computed from this start and not from the previous position, so it must
    // be read before the first report moves the marker.
    if (marker_) markerStart_ = marker_->position().x;
    if (!tips_.load()) return false;
    // The first tip is set directly and doesn't wait for the five-second schedule.
    showTips(0);
    schedule(&DownloadAssembleLayer::showTips, kTipSeconds);
    return true;
}

void DownloadAssembleLayer::showTips(float) {
    const XString tip = tips_.random();
    if (hint_ && !tip.IsEmpty()) hint_->setText(tip);
}

void DownloadAssembleLayer::DownloadLayerClose(pane::Object*) {
    // The dialog closes when the next report arrives.
    ask(this, TR("您现在就要取消下载更新包吗？\n取消下载后游戏将不能继续进行！"),
        [] { GameContent::shared()->get_AssembleManager()->CancelDownloadAssemble(false); },
        {.title = TR("取消下载"), .isBadNews = true});
}

void DownloadAssembleLayer::onDownloadAssembleProgress(int done, int total, const XString& text) {
    if (total == AssembleManager::kFailed) {
        // A failure ends the dialog once the player has closed the message. If tell returns false
        // there is no message to wait for, so finish is called directly and the caller still gets
        // its answer. The text is captured by copy, because the reference may be gone by then.
        if (!tell(this, text, [this, text] { finish(text, false); },
                  {.title = TR("下载中断"), .isBadNews = true}))
            finish(text, false);
        return;
    }
    if (status_ && !text.IsEmpty()) status_->setText(text);
    // Such a report carries just a text. Leaving here also avoids a division by zero, and keeps 0
    // of 0 from passing as a finished download below.
    if (total <= 0) return;
    if (done > 0 && bar_) {
        // For 30 of 120 the share is 0.25: the bar shows 25 percent and the marker stands a
        // quarter of the bar's width from its start.
        const float share = float(done) / float(total);
        bar_->setPercentage(share * 100);
        if (marker_)
            marker_->setPosition(
                {markerStart_ + share * bar_->contentSize().width, marker_->position().y});
    }
    if (done == total) finish(text, true);
}

void DownloadAssembleLayer::finish(const XString& text, bool succeeded) {
    // Leaving the parent may release the last other reference, yet answer_ is still needed
    // afterwards.
    const pane::Own<DownloadAssembleLayer> held = this;
    removeFromParent();
    // The answer is taken out before it is called, so a second finish would find nothing to call.
    if (const auto answer = std::exchange(answer_, nullptr)) answer(text, succeeded);
}

} // namespace Hollowmere
