#include "Classes/application/data_gather.h"
#include "engine/text_entry.h"
#include "jni/java_activity.h"
#include "jni/java_device.h"

/** Called when Java has loaded the library; from then on the phone and the activity can be used. */
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    static JavaActivity activity;
    java::start(vm);
    pane::Device::install(&JavaDevice::shared());
    Hollowmere::Activity::install(&activity);
    pane::Keyboard::onClientChanged = [](bool attached) {
        java::call(java::helper, "showKeyboard", attached);
    };
    DataGather::Init(vm);
    return JNI_VERSION_1_4;
}
