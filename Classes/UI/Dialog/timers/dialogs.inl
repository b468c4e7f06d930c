DIALOG(CTimePoolLayer, getTimePoolLayer, true, "ui/config/ui_config_timepool.xml")
