package com.tallowbrook.hollowmere;

import java.util.Arrays;
import java.util.stream.Collectors;

/** Replaces the game's activity: it records the calls of the library. */
class HollowmereActivity {
    static final StringBuilder calls = new StringBuilder();

    static {
        System.loadLibrary("hollowmere");
    }

    static void heard(String method, Object... arguments) {
        calls.append(method).append(Arrays.stream(arguments).map(String::valueOf)
                .collect(Collectors.joining(", ", "(", ") ")));
    }

    static String takeCalls() {
        String text = calls.toString().trim();
        calls.setLength(0);
        return text;
    }

    static native void InputOver(int handle, String text);
    static native void LoginAuth(int code, String message, String token, String label);
    static native void LogoutAuth(int seconds);
    static native void ReturnGame();
    static native void CreateAccount(String account, String password);
    static native void CreateAccountFast();
    static native void ChangeAccountPassword(String first, String second, boolean bind, boolean outOfGame);
    static native void PaymentSucceeded(String order, double amount);
    static native void ReportSdkUpdate(int code, String message);
    static native void SdkExitGame();
    static native void IABListInventory(String json);
    static native void IABBuyInventory(boolean ok, String message, String title);
    static native int EnableDataGather();

    static void ShowLoginDialog(int a, int b, int c) { heard("ShowLoginDialog", a, b, c); }
    static void ShowChangePasswordDialog(int a, int b, int c, String account) {
        heard("ShowChangePasswordDialog", a, b, c, account);
    }
    static void ShowUserCenter() { heard("ShowUserCenter"); }
    static void PaymentAuth(String hero, String account, int yuan, String a, String b, String c) {
        heard("PaymentAuth", hero, account, yuan, a, b, c);
    }
    static void PaymentAuthEx(String hero, String account, int yuan, String product, String a, String b, String c) {
        heard("PaymentAuthEx", hero, account, yuan, product, a, b, c);
    }
    static int IABEnable() { heard("IABEnable"); return 1; }
    static void LogoutGame(int ends) { heard("LogoutGame", ends); }
    static void PauseGame() { heard("PauseGame"); }
    static void ReportRoleData(int a, int b, String hero, String level) {
        heard("ReportRoleData", a, b, hero, level);
    }
    static void UpdateToken(String a, String b) { heard("UpdateToken", a, b); }
    static void NotifyRunMe(String url, String device, String channel) {
        heard("NotifyRunMe", url, device, channel);
    }
    static void UpdateAppInMarket(String address) { heard("UpdateAppInMarket", address); }
    static void SetAwardNotifyToken(String hero, String token) {
        heard("SetAwardNotifyToken", hero, token);
    }
    // StartPurchase is missing on purpose.
}
