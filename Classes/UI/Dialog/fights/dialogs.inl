DIALOG(FightResultLayer, getFightResultLayer, false)
