#include "platform/publisher/koru/koru_sdk_engine_wrapper.h"
#include "core/config/game_config.h"
#include "core/locale/string_util.h"
#include "engine/object/scene.h"
#include "engine/rx/main_thread.h"
#include "engine/web/web_request.h"
#include "foundation/text/json_util.h"
#include "platform/native/device_answers.h"
#include "platform/native/device_info_util.h"
#include "platform/publisher/koru/koru_one_types.h"

using nlohmann::json;

namespace {
struct SdkState final : Obj {
    std::string object; // the name of the object that receives the messages
    bool initialised = false;
    json account; // null: nobody is logged in
    Ref<Disposable> sessionEnd;
    int orders = 0;
};
PerGame<SdkState> sdk;

void Respond(std::string method, std::string text = "") {
    MainThread::Post([method, text] {
        if (auto object = Scene::Find(sdk->object)) object->SendRequired(method, text);
    });
}

void ForgetSession() {
    sdk->account = {};
    if (auto timer = std::exchange(sdk->sessionEnd, nullptr)) timer->Dispose();
}

void EndSession() {
    ForgetSession();
    Respond("onKoruSdkLogoutSuccess");
}

void BeginSession(const std::string& ztid) {
    ForgetSession();
    sdk->account = {{"ztid", ztid},
        {"sessionKey", DeviceAnswers->Get("account", "sessionKey", StringUtil::GetRandomHexNumber(32))}};
    if (float seconds; Parse(DeviceAnswers->Get("account", "sessionSeconds"), seconds))
        sdk->sessionEnd = MainThread::After(seconds, &EndSession);
}

void VisitUserCenter() { // switches to another account, as players can do in the user centre
    std::string other = DeviceAnswers->Get("account", "switchTo");
    if (other.empty()) return;
    if (!DeviceAnswers->Failure("login").empty()) return Respond("onKoruSdkSwitchAccount", R"({"isSuccess":false})");
    DeviceAnswers->Set("account", "ztid", other);
    BeginSession(other);
    json response = sdk->account;
    response["isSuccess"] = true;
    Respond("onKoruSdkSwitchAccount", JsonUtil::Write(response));
}

// The store reports the payment first to the URL in the order, and then to the game.
void ReportPayment(const std::string& cargo) {
    json order = JsonUtil::Read(cargo);
    auto tellGame = [cargo] { Respond("onKoruSdkPaySuccess", JsonUtil::Write(json{{"msg", cargo}})); };
    std::string address = JsonUtil::GetText(order, "iap");
    if (address.empty()) return tellGame();
    auto report = WebRequest::Post(address, JsonUtil::GetText(order, "orderId"));
    report->Send([tellGame](auto) { tellGame(); });
    // Players can't touch anything until the game is told. On a slow connection, it is told before the response arrives,
    // and again afterwards. The report isn't cancelled, otherwise the payment could be lost.
    MainThread::After(float(GameConfig::Network->EngineWebRequestTimeOuInSec), [report, tellGame] {
        if (!report->Done()) tellGame();
    });
}
}

