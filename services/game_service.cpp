#include "services/game_service.h"
#include "engine/app/log.h"
#include "engine/object/guard.h"
#include "engine/time/time.h"
#include "protocol/login.h"
#include "protocol/message.h"
#include "services/rules/player.h"
#include "services/visitor.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <set>

namespace {
DateTime MachineTime() {
    auto since = std::chrono::system_clock::now().time_since_epoch();
    return {DateTime::Year1970 + std::chrono::duration_cast<std::chrono::microseconds>(since).count() * 10};
}

std::string Error(Orvo::ErrorCode code, std::string_view request) {
    auto error = New<Orvo::ErrorAck>();
    error->Code = code;
    error->RequestType = request;
    return WriteMessage(*error);
}
}

GameService::GameService(Options options)
    : options_(std::move(options)), startedAt_(Time::unscaled), store_(options_.save),
      web_([this](const HttpRequest& request) { return RespondToHttp(request); }, options_.port) {
    if (options_.now == DateTime()) options_.now = MachineTime();
    CorrectClock();
    nextMeanwhileAt_ = visitorComesAt_ = Now();
    Listen(dispatch_);
    Listen(town_);
    AddDispatchLoginHandlers();
    AddTownLoginHandlers();
    for (int64_t neighbour : Rules::Neighbours) ActAs(neighbour, neighbour, Rules::CreatePlayer);
}

GameService::~GameService() = default;

DateTime GameService::Now() const {
    return options_.now + store_.PermanentClockLead() + store_.TemporaryClockLead() +
           Seconds(Time::unscaled - startedAt_);
}

void GameService::Skip(TimeSpan span) { store_.AddToPermanentClockLead(span); }

// Sets the service's clock ahead if the machine's clock is slow, or was fast when the town was saved. The saved dates
// are then in the future, and nothing would happen until they are reached. The lead is usually in whole days, so that
// days still begin at midnight. Once the machine's clock is nearly right again, the lead is only as long as necessary.
// Otherwise the town would stay years ahead after a single start with a wrong date.
// If only some hours are missing, just these are added, and the town continues where it was. Another system on the same
// computer often leaves the clock wrong by the time zone. Each start determines the hours anew, otherwise they would add
// up.
void GameService::CorrectClock() {
    constexpr TimeSpan timeZone = Hours(14), nearlyRight = Days(2);
    const TimeSpan lead = store_.TemporaryClockLead(), machineIsBehind = store_.LatestChange() - Now() + lead;
    const double daysNeeded = std::max(std::ceil(machineIsBehind.Days()), 0.0);
    double days = std::floor(lead.Days());
    if (machineIsBehind <= std::max(nearlyRight, TimeSpan{lead.ticks / 10})) days = std::min(days, daysNeeded);
    if (machineIsBehind > Days(days) + timeZone) days = daysNeeded;
    store_.SetTemporaryClockLead(std::max(Days(days), machineIsBehind));
}

Turn GameService::NewTurn(int64_t player, int64_t town) { return {store_, players_, web_.Url(), Now(), player, town}; }

Ref<Record> GameService::HandleRequestFrom(int64_t player, int64_t town, const Record& request) {
    Turn turn = NewTurn(player, town);
    auto response = turn.Respond(request);
    Finish(turn);
    return response;
}

void GameService::ActAs(int64_t player, int64_t town, Action<> work) {
    Turn turn = NewTurn(player, town);
    turn.Run(work);
    Finish(turn);
}

void GameService::Finish(Turn& turn) {
    for (auto& notice : turn.notices) {
        auto concerns = [&](int64_t player, int64_t town) {
            return town && (player == notice.player || (town == notice.town && player != turn.player));
        };
        for (auto& [host, client] : town_.clients)
            if (client.player && concerns(client.player->id, client.town)) {
                client.delayedNotifications.push_back(
                    WriteMessage(*TranslateNamesFor(client.player->id, *notice.message)));
                if (!client.isLoading) SendDelayedNotifications(client);
            }
        for (auto& [player, hear] : listeners_)
            if (concerns(player, FindOrAddPlayer(player).town)) Call(hear, TranslateNamesFor(player, *notice.message));
    }
    for (auto& task : turn.tasks) scheduled_.push_back({std::move(task), turn.player, turn.town});
}

Ref<Record> GameService::TranslateNamesFor(int64_t player, const Record& message) {
    auto own = ReadMessage(WriteMessage(message));
    NewTurn(player, /*town=*/0).Run([&] { Rules::TranslateSimulatedNames(*own); });
    return own;
}

std::string GameService::EntryMetaUrl() const { return web_.Url() + "/AOS/EntryP3.json"; }

void GameService::Pump() {
    web_.Pump();
    dispatch_.net.Pump();
    town_.net.Pump();
    for (auto* at : {&dispatch_, &town_}) DropUnauthenticated(*at);
    auto due = std::stable_partition(delayed_.begin(), delayed_.end(), [](auto& d) { return d.due > Time::unscaled; });
    std::vector<Delayed> ready(due, delayed_.end());
    delayed_.erase(due, delayed_.end());
    for (auto& d : ready) Transmit(*d.at, d.to, d.message);
    DisconnectOutOfSyncClients();
    AnnounceMeanwhile();
    RunDueTasks();
    UpdateVisitor();
}

bool GameService::IsIdle() const { return !web_.IsBusy() && Time::unscaled - lastRequestAt_ > 1; }

void GameService::NotifyAllClients(const Record& notification) {
    for (auto& [host, client] : town_.clients) Send(town_, host, WriteMessage(notification), {});
}

void GameService::DropConnections() {
    for (auto* at : {&dispatch_, &town_})
        for (auto clients = at->clients; auto& [host, client] : clients) at->net.DisconnectNow(host);
}

