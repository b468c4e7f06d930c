/** Without somebody, or without a mission where only those are wanted, it closes the dialog and
 *  answers false. */
OPERATION(bool showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc, bool missionsOnly))
OPERATION(void showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                      PopulaceFunction_Mission_Effector* mission))
/** Made once. */
OPERATION(InteractiveLayer* getInteractiveLayer())
