#pragma once

#include "Classes/UI/Controller/common_grid.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Can prevent a tab bar from changing its tab. */
class CTabControlButtonDelegate {
public:
    virtual ~CTabControlButtonDelegate() = default;
    /** Returns false to refuse the change. */
    virtual bool BeforeUnitBtnActive(unsigned index) = 0;
};

/** A row of tabs, one of which is selected. It handles the touches for its tabs. */
class TabBar : public CommonGrid {
public:
    TabBar();
    /** Null is ignored. The delegate must outlive the bar. */
    void setDelegate(CTabControlButtonDelegate* delegate);
    virtual unsigned getChoosedIndex() const { return chosen_; }
    /** Selects a tab without its callback. */
    virtual void setChoosedIndex(unsigned index);
    /** False when there is no such tab or the delegate refuses. `notify` calls the tab's
     *  callback. */
    virtual bool activateBtn(unsigned index, bool notify) = 0;
    bool activateBtnByTag(int tag, bool notify);
    virtual void setActiveBtnByTag(int tag) = 0;
    int getBtnTagByIndex(unsigned index) const;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

protected:
    static constexpr unsigned kNone = ~0u;
    unsigned indexOf(int tag) const;
    bool refused(unsigned index) const;

    unsigned chosen_ = 0;

private:
    CTabControlButtonDelegate* delegate_ = nullptr;
};

/** A bar whose tabs are buttons; a picture slides to the selected one. */
class CTabControlButton : public TabBar {
public:
    /** A child of the bar. */
    void setSlider(pane::Node* slider) { slider_ = slider; }
    bool activateBtn(unsigned index, bool notify) override;
    /** Selects a tab without asking the delegate. */
    void setActiveBtnByTag(int tag) override;

private:
    void mark(unsigned index, float seconds);

    pane::Weak<pane::Node> slider_;
};

/** A tab with a picture for each state: children 1 (on) and 2 (off). */
class CTabBtnUnit : public pane::Node, public UITagProtocol {
public:
    virtual void On(bool notify);
    virtual void Off();
    virtual void setTarget(pane::Link<pane::Object*> callback) { callback_ = callback; }
    virtual void setString(const pyx_singlebyte::XString& text);
    virtual void onAfterChildPrepared();
    void setClickSound(const pyx_singlebyte::XString& name) { clickSound_ = name; }

private:
    void show(bool on);

    pane::Own<pane::Node> on_, off_; // children
    pane::Link<pane::Object*> callback_;
    pyx_singlebyte::XString clickSound_;
};

/** A bar whose tabs are `CTabBtnUnit`s. */
class CTabControlButton1 : public TabBar {
public:
    bool activateBtn(unsigned index, bool notify) override;
    void setActiveBtnByTag(int tag) override;
};

} // namespace Hollowmere
