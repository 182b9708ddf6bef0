#pragma once
#include "platform/publisher/zentro_error.h"
#include "platform/publisher/zentro_session.h"

NAMED_ENUM(ZentroAccountShareType, ZTShareWXJumpTypeSession, ZTShareWXJumpTypeTimeline, ZTShareWXJumpTypeFavorite)

// An account with the publisher's passport service, for builds without a store. After ZentroSdk::Install:
//   ZentroAccount::SetDelegate(delegate);   ZentroAccount::OpenSession();   ZentroAccount::Login();
namespace ZentroAccount {
struct IDelegate {
    virtual ~IDelegate() = default;
    virtual void OnOpenSession(bool isLoggedIn) = 0;
    virtual void OnLoginSuccess(const ZentroSession& session) = 0;
    virtual void OnLoginError(const ZentroError& error) = 0;
    virtual void OnResetPasswordSuccess(const std::string& ztid) = 0;
    virtual void OnResetPasswordError(const ZentroError& error) = 0;
    virtual void OnLogout() = 0;
    virtual void OnBindAccountSuccess(const ZentroSession& session) = 0; // another login method was added
    virtual void OnBindAccountError(const ZentroError& error) = 0;
    virtual void OnUnbindAccountSuccess(const ZentroSession& session) = 0;
    virtual void OnUnbindAccountError(const ZentroError& error) = 0;
    virtual void OnCloseUserCenter() = 0;
    virtual void OnGetUserData(const std::string& userInfo) = 0;
    virtual void OnShareSuccess() = 0;
    virtual void OnShareError(const std::string& message) = 0;
    virtual void OnWeChatInstalled(bool isInstalled) = 0;
};
using Text = const std::string&;

void SetDelegate(Ptr<IDelegate> sdkDelegate); // only the first delegate is used
void OpenSession();
void Login(ZentroAccountType type = {}); // always with this device's account; the type is ignored
void EmailLogin();
void EmailRegister();
void BindAccount(ZentroAccountType type); // only this device's account can be bound
void Logout();
bool IsUserLoggedIn();
Ref<ZentroSession> GetSession(); // null: nobody is logged in

// ---- functions of the publisher's own pages
// Without these pages, they do nothing, or only write to the log.
void ShowUserCenter();
void GetUserData();
void BindAccount();
inline void GetAvailableAccountTypes() {}
inline void CreateNewExpressAccount() {}
inline void LoginWithEmail(Text /*email*/, Text /*password*/) {}
inline void RegisterWithEmail(Text /*email*/, Text /*password*/) {}
inline void BindWithEmail(Text /*ztid*/, Text /*email*/, Text /*password*/) {}
inline void ResetPassword(Text /*email*/) {}
inline void UnbindAccount(ZentroAccountType, Text /*platformIdOrEmail*/ = "") {}
inline void ShareWithMessage(Text /*message*/, ZentroAccountShareType) {}
inline void ShareWithImagePath(Text /*imgPath*/, ZentroAccountShareType) {}
inline void ShareWithVideoImagePath(
    Text /*imgPath*/, ZentroAccountShareType, Text /*title*/, Text /*desc*/, Text /*url*/) {}
inline void ShareWithWebPageImagePath(
    Text /*imgPath*/, ZentroAccountShareType, Text /*title*/, Text /*desc*/, Text /*url*/) {}
inline void isWeChatAppInstalled() {}

// ---- responses of the service, passed to the delegate
void OnAccountGetAvailableAccountTypesSuccess(Text message);
void OnAccountGetAvailableAccountTypesError(Text message);
void OnAccountOpenSession(Text message);
void OnAccountLoginSuccess(Text message);
void OnAccountLoginError(Text message);
void OnAccountResetPasswordSuccess(Text message);
void OnAccountResetPasswordError(Text message);
void OnAccountLogout(Text message);
void OnAccountBindAccountSuccess(Text message);
void OnAccountBindAccountError(Text message);
void OnAccountUnbindAccountSuccess(Text message);
void OnAccountUnbindAccountError(Text message);
void OnAccountCloseUserCenter(Text message);
void OnAccountGetUserData(Text userInfo);
void OnAccountShareSuccess();
void OnAccountShareError(Text message);
void OnIsWeChatAppInstalled(Text message);
}
