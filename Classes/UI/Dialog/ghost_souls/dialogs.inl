DIALOG(GhostSoulLayer, getGhostSoulLayer, true)
DIALOG(GhostSoulConditionLayer, getGhostSoulConditionLayer, false)
DIALOG(GhostSoulOpenSlotLayer, getGhostSoulOpenSlotLayer, false)
OPENER(openGhostsoulConditionDialog, getGhostSoulConditionLayer, Centred, kNoCorner, Unguided)
OPENER(openGhostsoulOpenSlotDialog, getGhostSoulOpenSlotLayer, Centred, kNoCorner, Unguided)

OPERATION(void btnGhostSoul(pane::Object* = nullptr))
/** Opens the dialog on the page where souls are drawn. */
OPERATION(void openJuHunDialog())
OPERATION(void openGhostSouls(bool draws, int rankId = 0))
