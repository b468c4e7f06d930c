// Functions that Java calls, named after its classes and methods. All run on the thread that draws
// the frames, except the loading of the library and the award service.

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/application/game_application.h"
#include "Classes/net/award_notify_service.h"
#include "engine/frame_pacer.h"
#include "engine/loop.h"
#include "engine/text_entry.h"
#include "jni/java_device.h"
#include "jni/renderer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>

#define NATIVE(Result, Class, name)                                                                \
    extern "C" JNIEXPORT Result JNICALL Java_com_tallowbrook_hollowmere_##Class##_##name
#define ACTIVITY(name) NATIVE(void, HollowmereActivity, name)
#define HELPER(name) NATIVE(void, GameHelper, name)
#define RENDERER(name) NATIVE(void, GameRenderer, name)

using Hollowmere::AwardNotifyService;
using Hollowmere::GameApplication;
using Hollowmere::LoadingLayer;
using java::text;
using pyx_singlebyte::XString;

namespace {

GameApplication& Game() {
    return *GameApplication::shared();
}

} // namespace

// The activity

/** Java never gets a text field, so there is no valid handle. */
ACTIVITY(InputOver)(JNIEnv*, jclass, jint, jstring) {}

ACTIVITY(LoginAuth)
(JNIEnv* env, jclass, jint code, jstring message, jstring token, jstring label) {
    Game().LoginThirdAuth(code, text(env, message), text(env, token), text(env, label));
}

ACTIVITY(LogoutAuth)(JNIEnv*, jclass, jint seconds) {
    if (seconds < 0)
        Game().SwitchTo_LoginScene(false);
    else
        Game().DelayEndGame(seconds);
}

ACTIVITY(ReturnGame)(JNIEnv*, jclass) {
    Game().customAnimationInterval();
}

ACTIVITY(CreateAccount)(JNIEnv* env, jclass, jstring account, jstring password) {
    const XString name = text(env, account), secret = text(env, password);
    if (!name.IsEmpty() && !secret.IsEmpty()) Game().createNewAccount(name, secret);
}

ACTIVITY(CreateAccountFast)(JNIEnv*, jclass) {
    Game().clearAccountInfo();
    Game().quickLoginGameServer();
}

ACTIVITY(ChangeAccountPassword)
(JNIEnv* env, jclass, jstring first, jstring second, jboolean bind, jboolean outOfGame) {
    const XString old = text(env, first), fresh = text(env, second);
    if (old.IsEmpty() || fresh.IsEmpty()) return;
    if (bind)
        Game().BindAccount(old, fresh);
    else if (outOfGame)
        Game().changePasswordOutGame(fresh);
    else
        Game().ChangePassword(old, fresh);
}

ACTIVITY(PaymentSucceeded)(JNIEnv* env, jclass, jstring order, jdouble amount) {
    const XString id = text(env, order);
    const double hundredths = std::round(amount * 100);
    if (!id.IsEmpty() && hundredths > 0 && hundredths <= std::numeric_limits<int>::max())
        Game().PaymentSucceeded(id, int(hundredths));
}

ACTIVITY(ReportSdkUpdate)(JNIEnv* env, jclass, jint code, jstring message) {
    Game().ReportSdkUpdate(code, text(env, message));
}

ACTIVITY(SdkExitGame)(JNIEnv*, jclass) {
    pane::Loop::shared().end();
}

ACTIVITY(IABListInventory)(JNIEnv* env, jclass, jstring json) {
    if (!json) LoadingLayer::s_SetLoading(nullptr);
    Game().IAB_ListInventory(json ? text(env, json).c_str() : nullptr);
}

ACTIVITY(IABBuyInventory)(JNIEnv* env, jclass, jboolean ok, jstring message, jstring title) {
    if (!ok && !message)
        LoadingLayer::s_SetLoading(nullptr);
    else
        Game().IAB_BuyInventory(ok, text(env, message), text(env, title));
}

NATIVE(jint, HollowmereActivity, EnableDataGather)(JNIEnv*, jclass) {
    return 1;
}

