#pragma once

#include "Classes/unit/Forward.h"
#include "engine/node.h"

#include <cstdint>
#include <memory>

namespace Hollowmere {

class CMainGameLayer;
class TipinfoBtn;
enum TipInfoEvent : int32_t;

/** The part of the main screen that has a button for each of the hero's tips: some in the bar of
 *  the tips, some always in view. Five of each can be seen, the newest first. */
class TipButtons {
protected:
    TipButtons() = default;
    ~TipButtons() = default;
    void showAllTips();
    void onTipInfoChanged(TipInfoEvent event, int64_t id);
    void btnTipinfoCallback(pane::Object*);

    pane::Weak<pane::Node> tipRow_; // the tips that are always in view

private:
    CMainGameLayer& display(); // of which this is a part
    pane::Node* tipBar();
    void addTip(const std::shared_ptr<QVTipinfoEntry>& entry, bool first);
    TipinfoBtn* findTip(int64_t id);
    void refreshTips(bool isNew);

    int foremost_ = 0; // z of the newest button
};

} // namespace Hollowmere
