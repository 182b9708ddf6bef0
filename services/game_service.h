#pragma once
#include "engine/net/net_server.h"
#include "engine/object/date_time.h"
#include "protocol/record.h"
#include "services/fault.h"
#include "services/http_server.h"
#include "services/hub_accounts.h"
#include "services/turn.h"
#include <map>
#include <memory>
#include <random>
#include <vector>

class Visitor;

// All servers that the client connects to, on this machine: entry meta, hub, assets, pictures, entry service, dispatch
// and town server. Call Pump once a frame. The rules of the game are in rules/.
class GameService {
public:
    struct Options {
        bool newPlayers = false; // new players have no town until they register
        bool grown = false;      // new players get the highest level and one of everything
        bool company = false;    // now and then, a simulated player visits a player who is at home
        bool tutorials = false;  // new players play the tutorials; false: they have completed them
        bool update = false;     // there is new game data for clients to download
        int32_t shard = 0;       // the entry service moves all accounts to this shard; 0: it doesn't
        DateTime now = {};       // the time at the start; DateTime(): the machine's time
        std::string save = {};   // the file in which everything is saved between runs; empty: nothing is saved
        uint16_t port = 0;       // for HTTP requests; if it is 0 or in use, any free port
    };
    using Player = Turn::Player;
    struct Client { // connected to the dispatch or the town server
        HostId host = noHost;
        Player* player = nullptr; // null until it has authenticated
        int64_t town = 0;         // the one that the player has entered; 0: none yet
        double joinedAt = 0;
        // True from when the client enters a town until its next request. Meanwhile it would miss notifications.
        bool isLoading = false;
        std::vector<std::string> delayedNotifications = {}; // sent once the client has loaded the town
    };

    GameService() : GameService(Options()) {}
    explicit GameService(Options options);
    ~GameService();
    void Pump();
    bool IsIdle() const;                           // no pending HTTP request, and no request at all in the last second
    std::string Url() const { return web_.Url(); } // the base address, for a client's EntryMetaUrl setting
    std::string EntryMetaUrl() const;              // the complete address of the entry meta file
    DateTime Now() const;
    void Skip(TimeSpan span); // sets the clock ahead; clients notice when they next enter a town

    // Responds to a request as if `player` had sent it from `town`. The players whom it concerns are notified.
    Ref<Record> HandleRequestFrom(int64_t player, int64_t town, const Record& request);
    void ActAs(int64_t player, int64_t town, Action<> work); // runs `work` with that player as MyId()
    // Like ActAs, but for changes that no request asks for. The player is notified of them. If `work` throws, this only
    // logs the exception.
    void ActWithoutRequest(int64_t player, int64_t town, Action<> work);

    // Makes a request fail. `request` is the short name of a message ("TSAccountAuthReq"), the last part of a URL
    // ("loginEx", "entry"), or "ProfileImage" for players' pictures.
    void Fail(const std::string& request, Fault fault) { faults_[request] = std::move(fault); }
    Fn<Fault(const RecordType& request)> faultFor; // the fault of each message that wasn't passed to Fail; null: none
    void OfferUpdate() { options_.update = true; }
    void DropConnections();                            // simulates a failure of the network
    void NotifyAllClients(const Record& notification); // notifies all clients of the town server
    bool AreAllMessagesConfirmed() const;              // by the clients of the town server

    // Returns a copy of the message in which simulated players have their names in the language of `player`.
    Ref<Record> TranslateNamesFor(int64_t player, const Record& message);

    int64_t CurrentTownOf(int64_t player) const; // 0: the player isn't in a town
    // Moves the player into a town, without using a client. If `town` is 0, the player leaves their current one.
    // `onNotification` gets the notifications. For tests.
    void PutIntoTown(int64_t player, int64_t town, Action<Ref<Record>> onNotification = nullptr);
    // Makes a simulated player visit the town as a client, in place of the previous visitor.
    void Invite(int64_t person, int64_t town);
    bool HasVisitor() const { return bool(visitor_); }

