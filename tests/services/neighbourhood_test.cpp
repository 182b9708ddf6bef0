// The neighbours, the passage of time, and functions that all subjects share.
#include "core/resources/resource_helper.h"
#include "engine/render/image.h"
#include "engine/web/web_request.h"
#include "full_disk.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/mail.h"
#include "protocol/outfit.h"
#include "protocol/ranking.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "services/rules/calendar.h"
#include "services/rules/guild/guild_scores.h"
#include "services/rules/guild/race.h"
#include "services/rules/orders/goods.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/rankings.h"
#include "services/rules/people/visits.h"
#include "services/turn.h"
#include "step_until.h"
#include "temporary_folder.h"
#include "time_zone.h"
#include "town_map_test.h"
#include "world/grid/grid.h"
#include <set>

// What the listeners below do. They do nothing in other tests.
static Action<> inTheMeantime, onAVisit;
static Action<int64_t> atDeparture;
static Action<const Rules::VisitorNotified&> toWhatIsTold;

namespace Rules {
// The listeners stand outside the tests and can't see their local variables. A test therefore
// assigns a lambda to one of the variables above, and the listener runs whatever is assigned when
// its event comes.
ON(Meanwhile) { Call(inTheMeantime); }
ON(Departure) { Call(atDeparture, event.town); }
ON(VisitorArrived) { Call(onAVisit); }
ON(VisitorNotified) {
    if (toWhatIsTold) toWhatIsTold(event);
}

class Neighbourhood : public RuleTest {
protected:
    // Rosa is one of the Neighbours, who have a town from the start. Greta and the guest are bare
    // numbers, used where a test needs somebody else.
    static constexpr int64_t rosa = Neighbours[0], greta = 90001, guest = player + 10000;

