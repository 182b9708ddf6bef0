/*
 * Turns a failed result into a log entry, a report for statistics and a popup whose OK button
 * suits the failure. Show runs the steps: PrecheckSystemResult logs the result and may end there,
 * the ResultAction settles what becomes of a visit, and PopupOf picks the text and the way out.
 * The variable named otherwise carries the default for OK into PopupOf: quitting, or no action if
 * the player can stay in town. Details such as a URL or a status depend on the result's dynamic
 * type, so they are reached by dynamic_cast.
 */
#include "ui/states/screens/system_result_alert.h"
#include "app/scenes/frontend_scene_main.h"
#include "app/startup/game_flow.h"
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/app_blueprint_storage.h"
#include "engine/app/application.h"
#include "engine/app/log.h"
#include "engine/assets/new_file.h"
#include "engine/time/local_clock.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/zentro_adapter.h"
#include "scripting/behaviortree/blackboard.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/widget_manager.h"
#include <cerrno>
#include <cstring>
#include <filesystem>

namespace SystemResultAlert {
using enum SystemResultCode;

namespace {
// ---- the log

std::string GetSource(const SystemResult& result) {
    if (auto http = dynamic_cast<const SystemResultWithHttp*>(&result)) return http->Url;
    if (auto kit = dynamic_cast<const SystemResultWithNetKit*>(&result))
        return Format("{0}:{1}", kit->ServerAddr, kit->ServerPort);
    return "";
}

std::string MessageOf(const std::exception_ptr& exception) {
    // An exception_ptr can't be read directly, so the exception is thrown again and caught by
    // type. The pointer must not be null, because rethrowing null is undefined behaviour, so the
    // caller tests it first. The last handler is for thrown objects that don't derive from
    // std::exception.
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "unknown exception";
    }
}

// Returns true if the player must see the result. The first group is shown without a log entry,
// the second is logged without being shown, and the default does both. So a new hub code is logged
// and shown until it gets a case here.
bool PrecheckHubResult(const SystemResultOnQuillonHub& result) {
    std::string code = Name(result.ResultCode);
    switch (result.ResultCode) {
    case QuillonHub_TesterCodeFailed:
    case QuillonHub_ClientVersionMessage:
    case QuillonHub_LoginPopupMessage:
    case QuillonHub_GetCountryInfoFailed:
    case QuillonHub_SetShardInfoFailed:
    case QuillonHub_Login_BlockedSignIn:
    case QuillonHub_Login_BlockedLogin:
    case QuillonHub_Login_UnsupportedDevice: return true;
    case QuillonHub_GetLoggingOptionsFailed: // this and the next two don't matter to the player
    case QuillonHub_UploadLogFileFailed:
    case QuillonHub_SetLogUploadCompletedFailed:
        LCon::LogError("[ERR] {0} ==> [{1}] {2}", code, result.StatusCode, result.Message);
        return false;
    case QuillonHub_RegisterExternalAccountAndRestart: return false;
    default: LCon::LogError("[ERR] {0} ==> {1}", code, result.Message); return true;
    }
}

// Logs the result. Returns true if the player must see it.
bool PrecheckSystemResult(const SystemResult& result) {
    // Success ends everything here, so callers may pass on a result without checking it first.
    if (result.ResultCode == Success) return false;
    std::string code = Name(result.ResultCode), source = GetSource(result);
    if (auto message = dynamic_cast<const SystemResultWithMessage*>(&result)) {
        LCon::LogWarning("[ERR] {0} ==> {1}", code, message->Message);
        return true;
    }
    if (auto hub = dynamic_cast<const SystemResultOnQuillonHub*>(&result)) return PrecheckHubResult(*hub);
    auto http = dynamic_cast<const SystemResultWithHttp*>(&result);
    // One of four forms is logged, the most telling first: the HTTP status, the exception, the log
    // message or, failing these, just the source. A log message that comes with an exception gets
    // a second line.
    if (http && http->HttpErrorCode > 0)
        LCon::LogWarning("[ERR] {0} ==> [HttpStatus:{1}] @{2}", code, http->HttpErrorCode, http->Url);
    else if (result.Exception) {
        LCon::LogWarning("[ERR] {0} ==> {1} @{2}", code, MessageOf(result.Exception), source);
        if (!result.LogMessage.empty()) LCon::LogWarning("    --> {0} ", result.LogMessage);
    } else if (!result.LogMessage.empty())
        LCon::LogWarning("[ERR] {0} ==> {1} @{2}", code, result.LogMessage, source);
    else
        LCon::LogWarning("[ERR] {0} ==> @{1} ", code, source);
    return true;
}

// Reports login, download and connection failures, for statistics.
void WriteBIEvent(const SystemResult& result) {
    int code = int(result.ResultCode);
    // Both ends belong to the range: within(1000, 1001) covers 1000 and 1001. With 1003 listed
    // separately, 1002 isn't reported.
    auto within = [code](int first, int last) { return code >= first && code <= last; };
    bool isReported = within(1, 5) || code == 500 || within(1000, 1001) || code == 1003 || within(1006, 1007) ||
                      within(1401, 1403) || within(1500, 1502) || within(2000, 2003) || within(2500, 2503) ||
                      within(4000, 4007) || within(4500, 4501) || code == 9999;
    if (isReported) ZentroAdapter::TraceClientError(result);
}

// ---- texts

std::string SystemText(const std::string& id, const std::vector<std::string>& parameters = {}) {
    using namespace BehaviorTree;
    // The parameters become variables named by their position, which the text's expression can
    // refer to. With the parameters 1234 and 5, variable 0 is 1234 and variable 1 is 5.
    auto blackboard = New<Blackboard>();
    for (int number = 0; auto& parameter : parameters)
        blackboard->SetVar(std::to_string(number++), New<PrimitiveVariable>(New<StringValue>(parameter)));
    return blackboard->GetStringFromExpr(AppBlueprintStorage::Instance().GetSystemString(id));
}

std::string TextOf(SystemResultCode code, const std::string& parameter) {
    auto text = SystemText(Name(code), {parameter});
    // A code without a text shows its own name, so the message isn't left blank.
    return text.empty() ? Name(code) : text;
}

bool IsForbidden(const WriteFailure& failure) {
    return failure.reason == EACCES || failure.reason == EPERM || failure.reason == EROFS;
}

std::optional<WriteFailure> WriteFailureOf(const SystemResult& result) {
    // The exception is thrown again only to learn its type. Without an exception, or with an
    // unrelated one, the result is nullopt, and the caller goes by the result code instead.
    try {
        if (result.Exception) std::rethrow_exception(result.Exception);
    } catch (const WriteFailure& failure) {
        return failure;
    } catch (const std::filesystem::filesystem_error& e) { // a folder can't even be entered, or a file is missing
        WriteFailure failure(e.path1(), e.code().value());
        // A filesystem error counts as a write failure only if access is denied, the disk is
        // read-only or the disk is full. Others, such as a missing file, end in nullopt.
        if (IsForbidden(failure) || failure.IsDiskFull()) return failure;
    } catch (...) {} // any other cause
    return std::nullopt;
}

std::string ReasonOf(const WriteFailure& failure) {
    // The game has its own texts for EACCES, EPERM and EROFS. Other reasons are given in the
    // system's words.
    if (!IsForbidden(failure)) return std::strerror(failure.reason);
    return SystemText(failure.reason == EROFS ? "CannotWrite_ReadOnly" : "CannotWrite_NotPermitted");
}

std::string TextOf(const WriteFailure& failure, SystemResultCode code) {
    std::string number = std::to_string(int(code));
    // The path is made absolute first, because a bare file name such as town.dat has an empty
    // parent path, and the message would then name no folder.
    auto folder = std::filesystem::absolute(failure.file).parent_path();
    if (failure.IsDiskFull()) return SystemText("DiskFull", {number});
    if (failure.IsReplaced()) return SystemText("TownReplaced", {folder.filename(), number});
    return SystemText("CannotWrite", {folder, ReasonOf(failure), number});
}

// ---- ways out

void OpenStoreAndQuit() {
    // A link that hasn't arrived is treated like an empty one. If the configured address is empty
    // too, the game quits without opening a page.
    auto url = QuillonHubMain::GetStoreLinkUrl().value_or("");
    if (url.empty()) url = GameConfig::GetAppStoreUrl(); // not every hub returns one
    if (!url.empty()) Application::OpenURL(url);
    GameManager->Quit();
}

void ReturnToMyTown() {
    // Going home takes the same route as a visit, with a context of its own. The existing auth
    // sessions are ended before it starts.
    NetworkManager::Instance().EndAuthSessions();
    GameFlow::VisitAnotherTown(New<AuthCtxRecoverToMyTown>());
}

bool IsTownServerGone() {
    return NetworkManager::Instance().GetConnectionState(TSocketType::TS) == ConnectionState::Disconnected;
}

void BackToTitleIfDisconnected() {
    // As an OK action, this checks the connection when the button is pressed, not when the message
    // appears. If the town server is no longer disconnected by then, the player stays in the game.
    if (IsTownServerGone()) SceneHelper::BackToFrontendMenu();
}

void LogInAnew() {
    ZentroAdapter::Logout(true);
    SceneHelper::BackToFrontendMenu();
}

bool IsFailedToConnectDueToNetwork(SystemResultCode code) {
    return code == EntryPoint_NetworkFailed || code == EntryPoint_HttpFailed || code == EntryPoint_Exception ||
           Name(code).starts_with("Network_");
}

bool IsRefusedVersion(SystemResultCode code) {
    switch (code) {
    case EntryPoint_BadClientVer:
    case EntryPoint_BadProtocolVersion:
    case EntryPoint_BadAssetBundleVersion:
    case EntryPoint_BadRevision:
    case DS_BadClientVer:
    case DS_BadProtocolVersion:
    case DS_BadAssetBundleVersion:
    case DS_BadRevision:
    case TS_BadClientVer:
    case TS_BadProtocolVersion:
    case TS_BadAssetBundleVersion:
    case TS_BadRevision: return true;
    default: return false;
    }
}

// What the OK button does, and its caption. The caption must name the action, because the same message can end the game
// at startup, but is just a notice during a visit.
struct WayOut {
    // May be empty, as when the player stays in town and the message is just a notice.
    Action<> action;
    const char* caption = "Okay";
};

WayOut Quitting(Action<> action) { return {action, "SystemMessage_Quit"}; }

WayOut Retrying(Action<> action = SceneHelper::BackToFrontendMenu) { return {action, "SystemMessage_Retry"}; }

WayOut Updating(Action<> action) { return {action, "SystemMessage_Update"}; }

struct Popup {
    std::string text; // empty: the text for the result code
    WayOut okay;
    // Only HubMessage sets this, when the player may decline what the hub asks for.
    Action<> no = nullptr;
};

// Returns the popup for a hub that asks for a newer client, or has a message for the player before the login.
Popup HubMessage(const SystemResultOnQuillonHub& result) {
    // A version message without a URL can't lead to an update, so its button says that the game
    // quits. The same action serves both captions, since it skips an empty URL.
    bool leadsToUpdate = result.ResultCode == QuillonHub_ClientVersionMessage && !result.Url.empty();
    Action<> openAndQuit = [url = result.Url] {
        if (!url.empty()) Application::OpenURL(url);
        // Quitting is pushed as a job instead of being called directly in the button's handler.
        JobHelper::Push([] { GameManager->Quit(); });
    };
    Popup popup{result.Message, leadsToUpdate ? Updating(openAndQuit) : Quitting(openAndQuit)};
    // A negative status lets the player go on with the client they have. With zero or more, there
    // is no such choice.
    if (result.StatusCode < 0) popup.no = [] { FrontendSceneMain::ContinueWithOldClient(); };
    return popup;
}

// `otherwise`: what OK does if the result code doesn't decide it.
Popup PopupOf(const SystemResult& result, WayOut otherwise) {
    SystemResultCode code = result.ResultCode;
    auto hub = dynamic_cast<const SystemResultOnQuillonHub*>(&result);
    // A lambda, so that the text is looked up only for the codes that need it. Its parameter joins
    // the code and the hub's status: code 1234 with status 5 gives 1234-S5. A result of another
    // type counts as status 0.
    auto hubText = [&] { return TextOf(code, Format("{0}-S{1}", int(code), hub ? hub->StatusCode : 0)); };
    if (auto failure = WriteFailureOf(result)) { // a file couldn't be written, no matter in which step
        Log::Warning(failure->what());           // for the terminal, because the log file is on that disk
        // Missing permission or a full disk can be put right before another try, so OK leads back
        // to the title. A replaced file gets the default way out instead.
        return {TextOf(*failure, code), failure->IsReplaced() ? otherwise : Retrying()};
    }
    if (IsRefusedVersion(code)) {
        // The link is requested now because OpenStoreAndQuit reads it only when the player presses
        // the button, and it may have arrived by then.
        if (!QuillonHubMain::GetStoreLinkUrl()) QuillonHubMain::RequestStoreLinkUrl();
        return {"", Updating(OpenStoreAndQuit)};
    }
    switch (code) {
    case QuillonHub_InitFailed:
    case QuillonHub_LoginFailed:
    case QuillonHub_Failed: return {hubText(), Retrying()};
    case QuillonHub_ClientVersionMessage:
    // The code alone doesn't prove the result's type, so the cast may give null. The text for the
    // code and the default action then stand in.
    case QuillonHub_LoginPopupMessage: return hub ? HubMessage(*hub) : Popup{"", otherwise};
    case QuillonHub_Login_BlockedSignIn:
    case QuillonHub_Login_UnsupportedDevice: return {hubText(), otherwise};
    // A missing or empty message from the hub falls back to the text for the code, because Show
    // treats an empty popup text that way.
    case QuillonHub_Login_BlockedLogin: return {hub ? hub->Message : "", otherwise};
    case QuillonHub_UploadReportFileFailed:
    // An empty popup means the text for the code, and an OK button without an action.
    case QuillonHub_SubmitNewReportFailed: return {};
    case AppleAppStore_PurchaseProductItemFailed: return {result.LogMessage, {}};
    case QuillonHub_TesterCodeFailed:
    case EntryMeta_NetworkFailed:
    case EntryMeta_HttpFailed:
    case EntryMeta_Exception:
    case EntryPoint_NetworkFailed:
    case EntryPoint_HttpFailed:
    case Meta_NetworkFailed:
    case Meta_HttpFailed:
    case AssetBundle_NetworkFailed:
    case AssetBundle_HttpFailed:
    case Network_NotResponding:
    case Network_ConnectionFailed: return {"", Retrying()};
    case Network_Disconnected: return {"", Retrying(BackToTitleIfDisconnected)};
    case Session_Verify_Fail: return {"", Retrying(LogInAnew)};
    default: return {"", otherwise};
    }
}

bool IsToldOfLoginElsewhere() {
    // The message and its result may both be null, so each is tested before the code is read.
    auto last = WidgetManager::Instance().lastSysMessage;
    return last && last->systemResult && last->systemResult->ResultCode == TS_DuplicatedLogin;
}

// Returns true if the connection turns out to be lost just after the player has come back to the game. That isn't worth
// a message, so the game only goes back to the title. Players who are making their avatar get the message, because they
// lose what they have chosen.
bool IsSilentDisconnection() {
    double sinceFocus = (LocalClock::Now() - GameManager->applicationFocusedAt).Seconds();
    // The limit is three seconds: after 2.9 the game goes back without a word, and from 3.0 on the
    // message is shown.
    if (!IsTownServerGone() || sinceFocus >= 3 || GameManager->CurrentScene == SceneType::Avatar) return false;
    // The way back to the title has already begun when this returns true, so the caller must
    // simply stop.
    SceneHelper::BackToFrontendMenu();
    return true;
}
}

