DIALOG(FightResultLayer, getFightResultLayer, false, "ui/config/ui_config_fight_result.xml")
