DIALOG(CHomeMineFieldLayer, getMineFieldLayer, false)

OPERATION(bool openMineFieldDialog(MineralClassify mineral))
