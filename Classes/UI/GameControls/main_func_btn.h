#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/att/csv_rows.h"
#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** Events of a mission. */
enum MissionEvent : int32_t;

/** A button of the main screen. It is closed until the hero meets the conditions in the table of
 *  functions; then its owner shows and places it. To call for attention it can wiggle and show a
 *  mark (tag 10). */
class MainFuncBtn : public ImageButton {
public:
    /** Without a picture for the disabled state. Null when the picture can't be loaded. */
    static MainFuncBtn* create(const char* picture, pane::Link<pane::Object*> callback);

    /** A row of the table; with an invalid row, the button stays closed. */
    void setFuncClassify(unsigned function) { function_ = function; }
    unsigned getFuncClassify() const { return function_; }
    bool getValid() const { return valid_; }
    /** With false the button is hidden, too. */
    void setValid(bool valid);
    /** Opens the button, and the one that leads to it. */
    void open();
    /** A button that opens together with this one. */
    void setLinked(MainFuncBtn* button) { linked_ = button; }
    /** With true, only its owner decides whether it is open. */
    void setOwnerManaged(bool managed) { ownerManaged_ = managed; }

    /** Sets whether it is open at the start. */
    void initValid(const QVHeroUnit& hero);
    /** Whether the event opens the button; changes nothing. */
    bool onEvent(MissionEvent event, unsigned mission, int heroLevel, int homeFunction) const;

    /** Starts or stops the wiggling. */
    void setRunAction(bool attention);
    /** Shows the mark for an award that can be taken, without wiggling. */
    void setWaiting(bool waits);
    void activate() override;
    void enter() override;

private:
    void wiggle();
    void showMark();

    unsigned function_ = 0;
    bool valid_ = false;
    bool ownerManaged_ = false;
    bool attention_ = false;
    bool waits_ = false;
    pane::Weak<MainFuncBtn> linked_;
};

} // namespace Hollowmere
