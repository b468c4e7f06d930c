DIALOG(CHomeMainLayer, getHomeLayer, false)
DIALOG(CHomeFarmLayer, getFarmLayer, false)
DIALOG(CHomeKitchenLayer, getKitchenLayer, false)
DIALOG(CHomeKitchenRobLayer, getKitchenRobLayer, false)
DIALOG(CoinExchangeLayer, getCoinExchangeLayer, false)
OPENER(openHomeDialog, getHomeLayer, Fullscreen, kChatAndTools | kTimers, Guided)
OPENER(openKitchenRobDialog, getKitchenRobLayer, Fullscreen, kChatAndTools, Guided)

OPERATION(bool openFarmDialog(HomeFuncClassify page))
OPERATION(bool openKitchenDialog(unsigned recipe))
/** Shows whether something can be cooked, in the dialogs of the farm and of the banquet. */
OPERATION(void SetCokeAnimate(bool visible))
OPERATION(void btnScdbtnhometownCallback(pane::Object* = nullptr))
