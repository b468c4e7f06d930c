DIALOG(BigMap, getBigMap, false)
DIALOG(DungeonSelectLayer, getDungeonSelectLayer, false)
DIALOG(DungeonLayer, getDungeonLayer, false)
DIALOG(DungeonAttackLayer, getDungeonAttackLayer, false)
DIALOG(DungeonSweepLayer, getDungeonSweepLayer, false)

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
