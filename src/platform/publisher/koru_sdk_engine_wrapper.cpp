#include "platform/publisher/koru_sdk_engine_wrapper.h"
#include "engine/device/device_info.h"
#include "engine/object/parse.h"
#include "engine/object/scene.h"
#include "engine/rx/main_thread.h"
#include "foundation/string_util.h"
#include "platform/native/device_answers.h"
#include <nlohmann/json.hpp>

namespace {
struct SdkState final : Obj {
    std::string object; // takes the answers
    bool initialised = false, loggedIn = false;
};
PerGame<SdkState> sdk;

void Answer(std::string method, std::string text = "") {
    MainThread::Post([method, text] {
        if (auto object = Scene::Find(sdk->object)) object->SendRequired(method, text);
    });
}

std::string Or(std::string text, std::string otherwise) { return text.empty() ? otherwise : text; }

}

namespace KoruSdkEngineWrapper {
void setGameObject(const std::string& name) { sdk->object = name; }

void koruOpenSDKInit() {
    auto failure = DeviceAnswers->Failure("init");
    sdk->initialised = failure.empty();
    failure.empty() ? Answer("onKoruSdkInitSuccess") : Answer("onKoruSdkInitFail", failure);
}

bool koruOpenSDKCheckInit() { return sdk->initialised; }

void koruOpenSDKSetLginType(int type) { DeviceAnswers->Hear("koruOpenSDKSetLginType", std::to_string(type)); }

void koruOpenSDKLogin() {
    auto failure = DeviceAnswers->Failure("login");
    if (failure == "cancel") return Answer("onKoruSdkLoginCancel");
    if (!failure.empty()) return Answer("onKoruSdkLoginFail", failure);
    sdk->loggedIn = true;
    nlohmann::json account = {{"ztid", Or(DeviceAnswers->Get("account", "ztid"), ThisDevice->id)},
        {"sessionKey", Or(DeviceAnswers->Get("account", "sessionKey"), StringUtil::GetRandomHexNumber(32))}};
    Answer("onKoruSdkLoginSuccess", account.dump());
}

bool koruOpenSDKCheckLogin() { return sdk->loggedIn; }

void koruOpenSDKLogout() {
    if (auto failure = DeviceAnswers->Failure("logout"); !failure.empty())
        return Answer("onKoruSdkLogoutFailed", failure);
    sdk->loggedIn = false;
    Answer("onKoruSdkLogoutSuccess");
}

int koruOpenSDKGetChannelId() {
    int channel = -1;
    Parse(DeviceAnswers->Get("account", "channel"), channel);
    return channel;
}

void koruOpenSDKExit() { Answer("onKoruSdkGameHasExitView"); }

void koruOpenSDKShare(const std::string& share) {
    DeviceAnswers->Hear("koruOpenSDKShare", share);
    Answer("onKoruSDKShareCallback", DeviceAnswers->Failure("share"));
}

std::string koruOpenMethodReturnStr(const std::string& method, const std::string&) {
    if (method != "getUserInfo") return "";
    auto picture = DeviceAnswers->Get("account", "pic");
    return picture.empty() ? "{}" : nlohmann::json{{"pic", picture}}.dump();
}

void koruOpenSDKSubmitUserInfo(int type, const std::string& user) {
    DeviceAnswers->Hear("koruOpenSDKSubmitUserInfo", std::to_string(type) + " " + user);
}

void koruOpenSDKGameServerIn() { DeviceAnswers->Hear("koruOpenSDKGameServerIn"); }

void koruOpeSDKGameServerOut() { DeviceAnswers->Hear("koruOpeSDKGameServerOut"); }

void koruOpenSDKBiCustome(const std::string& eventName, const std::string& properties) {
    DeviceAnswers->Hear("koruOpenSDKBiCustome", eventName + " " + properties);
}

void koruOpenSDKBiNewUser() { DeviceAnswers->Hear("koruOpenSDKBiNewUser"); }

void koruOpenSDKBiZLog(int code, const std::string& message, const std::string&, const std::string&) {
    DeviceAnswers->Hear("koruOpenSDKBiZLog", std::to_string(code) + " " + message);
}

void koruOpenRunSupportedMethod(const std::string& method, const std::string&, const std::string& argument) {
    DeviceAnswers->Hear(method, argument);
}
}
