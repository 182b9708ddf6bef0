#pragma once
#include <string>

// The logins at the publisher's passport service, and the state of its session. Results go to ZentroAccount.
namespace ZentroRequestPasstport {
std::string getGameID(); // the one with which the SDK was installed, or that of the deployment
std::string getGameKey();
std::string getPassportUrl();
std::string Guid(); // of this device
std::string GetMd5Hash(const std::string& text);

void setSessionStateOpen(); // nobody is logged in
void setSessionStateActived();
bool IsSessoinClose();
bool IsSessoinActivating(); // always false, because the state only changes with the response
bool IsSessoinActived();

// These log the player in. If they are already logged in, another login method is added to their account instead.
void ExpressLogin(); // with this device's account
void Register(const std::string& email, const std::string& password);
void EmailLogin(const std::string& email = "", const std::string& password = "");
inline void EmailRegister() { Register("", ""); }
}