// The award service has its own thread. Its Java object owns the query as a buffer.

#define QUERY(Result, name) NATIVE(Result, AwardNotifyService, name)

static AwardNotifyService* Query(JNIEnv* env, jobject handle) {
    return handle ? static_cast<AwardNotifyService*>(env->GetDirectBufferAddress(handle)) : nullptr;
}

QUERY(jobject, CreateQuery)(JNIEnv* env, jclass, jstring name, jstring token, jstring profile) {
    if (!name || !token) return nullptr;
    auto query = std::make_unique<AwardNotifyService>();
    if (!query->Initialize(text(env, name), text(env, token), text(env, profile))) return nullptr;
    jobject handle = env->NewDirectByteBuffer(query.get(), sizeof *query);
    if (handle) query.release(); // DestroyQuery deletes it
    return handle;
}

QUERY(jboolean, UpdateQuery)(JNIEnv* env, jclass, jobject handle) {
    AwardNotifyService* query = Query(env, handle);
    return query && query->Update();
}

QUERY(jstring, FinishedQuery)(JNIEnv* env, jclass, jobject handle) {
    const AwardNotifyService* query = Query(env, handle);
    if (!query || query->get_Result().IsEmpty()) return nullptr;
    return java::string(env, query->get_Result());
}

QUERY(void, DestroyQuery)(JNIEnv* env, jclass, jobject handle) {
    const std::unique_ptr<AwardNotifyService> query(Query(env, handle));
    if (query) query->Destroy();
}

// The device

HELPER(setFolders)(JNIEnv* env, jclass, jstring download, jstring storage, jstring /* assets */) {
    JavaDevice::shared().setFolders(text(env, download), text(env, storage));
}

// The surface

RENDERER(init)(JNIEnv*, jclass, jint width, jint height) {
    initRenderer(width, height);
}

RENDERER(frame)(JNIEnv*, jclass) {
    static pane::FramePacer pacer;
    pane::Loop::shared().pass(pacer.next());
}

RENDERER(pause)(JNIEnv*, jclass) {
    if (pane::App* app = pane::App::shared()) app->enterBackground();
}

RENDERER(resume)(JNIEnv*, jclass) {
    if (pane::App* app = pane::App::shared()) app->enterForeground();
}

/** Whether the game has used the key; else it is the system's. */
NATIVE(jboolean, GameRenderer, key)(JNIEnv*, jclass, jint code) {
    return pane::Loop::shared().view().keyDown(code);
}

RENDERER(insertText)(JNIEnv* env, jclass, jstring typed) {
    const XString added = text(env, typed);
    if (added == "\n") // the enter key
        pane::Keyboard::enter();
    else
        pane::Keyboard::type(added);
}

RENDERER(deleteBackward)(JNIEnv*, jclass) {
    pane::Keyboard::backspace();
}

/** The phase is 0 for a press, 1 move, 2 release, 3 cancel; places are in pixels, y downward. */
RENDERER(touches)(JNIEnv* env, jclass, jint phase, jintArray ids, jfloatArray xs, jfloatArray ys) {
    using Entry = void (pane::View::*)(int, const int*, const float*, const float*);
    constexpr Entry kEntries[] = {&pane::View::touchesBegin, &pane::View::touchesMove,
                                  &pane::View::touchesEnd, &pane::View::touchesCancel};
    if (phase < 0 || phase >= int(std::size(kEntries))) return;
    const int count = std::min({env->GetArrayLength(ids), env->GetArrayLength(xs),
                                env->GetArrayLength(ys), pane::View::kMostTouches});
    jint touchIds[pane::View::kMostTouches];
    jfloat touchXs[pane::View::kMostTouches], touchYs[pane::View::kMostTouches];
    env->GetIntArrayRegion(ids, 0, count, touchIds);
    env->GetFloatArrayRegion(xs, 0, count, touchXs);
    env->GetFloatArrayRegion(ys, 0, count, touchYs);
    (pane::Loop::shared().view().*kEntries[phase])(count, touchIds, touchXs, touchYs);
}
