DIALOG(CShopLayer, getShopLayer, false)
DIALOG(CAthleticsShopLayer, getAthleticsShopLayer, false)
DIALOG(CTreasureShopLayer, getTreasureShopLayer, false)

OPERATION(void openShopKitbagDialog(PurchaseInterface* goods))
OPERATION(void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned value,
                                    const _GUID& npc))
/** Shows the goods of the arena in the general shop dialog. */
OPERATION(void openAthleticsShopKitbagDialog())
OPERATION(void showShop(CShopLayer& shop, PurchaseInterface* goods))
OPERATION(void openTreasureShopKitbagDialog())
/** Called when the treasure shop has new goods. */
OPERATION(void notifyTreasureShop())
