DIALOG(CTimePoolLayer, getTimePoolLayer, true)
