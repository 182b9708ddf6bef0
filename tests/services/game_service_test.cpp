/*
 * Runs the whole service and talks to it as a client would, over HTTP and over game connections,
 * from the entry meta to a visit in a town. LogIn takes a device through the hub, the entry point
 * and the dispatch server to an open connection with the town server. EnterTownServer,
 * registration and Visit must follow in this order, and ComeHome does all three. Clients and
 * service share one process and exchange messages while Pump runs, so waiting goes through
 * PumpUntil. Other tests cover accounts, the clock across restarts, downloads, pictures and
 * deliberate faults.
 */
#include "engine/assets/asset_bundle.h"
#include "engine/device/digest.h"
#include "engine/net/net_connection.h"
#include "engine/time/time.h"
#include "engine/web/web_request.h"
#include "game_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/event.h"
#include "protocol/fish.h"
#include "protocol/goal_event.h"
#include "protocol/guild.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/message.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "services/game_service.h"
#include "services/hub_accounts.h"
#include "services/rules/people/presence.h"
#include "services/rules/rule.h"
#include "step_until.h"
#include "temporary_folder.h"
#include <array>
#include <nlohmann/json.hpp>

namespace {
using nlohmann::json;

class GameServiceTest : public GameTest {
protected:
    struct Server : NetConnection { // as a client sees it
        Texts events;
        std::vector<Ref<Record>> responses, notifications;
        Server() {
            onJoin = [this](const NetProblem& p) { events.push_back("join " + Name(p.error)); };
            onLeave = [this](const NetProblem& p) { events.push_back("leave " + Name(p.error)); };
            // A message that can't be read is null and counts as a response, so Ask returns null
            // for it instead of waiting on. Readable messages that don't derive from AckBase are
            // notifications.
            onMessage = [this](HostId, std::string_view unit) {
                auto message = ReadMessage(unit);
                // Other players cause notifications, too.
                (!message || As<Orvo::AckBase>(message) ? responses : notifications).push_back(message);
            };
            onPeerJoin = [this](const Membership& m) { events.push_back("peer " + std::to_string(m.member)); };
            onCall = [this](HostId, int number, std::string_view) {
                events.push_back("call " + std::to_string(number));
                return true;
            };
        }
    };

    // Advances the game by one frame of 10 ms, then lets the service answer and the clients
    // receive. A loop that waits for the other side has to call this, or nothing arrives.
    void Pump() {
        RunFrames(1, 0.01f);
        service->Pump();
        for (auto& s : servers) s->Pump();
    }
    template<class F> bool PumpUntil(F done) {
        return StepUntil(done, [this] { Pump(); });
    }
    // Waits for the first event, which has to be a successful join, and takes it out, so later
    // checks of events begin with an empty list. The reference stays valid while servers grows,
    // because each Server is held by its own pointer.
    Server& Join(const std::string& address, int port) {
        auto& s = *servers.emplace_back(std::make_unique<Server>());
        EXPECT_TRUE(s.Connect({{address, uint16_t(port)}, {}, false}));
        EXPECT_TRUE(PumpUntil([&] { return !s.events.empty(); }));
        EXPECT_EQ(std::exchange(s.events, {}), Texts{"join None"});
        return s;
    }
    // Drops older responses first, so that the next one belongs to this request. This works as
    // long as a connection has one request under way at a time. If no answer comes, at(0) throws
    // and ends the test.
    Ref<Record> Ask(Server& s, Ref<Record> request) {
        s.responses.clear();
        EXPECT_TRUE(s.Send({}, WriteMessage(*request)));
        EXPECT_TRUE(PumpUntil([&] { return !s.responses.empty(); }));
        return s.responses.at(0);
    }
    template<class Ack> Ref<Ack> Ask(Server& s, Ref<Record> request) { return As<Ack>(Ask(s, request)); }
    Ref<WebRequest> Fetch(Ref<WebRequest> request) {
        request->Send();
        EXPECT_TRUE(PumpUntil([&] { return request->Done(); }));
        return request;
    }

