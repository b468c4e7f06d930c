DIALOG(GuildWarLayer, getGuildWarLayer, false, "ui/config/ui_config_guild_war.xml")

/** First asks for the packs that it needs. */
OPERATION(void btnScdGuildWar(pane::Object* = nullptr))
