DIALOG(CNewVipLayer, getNewVipLayer, false, "ui/config/ui_config_new_vip.xml")
DIALOG(CNewChargeLayer, getNewChargeLayer, false, "ui/config/ui_config_new_charge.xml")
DIALOG(ChargeInputLayer, getChargeInputLayer, false, "ui/config/ui_config_charge_input.xml")
OPENER(openChargeInputDialog, getChargeInputLayer, Centred, kChatAndTools | kPanels, Unguided)

OPERATION(void openVIPDialog())
OPERATION(void openNewChargeDialog(PurchaseInterface* goods))
/** Marks what was recharged before, if the dialog is open. */
OPERATION(void refreshNewChargeDialog())
OPERATION(void closeChargeInputDialog())
