DIALOG(CShopLayer, getShopLayer, false, "ui/config/ui_config_npcshop.xml")
DIALOG(CAthleticsShopLayer, getAthleticsShopLayer, false, "ui/config/ui_config_athleticsshop.xml")
DIALOG(CTreasureShopLayer, getTreasureShopLayer, false, "ui/config/ui_config_treasureshop.xml")

OPERATION(void openShopKitbagDialog(PurchaseInterface* goods))
OPERATION(void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned value,
                                    const _GUID& npc))
/** The arena's own dialog shows its goods in the general one. */
OPERATION(void openAthleticsShopKitbagDialog())
OPERATION(void showShop(CShopLayer& shop, PurchaseInterface* goods))
OPERATION(void openTreasureShopKitbagDialog())
/** The hero knows when new goods come. */
OPERATION(void notifyTreasureShop())
