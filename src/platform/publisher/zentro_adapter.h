#pragma once
#include "engine/object/enum_type.h"
#include "foundation/go_action.h"
#include "platform/publisher/loading_step.h"
#include "protocol/names.h"
#include <string>

class SystemResult;
enum class AdjustToken : int32_t;

// The store that the game came from.
NAMED_ENUM(KoruOneChannel, Editor = -1, IOS = 0, Huawei = 1, Vivo = 2, Oppo = 3, Ysdk = 4, Amigo = 5, Flyme = 6,
    Xiaomi = 7, Zentro = 8, Qihoo = 9, Uc = 10, Baidu = 11, Coolpad = 12, Lenovo = 13, Billbill = 14, Guopan = 15,
    TT = 16, Xiao7 = 17, a4399 = 18, Yuewen = 20, Meitu = 21)

NAMED_ENUM(LoginType, QQ, WECHAR, GUEST)

// The game's one door to the publisher: its account, its help desk and its statistics.
namespace ZentroAdapter {
using InstallHandler = Ref<GOAction<std::string, std::string>>; // error, empty when all went well; configuration
using LoginHandler = Ref<GOAction<int, std::string>>;           // 0 logged in, 1 failed, 2 cancelled; the SDK's word

void Install(InstallHandler handler);
bool IsSdkInstalled();

// ---- the account
void Login(LoginHandler handler); // at once while logged in
void Login(LoginType loginType, LoginHandler handler);
void OpenSession(Action<bool> handler); // at the publisher's passport service, for builds without a store
bool IsLogin();
std::string GetLoginResult(const std::string& key); // "ztid", "sessionKey"; throws when the login did not bring it
void Logout(bool force);                            // unforced, the front end comes when the SDK has logged out
std::string GetChannelHead();                       // the address of the player's picture there
void ShowUserCenter();
void OnPushNotificationClickBack(const std::string& message); // the player has come by one that promises a reward
void OnZentroSdkPushRegisterReadyMessage(const std::string& message); // this device can be notified
void OpenSDKExit();                                                   // asks whether the player wants to leave the game

// ---- what the publisher is told of the player
void SetLoginUser(const std::string& userID);
void SetNewUser(const std::string& userID);
void UpdateUserInfo();
void LogoutUser();
void StartGameServer();
void EndGameServer();
void StartHeartBeat(); // once a minute while a town is on screen
void ShareWithImage(const std::string& imagePath, bool friends);

// ---- the store
int GetChannelId();
inline KoruOneChannel GetChannelEnum() { return KoruOneChannel(GetChannelId()); }
inline bool IsChannelYSDK() { return GetChannelEnum() == KoruOneChannel::Ysdk; }
inline bool IsChannelZentro() { return GetChannelEnum() == KoruOneChannel::Zentro; }
std::string GetLanguage(); // zh_s_8

// ---- the help desk
bool IsHelpshiftAvailable();
bool IsOpenHelpshift();           // in this store
inline void OpenConversation() {} // this publisher has none
inline void OpenFAQ() {}
inline int UnreadHelpshiftMessageCount() { return 0; }
void RequestUnreadMessagesCount(bool isRemote = false);

// ---- payments
inline void InitIAB() {}                                    // TODO tells the store what is on sale
inline void Pay(int /*paymentRef*/, int /*saleItemRef*/) {} // TODO
inline void SetPendingPayments(                             // TODO
    bool /*pending*/, const std::string& /*transactionId*/, int /*saleItemRef*/, int /*paymentRef*/) {}

// ---- statistics: nothing is sent before the SDK is installed
void TraceEvent(const std::string& eventName, const std::string& properties);
void TraceZLog(int errorCode, const std::string& errMsg, const std::string& errStackInfo);
void TraceAdjustEvent(AdjustToken token);
void TraceClientError(const SystemResult& result);
void TraceLoading(LoadingType type, LoadingStep step);
void TraceNewUser();
void TraceServerEvent();
void TraceLogin();
void TraceLogout(); // after a login only
void TraceRoleBuild();
void TraceRoleLogin(int valueAmount);
void TraceNewStages(int step); // of the tutorials
void TraceLevelUp(int levelBefore, int levelAfter);
void TraceShopTrade(const std::string& shopID, const std::string& itemType, int itemRefID, int itemCount,
    const std::string& currencyID, int currencyCount);
void TraceMoney(int delta, int total, const std::string& sourceRef); // crystals
void TraceItem(const std::string& sourceRef, const std::string& itemType, int itemRefID, int itemDelta);
void TraceMaterial(const std::string& sourceRef, const std::string& itemType, int itemRefID, int itemDelta);
void TraceGetTask(int questRefID, const std::string& questType, bool success);
void TraceFinishTask(int questRefID, const std::string& questType, bool success);
void TraceAchievement(int archievementRefID);
void TraceClientQuality(const std::string& qualityOption);
void TraceFactoryConstruction(const std::string& sourceRef, int factoryRefID);
void TraceOrderCompletion(const std::string& orderType, const std::string& sourceRef,
    List<Ref<Orvo::MaterialItem>> itemSupplied, List<Ref<Orvo::MaterialItem>> itemGetHelped);
void TraceRewardCode(const std::string& code, const std::string& rewardId);
void TraceHeart();
}
