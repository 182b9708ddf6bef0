/*
 * Takes a login from the dispatch server's answer to a loaded town. Each handler checks its
 * response, keeps what a later step needs and sends the next request, so the context itself
 * carries the booked address and the retry count from one server to the next. The steps that the
 * logins share are in the base, and the contexts for the start, a visit and the way home differ
 * mainly in what they do once a server is ready and in how they load the town. A refused step ends
 * in AlertIfFailed, which releases the auth sessions before the player sees the reason.
 */
#include "jobs/session/login_contexts.h"
#include "app/startup/flow_step.h"
#include "app/startup/game_flow.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/login_jobs.h"
#include "jobs/session/payload_job_dispatcher.h"
#include "jobs/session/saved_arrival.h"
#include "jobs/session/scene_helper.h"
#include "jobs/session/town_switch_jobs.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/native/notice_net_client.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "requests/session/login_requests.h"
#include "requests/warning_jobs.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/session/connection_info.h"
#include "state/session/warp_context.h"

using Orvo::ConnectionMode;

template<class Ack> static bool IsSuccessful(const Ack& ack) { return ack.Result == decltype(ack.Result)::Success; }

// Overload resolution prefers this function to the template for a visit response. A success
// without both bags counts as a failure here, which is why FinishLogin and its callers can use
// AvatarBag and TownBag without a null check.
static bool IsSuccessful(const Orvo::AvatarTownLoginVisitAck& ack) {
    return ack.Result == Orvo::AvatarTownLoginVisitResult::Success && ack.AvatarBag && ack.TownBag;
}

// If the response reports a failure, ends the login, and `alert` shows the player a way out.
template<class Ack> bool AuthContextBase::AlertIfFailed(const Ack& ack, void (*alert)(const Ack&, bool)) const {
    if (IsSuccessful(ack)) return false;
    NetworkManager::Instance().ReleaseAuthSessions();
    alert(ack, VisitsAnotherTown());
    return true;
}

void AuthContextBase::OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck> ack) {
    if (AlertIfFailed(*ack, PayloadJobDispatcher::OnDSAccountAuthAck)) return;
    // Has to come before the booking: AuthCtxStart stores its town ID in this call, and TownID()
    // reads it in the next line. In the reverse order, a player with a town would send a booking
    // for town 0.
    OnDispatchServerReady(*ack);
    NetworkHelper::SendTownBooking(TownID(), this);
}

void AuthContextBase::OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck> ack) {
    if (AlertIfFailed(*ack, PayloadJobDispatcher::OnDSTownBooking)) return;
    // Kept in the context, because a visit that needs preparation connects only after another
    // response, which doesn't bring the address again.
    townServerIp = ack->TownServerIp;
    townServerPort = ack->TownServerPort;
    bool isInTown = NetworkManager::Instance().GetConnectionState(TSocketType::TS) == ConnectionState::Connected;
    if (NeedsPreparation() && isInTown) // without a connection, the player has already left
        NetworkHelper::SendAvatarTownLoginPrepare(TownID(), this);
    else
        NetworkManager::Instance().BeginTSAuthSession(townServerIp, townServerPort, this);
}

void AuthContextBase::OnAvatarTownLoginPrepare(Ref<Orvo::AvatarTownLoginPrepareAck> ack) {
    if (AlertIfFailed(*ack, PayloadJobDispatcher::OnAvatarTownLoginPrepare)) return;
    // Uses the address stored by OnDSTownBookingAck, so the booking must have been answered
    // before.
    NetworkManager::Instance().BeginTSAuthSession(townServerIp, townServerPort, this);
}

void AuthContextBase::OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) {
    GameManager->Connection->ShardName = ack->ShardName;
    // The count is a member of the context and isn't reset, so it limits the whole login and not
    // one connection. With a maximum of 1, the first duplicate passes 1 to WaitAndReconnect, and a
    // second one is treated like any other failure.
    bool again = ack->Result == Orvo::TSAccountAuthResult::DuplicatedSession &&
                 authRetry < GameConfig::NetworkSettings::AuthMaxRetry;
    if (again) {
        LCon::LogWarning("TSAccountAuthResult.DuplicatedSession");
        NetworkManager::Instance().CloseTownServer(); // the player isn't logged in there yet
        JobHelper::Push(Jobs::WaitAndReconnect(++authRetry, this));
    } else if (!AlertIfFailed(*ack, PayloadJobDispatcher::OnTSAccountAuth))
        OnTownServerReady(*ack);
}

