#pragma once
#include "engine/routine/routine.h"
#include "platform/hub/quillon_api_step.h"
#include <string>

class SystemResult;
enum class Language : int32_t;
enum class QuillonCallback : int32_t;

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
void SetResult(QuillonAPIStep api, QuillonAPIResult apiResult, Ref<SystemResult> result); // for the hub's listener

std::string GetHubUrl();
std::string GetAccessToken(); // of the login
void SetAccessToken(std::string token);
void SetPushToken(std::string token); // the hub hears of it as soon as the player is known
void UpdatePushToken();
void SetGameNickName(const std::string& userNickName, int level);

std::string GetLanguage(); // a tag such as zh-CN
void SetLanguage(Language locale);
void SetPushEnabled(bool enabled);

void OnApplicationPause(bool didPause);
void DisconnectHub();
void UnRegisterHub(); // the player leaves for good

// ---- accounts of other services, linked to the player's: steps ExternalAccount and FacebookAccount
void LoginBasicExternalAccount();
void CheckExternalBaseAccount(); // whose game the account is
void CheckExternalFacebookAccount(const std::string& id);
void RegisterExternalAccount(const std::string& id, bool isUnregister);
void RegisterFacebookAccount(const std::string& id, bool isUnregister);
void GooglePlayGamesSignOut();
bool IsLoginBasicExternalAccount();
void OnExternalCallback(QuillonCallback callback, const std::string& msg); // for the hub's listener

void ShowAchievements();
inline void AchieveMentsUnlock(const std::string& /*id*/) {} // this hub has none
inline void SetLocalPush() {}                                // TODO the notifications of this device

// ---- purchases
void PurchaseProduct(int paymentRef, const std::string& productId, int saleItemRef);
void BeginIAPTransaction();
void FinishIAPTransaction();
bool InProgressIAP();

// ---- the address of the newest client
std::string GetStoreLinkUrl(); // empty until the hub has answered
void RequestStoreLinkUrl();
void SetStoreLinkUrl(std::string url);
}
