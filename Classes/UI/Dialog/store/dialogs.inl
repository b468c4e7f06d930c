DIALOG(StoreLayer, getStoreLayer, true)
DIALOG(StoreComfirmLayer, getStoreComfirmLayer, true)
OPENER(openStoreComfirmDialog, getStoreComfirmLayer, Centred, kNoCorner, Unguided)

OPERATION(void openStoreDialog())
/** Called by the button; requests the goods first. */
OPERATION(void openStore())
