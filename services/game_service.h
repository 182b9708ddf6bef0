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
#include <vector>

class Visitor;

// The game's other side on this machine: entry meta, hub, assets, pictures, entry service, dispatch and town server.
// It is pumped once a frame. What players may do, and what comes of it, stands in rules/.
class GameService {
public:
    struct Options {
        bool newPlayers = false; // who comes for the first time has no town yet
        bool grown = false;      // or the highest level, and one of everything
        bool company = false;    // now and then one of the simulated players comes to see who is at home
        bool tutorials = false;  // lessons lead through the first hour; otherwise all players have had them
        bool update = false;     // there is a newer version of the game's data than clients bring along
        int32_t shard = 0;       // to which the entry service moves all accounts; 0: they stay
        DateTime now = {};       // at the start; none: this machine's time
        std::string save = {};   // the file that keeps all between runs; none: nothing is kept
        uint16_t port = 0;       // for web requests, unless it is in use; 0: any that is free
    };
    using Player = Turn::Player;
    struct Client { // of the dispatch or the town server
        HostId host = noHost;
        Player* player = nullptr; // once it has said who it is
        int64_t town = 0;         // where that player is
        double joinedAt = 0;
        // Between its login and its first request from within the town it loads that, and would miss what it is told.
        bool isLoading = false;
        std::vector<std::string> untold = {}; // notifications that wait meanwhile
    };

    GameService() : GameService(Options()) {}
    explicit GameService(Options options);
    ~GameService();
    void Pump();
    bool IsAtRest() const;                         // nobody has asked for anything within the last second
    std::string Url() const { return web_.Url(); } // for EntryMetaUrl of the build's settings
    std::string EntryMetaUrl() const;              // of the file itself
    DateTime Now() const;
    void Skip(TimeSpan span); // clients learn of it when they next enter a town

    // As that player in that town, without a client. Those whom it concerns are notified.
    Ref<Record> Play(int64_t player, int64_t town, const Record& request);
    void ActAs(int64_t player, int64_t town, Action<> work); // in the words of the rules: to arrange things, or to look
    // As ActAs, for what nobody has asked for: the player is told by notifications, and what `work` throws is logged.
    void ActUnasked(int64_t player, int64_t town, Action<> work);

    // By the short name of a request ("TSAccountAuthReq") or the last part of a web address ("loginEx", "entry").
    void Fail(const std::string& request, Fault fault) { faults_[request] = std::move(fault); }
    Fn<Fault(const RecordType& request)> mishap; // asked about each message that Fail doesn't name; none: all goes well
    void OfferUpdate() { options_.update = true; }
    void LoseConnections();                  // as when the network fails
    void Notify(const Record& notification); // all who are on the town server
    bool IsHeard() const;                    // clients have confirmed all that was sent to them there

    // A copy of what he is to be sent, in which simulated players are called by their names in his language.
    Ref<Record> AsReadBy(int64_t player, const Record& message);

    int64_t WhereIs(int64_t player) const; // the town; 0: he is not connected
    // That player comes into the town, without a client, and hears what is told there; 0: he leaves. For tests of rules.
    void Put(int64_t player, int64_t town, Action<Ref<Record>> hear = nullptr);
    void Invite(
        int64_t person, int64_t town); // one of the simulated players comes over the wire, in place of the last one
    bool HasVisitor() const { return bool(visitor_); }

    // In place of a rule, for what concerns the connection. A result that Fail wants stands already in the answer.
    template<class Req, class Ack> void OnRequest(Fn<void(Client&, const Req&, Ack&)> answer) {
        answers_[&New<Req>()->type()] = [answer](Client& c, const Record& request, Record& ack) {
            answer(c, static_cast<const Req&>(request), static_cast<Ack&>(ack));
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
    struct Promised : Turn::Promise {
        int64_t player, town;
    };
    void Listen(Endpoint& at);
    static void LetStrangersGo(Endpoint& at); // who don't say who they are, and would take the players' places
    void OnMessage(Endpoint& at, Client& from, std::string_view unit);
    std::optional<Orvo::ErrorCode> ObjectionTo(
        const std::string& request, const Endpoint& at, const Client& from) const;
    Ref<Record> Answer(Client& from, const Record& request, const Fault& fault);
    void Send(Endpoint& at, HostId to, std::string message, const Fault& fault);
    void Transmit(Endpoint& at, HostId to, const std::string& message);
    void CutOffWhoMissed();
    void TellWhatHasWaited(Client& client);
    Fault TakeFault(const std::string& request); // what Fail has arranged for it

    HttpAnswer OnWeb(const HttpRequest& request);
    HttpAnswer EntryMeta() const;
    HttpAnswer Payment(const HttpRequest& request);
    HttpAnswer Hub(const std::string& action, const HttpRequest& request, const Fault& fault);
    HttpAnswer Picture(const HttpRequest& request, const std::string& name);
    HttpAnswer Entry(const HttpRequest& request, const Fault& fault);

    void CatchUpWithStore();
    Turn NewTurn(int64_t player, int64_t town);
    void Finish(Turn& turn);
    void LetTimePass();
    void KeepPromises();
    void LookAfterVisitor();
    int64_t HostForVisitor() const; // 0: nobody is alone at home
    void Come(Player& player, int64_t town);
    void Leave(Player& player);

    void AnswerLoginAtDispatch();
    void AnswerLoginAtTown();
    void Settle(int64_t player);
    bool HasTown(int64_t player) const;
    bool CanEnter(int64_t town); // settles the towns of simulated players
    Player& FindPlayer(int64_t id);
    bool Authenticate(Client& client, int64_t id, int32_t sessionKey);
    bool IsOvertaken(int64_t id, int32_t sessionKey) const; // by a later login
    void EndEarlierSessions(const Client& latest);
    bool IsAnybodyIn(int64_t town, int64_t except) const;
    HostId EnterTown(Client& client, int64_t town);

    Options options_;
    double startedAt_, askedAt_ = 0;
    Store store_;
    Endpoint dispatch_, town_;
    HttpServer web_;
    std::map<std::string, Fault> faults_;
    std::map<const RecordType*, Fn<void(Client&, const Record&, Record&)>> answers_;
    std::vector<Delayed> delayed_;
    std::vector<std::pair<Endpoint*, HostId>> missed_; // clients for whom a message was too much
    std::vector<Promised> promises_;
    Turn::Players players_;
    std::map<int64_t, Action<Ref<Record>>> listeners_; // players without a client
    DateTime timePassesAt_, visitorComesAt_;
    HubAccounts accounts_{store_};
    std::map<int64_t, HostId> groups_;   // of the players who are in a town
    int32_t lastSessionKey_ = 735190000; // like no other number, so that it shows where it should not stand
    std::unique_ptr<Visitor> visitor_;   // the first to go: he has a connection to the town server
};