void GameService::Listen(Endpoint& at) {
    at.net.onJoin = [&at](HostId host) { at.clients[host] = {.host = host, .joinedAt = Time::unscaled}; };
    at.net.onLeave = [this, &at](HostId host) {
        Client gone = at.clients[host];
        at.clients.erase(host);
        auto isSame = [&](auto& entry) { return entry.second.player == gone.player && entry.second.town == gone.town; };
        bool wasThere = gone.player && gone.town && gone.player->town == gone.town;
        if (wasThere && std::ranges::none_of(at.clients, isSame)) LeaveTown(*gone.player);
    };
    at.net.onMessage = [this, &at](HostId host, std::string_view unit) { OnMessage(at, at.clients[host], unit); };
}

void GameService::DropUnauthenticated(Endpoint& at) {
    const double patience = at.net.IsCrowded() ? NetServer::shortPatience : 30;
    std::vector<HostId> strangers;
    for (auto& [host, client] : at.clients)
        if (!client.player && Time::unscaled > client.joinedAt + patience) strangers.push_back(host);
    for (HostId host : strangers) at.net.Disconnect(host);
}

Fault GameService::TakeFault(const std::string& request) {
    auto found = faults_.find(request);
    if (found == faults_.end()) return {};
    Fault fault = found->second;
    if (--found->second.times == 0) faults_.erase(found);
    return fault;
}

void GameService::OnMessage(Endpoint& at, Client& from, std::string_view unit) {
    lastRequestAt_ = Time::unscaled;
    const RecordType* type = FindRequest(MessageIdOf(unit));
    if (!type) return Send(at, from.host, Error(Orvo::ErrorCode::UnknownMessage, ""), {});
    std::string name(type->ShortName());
    Ref<Record> request = ReadMessage(*type, unit.substr(sizeof(int32_t)));
    const RecordType* responseType = ResponseTypeOf(*type);
    if (!request || !responseType) return Send(at, from.host, Error(Orvo::ErrorCode::DeserialzationFailed, name), {});
    if (auto objection = ObjectionTo(name, at, from)) return Send(at, from.host, Error(*objection, name), {});

    if (from.isLoading) SendDelayedNotifications(from);
    Fault fault = faultFor && !faults_.contains(name) ? faultFor(*type) : TakeFault(name);
    if (int code = fault.kind == Fault::Result ? std::atoi(fault.result.c_str()) : 0)
        return Send(at, from.host, Error(Orvo::ErrorCode(code), name), {});
    Send(at, from.host, WriteMessage(*Respond(from, *request, fault)), fault);
}

void GameService::SendDelayedNotifications(Client& client) {
    client.isLoading = false;
    for (auto& notification : std::exchange(client.delayedNotifications, {}))
        Send(town_, client.host, notification, {});
}

// Returns why this client can't send the request now, or nullopt if it can. Each server accepts only its own requests.
// A client must authenticate first, and enter a town before it can play.
std::optional<Orvo::ErrorCode> GameService::ObjectionTo(
    const std::string& request, const Endpoint& at, const Client& from) const {
    static const std::set<std::string> outsideTowns = {"DSTownBookingReq", "AvatarRegisterReq", "AvatarUnregisterReq",
        "AvatarTownLoginPrepareReq", "AvatarTownLoginVisitReq", "TSAccountByeReq"};
    if (request.starts_with("DS") != (&at == &dispatch_)) return Orvo::ErrorCode::UnknownMessage;
    if (request.ends_with("AccountAuthReq")) return std::nullopt;
    if (!from.player) return Orvo::ErrorCode::NotAuthenticated;
    if (!from.town && !outsideTowns.contains(request)) return Orvo::ErrorCode::NotLoggedin;
    return std::nullopt;
}

Ref<Record> GameService::Respond(Client& from, const Record& request, const Fault& fault) try {
    Ref<Record> response = ResponseTypeOf(request.type())->New();
    if (fault.kind == Fault::Result) SetResult(*response, fault.result);
    if (auto found = handlers_.find(&request.type()); found != handlers_.end())
        found->second(from, request, *response);
    else if (fault.kind != Fault::Result)
        response = HandleRequestFrom(from.player->id, from.town ? from.town : from.player->id, request);
    return from.player ? TranslateNamesFor(from.player->id, *response) : response;
} catch (const std::exception& e) {
    return FailureResponse(request, e);
}

// A delayed message also delays all that follow it on the same connection.
void GameService::Send(Endpoint& at, HostId to, std::string message, const Fault& fault) {
    if (fault.kind == Fault::Never) return;
    if (fault.kind == Fault::Garbage) message = message.substr(0, sizeof(int32_t)) + "\xff\xff\xff";
    double due = fault.seconds > 0 ? Time::unscaled + fault.seconds : 0;
    for (auto& before : delayed_)
        if (before.at == &at && before.to == to) due = std::max(due, before.due);
    if (due > 0)
        delayed_.push_back({due, &at, to, message});
    else
        Transmit(at, to, message);
    if (fault.kind == Fault::Cut) at.net.DisconnectNow(to); // before the queued response is sent
}

void GameService::Transmit(Endpoint& at, HostId to, const std::string& message) {
    if (at.net.Send(to, message) || !at.clients.contains(to)) return;
    std::string name(FindMessage(MessageIdOf(message))->ShortName());
    Log::Error("The service cannot send " + name + " of " + std::to_string(message.size()) + " bytes");
    missed_.emplace_back(&at, to);
}

// Disconnects clients that missed a message, because they would wait for it forever. Transmit doesn't do it
// immediately, because its caller may be iterating over the clients.
void GameService::DisconnectOutOfSyncClients() {
    for (auto& [at, client] : std::exchange(missed_, {})) at->net.DisconnectNow(client);
}
