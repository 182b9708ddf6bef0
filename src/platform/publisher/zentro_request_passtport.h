#pragma once
#include <string>

// Logins to the publisher's passport service, and the state of its session. Results go to ZentroAccount.
namespace ZentroRequestPasstport {
std::string getGameID(); // the ID that the SDK was installed with, otherwise the deployment's
std::string getGameKey();
std::string getPassportUrl();
std::string Guid(); // the hash of the device ID in assets/deployment.ini
std::string GetMd5Hash(const std::string& text);

void setSessionStateOpen(); // "open" means that nobody is logged in
void setSessionStateActived();
bool IsSessoinClose();
bool IsSessoinActivating(); // always false, because nothing sets this state
bool IsSessoinActived();

// These functions log the player in. If the player is already logged in, another login method is added to their account
// instead.
void ExpressLogin(); // logs in with this device's account
void Register(const std::string& email, const std::string& password);
void EmailLogin(const std::string& email = "", const std::string& password = "");
inline void EmailRegister() { Register("", ""); }
}
