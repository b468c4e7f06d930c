DIALOG(GlobalBossLayer, getGlobalBossLayer, false)

/** Downloads the required packs first. */
OPERATION(void btnScdGlobalBossCallback(pane::Object* = nullptr))
