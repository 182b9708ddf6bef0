#include "platform/publisher/zentro_account.h"
#include "engine/app/log.h"
#include "engine/device/digest.h"
#include "engine/object/per_game.h"
#include "engine/time/local_clock.h"
#include "engine/web/web_request.h"
#include "foundation/file_util.h"
#include "foundation/time_util.h"
#include "state/game_config.h"
#include <nlohmann/json.hpp>

namespace {
enum class SessionState { Closed, Opened, Actived };
enum PassportError { noServer = 1207, noAnswer = 1208 };

struct AccountState final : Obj {
    Ref<ZentroAccount::IDelegate> delegate;
    SessionState state = SessionState::Closed;
    Ref<ZentroSession> session; // of the last login
};
PerGame<AccountState> passport;

using Form = std::vector<std::pair<std::string, std::string>>;

std::string Body(const Form& form) {
    std::string body;
    for (auto& [key, value] : form) body += (body.empty() ? "" : "&") + key + "=" + WebRequest::Escape(value);
    return body;
}

std::string Authorization(const std::string& body) {
    const auto& build = *GameConfig::Build;
    return "ZT " + build.ZentroGameID + ":" + ToBase64(ToHex(HmacSha256(build.ZentroGameKey, body)));
}

void ReadLogin(ZentroSession& session, const nlohmann::json& data) {
    auto now = LocalClock::Now() - ToDateTimeFromEpoch(0);
    session.Ztid = data.at("ztid").get<std::string>();
    session.SessionKey = data.at("session_key").get<std::string>();
    session.ExpireOn = data.at("session_expire_in").get<int64_t>() + int64_t(now.Seconds());
}

// 0: logged in.
int64_t ReadAnswer(ZentroSession& session, const WebRequest& request) {
    if (request.Failed()) {
        Log::Warning("[zensdk] Failed to request to passport server.");
        return noServer;
    }
    try {
        auto answer = nlohmann::json::parse(request.answer);
        if (answer.at("status") != 1) {
            Log::Error("[zensdk] Server responses an error.");
            return answer.at("error").get<int64_t>();
        }
        ReadLogin(session, answer.at("data"));
        return 0;
    } catch (const std::exception& e) {
        Log::Error(std::string("[zensdk] Could not parse response: ") + e.what());
        return noAnswer;
    }
}

void OnAnswer(Ref<ZentroSession> session, const WebRequest& request) {
    bool isBound = passport->state == SessionState::Actived; // another way into the same account
    auto& delegate = *passport->delegate;
    if (int64_t error = ReadAnswer(*session, request))
        return isBound ? delegate.OnBindAccountError(ZentroError(error)) : delegate.OnLoginError(ZentroError(error));
    passport->state = SessionState::Actived;
    passport->session = session;
    isBound ? delegate.OnBindAccountSuccess(*session) : delegate.OnLoginSuccess(*session);
}

void Ask(const char* method, ZentroAccountType type, const std::string& email, Form more) {
    auto session = New<ZentroSession>();
    session->AccountType = type;
    session->Email = email;
    Form form{{"game_id", GameConfig::Build->ZentroGameID}, {"method", method}};
    form.insert(form.end(), more.begin(), more.end());
    std::string body = Body(form);
    auto request = WebRequest::Post(GameConfig::Build->ZentroPassportUrl, body, "application/x-www-form-urlencoded");
    request->headers["Authorization"] = Authorization(body);
    request->Send([session](auto web) { OnAnswer(session, *web); });
}

std::string Guid() { return FileUtil::GetMD5FromString(GameConfig::Build->ZentroPassportDeviceID); }

void ExpressLogin() {
    Ask("express_signin", ZentroAccountType::Express, "",
        {{"idfa", GameConfig::Build->ZentroPassportDeviceID}, {"guid", Guid()}});
}

bool MayLogIn() {
    if (passport->state == SessionState::Opened) return true;
    Log::Error(passport->state == SessionState::Closed
                   ? "[zensdk] Session has not been opened, please open session first."
                   : "[zensdk] Session has already been activated.");
    return false;
}
}

namespace ZentroAccount {
void SetDelegate(Ref<IDelegate> delegate) {
    if (passport->delegate) return Log::Warning("[zensdk] Delegate has already been set.");
    passport->delegate = std::move(delegate);
}

void OpenSession() {
    if (!passport->delegate) return Log::Error("[zensdk] Please call ZentroAccount.SetDelegate() first.");
    if (passport->state != SessionState::Closed)
        return Log::Error("[zensdk] Session has been opened, no need to open it again.");
    passport->state = SessionState::Opened;
    passport->delegate->OnOpenSession(false);
}

void Login() {
    if (MayLogIn()) ExpressLogin();
}

void EmailLogin(const std::string& email, const std::string& password) {
    if (MayLogIn())
        Ask("signin", ZentroAccountType::Email, email,
            {{"email", email}, {"password", password}, {"android_id", GameConfig::Build->ZentroPassportDeviceID},
                {"guid", Guid()}});
}

void Register(const std::string& email, const std::string& password) {
    if (MayLogIn()) Ask("signup", ZentroAccountType::Email, email, {{"email", email}, {"password", password}});
}

void BindAccount() { IsUserLoggedIn() ? ExpressLogin() : Log::Error("[zensdk] Please login first."); }

void Logout() {
    if (!IsUserLoggedIn()) return Log::Error("[zensdk] Session has not been activated.");
    passport->state = SessionState::Opened;
    passport->session = nullptr;
    passport->delegate->OnLogout();
}

bool IsUserLoggedIn() { return passport->state == SessionState::Actived; }

Ref<ZentroSession> GetSession() { return passport->session; }
}
