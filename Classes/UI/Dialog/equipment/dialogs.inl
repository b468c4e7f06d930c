DIALOG(CEquipLayer, getEquipLayer, false, "ui/config/equip/ui_config_equip.xml")
DIALOG(CKitbagLayer, getKitbagLayer, false, "ui/config/ui_config_kitbag.xml")
DIALOG(RoleAttLayer, getRoleAttLayer, false, "ui/config/ui_config_role_att.xml")
DIALOG(CTargetEquipLayer, getTargetEquipLayer, false, "ui/config/equip/ui_config_equip.xml")

OPERATION(void openEquipKitbagDialog())
OPERATION(void openRoleAttDialog())
/** Shows other values, if the panel is there. */
OPERATION(void notifyRoleAttDialog(const BattleAttribute* attributes))
OPERATION(void openTargetDialog())
OPERATION(void showBackpack(CommonLayer& partner, WalletClassify wallet))
