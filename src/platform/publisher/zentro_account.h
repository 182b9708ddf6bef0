#pragma once
#include "engine/object/fn.h"
#include "platform/publisher/zentro_session.h"

// An account at the publisher's passport service, for builds without a store.
//   ZentroAccount::SetDelegate(delegate);   ZentroAccount::OpenSession();   ZentroAccount::Login();
namespace ZentroAccount {
struct IDelegate : Obj {
    virtual void OnOpenSession(bool isLoggedIn) = 0;
    virtual void OnLoginSuccess(const ZentroSession& session) = 0;
    virtual void OnLoginError(const ZentroError& error) = 0;
    virtual void OnLogout() = 0;
    virtual void OnBindAccountSuccess(const ZentroSession& session) = 0; // logged in already, in another way too
    virtual void OnBindAccountError(const ZentroError& error) = 0;
};
void SetDelegate(Ref<IDelegate> delegate); // the first one stays
void OpenSession();
void Login(); // with an account of this device
void EmailLogin(const std::string& email, const std::string& password);
void Register(const std::string& email, const std::string& password);
void BindAccount();
void Logout();
bool IsUserLoggedIn();
Ref<ZentroSession> GetSession(); // null: there was no login
}
