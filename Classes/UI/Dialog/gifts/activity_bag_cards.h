#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CActivityCommonPageScroll;
class CMenuTTFLabel;
class CTTFLabel;
class CommonSprite;
struct BuddyAttribute;

/** A companion that belongs to the gift of a VIP level. */
class CActivityVipBagPageScrollUnit : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void fill(unsigned buddy, const char* picture);

private:
    void enterCallback(pane::Object*);

    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CTTFLabel> promise_;
    std::string promised_; // the text of the layout
    PictureRequest request_;
};

/** A companion that joins after three quests. A quest can also be completed for ingots. */
class CActivityTaskBagPageScrollUnit : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void fill(unsigned buddy, const char* picture, CActivityCommonPageScroll& page);

private:
    static constexpr size_t kQuests = 3;

    void enterCallback(pane::Object*);
    void btnAwardOne(pane::Object*) { CompleteMissionByBuddyID(0); }
    void btnAwardTwo(pane::Object*) { CompleteMissionByBuddyID(1); }
    void btnAwardThree(pane::Object*) { CompleteMissionByBuddyID(2); }
    void btnGo(pane::Object* button);
    void CompleteMissionByBuddyID(size_t quest);

    const BuddyAttribute* record() const;
    /** Returns whether the quest is completed. */
    bool fillQuest(size_t quest, uint32_t mission, CActivityCommonPageScroll& page);
    void stampOnce(CommonSprite* stamp, size_t quest);
    void showRecruit(bool ready);

    unsigned buddy_ = 0;
    pane::Weak<CMenuTTFLabel> recruit_;
    pane::Weak<pane::Node> hint_;
    pane::Weak<pane::Sprite> picture_;
    PictureRequest request_;
    pane::Weak<CommonSprite> allDone_;
};

} // namespace Hollowmere
