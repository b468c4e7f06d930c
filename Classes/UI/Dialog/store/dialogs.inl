DIALOG(StoreLayer, getStoreLayer, true, "ui/config/ui_config_store.xml")
DIALOG(StoreComfirmLayer, getStoreComfirmLayer, true, "ui/config/ui_config_store_comfirm.xml")
OPENER(openStoreComfirmDialog, getStoreComfirmLayer, Centred, kNoCorner, Unguided)

OPERATION(void openStoreDialog())
/** By the button, which first asks for the goods. */
OPERATION(void openStore())
