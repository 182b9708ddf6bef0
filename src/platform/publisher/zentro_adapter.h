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

// The game's only interface to the publisher: its accounts, payments, help desk and statistics.
namespace ZentroAdapter {
using InstallHandler = Ref<GOAction<std::string, std::string>>; // error (empty: success), configuration
using LoginHandler = Ref<GOAction<int, std::string>>;           // 0 logged in, 1 failed, 2 cancelled; the SDK's text

void Install(InstallHandler handler);
bool IsSdkInstalled();

// ---- the account
void Login(LoginHandler handler); // calls the handler immediately if already logged in
void Login(LoginType loginType, LoginHandler handler);
bool IsLogin();
nlohmann::json& loginResult();                      // null: not logged in
std::string GetLoginResult(const std::string& key); // key: "ztid", "sessionKey"; throws if the login has no such value
void Logout(bool force);                            // unless forced, the front end opens after the logout
void OpenSession(Ref<GOAction<bool>> handler);      // only for builds without a store; see GetSession
Ref<ZentroSession> GetSession();                    // the session of the passport service
inline void GetUserInfo() {}
std::string GetChannelHead(); // the URL of the player's image at the publisher
std::string& ChannelHead();   // what GetChannelHead returns if the publisher has no image
void ShowUserCenter();
void OpenSDKExit(); // asks whether the player wants to leave the game

// ---- telling the publisher who is playing
void SetLoginUser(const std::string& userID);
void SetNewUser(const std::string& userID);
void UpdateUserInfo();
void LogoutUser();
void StartGameServer();
void EndGameServer();
void StartHeartBeat(); // reports once a minute that the player is in a town
void ShareWithImage(const std::string& imagePath, bool friends);

// ---- the store and the phone
int GetChannelId();
inline KoruOneChannel GetChannelEnum() { return KoruOneChannel(GetChannelId()); }
inline bool IsChannelEditor() { return GetChannelEnum() == KoruOneChannel::Editor; }
inline bool IsChannelIOS() { return GetChannelEnum() == KoruOneChannel::IOS; }
inline bool IsChannelYSDK() { return GetChannelEnum() == KoruOneChannel::Ysdk; }
inline bool IsChannelZentro() { return GetChannelEnum() == KoruOneChannel::Zentro; }
inline bool IsChannelUC() { return GetChannelEnum() == KoruOneChannel::Uc; }
inline bool IsChannelFlyme() { return GetChannelEnum() == KoruOneChannel::Flyme; }
inline bool IsChannelOppo() { return GetChannelEnum() == KoruOneChannel::Oppo; }
std::string GetLanguage();       // such as zh_s_8
void SetLanguage(Language lang); // only logs the language
using CurrentActivity::hasNotchInOppo;
using CurrentActivity::hasNotchInVivo;

// ---- the help desk
bool IsHelpshiftAvailable();
bool IsOpenHelpshift();           // whether this store has a help desk
inline void OpenConversation() {} // this publisher has neither conversations nor FAQs
inline void OpenFAQ() {}
int& UnreadHelpshiftMessageCount();
void RequestUnreadMessagesCount(bool isRemote = false);

// ---- payments
void InitIAB();                            // loads the products and prices from the tables
void Pay(int paymentRef, int saleItemRef); // buys the item in the store; the town server delivers it after the payment
void SetPendingPayments(                   // stores an order that was paid, but not delivered; isPending: there is one
    bool isPending, const std::string& transactionId, int saleItemRef, int paymentRef);
void HandlePendingPayments(); // collects the interrupted purchase, or checks one that may have been paid

// ---- statistics
// Except for TraceEvent, these do nothing before the SDK is installed.
void TraceEvent(const std::string& eventName, const std::string& properties);
void TraceZLog(int errorCode, const std::string& errMsg, const std::string& errStackInfo);
void TraceAdjustEvent(AdjustToken token);
void TraceAdjustEvent(const std::string& token);
void TraceClientError(const SystemResult& result);
void TraceLoading(LoadingType type, LoadingStep step);
void TraceNewUser();
void TraceServerEvent();
void TraceLogin();
void TraceLogout(); // does nothing unless TraceLogin was called
// This publisher doesn't use the following two.
inline void TraceRoleBuildWait() {}
inline void TraceFirstEnterTown() {}
void TraceRoleBuild();
void TraceRoleLogin(int valueAmount);
void TraceNewStages(int step); // reports that the tutorial with this ID has ended
void TraceLevelUp(int levelBefore, int levelAfter);
void TraceShopTrade(const std::string& shopID, const std::string& itemType, int itemRefID, int itemCount,
    const std::string& currencyID, int currencyCount);
void TraceMoney(int delta, int total, const std::string& sourceRef); // reports a change of the player's crystals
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
void TracePayment(const MarketPaymentInfo& paymentInfo, Ref<EventLogArgs> logArgs); // also reports the received goods
void Purchase(const std::string& json);                                             // only logs the purchase
}
