DIALOG(CEquipmentGemLayer, getEquipGemLayer, false)

/** `rankId` selects a unit: 0 is the hero, n its n-th buddy; below 0: none. Tells the hero's level
 *  that is needed if gems are still closed. */
OPERATION(void openEquipGemDialg(int rankId))
/** Shows a new hole in worn equipment, if the dialog of gems exists. */
OPERATION(void showDigHole(int rankId, int wornSlot))
