DIALOG(CSetUpLayer, getSetUpLayer, true)
DIALOG(RedeemCodeLayer, getRedeemCodeLayer, false)
DIALOG(ShareConfirmLayer, getShareConfirmLayer, false)
OPENER(openSetUpDialog, getSetUpLayer, Fullscreen, kNoCorner, Unguided)
OPENER(openRedeemCodeDialog, getRedeemCodeLayer, Centred, kDefaultCorners, Unguided)

/** Offers to share the text. Nothing calls it, because the fights have no texts to share. */
OPERATION(bool openShareDiag(const XString& text))
