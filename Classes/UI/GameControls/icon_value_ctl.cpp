/*
 * Fills the parts of an IconValueCtl, found by tag among its children, from one of three sources:
 * a kind of value, an item or a companion. Each initData first drops the former item, companion
 * and picture request, then shows or hides the parts and requests the new picture.
 * onAfterChildPrepared must run before that, because it finds the label and notes the size and
 * colour that the layout gave it. A click reaches openItemDesc when an item or a companion is set
 * together with a parent for the pop-up.
 */
#include "Classes/UI/GameControls/icon_value_ctl.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/buddy_desc_ctl.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/item_desc_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/role_attributes.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/log.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

// The numbers must agree with the tags in the layout, because the parts are looked up by them.
enum Tag {
    kAmount = 1,
    kKindPicture = 2,
    kThingPicture = 3,
    kName = 4,
    kMark = 5,
    kQualityFrame = 8,
    kLargePicture = 15,
};

constexpr int kBlinking = 1; // tag of a motion

} // namespace

IconValueCtl::IconValueCtl() = default;
IconValueCtl::~IconValueCtl() = default;

void IconValueCtl::onAfterChildPrepared() {
    label_ = NodeUtil::getChildByTag<CTTFLabel>(*this, kAmount);
    if (label_) {
        fontSize_ = label_->fontSize();
        labelColor_ = label_->color();
    } else {
        PYX::Log("IconValueCtl cannot find m_pLabel");
    }
    if (!childByTag(kKindPicture)) PYX::Log("IconValueCtl cannot find m_pImg");
    if (!childByTag(kQualityFrame)) PYX::Log("IconValueCtl cannot find m_pItemQualityImg");
}

void IconValueCtl::show(int tag, bool shown) {
    if (pane::Node* part = childByTag(tag)) part->setVisible(shown);
}

void IconValueCtl::initData(ValueIconShow kind, int value, bool marked) {
    value_ = value;
    kind_ = kind;
    forgetThing();
    const bool nothing = kind == ValueIcon_Water;
    show(kAmount, !nothing);
    show(kThingPicture, false);
    show(kQualityFrame, false);
    show(kMark, marked && !nothing);
    if (nothing) {
        for (int tag : {kName, kKindPicture, kLargePicture}) show(tag, false);
        return;
    }
    if (value && label_) label_->setText(IconMoneyConvert(value));
    // Kinds from ValueIcon_TextOnly on have neither a name nor a picture, so the empty text clears
    // the name of the former contents.
    showName(kind < ValueIcon_TextOnly ? ValueName(kind) : "");
    showKindPicture(kind);
}

void IconValueCtl::setPrice(int price) {
    initData(price > 0 ? ValueIcon_GoldIngots : ValueIcon_PaperMoney, std::abs(price));
    // Replaces the text from initData, which formats with IconMoneyConvert and leaves a price of 0
    // unwritten. A price of -350 becomes 350 of paper money.
    setString(MoneyConvert(std::abs(price)));
}

void IconValueCtl::showKindPicture(ValueIconShow kind) {
    const bool isPower = kind == ValueIcon_PowerRise || kind == ValueIcon_PowerFall;
    // Changes of power use the large picture if the layout has one, and otherwise the ordinary
    // one.
    const bool large = isPower && childByTag(kLargePicture);
    const bool any = kind < ValueIcon_TextOnly;
    show(kKindPicture, any && !large);
    show(kLargePicture, any && large);
    if (!any) return;
    const auto& paths = UIXMLMgr::sharedUIXMLMgr()->IconPath;
    if (kind < 0 || size_t(kind) >= paths.size() || paths[kind].IsEmpty()) {
        PYX::Log("IconValueCtl::initData cannot find strIconPath, valueClassify=[%d]", kind);
        return;
    }
    const auto sprite = pane::Weak(
        NodeUtil::getChildByTag<pane::Sprite>(*this, large ? kLargePicture : kKindPicture));
    // The callback holds the sprite weakly and tests it, because the node may be gone by the time
    // the picture arrives.
    picture_.load(paths[kind], [sprite, kind](pane::Texture* picture) {
        if (!picture)
            PYX::Log("IconValueCtl::setFuncImg cannot create pFuncImg ValueIconShow=[%d]", kind);
        else if (sprite)
            sprite->setTexture(picture);
    });
}

void IconValueCtl::initData(ItemAttribute* item, int count, pane::Node* popupParent, bool marked) {
    showCount(count);
    item_ = REF<ItemAttribute>::share(item);
    explainUnder(popupParent);
    if (!item) return;
    showThing(item->Name, item->IconPath, item->Quality);
    show(kMark, marked);
}

void IconValueCtl::initData(BuddyAttribute* buddy, int count, pane::Node* popupParent) {
    showCount(count);
    // Overrides showCount, which has just shown the amount: a single companion needs no number.
    show(kAmount, count > 1);
    buddy_ = REF<BuddyAttribute>::share(buddy);
    explainUnder(popupParent);
    if (buddy) showThing(buddy->Name, buddy->HeadIcon_ActionBar, int(buddy->RealQuality));
}

void IconValueCtl::showCount(int count) {
    forgetThing();
    show(kAmount, true);
    if (count) setValue(count);
    // setValue is skipped for 0, so the value is stored here while the text stays.
    value_ = count;
    show(kKindPicture, false);
    show(kLargePicture, false);
}

