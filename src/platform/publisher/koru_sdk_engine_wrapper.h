#pragma once
#include <string>

// The publisher's SDK by its own names. On a phone it is the publisher's program; here assets/device.ini says what it
// answers. Answers come in a later frame, as messages to the object that was named.
namespace KoruSdkEngineWrapper {
void setGameObject(const std::string& name); // before all else
void koruOpenSDKInit();                      // onKoruSdkInitSuccess, onKoruSdkInitFail
bool koruOpenSDKCheckInit();
void koruOpenSDKSetLginType(int type); // 1 QQ, 2 WeChat, 3 guest
void koruOpenSDKLogin();               // onKoruSdkLoginSuccess, onKoruSdkLoginFail, onKoruSdkLoginCancel
bool koruOpenSDKCheckLogin();
void koruOpenSDKLogout(); // onKoruSdkLogoutSuccess, onKoruSdkLogoutFailed
int koruOpenSDKGetChannelId();
void koruOpenSDKExit();                          // onKoruSdkChannelHasExitView, onKoruSdkGameHasExitView
void koruOpenSDKShare(const std::string& share); // onKoruSDKShareCallback
std::string koruOpenMethodReturnStr(const std::string& method, const std::string& classPath);

// Nothing answers these; DeviceAnswers->heard tells of them.
void koruOpenSDKSubmitUserInfo(int type, const std::string& user);
void koruOpenSDKGameServerIn();
void koruOpeSDKGameServerOut();
void koruOpenSDKBiCustome(const std::string& eventName, const std::string& properties);
void koruOpenSDKBiNewUser();
void koruOpenSDKBiZLog(int code, const std::string& message, const std::string& stack, const std::string& properties);
void koruOpenRunSupportedMethod(
    const std::string& method, const std::string& classPath, const std::string& argument = "");
}
