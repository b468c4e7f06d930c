package com.tallowbrook.hollowmere;

import java.nio.ByteBuffer;

/** Asks in the background whether an award waits. */
class AwardNotifyService {
    static native ByteBuffer CreateQuery(String name, String token, String profile);
    static native boolean UpdateQuery(ByteBuffer query);
    static native String FinishedQuery(ByteBuffer query);
    static native void DestroyQuery(ByteBuffer query);
}
