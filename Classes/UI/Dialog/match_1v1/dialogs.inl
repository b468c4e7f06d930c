DIALOG(Match1v1Layer, getMatch1v1Layer, false, "ui/config/ui_config_match1v1.xml")

/** First asks for the packs that it needs. */
OPERATION(void btnScdMatch1v1(pane::Object* = nullptr))
