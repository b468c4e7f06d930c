DIALOG(GhostSoulLayer, getGhostSoulLayer, true, "ui/config/equip/ui_config_ghostsoul.xml")
DIALOG(GhostSoulConditionLayer, getGhostSoulConditionLayer, false,
       "ui/config/equip/ui_config_equip_ghostsoul_condition.xml")
DIALOG(GhostSoulOpenSlotLayer, getGhostSoulOpenSlotLayer, false,
       "ui/config/equip/ui_config_equip_ghostsoul_openslot.xml")
OPENER(openGhostsoulConditionDialog, getGhostSoulConditionLayer, Centred, kNoCorner, Unguided)
OPENER(openGhostsoulOpenSlotDialog, getGhostSoulOpenSlotLayer, Centred, kNoCorner, Unguided)

OPERATION(void btnGhostSoul(pane::Object* = nullptr))
/** On the page where souls are drawn. */
OPERATION(void openJuHunDialog())
OPERATION(void openGhostSouls(bool draws))
