#pragma once
#include <optional>
#include <string>

struct FunnelReferrer { // which campaign a store link belongs to
    std::string Source, Medium = "", Term = "", Content = "", Name = "";
};

inline constexpr int hubSuccess = 1000; // the hub's status when all went well

// The login hub's servers. Nothing here waits: answers come to QuillonAPICallbackMgr.
namespace QuillonHubPlugin {
void SetHubUrl(std::string url); // before all else
void SetHubStatUrl(std::string url);
void Initialize(); // onInitialize

void LoginWithShardId();                                                            // onLogin, onFailedToLogin
void ExternalLogin(const std::string& externalType, const std::string& externalId); // as above
void CheckClientVersion();                                   // onCheckClientVersion, onFailedToCheckClientVersion
void CheckLoginPopup();                                      // onCheckLoginPopup, onFailedToCheckLoginPopup
void GetCountryList();                                       // onGetCountryList
void SetShardId(const std::string& userId);                  // onSetShardId, onFailedSetShardId
void ModifyNickName(const std::string& nickName, int level); // onModifyNickName, onFailedToModifyNickName
void SetPushId(const std::string& pushId);                   // as SetShardId
// For the hub's statistics; the payload is JSON.
void UserLog(const std::string& target, const std::string& value, std::optional<std::string> method = {},
    const std::string& payload = "");
void UnRegister(); // onUnRegister, onFailedToUnRegister

std::string GetLanguage();
inline std::string GetCountry() { return ""; } // a code such as kr; this hub does not know it

// ---- what other hubs do. This one accepts it, and no answer follows.
inline void QuillonStartSession() {}
inline void QuillonStopSession() {}
inline void SetLanguage(const std::string& /*code*/) {}
inline void SetPushOnOff(bool /*enabled*/) {}
inline void ShowEventPopupPage(bool /*isShowBootomFlag*/, int /*level*/) {}
inline void StoreLinkUrl(const FunnelReferrer& /*referrer*/, const std::string& /*recommandCode*/) {}
inline void LoginBasicExternalAccount(int /*timeout*/) {}
inline void GooglePlayGameSignOut() {}
inline void CheckExternalAccountStatus(const std::string& /*externalId*/, const std::string& /*externalType*/) {}
inline void RegisterExternalAccount(
    const std::string& /*externalId*/, const std::string& /*externalType*/, bool /*isUnregister*/) {}
inline void EnterRoom(const std::string& /*roomName*/) {} // empty: the public one
inline void LeaveRoom(const std::string& /*roomName*/) {}
inline void SendChatMessage(const std::string& /*roomName*/, const std::string& /*message*/) {}
inline void RegisterNewMessageHandler(const std::string& /*roomName*/) {}
inline void UnregisterNewMessageHandler(const std::string& /*roomName*/) {}
inline void SetIncomingMessageInterval(const std::string& /*roomName*/, int /*interval*/) {}
}
