#include "platform/publisher/koru/koru_one_sdk.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "foundation/text/format.h"
#include "foundation/text/json_util.h"
#include "platform/native/crash_reporter.h"
#include "platform/publisher/sdk_delegate.h"

COMPONENT(KoruOneSDK, Component, (),
    (onKoruSdkInitSuccess, onKoruSdkInitFail, onKoruSdkLoginSuccess, onKoruSdkLoginFail, onKoruSdkLoginCancel,
        onKoruSdkPaySuccess, onKoruSdkPayFail, onKoruSdkPayCancel, onKoruSdkPayOrdered, onKoruSdkLogoutSuccess,
        onKoruSdkLogoutFailed, onKoruSdkSwitchAccount, onKoruSdkCommonCallBack, onKoruSDKComplete,
        onKoruSdkChannelHasExitView, onKoruSdkGameHasExitView, onKoruSdkUnreadCacheCount, onKoruSDKShareCallback))

namespace {
constexpr char notLoggedIn[] = "未登录";

struct KoruOneState final : Obj {
    Ptr<KoruOneSDK> instance;
    Ptr<KoruOneSDK::ICallBack> callback;
};
PerGame<KoruOneState> koruOne;

template<NamedEnum E> int CodeOf(E value) { // replaces values unknown to the SDK with the first one
    return uint32_t(value) < TypeOf(value).count ? int(value) : 0;
}
}

std::string UserInfo::ToJson() const {
    std::string json = JsonUtil::Write(nlohmann::ordered_json{{"balance", balance}, {"lv", lv},
        {"partyName", partyName}, {"roleCreateTime", roleCreateTime}, {"roleId", roleId}, {"roleName", roleName},
        {"vip", vip}, {"zoneId", zoneId}, {"zoneName", zoneName}});
    Log::Info("userinfo:" + json);
    return json;
}

std::string OrderParam::ToJson() const {
    std::string json = JsonUtil::Write(nlohmann::ordered_json{{"orderNum", orderNum}, {"amount", price},
        {"appserverid", serverId}, {"ztAppserverid", appServerId}, {"exchangeRate", exchangeRate},
        {"productName", productName}, {"productDesc", productDesc}, {"productCount", productCount},
        {"productId", productId}, {"balance", balance}, {"vip", vip}, {"lv", lv}, {"partyName", partyName},
        {"roleName", roleName}, {"roleId", roleId}, {"serverName", serverName}, {"company", company},
        {"currencyName", currencyName}, {"through_cargo", gameExtra}});
    Log::Info("orderparam" + json);
    return json;
}

Ptr<KoruOneSDK> KoruOneSDK::Instance() { return koruOne->instance; }

KoruOneSDK::ICallBack& KoruOneSDK::Callback() { return *koruOne->callback; }

void KoruOneSDK::Awake() {
    Component::Awake();
    Scene::KeepThroughLoads(object);
    koruOne->instance = this;
}

void KoruOneSDK::SetDelegate(Ptr<ICallBack> sdkDelegate) { SetGameObjectAndDelegate(object->name, sdkDelegate); }

void KoruOneSDK::SetGameObjectAndDelegate(const std::string& gameObjectName, Ptr<ICallBack> sdkDelegate) {
    if (SetDelegateOnce(koruOne->callback, sdkDelegate)) KoruSdkEngineWrapper::setGameObject(gameObjectName);
}

void KoruOneSDK::koruOpenSDKInit() {
    CrashReporter->catchesExceptions = true;
    if (koruOpenSDKCheckInit()) return Callback().onKoruSdkInitSuccess();
    KoruSdkEngineWrapper::koruOpenSDKInit();
}

void KoruOneSDK::koruOpenSDKLogout() {
    if (!koruOpenSDKCheckLogin()) return Callback().onKoruSdkLogoutFailed(notLoggedIn);
    KoruSdkEngineWrapper::koruOpenSDKLogout();
}

void KoruOneSDK::koruOpenSDKPay(const OrderParam& orderparam) {
    if (!koruOpenSDKCheckLogin()) {
        Log::Warning("[zensdk] koruOpenSDKCheckLogin .true");
        return Callback().onKoruSdkPayFail(notLoggedIn);
    }
    std::string json = orderparam.ToJson();
    Log::Info("orderparamjson:" + json);
    KoruSdkEngineWrapper::koruOpenSDKPay(json);
}

void KoruOneSDK::koruOpenSDKTracePayment(const OrderParam& orderparam) {
    KoruSdkEngineWrapper::koruOpenSDKBiPayment(orderparam.ToJson());
}

void KoruOneSDK::koruOpenSDKSetLoginType(LoginType type) {
    KoruSdkEngineWrapper::koruOpenSDKSetLginType(CodeOf(type) + 1);
}

void KoruOneSDK::koruOpenSDKSubmitUserInfo(UserInfoType type, const UserInfo& user) {
    KoruSdkEngineWrapper::koruOpenSDKSubmitUserInfo(CodeOf(type), user.ToJson());
}

void KoruOneSDK::koruOpenSDKShare(SharePlatformType platform, ShareType type, const std::string& title,
    const std::string& description, const std::string& content, const std::string& picPath, const std::string& picResid,
    const std::string& url, bool friendsOrCircle) {
    std::string plat = platform == SharePlatformType::QQ ? "2" : "1", shareType = std::to_string(CodeOf(type) + 1);
    Log::Info(Format("koruOpenSDKShare:{0}--{1}--{2}--{3}--{4}--{5}--{6}--{7}--{8}", plat, shareType, title,
        description, content, picPath, picResid, url, friendsOrCircle));
    KoruSdkEngineWrapper::koruOpenSDKShare(JsonUtil::Write(nlohmann::ordered_json{{"plat", plat},
        {"shareType", shareType}, {"title", title}, {"description", description}, {"content", content},
        {"picPath", picPath}, {"picResid", picResid}, {"url", url}, {"friendsOrCircle", friendsOrCircle}}));
}

void KoruOneSDK::onKoruSdkLoginCancel() {
    Log::Info("onKoruSdkLoginCancel");
    Callback().onKoruSdkLoginCancel();
}
