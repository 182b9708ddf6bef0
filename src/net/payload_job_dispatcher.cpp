/*
 * Turns failed login answers, server errors and system notifications into alerts and jobs.
 * Initialize stores the handlers in the network manager's MessageHandlers, and from then on an
 * arriving message of a registered type leads to its handler here. Login answers take another
 * path: ShowLoginFailure is called with the answer and looks up its code in a constant table.
 * Alerts and follow-up work are queued as jobs, so they run after the function that queued them
 * has moved on.
 */
#include "net/payload_job_dispatcher.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/sys_job_manager.h"
#include "foundation/string_util.h"
#include "jobs/notice_jobs.h"
#include "jobs/town_switch_jobs.h"
#include "net/network_manager.h"
#include "platform/console/log_channels.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/login.h"
#include "protocol/order.h"
#include "state/system_result.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include <map>

namespace PayloadJobDispatcher {
using enum SystemResultCode;
using ResultAction = UIManager::ResultAction;

namespace {
using Codes = std::map<std::string_view, SystemResultCode>; // by the names of an answer's results

// Describes one kind of login answer: how the names of its results translate into codes, and which
// action replaces Default when the player was travelling to another town.
struct LoginAnswer {
    ResultAction onVisit; // where a failure leads on the way to another town
    Codes codes;
};

// The outer key is the short type name of the answer, the inner key the name of its result. The
// two levels are needed because answers share result names: BadAvatarId becomes DS_BadAvatarId for
// DSAccountAuthAck, but TS_New_BadAvatarId for AvatarRegisterAck. The keys are views of string
// literals, which live as long as the program; a key built at run time would dangle. An answer
// type that is given to ShowLoginFailure needs an entry here, even if its list of codes is empty.
const std::map<std::string_view, LoginAnswer> loginAnswers = {
    {"DSAccountAuthAck",
        {ResultAction::RemainTown,
            {{"UnderMaintenance", DS_UnderMaintenance}, {"BadClientVersion", DS_BadClientVer},
                {"BadMarketType", DS_BadMarketType}, {"BadProtocolVersion", DS_BadProtocolVersion},
                {"BadAssetBundleVersion", DS_BadAssetBundleVersion}, {"BadRevision", DS_BadRevision},
                {"BadClientInfo", DS_BadClientInfo}, {"BadAvatarId", DS_BadAvatarId},
                {"DuplicatedSession", DS_DuplicatedSession}, {"BannedAccount", DS_BannedAccount},
                {"BadDeviceCountryCode", DS_BadDeviceCountryCode}, {"BadMccCountryCode", DS_BadMccCountryCode},
                {"BadIpCountryCode", DS_BadIpCountryCode}, {"BadDeviceLangCode", DS_BadDeviceLangCode}}}},
    {"DSTownBookingAck", {ResultAction::RemainTown,
                             {{"BadTownId", DS_BadTownId}, {"CannotFindTownServer", DS_CannotFindTownServer},
                                 {"DuplicatedBooking", DS_DuplicatedBooking}, {"OverflowBooking", DS_OverflowBooking},
                                 {"BlockAvatarBooking", DS_BannedBooking}}}},
    {"TSAccountAuthAck",
        {ResultAction::BackToMyTown,
            {{"UnderMaintenance", TS_UnderMaintenance}, {"BadClientVersion", TS_BadClientVer},
                {"BadMarketType", TS_BadMarketType}, {"BadProtocolVersion", TS_BadProtocolVersion},
                {"BadAssetBundleVersion", TS_BadAssetBundleVersion}, {"BadRevision", TS_BadRevision},
                {"BadClientInfo", TS_BadClientInfo}, {"BadAvatarId", TS_BadAvatarId},
                {"DuplicatedSession", TS_DuplicatedSession}, {"BannedAccount", TS_BannedAccount},
                {"BadDeviceCountryCode", TS_BadDeviceCountryCode}, {"BadMccCountryCode", TS_BadMccCountryCode},
                {"BadIpCountryCode", TS_BadIpCountryCode}, {"BadDeviceLangCode", TS_BadDeviceLangCode}}}},
    {"AvatarTownLoginVisitAck",
        {ResultAction::BackToMyTown,
            {{"BadAvatarId", TS_BadLoginAvatarId}, {"BadTownId", TS_BadTownId}, {"BadTownPermit", TS_BadTownPermit},
                {"BadBooking", TS_BadBooking}, {"BadAvatarLevel", TS_BadAvatarLevel},
                {"BadChatChannelRef", TS_BadChatChannelRef}, {"BadUiLangCode", TS_BadUiLangCode},
                {"BadTownVisitLevelLimit", TS_BadTownVisitLevelLimit},
                {"CannotCopyGameFromBag", TS_CannotCopyGameFromBag},
                {"CannotCopyInvenFromBag", TS_CannotCopyInvenFromBag},
                {"CannotCopyQuestFromBag", TS_CannotCopyQuestFromBag},
                {"UnderBagMaintenance", TS_UnderBagMaintenance}}}},
    {"AvatarRegisterAck",
        {ResultAction::Default, {{"BadAvatarId", TS_New_BadAvatarId}, {"BadAvatarMaker", TS_New_BadAvatarMaker},
                                    {"BadHairColorRef", TS_New_BadHairColorRef}, {"BadHairRef", TS_New_BadHairRef},
                                    {"BadOutfit", TS_New_BadOutfit}, {"DuplicatedAvatarId", TS_New_DuplicatedAvatarId},
                                    {"BadSkinColorRef", TS_New_BadSkinColorRef}, {"BadBodyRef", TS_New_BadBodyRef},
                                    {"BadFaceRef", TS_New_BadFaceRef}, {"BadBodyGender", TS_New_BadBodyGender},
                                    {"BadFaceGender", TS_New_BadFaceGender}, {"BadHairGender", TS_New_BadHairGender},
                                    {"BadUiLangCode", TS_New_BadUiLangCode}}}},
    {"AvatarTownLoginPrepareAck",
        {ResultAction::RemainTown, {{"BadTownId", TSPrepare_BadTownId}, {"BadAvatarId", TSPrepare_BadAvatarId},
                                       {"CannotCopyGameToBag", TSPrepare_CannotCopyGameToBag},
                                       {"CannotCopyInvenToBag", TSPrepare_CannotCopyInvenToBag},
                                       {"CannotCopyQuestToBag", TSPrepare_CannotCopyQuestToBag},
                                       {"BadBagOrHomeState", TSPrepare_BadBagOrHomeState},
                                       {"UnderBagMaintenance", TSPrepare_UnderBagMaintenance},
                                       {"UnderFriendMaintenance", TSPrepare_UnderFriendMaintenance}}}},
};

// Both arguments are captured by value, because the job runs when this call's parameters may be
// gone. The SystemResult itself is created only when the job runs.
void Show(SystemResultCode code, ResultAction action) {
    SysJobManager::Instance().Enqueue(
        [=] { UIManager::Instance().ProcessSystemResult(SystemResult::New(code), action); });
}

// The switch has no default, so a number from the server that matches no case drops out of it, is
// logged with its value and becomes UnknownResult. A new ErrorCode needs its own case to get a
// specific alert.
SystemResultCode CodeOf(Orvo::ErrorCode code) {
    switch (code) {
    case Orvo::ErrorCode::UnknownMessage: return Server_UnknownMessage;
    case Orvo::ErrorCode::DeserialzationFailed: return Server_DeserializationFailed;
    case Orvo::ErrorCode::NotAuthenticated: return Server_NotAuthenticated;
    case Orvo::ErrorCode::NotLoggedin: return Server_NotLoggedIn;
    case Orvo::ErrorCode::HandlerException: return Server_HandleException;
    }
    DCon::LogWarning("ErrorCode={0}", int(code));
    return UnknownResult;
}

// A HandlerException queues two jobs, first the entry in the event log and then the alert. Any
// other error queues just the alert. Capturing the Ref keeps the message alive until the first job
// has read it.
void OnError(Ref<Orvo::ErrorAck> error, HostId) {
    if (error->Code == Orvo::ErrorCode::HandlerException)
        SysJobManager::Instance().Enqueue(
            [error] { EventLogManager::Instance().OnServerException(error->Message, error->RequestType); });
    Show(CodeOf(error->Code), ResultAction::Default);
}

// ---- notifications of the system, in any scene

void OnTSAccountSessionDuplicate(Ref<Orvo::TSAccountSessionDuplicateNoti>, HostId) {
    // Uses TS_DuplicatedLogin, which is separate from the TS_DuplicatedSession of a refused
    // TSAccountAuthAck: here the notification arrives by itself and not as the answer to a login.
    JobHelper::Push([] {
        UIManager::Instance().ProcessSystemResult(SystemResult::New(TS_DuplicatedLogin), ResultAction::Default);
    });
}

// The game doesn't quit when the notification arrives. Quit is the callback of the popup, so the
// player gets to see the message first.
void OnTSAccountSessionKickOut(Ref<Orvo::TSAccountSessionKickOutNoti>, HostId) {
    JobHelper::Push([] {
        WidgetManager::Instance().SysMessagePopup(
            MessageType::Info, StringUtil::GetUIString("Alert_Banned"), [] { GameManager->Quit(); });
    });
}

// The sequence number is read from the notification here, while the job is being created, so
// nothing has to keep the notification itself.
void OnClientResourceReload(Ref<Orvo::ClientResourceReloadNoti> noti, HostId) {
    JobHelper::Push(Jobs::CheckAssetUpdates(noti->ClientResourceSeqNo));
}

void OnClientRestart(Ref<Orvo::ClientRestartNoti> noti, HostId) {
    JobHelper::Push(Jobs::RestartApp(noti->ClientRestart));
}

// Hands over the list and the function instead of a finished job, which leaves it to PushIf
// whether a job is made from them.
void OnMaintenanceChange(Ref<Orvo::MaintenanceChangeNoti> noti, HostId) {
    JobHelper::PushIf(noti->MaintenanceChangeList, Jobs::ApplyMaintenanceChange);
}

// On keeps one handler for each message type, so registering a type a second time replaces the
// handler set here. A new notification needs a line in this list to reach its handler.
void InitializeNotifyHandlers() { // TODO the changes of the town and of the player, and what other players do
    auto& network = NetworkManager::Instance();
    // The empty handler gives this type an entry in MessageHandlers like the others, although
    // nothing has to be done.
    network.On<Orvo::TimeCheckNoti>([](auto, HostId) {}); // asks for nothing
    network.On<Orvo::TSAccountSessionDuplicateNoti>(OnTSAccountSessionDuplicate);
    network.On<Orvo::TSAccountSessionKickOutNoti>(OnTSAccountSessionKickOut);
    network.On<Orvo::ClientResourceReloadNoti>(OnClientResourceReload);
    network.On<Orvo::ClientRestartNoti>(OnClientRestart);
    network.On<Orvo::MaintenanceChangeNoti>(OnMaintenanceChange);
}
}

// Until this has run, MessageHandlers holds none of these entries. Running it again only
// overwrites them with the same handlers.
void Initialize() {
    NetworkManager::Instance().On<Orvo::ErrorAck>(OnError);
    InitializeNotifyHandlers();
}

void ShowLoginFailure(const Record& ack, bool whileVisitAnotherTown) {
    // at throws std::out_of_range for an answer type that isn't in the table, so callers may pass
    // only the types listed there.
    auto& answer = loginAnswers.at(ack.type().ShortName());
    auto code = answer.codes.find(ResultName(ack));
    // A result name missing from the list still shows an alert, with UnknownResult, and keeps the
    // action. Example: TSAccountAuthAck with BannedAccount gives TS_BannedAccount, with
    // BackToMyTown during a visit and Default otherwise. For AvatarRegisterAck both cases give
    // Default.
    Show(code == answer.codes.end() ? UnknownResult : code->second,
        whileVisitAnotherTown ? answer.onVisit : ResultAction::Default);
}
}
