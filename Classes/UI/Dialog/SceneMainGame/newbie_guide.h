#pragma once

#include "engine/object.h"

namespace Hollowmere {

class CMainGameLayer;
class CNewbieLayer;
class CommonLayer;

/** The part of the main screen that explains dialogs to new players, the first time that they see
 *  one. The profile remembers what each hero has seen. */
class NewbieGuide {
public:
    /** Shows a page of the dialog's guide. `first` does so only when the player has not seen the
     *  guide; section 1 has the pages of the help button. Without a dialog the guide closes. */
    void openNewbieGuidLayer(CommonLayer* dialog, bool first, unsigned page, unsigned section);

protected:
    NewbieGuide() = default;
    ~NewbieGuide() = default;

private:
    CMainGameLayer& display(); // of which this is a part
};

} // namespace Hollowmere