    // What later steps need from a login. town points to an element of servers and isn't owned
    // here. The ID, key and token belong together, and one test mixes them up on purpose.
    struct Login {
        Ref<Orvo::DSAccountAuthAck> dispatch;
        Server* town;
        int64_t id;
        int32_t key;
        std::string token;
    };
    // Stops with an open connection to the town server, on which nothing has been sent yet;
    // EnterTownServer authenticates it. door is a path put before that of the entry meta.
    Login LogIn(const char* device, const std::string& door = "") { // logs in up to the town server
        std::string address = service->Url() + door + "/AOS/EntryP3.json";
        json meta = json::parse(Fetch(WebRequest::Get(address))->response)["Default"];
        std::string login = meta["QuillonHubUrl"];
        auto hub = json::parse(Fetch(WebRequest::Post(login + "/account/idp/v1/m/auth2/loginEx",
                                         json{{"deviceInfo", {{"udid", device}}}}.dump()))
                ->response);
        auto entry = New<Orvo::ESEntryPointReq>();
        // The avatar's ID is the hub's user ID with 0001 appended as text: 100000000000001 gives
        // 1000000000000010001.
        entry->AvatarId = std::stoll(hub["result"]["user_id"].get<std::string>() + "0001");
        auto reply = Fetch(WebRequest::Post(meta["EntryUrl"], Encode(*entry)));
        EXPECT_EQ(reply->Header("X-MessageId"), "607307484");
        auto point = As<Orvo::ESEntryPointAck>(ReadMessage(New<Orvo::ESEntryPointAck>()->type(), reply->response));

        auto& dispatch = Join(point->DispatchServerIp, point->DispatchServerPort);
        auto auth = New<Orvo::DSAccountAuthReq>();
        auth->AvatarId = point->AvatarId;
        auth->GlobalSessionKey = point->GlobalSessionKey;
        auto known = Ask<Orvo::DSAccountAuthAck>(dispatch, auth);
        auto town = Ask<Orvo::DSTownBookingAck>(dispatch, New<Orvo::DSTownBookingReq>());
        return {known, &Join(town->TownServerIp, town->TownServerPort), point->AvatarId, point->GlobalSessionKey,
            hub["result"]["access_token"]};
    }
    Ref<Orvo::TSAccountAuthAck> EnterTownServer(const Login& login) {
        auto auth = New<Orvo::TSAccountAuthReq>();
        auth->AvatarId = login.id;
        auth->GlobalSessionKey = login.key;
        auth->AccessToken = login.token;
        return Ask<Orvo::TSAccountAuthAck>(*login.town, auth);
    }
    // The connection must be authenticated and the avatar registered, or the visit is refused.
    // Visiting again on the same connection changes the town or the language.
    Ref<Orvo::AvatarTownLoginVisitAck> Visit(const Login& login, int64_t town, const char* language = "") {
        auto visit = New<Orvo::AvatarTownLoginVisitReq>();
        visit->AvatarId = login.id;
        visit->TownId = town;
        visit->UiLangCode = language;
        return Ask<Orvo::AvatarTownLoginVisitAck>(*login.town, visit);
    }
    // Registering a known avatar is refused, and the answer isn't looked at, so this can also
    // bring back a player whose session or registration has ended.
    void ComeHome(const Login& login) {
        EnterTownServer(login);
        Ask(*login.town, New<Orvo::AvatarRegisterReq>());
        Visit(login, login.id);
    }

    // The clock starts at a fixed time, with which a test compares the server's time. servers is
    // declared after service and so is destroyed first, which ends the clients while the service
    // still exists.
    std::unique_ptr<GameService> service =
        std::make_unique<GameService>(GameService::Options{.newPlayers = true, .now = {639028224000000000}});
    std::vector<std::unique_ptr<Server>> servers;
};
}

// Three runs share one store. In the second, b logs in before a, and both keep their accounts. In
// the last, the first device has an unknown name and still gets the first account, while c,
// unknown too but later, gets a new and higher one.
TEST(HubAccountsTest, ADeviceKeepsItsAccountWhoeverLogsInFirst) {
    Store kept;
    HubAccounts firstRun(kept), secondRun(kept), lastRun(kept);
    const int64_t one = firstRun.LogIn("a").user, other = firstRun.LogIn("b").user;
    EXPECT_EQ(secondRun.LogIn("b").user, other);
    EXPECT_EQ(secondRun.LogIn("a").user, one);
    EXPECT_EQ(lastRun.LogIn("a, after its data was deleted").user, one);
    EXPECT_EQ(lastRun.LogIn("b").user, other);
    EXPECT_GT(lastRun.LogIn("c").user, other);
}

