DIALOG(CShopLayer, getShopLayer, false)
DIALOG(CAthleticsShopLayer, getAthleticsShopLayer, false)
DIALOG(CTreasureShopLayer, getTreasureShopLayer, false)

OPERATION(void openShopKitbagDialog(PurchaseInterface* goods))
OPERATION(void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned value,
                                    const _GUID& npc))
/** The arena's own dialog shows its goods in the general one. */
OPERATION(void openAthleticsShopKitbagDialog())
OPERATION(void showShop(CShopLayer& shop, PurchaseInterface* goods))
OPERATION(void openTreasureShopKitbagDialog())
/** The hero knows when new goods come. */
OPERATION(void notifyTreasureShop())
