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

// The login hub. What the game must wait for is a step:
//   QuillonHubMain::Login();   YIELD(QuillonHubMain::WaitForResult(QuillonAPIStep::Login));
//   auto result = QuillonHubMain::GetResult(QuillonAPIStep::Login);
namespace QuillonHubMain {
void Initialize(std::string hubUrl, std::string hubStatUrl); // once; step Init
bool IsInitialized();
void Login();
void LoginExternal(const std::string& externalID); // of a developer; step Login
void GetCountryList();
void CheckClientVersion(); // step Version
void CheckLoginPopup();
void SetShardId(int64_t userID);

Routine WaitForResult(QuillonAPIStep api);       // for as long as it takes
Ref<SystemResult> GetResult(QuillonAPIStep api); // a SystemResultOnQuillonHub; null: it never ended
bool IsStepInProgress(QuillonAPIStep api);

// ---- for the hub's listener: how a step has ended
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
void SetRegistExternalCallbackResult( // a game of another player ends this one
    QuillonAPIResult apiResult, std::string externalUserId, int statusCode, std::string message);
bool& waitingLoginAck();    // of LoginBasicExternalAccount
std::string& callbackMsg(); // the hub's last answer, without secrets

// ---- the player
std::string GetHubUrl();
std::string GetAccessToken(); // of the login
void SetAccessToken(std::string token);
void SetPushToken(std::string token); // the hub hears of it as soon as the player is known
void UpdatePushToken();
void SetGameNickName(const std::string& userNickName, int level);

std::string GetLanguage(); // a tag such as zh-CN
void SetLanguage(Language locale);
void ShowEventPopUp(bool isShowBootomFlag, int level);

void OnApplicationPause(bool didPause);
void DisconnectHub();
void UnRegisterHub(); // the player leaves for good

// ---- accounts of other services, linked to the player's: steps ExternalAccount and FacebookAccount
NAMED_ENUM(ExternalTypeSTring, google, apple, facebook)
void LoginBasicExternalAccount();
void CheckExternalBaseAccount(); // whose game the account is
void CheckExternalFacebookAccount(const std::string& id);
void RegisterExternalAccount(const std::string& id, bool isUnregister);
void RegisterFacebookAccount(const std::string& id, bool isUnregister);
void GooglePlayGamesSignOut();
bool IsLoginBasicExternalAccount();
inline void GameCenterLogin() {}

// ---- achievements: this hub keeps none
void ShowAchievements();
inline void AchievementsIncrement(const std::string& /*id*/, int /*step*/) {}
inline void AchievementsSetSteps(const std::string& /*id*/, int /*step*/) {}
inline void AchieveMentsUnlock(const std::string& /*id*/) {}

// ---- notifications
void SetPushEnabled(bool enabled);
void SetLocalPush();  // lists what will fall due in the town
void SendLocalPush(); // hands that to the hub
void SetLocalPushEx();

// ---- purchases
void PurchaseProduct(int paymentRef, const std::string& productId, int saleItemRef);
void PurchaseProduct(const std::string& productId, const std::string& payload); // only counts it
void InitIAB(std::vector<std::string> products);
inline void ReleaseIAB() {}
void BeginIAPTransaction();
void FinishIAPTransaction();
void ResetIAPTransactions(); // none is under way
bool InProgressIAP();

// Purchases that a store has completed on its own. The town server grants them, then the publisher is told.
void HandlePendingPayments();
void SendPaymentData(Ref<MarketPaymentInfo> paymentInfo, bool isRetry);
void HandlePaymentResult(
    const std::string& result, Ref<MarketPaymentInfo> paymentInfo, Ref<EventLogArgs> logArgs, bool isRetry);
void SendPaymentInfoToZentro(Ref<MarketPaymentInfo> paymentInfo, Ref<EventLogArgs> logArgs);

// ---- the address of the newest client
std::optional<std::string> GetStoreLinkUrl(); // none until the hub has answered; empty when it has failed
void RequestStoreLinkUrl();
void SetStoreLinkUrl(std::string url);
}
