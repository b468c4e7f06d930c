DIALOG(BigMap, getBigMap, false, "ui/config/ui_config_bigmap.xml")
DIALOG(DungeonSelectLayer, getDungeonSelectLayer, false, "ui/config/ui_config_dungeon_select.xml")
DIALOG(DungeonLayer, getDungeonLayer, false, "ui/config/ui_config_dungeon.xml")
DIALOG(DungeonAttackLayer, getDungeonAttackLayer, false, "ui/config/ui_config_dungeon_attack.xml")
DIALOG(DungeonSweepLayer, getDungeonSweepLayer, false,
       "ui/config/ui_config_dungeon_attack_sweep.xml")

OPERATION(bool openOrCloseBigMap(bool open))
OPERATION(bool openOrCloseDungeonSelect(bool open))
OPERATION(void openOrCloseDungeon(bool open, const XString& scene))
OPERATION(void openEliteDungeonDialog())
/** Tells that the elite twin of a dungeon is open now. */
OPERATION(void showEliteOpen())
/** Offers to fight somebody again. False without such a dialog. */
OPERATION(bool openDungeonAttackDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                       const REF<PopulaceFunctionEffector>& battle))
/** Fights it many times without showing the fights. */
OPERATION(bool openDungeonSweepDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                      const REF<PopulaceFunctionEffector>& battle))
