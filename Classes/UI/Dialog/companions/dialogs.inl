DIALOG(BuddyExchangeLayer, getBuddyExchangeLayer, false)
DIALOG(BuddyRankLayer, getBuddyRankLayer, false)
DIALOG(CBuddyInheritLayer, getBuddyInheritLayer, false)
DIALOG(FoodsLayer, getFoodsLayer, false)
OPENER(openBuddyRankDialog, getBuddyRankLayer, Fullscreen, kNoCorner, Guided)
OPENER(openBuddyInheritDialog, getBuddyInheritLayer, Fullscreen, kNoCorner, Guided)

/** Takes the records of buddies for hire; null shows the hero's own, for dismissal. */
OPERATION(bool openBuddyExchangeDialog(const std::vector<_GUID>* offered))
OPERATION(bool openFoodsDialog(int tab, int unit = -1))
/** The daily salary for the hero's rank as a leader of buddies. */
OPERATION(void takeBuddySalary())
/** With many buddies: suggests that the new one inherits the progress of an older one. */
OPERATION(void offerInheritance(const QVBuddyUnit& hired))
