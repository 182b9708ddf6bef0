#pragma once
#include "foundation/go_action.h"
#include "platform/native/current_activity.h"
#include "platform/publisher/koru/koru_one_types.h"
#include "platform/publisher/loading_step.h"
#include "protocol/names.h"
#include <nlohmann/json_fwd.hpp>
#include <string>

class SystemResult;
struct EventLogArgs;
struct MarketPaymentInfo;
struct ZentroSession;
enum class AdjustToken : int32_t;
enum class Language : int32_t;

// The game's one door to the publisher: its account, its help desk and its statistics.
namespace ZentroAdapter {
using InstallHandler = Ref<GOAction<std::string, std::string>>; // error, empty when all went well; configuration
using LoginHandler = Ref<GOAction<int, std::string>>;           // 0 logged in, 1 failed, 2 cancelled; the SDK's word

void Install(InstallHandler handler);
bool IsSdkInstalled();

// ---- the account
void Login(LoginHandler handler); // at once while logged in
void Login(LoginType loginType, LoginHandler handler);
bool IsLogin();
nlohmann::json& loginResult();                      // null: not logged in
std::string GetLoginResult(const std::string& key); // "ztid", "sessionKey"; throws when the login did not bring it
void Logout(bool force);                            // unforced, the front end comes when the SDK has logged out
void OpenSession(Ref<GOAction<bool>> handler);      // at the publisher's passport service, for builds without a store
Ref<ZentroSession> GetSession();                    // there
inline void GetUserInfo() {}
std::string GetChannelHead(); // the address of the player's picture there
std::string& ChannelHead();   // what it is in stores that don't tell
void ShowUserCenter();
void OpenSDKExit(); // asks whether the player wants to leave the game

// ---- what the publisher is told of the player
void SetLoginUser(const std::string& userID);
void SetNewUser(const std::string& userID);
void UpdateUserInfo();
void LogoutUser();
void StartGameServer();
void EndGameServer();
void StartHeartBeat(); // once a minute while a town is on screen
void ShareWithImage(const std::string& imagePath, bool friends);

// ---- the store, and the phone
int GetChannelId();
inline KoruOneChannel GetChannelEnum() { return KoruOneChannel(GetChannelId()); }
inline bool IsChannelEditor() { return GetChannelEnum() == KoruOneChannel::Editor; }
inline bool IsChannelIOS() { return GetChannelEnum() == KoruOneChannel::IOS; }
inline bool IsChannelYSDK() { return GetChannelEnum() == KoruOneChannel::Ysdk; }
inline bool IsChannelZentro() { return GetChannelEnum() == KoruOneChannel::Zentro; }
inline bool IsChannelUC() { return GetChannelEnum() == KoruOneChannel::Uc; }
inline bool IsChannelFlyme() { return GetChannelEnum() == KoruOneChannel::Flyme; }
inline bool IsChannelOppo() { return GetChannelEnum() == KoruOneChannel::Oppo; }
std::string GetLanguage();       // zh_s_8
void SetLanguage(Language lang); // only a line in the log
using CurrentActivity::hasNotchInOppo;
using CurrentActivity::hasNotchInVivo;

// ---- the help desk
bool IsHelpshiftAvailable();
bool IsOpenHelpshift();           // in this store
inline void OpenConversation() {} // this publisher has none
inline void OpenFAQ() {}
int& UnreadHelpshiftMessageCount();
void RequestUnreadMessagesCount(bool isRemote = false);

// ---- payments
void InitIAB();                            // learns what the store sells, and its prices
void Pay(int paymentRef, int saleItemRef); // buys it in the store; the goods come when the town server has been paid
void SetPendingPayments(                   // what the login tells: a purchase was cut off after it had been paid
    bool isPending, const std::string& transactionId, int saleItemRef, int paymentRef);
void HandlePendingPayments(); // collects it, once

// ---- statistics: nothing is sent before the SDK is installed
void TraceEvent(const std::string& eventName, const std::string& properties);
void TraceZLog(int errorCode, const std::string& errMsg, const std::string& errStackInfo);
void TraceAdjustEvent(AdjustToken token);
void TraceAdjustEvent(const std::string& token);
void TraceClientError(const SystemResult& result);
void TraceLoading(LoadingType type, LoadingStep step);
void TraceNewUser();
void TraceServerEvent();
void TraceLogin();
void TraceLogout();                 // after a login only
inline void TraceRoleBuildWait() {} // this publisher does not want these two
inline void TraceFirstEnterTown() {}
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
void TraceFacebook(
    const std::string& facebookID, const std::string& email, const std::string& firstName, const std::string& lastName);
void TracePayment(const MarketPaymentInfo& paymentInfo, Ref<EventLogArgs> logArgs); // and what it has brought
void Purchase(const std::string& json);                                             // only a line in the log
}
