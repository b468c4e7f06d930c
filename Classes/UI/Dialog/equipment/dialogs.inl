DIALOG(CEquipLayer, getEquipLayer, false)
DIALOG(CKitbagLayer, getKitbagLayer, false)
DIALOG(RoleAttLayer, getRoleAttLayer, false)
DIALOG(CTargetEquipLayer, getTargetEquipLayer, false)

/** Chooses whom the goods in the backpack are for, unless a unit is shown already. */
OPERATION(void openEquipKitbagDialog())
OPERATION(void openKitbagOf(int rankId))
OPERATION(void openRoleAttDialog())
/** Updates the values of the panel and the marks in the backpack, if they exist. */
OPERATION(void notifyRoleAttDialog(const BattleAttribute* attributes))
OPERATION(void openTargetDialog())
OPERATION(void showBackpack(CommonLayer& partner, WalletClassify wallet))
