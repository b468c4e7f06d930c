DIALOG(BigMap, getBigMap, false)
DIALOG(DungeonSelectLayer, getDungeonSelectLayer, false)
DIALOG(DungeonLayer, getDungeonLayer, false)
DIALOG(DungeonAttackLayer, getDungeonAttackLayer, false)
DIALOG(DungeonSweepLayer, getDungeonSweepLayer, false)

OPERATION(bool openOrCloseBigMap(bool open))
OPERATION(bool openOrCloseDungeonSelect(bool open))
OPERATION(void openOrCloseDungeon(bool open, const XString& scene))
OPERATION(void openEliteDungeonDialog())
/** Announces that the elite twin of a dungeon has opened. */
OPERATION(void showEliteOpen())
/** Offers to repeat a fight. Returns false when the dialog can't be opened. */
OPERATION(bool openDungeonAttackDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                       const REF<PopulaceFunctionEffector>& battle))
/** Repeats a fight many times without showing it. */
OPERATION(bool openDungeonSweepDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                      const REF<PopulaceFunctionEffector>& battle))
