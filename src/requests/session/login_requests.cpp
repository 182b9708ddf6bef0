/*
 * Sends the requests that authenticate the player, create or delete an avatar and enter a town,
 * and leaves most of the work on their answers to queued jobs. SendAuth and SendTownBooking go
 * through NetworkManager to the dispatch server, the others through SendToTS. A login context that
 * is passed in gets the ack in its matching handler and so decides what comes next; the functions
 * here don't call one another. What must outlast an answer is kept in DataManager: the Maintenance
 * value of the session, and TownLoadFinished, which decides whether the end of loading still has
 * to be reported.
 */
#include "requests/session/login_requests.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/locale.h"
#include "engine/time/local_clock.h"
#include "engine/web/http_date.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/town_switch_jobs.h"
#include "jobs/social/peer_jobs.h"
#include "net/auth_context.h"
#include "platform/eventlog/social_events.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/facebook_helper.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "requests/request_helper.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/connection_info.h"
#include "state/session/game_session_data.h"

// Creates a request with everything that both servers need to know about the client.
template<class Req> static Ref<Req> NewAuthentication(const IAuthContext& context) {
    // The account and, further down, the connection are dereferenced directly, so GameManager must
    // have both before either authentication request is built.
    auto& account = *GameManager->Account;
    auto req = New<Req>();
    req->AvatarId = context.AvatarID();
    req->Version = GameConfig::GetApplicationVersion();
    req->MarketType = GameConfig::Build->MarketType;
    req->Info = GameConfig::GetClientInfo();
    req->ConnectionMode = context.ConnectionMode();
    req->DeviceCountryCode = account.DeviceCountryCode();
    req->MccCountryCode = account.MccCountryCode();
    req->IpCountryCode = account.IpCountryCode();
    req->DeviceLangCode = account.DeviceLanguage();
    req->GlobalSessionKey = GameManager->Connection->GlobalSessionKey;
    req->Publisher = Orvo::Publisher::Zentro;
    req->Os = Orvo::OsType::Android;
    return req;
}

// Passes the response to the login context, in a job that runs after the waiting ones.
template<class Ack>
static void PassResponseToContext(Ref<NetMessageContext> request, Ref<IAuthContext> authCtx, const char* name,
    void (IAuthContext::*handler)(Ref<Ack>)) {
    // The lambdas capture by value because they run after this function has returned. For `name`
    // that copies just the pointer, so callers must pass a string that lives on, such as a
    // literal.
    request->Ack<Ack>([=](Ref<Ack> ack, auto) {
        JobHelper::Push([=] {
            LCon::Log("=> {0} ({1})", name, ClassName(*authCtx));
            (*authCtx.*handler)(ack);
        });
    });
}

void NetworkHelper::SendAuth(Ref<IAuthContext> authCtx) {
    auto request = NetworkManager::Instance().SendToDS(NewAuthentication<Orvo::DSAccountAuthReq>(*authCtx));
    // Ack is deduced from the parameter of the handler. Passing another handler therefore also
    // changes which type of answer the request waits for.
    PassResponseToContext(request, authCtx, "OnDSAuthAck", &IAuthContext::OnDSAccountAuthAck);
}

void NetworkHelper::SendTownBooking(int64_t townId, Ref<IAuthContext> authCtx) {
    LCon::Log("=> SendTownBooking");
    auto req = New<Orvo::DSTownBookingReq>();
    req->TownId = townId;
    auto request = NetworkManager::Instance().SendToDS(req);
    PassResponseToContext(request, authCtx, "OnDSTownBooking", &IAuthContext::OnDSTownBookingAck);
}

void NetworkHelper::SendTSAccountAuth(Ref<IAuthContext> authCtx) {
    auto req = NewAuthentication<Orvo::TSAccountAuthReq>(*authCtx);
    // The picture and the token go to this server alone, so they are set here and not in
    // NewAuthentication, which also fills the request to the dispatch server.
    req->HeadImageUrl = ZentroAdapter::GetChannelHead();
    req->AccessToken = QuillonHubMain::GetAccessToken();
    SendToTS(req)->Ack<Orvo::TSAccountAuthAck>([authCtx](auto ack, auto) {
        Push([authCtx, ack] {
            LCon::Log("=> OnTSAccountAuth ({0})", ClassName(*authCtx));
            // Stored before the context is called, so that its handler already finds the new value
            // in GameSession. PassResponseToContext has no place for such a step, which is why the
            // ack is handled by hand here.
            DataManager::Instance().GameSession->Maintenance = ack->Maintenance;
            authCtx->OnTSAccountAuthAck(ack);
        });
    });
}

