#pragma once

#include "Classes/UI/GameControls/main_func_btn.h"

#include <memory>

namespace Hollowmere {

struct QVTipinfoEntry;

/** The button of a tip: runs its action or shows its text. */
class TipinfoBtn : public MainFuncBtn {
public:
    static TipinfoBtn* create(const std::shared_ptr<QVTipinfoEntry>& entry) {
        return pane::pooled<TipinfoBtn>(entry);
    }
    bool init(const std::shared_ptr<QVTipinfoEntry>& entry);
    using MainFuncBtn::init;

    int64_t get_TipId() const;
    void activate() override;

private:
    std::shared_ptr<QVTipinfoEntry> entry_;
};

} // namespace Hollowmere