namespace KoruSdkEngineWrapper {
void setGameObject(const std::string& name) { sdk->object = name; }

void koruOpenSDKInit() {
    auto failure = DeviceAnswers->Failure("init");
    sdk->initialised = failure.empty();
    if (!failure.empty()) return Respond("onKoruSdkInitFail", failure);
    Respond("onKoruSdkInitSuccess");
}

bool koruOpenSDKCheckInit() { return sdk->initialised; }

int koruOpenSDKGetChannelId() {
    int channel = int(KoruOneChannel::Editor);
    Parse(DeviceAnswers->Get("account", "channel"), channel);
    return channel;
}

std::string koruOpenSDKGetChannelName() { return Name(KoruOneChannel(koruOpenSDKGetChannelId())); }

void koruOpenSDKLogin() {
    auto failure = DeviceAnswers->Failure("login");
    if (failure == "cancel") return Respond("onKoruSdkLoginCancel");
    if (!failure.empty()) return Respond("onKoruSdkLoginFail", failure);
    BeginSession(DeviceAnswers->Get("account", "ztid", DeviceInfoUtil::GetDeviceID()));
    Respond("onKoruSdkLoginSuccess", koruOpenSDKGetUserSession());
}

void koruOpenSDKLogout() {
    auto failure = DeviceAnswers->Failure("logout");
    if (!failure.empty()) return Respond("onKoruSdkLogoutFailed", failure);
    EndSession();
}

bool koruOpenSDKCheckLogin() { return !sdk->account.is_null(); }

std::string koruOpenSDKGetUid() { return JsonUtil::GetText(sdk->account, "ztid"); }

std::string koruOpenSDKGetToken() { return JsonUtil::GetText(sdk->account, "sessionKey"); }

std::string koruOpenSDKGetUserSession() { return koruOpenSDKCheckLogin() ? JsonUtil::Write(sdk->account) : ""; }

void koruOpenSDKPay(const std::string& order) {
    DeviceAnswers->ReportCall(__func__, order);
    std::string cargo = JsonUtil::GetText(JsonUtil::Read(order), "through_cargo"),
                failure = DeviceAnswers->Failure("pay");
    if (failure == "cancel") return Respond("onKoruSdkPayCancel", cargo);
    Respond("onKoruSdkPayOrdered", std::to_string(++sdk->orders));
    if (failure.empty()) return ReportPayment(cargo);
    Respond("onKoruSdkPayFail", JsonUtil::Write(json{{"msg", failure}, {"throught_cargo", cargo}}));
}

void koruOpenSDKExit() {
    bool storeAsks = DeviceAnswers->Get("account", "exitDialog") == "1";
    Respond(storeAsks ? "onKoruSdkChannelHasExitView" : "onKoruSdkGameHasExitView");
}

void koruOpenSDKShare(const std::string& share) {
    DeviceAnswers->ReportCall(__func__, share);
    Respond("onKoruSDKShareCallback", DeviceAnswers->Failure("share"));
}

void koruOpenSDKClientRequestUnreadMessageCount() {
    Respond("onKoruSdkUnreadCacheCount", DeviceAnswers->Get("account", "unread"));
}

bool koruOpenIsMethodSupported(const std::string& method, const std::string& classPath) {
    if (classPath == accountClass) return method == "showUserCenter" || method == "getUserInfo";
    return classPath == adjustClass && method == "adjustTrackEvent";
}

void koruOpenRunSupportedMethod(
    const std::string& method, const std::string& classPath, const std::vector<std::string>& param) {
    if (!koruOpenIsMethodSupported(method, classPath)) return;
    DeviceAnswers->ReportCall(method, param.empty() ? "" : param.front());
    if (method == "showUserCenter") VisitUserCenter();
}

std::string koruOpenMethodReturnStr(const std::string& method, const std::string& classPath) {
    if (method != "getUserInfo" || classPath != accountClass) return "";
    if (auto failure = DeviceAnswers->Failure("userInfo"); !failure.empty()) return failure;
    auto picture = DeviceAnswers->Get("account", "pic");
    return picture.empty() ? "{}" : JsonUtil::Write(json{{"pic", picture}});
}

void koruOpenSDKSetRemateUrl(const std::string& passportUrl, const std::string& paymentUrl) {
    DeviceAnswers->ReportCall(__func__, passportUrl, paymentUrl);
}
void koruOpenSDKSetLginType(int type) { DeviceAnswers->ReportCall(__func__, type); }
void koruOpenSDKSubmitUserInfo(int type, const std::string& user) { DeviceAnswers->ReportCall(__func__, type, user); }
void koruOpenSDKGameServerIn() { DeviceAnswers->ReportCall(__func__); }
void koruOpeSDKGameServerOut() { DeviceAnswers->ReportCall(__func__); }
void koruOpenSDKBiCustome(const std::string& eventName, const std::string& properties) {
    DeviceAnswers->ReportCall(__func__, eventName, properties);
}
void koruOpenSDKBiPayment(const std::string& order) { DeviceAnswers->ReportCall(__func__, order); }
void koruOpenSDKBiNewUser() { DeviceAnswers->ReportCall(__func__); }
void koruOpenSDKBiSessionStart() { DeviceAnswers->ReportCall(__func__); }
void koruOpenSDKBiSessionEnd() { DeviceAnswers->ReportCall(__func__); }
void koruOpenSDKBiZLog(int code, const std::string& message, const std::string&, const std::string&) {
    DeviceAnswers->ReportCall(__func__, code, message);
}
void koruOpenSDKClientDelegate() { DeviceAnswers->ReportCall(__func__); }
void koruOpenSDKClientFAQs() { DeviceAnswers->ReportCall(__func__); }
void koruOpenSDKClientConversation() { DeviceAnswers->ReportCall(__func__); }
}