TEST_F(GameServiceTest, LeadsANewPlayerFromTheEntryMetaIntoATown) {
    Login first = LogIn("a");
    EXPECT_EQ(first.id, 1000000000000010001);
    EXPECT_EQ(first.dispatch->MyTownId, 0);
    EXPECT_GE(EnterTownServer(first)->ServerTime.ticks, 639028224000000000);
    auto registration = New<Orvo::AvatarRegisterReq>();
    registration->Outfit = New<Orvo::AvatarOutfit>();
    registration->Outfit->HairRef = 10003;
    registration->UiLangCode = "zh_s";
    EXPECT_EQ(ResultName(*Ask(*first.town, registration)), "Success");

    Login again = LogIn("a"), other = LogIn("b");
    EXPECT_EQ(again.dispatch->MyTownId, first.id);
    EXPECT_NE(other.id, first.id);
    EnterTownServer(again);
    EnterTownServer(other);
    Ask(*other.town, New<Orvo::AvatarRegisterReq>());
    auto home = Visit(again, first.id), away = Visit(other, first.id);
    EXPECT_EQ(home->AvatarBag->Outfit->HairRef, 10003);
    EXPECT_EQ(home->TownBag->TownName, "My Town") << "in the language of this login";
    EXPECT_EQ(away->TownBag->TownName, "") << "the guest's client calls it after its owner";
    EXPECT_EQ(away->TownBag->Resident->AvatarId, first.id);
    EXPECT_EQ(away->TownBag->GroupId, home->TownBag->GroupId);

    // Both players are notified of each other, and calls of one reach the other.
    SendContext others{true, false};
    again.town->Call({home->TownBag->GroupId}, others, 1001, "wave");
    // Join has taken out the first event, so the guest's list is complete with three, the call
    // being the last. The caller stays at two, as its own call doesn't come back to it.
    PumpUntil([&] { return other.town->events.size() == 3; });
    EXPECT_EQ(other.town->events.back(), "call 1001");
    EXPECT_EQ(again.town->events.size(), 2u);
}

TEST_F(GameServiceTest, TownsfolkHaveNamesAndGreetingsInTheGuestsLanguage) {
    constexpr int64_t pippa = 60001;
    Login player = LogIn("a");
    ComeHome(player);
    for (auto [language, name, town, greeting] : {std::array{"en", "Pippa", "Pippin Hill", "Apples for everybody!"},
             {"zh_s", "皮帕", "苹果坡", "苹果人人有份！"}}) {
        auto arrival = Visit(player, pippa, language);
        EXPECT_EQ(arrival->TownBag->Resident->Greeting, greeting);
        EXPECT_EQ(arrival->TownBag->Resident->Nickname, name);
        EXPECT_EQ(arrival->TownBag->TownName, town);
        EXPECT_EQ(arrival->TownBag->NamePlateList[0]->Text, language == std::string("en") ? "Welcome!" : "欢迎！");
        EXPECT_EQ(service->CurrentTownOf(player.id), pippa);
    }
    for (auto [language, town] : {std::array{"en", "My Town"}, {"zh_s", "我的小镇"}, {"en", "My Town"}}) {
        auto home = Visit(player, player.id, language);
        EXPECT_EQ(home->TownBag->TownName, town) << "the player has never named it";
        auto& me = *home->AvatarBag;
        // The first byte decides: an ASCII letter means English, while a Chinese text begins with
        // a byte above 127. The cast matters, as isalpha is undefined for negative values other
        // than EOF.
        for (auto& text : {me.GoalAchieveEventList.front()->Title, me.MoneyAchieveEventList.front()->Message,
                 me.GoalItemEventList.front()->Title, me.PeriodItemEventList.front()->Title,
                 me.WorldActionEvent->ADText})
            EXPECT_EQ(std::isalpha(uint8_t(text[0])) != 0, language == std::string("en"))
                << text << ": even of events that began in another language";
    }
    player.town->Disconnect();
    EXPECT_TRUE(PumpUntil([&] { return service->CurrentTownOf(player.id) == 0; }));
}

TEST_F(GameServiceTest, ALetterThatWaitedForThePlayerIsInTheirNewLanguage) {
    Login player = LogIn("a");
    ComeHome(player);
    // At level 30 a letter is waiting at the next arrival. It is read twice by the same number, so
    // its text has to follow the language at the time of reading, not of delivery.
    service->ActAs(player.id, player.id, [] { Rules::Me().AvatarLevel->Level = 30; });
    const int32_t letter = Visit(player, player.id, "en")->TownBag->LetterList.front()->LetterNo;
    for (std::string language : {"zh_s", "en"}) {
        Visit(player, player.id, language.c_str());
        auto read = Ask<Orvo::LetterReadAck>(*player.town, Rules::Make<Orvo::LetterReadReq>(letter));
        const std::string& words = read->LetterDetail->Text;
        EXPECT_EQ(std::isalpha(uint8_t(words[0])) != 0, language == "en") << words;
    }
}

