DIALOG(CEquipmentForgeLayer, getEquipForgeLayer, false)

/** On the page of one unit: 0 is the hero, n its n-th buddy. Below 0 on no page. */
OPERATION(bool openEquipForgeDialg(int rankId))
