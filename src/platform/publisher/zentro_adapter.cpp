/*
 * Carries the game's requests to the publisher's SDK and keeps what has to outlast a call.
 * Install, Login and OpenSession first store their handler in sdkDelegate and then call KoruOneSDK
 * or ZentroAccount; the delegate receives the result and calls the handler. A loginResult that
 * isn't null lets Login answer without asking the SDK. The functions that report the player read
 * GameManager->Account, so it has to be filled before they are called. The heartbeat keeps itself
 * going through a timer and a queued job.
 */
#include "platform/publisher/zentro_adapter.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "core/locale/locale.h"
#include "engine/object/scene.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "platform/native/crash_reporter.h"
#include "platform/publisher/zentro_adapter_delegate.h"
#include "state/session/account_info.h"
#include "ui/framework/script/script_manager.h"
#include <map>
#include <ranges>

namespace {
struct AdapterState final : Obj {
    DateTime lastHeartBeatAt;
    std::string channelHead;
    int unreadHelpshiftMessageCount = 0;
};
PerGame<AdapterState> adapter;

// A language that isn't in the map, English included, gives "English".
const char* ZentroLanguageOf(Language lang) {
    using enum Language;
    static const std::map<Language, const char*> names{{ko, "Korean"}, {zh_s, "SimplifiedChinese"},
        {zh_t, "TraditionalChinese"}, {ja, "Japanese"}, {th, "Thai"}, {de, "German"}, {fr, "French"}, {tr, "Turkish"},
        {es, "Spanish"}, {it, "Italian"}, {pt, "Portuguese"}, {ru, "Russian"}, {pl, "Polish"}, {nl, "Dutch"},
        {id, "Indonesian"}};
    return names.contains(lang) ? names.at(lang) : "English";
}

// Builds the record from the current account. The shard goes into zoneId and, as text, into
// zoneName, while roleId is the user ID without it. The fields set to "0" carry no value from the
// game.
void SubmitUser(UserInfoType type) {
    const AccountInfo& account = *GameManager->Account;
    UserInfo user;
    user.balance = user.partyName = user.roleCreateTime = user.vip = "0";
    user.lv = std::to_string(account.Level);
    user.roleId = std::to_string(account.NoShardUserID());
    user.roleName = account.Nickname;
    user.zoneId = account.ShardID();
    user.zoneName = std::to_string(account.ShardID());
    KoruOneSDK::koruOpenSDKSubmitUserInfo(type, user);
}

// Reports once, then queues StartHeartBeat, which sets the timer for the next report. Outside an
// active town it returns before doing either, so the chain ends there until StartHeartBeat is
// called again.
void HeartBeat() {
    if (!GameManager->IsTownActive()) return;
    adapter->lastHeartBeatAt = ServerClock->Now();
    ZentroAdapter::TraceHeart();
    JobHelper::Push(Action<>(&ZentroAdapter::StartHeartBeat));
}
}

