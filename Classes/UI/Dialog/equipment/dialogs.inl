DIALOG(CEquipLayer, getEquipLayer, false)
DIALOG(CKitbagLayer, getKitbagLayer, false)
DIALOG(RoleAttLayer, getRoleAttLayer, false)
DIALOG(CTargetEquipLayer, getTargetEquipLayer, false)

OPERATION(void openEquipKitbagDialog())
OPERATION(void openRoleAttDialog())
/** Shows other values, if the panel is there. */
OPERATION(void notifyRoleAttDialog(const BattleAttribute* attributes))
OPERATION(void openTargetDialog())
OPERATION(void showBackpack(CommonLayer& partner, WalletClassify wallet))