TEST_F(GameServiceTest, TwoPlayersReadNeighboursNamesInTheirOwnLanguages) {
    constexpr int64_t mei = 30001;
    Login players[] = {LogIn("a"), LogIn("b")};
    const char* languages[] = {"en", "zh_s"};
    for (auto& player : players) ComeHome(player);
    // Searches the whole record as text, so the name may stand in any field. The other language's
    // name must be missing too, as a text with both would otherwise pass.
    auto expectNames = [&](int reader, const Record& message, std::array<const char*, 2> name) {
        const std::string text = Text(message);
        EXPECT_NE(text.find(name[reader]), text.npos) << message.type().name << " for " << languages[reader];
        EXPECT_EQ(text.find(name[1 - reader]), text.npos) << message.type().name << " for " << languages[reader];
    };
    const std::array oskar{"Oskar", "奥斯卡"}, agnes{"Agnes", "阿格尼丝"}, birds{"Early Birds", "早起的鸟儿"};
    for (int reader : {0, 1, 0}) { // the first arrival creates the contest and the game
        auto town = Visit(players[reader], mei, languages[reader])->TownBag;
        auto& wire = *players[reader].town;
        expectNames(reader, *town->PondFishingContest, oskar);
        expectNames(reader, *town->LemurGame, oskar);
        expectNames(reader, *Ask(wire, Rules::Make<Orvo::FameHallRecordReq>(1)), agnes);
        expectNames(reader, *Ask(wire, Rules::Make<Orvo::GuildSearchByTagReq>("BIRD2")), birds);
        wire.notifications.clear();
    }
    // One notice goes to the whole town, where both players are, and each must receive it in their
    // own language.
    service->ActAs(mei, mei,
        [] { Rules::NotifyTown(Rules::Make<Orvo::PondFishingContestChangeAdd>(Rules::Town().PondFishingContest)); });
    for (int reader : {0, 1}) {
        auto& heard = players[reader].town->notifications;
        ASSERT_TRUE(PumpUntil([&] { return !heard.empty(); }));
        expectNames(reader, *heard.back(), oskar);
    }
    Visit(players[1], players[1].id, languages[1]);
    // The neighbour comes as a guest and has no client here, so a text with both languages is
    // translated for the host, who reads Chinese.
    service->PutIntoTown(mei, players[1].id);
    service->ActAs(mei, players[1].id, [] { EXPECT_EQ(Rules::Translated("Hello | 你好"), "你好") << "to her host"; });
}

TEST_F(GameServiceTest, PlayersWithDifferentLanguagesCauseNoNeedlessWrites) {
    Login players[] = {LogIn("a"), LogIn("b")};
    for (auto& player : players) ComeHome(player);
    Visit(players[0], players[0].id, "en");
    Visit(players[1], players[1].id, "zh_s");
    auto records = [this] {
        std::map<Store::Key, std::string> kept;
        service->ActAs(1, 1, [&] { kept = Turn::Current().store.Records(); });
        return kept;
    };
    const auto before = records();
    for (int seconds = 0; seconds < 30; ++seconds) {
        // Moves the clock on by a second and then pumps briefly, since steps passes 1 at the
        // second check. Thirty rounds give recurring work time to run.
        Time::unscaled += 1;
        PumpUntil([steps = 0]() mutable { return ++steps > 1; });
    }
    // A key that wasn't there before is compared with an empty text, so a new record with content
    // fails too.
    for (auto& [key, bytes] : records()) EXPECT_EQ(before.contains(key) ? before.at(key) : "", bytes) << key.first;
}

// A device that comes through /join doesn't get the first avatar, even if it logs in before the
// others. The first device at the ordinary address does, and the next one there gets another.
TEST_F(GameServiceTest, TheFirstPlayerKeepsTheTownEvenIfAnotherLogsInEarlier) {
    EXPECT_NE(LogIn("a friend's phone", "/join").id, HubAccounts::FirstAvatar);
    EXPECT_EQ(LogIn("phone").id, HubAccounts::FirstAvatar);
    EXPECT_NE(LogIn("another phone").id, HubAccounts::FirstAvatar);
}

TEST_F(GameServiceTest, TheHubAcceptsOnlyTheTokenOfTheLatestLogin) {
    // The second login of the same device replaces the token of the first. An accepted token gives
    // 1000 and logs nothing; a refused one gives 3401 and one logged error for each of the three
    // requests. TakeErrors also empties the list for the next round.
    std::string old = LogIn("a").token, token = LogIn("a").token, url = service->Url() + "/hub/";
    for (auto [given, status] : {std::pair{token, 1000}, {old, 3401}, {"", 3401}}) {
        Ref<WebRequest> requests[] = {WebRequest::Get(url + "modify/userinfo/debug?access_token=" + given),
            WebRequest::Post(url + "modify/nickname", json{{"access_token", given}}.dump()),
            WebRequest::PostForm(
                url + "file/upload/s3", {{"access_token", given, "", ""}, {"fileData", "z", "a", ""}})};
        for (auto& request : requests) EXPECT_EQ(json::parse(Fetch(request)->response)["error"], status) << given;
        EXPECT_EQ(TakeErrors().size(), status == 1000 ? 0u : 3u);
    }
}

