DIALOG(GlobalBossLayer, getGlobalBossLayer, false)

/** Downloads the required packs first. */
OPERATION(void btnScdGlobalBossCallback(pane::Object* = nullptr))

/** Opens the page again on the map of the bosses, when nothing else is open there. */
OPERATION(void keepBossPage())
