#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/battle/Forward.h"

#include <array>
#include <vector>

namespace Hollowmere {

class GuideLight;

/** A page of the newbie guide: a layout that explains something.
 *
 *  A click opens the next page; a page with the node 21000 needs a slide. Pages for dialogs belong
 *  to the main screen's NewbieGuide, which knows the next page. Pages during a fight open the next
 *  one themselves. A page may have a GuideLight for the controls that it explains. Its words move
 *  to a place where they hide as little as possible. On the last page, a click on such a control
 *  also reaches it; on a page with the node 21004, a click on a ghost does. */
class CNewbieLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setPage(CommonLayer* guided, unsigned page, unsigned section);
    /** Moves the page to the dialog's help button, so that players find it again, and ends the
     *  guide. */
    void close();
    /** The first list belongs to a guide that opens by itself, which can't be closed early. */
    void keyBack() override {
        if (m_unRow > 0) close();
    }
    void update(float seconds) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    /** Rows in the table of guides, one for each of the first fights. */
    static constexpr std::array kFightGuides{47, 61, 62};
    /** Shows a page of that guide above the fight. Null after the last page, or when it can't be
     *  built. */
    static CNewbieLayer* createForFight(int guide, unsigned page, FightScene& fight);

private:
    /** The explained controls are on that screen. Their dialog may still be moving to its place. */
    void explain(pane::Node* screen);
    void placeWords();
    std::vector<pane::Node*> explainedDialogs() const;
    bool canTry(pane::Vec2 point) const;
    void tryExplained(pane::Touch& touch);
    void turnTo(unsigned page);
    void turnInFight();
    void actionEnd();
    void btnNext(pane::Object*) { turnTo(m_unCol + 1); }
    void btnPrevious(pane::Object*);

    pane::Weak<CommonLayer> m_pGuided;
    pane::Weak<pane::Node> explained_;
    pane::Weak<GuideLight> light_;
    pane::Rect lit_;
    float age_ = 0;        // seconds
    int m_nGuideId = 0;    // guide during a fight
    bool m_bChain = false; // true for a guide during a fight
    bool m_bSlide = false;
    bool isOpen_ = false; // the ghosts on the map can be tried
    bool closing_ = false;
    unsigned m_unCol = 0; // index in the list of pages
    unsigned m_unRow = 0; // number of the guide's list
};

} // namespace Hollowmere
