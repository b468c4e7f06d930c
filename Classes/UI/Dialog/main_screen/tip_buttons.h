#pragma once

#include "Classes/unit/Forward.h"
#include "engine/node.h"

#include <cstdint>
#include <memory>

namespace Hollowmere {

class CMainGameLayer;
class TipinfoBtn;
enum TipInfoEvent : int32_t;

/** The part of the main screen with a button for each of the hero's tips: some in the bar of tips,
 *  others always visible. Each place shows five, the newest first. */
class TipButtons {
protected:
    TipButtons() = default;
    ~TipButtons() = default;
    void showAllTips();
    void onTipInfoChanged(TipInfoEvent event, int64_t id);
    void btnTipinfoCallback(pane::Object*);

    pane::Weak<pane::Node> tipRow_; // the tips that are always visible

private:
    CMainGameLayer& display(); // the main screen that contains this part
    pane::Node* tipBar();
    void addTip(const std::shared_ptr<QVTipinfoEntry>& entry, bool first);
    TipinfoBtn* findTip(int64_t id);
    void refreshTips(bool isNew);

    int foremost_ = 0; // z of the newest button
};

} // namespace Hollowmere
