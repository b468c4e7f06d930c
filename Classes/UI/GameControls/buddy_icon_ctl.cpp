/*
 * Shows the hero or a buddy as an icon made of tagged child nodes and reports taps through
 * m_BuddyEvent. setBindUnit is the centre: it stores the unit, fills the name, level and
 * profession that are switched on, follows level changes and has updateIconShow place the head and
 * quality frame. The kind and the two show flags must therefore be set before a unit is bound.
 * setEnable and setLocked write the same flag, which decides whether touches count.
 */
#include "Classes/UI/GameControls/buddy_icon_ctl.h"

#include "Classes/UI/Controller/choose_frame.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/lead_hero.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

using pane::Node;
using pane::Texture;
using pyx_singlebyte::XString;

namespace {

enum Tag {
    kName = 1,
    kHead = 3,
    kLock = 4,
    kFrameOfChosen = 5,
    kLevel = 6,
    kProfession = 7,
    kQualityFrame = 8,
    kInFormation = 13,
    kLevelGround = 16,
    kProfessionGround = 17,
};

Texture* pictureOf(const char* key, int number) {
    return pane::TextureStore::shared().load(numberedConfigText(key, number));
}

} // namespace

BuddyIconCtl::BuddyIconCtl() {
    setTouchFlags(kTakesClicks | kTakesDoubleClicks);
}

// The kind is checked but not kept. Success also sets the inset with which head, frame and lock
// are fitted.
bool BuddyIconCtl::initWithIconClassify(BuddyIconClassify classify) {
    if (classify < BuddyIcon_First || classify > BuddyIcon_Last) {
        PYX::Log("BuddyIconCtl::initWithBgFile faild: error iconClassify=[%d] with tag=[%d]",
                 classify, getUITag());
        return false;
    }
    m_InnerInset = {5, 5};
    return true;
}

void BuddyIconCtl::setBindUnit(const std::shared_ptr<QVEquipableUnit>& unit) {
    // Binding the same unit again changes nothing, so a new head picture needs a call of
    // updateIconShow.
    if (unit == m_pBindUnit) return;
    m_pBindUnit = unit;
    // Dropped before the new unit is examined, so that an icon without a unit or record follows no
    // levels.
    levels_.reset();
    const BattleAttribute* record = unit ? unit->get_BattleAttribute() : nullptr;
    if (m_bShowName) setTitle(unit ? unit->get_Name() : XString());
    if (m_bShowLev) {
        // A null record counts as false and hides all four parts.
        for (int tag : {kLevel, kProfession, kLevelGround, kProfessionGround}) show(tag, record);
        if (const auto hero = record ? leadHero() : nullptr)
            levels_ = hero->SingleValueChanged.subscribe({this, &BuddyIconCtl::OnLevChanged});
        if (record) showLevel(record->Level);
        auto* sign = NodeUtil::getChildByTag<pane::Sprite>(*this, kProfession);
        Texture* picture =
            sign && record ? pictureOf("fightscene/ProfessionIcon", record->Profession) : nullptr;
        if (picture) sign->setTexture(picture);
    }
    updateIconShow();
}

void BuddyIconCtl::updateIconShow() {
    const BattleAttribute* record = m_pBindUnit ? m_pBindUnit->get_BattleAttribute() : nullptr;
    if (!record) {
        removeChildByTag(kHead);
        removeChildByTag(kQualityFrame);
        return;
    }
    if (record->HeadIcon.IsEmpty()) {
        PYX::Log("cannot find buddy or hero's head icon from unit id=[%d]",
                 int(m_pBindUnit->get_UnitId()));
        return;
    }
    Texture* head =
        pane::TextureStore::shared().load(DressedPicture(*m_pBindUnit, record->HeadIcon));
    if (!head) {
        PYX::Log("BuddyIconCtl::updateIconShow failed: cannot find icon path [%s]",
                 record->HeadIcon.c_str());
        return;
    }
    putIconPicture(*this, kHead, 0, head, m_InnerInset);
    constexpr int kHeroQuality = 4;
    const auto* buddy = dynamic_cast<const QVBuddyUnit*>(m_pBindUnit.get());
    const BuddyAttribute* kind = buddy ? buddy->get_BuddyAttribute() : nullptr;
    // A unit that is not a buddy, such as the hero, has no quality of its own here and gets the
    // frame numbered 4.
    Texture* frame = pictureOf("BuddyQualityFrame/Q", kind ? int(kind->RealQuality) : kHeroQuality);
    if (frame) putIconPicture(*this, kQualityFrame, 1, frame, m_InnerInset);
}

