DIALOG(ExpAccumulatorLayer, getExpAccumulatorLayer, false)

OPERATION(void btnExpCallback(pane::Object* = nullptr))
