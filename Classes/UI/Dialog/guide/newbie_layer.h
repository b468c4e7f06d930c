#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/battle/Forward.h"

namespace Hollowmere {

/** A page of the newbie guide: a layout that explains something. A click on it turns to the next
 *  page; one with the node 21000 is turned by a slide.
 *
 * Pages over dialogs belong to the main screen's NewbieGuide, which knows what comes next. Those
 * over a fight turn themselves. */
class CNewbieLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setPage(CommonLayer* guided, unsigned page, unsigned section);
    /** Flies to the help button of the dialog that it explains, so that players find it again, and
     *  ends the guide. */
    void close();
    void keyBack() override {} // a guide is read to its end
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    /** Shows a page of that guide over the fight. Behind the last one, or when it can't be shown,
     *  null. */
    static CNewbieLayer* createForFight(int guide, unsigned page, FightScene& fight);

private:
    void turnTo(unsigned page);
    void turnInFight();
    void actionEnd();
    void btnNext(pane::Object*) { turnTo(m_unCol + 1); }
    void btnPrevious(pane::Object*);

    pane::Weak<CommonLayer> m_pGuided;
    int m_nGuideId = 0;    // in a fight
    bool m_bChain = false; // it stands over a fight
    bool m_bSlide = false;
    bool closing_ = false;
    unsigned m_unCol = 0; // of its list of pages
    unsigned m_unRow = 0; // which list of the guide that is
};

} // namespace Hollowmere