void BuddyIconCtl::OnLevChanged(SingleValueClassify kind, int level, int unitIndex,
                                ValueChangedEvent) {
    const auto hero = leadHero();
    // The change names a unit by its index, and it may be another one than this icon's. Comparing
    // the unit found there with the bound one keeps a foreign level off the label.
    if (kind == SingleValue_HeroLevel && hero &&
        hero->get_EquipableUnit(unsigned(unitIndex)) == m_pBindUnit)
        showLevel(level);
}

void BuddyIconCtl::show(int tag, bool shown) {
    if (Node* part = childByTag(tag)) part->setVisible(shown);
}

void BuddyIconCtl::showText(int tag, const char* text) {
    if (auto* label = NodeUtil::getChildByTag<CTTFLabel>(*this, tag)) label->setText(text);
    // An empty text begins with its terminating zero, which counts as false and hides the part;
    // setTitle("") thus removes the name from view.
    show(tag, *text);
}

void BuddyIconCtl::showLevel(int level) {
    showText(kLevel, PYX::FormatTranslated("Lv%d", level));
}

void BuddyIconCtl::setTitle(const char* text) {
    showText(kName, text);
}

void BuddyIconCtl::setUpLine(bool inFormation) {
    show(kInFormation, inFormation);
}

void BuddyIconCtl::setChoose(bool chosen) {
    // Stored before the virtual call, so chosen() already gives the new value inside an override
    // of showChosen.
    m_bChoose = chosen;
    showChosen(chosen);
}

void BuddyIconCtl::showChosen(bool chosen) {
    setChooseFrame(*this, chosen, kFrameOfChosen, 100, 5);
}

void BuddyIconCtl::setEnable(bool enabled) {
    m_bEnable = enabled;
    // Looks up the pictures present now, so call it after a unit is bound.
    for (int tag : {kHead, kQualityFrame})
        setDimmed(NodeUtil::getChildByTag<pane::Tinted>(*this, tag), !enabled);
}

void BuddyIconCtl::setLocked(bool locked, const char* picture) {
    // The last call of setLocked or setEnable wins: unlocking also enables an icon that setEnable
    // had disabled.
    m_bEnable = !locked;
    if (!locked) {
        show(kLock, false);
        return;
    }
    // Unlocking merely hides the old cover. It is removed here because the new one may use another
    // template, and two children must not share the tag.
    removeChildByTag(kLock);
    Node* lock = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(
        *picture ? picture : "icon_locked", nullptr);
    if (!lock) return;
    addChild(lock, 10, kLock);
    fitIntoIcon(*this, *lock, m_InnerInset);
}

unsigned BuddyIconCtl::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    // A disabled or locked icon reports nothing and claims no part of the event.
    if (!m_bEnable) return 0;
    if (event == kTouchDoubleClick) m_BuddyEvent(tag(), kChosenTwice);
    // Selection comes from exactly one of click and press, so a tap that delivers both selects
    // once. A double click is reported separately as kChosenTwice.
    if (event == (m_bClickOnRelease ? kTouchClick : kTouchPress)) m_BuddyEvent(tag(), kChosen);
    return event & touchFlags();
}

} // namespace Hollowmere
