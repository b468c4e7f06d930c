/** With a null character, or without a quest when only quests are requested, closes the dialog and
 *  returns false. */
OPERATION(bool showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc, bool missionsOnly))
OPERATION(void showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                      PopulaceFunction_Mission_Effector* mission))
/** Created on first use. */
OPERATION(InteractiveLayer* getInteractiveLayer())
