DIALOG(CNewVipLayer, getNewVipLayer, false)
DIALOG(CNewChargeLayer, getNewChargeLayer, false)
DIALOG(ChargeInputLayer, getChargeInputLayer, false)
OPENER(openChargeInputDialog, getChargeInputLayer, Centred, kChatAndTools | kPanels, Unguided)

OPERATION(void openVIPDialog())
OPERATION(void openNewChargeDialog(PurchaseInterface* goods))
/** Updates the marks of amounts that were recharged before, if the dialog is open. */
OPERATION(void refreshNewChargeDialog())
OPERATION(void closeChargeInputDialog())
