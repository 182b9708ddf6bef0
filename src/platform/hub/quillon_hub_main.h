#pragma once
#include "engine/routine/routine.h"
#include "platform/hub/quillon_api_step.h"
#include <optional>
#include <string>
#include <vector>

class SystemResult;
enum class Language : int32_t;
struct EventLogArgs;
struct MarketPaymentInfo;

// The login hub. Each request that the game must wait for is a step:
//   QuillonHubMain::Login();   YIELD(QuillonHubMain::WaitForResult(QuillonAPIStep::Login));
//   auto result = QuillonHubMain::GetResult(QuillonAPIStep::Login);
namespace QuillonHubMain {
void Initialize(std::string hubUrl, std::string hubStatUrl); // call this once; its step is Init
bool IsInitialized();
void Login();
void LoginExternal(const std::string& externalID); // for developers; its step is Login
void GetCountryList();
void CheckClientVersion(); // its step is Version
void CheckLoginPopup();
void SetShardId(int64_t userID);

Routine WaitForResult(QuillonAPIStep api);       // has no timeout
Ref<SystemResult> GetResult(QuillonAPIStep api); // a SystemResultOnQuillonHub; call WaitForResult first
bool IsStepInProgress(QuillonAPIStep api);

// ---- the results of steps, set by the hub's listener
void SetResult(QuillonAPIStep api, QuillonAPIResult apiResult, Ref<SystemResult> result);
void SetInitCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message);
void SetLoginCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message);
void SetGetCountryListCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message);
void SetShardIdCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message);
void SetCheckVersionCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message, std::string url);
void SetCheckLoginPopupCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message, std::string url);
void SetExternalLoginCallbackResult(
    QuillonAPIResult apiResult, std::string externalId, int statusCode, std::string message);
void SetCheckExternalCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message);
void SetRegistExternalCallbackResult( // if the account belongs to another player, the local player is logged out
    QuillonAPIResult apiResult, std::string externalUserId, int statusCode, std::string message);
bool& waitingLoginAck();    // true while LoginBasicExternalAccount waits for its response
std::string& callbackMsg(); // the hub's last response, without secrets

// ---- the player
std::string GetHubUrl();
std::string GetAccessToken();
void SetAccessToken(std::string token);
void SetPushToken(std::string token); // the token is sent to the hub as soon as the player is known
void UpdatePushToken();
void SetGameNickName(const std::string& userNickName, int level);

std::string GetLanguage(); // the game's language, such as zh_s
void SetLanguage(Language locale);
void ShowEventPopUp(bool isShowBootomFlag, int level);

void OnApplicationPause(bool didPause);
void DisconnectHub();
void UnRegisterHub(); // deletes the player's account

// ---- accounts of other services, linked to the player's: steps ExternalAccount and FacebookAccount
NAMED_ENUM(ExternalTypeSTring, google, apple, facebook)
void LoginBasicExternalAccount();
void CheckExternalBaseAccount(); // checks which player the account is linked to
void CheckExternalFacebookAccount(const std::string& id);
void RegisterExternalAccount(const std::string& id, bool isUnregister);
void RegisterFacebookAccount(const std::string& id, bool isUnregister);
void GooglePlayGamesSignOut();
bool IsLoginBasicExternalAccount();
inline void GameCenterLogin() {}

// ---- achievements: this hub has none
void ShowAchievements();
inline void AchievementsIncrement(const std::string& /*id*/, int /*step*/) {}
inline void AchievementsSetSteps(const std::string& /*id*/, int /*step*/) {}
inline void AchieveMentsUnlock(const std::string& /*id*/) {}

// ---- notifications
void SetPushEnabled(bool enabled);
void SetLocalPush();  // updates the list of reminders for the town
void SendLocalPush(); // passes the list to the hub
void SetLocalPushEx();

// ---- purchases
void PurchaseProduct(int paymentRef, const std::string& productId, int saleItemRef);
void PurchaseProduct(const std::string& productId, const std::string& payload); // only counts the transaction
void InitIAB(std::vector<std::string> products);
inline void ReleaseIAB() {}
void BeginIAPTransaction();
void FinishIAPTransaction();
void ResetIAPTransactions(); // sets the number of transactions to 0
bool InProgressIAP();

// These handle purchases that were paid for in the store, but not granted yet. The town server grants them, and then
// the publisher is notified.
void HandlePendingPayments();
void SendPaymentData(Ref<MarketPaymentInfo> paymentInfo, bool isRetry);
void HandlePaymentResult(
    const std::string& result, Ref<MarketPaymentInfo> paymentInfo, Ref<EventLogArgs> logArgs, bool isRetry);
void SendPaymentInfoToZentro(Ref<MarketPaymentInfo> paymentInfo, Ref<EventLogArgs> logArgs);

// ---- the download URL of the newest client
std::optional<std::string> GetStoreLinkUrl(); // nullopt until the hub responds; empty if the request failed
void RequestStoreLinkUrl();
void SetStoreLinkUrl(std::string url);
}
