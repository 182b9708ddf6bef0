#pragma once
#include "engine/object/fn.h"
#include "platform/hub/quillon_hub_unsupported.h"
#include <optional>
#include <string>

struct AndroidPushOption; // defined in platform/device/push_option.h

inline constexpr int hubSuccess = 1000;                 // the hub's status code for success
inline constexpr char hubApiRoot[] = "/account/idp/v1"; // between the hub's URL and the path of a request

// The requests to the login hub's servers. The functions don't wait: responses go to QuillonAPICallbackMgr, as the
// callbacks named beside each function.
namespace QuillonHubPlugin {
struct QUILLON_LOGIN_TYPE {
    static constexpr char GUEST[] = "guest", AUTO[] = "auto";
};
struct HTTP_METHOD {
    static constexpr char GET[] = "GET", POST[] = "POST", DELETE[] = "DELETE", PUT[] = "PUT";
};
struct STATISTIC_TYPE {
    static constexpr char START[] = "start", STOP[] = "stop", REWARD[] = "nf_reward";
};
struct STORE_TYPE {
    static constexpr char ONE_STORE[] = "ONE_STORE", T_STORE[] = "T_STORE", N_STORE[] = "N_STORE", OLLEH[] = "OLLEH",
                          GOOGLE[] = "GOOGLE", QIHOO[] = "QIHOO", ND[] = "ND", UC[] = "UC", BAIDU[] = "BAIDU",
                          XIAOMI[] = "XIAOMI", IAPPPAY[] = "IAPPPAY", LENOVO[] = "LENOVO", GFAN[] = "GFAN",
                          APPLE[] = "APPLE", ETC[] = "ETC";
};
struct SOCIAL_TYPE {
    static constexpr char FACEBOOK[] = "facebook", KAKAO[] = "kakao", LINE[] = "line", EMAIL[] = "email",
                          IMESSAGE[] = "imessage", WHATSAPP[] = "whatsapp";
};
struct SETTING_KEY {
    static constexpr char CHATTING[] = "timelinechat";
};

void SetHubUrl(std::string url); // call this first
void SetHubStatUrl(std::string url);
// Leads to onInitialize. This hub ignores the parameters, because its requests use the values of GameConfig.
void Initialize(
    Text clientId, Text secretKey, Text storeType, bool isRegisterPlayGamesCallback, Text appVersion, bool agreed);
[[deprecated("name the store")]] inline void Initialize(
    Text clientId, Text secretKey, bool isRegisterPlayGamesCallback, Text appVersion, bool agreed) {
    Initialize(clientId, secretKey, STORE_TYPE::GOOGLE, isRegisterPlayGamesCallback, appVersion, agreed);
}

void LoginWithShardId();                                                 // leads to onLogin or onFailedToLogin
void ExternalLogin(Text externalType, Text externalId);                  // leads to onLogin or onFailedToLogin
[[deprecated("use Login()")]] void Login(Text loginType, Text nickName); // only checks the type
void CheckClientVersion();                     // leads to onCheckClientVersion or onFailedToCheckClientVersion
void CheckLoginPopup();                        // leads to onCheckLoginPopup or onFailedToCheckLoginPopup
void GetCountryList();                         // leads to onGetCountryList
void SetShardId(Text userId);                  // leads to onSetShardId or onFailedSetShardId
void ModifyNickName(Text nickName, int level); // leads to onModifyNickName or onFailedToModifyNickName
void SetPushId(Text pushId);                   // leads to onSetPushId or onFailedToSetPushId, if the hub responds
void UnRegister();                             // leads to onUnRegister or onFailedToUnRegister, if the hub responds

// ---- notifications: a desktop doesn't show them, but notifies DeviceAnswers->onCall
bool IsPushOnOff(); // true if the phone allows notifications
void SetPushOnOff(bool enabled);
double SetAndroidLocalPush(const AndroidPushOption& option); // returns its ID: -1, because nothing is scheduled
void CancelAllLocalPush();

// Logs a record for the hub's statistics. The payload is JSON.
void UserLog(Text target, Text value, std::optional<std::string> method = {}, Text payload = "");

std::string GetLanguage();
std::string GetCountry(); // the country of the phone's carrier, such as kr; empty: unknown
inline std::string GetMCCCode() { return GetCountry(); }
inline std::string GetDeviceCountry() { return GetCountry(); }

// ---- the hub's own pages
// This hub doesn't show them, but QuillonAPICallbackMgr could call these delegates.
using WebApiDelegate = Action<std::string /*msg*/>;
using ProfilePickerStatusChangeDelegate = Action<int64_t /*status*/>;
using OnUploadDelegate = Action<int64_t /*errorCode*/, std::string /*msg*/>;
using YesNoDialogDelegate = Action<bool>;
using DeviceVolumeChangeDelegate = Action<float>;

// Each of these three keeps only the last delegate.
void ShowYesNoDialog(Text title, Text message, YesNoDialogDelegate dialogDelegate);
void UploadProfileImageFromPicker(ProfilePickerStatusChangeDelegate statusDelegate, OnUploadDelegate uploadDelegate);
void RegisterDeviceVolumeChangeDelegate(DeviceVolumeChangeDelegate dvcDelegate);
YesNoDialogDelegate getYesNoDialogDelegate();
ProfilePickerStatusChangeDelegate getProfilePickerDelegate();
OnUploadDelegate getOnUploadDelegate();
DeviceVolumeChangeDelegate getDeviceVolumeChangeDelegate();

// `param` is a JSON object, or empty. Nothing is sent, but DeviceAnswers->onCall is notified.
void WebApi(Text url, Text method, Text param, WebApiDelegate webApiDelegate);
WebApiDelegate popCallbackFunction(int64_t requestId);
int64_t getCurrentTimeStamp(); // milliseconds
}
