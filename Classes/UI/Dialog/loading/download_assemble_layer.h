#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/loading/tips.h"
#include "Classes/application/content.h"

namespace pane {
class ProgressBar;
}

namespace Hollowmere {

class CTTFLabel;
class CommonSprite;

/** Shows the download of a resource pack, and calls back when it has arrived or failed. */
class DownloadAssembleLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static DownloadAssembleLayer* create();
    ~DownloadAssembleLayer() override;

    /** Starts the download; `answer` is called once. Returns the manager's result. */
    int start(const XString& pack, const GameContent::ContentAnswer& answer);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void onDownloadAssembleProgress(int done, int total, const XString& text);

private:
    void showTips(float);
    void DownloadLayerClose(pane::Object* sender);
    void finish(const XString& text, bool succeeded);

    std::weak_ptr<AssembleManager> manager_; // weak, because the scene may outlive the application
    GameContent::ContentAnswer answer_;
    Tips tips_;
    pane::Weak<pane::ProgressBar> bar_;
    pane::Weak<CommonSprite> marker_;
    pane::Weak<CTTFLabel> status_;
    pane::Weak<CTTFLabel> hint_;
    float markerStart_ = 0;
};

} // namespace Hollowmere
