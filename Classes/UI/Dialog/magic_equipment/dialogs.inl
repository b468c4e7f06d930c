DIALOG(CMagicEquipLayer, getMagicEquipLayer, false,
       "ui/config/equip/ui_config_equipment_magicequip.xml")
OPENER(openMagicEquipDialg, getMagicEquipLayer, Fullscreen, kNoCorner, Guided)