// Takes one connection through its states in order: another player's token leaves it
// unauthenticated, after authentication it still isn't logged in to a town, and a visit needs a
// registered avatar. A request meant for the dispatch server is unknown here.
TEST_F(GameServiceTest, TheTownServerRejectsRequestsInTheWrongOrder) {
    Login player = LogIn("a"), withOthersToken = player;
    withOthersToken.token = LogIn("b").token;
    auto errorOf = [&](Ref<Record> request) { return Name(Ask<Orvo::ErrorAck>(*player.town, request)->Code); };
    EXPECT_EQ(ResultName(*EnterTownServer(withOthersToken)), "BadAvatarId");
    EXPECT_EQ(errorOf(New<Orvo::TownLoadFinishedReq>()), "NotAuthenticated");
    EnterTownServer(player);
    EXPECT_EQ(errorOf(New<Orvo::TownLoadFinishedReq>()), "NotLoggedin");
    EXPECT_EQ(errorOf(New<Orvo::DSTownBookingReq>()), "UnknownMessage");
    EXPECT_EQ(ResultName(*Visit(player, player.id)), "BadAvatarId") << "the player isn't registered";
    for (auto result : {"Success", "DuplicatedAvatarId"})
        EXPECT_EQ(ResultName(*Ask(*player.town, New<Orvo::AvatarRegisterReq>())), result);
    EXPECT_EQ(ResultName(*Visit(player, /*town=*/77)), "BadTownId");
}

TEST_F(GameServiceTest, ASessionReplacedByALaterLoginIsRejected) {
    Login first = LogIn("a");
    LogIn("a");
    EXPECT_EQ(ResultName(*EnterTownServer(first)), "DuplicatedSession");
    // LogIn joins the dispatch server before the town server, so the first element is the first
    // login's dispatch connection. The replaced key must be refused there as well.
    auto& dispatch = *servers.front();
    auto auth = New<Orvo::DSAccountAuthReq>();
    auth->AvatarId = first.id;
    auth->GlobalSessionKey = first.key;
    EXPECT_EQ(ResultName(*Ask(dispatch, auth)), "DuplicatedSession");
    auth->GlobalSessionKey = 0;
    EXPECT_EQ(ResultName(*Ask(dispatch, auth)), "BadAvatarId") << "this key never existed";
}

TEST_F(GameServiceTest, IsAtRestOneSecondAfterTheLastRequest) {
    Login player = LogIn("a");
    ComeHome(player);
    // Pumps for the given time and then asks. The calls add up: 0.9 seconds are too short, and 0.2
    // more make 1.1. A new request starts the wait again, and a download that is still running
    // holds it up.
    auto restsAfter = [&](float seconds) {
        for (double end = Time::unscaled + seconds; Time::unscaled < end;) Pump();
        return service->IsIdle();
    };
    EXPECT_FALSE(restsAfter(0.9f));
    EXPECT_TRUE(restsAfter(0.2f)) << "even though the connection stays open";
    Ask(*player.town, New<Orvo::TownLoadFinishedReq>());
    EXPECT_FALSE(service->IsIdle());
    EXPECT_TRUE(restsAfter(1.1f));
    service->Fail("EntryP3.json", Fault::Parse("slow:5"));
    auto download = WebRequest::Get(service->EntryMetaUrl());
    download->Send();
    EXPECT_FALSE(restsAfter(3));
    EXPECT_TRUE(PumpUntil([&] { return download->Done(); }));
    EXPECT_TRUE(restsAfter(1.1f));
}

TEST_F(GameServiceTest, AResponseThatIsTooLongEndsTheConnection) {
    Login player = LogIn("a");
    ComeHome(player);
    // 5 << 20 is 5,242,880 bytes, too much for one response. The name is part of the answer to the
    // visit, so that answer can't be sent and the service closes the connection.
    service->ActAs(player.id, player.id, [] { Rules::Town().TownName = std::string(5 << 20, 'x'); });
    auto visit = New<Orvo::AvatarTownLoginVisitReq>();
    visit->AvatarId = player.id;
    player.town->events.clear();
    player.town->Send({}, WriteMessage(*visit));
    EXPECT_TRUE(PumpUntil([&] { return !player.town->events.empty(); }));
    EXPECT_EQ(player.town->events, Texts{"leave ClosedByServer"});
    EXPECT_EQ(TakeErrors().at(0).substr(0, 51), "The service cannot send AvatarTownLoginVisitAck of ");
}

class ServiceClockTest : public GameServiceTest {
protected:
    TemporaryFolder folder;
    const DateTime evening{639028224000000000};

