DIALOG(Match1v1Layer, getMatch1v1Layer, false)

/** First asks for the packs that it needs. */
OPERATION(void btnScdMatch1v1(pane::Object* = nullptr))
