DIALOG(StoreLayer, getStoreLayer, true)
DIALOG(StoreComfirmLayer, getStoreComfirmLayer, true)
OPENER(openStoreComfirmDialog, getStoreComfirmLayer, Centred, kNoCorner, Unguided)

OPERATION(void openStoreDialog())
/** By the button, which first asks for the goods. */
OPERATION(void openStore())
