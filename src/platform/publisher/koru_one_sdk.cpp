#include "platform/publisher/koru_one_sdk.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "platform/publisher/koru_sdk_engine_wrapper.h"
#include <nlohmann/json.hpp>

COMPONENT(KoruOneSDK, Component, (),
    (onKoruSdkInitSuccess, onKoruSdkInitFail, onKoruSdkLoginSuccess, onKoruSdkLoginFail, onKoruSdkLoginCancel,
        onKoruSdkPaySuccess, onKoruSdkPayFail, onKoruSdkPayCancel, onKoruSdkPayOrdered, onKoruSdkLogoutSuccess,
        onKoruSdkLogoutFailed, onKoruSdkSwitchAccount, onKoruSdkCommonCallBack, onKoruSDKComplete,
        onKoruSdkChannelHasExitView, onKoruSdkGameHasExitView, onKoruSdkUnreadCacheCount, onKoruSDKShareCallback))

static constexpr char notLoggedIn[] = "未登录";

std::string UserInfo::ToJson() const {
    return nlohmann::ordered_json{{"balance", balance}, {"lv", lv}, {"partyName", partyName},
        {"roleCreateTime", roleCreateTime}, {"roleId", roleId}, {"roleName", roleName}, {"vip", vip},
        {"zoneId", zoneId}, {"zoneName", zoneName}}
        .dump();
}

std::string ShareContent::ToJson() const {
    return nlohmann::ordered_json{{"plat", platform == SharePlatformType::QQ ? "2" : "1"},
        {"shareType", std::to_string(int(type) + 1)}, {"title", title}, {"description", description},
        {"content", content}, {"picPath", picPath}, {"picResid", picResid}, {"url", url},
        {"friendsOrCircle", friendsOrCircle}}
        .dump();
}

void KoruOneSDK::Awake() {
    Component::Awake();
    Scene::Keep(object);
}

void KoruOneSDK::SetDelegate(Ref<ICallBack> sdkDelegate) {
    if (!sdkDelegate) return Log::Error("[zensdk] `sdkDelegate` must not be null.");
    if (callback) return Log::Warning("[zensdk] Delegate has already been set.");
    callback = std::move(sdkDelegate);
    KoruSdkEngineWrapper::setGameObject(object->name);
}

void KoruOneSDK::koruOpenSDKInit() {
    if (KoruSdkEngineWrapper::koruOpenSDKCheckInit())
        callback->onKoruSdkInitSuccess();
    else
        KoruSdkEngineWrapper::koruOpenSDKInit();
}

void KoruOneSDK::koruOpenSDKLogout() {
    if (KoruSdkEngineWrapper::koruOpenSDKCheckLogin())
        KoruSdkEngineWrapper::koruOpenSDKLogout();
    else
        callback->onKoruSdkLogoutFailed(notLoggedIn);
}

void KoruOneSDK::koruOpenSDKSetLoginType(LoginType type) {
    KoruSdkEngineWrapper::koruOpenSDKSetLginType(int(type) + 1);
}

void KoruOneSDK::koruOpenSDKSubmitUserInfo(UserInfoType type, const UserInfo& user) {
    std::string json = user.ToJson();
    Log::Info("userinfo:" + json);
    KoruSdkEngineWrapper::koruOpenSDKSubmitUserInfo(int(type), json);
}

void KoruOneSDK::onKoruSdkLoginCancel() {
    Log::Info("onKoruSdkLoginCancel");
    callback->onKoruSdkLoginCancel();
}