static void RememberPaidOrder(const Orvo::TSAccountAuthAck& ack) { // the player collects it at home
    ZentroAdapter::SetPendingPayments(
        ack.PaymentTransactionPending, ack.TransactionId, ack.SaleItemRef, ack.PaymentRef);
}

void AuthContextBase::OnTownServerReady(const Orvo::TSAccountAuthAck& ack) {
    if (TownID() == AvatarID()) RememberPaidOrder(ack); // a town has the ID of its owner
    JobHelper::Push(Jobs::VisitTown(AvatarID(), TownID(), this));
}

// The auth sessions are released on both ways out: by AlertIfFailed after a failure, and here
// after a success.
bool AuthContextBase::FinishLogin(const Orvo::AvatarTownLoginVisitAck& ack) {
    if (AlertIfFailed(ack, PayloadJobDispatcher::OnAvatarTownLoginVisit)) return false;
    NetworkManager::Instance().ReleaseAuthSessions();
    // The money may be missing from the bag, and the login is then reported with 0 crystals.
    auto money = ack.AvatarBag->AvatarMoney;
    ZentroAdapter::TraceRoleLogin(money ? money->Crystal : 0);
    return true;
}

// ---- at the start

void AuthCtxStart::OnDispatchServerReady(const Orvo::DSAccountAuthAck& ack) {
    // 0 means that the player has no town yet. OnTSAccountAuthAck later tests this value to choose
    // between the login and creating an avatar.
    townID = ack.MyTownId;
    // Fails, because the server would refuse to create a second avatar.
    if (!townID && ConnectionMode() == ConnectionMode::AfterRegister)
        FailWith(SystemResult::New(SystemResultCode::DS_BadAvatarId)->SetLog("no town after the registration"));
    GameManager->Account->Level = ack.LevelPoint;
    // A first value from the dispatch server. ApplyMyData sets it again from the avatar's own
    // data.
    GameManager->AppStats->SetLevel(ack.LevelPoint);
    if (GameManager->CurrentScene == SceneType::FrontendMenu)
        QuillonHubPlugin::ShowEventPopupPage(true, ack.LevelPoint);
}

void AuthCtxStart::OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) {
    // With a town, the base handles the response, including the retry after a duplicated session.
    if (townID) return AuthContextBase::OnTSAccountAuthAck(ack);
    GameManager->Connection->ShardName = ack->ShardName;
    GameFlow::ContinueToMakeAvatar(); // keeps the sessions open, because they are needed to register the avatar
}

// Sends the visit request at once, where the base would push the job that leaves the current town.
// The order is remembered without comparing IDs, because this context leads only to the player's
// own town.
void AuthCtxStart::OnTownServerReady(const Orvo::TSAccountAuthAck& ack) {
    ZentroAdapter::TraceLogin();
    RememberPaidOrder(ack);
    NetworkHelper::SendAvatarTownLoginVisit(AvatarID(), townID, this);
}

// Ends the sessions that OnTSAccountAuthAck kept open, whether or not the avatar was created. The
// login then starts over with a new context, whose town ID is 0 until the dispatch server sends
// it.
void AuthCtxStart::OnAvatarRegisterAck(Ref<Orvo::AvatarRegisterAck> ack) {
    NetworkManager::Instance().ReleaseAuthSessions();
    if (!IsSuccessful(*ack)) return PayloadJobDispatcher::OnAvatarRegister(*ack);
    ZentroAdapter::TraceRoleBuild();
    ZentroAdapter::SetNewUser(std::to_string(GameManager->Account->NoShardUserID()));
    GameFlow::VisitTownAfterRegister(New<AuthCtxStart>(ConnectionMode::AfterRegister));
}

