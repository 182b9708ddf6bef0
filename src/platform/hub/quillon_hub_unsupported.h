// Functions of other hubs that ours doesn't support. They return a fixed value, or do nothing.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct IOSPushOption;

struct FunnelReferrer { // which campaign a store link belongs to
    std::string Source, Medium = "", Term = "", Content = "", Name = "";
};

namespace QuillonHubPlugin {
using Text = const std::string&;
using RoomName = std::optional<std::string>; // nullopt: the public room

// ---- fixed return values
inline bool No() { return false; }
inline constexpr auto HasToken = No, GetIsBlockNightPush = No, IsLoginBasicExternalAccount = No,
                      IsConnectGooglePlayGames = No, IsFBLoggedin = No, IsValidFBFriendsCache = No,
                      HasFBFriendsCache = No, IsInvitationFromFacebook = No, IsAvailableKakao = No,
                      IsAvailableLine = No, CanOpenWechat = No, CanOpenWhatsapp = No, areSubscriptionsSupported = No;
[[deprecated]] inline constexpr auto IsEmailLoggedin = No;

inline std::string NoText() { return ""; }
// These functions return an empty text. The access token of the login is in QuillonHubMain.
inline constexpr auto GetGAId = NoText, GetAndroidId = NoText, GetMacAddress = NoText, GetIdfa = NoText,
                      GetIdfv = NoText, GetGuestNickName = NoText, GetAccessToken = NoText;

inline bool SetStage(int /*stage*/) { return false; }
inline int GetStage() { return 0; }
inline int GetLoginType() { return 1; }
inline float GetDeviceVolume() { return 0; }
inline bool GetGroupPushOnOff(int /*groupId*/) { return true; }
inline std::vector<int> GetGroupPushOffList() { return {}; }
inline double SetIOSLocalPush(const IOSPushOption&) { return -1; } // no ID: nothing is scheduled

// ---- functions that the game calls, but this hub ignores
inline void SetDebugMode(bool /*debugMode*/) {}
inline void SetSystemPopupListener() {}
inline void QuillonStartSession() {}
inline void QuillonStopSession() {}
inline void GooglePlayOnStart() {}
inline void GooglePlayOnDestroy() {}
inline void GooglePlayGameSignOut() {}
inline void Login(Text /*activationCode*/ = "") {}
inline void LoginBasicExternalAccount(int /*timeout*/) {}
inline void CheckExternalAccountStatus(Text /*externalId*/, Text /*externalType*/) {}
inline void RegisterExternalAccount(Text /*externalId*/, Text /*externalType*/, bool /*isUnregister*/) {}
inline void SetLanguage(Text /*code*/) {}
inline void SetGroupPushOnOff(int /*groupId*/, bool /*isOn*/) {}
inline void StoreLinkUrl(const FunnelReferrer& /*referrer*/, Text /*recommandCode*/) {}
[[deprecated("use StoreLinkUrlForSMS or StoreLinkUrlForSNS")]] inline void StoreLinkUrl(Text /*recommandCode*/) {}
inline void ShowEventPopupPage(bool /*isShowBootomFlag*/, int /*level*/) {}
inline void ShowDialog(Text /*title*/, Text /*message*/) {}
inline void ShowToast(Text /*message*/, bool /*isLongMessage*/) {}
inline void OpenRefreshTimeline() {}
inline void GetTimelineList() {}
inline void RegisterChattingCallback(Text /*callback*/) {}
inline void EnterRoom(const RoomName&) {}
inline void LeaveRoom(const RoomName&) {}
inline void SendChatMessage(const RoomName&, Text /*message*/) {}
inline void RegisterNewMessageHandler(const RoomName&) {}
inline void UnregisterNewMessageHandler(const RoomName&) {}
inline void SetIncomingMessageInterval(const RoomName&, int /*interval*/) {}

// ---- functions that the game never calls, grouped by subject
struct Ignored {
    void operator()(const auto&...) const {}
};
// sessions
inline constexpr Ignored SetApiDomain, SetQuillonSessionInterval, Logout, IsValidSession, LocalUser, OldUser,
    GetRejoinTimestamp, SetEnabled;
// friends and invitations
inline constexpr Ignored SendMessage, GetFriendsEx, ResetFriendsExCacheTime, RandomGameUserList, GetFriendRequestList,
    RefuseFriend, AcceptFriend, RequestGameFriend, GetInflowFriends, GetInvitationList, QueryInvitedUserReward,
    QueryUserForReward, SendSms, SendEmail, SendKakaoLink, InviteByKakao, InviteByLine, InviteByIMessage,
    InviteByWechat, InviteByWhatsapp, StoreLinkUrlForSMS, StoreLinkUrlForSNS, RegistSocialId, SetSocialFriends;
// Facebook
inline constexpr Ignored RegisterFBCallback, FacebookInitAndLogin, LoginFacebook, LoginFacebookWithCustomActivity,
    LoginFacebookWithCheckSource, LogoutFacebook, FacebookActiveApp, FacebookAppRequest, FacebookInvitationRequest,
    GetFacebookFriendList, GetFacebookInstalledFriends, GetFacebookInvitableFriends, GetFacebookUserInfo,
    UpdateFriendsFromFacebook;
// notifications and statistics
inline constexpr Ignored SetGCMProjectId, SetIsBlockNightPush, CancelLocalPush, SendStatisticsCode, CreateEvent,
    FirstTimeExperienceEvent, QuillonPurchaseComplete;
// pages and timelines
inline constexpr Ignored ShowProfilePage, ShowLoginGuidePage, ShowAccountSettingPage, ShowArticlePage,
    ShowArticleContentPage, ShowClanArticlePage, HasNewArticle, HasNewClanArticle, ShowWebPage, OpenUrl,
    InitTimelineSession, CloseRefreshTimeline, DestroyTimelineSession, SendTimelineMessage, SetTimelineCheckInterval;
// stores
inline constexpr Ignored IABEnableLogging, IABInit, unbindService, queryInventory, queryInventoryForPendingList,
    purchaseProduct, purchaseProductEx, consumeProduct, consumeProducts, requestProductData, purchaseProductItem,
    purchaseProductItemEx, purchaseProductItemEx2, finishPendingTransactions, finishPendingTransactionsEx,
    finishPendingTransactionsEx_v2, finishPendingTransaction, finishTransaction;
[[deprecated]] inline constexpr Ignored Friends, InviteBySms, GetSmsAuthCode, VerifySmsCode, RegistPhoneNumber,
    QueryRegistedPhoneInfo, GetRecommendCodeFromSMSMMS, SendStatistics;
}
