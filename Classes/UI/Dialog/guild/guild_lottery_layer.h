/*
 * Declares the lottery window together with the state of a draw, which has to outlast single calls
 * because the light moves by timer and the prize arrives in an event of its own.
 */
#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/subject/guild_subject.h"

#include "engine/menu.h"
#include <array>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class IconValueCtl;

/** A wheel with eight prizes. A light moves over them and stops at the one the server sends. */
class GuildLotteryLayer : public GuildPopup {
public:
    static const LayoutNeeds kNeeds;

    ~GuildLotteryLayer() override;
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    static constexpr size_t kSlots = 8;
    static constexpr float kStep = 0.05f; // seconds

    void btnLotteryCallback(pane::Object*);
    void OnGuildChanged(GuildEvent event, int value, const XString& name);
    void refreshContributionValue();
    void enableDraw();
    void refreshAward(int level);
    void startLottery(int target);
    void updateSecs(float);
    void endLottery();
    void showLotteryAward();
    void tellPrize();
    void lightSlot();

    std::array<pane::Weak<pane::Sprite>, kSlots> slots_;
    std::array<pane::Weak<CTTFLabel>, kSlots> amounts_;
    // One request per slot, at the same index as slots_ and amounts_.
    std::array<PictureRequest, kSlots> pictures_;
    pane::Weak<CMenuTTFLabel> draw_;
    pane::Weak<IconValueCtl> contribution_, price_;
    pane::Weak<pane::Node> light_;
    size_t slot_ = 0; // position of the light, kept between two draws
    size_t target_ = 0;
    // Counts arrivals at slot 0 during this draw: at 3 the light slows down, above 3 it may stop.
    int laps_ = 0;
    float step_ = kStep;
    // The last prize received, valid for telling only while isUntold_ is set.
    int prizeKind_ = 0, prizeAmount_ = 0;
    bool isUntold_ = false;
    PYX::Subscription ofGuild_;
};

} // namespace Hollowmere
