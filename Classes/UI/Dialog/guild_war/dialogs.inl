DIALOG(GuildWarLayer, getGuildWarLayer, false)

/** First asks for the packs that it needs. */
OPERATION(void btnScdGuildWar(pane::Object* = nullptr))
