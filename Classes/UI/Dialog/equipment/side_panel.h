#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

/** A panel beside a dialog, its partner: the backpack or the statistics.
 *
 *  Both close together. The panel stores its purpose, and restores it when another dialog above it
 *  has closed. */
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
