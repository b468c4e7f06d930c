DIALOG(CEquipmentGemLayer, getEquipGemLayer, false)

/** On the page of one unit: 0 is the hero, n its n-th buddy. Below 0 on no page. */
OPERATION(bool openEquipGemDialg(int rankId))
/** Worn equipment has a new hole; shown where gems are set, if that dialog is there. */
OPERATION(void showDigHole(int rankId, int wornSlot))