    DateTime StartAt(DateTime machine) { // saves something and returns the town's time
        // The old service has to be gone before the new one opens the same save. With the
        // assignment alone, the new one would be built first.
        service = nullptr;
        service = std::make_unique<GameService>(GameService::Options{.now = machine, .save = folder / "town"});
        KeepSomething();
        return service->Now();
    }
    void KeepSomething() {
        service->ActAs(1, 1, [] { Rules::StoredMoment("Test") = Rules::Now(); });
    }
};

TEST_F(ServiceClockTest, ContinuesIfTheMachinesClockWasAhead) {
    StartAt(evening);
    StartAt(evening + Days(3) + Hours(2));
    // The town stood at 3 days and 2 hours, and the machine now says 1 hour. The town's time
    // mustn't go back, so whole days are added until it doesn't: 4 days and 1 hour, with the time
    // of day unchanged.
    DateTime now = StartAt(evening + Hours(1));
    EXPECT_EQ(now, evening + Days(4) + Hours(1)) << "it continues, and midnight stays the same";
    EXPECT_EQ(StartAt(evening - Hours(7)), now) << "the clock is wrong by the time zone";
    EXPECT_EQ(StartAt(evening + Hours(1)), now) << "these hours don't add up";
    // The machine stands at 2 days and 1 hour, less a second. With the 4 days added before, the
    // town gets 6 days and 1 hour, less a second.
    EXPECT_EQ(StartAt(now - Days(2) - Seconds(1)), now + Days(2) - Seconds(1)) << "time passes as before";
    now = service->Now();
    // Adding 4 days again would make the town jump ahead, so it stays where it was. Once the
    // machine is an hour past that time, the two agree.
    EXPECT_EQ(StartAt(now - Days(2)), now) << "the machine's clock has nearly caught up";
    EXPECT_EQ(StartAt(now + Hours(1)), now + Hours(1));
    EXPECT_EQ(StartAt(now - Hours(13)), now + Hours(1)) << "the clock was wrong by the time zone";
    EXPECT_EQ(StartAt(now + Hours(2)), now + Hours(2));
}

// Each case is a series of starts with the machine's clock at given dates. After weeks of a clock
// that is behind, the last start is at day -9855 + 30, and 9856 days ahead of that is day 31, so
// the town has simply gone on from day 1. After one start ten years ahead, the town stays 3650
// days in front. Where the machine's clock is right and has passed the town's time, the difference
// is 0.
TEST_F(ServiceClockTest, IsCorrectAgainAfterStartsWithTheMachinesClockYearsBehind) {
    constexpr double emptyBattery = -9855, decadeAhead = 3650;
    struct {
        const char* machine;
        std::vector<double> starts; // in days after the first evening; two hours are played each time
        double ahead;               // how many days the town's clock is ahead of the machine's at the last start
    } cases[] = {
        {"right", {1, 2, 30}, 0},
        {"once behind", {emptyBattery, 2}, 0},
        {"behind for weeks", {emptyBattery, emptyBattery + 1, emptyBattery + 30}, 1 - emptyBattery},
        {"at the same wrong date each time", {emptyBattery, emptyBattery, emptyBattery, emptyBattery, 1}, 1},
        {"right for days after that", {emptyBattery, emptyBattery, emptyBattery, emptyBattery, 1, 7}, 0},
        {"once ahead", {decadeAhead, 1, 2, 30}, decadeAhead},
    };
    for (auto& [machine, starts, ahead] : cases) {
        service = nullptr;
        // Each case begins without a save. It is removed after the service has ended, so that
        // service can't write it again.
        std::filesystem::remove(folder / "town");
        StartAt(evening);
        service->Skip(Hours(3));
        DateTime now;
        for (double start : starts) {
            // Plays two hours by moving the game's clock, and then saves. These hours don't show
            // in the expected result, unlike the three skipped ones.
            Time::unscaled += 2 * 60 * 60;
            KeepSomething();
            now = StartAt(evening + Days(start));
        }
        EXPECT_EQ(now, evening + Days(starts.back() + ahead) + Hours(3)) << machine << ": only skipped time remains";
    }
}

TEST_F(GameServiceTest, ClientsThatDoNotAuthenticateAreDisconnected) {
    Login player = LogIn("a"), stranger = LogIn("b");
    EnterTownServer(player);
    // 31 seconds are longer than a connection may stay unauthenticated. The stranger has joined
    // the town server but sent nothing there, while the player has authenticated and must stay
    // connected.
    Time::unscaled += 31;
    EXPECT_TRUE(PumpUntil([&] { return !stranger.town->events.empty(); }));
    EXPECT_EQ(stranger.town->events, Texts{"leave ClosedByServer"});
    EXPECT_EQ(player.town->events, Texts());
}

