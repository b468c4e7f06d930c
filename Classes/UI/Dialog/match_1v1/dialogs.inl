DIALOG(Match1v1Layer, getMatch1v1Layer, false)

/** Downloads the required packs first. */
OPERATION(void btnScdMatch1v1(pane::Object* = nullptr))
