/*
 * Logs players in to the publisher's passport service and keeps the resulting session. The public
 * methods build a form, Ask adds the common fields and sends it, and the handlers update the
 * session and tell ZentroAccount. A session that already has a Ztid turns the next request into a
 * binding, so setSessionStateOpen has to come before a fresh login.
 */
#include "platform/publisher/zentro_request_passtport.h"
#include "core/config/game_config.h"
#include "engine/time/local_clock.h"
#include "foundation/files/file_util.h"
#include "foundation/time/time_util.h"
#include "platform/publisher/zentro_account.h"
#include "platform/publisher/zentro_request.h"
#include "platform/publisher/zentro_sdk.h"
#include <nlohmann/json.hpp>

namespace {
enum class SessionState { Closed, Opened, Activating, Actived };

struct PassportState final : Obj {
    SessionState sessionState = SessionState::Closed;
    Ref<ZentroSession> session = New<ZentroSession>();
};
PerGame<PassportState> passport;

void OnLoginSuccess(const nlohmann::json& data) {
    ZentroSession& session = *passport->session;
    // When binding, the known Ztid is kept and the response needn't contain one.
    bool isBind = !session.Ztid.empty();
    // All values are read into locals before anything is stored: a missing key throws here and
    // leaves the session's ID, key and expiry as they were.
    std::string ztid = isBind ? session.Ztid : data.at("ztid").get<std::string>(), key = data.at("session_key");
    int64_t lifetime = data.at("session_expire_in");
    passport->sessionState = SessionState::Actived; // set only now, because an invalid response must not log anybody in
    session.Ztid = ztid;
    session.SessionKey = key;
    // Turns a duration into a point in time, in seconds since the epoch: 3600 received at 1000000
    // gives 1003600.
    session.ExpireOn = lifetime + int64_t((LocalClock::Now() - ToDateTimeFromEpoch(0)).Seconds());
    if (isBind)
        ZentroAccount::OnAccountBindAccountSuccess(session.ToJsonString());
    else
        ZentroAccount::OnAccountLoginSuccess(session.ToJsonString());
}

// Uses the same test as OnLoginSuccess, so a failed binding isn't reported as a failed login.
void OnLoginError(const ZentroError& error) {
    if (passport->session->Ztid.empty())
        ZentroAccount::OnAccountLoginError(error.ToJsonString());
    else
        ZentroAccount::OnAccountBindAccountError(error.ToJsonString());
}

// The type is stored before the server responds, so it stays changed even if the request fails.
void Ask(const char* method, ZentroAccountType type, ZentroRequest::Form form) {
    passport->session->AccountType = type;
    form.insert(form.begin(), {{"game_id", ZentroRequestPasstport::getGameID()}, {"method", method}});
    ZentroRequest::ZtPost(form, &OnLoginSuccess, &OnLoginError);
}

const std::string& PassportDeviceId() { return GameConfig::Build->ZentroPassportDeviceID; }
}

namespace ZentroRequestPasstport {
using enum ZentroAccountType;

// A value set in ZentroSdk takes precedence over the build's configuration; getGameKey follows the
// same rule, so set both together.
std::string getGameID() { return ZentroSdk::GameId().empty() ? GameConfig::Build->ZentroGameID : ZentroSdk::GameId(); }

std::string getGameKey() {
    return ZentroSdk::GameKey().empty() ? GameConfig::Build->ZentroGameKey : ZentroSdk::GameKey();
}

std::string getPassportUrl() { return GameConfig::Build->ZentroPassportUrl; }

std::string Guid() { return GetMd5Hash(PassportDeviceId()); }

std::string GetMd5Hash(const std::string& text) { return FileUtil::GetMD5FromString(text); }

void setSessionStateOpen() {
    passport->sessionState = SessionState::Opened;
    passport->session->Clear(); // otherwise the next login would only add a login method to the old account
}

void setSessionStateActived() { passport->sessionState = SessionState::Actived; }

bool IsSessoinClose() { return passport->sessionState == SessionState::Closed; }

bool IsSessoinActivating() { return passport->sessionState == SessionState::Activating; }

bool IsSessoinActived() { return passport->sessionState == SessionState::Actived; }

void ExpressLogin() { Ask("express_signin", ZTAccountTypeExpress, {{"idfa", PassportDeviceId()}, {"guid", Guid()}}); }

void Register(const std::string& email, const std::string& password) {
    // Stored before the request, because OnLoginSuccess doesn't take an address from the response.
    passport->session->Email = email;
    Ask("signup", ZTAccountTypeEmail, {{"email", email}, {"password", password}});
}

void EmailLogin(const std::string& email, const std::string& password) {
    passport->session->Email = email;
    Ask("signin", ZTAccountTypeExpress,
        {{"email", email}, {"password", password}, {"android_id", PassportDeviceId()}, {"guid", Guid()}});
}
}
