#pragma once
#include <string>

// The logins at the publisher's passport service, and where its session stands. Outcomes go to ZentroAccount.
namespace ZentroRequestPasstport {
std::string getGameID(); // what the SDK was installed with, else the deployment's
std::string getGameKey();
std::string getPassportUrl();
std::string Guid(); // of this device
std::string GetMd5Hash(const std::string& text);

void setSessionStateOpen(); // nobody is logged in
void setSessionStateActived();
bool IsSessoinClose();
bool IsSessoinActivating(); // never: the state stays as it is until the answer has come
bool IsSessoinActived();

// While somebody is logged in, these bind another way into his account.
void ExpressLogin(); // with an account of this device
void Register(const std::string& email, const std::string& password);
void EmailLogin(const std::string& email = "", const std::string& password = "");
inline void EmailRegister() { Register("", ""); }
}
