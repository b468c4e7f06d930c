DIALOG(CMagicEquipLayer, getMagicEquipLayer, false)
OPENER(openMagicEquipDialg, getMagicEquipLayer, Fullscreen, kNoCorner, Guided)
