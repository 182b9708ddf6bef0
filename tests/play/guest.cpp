/*
 * Logs a second player in over the network and lets them act in a town while the game keeps
 * running. The constructor gets the entry data from the web, authenticates with the dispatch
 * server, books a town server, and then authenticates and arrives there. Waiting is done by
 * running game frames through `step`, so the game and the guest advance together. Requests go out
 * one at a time, because there is a single slot for the response; routes are collected separately.
 */
#include "play/guest.h"
#include "engine/rx/stream.h"
#include "engine/web/web_request.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/avatar.h"
#include "protocol/message.h"
#include "protocol/route_calls.h"
#include "services/game_service.h"
#include "services/rules/player.h"
#include "step_until.h"
#include <nlohmann/json.hpp>

void Guest::Await(const std::string& what, Fn<bool()> done) {
    auto nextFrame = [this] {
        step();
        LetMessagesArrive();
    };
    // Giving up throws, so a test ends with the name of what was missing.
    if (!StepUntil(done, nextFrame)) throw std::runtime_error("The guest waits in vain for " + what);
}

void Guest::Connect(const std::string& address, int port) {
    // The second call replaces the dispatch server's connection with the town server's. The
    // callbacks capture `this`, so the guest must stay where it is in memory.
    connection = std::make_unique<NetConnection>();
    connection->onMessage = [this](HostId, std::string_view unit) {
        // Only acknowledgements fill the slot; any other message is dropped, so it can't be
        // mistaken for a response.
        if (auto message = ReadMessage(unit); As<Orvo::AckBase>(message)) response = message;
    };
    connection->onCall = [this](HostId, uint16_t number, std::string_view bytes) {
        receivedRoutes.push_back(ReadMessage(*RouteWithNumber(number), bytes));
        return true;
    };
    connection->Connect({{address, uint16_t(port)}, {}, /*recover=*/false});
    Await("a connection", [this] { return connection->LocalId() != noHost; });
}

template<class Ack> Ref<Ack> Guest::Ask(Ref<Record> request) {
    connection->Send({}, WriteMessage(*request));
    // A lost connection ends the wait too, and is reported at once instead of as a wait in vain.
    Await(request->type().name, [this] { return response || connection->LocalId() == noHost; });
    if (!response) throw std::runtime_error("The guest has lost his connection");
    // The slot is emptied, otherwise the next request would return immediately with this old
    // response.
    return As<Ack>(std::exchange(response, nullptr));
}

template<class Req> static Ref<Req> NewGuestAuthentication(const Orvo::ESEntryPointAck& entry) {
    auto req = New<Req>();
    req->AvatarId = entry.AvatarId;
    req->GlobalSessionKey = entry.GlobalSessionKey;
    return req;
}

Guest::Guest(
    GameService& service, int64_t avatarID, int64_t townID, Action<> step, std::string token, std::string language)
    : id(avatarID), step(step) {
    EveryFrame().Subscribe(&pumping, [this](int) {
        // There is no connection yet while the web requests run their frames.
        if (connection) connection->Pump();
    });
    auto fetch = [this](Ref<WebRequest> request) {
        request->Send();
        Await("the web", [&] { return request->Done(); });
        return request->response;
    };
    auto meta = nlohmann::json::parse(fetch(WebRequest::Get(service.EntryMetaUrl())))["Default"];
    auto entering = New<Orvo::ESEntryPointReq>();
    entering->AvatarId = id;
    auto entry = As<Orvo::ESEntryPointAck>(ReadMessage(
        New<Orvo::ESEntryPointAck>()->type(), fetch(WebRequest::Post(meta["EntryUrl"], Encode(*entering)))));

    Connect(entry->DispatchServerIp, entry->DispatchServerPort);
    Ask<Orvo::DSAccountAuthAck>(NewGuestAuthentication<Orvo::DSAccountAuthReq>(*entry));
    auto booking = Ask<Orvo::DSTownBookingAck>(New<Orvo::DSTownBookingReq>());
    Connect(booking->TownServerIp, booking->TownServerPort);
    auto authentication = NewGuestAuthentication<Orvo::TSAccountAuthReq>(*entry);
    authentication->AccessToken = token;
    Ask<Orvo::TSAccountAuthAck>(authentication);
    auto visit = New<Orvo::AvatarTownLoginVisitReq>();
    visit->AvatarId = id;
    visit->TownId = townID;
    visit->UiLangCode = language;
    auto arrival = Ask<Orvo::AvatarTownLoginVisitAck>(visit);
    avatar = arrival->AvatarBag;
    // SendBytes addresses its calls to this group, so nothing can be sent to the town before the
    // arrival.
    group = arrival->TownBag->GroupId;
}

Ref<Orvo::PositionSpawnRoute> Guest::SpawnAt(Vec2 place, float height) const {
    auto spawn = NewRoute<Orvo::PositionSpawnRoute>();
    spawn->Broadcast = true;
    spawn->TownRef = Rules::MainTownRef;
    spawn->CurPos = ToProtocolVector2(place);
    spawn->CurHeight = height;
    spawn->PeerInfo = New<Orvo::PeerInfo>();
    spawn->PeerInfo->Nickname = avatar->Nickname;
    spawn->PeerInfo->Gender = avatar->Gender;
    spawn->PeerInfo->Outfit = avatar->Outfit;
    spawn->PeerInfo->LevelPoint = int16_t(avatar->AvatarLevel->Level);
    spawn->PeerInfo->Head = avatar->Head;
    return spawn;
}

// A move is an action and takes the next syncID: after 0 it gets 1, then 2. A spawn leaves the
// number alone.
Ref<Orvo::PositionMoveRoute> Guest::MoveTo(Vec2 place) {
    auto move = NewAction<Orvo::PositionMoveRoute>();
    move->TarPos = ToProtocolVector2(place);
    return move;
}

void Guest::SendBytes(const RecordType& routeType, std::string bytes) {
    connection->Call({group}, {.loopback = false}, NumberOfRoute(routeType).value(), bytes);
    // The response to this request arrives after the call.
    Ask<Orvo::TownLoadFinishedAck>(New<Orvo::TownLoadFinishedReq>());
}