void IconValueCtl::showName(const char* name) {
    auto* label = NodeUtil::getChildByTag<CTTFLabel>(*this, kName);
    if (!label) return;
    label->setVisible(showName_);
    label->setText(showName_ ? name : "");
}

void IconValueCtl::showThing(const char* name, const char* path, int quality) {
    showName(name);
    const auto& missing = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    // Without a path of its own, the item or companion gets the first picture of ImgPath, if that
    // list has one.
    if (!*path && !missing.empty()) path = missing[0];
    show(kThingPicture, true);
    picture_.loadInto(NodeUtil::getChildByTag<pane::Sprite>(*this, kThingPicture), path,
                      "IconValueCtl::asynchItemIconShow cannot item img");
    auto* frame = NodeUtil::getChildByTag<pane::Sprite>(*this, kQualityFrame);
    if (!frame) return;
    pane::Texture* picture =
        pane::TextureStore::shared().load(numberedConfigText("QualityFrame/Q", quality));
    if (picture) frame->setTexture(picture);
    // Without a picture for this quality the frame is hidden, so that it can't show the quality of
    // the former contents.
    frame->setVisible(picture != nullptr);
}

void IconValueCtl::explainUnder(pane::Node* popupParent) {
    popupParent_ = popupParent;
    // Nothing here takes the flag back when later contents come without a pop-up, so
    // qkOnNativeTouchEvent has to test popupParent_ again.
    if (popupParent) addTouchFlags(kTakesClicks);
}

void IconValueCtl::forgetThing() {
    picture_.drop();
    item_ = nullptr;
    buddy_ = nullptr;
    popupParent_ = nullptr;
}

void IconValueCtl::setValue(int value) {
    value_ = value;
    setString(std::to_string(value).c_str());
}

void IconValueCtl::setString(const char* text) {
    if (label_)
        label_->setText(text);
    else
        PYX::Log("IconValueCtl::setString failed: should call initData() first");
}

void IconValueCtl::setStringColor(pane::Rgb color) {
    if (!label_) {
        PYX::Log("IconValueCtl::setString failed: should call initData() first");
        return;
    }
    // A running motion would tint the label back to the colour noted when it started, so it is
    // stopped first and begun again with the new colour.
    const bool blinks = label_->motionByTag(kBlinking);
    label_->stopMotionByTag(kBlinking);
    label_->setColor(color);
    if (blinks) blink(); // the blinking ends in the new colour
}

void IconValueCtl::blink() {
    if (!label_ || label_->motionByTag(kBlinking)) return;
    constexpr float kSeconds = 0.2f;
    std::vector<pane::Finite*> tints;
    // Two rounds of three tints last 6 * 0.2 = 1.2 seconds. The third tint of each round is the
    // label's present colour, so the blinking ends where it began.
    for (int round = 0; round < 2; ++round)
        for (pane::Rgb color : {text_colors::kGood, text_colors::kBad, label_->color()})
            tints.push_back(pane::tintTo(kSeconds, color));
    pane::Motion* blinking = pane::Sequence::create(tints);
    blinking->setTag(kBlinking);
    label_->run(blinking);
}

void IconValueCtl::checkChangeFontSize() {
    if (!label_) return;
    const float larger = kind_ == ValueIcon_PowerRise ? 17 : kind_ == ValueIcon_PowerFall ? 12 : 0;
    // The growth is added to the size noted from the layout, so repeated calls don't add up: 20
    // becomes 37 for a rise and 32 for a fall, and other kinds return to 20.
    label_->setFontSize(fontSize_ + larger);
    label_->setColor(kind_ == ValueIcon_PowerFall ? pane::Rgb{146, 145, 138} : labelColor_);
}

void IconValueCtl::openItemDesc() {
    if (item_) {
        auto* popup = PopupLayer::under<ItemDescCtl>(
            popupParent_, "IconValueCtl::getDescLayer() failed: cannot create m_sItemDescLayer");
        if (popup) popup->setItem(item_.get(), {}, this, {});
    } else if (buddy_) {
        auto* popup = PopupLayer::under<BuddyDescCtl>(
            popupParent_,
            "IconValueCtl::getBuddyDescLayer() failed: cannot create m_sBuddyDescLayer");
        if (popup) popup->setItem(buddy_.get(), this);
    }
}

void IconValueCtl::setColor(pane::Rgb color) {
    TintedBase::setColor(color);
    if (auto* ground = dynamic_cast<Tinted*>(NodeUtil::getBgImg(this))) ground->setColor(color);
}

void IconValueCtl::setOpacity(uint8_t opacity) {
    TintedBase::setOpacity(opacity);
    for (int tag : {NodeUtil::kBackgroundTag, int(kAmount), int(kKindPicture), int(kLargePicture),
                    int(kThingPicture), int(kQualityFrame)})
        if (auto* part = NodeUtil::getChildByTag<Tinted>(*this, tag)) part->setOpacity(opacity);
}

unsigned IconValueCtl::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    // Other events, and clicks with nothing to explain or no place for a pop-up, go on to
    // CommonNode.
    if (event != kTouchClick || !(item_ || buddy_) || !popupParent_)
        return CommonNode::qkOnNativeTouchEvent(point, event, touch);
    openItemDesc();
    return 0;
}

} // namespace Hollowmere