namespace ZentroAdapter {
void Install(InstallHandler handler) {
    sdkDelegate->installHandler = handler;
    LCon::Log("[Zensdk] Install start");
    LCon::Log("[Zensdk] Install ZentroEnvironment : {0}  KoruOneDebug : {1}",
        GameConfig::BuildSettings::ZentroEnvironment, GameConfig::BuildSettings::KoruOneDebug);
    CrashReporter->autoReportLevel = LogType::Exception;
    // While an instance exists, a further Install reuses it together with its delegate.
    if (!KoruOneSDK::Instance()) // the SDK sends its messages to the object with this name
        SceneObject::Create("__SDKGameObject")->Add<KoruOneSDK>()->SetDelegate(&*sdkDelegate);
    // A repeated Install answers at once with an empty error, which means success, and without a
    // configuration. Otherwise the answer comes through the init callbacks of the delegate.
    if (IsSdkInstalled())
        handler->Do("", "");
    else
        KoruOneSDK::koruOpenSDKInit();
    LCon::Log("[Zensdk] Install end");
}

bool IsSdkInstalled() { return sdkDelegate->sdkInstalled; }

void Login(LoginHandler handler) {
    sdkDelegate->loginHandler = handler;
    // With a stored account the handler gets 0 and an empty text at once; after a new login it
    // gets the SDK's text instead. It is called here without a null check, so callers have to pass
    // one.
    if (loginResult().is_null())
        KoruOneSDK::koruOpenSDKLogin();
    else
        handler->Do(0, "");
}

// Clearing the old login before the logout also means that OnLoggedOut finds no account when the
// logout is confirmed, and so doesn't send the player to the title in the middle of the new login.
void Login(LoginType loginType, LoginHandler handler) {
    loginResult() = {}; // otherwise Login would return the old account
    KoruOneSDK::koruOpenSDKLogout();
    KoruOneSDK::koruOpenSDKSetLoginType(loginType);
    Login(handler);
}

bool IsLogin() { return KoruOneSDK::koruOpenSDKCheckLogin(); }

nlohmann::json& loginResult() { return sdkDelegate->loginResult; }

std::string GetLoginResult(const std::string& key) { return JsonUtil::ToText(loginResult().at(key)); }

// With force the account is forgotten at once, and the later confirmation changes nothing. Without
// it the account stays until the SDK confirms the logout; OnLoggedOut then clears it and leaves
// the game.
void Logout(bool force) {
    LCon::Log("[ZentroSDK] Logout force : {0}", force);
    if (force) loginResult() = {};
    if (KoruOneSDK::Instance()) KoruOneSDK::koruOpenSDKLogout();
}

void OpenSession(Ref<GOAction<bool>> handler) {
    // Stored first, because ZentroAccount::OpenSession can answer before it returns. If it
    // refuses, because it has no delegate or the session is already open, the handler isn't
    // called.
    sdkDelegate->openSessionHandler = handler;
    ZentroAccount::OpenSession();
}

Ref<ZentroSession> GetSession() { return ZentroAccount::GetSession(); }

std::string GetChannelHead() {
    if (!IsChannelZentro()) return ChannelHead();
    // Declared outside the try block so that the messages in the catch block can include it.
    std::string response;
    try {
        response =
            KoruOneSDK::koruOpenRunSupportedMethodHasReturnString("getUserInfo", KoruSdkEngineWrapper::accountClass);
        LCon::Log("getUserInfo : {0}", response);
        auto user = JsonUtil::ReadObject(response);
        // Without "pic" the stored URL is returned. A "pic" that isn't a string, such as null,
        // gives an empty URL, and so does an exception.
        if (!user.contains("pic")) return ChannelHead();
        return user["pic"].is_string() ? user["pic"].get<std::string>() : "";
    } catch (const std::exception& e) {
        TraceZLog(1000, "Deserialize the head image error : " + response, e.what());
        LCon::LogError("Deserialize the channel head image error : " + response + " : " + e.what());
        return "";
    }
}

std::string& ChannelHead() { return adapter->channelHead; }

void ShowUserCenter() { KoruOneSDK::koruOpenRunSupportedMethod("showUserCenter", KoruSdkEngineWrapper::accountClass); }

void OpenSDKExit() {
    // Before the installation the game asks its own question. Afterwards the SDK answers with
    // onKoruSdkChannelHasExitView, which quits at once, or with onKoruSdkGameHasExitView, which
    // asks that same question.
    if (!IsSdkInstalled()) return ZentroAdapterDelegate::AskToQuit();
    KoruOneSDK::koruOpenSDKExit();
}

// The userID is only logged; the data sent comes from the current account.
void SetLoginUser(const std::string& userID) {
    LCon::Log("[Zensdk] Login User: {0}", userID);
    SubmitUser(UserInfoType::LOGIN);
}

void SetNewUser(const std::string& userID) {
    LCon::Log("[Zensdk] New User: {0}", userID);
    SubmitUser(UserInfoType::CREATE_ROLE);
}

void UpdateUserInfo() {
    const AccountInfo& account = *GameManager->Account;
    LCon::Log("[Zensdk] UpdateUserInfo userID: {0}, nickname: {1}, level: {2}", account.NoShardUserID(),
        account.Nickname, account.Level);
    SubmitUser(UserInfoType::ROLE_LEVEL_CHANGE);
    CrashReporter->userId = std::to_string(account.NoShardUserID());
    ScriptManager::CallFunc("ZentroSdk", "UpdateUserInfo");
}

void LogoutUser() {
    LCon::Log("[Zensdk] Logout User");
    if (IsSdkInstalled()) SubmitUser(UserInfoType::EXIST);
}

void StartGameServer() {
    LCon::Log("[Zensdk] Start game server");
    if (IsSdkInstalled()) KoruOneSDK::koruOpenSDKGameServerIn();
}

void EndGameServer() {
    LCon::Log("[Zensdk] End game server");
    if (IsSdkInstalled()) KoruOneSDK::koruOpenSDKGameServerOut();
}

// Counts from the last report, not from this call: after a report at 12:00:00, a call at 12:00:20
// still sets the timer to 12:01:00.
void StartHeartBeat() { TimerManager::Instance().RunAt(adapter->lastHeartBeatAt + Minutes(1), Action<>(&HeartBeat)); }

void ShareWithImage(const std::string& imagePath, bool friends) {
    LCon::Log("[Zensdk] ShareWithImage imagePath:{0}  friends:{1}", imagePath, friends);
    KoruOneSDK::koruOpenSDKShare(
        SharePlatformType::WECHAR, ShareType::PIC, "title", "description", "content", imagePath, "0", "", friends);
}

int GetChannelId() { return KoruOneSDK::koruOpenSDKGetChannelId(); }

std::string GetLanguage() { return Locale::Current()->Lang() + "_" + std::to_string(GetChannelId()); }

void SetLanguage(Language lang) { LCon::Log("[Zensdk] Game Language: {0}", ZentroLanguageOf(lang)); }

bool IsHelpshiftAvailable() { return IsSdkInstalled() && GameManager->Account->UserID() > 0 && IsOpenHelpshift(); }

// HelpDeskEnabled lists channel IDs separated by commas; an empty list, or no meta, admits every
// store. Whole entries are compared, so "1,18" admits channel 18, but not channel 8. Spaces aren't
// removed: "1, 8" doesn't admit channel 8.
bool IsOpenHelpshift() {
    auto meta = GameManager->EntryMeta; // null: it couldn't be loaded
    const std::string stores = meta ? meta->HelpDeskEnabled : "", here = std::to_string(GetChannelId());
    return stores.empty() || std::ranges::any_of(std::views::split(stores, ','),
                                 [&](auto store) { return std::ranges::equal(store, here); });
}

int& UnreadHelpshiftMessageCount() { return adapter->unreadHelpshiftMessageCount; }

void RequestUnreadMessagesCount(bool isRemote) {
    LCon::Log("[Zensdk] RequestUnreadMessagesCount isRemove={0}", isRemote);
}
}
