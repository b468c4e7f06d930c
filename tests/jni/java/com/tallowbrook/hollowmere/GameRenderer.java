package com.tallowbrook.hollowmere;

/** Passes the events of the surface to the library. */
class GameRenderer {
    static native void init(int width, int height);
    static native void frame();
    static native void pause();
    static native void resume();
    static native boolean key(int code);
    static native void insertText(String text);
    static native void deleteBackward();
    static native void touches(int phase, int[] ids, float[] xs, float[] ys);
}
