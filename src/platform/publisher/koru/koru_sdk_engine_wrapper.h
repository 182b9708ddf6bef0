#pragma once
#include <string>
#include <vector>

// The functions of the publisher's SDK. On a phone, the publisher provides the SDK. Here, assets/device.ini defines its
// responses, which arrive in a later frame, as messages to the object passed to setGameObject.
namespace KoruSdkEngineWrapper {
void setGameObject(const std::string& name); // call this first
void koruOpenSDKInit();                      // leads to onKoruSdkInitSuccess or onKoruSdkInitFail
bool koruOpenSDKCheckInit();
int koruOpenSDKGetChannelId();
std::string koruOpenSDKGetChannelName();

void koruOpenSDKLogin();  // leads to onKoruSdkLoginSuccess, onKoruSdkLoginFail or onKoruSdkLoginCancel
void koruOpenSDKLogout(); // leads to onKoruSdkLogoutSuccess (also when the session expires) or onKoruSdkLogoutFailed
bool koruOpenSDKCheckLogin();
// These three return an empty string without a login.
std::string koruOpenSDKGetUid();
std::string koruOpenSDKGetToken();
std::string koruOpenSDKGetUserSession();

// Leads to onKoruSdkPayCancel, or to onKoruSdkPayOrdered and then onKoruSdkPaySuccess or onKoruSdkPayFail.
void koruOpenSDKPay(const std::string& order);
void koruOpenSDKExit();                            // leads to onKoruSdkChannelHasExitView or onKoruSdkGameHasExitView
void koruOpenSDKShare(const std::string& share);   // leads to onKoruSDKShareCallback
void koruOpenSDKClientRequestUnreadMessageCount(); // leads to onKoruSdkUnreadCacheCount

// Methods of the publisher's other classes. showUserCenter can lead to onKoruSdkSwitchAccount.
inline constexpr char accountClass[] = "com.zentro.sdk.account.ZentroAccount";
inline constexpr char adjustClass[] = "com.zentro.sdk.marketing.adjust.ZentroAdjustHelper";
bool koruOpenIsMethodSupported(const std::string& method, const std::string& classPath);
void koruOpenRunSupportedMethod(
    const std::string& method, const std::string& classPath, const std::vector<std::string>& param = {});
std::string koruOpenMethodReturnStr(const std::string& method, const std::string& classPath);

// These have no response, but DeviceAnswers->onCall is notified.
void koruOpenSDKSetRemateUrl(const std::string& passportUrl, const std::string& paymentUrl);
void koruOpenSDKSetLginType(int type); // 1 QQ, 2 WeChat, 3 guest
void koruOpenSDKSubmitUserInfo(int type, const std::string& user);
void koruOpenSDKGameServerIn();
void koruOpeSDKGameServerOut();
void koruOpenSDKBiCustome(const std::string& eventName, const std::string& properties);
void koruOpenSDKBiPayment(const std::string& order);
void koruOpenSDKBiNewUser();
void koruOpenSDKBiSessionStart();
void koruOpenSDKBiSessionEnd();
void koruOpenSDKBiZLog(int code, const std::string& message, const std::string& stack, const std::string& properties);
void koruOpenSDKClientDelegate();
void koruOpenSDKClientFAQs();
void koruOpenSDKClientConversation();
}
