DIALOG(GlobalBossLayer, getGlobalBossLayer, false, "ui/config/ui_config_global_boss_layer.xml")

/** First asks for the packs that it needs. */
OPERATION(void btnScdGlobalBossCallback(pane::Object* = nullptr))