    // Registers a handler for a request that no rule handles, because it concerns the connection. `handler` fills in
    // the Ack. If Fail has set a result for the request, the Ack already contains that result.
    template<class Req, class Ack> void OnRequest(Fn<void(Client&, const Req&, Ack&)> handler) {
        handlers_[&New<Req>()->type()] = [handler](Client& c, const Record& request, Record& ack) {
            handler(c, static_cast<const Req&>(request), static_cast<Ack&>(ack));
        };
    }

private:
    struct Endpoint {
        NetServer net{"127.0.0.1"};
        std::map<HostId, Client> clients = {};
    };
    struct Delayed {
        double due;
        Endpoint* at;
        HostId to;
        std::string message;
    };
    struct ScheduledTask : Turn::Task {
        int64_t player, town;
    };
    void Listen(Endpoint& at);
    static void DropUnauthenticated(Endpoint& at); // disconnects clients that don't authenticate, to free their slots
    void OnMessage(Endpoint& at, Client& from, std::string_view unit);
    std::optional<Orvo::ErrorCode> ObjectionTo(
        const std::string& request, const Endpoint& at, const Client& from) const;
    Ref<Record> Respond(Client& from, const Record& request, const Fault& fault);
    void Send(Endpoint& at, HostId to, std::string message, const Fault& fault);
    void Transmit(Endpoint& at, HostId to, const std::string& message);
    void DisconnectOutOfSyncClients();
    void SendDelayedNotifications(Client& client);
    Fault TakeFault(const std::string& request); // returns the fault set by Fail and counts it as used

    HttpResponse RespondToHttp(const HttpRequest& request);
    HttpResponse EntryMeta(const char* hubPath) const;
    HttpResponse Payment(const HttpRequest& request);
    HttpResponse Hub(const std::string& action, const HttpRequest& request, const Fault& fault);
    HttpResponse Picture(const HttpRequest& request, const std::string& name);
    HttpResponse Entry(const HttpRequest& request, const Fault& fault);

    void CorrectClock();
    Turn NewTurn(int64_t player, int64_t town);
    void Finish(Turn& turn);
    void AnnounceMeanwhile();
    void RunDueTasks();
    void UpdateVisitor();
    int64_t PlayerAloneAtHome() const; // 0: no player is alone at home
    void EnterTown(Player& player, int64_t town);
    void LeaveTown(Player& player);

    void AddDispatchLoginHandlers();
    void AddTownLoginHandlers();
    void EnsurePlayer(int64_t player);
    bool HasTown(int64_t player) const;
    bool EnsureTown(int64_t town); // creates the town unless a real player owns it; false: there is no such town
    Player& FindOrAddPlayer(int64_t id);
    bool Authenticate(Client& client, int64_t id, int32_t sessionKey);
    bool IsSessionReplaced(int64_t id, int32_t sessionKey) const; // a later login has replaced the session
    void EndEarlierSessions(const Client& latest);
    bool IsAnybodyIn(int64_t town, int64_t except) const;
    HostId EnterTown(Client& client, int64_t town);

    Options options_;
    double startedAt_, lastRequestAt_ = 0;
    Store store_;
    Endpoint dispatch_, town_;
    HttpServer web_;
    std::map<std::string, Fault> faults_;
    std::map<const RecordType*, Fn<void(Client&, const Record&, Record&)>> handlers_;
    std::vector<Delayed> delayed_;
    std::vector<std::pair<Endpoint*, HostId>> missed_; // clients that missed a message, because it couldn't be sent
    std::vector<ScheduledTask> scheduled_;
    Turn::Players players_;
    std::map<int64_t, Action<Ref<Record>>> listeners_; // receive the notifications for players without a client
    DateTime nextMeanwhileAt_, visitorComesAt_;
    HubAccounts accounts_{store_};
    std::map<int64_t, HostId> groups_;                             // the network group of each town's players
    int32_t lastSessionKey_ = int32_t(std::random_device()() / 4); // random, so that other users can't guess a key
    std::unique_ptr<Visitor> visitor_;                             // destroyed first, because it is connected to town_
};
