#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/att/csv_rows.h"
#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** What happens to a mission. */
enum MissionEvent : int32_t;

/** A button of the main screen. It is closed until the hero reaches what the table of its functions
 *  asks for; then its owner shows and places it. It can wiggle, with a mark (tag 10), to call for
 *  attention. */
class MainFuncBtn : public ImageButton {
public:
    /** Without a picture for a disabled one; null without a picture at all. */
    static MainFuncBtn* create(const char* picture, pane::Link<pane::Object*> callback);

    /** A row of the table; one that does not exist stays closed. */
    void setFuncClassify(unsigned function) { function_ = function; }
    unsigned getFuncClassify() const { return function_; }
    bool getValid() const { return valid_; }
    /** False also hides it. */
    void setValid(bool valid);
    /** Makes it valid, and with it the button that leads to it. */
    void open();
    /** Opens together with this one. */
    void setLinked(MainFuncBtn* button) { linked_ = button; }
    /** Its owner alone decides whether it is open. */
    void setOwnerManaged(bool managed) { ownerManaged_ = managed; }

    /** Whether it is open from the start. */
    void initValid(const QVHeroUnit& hero);
    /** Whether this opens it; changes nothing. */
    bool onEvent(MissionEvent event, unsigned mission, int heroLevel, int homeFunction) const;

    /** Lets it wiggle, or not. */
    void setRunAction(bool attention);
    /** Something behind it can be taken: it has the mark, and stays calm. */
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
