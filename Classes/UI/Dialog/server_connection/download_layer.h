#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/update/update_worker.h"

#include <memory>

namespace pane {
class ProgressBar;
}

namespace Hollowmere {

class CommonSprite;
class CTTFLabel;

/** Shows the splash pictures, then the progress of the update, and asks the player where necessary.
 *
 *  A worker thread does the slow jobs. Each frame handles the events on its board and starts the
 *  next job; after the last one follows the login. */
class CDownloadLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static CDownloadLayer* create(pane::Node* scene);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void enter() override;
    void exit() override;
    void update(float) override;
    void keyBack() override;

private:
    using Answer = void (CDownloadLayer::*)(unsigned result);

    void startFlashAuth();
    void startUpdateFlow();
    void startCheckUpdate();
    void handOver();
    void loadNewFiles();
    void setSlowFrames(bool slow);

    void showProgress(const UpdateBoard::News& news);
    void offerClient();
    /** With `seconds`, the installation starts by itself after that time. */
    void offerInstallation(float seconds);
    /** Starts the action of button 1; on a metered network, asks the player first. */
    void startDownload(Answer start);

    /** A button without a text is left out; with `seconds`, button 1 presses itself. */
    void ask(Answer answer, const char* text, const char* title, const char* button1,
             const char* button2, float seconds = 0);
    void askToTryAgain(const char* text, const char* button);
    void askForNetwork(const char* text);
    void onNoNetCallback(unsigned result);
    void onNoWifiCallback_DownloadUpdate(unsigned result);
    void onNoWifiCallback_DownloadApk(unsigned result);
    void onMarketCallback(unsigned result);
    void onInstallApkCallback(unsigned result);
    void onInstallApkCallback_Affirm(unsigned result);
    void onBreakDownloadCallback(unsigned result);
    bool goesOn(unsigned result);

    std::unique_ptr<UpdateWorker> worker_; // created after the splash pictures
    bool slowFrames_ = false;
    float markerStart_ = 0;

    // Children
    pane::ProgressBar* bar_ = nullptr;
    CommonSprite* marker_ = nullptr;
    CTTFLabel* status_ = nullptr;
    CTTFLabel* version_ = nullptr;
    CommonSprite* firstSplash_ = nullptr;
    CommonSprite* secondSplash_ = nullptr;
};

} // namespace Hollowmere
