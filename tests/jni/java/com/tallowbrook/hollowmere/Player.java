package com.tallowbrook.hollowmere;

import java.nio.ByteBuffer;

/** Steps of the test that need several calls, or types that C++ does not know. */
class Player {
    static void touch(int phase, int id, int x, int y) {
        GameRenderer.touches(phase, new int[] {id}, new float[] {x}, new float[] {y});
    }

    static void pay(String order, int hundredths) {
        HollowmereActivity.PaymentSucceeded(order, hundredths / 100.0);
    }

    static String askForAward(String hero, String token, String profile) throws InterruptedException {
        ByteBuffer query = AwardNotifyService.CreateQuery(hero, token, profile);
        if (query == null) return "no query";
        while (AwardNotifyService.UpdateQuery(query)) Thread.sleep(1);
        String award = AwardNotifyService.FinishedQuery(query);
        AwardNotifyService.DestroyQuery(query);
        return award;
    }
}
