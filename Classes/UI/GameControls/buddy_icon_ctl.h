#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <memory>

namespace Hollowmere {

enum BuddyIconClassify : int32_t { BuddyIcon_First = 1, BuddyIcon_Last = 2 };

/** The hero or one of its buddies in a list: head, quality and optionally name, level and
 *  profession. The level is updated while the icon is visible.
 *
 *  The layout has the name (tag 1), the level (6) with its background (16), the sign of the
 *  profession (7) with its background (17) and the mark for units in the battle formation (13). */
class BuddyIconCtl : public CommonNode {
public:
    enum Event : unsigned { kChosen = 1, kChosenTwice = 2 };

    /** `tag` is that of the icon. */
    PYX::MultDelegate<void(int tag, unsigned event)> m_BuddyEvent;

    BuddyIconCtl();
    /** Returns false for an invalid kind. */
    bool initWithIconClassify(BuddyIconClassify classify);
    void setShowName(bool shown) { m_bShowName = shown; }
    /** Also shows or hides the profession. */
    void setShowLev(bool shown) { m_bShowLev = shown; }
    /** True: selected by a click; false: selected by the press. */
    void setClickOnRelease(bool on) { m_bClickOnRelease = on; }

    /** Null shows an empty icon. */
    void setBindUnit(const std::shared_ptr<QVEquipableUnit>& unit);
    const std::shared_ptr<QVEquipableUnit>& unit() const { return m_pBindUnit; }
    virtual void updateIconShow();
    /** Shows another text instead of the name; empty for none. */
    void setTitle(const char* text);
    void setUpLine(bool inFormation);
    void setChoose(bool chosen);
    bool chosen() const { return m_bChoose; }
    /** Darkens the icon while it ignores taps. */
    void setEnable(bool enabled);
    /** Covers the icon with a picture and disables it: a template's name, or the usual lock. */
    void setLocked(bool locked, const char* picture = "");
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

protected:
    virtual void showChosen(bool chosen);

private:
    void OnLevChanged(SingleValueClassify kind, int level, int unitIndex, ValueChangedEvent);
    void show(int tag, bool shown);
    void showText(int tag, const char* text);
    void showLevel(int level);

    std::shared_ptr<QVEquipableUnit> m_pBindUnit;
    PYX::Subscription levels_;
    pane::Vec2 m_InnerInset;
    bool m_bShowName = false;
    bool m_bShowLev = false;
    bool m_bClickOnRelease = false;
    bool m_bEnable = true;
    bool m_bChoose = false;
};

} // namespace Hollowmere
