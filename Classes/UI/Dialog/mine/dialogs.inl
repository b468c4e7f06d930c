DIALOG(CHomeMineFieldLayer, getMineFieldLayer, false, "ui/config/home/ui_config_home_minefield.xml")

OPERATION(bool openMineFieldDialog(MineralClassify mineral))
