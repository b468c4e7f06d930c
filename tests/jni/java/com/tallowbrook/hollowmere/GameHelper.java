package com.tallowbrook.hollowmere;

/** Returns fixed properties of a device. */
class GameHelper {
    static native void setFolders(String download, String storage, String assets);

    static int getNetState() { return 2; }
    static int getBatteryState() { return 0x0500; }
    static String getDeviceId() { throw new SecurityException("not allowed"); }
    static String getDeviceDescription() { return "\uD83D\uDCF1 手机"; }
    static void showWirelessSettings() { HollowmereActivity.heard("showWirelessSettings"); }
    static void showKeyboard(boolean shown) { HollowmereActivity.heard("showKeyboard", shown); }
    static String getClipboardText() { return null; }
    static boolean isLowMemory() { return true; }
    static void installApk(String path) { HollowmereActivity.heard("installApk", path); }
    static String getPackagePath() { return "hollowmere.apk"; }
    static String getPackageName() { return "com.tallowbrook.hollowmere"; }
}
