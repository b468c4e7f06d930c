DIALOG(GuildWarLayer, getGuildWarLayer, false)

/** Downloads the required packs first. */
OPERATION(void btnScdGuildWar(pane::Object* = nullptr))
