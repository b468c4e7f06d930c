DIALOG(BuddyExchangeLayer, getBuddyExchangeLayer, false)
DIALOG(BuddyRankLayer, getBuddyRankLayer, false)
DIALOG(CBuddyInheritLayer, getBuddyInheritLayer, false)
DIALOG(FoodsLayer, getFoodsLayer, false)
OPENER(openBuddyRankDialog, getBuddyRankLayer, Fullscreen, kNoCorner, Guided)
OPENER(openBuddyInheritDialog, getBuddyInheritLayer, Fullscreen, kNoCorner, Guided)

/** With the records of those who can be hired; null offers to send the hero's own away. */
OPERATION(bool openBuddyExchangeDialog(const std::vector<_GUID>* offered))
OPERATION(bool openFoodsDialog(int tab))
/** What the hero gets each day for the rank of his buddies. */
OPERATION(void takeBuddySalary())
/** Somebody new may take over what an older buddy has learnt, once there are many. */
OPERATION(void offerInheritance(const QVBuddyUnit& hired))
