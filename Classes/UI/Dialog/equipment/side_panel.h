#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

/** A panel beside a dialog, its partner: the backpack or the statistics. Both close together.
 *
 * It knows what it is there for, so that this holds again when another dialog over it has closed.
 */
class SidePanel : public CommonLayer {
public:
    void standBeside(CommonLayer& partner, KitbagMode mode);
    void closeWithPartner();
    void setVisible(bool visible) override;

protected:
    void btnCloseCallback(pane::Object*) { closeWithPartner(); }

private:
    pane::Weak<CommonLayer> partner_;
    KitbagMode mode_ = Kitbag_Equipment;
};

} // namespace Hollowmere
