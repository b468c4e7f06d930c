#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "engine/tinted.h"
#include "framework/reference.h"

namespace Hollowmere {

class CTTFLabel;

/** What is counted. The first ones are the currencies, by their MoneyClassify. */
enum ValueIconShow : int32_t {
    kShowPaperMoney = 0,
    kShowGoldIngots = 1,
    kShowGhostCrystals = 2,
    kShowWater = 8, // shows nothing at all: water is free
    kShowRice,
    kShowVegetables,
    kShowFish,
    kShowMeat,
    kShowRecipes,
    kShowForgeStones,
    kShowHomeCrystals,
    kShowSkySoul,
    kShowSkillPoints,
    kShowBagSpace,
    kShowSkyLamps,
    kShowEarthSoul,
    kShowStamina,
    kShowPrestige,
    kShowExperience,
    kShowPhosphor,
    kShowLifeSoul,
    kShowContribution,
    kShowPowerRise = 28,
    kShowPowerFall = 29,
    kLastValueIcon = 29,
    kShowTextOnly = 30, // and whatever lies beyond
};

/** An amount beside the picture of what is counted: a value of the hero, an item or a companion.
 *
 * Items and companions explain themselves when they are pressed, once they know the node under
 * which their pop-up may lie. An amount of 0 leaves the text alone: `setString` then says what
 * stands there. Parts that the layout lacks are not missed. */
class IconValueCtl : public CommonNode, public pane::TintedBase {
public:
    IconValueCtl();
    ~IconValueCtl() override;

    /** Its parts are there. */
    void onAfterChildPrepared();
    /** From the next `initData` on the name stands beside the amount. */
    void setShowName(bool shown) { showName_ = shown; }

    void initData(ValueIconShow kind, int value, bool marked = false);
    void initData(ItemAttribute* item, int count, pane::Node* popupParent, bool marked = false);
    void initData(BuddyAttribute* buddy, int count, pane::Node* popupParent);

    /** A price as the settings have it: above 0 it is in ingots, else minus the paper money. */
    void setPrice(int price);

    int value() const { return value_; }
    void setValue(int value);
    void setString(const char* text);
    pane::Rgb layoutColor() const { return labelColor_; }
    void setStringColor(pane::Rgb color);
    /** Calls attention to the amount. */
    void blink();
    /** Gives changes of the fighting power their larger letters. */
    void checkChangeFontSize();
    /** Explains the item or the companion. */
    void openItemDesc();

    /** The colour reaches the ground alone, the opacity also the amount and its picture. */
    void setColor(pane::Rgb color) override;
    void setOpacity(uint8_t opacity) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void show(int tag, bool shown);
    void showCount(int count);
    void showName(const char* name);
    void showKindPicture(ValueIconShow kind);
    void showThing(const char* name, const char* picture, int quality);
    void explainUnder(pane::Node* popupParent);
    void forgetThing();

    int value_ = 0;
    ValueIconShow kind_ = kShowPaperMoney;
    bool showName_ = false;
    float fontSize_ = 0; // of the layout, as is the colour
    pane::Rgb labelColor_;
    pane::Weak<CTTFLabel> label_;
    PictureRequest picture_;
    REF<ItemAttribute> item_;
    REF<BuddyAttribute> buddy_;
    pane::Weak<pane::Node> popupParent_;
};

} // namespace Hollowmere
