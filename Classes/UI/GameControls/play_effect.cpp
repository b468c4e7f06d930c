/*
 * Plays short animations on the nodes of dialogs: effects from files, a rising text for a gain,
 * and a stamp that shrinks onto its place. The effects all pass through playEffect, and the
 * overloads of playGain end in the one that takes a string. Tags on the text and on the stamp's
 * motion show what is still running: a new gain replaces the old text, while a running stamp is
 * left alone.
 */
#include "Classes/UI/GameControls/play_effect.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/map/shape_function.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

void playEffect(pane::Node* node, DialogEffect effect, pane::Vec2 point, float scale) {
    constexpr int kAboveAll = 1000;
    const auto& files = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    // An index past the end of the list plays nothing.
    if (effect < files.size())
        ShapeFunction::AddDelayRemoveShape(node, files[effect], point, kAboveAll, scale, false);
}

void playFlash(pane::Node* thing, float scale) {
    if (!thing) return;
    const pane::Size size = thing->contentSize();
    playEffect(thing, kFlashEffect, {size.width / 2, size.height / 2}, scale);
}

static constexpr int kGain = 0x6a; // tag

void endGain(pane::Node* thing) {
    if (thing) thing->removeChildByTag(kGain);
}

void playGain(pane::Node* thing, const char* gain, float flash) {
    constexpr int kAboveEffects = 1001;
    constexpr float kRises = 0.35f, kFades = 0.25f; // seconds
    constexpr float kFrom = 0.5f;
    constexpr float kStart = 0.2f, kEnd = 0.6f; // below a label on the upper edge of the thing
    if (!thing) return;
    const pane::Size size = thing->contentSize();
    const float middle = size.width / 2;
    playFlash(thing, flash);
    auto* text = dynamic_cast<CTTFLabel*>(
        UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("risen_by", nullptr));
    if (!text) return;
    // Two gains in quick succession would overlap, so the earlier text goes first. It is found by
    // the tag that each text gets below.
    endGain(thing);
    text->setTag(kGain);
    text->setText(gain);
    text->setPosition({middle, kStart * size.height});
    text->setScale(kFrom);
    thing->addChild(text, kAboveEffects);
    // Three motions run side by side. In the first 0.35 s the text grows from half to full size
    // and rises from 20% to 60% of the height; the sequence waits 1.4 - 0.25 = 1.15 s, fades for
    // 0.25 s and removes the text.
    text->run(pane::scaleTo(kRises, 1, 1));
    text->run(pane::Ease::create(pane::moveTo(kRises, {middle, kEnd * size.height}),
                                 pane::ease::backOut));
    text->run(pane::Sequence::create(
        {pane::delay(kGainSeconds - kFades), pane::fadeOut(kFades), pane::removeSelf()}));
}

void playGain(pane::Node* thing, int gain) {
    playGain(thing, ("+" + std::to_string(gain)).c_str());
}

void playGain(pane::Node* thing, int statistic, int gain, float flash) {
    pyx_singlebyte::XString text;
    text.Format("%s +%d", StatisticName(statistic, true), gain);
    playGain(thing, text.c_str(), flash);
}

void playStamp(pane::Node* stamp) {
    constexpr float kFrom = 2, kSeconds = 0.5f, kRate = 5;
    constexpr int kStamping = 1;
    // This test must come before the scale is read: during the motion the scale is still enlarged,
    // and would be taken for the one in the layout.
    if (!stamp || stamp->motionByTag(kStamping)) return;
    const float x = stamp->scaleX(), y = stamp->scaleY(); // the scale in the layout
    stamp->setVisible(true);
    stamp->setScaleX(kFrom * x);
    stamp->setScaleY(kFrom * y);
    pane::Motion* falls =
        pane::Ease::create(pane::scaleTo(kSeconds, x, y), pane::ease::rateIn, kRate);
    falls->setTag(kStamping);
    stamp->run(falls);
    // The effect belongs to the parent, because the stamp's position is given in the parent's
    // coordinates and the stamp itself is still scaled.
    playEffect(stamp->parent(), kStampEffect, stamp->position());
}

} // namespace Hollowmere
