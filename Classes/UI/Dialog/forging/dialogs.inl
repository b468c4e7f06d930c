DIALOG(CEquipmentForgeLayer, getEquipForgeLayer, false)

/** `rankId` selects a unit: 0 is the hero, n its n-th buddy; below 0: none. */
OPERATION(bool openEquipForgeDialg(int rankId))