TEST_F(GameServiceTest, ManyUnauthenticatedConnectionsDoNotBlockOthers) {
    LogIn("a");
    auto town = Ask<Orvo::DSTownBookingAck>(*servers.at(0), New<Orvo::DSTownBookingReq>());
    // The 260 connections are pumped for half a second without authenticating, and then b logs in.
    // It must get through within 15 seconds, which is less than the 31 that the test above waits
    // for such connections to be closed.
    constexpr size_t many = 260;
    for (size_t i = 0; i < many; ++i)
        servers.emplace_back(std::make_unique<Server>())
            ->Connect({{town->TownServerIp, uint16_t(town->TownServerPort)}, {}, false});
    PumpUntil([&, end = Time::unscaled + 0.5] { return Time::unscaled > end; });
    double before = Time::unscaled;
    EXPECT_TRUE(EnterTownServer(LogIn("b")));
    EXPECT_LT(Time::unscaled, before + 15);
}

TEST_F(GameServiceTest, ProvidesTheDataThatTheGameStartsWith) {
    auto offered = [&](bool update) {
        service = std::make_unique<GameService>(GameService::Options{.update = update});
        std::string url = service->Url() + "/assets/A3/";
        json list = json::parse(Fetch(WebRequest::Get(url + "MetaV0003.json"))->response);
        return std::pair(url + list["Path"].get<std::string>() + "/", list["AssetBundles"]);
    };
    auto [url, before] = offered(false);
    auto tables = Fetch(WebRequest::Get(url + "blueprint_data.fwrs"));
    EXPECT_EQ(ToHex(Xxh128(tables->response)), before["blueprint_data.fwrs"]["hash"].get<std::string>());
    TemporaryFolder folder;
    folder.Write("tables", tables->response);
    auto text = AssetBundle::Open(folder / "tables")->Load<TextAsset>("Blueprints/Equipment.bytes");
    auto rows =
        As<Orvo::Blueprint::EquipmentTable>(ReadMessage(New<Orvo::Blueprint::EquipmentTable>()->type(), text->text));
    EXPECT_EQ(rows->Records[10003]->Socket, Orvo::Blueprint::Socket::Hair);

    auto [newer, after] = offered(true);
    EXPECT_EQ(after["blueprint_data.fwrs"], before["blueprint_data.fwrs"]);
    EXPECT_NE(after["game_data.fwrs"], before["game_data.fwrs"]);
    EXPECT_EQ(Fetch(WebRequest::Get(newer + "game_data.fwrs"))->status, 200);
    // %2e is an encoded dot, so this path climbs three folders up once it is decoded.
    EXPECT_EQ(Fetch(WebRequest::Get(newer + "%2e%2e/%2e%2e/%2e%2e/stamp"))->status, 404) << "no file outside";
}

TEST_F(GameServiceTest, StoresThePicturesOfPlayers) {
    Login player = LogIn("a");
    std::string url = service->Url() + "/ProfileImage/" + std::to_string(player.id);
    // The session key permits the change, and the postfix becomes part of the picture's address:
    // with h, it is found at the ID followed by h.jpg.
    std::string key = "?sessionKey=" + std::to_string(player.key) + "&postfix=h";
    EXPECT_EQ(Fetch(WebRequest::Put(url + "?sessionKey=99&postfix=h", "picture"))->status, 403);
    EXPECT_FALSE(Fetch(WebRequest::Put(url + key, "picture"))->response.empty());
    auto picture = Fetch(WebRequest::Get(url + "h.jpg"));
    EXPECT_EQ(picture->response, "picture");
    auto again = WebRequest::Get(url + "h.jpg");
    again->headers["If-None-Match"] = picture->Header("ETag");
    EXPECT_EQ(Fetch(again)->status, 304);
    EXPECT_EQ(Fetch(WebRequest::Get(url + ".jpg"))->status, 404) << "only the small picture has this address";
    EXPECT_EQ(Fetch(WebRequest::Delete(url + key))->status, 200);
    EXPECT_EQ(Fetch(WebRequest::Get(url + "h.jpg"))->status, 404);
}

