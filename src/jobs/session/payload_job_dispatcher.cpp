/*
 * Turns refusals and errors from the servers into a SystemResult and an action for the player.
 * Each response type has a CodeOf overload that translates its result, and Show queues the alert
 * with the SysJobManager. The login contexts pass the functions for failed logins to AlertIfFailed
 * as pointers, so these must keep the signature with the response and the flag for a visit. That
 * flag and the step that failed decide the action. Errors that belong to no particular response
 * arrive through the handler registered in Initialize, and the notifications at the end report
 * what happens to a running session.
 */
#include "jobs/session/payload_job_dispatcher.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/sys_job_manager.h"
#include "core/locale/string_util.h"
#include "engine/assets/new_file.h"
#include "foundation/log/log_channels.h"
#include "jobs/changes/town_notice.h"
#include "net/network_manager.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/order.h"
#include "protocol/town.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/system_result_alert.h"

namespace PayloadJobDispatcher {
using enum SystemResultCode;
using ResultAction = Screens::ResultAction;

namespace {
// The overload is chosen by the type of the response's Result. The server enums share names such
// as BadAvatarId, so each is opened only inside its own function, while the prefixed names come
// from SystemResultCode.
SystemResultCode CodeOf(Orvo::DSAccountAuthResult result) {
    using enum Orvo::DSAccountAuthResult;
    // A value without a case, such as one that this client doesn't know, becomes UnknownResult.
    // Success has no case either, because AlertIfFailed passes on only failed responses.
    switch (result) {
    case UnderMaintenance: return DS_UnderMaintenance;
    case BadClientVersion: return DS_BadClientVer;
    case BadMarketType: return DS_BadMarketType;
    case BadProtocolVersion: return DS_BadProtocolVersion;
    case BadAssetBundleVersion: return DS_BadAssetBundleVersion;
    case BadRevision: return DS_BadRevision;
    case BadClientInfo: return DS_BadClientInfo;
    case BadAvatarId: return DS_BadAvatarId;
    case DuplicatedSession: return DS_DuplicatedSession;
    case BannedAccount: return DS_BannedAccount;
    case BadDeviceCountryCode: return DS_BadDeviceCountryCode;
    case BadMccCountryCode: return DS_BadMccCountryCode;
    case BadIpCountryCode: return DS_BadIpCountryCode;
    case BadDeviceLangCode: return DS_BadDeviceLangCode;
    default: return UnknownResult;
    }
}

SystemResultCode CodeOf(Orvo::DSTownBookingResult result) {
    using enum Orvo::DSTownBookingResult;
    switch (result) {
    case BadTownId: return DS_BadTownId;
    case CannotFindTownServer: return DS_CannotFindTownServer;
    case DuplicatedBooking: return DS_DuplicatedBooking;
    case OverflowBooking: return DS_OverflowBooking;
    // The two names differ here: a blocked avatar is reported as a banned booking.
    case BlockAvatarBooking: return DS_BannedBooking;
    default: return UnknownResult;
    }
}

// Repeats the cases of the dispatch server with codes of their own, so that the result tells which
// of the two servers refused the player.
SystemResultCode CodeOf(Orvo::TSAccountAuthResult result) {
    using enum Orvo::TSAccountAuthResult;
    switch (result) {
    case UnderMaintenance: return TS_UnderMaintenance;
    case BadClientVersion: return TS_BadClientVer;
    case BadMarketType: return TS_BadMarketType;
    case BadProtocolVersion: return TS_BadProtocolVersion;
    case BadAssetBundleVersion: return TS_BadAssetBundleVersion;
    case BadRevision: return TS_BadRevision;
    case BadClientInfo: return TS_BadClientInfo;
    case BadAvatarId: return TS_BadAvatarId;
    // Reached once AuthContextBase::OnTSAccountAuthAck has used up its retries. Until then, a
    // duplicated session leads to a new attempt and no alert.
    case DuplicatedSession: return TS_DuplicatedSession;
    case BannedAccount: return TS_BannedAccount;
    case BadDeviceCountryCode: return TS_BadDeviceCountryCode;
    case BadMccCountryCode: return TS_BadMccCountryCode;
    case BadIpCountryCode: return TS_BadIpCountryCode;
    case BadDeviceLangCode: return TS_BadDeviceLangCode;
    default: return UnknownResult;
    }
}

SystemResultCode CodeOf(Orvo::AvatarTownLoginVisitResult result) {
    using enum Orvo::AvatarTownLoginVisitResult;
    switch (result) {
    // Has a separate code, because TS_BadAvatarId already stands for a refusal during the
    // authentication, one step earlier.
    case BadAvatarId: return TS_BadLoginAvatarId;
    case BadTownId: return TS_BadTownId;
    case BadTownPermit: return TS_BadTownPermit;
    case BadBooking: return TS_BadBooking;
    case BadAvatarLevel: return TS_BadAvatarLevel;
    case BadChatChannelRef: return TS_BadChatChannelRef;
    case BadUiLangCode: return TS_BadUiLangCode;
    case BadTownVisitLevelLimit: return TS_BadTownVisitLevelLimit;
    case CannotCopyGameFromBag: return TS_CannotCopyGameFromBag;
    case CannotCopyInvenFromBag: return TS_CannotCopyInvenFromBag;
    case CannotCopyQuestFromBag: return TS_CannotCopyQuestFromBag;
    case UnderBagMaintenance: return TS_UnderBagMaintenance;
    default: return UnknownResult;
    }
}

// The TS_New_ codes keep a failed registration apart from a failed login, although both can report
// BadAvatarId or BadUiLangCode.
SystemResultCode CodeOf(Orvo::AvatarRegisterResult result) {
    using enum Orvo::AvatarRegisterResult;
    switch (result) {
    case BadAvatarId: return TS_New_BadAvatarId;
    case BadAvatarMaker: return TS_New_BadAvatarMaker;
    case BadHairColorRef: return TS_New_BadHairColorRef;
    case BadHairRef: return TS_New_BadHairRef;
    case BadOutfit: return TS_New_BadOutfit;
    case DuplicatedAvatarId: return TS_New_DuplicatedAvatarId;
    case BadSkinColorRef: return TS_New_BadSkinColorRef;
    case BadBodyRef: return TS_New_BadBodyRef;
    case BadFaceRef: return TS_New_BadFaceRef;
    case BadBodyGender: return TS_New_BadBodyGender;
    case BadFaceGender: return TS_New_BadFaceGender;
    case BadHairGender: return TS_New_BadHairGender;
    case BadUiLangCode: return TS_New_BadUiLangCode;
    default: return UnknownResult;
    }
}

// These come from the server of the current town, before the player leaves it. BadTownId therefore
// has three codes: DS_BadTownId from the booking, TSPrepare_BadTownId from here and TS_BadTownId
// from the visit itself.
SystemResultCode CodeOf(Orvo::AvatarTownLoginPrepareResult result) {
    using enum Orvo::AvatarTownLoginPrepareResult;
    switch (result) {
    case BadTownId: return TSPrepare_BadTownId;
    case BadAvatarId: return TSPrepare_BadAvatarId;
    case CannotCopyGameToBag: return TSPrepare_CannotCopyGameToBag;
    case CannotCopyInvenToBag: return TSPrepare_CannotCopyInvenToBag;
    case CannotCopyQuestToBag: return TSPrepare_CannotCopyQuestToBag;
    case BadBagOrHomeState: return TSPrepare_BadBagOrHomeState;
    case UnderBagMaintenance: return TSPrepare_UnderBagMaintenance;
    case UnderFriendMaintenance: return TSPrepare_UnderFriendMaintenance;
    default: return UnknownResult;
    }
}

void Show(Ref<SystemResult> result, ResultAction action) {
    // The alert may run after the caller has returned, so the result and the action are captured
    // by value.
    SysJobManager::Instance().Enqueue([=] { Screens::ProcessSystemResult(result, action); });
}

void Show(SystemResultCode code, ResultAction action) { Show(SystemResult::New(code), action); }

SystemResultCode CodeOf(Orvo::ErrorCode code) {
    // There is no default, so a code outside the list leaves the switch and reaches the warning
    // below.
    switch (code) {
    case Orvo::ErrorCode::UnknownMessage: return Server_UnknownMessage;
    case Orvo::ErrorCode::DeserialzationFailed: return Server_DeserializationFailed;
    case Orvo::ErrorCode::NotAuthenticated: return Server_NotAuthenticated;
    case Orvo::ErrorCode::NotLoggedin: return Server_NotLoggedIn;
    case Orvo::ErrorCode::HandlerException: return Server_HandleException;
    }
    // The result no longer contains the number, so the log is where an unlisted code can still be
    // identified.
    DCon::LogWarning("ErrorCode={0}", int(code));
    return UnknownResult;
}

void OnError(Ref<Orvo::ErrorAck> error) {
    // An exception in a server's handler is also recorded in the event log, in addition to the
    // alert below. The lambda holds a reference to the error, which keeps it alive until the
    // queued job runs.
    if (error->Code == Orvo::ErrorCode::HandlerException)
        SysJobManager::Instance().Enqueue(
            [error] { EventLogManager::Instance().OnServerException(error->Message, error->RequestType); });
    // The log text names the request first: type A with message B gives "A: B".
    auto result = SystemResult::New(CodeOf(error->Code))->SetLog(error->RequestType + ": " + error->Message);
    // The failure is recognized from the text of the message. It is attached as an exception,
    // while the code from the server stays in the result.
    if (auto failure = WriteFailure::FromMessage(error->Message)) // the local service couldn't save to disk
        result->SetException(std::make_exception_ptr(*failure));
    Show(result, ResultAction::Default);
}
}

// The functions for failed logins aren't registered here, because the login contexts call them
// directly.
void Initialize() {
    NetworkManager::Instance().On<Orvo::ErrorAck>(OnError);
    Jobs::ListenToNotices();
    InitializeP2PHandlers();
}

// ---- failed logins
// Until the visit has been prepared, the player can still stay in the current town.

void OnDSAccountAuthAck(const Orvo::DSAccountAuthAck& ack, bool whileVisitAnotherTown) {
    Show(CodeOf(ack.Result), whileVisitAnotherTown ? ResultAction::RemainTown : ResultAction::Default);
}

void OnDSTownBooking(const Orvo::DSTownBookingAck& ack, bool whileVisitAnotherTown) {
    Show(CodeOf(ack.Result), whileVisitAnotherTown ? ResultAction::RemainTown : ResultAction::Default);
}

void OnAvatarTownLoginPrepare(const Orvo::AvatarTownLoginPrepareAck& ack, bool whileVisitAnotherTown) {
    // The last step at which a failed visit leaves the player where they are.
    Show(CodeOf(ack.Result), whileVisitAnotherTown ? ResultAction::RemainTown : ResultAction::Default);
}

void OnTSAccountAuth(const Orvo::TSAccountAuthAck& ack, bool whileVisitAnotherTown) {
    // The login has moved on to the new town's server by now, so a failed visit leads to the
    // player's own town instead of the current one.
    Show(CodeOf(ack.Result), whileVisitAnotherTown ? ResultAction::BackToMyTown : ResultAction::Default);
}

void OnAvatarTownLoginVisit(const Orvo::AvatarTownLoginVisitAck& ack, bool whileVisitAnotherTown) {
    // On success, this is only called if the response lacks the player's or the town's data.
    bool lacksData = ack.Result == Orvo::AvatarTownLoginVisitResult::Success;
    // Success has to be handled before CodeOf, which would turn it into UnknownResult and hide
    // that the data was missing.
    Show(lacksData ? Network_DeserialzationFailed : CodeOf(ack.Result),
        whileVisitAnotherTown ? ResultAction::BackToMyTown : ResultAction::Default);
}

// Takes no flag for a visit, because an avatar is created before the player has a town.
// AuthCtxStart has already released the sessions when it calls this.
void OnAvatarRegister(const Orvo::AvatarRegisterAck& ack) { Show(CodeOf(ack.Result), ResultAction::Default); }
}

// ---- notifications about the player's session, in any scene

namespace Jobs {
NOTICE(TSAccountSessionDuplicateNoti) {
    auto show = [] {
        Screens::ProcessSystemResult(
            SystemResult::New(SystemResultCode::TS_DuplicatedLogin), Screens::ResultAction::Default);
    };
    JobHelper::Push(LambdaJob(show), true); // isn't dropped between towns
}

NOTICE(TSAccountSessionKickOutNoti) {
    // Quit is passed to the popup as its callback instead of being called here, so that the player
    // can read the reason first.
    JobHelper::Push([] {
        WidgetManager::Instance().SysMessagePopup(
            MessageType::Info, StringUtil::GetUIString("Alert_Banned"), [] { GameManager->Quit(); });
    });
}

NOTICE(TimeCheckNoti) {} // needs no response
}