    // The lambdas hold references to local variables of the test that set them, and the variables
    // are static. Without this reset the next test would call into a stack frame that is gone.
    ~Neighbourhood() override { inTheMeantime = onAVisit = nullptr, atDeparture = nullptr, toWhatIsTold = nullptr; }
    // Lets time pass in steps of half a second and pumps the service after each step, so work
    // falls due in order instead of all at once. Pass(1) pumps twice. A duration that isn't a
    // multiple of 0.5 is rounded up to the next step.
    void Pass(double seconds) {
        for (double end = Time::unscaled + seconds; Time::unscaled < end; service->Pump()) Time::unscaled += 0.5;
    }
    // Makes the receiver for a connection. It notes only the type name of each message, in the
    // order of arrival. It keeps a reference to `told`, which must therefore live as long as
    // messages can arrive.
    auto HeardBy(Texts& told) {
        return [&told](Ref<Record> message) { told.push_back(std::string(message->type().ShortName())); };
    }
};

// ---- the simulated players

TEST_F(Neighbourhood, EverySimulatedPlayerIsUnique) {
    std::set<int64_t> numbers;
    std::set<std::string> names;
    std::map<int, int> guilds, grades;
    // The names of the NPCs go in first, and `npcs` is taken from the set, so two NPCs may share a
    // name. After that each simulated player must add exactly one name, or the sum at the end is
    // too small.
    for (auto [id, npc] : Table<Blueprint::Npc>()) names.insert(npc->Name);
    AtHome([&] {
        const size_t npcs = names.size();
        for (auto& person : SimulatedPlayers()) {
            numbers.insert(person.id);
            names.insert(Translated(person.name));
            ++guilds[person.foundedGuild];
            ++grades[FameRefOf(person.fame)];
            // Nobody below level 16 may be the founder of a guild; zero stands for no guild.
            EXPECT_TRUE(person.foundedGuild == 0 || person.level >= 16) << person.name;
            EXPECT_LE(GreetingOf(person.id).size(), size_t(Constant(Blueprint::ConstantType::GreetingLengthMax)));
            EXPECT_LE(Translated(person.name).size(), size_t(Constant(Blueprint::ConstantType::NicknameLengthMax)));
            EXPECT_LE(Translated(person.town).size(), size_t(Constant(Blueprint::ConstantType::TownNameLengthMax)));
            // The picture is looked up by a name built from the HeadId, so a player whose HeadId
            // has no picture is found here and not on the screen.
            auto picture = "Head" + std::to_string(HeadOf(person)->HeadId());
            EXPECT_TRUE(ResourceHelper::GetHeadTexture(picture)) << picture << " of " << person.name;
        }
        EXPECT_EQ(names.size(), npcs + SimulatedPlayers().size())
            << "two have the same name, or one has the name of an NPC";
    });
    EXPECT_EQ(numbers.size(), 33u);
    // Nine players without a guild and six guilds of four make the 33 counted above. If you add a
    // player, both numbers have to change.
    EXPECT_EQ(guilds, (std::map<int, int>{{0, 9}, {1, 4}, {2, 4}, {3, 4}, {4, 4}, {5, 4}, {6, 4}}));
    // 33 players can't be split evenly among five grades: three grades get 7 and two get 6, since
    // 3 * 7 + 2 * 6 = 33.
    for (auto [grade, count] : grades) EXPECT_TRUE(count == 6 || count == 7) << count << " of grade " << grade;
    EXPECT_EQ(grades.size(), 5u);
}

TEST_F(Neighbourhood, TownsfolkLookTheSameBeforeAndAfterTheirTownIsSettled) {
    // Compares the whole preview as text, so a difference in any field that Text shows counts as a
    // different look.
    auto looks = [&](int64_t id) { return Text(*Ask<AvatarPreviewAck>(Make<AvatarPreviewReq>(id))->Preview); };
    auto isSettled = [&](int64_t id) {
        bool is = false;
        // FindStored gives null for a town that isn't stored yet, and this relies on that to tell
        // who has settled.
        AtHome([&] { is = bool(FindStored<TownBag>(id)); });
        return is;
    };
    for (auto& person : SimulatedPlayers()) {
        // The preview has to be taken before CreatePlayer. For somebody without a town it must
        // already show what the stored records will show later, or people would change their looks
        // when first visited.
        std::string before = looks(person.id);
        EXPECT_EQ(isSettled(person.id), std::ranges::count(Neighbours, person.id) == 1) << person.name;
        service->ActAs(person.id, person.id, CreatePlayer);
        auto town = Enter(person.id)->TownBag;
        EXPECT_EQ(town->Resident->LevelPoint, person.level);
        EXPECT_EQ(looks(person.id), before);
    }
    // The number 77 belongs to nobody, and the preview is refused instead of being made up.
    EXPECT_EQ(ResultOf(Make<AvatarPreviewReq>(77)), "BadAvatarId");
}

// ---- time

TEST_F(Neighbourhood, TimePassesForConnectedPlayersWhoAreNotified) {
    Texts toMe, toGuest;
    int times = 0;
    inTheMeantime = [&] {
        ++times;
        // Checks the town only when it is the player's own turn; for anybody else it compares the
        // player with itself and passes. A turn for somebody else still shows, because `times` is
        // counted before this.
        EXPECT_EQ(MyId() == player ? TownId() : player, player);
        if (MyId() == player) TellTown(Make<TownChangeName>(std::to_string(times)));
    };
    Pass(30);
    EXPECT_EQ(times, 0) << "nobody is connected";
    service->PutIntoTown(player, player, HeardBy(toMe));
    service->PutIntoTown(rosa, player, HeardBy(toGuest));
    Pass(30);
    // Meanwhile comes every ten seconds, so half a minute makes three. Rosa is in the town as
    // well, and turns for her would have made it six.
    EXPECT_EQ(times, 3) << "not for simulated players";
    EXPECT_EQ(toMe, Texts(3, "TownChangeNoti"));
    // The announcement goes to everybody in the town, including the player who caused it.
    EXPECT_EQ(toGuest, toMe);
    service->Skip(Days(60));
    // Missed turns aren't made up for. Sixty days contain more than half a million spans of ten
    // seconds, but one call follows.
    Pass(1);
    EXPECT_EQ(times, 4) << "once, however long it was";

    // A refusal thrown by a listener must not escape from Pump. It ends up among the errors, once
    // for the single call that falls into these ten seconds.
    inTheMeantime = [] { throw Refusal{{"BadTownPermit"}}; };
    Pass(10);
    Texts errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("BadTownPermit"), std::string::npos);
    // Town 0 means nowhere. The listener that throws is still set, but as in the first half minute
    // nobody is connected for whom it would be called.
    service->PutIntoTown(player, 0);
    Pass(20);
}

