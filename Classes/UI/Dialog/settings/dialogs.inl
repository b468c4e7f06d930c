DIALOG(CSetUpLayer, getSetUpLayer, true)
DIALOG(RedeemCodeLayer, getRedeemCodeLayer, false)
DIALOG(ShareConfirmLayer, getShareConfirmLayer, false)
OPENER(openSetUpDialog, getSetUpLayer, Fullscreen, kNoCorner, Unguided)
OPENER(openRedeemCodeDialog, getRedeemCodeLayer, Centred, kDefaultCorners, Unguided)

OPERATION(bool openShareDiag(const XString& text))
