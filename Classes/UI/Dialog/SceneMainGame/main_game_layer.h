#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"

#include <cstdint>
#include <memory>
#include <vector>

struct _GUID;

namespace Hollowmere {

class PurchaseInterface;
enum HomeFuncClassify : int32_t;

/** The heads-up display: the stack of dialogs, and the place from which they are opened. */
class CMainGameLayer : public CommonLayer {
public:
    static constexpr unsigned kDefaultCorners = unsigned(-81);

    virtual void pushCenterUI(pane::Node* dialog, unsigned cornerMask) = 0;
    virtual void replaceCenterUI(pane::Node* dialog, unsigned cornerMask) = 0;
    virtual void pushFullscreenUI(pane::Node* dialog, unsigned cornerMask) = 0;
    virtual void replaceFullscreenUI(pane::Node* dialog, unsigned cornerMask) = 0;
    /** Closes the dialog and all above it. */
    virtual void popTopmostUI(pane::Node* dialog) = 0;
    virtual void closeTopmostUI() = 0;

    /** Shows the dialog's page of the newbie guide. */
    virtual void openNewbieGuidLayer(CommonLayer* dialog, bool next, unsigned column,
                                     unsigned row) {}
    virtual void openOrCloseBigMap(bool open) = 0;
    virtual void openNewChargeDialog(PurchaseInterface* goods) = 0;
    /** Marks what was recharged before, if the dialog is open. */
    virtual void refreshNewChargeDialog() {}
    virtual void openChargeInputDialog() = 0;
    virtual void openVIPDialog() = 0;
    /** Shows the viewed player's equipment. */
    virtual void openTargetDialog() {}
    virtual void openHometown() = 0;
    virtual void openBuddyInheritDialog() {}
    virtual void openBuddyRankDialog() {}
    virtual void openBuddyExchangeDialog(const std::vector<_GUID>& buddies) {}
    virtual void openBuddyTrainDialog() {}
    virtual void openFormationDialog() {}
    virtual void openCemeteryDialog() {}
    virtual void openSkySoulDialog() {}
    virtual void openFarmDialog(HomeFuncClassify page) {}
    virtual void openEquipKitbagDialog() {}
    // On the page of one unit: 0 is the hero, n its n-th buddy.
    virtual void openEquipForgeDialg(int rankId) {}
    virtual void openEquipGemDialg(int rankId) {}
    /** On the page of that name, or on that of a kind. */
    virtual void openActivityListDialog(const char* name, int kind) {}
    /** Lets the button of the activity bag call for attention, or not. */
    virtual void setActivityBagAni(bool on) {}
    virtual bool showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                    bool missionsOnly) = 0;
    virtual void showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                        MissionEffector* mission) = 0;

    /** Whom the player looks at; buddies and goods come one after the other. */
    std::shared_ptr<QVPlayerUnit> ViewedPlayer;
};

} // namespace Hollowmere