static void Show(Ref<SystemResult> result, Screens::ResultAction resultAction) {
    using Screens::ResultAction;
    if (!PrecheckSystemResult(*result)) return;
    // The player already knows the reason.
    if (result->ResultCode == Network_Disconnected && IsToldOfLoginElsewhere()) return;
    auto& widgets = WidgetManager::Instance();
    SystemResultCode code = result->ResultCode;
    auto show = [&](const Popup& popup) {
        // The parameter here is the bare result code, without the status that hubText adds.
        auto text = popup.text.empty() ? TextOf(code, std::to_string(int(code))) : popup.text;
        auto before = widgets.lastSysMessage;
        widgets.SysMessagePopup(result, MessageType::Info, text, popup.okay.action, popup.no);
        // A changed lastSysMessage is the sign that a new message was made. The caption is set
        // only then, because an old message keeps its actions, and a new caption would no longer
        // match them.
        bool isNew = widgets.lastSysMessage != before; // a repeated message keeps the actions of its buttons
        if (isNew) widgets.lastSysMessage->SetOkayCaption(popup.okay.caption);
    };

    // The visit has failed, and the player goes home either way: after pressing OK, or at once
    // with a short alert if the network was the cause. Both ways return here, so PopupOf isn't
    // asked.
    if (resultAction == ResultAction::BackToMyTown) {
        GameFlow::DisposeVisitTown();
        if (!IsFailedToConnectDueToNetwork(code))
            return show({SystemText("TS_CannotVisitTown", {std::to_string(int(code))}), {ReturnToMyTown}});
        widgets.Alert(AlertMessageType::Guidance, "alert_cannot_visit_town");
        return ReturnToMyTown();
    }
    WayOut otherwise = Quitting([] { GameManager->Quit(); });
    if (resultAction == ResultAction::RemainTown) {
        // The loading screen and the visit are undone first, whatever follows. If the town
        // connection still stands, a network failure is only worth an alert, and any other failure
        // gets a popup whose default is no action. If the connection is gone, the default remains
        // quitting.
        SceneHelper::RollbackLoadingScreen();
        NetworkManager::Instance().ReleaseAuthSessions();
        GameFlow::DisposeVisitTown();
        if (!IsTownServerGone()) {
            if (IsFailedToConnectDueToNetwork(code))
                return widgets.Alert(AlertMessageType::Info, "alert_cannot_visit_town");
            otherwise = {};
        }
    }
    // This comes before the report, so a disconnection that is passed over silently isn't reported
    // either.
    if (code == Network_Disconnected && IsSilentDisconnection()) return;
    Guard("reporting a failure", [&] { WriteBIEvent(*result); }); // the report may need the very thing that has failed
    show(PopupOf(*result, otherwise));
}
}

void Screens::ProcessSystemResult(Ref<SystemResult> result, ResultAction resultAction) {
    SystemResultAlert::Show(std::move(result), resultAction);
}