// Counts the records of each kind that the player and the town have.
static std::map<std::string, int> CountAll() {
    std::map<std::string, int> counts;
    for (const Record* bag : {static_cast<const Record*>(&Me()), static_cast<const Record*>(&Town())})
        for (const Field& field : bag->type().Fields()) {
            FieldValue value = GetField(*bag, field);
            // Both bags share one map. A list of the same name in the town's bag would replace the
            // count from the player's.
            if (auto list = std::get_if<AnyList>(&value)) counts[field.name] = int(list->size());
        }
    return counts;
}

TEST_F(Neighbourhood, StayingAndReturningPlayersFindTheSameThingsAndNeverTooMany) {
    constexpr int aFewMore = 3, aHeap = 50;
    // Plays one life from the same beginning and returns the counts at its end. Each run gets a
    // new service with a fixed clock, so the runs can't influence each other and differ only in
    // the steps and in whether the player stays connected.
    auto after = [this](int steps, TimeSpan each, bool stays) {
        service = std::make_unique<GameService>(GameService::Options{.now = DateTime() + Days(739'000) + Hours(9)});
        AtHome(CreateGrownPlayer);
        Enter();
        if (stays) service->PutIntoTown(player, player);
        for (int i = 0; i < steps; ++i) {
            service->Skip(each);
            service->Pump();
        }
        // Somebody who was away gets what has come due in the meantime by entering, while somebody
        // who stayed got it during the pumps. Both enter here, so that the counts are comparable.
        Enter();
        std::map<std::string, int> counts;
        AtHome([&] { counts = CountAll(); });
        return counts;
    };
    auto before = after(0, {}, /*stays=*/false);
    // Twelve steps of five minutes are one hour, spent once away and once at home.
    auto away = after(12, Minutes(5), /*stays=*/false), there = after(12, Minutes(5), /*stays=*/true);
    auto longAfter = after(60, Days(1), /*stays=*/true);
    for (auto [kind, count] : before) {
        EXPECT_NEAR(away[kind], there[kind], aFewMore) << kind << " after an hour";
        // Sixty days with at most fifty more records: a list that gained one a day and lost none
        // would end at count + 60 and fail.
        EXPECT_LE(longAfter[kind], count + aHeap) << kind << " after two months";
    }
}

// In addition to the bags, the service stores scores, races and the contents of letters.
TEST_F(Neighbourhood, RecordsOfADayAreDeletedAfterAWhile) {
    constexpr int aFewMore = 3;
    service = std::make_unique<GameService>(GameService::Options{.now = AnyDay()});
    AtHome(CreateGrownPlayer);
    service->ActAs(rosa, rosa, CreatePlayer);
    // Lives through the given number of days, using each feature that stores something by day, and
    // returns the number of records on the last one. The clock goes on from call to call, so the
    // second call continues where the first ended.
    auto recordsAfter = [this](int days) {
        size_t records = 0;
        for (; days > 0; --days) {
            service->Skip(Days(1));
            Enter();
            auto openRace = Make<GuildRaceOpenReq>(); // succeeds only every other day
            AtHome([&] {
                openRace->TurnId = CurrentRaceTurn().no;
                openRace->GuildId = JoinedOrAppliedGuildOf(player)->GuildId;
                AddScore(player, Blueprint::RankingCategory::LemurScore, 1);
                AddGuildScore(openRace->GuildId, Blueprint::GuildRankingCategory::RacePoint, 1);
                // The value is overwritten daily and only the last one is returned. It is taken
                // before this day's race, letter and gift are sent, which is the same moment in
                // both calls and keeps them comparable.
                records = ::Turn::Current().store.Records().size();
            });
            Ask(openRace);
            Enter(rosa);
            service->HandleRequestFrom(
                player, rosa, *Make<LetterAddReq>(std::string("Hello!"), MainTownRef, Make<GrPos>(3, 3)));
            service->HandleRequestFrom(player, rosa, *Make<FriendGiftAddReq>(MainTownRef, Make<GrPos>(4, 3)));
        }
        return records;
    };
    const size_t soon = recordsAfter(15);
    // After 15 days the number must have levelled off. One record a day that nobody deletes would
    // add 45 by day 60, far more than the three allowed.
    EXPECT_LE(recordsAfter(45), soon + aFewMore);
}

TEST_F(Neighbourhood, DelayedWorkIsDroppedWhenThePlayerHasLeft) {
    Texts done;
    // Promises to note a name in three seconds. The note also tells whether the work then runs in
    // the player's own town, which shows where delayed work finds itself after a move.
    auto promise = [&](const char* name, If condition) {
        service->ActAs(player, player, [&] {
            RunLater(
                3, [&done, name] { done.push_back(name + std::string(TownId() == player ? " at home" : "")); },
                condition);
        });
    };
    service->PutIntoTown(player, player);
    promise("stays", If::StillHere);
    Pass(2);
    EXPECT_EQ(done, Texts());
    // Two and two seconds are past the three, so the first promise is kept.
    Pass(2);
    promise("lost", If::StillHere);
    promise("follows", If::Connected);
    // Moving to Rosa ends the work that needs the player to be still here, but not the work that
    // needs a connection. The latter runs in the new town, so "follows" is noted without " at
    // home".
    service->PutIntoTown(player, rosa);
    Pass(4);
    EXPECT_EQ(done, (Texts{"stays at home", "follows"}));
    promise("lost", If::Connected);
    // Leaving altogether ends the second kind of work too.
    service->PutIntoTown(player, 0);
    Pass(4);
    EXPECT_EQ(done.size(), 2u);
}

TEST_F(Neighbourhood, APlayerWhoLeavesIsNoLongerFoundInTheTown) {
    std::vector<int64_t> left;
    // At a departure the turn is still in the town that was left, but the player is already gone
    // from it and hasn't reached the next one. Listeners can therefore clean up the town without
    // counting the one who leaves.
    atDeparture = [&](int64_t town) {
        left.push_back(town);
        EXPECT_EQ(TownId(), town);
        EXPECT_EQ(CurrentTownOf(player), 0);
        // The guest stays in the player's town and is listed even when the player departs from
        // Rosa's, so this list isn't limited to one town.
        EXPECT_EQ(ConnectedPlayers(), std::vector{guest});
    };
    service->PutIntoTown(guest, player);
    service->PutIntoTown(player, player);
    service->PutIntoTown(player, player);
    EXPECT_TRUE(left.empty()) << "the player has only arrived in the same town again";
    service->PutIntoTown(player, rosa);
    AtHome([] { EXPECT_EQ(CurrentTownOf(player), rosa); });
    service->PutIntoTown(player, 0);
    EXPECT_EQ(left, (std::vector{player, rosa}));
}

// Blocks somebody for the player whose turn it is. StoredOrNew creates the list on first use.
static void Block(int64_t person) {
    Add(StoredOrNew<BlockAvatarListAck>(MyId()).BlockAvatarList, Make<BlockAvatar>(person));
}

TEST_F(Neighbourhood, NeighboursVisitAPlayerWhoIsAloneAtHomeAndNotBusy) {
    // Starts a new town for each case, lets the player arrive and watches for six minutes.
    // `arrange` runs last in the preparation so that it can override the level, and before the
    // arrival so that the case holds from the first second.
    auto isVisited = [this](Action<> arrange) {
        service = std::make_unique<GameService>(GameService::Options{.company = true, .now = AnyDay()});
        AtHome([&] {
            CreatePlayer();
            Me().AvatarLevel->Level = 5;
            Call(arrange);
        });
        service->PutIntoTown(player, player);
        bool came = false;
        for (int minutes = 0; minutes < 6; ++minutes) {
            // `came` is tested before the minute is played, so with minutes == 3 it tells about
            // the first three minutes. A visitor in the fourth minute is noticed with minutes == 4
            // and is welcome.
            EXPECT_FALSE(came && minutes < 4) << "the player has only just arrived";
            for (int i = 0; i < 12 && !came; ++i) Pass(5), came = service->HasVisitor();
        }
        return came;
    };
    // The one case with a visit. It shows that a closed tutorial is no obstacle and that the cases
    // below fail for their own reason and not for lack of time.
    EXPECT_TRUE(isVisited([] { Me().Tutorial = Make<Tutorial>(1, TutorialState::Closed); }));
    EXPECT_FALSE(isVisited([] { Me().AvatarLevel->Level = 4; }));
    // The contest ends after nine minutes, later than the six that are watched.
    EXPECT_FALSE(isVisited([] { Town().PondFishingContest = Make<PondFishingContest>(Now() + Minutes(9)); }));
    EXPECT_FALSE(isVisited([] { Me().Tutorial = Make<Tutorial>(1, TutorialState::Add); }));
    EXPECT_FALSE(isVisited([this] { service->PutIntoTown(rosa, player); })) << "somebody is already there";
    EXPECT_FALSE(isVisited([] {
        for (auto& person : SimulatedPlayers()) Block(person.id);
    })) << "everybody is blocked";
}

TEST_F(Neighbourhood, AVisitorWithoutATownComesOnceTheDiskHasRoomForIt) {
    TemporaryFolder folder;
    service =
        std::make_unique<GameService>(GameService::Options{.company = true, .now = AnyDay(), .save = folder / "town"});
    AtHome([] {
        CreatePlayer();
        Me().AvatarLevel->Level = 5;
        for (int64_t neighbour : Neighbours) Block(neighbour); // so that the visitor is somebody without a town
    });
    service->PutIntoTown(player, player);
    {
        FullDisk full(/*size=*/0);
        // Five minutes are enough for a visit to fall due. The errors show that it was tried and
        // failed, rather than not being tried.
        Pass(5 * 60);
        EXPECT_FALSE(service->HasVisitor());
        EXPECT_FALSE(TakeErrors().empty());
    }
    // The failed visit must not block later ones: with room on the disk, another try has to
    // succeed within 70 seconds.
    Pass(70);
    EXPECT_TRUE(service->HasVisitor());
}

TEST_F(Neighbourhood, AVisitorFollowsTheRulesAndReactsToNotifications) {
    bool isThere = false;
    onAVisit = [&] { isThere = MyId() == rosa && TownId() == player; };
    // A visitor reacts by a request with a delay in seconds. It is handled like that of a real
    // player, so the new greeting ends up in Rosa's stored record. Changes of other types give
    // null in As and are ignored.
    toWhatIsTold = [](const VisitorNotified& event) {
        if (As<TownChangeName>(event.change))
            event.reply(3, Make<AvatarGreetingChangeReq>(std::string("What a name!")));
    };
    auto greeting = [&] {
        std::string text;
        AtHome([&] { text = FindStored<AvatarBag>(rosa)->Greeting; });
        return text;
    };
    auto step = [this] {
        RunFrames(1, 0.01f);
        service->Pump();
        LetMessagesArrive();
    };
    service->PutIntoTown(player, player);
    // Invites Rosa directly, because waiting for a visit would take minutes and could bring
    // somebody else.
    service->Invite(rosa, player);
    ASSERT_TRUE(StepUntil([&] { return isThere; }, step));
    AtHome([] { TellTown(Make<TownChangeName>(std::string("Mudville"))); });
    const double before = Time::unscaled;
    ASSERT_TRUE(StepUntil([&] { return greeting() == "What a name!"; }, step));
    // The reply may not come before its three seconds are over.
    EXPECT_GT(Time::unscaled, before + 3);
    service->PutIntoTown(player, 0);
    service->Pump();
    EXPECT_FALSE(service->HasVisitor()) << "visitors leave with their host";
}

TEST_F(Neighbourhood, DaysBeginAtMidnightInTheMachinesTimeZone) {
    constexpr DateTime noonUtc{639159120000000000}; // 2026-06-01 12:00
    for (auto [hours, later] : {std::pair(-8, 1), {0, 0}, {9, 0}, {13, -1}}) {
        TimeZone zone(hours);
        int64_t today = DayNo(noonUtc);
        DateTime midnight = StartOfDay(today);
        EXPECT_TRUE(midnight <= noonUtc && noonUtc < midnight + Days(1)) << hours;
        EXPECT_EQ(DayNo(midnight), today);
        EXPECT_EQ(DayNo(midnight - Seconds(1)), today - 1);
        // Positive hours lie east of UTC. With 9, noon UTC is 21:00, and the day began at 15:00
        // UTC on May 31; adding nine hours gives a multiple of a whole day again.
        EXPECT_EQ((midnight + Hours(hours)).ticks % Days(1).ticks, 0);
    }
}

TEST_F(Neighbourhood, EachDayBeginsWithItsFirstHourEvenIfSummerTimeSkipsMidnight) {
    const DateTime beforeSummerTime = NoonOf(std::chrono::year(2026) / 9 / 5);
    // Summer time begins on the first Saturday of September at 24:00, so Sunday, September 6, 2026
    // starts at 01:00. It ends in April at the same hour, which makes 23:00 come twice. The 400
    // days below contain both changes.
    TimeZone santiago("CLT4CLST,M9.1.6/24,M4.1.6/24");
    for (int day = 0; day < 400; ++day) {
        int64_t today = DayNo(beforeSummerTime + Days(day));
        // Together the two checks say that StartOfDay is the very first moment of its day: it
        // belongs to the day, and a second earlier doesn't.
        EXPECT_EQ(DayNo(StartOfDay(today)), today) << day;
        EXPECT_EQ(DayNo(StartOfDay(today) - Seconds(1)), today - 1) << day;
    }
}

TEST_F(Neighbourhood, TheirClothesShopsDisplayEverythingInTurn) {
    std::set<int> seen;
    // The goods change from day to day, and a week of them is collected. Whatever is on display
    // and not for men must have been offered by then.
    for (int day = 0; day < 7; ++day, service->Skip(Days(1))) {
        auto bags = Enter(rosa);
        for (auto& shop : bags->TownBag->ShopList)
            for (auto& item : shop->ItemList) seen.insert(item->ItemRef);
    }
    for (auto [id, row] : Table<Blueprint::Equipment>()) {
        bool isForRosa = row->Display && row->Gender != Blueprint::Gender::Male;
        EXPECT_TRUE(!isForRosa || seen.contains(id)) << row->Name;
    }
}

TEST_F(Neighbourhood, EventsThatLastSomeDaysRepeatForever) {
    constexpr int cycle = 10;
    AtHome([&] {
        // Its own turn lasts from `from` to `to` days after now.
        struct {
            double from, to;
            int turn;
        } cases[] = {
            {-1, 1, 0}, {-1, 0, 1}, {0, 1, 0}, {3, 5, 0}, {9, 10, 0}, {9, 11, -1}, {25, 27, -2}, {-95, -94, 10}};
        for (auto& c : cases) {
            SpecialtyBonusEvent row;
            row.StartAt = Now() + Days(c.from), row.EndAt = Now() + Days(c.to);
            Round round = CurrentOrNextRound(row, cycle);
            EXPECT_EQ(round.no, c.turn) << c.from;
            EXPECT_EQ(round.startAt, row.StartAt + Days(cycle) * round.no);
            // Says that it is the earliest turn that isn't over: this one ends later than now, and
            // the one before it, a cycle earlier, doesn't.
            EXPECT_TRUE(round.endAt > Now() && round.endAt - Days(cycle) <= Now()) << c.from;
        }
    });
}

// ---- friends, scores, goods, places, pictures

TEST_F(Neighbourhood, FriendshipIsOneSided) {
    AtHome([] {
        // The first argument of IsFriend owns the list. The player adds Greta, who doesn't add the
        // player; Rosa has the player as a friend without any preparation.
        Add(StoredOrNew<FriendPaper>(player).ItemList, Make<FriendPaperItem>(greta));
        EXPECT_TRUE(IsFriend(player, greta) && IsFriend(rosa, player));
        EXPECT_FALSE(IsFriend(greta, player) || IsFriend(player, rosa));
    });
}

TEST_F(Neighbourhood, ScoresCountForTodayAndForAllTime) {
    using enum Blueprint::RankingCategory;
    auto scores = [&](Blueprint::RankingCategory category) {
        std::vector<int64_t> found;
        AtHome([&] {
            for (int64_t day : {AllTime, DayNo(), DayNo() - 1}) found.push_back(ScoreOf(player, category, day));
        });
        return found;
    };
    AtHome([] {
        AddScore(player, RaftPoint, 5);
        AddScore(player, RaftPoint, 2);
        AddScore(greta, RaftPoint, 9);
        // Points for Greta aren't kept, although the call is allowed.
        EXPECT_EQ(ScoreOf(greta, RaftPoint), 0);
    });
    EXPECT_EQ(scores(RaftPoint), (std::vector<int64_t>{7, 7, 0}));
    service->Skip(Days(1));
    AtHome([] { AddScore(player, RaftPoint, 1); });
    // The new day starts at zero, yesterday keeps its 7, and the total goes on to 8.
    EXPECT_EQ(scores(RaftPoint), (std::vector<int64_t>{8, 1, 7}));
    service->Skip(Days(60));
    AtHome([] {
        AddScore(player, RaftPoint, 1);
        EXPECT_EQ(StoredNumbers<Ranking>().size(), 2u) << "old rankings are deleted";
    });

    TimeSpan untilMidnight;
    AtHome([&] { untilMidnight = StartOfDay(DayNo() + 1) - Now(); });
    service->Skip(untilMidnight); // so that everything below happens on one day
    // Announces an arrival without connecting anybody, so nothing but the counting of visitors is
    // tried.
    auto visit = [&](int64_t who) { service->ActAs(who, player, [] { Announce(Arrival{}); }); };
    for (int64_t who : {rosa, rosa, Neighbours[1], player}) visit(who);
    int64_t followers = 0;
    AtHome([&] { followers = int64_t(FollowersOf(player).size()); });
    // Rosa's second arrival within the hour and the player's own don't count, which leaves Rosa
    // and the other neighbour: 2.
    EXPECT_EQ(scores(TownVisitor)[0], 2 + followers) << "each once an hour, and each follower once a day";
    service->Skip(Hours(1));
    visit(rosa);
    visit(player);
    // An hour later Rosa counts again, the player still doesn't, and the followers have had their
    // turn for the day.
    EXPECT_EQ(scores(TownVisitor)[0], 3 + followers);
}

TEST_F(Neighbourhood, OthersOrderOnlyGoodsThatThePlayerCanHave) {
    constexpr int64_t mei = Neighbours[2];
    constexpr int bread = 20120, cookies = 20302;
    std::mt19937 dice(1);
    // Picks 300 orders in the turn of their owner. The dice start from a fixed seed and are shared
    // by all calls, so a failure can be repeated, but moving a call changes the picks of those
    // after it.
    auto orders = [&](int64_t owner, WantedGoods wanted) {
        std::vector<List<Ref<MaterialItem>>> given;
        service->ActAs(owner, owner, [&] {
            for (int i = 0; i < 300; ++i) given.push_back(PickOrderGoods(owner, wanted, dice));
        });
        return given;
    };
    std::set<int> fromPlayer, fromMei;
    for (auto& order : orders(player, {&Blueprint::Stuff::NpcOrder, 3, 10, 24}))
        for (auto& item : order) fromPlayer.insert(item->ItemRef);
    EXPECT_EQ(fromPlayer, (std::set{20101})) << "there is neither cow nor bakery, and the level is too low for corn";

    // At most four kinds worth 250 to 600 together. No kind may appear twice, or an order would
    // show the same goods in two places.
    for (auto& order : orders(mei, {&Blueprint::Stuff::NpcOrder, 4, 250, 600})) {
        int value = 0;
        std::set<int> kinds;
        for (auto& item : order) {
            value += item->Count * Row<Blueprint::Stuff>(item->ItemRef)->OrderValue;
            kinds.insert(item->ItemRef);
            EXPECT_LE(item->Count, 14);
        }
        fromMei.insert(kinds.begin(), kinds.end());
        EXPECT_TRUE(value >= 250 && value <= 600) << value;
        EXPECT_TRUE(kinds.size() == order.size() && order.size() <= 4u);
    }
    EXPECT_GT(fromMei.size(), 25u);

    service->ActAs(mei, mei, [] {
        Me().Barn->BarnItemList.clear();
        Me().Silo->SiloItemList.clear();
        Gain(bread, 1);
        Gain(cookies, 1);
    });
    // With inStorePml at 1000 each pick comes from what the owner has stored, so the barn and silo
    // were emptied first and hold just these two.
    for (auto& order : orders(mei, {&Blueprint::Stuff::NpcOrder, 1, 100, 200, /*inStorePml=*/1000}))
        EXPECT_TRUE(order[0]->ItemRef == bread || order[0]->ItemRef == cookies);
    service->ActAs(mei, mei, [&] {
        for (int i = 0; i < 100; ++i)
            EXPECT_GE(RandomGoodsFor(mei, &Blueprint::Stuff::NpcOrder, dice)->OrderValue, MyLevel()) << "too cheap";
    });
}

TEST_F(Neighbourhood, ObjectsInTheStreetHaveTheirOwnPlaces) {
    AtHome([] {
        std::set<std::string> places;
        // Takes places until none is left. Letters and packages alternate, so each kind has to
        // respect the places of the other as well as its own.
        for (auto place = FindFreePlaceOnStreet(); place; place = FindFreePlaceOnStreet()) {
            places.insert(Text(*place));
            if (places.size() % 2)
                Add(Town().LetterList, Make<Letter>(/*LetterNo=*/0, MainTownRef, place));
            else
                Add(Town().PackageList, Make<Package>(/*PackageNo=*/0, MainTownRef, place));
            ASSERT_LE(Town().LetterList.size(), PlacesOnStreet().size());
        }
        EXPECT_EQ(places.size(), PlacesOnStreet().size());

        Town().PackageList.clear();
        for (auto place = FindFreePlaceOnStreet(); place; place = FindFreePlaceOnStreet())
            Add(Town().FriendGiftList, Make<FriendGift>(/*FriendGiftNo=*/0, MainTownRef, place));
        // The street is full at this point, so the place of the collected gift is the only one
        // that can be found.
        Town().FriendGiftList[1]->State = FriendGiftState::Collected;
        EXPECT_EQ(Text(*FindFreePlaceOnStreet()), Text(*Town().FriendGiftList[1]->Pos)) << "it isn't visible any more";
    });
}

TEST_F(Neighbourhood, ARecordCanReferToAPictureByItsAddress) {
    std::string address;
    AtHome([&] { address = PictureUrl("Grass"); });
    auto request = WebRequest::Get(address);
    request->Send();
    // The request needs frames and the service needs to be pumped, so both go on while waiting.
    ASSERT_TRUE(StepUntil([&] { return request->Done(); },
        [&] {
            RunFrames(1, 0.01f);
            service->Pump();
        }));
    EXPECT_TRUE(gfx::DecodeImage(request->response));
}

// Needs the real map, which RuleTest doesn't offer, so it stands on another fixture.
class StreetOnTheMap : public TownMapTest {};

TEST_F(StreetOnTheMap, ThePlacesForLettersAreReachable) {
    for (auto [x, y] : PlacesOnStreet()) {
        EXPECT_TRUE(grids.IsWalkable(/*outdoor=*/true, x, y)) << x << ", " << y;
        auto nearest = grids.SearchLetterDroppableGrid(/*outdoor=*/true, x, y);
        // The search gives the nearest suitable grid. If that is another one, the place itself
        // isn't suitable, and a letter would be drawn elsewhere than it is stored.
        EXPECT_TRUE(nearest && nearest->GridX() == x && nearest->GridY() == y) << x << ", " << y;
    }
}
}