// Only stores the data and lets the game flow continue. LoadTown builds the town from it later.
Routine AuthCtxStart::OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) {
    if (!FinishLogin(*ack)) co_return;
    avatarBag = ack->AvatarBag;
    townBag = ack->TownBag;
    // Set after both bags, so that whoever sees true also finds the data.
    isTownReady = true;
    DataManager::Instance().PushEnabled = ack->PushEnable;
    GameFlow::ContinueToLoadTown(this);
    NoticeNetClient::Start();
}

// Needs the bags from OnAvatarTownLoginVisitAck, and dereferences them without a check.
Routine AuthCtxStart::LoadTown() {
    JobHelper::Run(Jobs::ApplyMyData(avatarBag, townID));
    auto arrival = ChooseArrival(*townBag);
    // Must follow ApplyMyData, which makes a new MyAvatar. A location set earlier would stay on
    // the old object.
    DataManager::Instance().MyAvatar->SpawnLoc = arrival.spawnLoc;
    if (arrival.intoBuilding) JobHelper::Push(arrival.intoBuilding);
    YIELD(Jobs::ConfigureTownJob(
        townID, arrival.townRefID, townBag, arrival.IsIndoor(), /*warpCtx=*/nullptr, Jobs::TownEntry::GameStart));
}

// ---- to another town

AuthCtxVisitTown::AuthCtxVisitTown(int64_t townID, int32_t townRefID, bool tryVisitHouse)
    : townID(townID), homeTownID(DataManager::Instance().MyAvatar->HomeTownID), townRefID(townRefID),
      tryVisitHouse(tryVisitHouse) {}

ConnectionMode AuthCtxVisitTown::ConnectionMode() const { return ConnectionMode::ForTownVisit; }

Routine AuthCtxVisitTown::OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) {
    if (!FinishLogin(*ack)) co_return;
    // The constructor read homeTownID from the previous MyAvatar. The ID of the visited town can't
    // replace it, because that town may belong to another player.
    JobHelper::Run(Jobs::ApplyMyData(ack->AvatarBag, homeTownID));
    auto house = ack->TownBag->House;
    // If the town has no house, the player arrives outdoors in the requested area, without an
    // error.
    bool visitIndoor = tryVisitHouse && house;
    if (visitIndoor) {
        // The house decides the area. If area 3 was requested and the house stands in area 7, area
        // 7 is loaded.
        townRefID = house->TownRef;
        JobHelper::Push(Jobs::VisitHouseJob(/*visitTown=*/true, /*warpCtx=*/nullptr));
    }
    YIELD(Jobs::ConfigureTownJob(
        townID, townRefID, ack->TownBag, visitIndoor, /*warpCtx=*/nullptr, Jobs::TownEntry::Visit));
}

// ---- back home

ConnectionMode AuthCtxRecoverToMyTown::ConnectionMode() const { return ConnectionMode::ForTownVisit; }

Routine AuthCtxRecoverToMyTown::OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) {
    if (!FinishLogin(*ack)) co_return;
    JobHelper::Run(Jobs::ApplyMyData(ack->AvatarBag, TownID()));
    DataManager::Instance().MyAvatar->WarpCtx = nullptr; // meant for the town that the player didn't reach
    YIELD(Jobs::ConfigureTownJob(TownID(), /*activeTownRefID=*/0, ack->TownBag, /*visitIndoor=*/false,
        /*warpCtx=*/nullptr, Jobs::TownEntry::Visit));
}

// ---- deleting the avatar

ConnectionMode AuthCtxUnregister::ConnectionMode() const { return ConnectionMode::Unknown; }

void AuthCtxUnregister::OnAvatarUnregisterAck(Ref<Orvo::AvatarUnregisterAck> ack) {
    // After a refusal, nothing is torn down: the player stays logged in and connected, and only
    // sees the error.
    if (!IsSuccessful(*ack)) return JobHelper::Run(Jobs::ErrorMessage(ResultName(*ack), nullptr));
    GameManager->Logout();
    NetworkManager::Instance().CloseTownServer();
    SceneHelper::BackToFrontendMenu();
}
