#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "engine/tinted.h"
#include "framework/reference.h"

namespace Hollowmere {

class CTTFLabel;

/** The kinds of values. The first ones are the currencies, numbered by MoneyClassify. */
enum ValueIconShow : int32_t {
    ValueIcon_PaperMoney = 0,
    ValueIcon_GoldIngots = 1,
    ValueIcon_GhostCrystals = 2,
    ValueIcon_Water = 8, // nothing is shown, because water is free
    ValueIcon_Rice,
    ValueIcon_Vegetables,
    ValueIcon_Fish,
    ValueIcon_Meat,
    ValueIcon_Recipes,
    ValueIcon_ForgeStones,
    ValueIcon_HomeCrystals,
    ValueIcon_SkySoul,
    ValueIcon_SkillPoints,
    ValueIcon_BagSpace,
    ValueIcon_SkyLamps,
    ValueIcon_EarthSoul,
    ValueIcon_Stamina,
    ValueIcon_Prestige,
    ValueIcon_Experience,
    ValueIcon_Phosphor,
    ValueIcon_LifeSoul,
    ValueIcon_Contribution,
    ValueIcon_PowerRise = 28,
    ValueIcon_PowerFall = 29,
    ValueIcon_Last = 29,
    ValueIcon_TextOnly = 30, // also used for all higher numbers
};

/** An amount beside the picture of what is counted: a value of the hero, an item or a companion.
 *
 * A press on an item or a companion opens its pop-up, if `popupParent` was given. An amount of 0
 * does not change the text, so that `setString` can show another one. All parts of the layout are
 * optional. */
class IconValueCtl : public CommonNode, public pane::TintedBase {
public:
    IconValueCtl();
    ~IconValueCtl() override;

    /** Called when its parts exist. */
    void onAfterChildPrepared();
    /** Shows the name beside the amount, from the next `initData` on. */
    void setShowName(bool shown) { showName_ = shown; }

    void initData(ValueIconShow kind, int value, bool marked = false);
    void initData(ItemAttribute* item, int count, pane::Node* popupParent, bool marked = false);
    void initData(BuddyAttribute* buddy, int count, pane::Node* popupParent);

    /** A price in the form of the settings: above 0 ingots, below 0 paper money. */
    void setPrice(int price);

    int value() const { return value_; }
    void setValue(int value);
    void setString(const char* text);
    pane::Rgb layoutColor() const { return labelColor_; }
    void setStringColor(pane::Rgb color);
    /** Highlights the amount. */
    void blink();
    /** Uses larger letters for changes of the fight power. */
    void checkChangeFontSize();
    /** Opens the pop-up of the item or the companion. */
    void openItemDesc();

    /** The colour applies to the background only, the opacity also to the amount and picture. */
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
    ValueIconShow kind_ = ValueIcon_PaperMoney;
    bool showName_ = false;
    float fontSize_ = 0; // size and colour in the layout
    pane::Rgb labelColor_;
    pane::Weak<CTTFLabel> label_;
    PictureRequest picture_;
    REF<ItemAttribute> item_;
    REF<BuddyAttribute> buddy_;
    pane::Weak<pane::Node> popupParent_;
};

} // namespace Hollowmere