TEST_F(GameServiceTest, EveryRequestGetsAResponseOrAnError) {
    Login player = LogIn("a");
    ComeHome(player);
    int count = 0;
    // Sends an empty request of each kind that has an entry in FindRequest, except those of the
    // entry point and the dispatch server. An ErrorAck must come with exactly one logged error,
    // and another response with none.
    for (const RecordType* type : AllRecords()) {
        if (!FindRequest(type->id) || type->ShortName().starts_with("ES") || type->ShortName().starts_with("DS"))
            continue;
        auto error = As<Orvo::ErrorAck>(Ask(*player.town, type->New()));
        Texts errors = TakeErrors();
        EXPECT_EQ(errors.size(), error ? 1u : 0u) << type->name << ": " << testing::PrintToString(errors);
        EXPECT_TRUE(!error || error->RequestType == type->ShortName()) << type->name;
        // These two can end the session or the registration on which the following requests
        // depend.
        if (type->ShortName() == "TSAccountAuthReq" || type->ShortName() == "AvatarUnregisterReq") ComeHome(player);
        ++count;
    }
    EXPECT_GT(count, 400);
    EXPECT_EQ(
        Ask<Orvo::ErrorAck>(*player.town, New<Orvo::AvatarHeadActiveReq>())->Message, "no rule handles this request");
    TakeErrors();
}

TEST_F(GameServiceTest, TestsCanMakeRequestsFail) {
    Login player = LogIn("a");
    ComeHome(player);
    // Sets a fault for this request and sends it at once. A later fault takes the place of an
    // earlier one for the same request, and *1 limits a fault to one use.
    auto ask = [&](const char* fault) {
        service->Fail("TownLoadFinishedReq", Fault::Parse(fault));
        return Ask(*player.town, New<Orvo::TownLoadFinishedReq>());
    };
    EXPECT_EQ(ResultName(*ask("BadTownId*1")), "BadTownId");
    EXPECT_EQ(ResultName(*Ask(*player.town, New<Orvo::TownLoadFinishedReq>())), "Success") << "only once";
    EXPECT_EQ(As<Orvo::ErrorAck>(ask("5"))->Code, Orvo::ErrorCode::HandlerException);
    // Unreadable bytes arrive as a null message, which Ask passes on.
    EXPECT_EQ(ask("garbage"), nullptr);
    double before = Time::unscaled;
    EXPECT_EQ(ResultName(*ask("late:5")), "Success");
    EXPECT_GT(Time::unscaled, before + 5);
    player.town->events.clear();
    service->Fail("TownLoadFinishedReq", Fault::Parse("cut"));
    player.town->Send({}, WriteMessage(*New<Orvo::TownLoadFinishedReq>()));
    PumpUntil([&] { return !player.town->events.empty(); });
    EXPECT_EQ(player.town->events, Texts{"leave ClosedByServer"});

    auto get = [&](const char* fault) {
        service->Fail("EntryP3.json", Fault::Parse(fault));
        return Fetch(WebRequest::Get(service->EntryMetaUrl()));
    };
    EXPECT_EQ(get("503")->status, 503);
    EXPECT_TRUE(get("cut")->NetworkError());
    EXPECT_FALSE(json::accept(get("garbage")->response));
    before = Time::unscaled;
    EXPECT_FALSE(get("late:5*1")->Failed());
    EXPECT_GT(Time::unscaled, before + 5);
    service->Fail("EntryP3.json", Fault::Parse("never"));
    auto pending = WebRequest::Get(service->EntryMetaUrl());
    pending->Send();
    PumpUntil([&] { return Time::unscaled > before + 60; });
    EXPECT_FALSE(pending->Done()); // the service can still end
}

TEST_F(GameServiceTest, AnImpossibleFaultIsRejectedWithTheReason) {
    // An empty reason means that the fault fits the request. Whether it does depends on both:
    // popup:9 fits version but not entry.
    struct {
        const char *request, *fault, *reason;
    } cases[] = {{"TSAccountAuthReq", "UnderMaintenance*1", ""}, {"FarmMoveReq", "4", ""}, {"loginEx", "5103", ""},
        {"entry", "BadRevision", ""}, {"version", "popup:9", ""}, {"game_data.fwrs", "slow:2.5", ""},
        {"entry", "late:x", "needs a number"}, {"entry", "cut*", "needs a number"}, {"logIn", "cut", "no request"},
        {"TSAccountAuthAck", "cut", "no request"}, {"TSAccountAuthReq", "Closed", "no result Closed"},
        {"loginEx", "Closed", "no result Closed"}, {"entry", "Closed", "no result Closed"},
        {"EntryP3.json", "200", "no result 200"}, {"entry", "popup:9", "can't fail"}};
    for (auto& c : cases) {
        std::string reason;
        try {
            Fault::Parse(c.fault).CheckFitsRequest(c.request);
        } catch (const std::exception& e) {
            reason = e.what();
        }
        EXPECT_EQ(reason.empty(), !*c.reason) << c.request << "=" << c.fault << ": " << reason;
        // An empty text is found at position 0, so this also holds for the accepted faults.
        EXPECT_NE(reason.find(c.reason), std::string::npos) << reason;
    }
}
