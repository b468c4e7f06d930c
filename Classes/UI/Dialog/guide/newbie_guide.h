#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen that explains dialogs to new players when they first open them. The
 *  profile stores which guides each hero has seen. */
class NewbieGuide {
public:
    /** Shows a page of the dialog's guide. With `first`, only if the player has not seen the guide;
     *  section 1 contains the pages of the help button. After the last page, and for a null dialog,
     *  the guide closes. */
    void openNewbieGuidLayer(CommonLayer* dialog, bool first, unsigned page, unsigned section);

    /** Messages wait while a guide speaks. The dialog stack may have closed its page, or hidden it
     *  below another dialog. */
    bool isGuideOpen() const { return page_ && page_->visible(); }

    // For the other parts
    /** Shows a guide that belongs to no dialog, once. */
    void explain(int guide);
    static constexpr int kOnTop = 900000000; // the order of a page on the main screen
    // Rows in the table of guides
    static constexpr int kTipsGuide = 53, kDungeonGuide = 54;
    static bool hasSeenGuide(int guide);
    static void rememberSeen(int guide);

protected:
    NewbieGuide() = default;
    ~NewbieGuide() = default;

private:
    CMainGameLayer& display(); // the main screen that contains this part
    void openGuide(CommonLayer* dialog, int guide, bool first, unsigned page, unsigned section);
    void closePage();

    pane::Own<CommonLayer> page_; // the open page
    int guide_ = 0;               // guide of that page
};

} // namespace Hollowmere