void NetworkHelper::SendAvatarTownLoginPrepare(int64_t townID, Ref<IAuthContext> authCtx) {
    LCon::Log("=> SendAvatarTownLoginPrepare");
    auto req = New<Orvo::AvatarTownLoginPrepareReq>();
    req->TownId = townID;
    PassResponseToContext(SendToTS(req), authCtx, "AvatarTownLoginPrepare", &IAuthContext::OnAvatarTownLoginPrepare);
}

// No Ack handler is attached, so nothing here follows the answer, and the caller gets no context
// to wait on.
void NetworkHelper::SendTSAccountBye() { SendToTS(New<Orvo::TSAccountByeReq>()); }

void NetworkHelper::SendAvatarRegister(int64_t avatarID, Orvo::Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfit,
    Orvo::AvatarRegisterRandomType randomOutfit, Ref<IAuthContext> authCtx) {
    auto req = New<Orvo::AvatarRegisterReq>();
    req->AvatarId = avatarID;
    req->Gender = gender;
    req->Outfit = outfit;
    req->RandomOutfit = randomOutfit;
    req->UiLangCode = Locale::Current()->Lang();
    req->UtcOffset = LocalClock::UtcOffset();
    // The field takes text, so a channel id of 12 is sent as "12".
    req->Channel = std::to_string(ZentroAdapter::GetChannelId());
    SendToTS(req)->Ack<Orvo::AvatarRegisterAck>([=](auto ack, auto) {
        Push([=] {
            // The event describes the outfit that was sent, not one from the ack. `outfit` is read
            // when the job runs, also for a random outfit, so it must not be null. The last
            // argument is true for the random type Outfit and false for the other types.
            Analytics::OnAvatarCreate(gender, outfit->HairRef, outfit->HairColorRef, outfit->FaceRef,
                outfit->SkinColorRef, outfit->BodyRef, randomOutfit == Orvo::AvatarRegisterRandomType::Outfit);
            authCtx->OnAvatarRegisterAck(ack);
        });
    });
}

void NetworkHelper::SendAvatarUnregister(Ref<IAuthContext> authCtx) {
    auto req = New<Orvo::AvatarUnregisterReq>();
    // The avatar to delete isn't a parameter, as it is for registration: it is the one that the
    // context names at the moment of sending.
    req->AvatarId = authCtx->AvatarID();
    SendToTS(req)->Ack<Orvo::AvatarUnregisterAck>(
        [authCtx](auto ack, auto) { Push([authCtx, ack] { authCtx->OnAvatarUnregisterAck(ack); }); });
}

void NetworkHelper::SendAvatarTownLoginVisit(int64_t avatarID, int64_t townID, Ref<IAuthContext> authCtx) {
    // Runs at once, before the request is even built, so its effect doesn't depend on whether the
    // server answers or agrees.
    DataManager::Instance().OnBeforeTownLoad();
    auto req = New<Orvo::AvatarTownLoginVisitReq>();
    req->AvatarId = avatarID;
    req->TownId = townID;
    req->ChatChannelRef = DataHelper::CheckChatChannel();
    req->FacebookId = FacebookHelper::GetUserId();
    req->UiLangCode = Locale::Current()->Lang();
    req->UtcOffset = LocalClock::UtcOffset();
    SendToTS(req)->Ack<Orvo::AvatarTownLoginVisitAck>([authCtx, townID](auto ack, auto) {
        // Both calls are made directly in the callback. As a job, Resume would wait in the very
        // queue that it has to restart. They also come before the pushes below.
        JobHelper::Unlock(); // the jobs were locked and paused when the player left the town
        JobHelper::Resume();
        LCon::Log("=> OnAvatarTownLoginVisit ({0})", ClassName(*authCtx));
        LCon::Log("   ServerTime: {0}", ToHttpDate(ServerClock->Now()));
        // This handler is called right here, not inside a job, and what it returns is pushed. The
        // visit is logged by a separate job queued behind it.
        Push(authCtx->OnAvatarTownLoginVisitAck(ack));
        Push([townID] { Analytics::OnTownVisit(townID); });
    });
}

void NetworkHelper::SendTownLoadFinished() {
    // Once the end of loading has been acknowledged, a further call just sends the arrival. The
    // flag changes when the answer's job runs, not when the request is sent.
    if (DataManager::Instance().TownLoadFinished) return Jobs::SendArrival();
    SendToTS(New<Orvo::TownLoadFinishedReq>())->Ack<Orvo::TownLoadFinishedAck>([](auto, auto) {
        Push([] {
            DataManager::Instance().TownLoadFinished = true;
            GameManager->UnloadUnusedAssets(/*forced=*/true, /*emptyPool=*/false);
            // This goes into the queue while the current job is still running, so SendArrival
            // below is called before the unloading job starts.
            Push(Jobs::UnloadUnusedAssets());
            Jobs::SendArrival();
        });
    });
}
