#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CMainGameLayer;
class CNewbieLayer;

/** The part of the main screen that explains dialogs to new players, the first time that they see
 *  one. The profile remembers what each hero has seen. */
class NewbieGuide {
public:
    /** Shows a page of the dialog's guide. `first` does so only when the player has not seen the
     *  guide; section 1 has the pages of the help button. Behind the last page, and without a
     *  dialog, the guide closes. */
    void openNewbieGuidLayer(CommonLayer* dialog, bool first, unsigned page, unsigned section);

    // For the other parts
    /** Explains what is no dialog of its own, once. */
    void explain(int guide);
    static constexpr int kTipsGuide = 53, kDungeonGuide = 54; // rows of the table of guides
    static bool hasSeenGuide(int guide);
    static void rememberSeen(int guide);

protected:
    NewbieGuide() = default;
    ~NewbieGuide() = default;

private:
    CMainGameLayer& display(); // of which this is a part
    void openGuide(CommonLayer* dialog, int guide, bool first, unsigned page, unsigned section);
    void closePage();
    /** The stack may have closed it, or hidden it below another dialog. */
    bool isPageOpen() const { return page_ && page_->visible(); }

    pane::Own<CommonLayer> page_; // the one that is open
    int guide_ = 0;               // to which it belongs
};

} // namespace Hollowmere
