DIALOG(GlobalBossLayer, getGlobalBossLayer, false)

/** First asks for the packs that it needs. */
OPERATION(void btnScdGlobalBossCallback(pane::Object* = nullptr))
