DIALOG(ExpAccumulatorLayer, getExpAccumulatorLayer, false,
       "ui/config/ui_config_exp_accumulator.xml")

OPERATION(void btnExpCallback(pane::Object* = nullptr))
