DIALOG(BuddyExchangeLayer, getBuddyExchangeLayer, false, "ui/config/ui_config_servant_exchange.xml")
DIALOG(BuddyRankLayer, getBuddyRankLayer, false, "ui/config/ui_config_buddy_rank.xml")
DIALOG(CBuddyInheritLayer, getBuddyInheritLayer, false, "ui/config/ui_config_buddy_inherit.xml")
DIALOG(FoodsLayer, getFoodsLayer, false, "ui/config/ui_config_foods.xml")
OPENER(openBuddyRankDialog, getBuddyRankLayer, Fullscreen, kNoCorner, Guided)
OPENER(openBuddyInheritDialog, getBuddyInheritLayer, Fullscreen, kNoCorner, Guided)

/** With the records of those who can be hired; null offers to send the hero's own away. */
OPERATION(bool openBuddyExchangeDialog(const std::vector<_GUID>* offered))
OPERATION(bool openFoodsDialog(int tab))
/** What the hero gets each day for the rank of his buddies. */
OPERATION(void takeBuddySalary())
