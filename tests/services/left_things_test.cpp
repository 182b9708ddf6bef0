// What guests leave for the owner of a town, tested with the rules alone, and with the whole game as their client.
#include "app/startup/game_flow.h"
#include "full_game_test.h"
#include "jobs/session/login_contexts.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/constant.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "requests/social/left_things_requests.h"
#include "requests/social/letter_requests.h"
#include "services/rule_test.h"
#include "services/rules/calendar.h"
#include "services/rules/people/left_things.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "world/pickups/letter_manager.h"
#include <regex>
#include <set>

namespace Rules {
// The ids that both fixtures below use. redBud and redRose are two different tickets: a guest
// gives buds, and the owner receives them as opened roses.
struct Gifts {
    static constexpr int wheat = 20101, stamp = 6000, pinkRose = 7000, redBud = 7001, redRose = 7002;
    static constexpr int64_t rosa = Neighbours[0];
};

// Two accounts take part: the player, who owns the town, and a guest who has a town of his own.
// Each request names its sender and the town in which it happens, so the same request can succeed
// in one town and be refused in another. The state of either side is looked at by acting as that
// person.
class LeftThingsTest : public RuleTest, protected Gifts {
protected:
    static constexpr int64_t guest = player + 10000;

    LeftThingsTest() {
        // The second argument is the town, so this happens in the guest's own home. CreatePlayer()
        // has to come first, because the gains are booked on the acting player.
        service->ActAs(guest, guest, [] {
            CreatePlayer();
            // The amounts matter to the tests: of nine stamps one parcel leaves 8, and 21 buds are
            // one more than the guest has.
            for (auto [ticket, count] : {std::pair(stamp, 9), {pinkRose, 200}, {redBud, 20}})
                Gain(Stock::Ticket, ticket, count);
            GainEvenIfFull(wheat, 20);
        });
    }
    // Ack is the type expected of the answer. With Record it also takes the answer to a refused
    // request, whose result can then be read by name.
    template<class Ack> Ref<Ack> AskAs(int64_t who, int64_t town, Ref<Record> request) {
        return As<Ack>(service->HandleRequestFrom(who, town, *request));
    }
    // Gives the name of the result rather than the answer, so that success and refusal are
    // compared in the same way. Without a second argument the guest acts in the player's town.
    std::string Leave(Ref<Record> request, int64_t town = player) {
        return ResultName(*service->HandleRequestFrom(guest, town, *request));
    }
    // OwnedCount() counts for whoever is acting, so the count is taken inside ActAs() and carried
    // out through the captured variable.
    int HeldBy(int64_t who, Stock stock, int ref) {
        int held = 0;
        service->ActAs(who, who, [&] { held = OwnedCount(stock, ref); });
        return held;
    }
    // Counts the social mails in who's mailbox that came from one sender. Each comparison adds 0
    // or 1. Mail about a new follower is left out, since it isn't an answer to a gift; its row is
    // looked up only if the sender matches.
    int ThanksFor(int64_t who, int64_t from) {
        int count = 0;
        service->ActAs(who, who, [&] {
            for (auto& mail : Me().AvatarSocialMail->SocialMailList)
                count += mail->SenderId == from && RowWith(&Blueprint::SocialMail::ID, mail->SocialMailRef)->Type !=
                                                       Blueprint::SocialMailType::NewFollower;
        });
        return count;
    }
    // This and the next three helpers return Ref<Record> instead of the exact type, so that
    // different requests fit into one braced list. Each kind has its own position, so one of each
    // can lie in the town side by side.
    static Ref<Record> LetterOf(const std::string& text) { return Make<LetterAddReq>(text, 1, Make<GrPos>(3, 4)); }
    static Ref<Record> ParcelOf(int count) {
        return Make<PackageAddReq>("For you", 1, Make<GrPos>(3, 5), int(wheat), count);
    }
    static Ref<Record> RosesOf(int ticket, int count) { return Make<PosyAddReq>(ticket, count, 1, Make<GrPos>(3, 6)); }
    static Ref<Record> Gift() { return Make<FriendGiftAddReq>(1, Make<GrPos>(3, 7)); }
};

TEST_F(LeftThingsTest, ALetterCostsPaperIsReadByTheOwnerAndDisappearsAfterADay) {
    EXPECT_EQ(Leave(LetterOf("")), "BadText");
    // 121 characters are already too many.
    EXPECT_EQ(Leave(LetterOf(std::string(121, 'a'))), "OverflowText");
    EXPECT_EQ(Leave(LetterOf("Hello"), guest), "BadTownPermit") << "not possible at home";
    // The points must be back at 0 before the next attempt, or they would hide the result of the
    // block that is tested after them.
    service->ActAs(guest, guest, [] { Me().PenaltyPoint = 100; });
    EXPECT_EQ(Leave(LetterOf("Hello")), "BadPenaltyPoint");
    service->ActAs(guest, guest, [] { Me().PenaltyPoint = 0; });
    EXPECT_EQ(ResultOf(Make<BlockAvatarAddReq>(guest)), "Success"); // while the guest is in the town
    // A blocked guest gets the same result as one who tries it at home.
    EXPECT_EQ(Leave(LetterOf("Hello")), "BadTownPermit");
    EXPECT_EQ(ResultOf(Make<BlockAvatarRemoveReq>(guest)), "Success");
    auto sent = AskAs<LetterAddAck>(guest, player, LetterOf("Hello"));
    ASSERT_EQ(sent->LetterChangeList.size(), 1u);
    // One sheet of ten is used. The five refusals above, for the text, the town, the penalty and
    // the block, have taken none.
    EXPECT_EQ(sent->LetterPaperInfo->LetterPaperCount, 9) << "rejected letters cost no paper";
    int no = sent->LetterChangeList[0]->LetterChangeAdd->NewLetter->LetterNo;

    // Not even its sender can read a letter that lies in another player's town.
    EXPECT_EQ(ResultName(*AskAs<Record>(guest, player, Make<LetterReadReq>(no))), "BadTownPermit");
    auto read = Ask<LetterReadAck>(Make<LetterReadReq>(no));
    ASSERT_TRUE(read->LetterDetail);
    EXPECT_EQ(
        std::pair(read->LetterDetail->Text, read->LetterDetail->SenderId), std::pair(std::string("Hello"), guest));
    // The first reading has marked the letter as read, so the second has no change to report,
    // though it still succeeds.
    EXPECT_TRUE(Ask<LetterReadAck>(Make<LetterReadReq>(no))->LetterChangeList.empty()) << "nothing new";
    // Reading is what thanks the sender. The letter has been read twice by now, but there is one
    // mail.
    EXPECT_EQ(ThanksFor(guest, player), 1);
    EXPECT_EQ(Leave(LetterOf("Your town is ugly")), "Success");
    EXPECT_EQ(Leave(RosesOf(pinkRose, 1)), "Success");
    // Both things were left before the block. The owner can still read and collect them; only the
    // thanks are omitted.
    EXPECT_EQ(ResultOf(Make<BlockAvatarAddReq>(guest)), "Success");
    // The numbers are foretold from the first letter: the second letter is no + 1 and the roses
    // are no + 2, because letters and roses are numbered by one counter.
    EXPECT_EQ(ResultOf(Make<LetterReadReq>(no + 1)), "Success");
    EXPECT_EQ(ResultOf(Make<PosyItemCollectReq>(no + 2)), "Success");
    EXPECT_EQ(ThanksFor(guest, player), 1) << "blocked players aren't thanked";
    // Without this the guest couldn't leave the letter "Again" below.
    EXPECT_EQ(ResultOf(Make<BlockAvatarRemoveReq>(guest)), "Success");
    // A little more than a day, so that the letter is surely past its end. It then can't be read
    // by its number and is missing from the town at the next arrival.
    service->Skip(Days(1.1));
    EXPECT_EQ(ResultOf(Make<LetterReadReq>(no)), "BadLetterNo");
    EXPECT_EQ(Enter()->TownBag->LetterList.size(), 0u);
    EXPECT_NE(AskAs<LetterAddAck>(guest, player, LetterOf("Again"))
                  ->LetterChangeList[0]
                  ->LetterChangeAdd->NewLetter->LetterNo,
        no)
        << "clients may still know the old letter";

    // The letter "Again" is still unread when its sender's account goes. Reading it has to work
    // without a mailbox for the thanks.
    EXPECT_EQ(Leave(Make<AvatarUnregisterReq>(guest), guest), "Success");
    EXPECT_EQ(ResultOf(Make<LetterReadReq>(Enter()->TownBag->LetterList[0]->LetterNo)), "Success")
        << "there is nobody to thank";
}

// The owner's share of each sale is held back until the shop gets new goods, and then comes as
// hearts in a mail. A share that the owner collects at the stand must not come by mail as well.
TEST_F(LeftThingsTest, AGuestsPaymentsInTheShopArriveByMailWithTheNewGoods) {
    constexpr int clothesShop = 1;
    service->ActAs(guest, guest, [] {
        Me().AvatarLevel->Level = 30;
        Earn(Heart, 1000);
    });
    BeOfLevel(30);
    ASSERT_EQ(ResultOf(Make<ShopUpgradeReq>(clothesShop)), "Success");
    // Looks the item up anew at each call, because the goods change during the test. The argument
    // is an index into ItemList; requests need the item's SlotNo instead.
    auto stand = [&](size_t no) { return Find(Enter()->TownBag->ShopList, &Shop::ShopNo, clothesShop)->ItemList[no]; };
    auto buy = [&](size_t no) { // returns the owner's share
        auto item = stand(no);
        EXPECT_EQ(Leave(Make<ShopItemBuyReq>(clothesShop, item->SlotNo, item->ItemRef)), "Success");
        // Each share is a fifth, rounded down by the integer division: a price of 52 would give
        // 10. The shares are rounded one by one and added afterwards.
        return Row<Blueprint::Equipment>(item->ItemRef)->DisplayShopHeart / 5;
    };
    // Arrives in the town and lists the hearts of the mails that contain some, so other mail
    // doesn't disturb the comparison.
    auto byMail = [&] {
        std::vector<int> hearts;
        auto bags = Enter();
        for (auto& mail : bags->AvatarBag->AvatarMail->MailList)
            if (mail->Heart > 0) hearts.push_back(mail->Heart);
        return hearts;
    };
    int paid = buy(0) + buy(1);
    // The goods are still the same, so nothing has been sent yet.
    EXPECT_EQ(byMail(), std::vector<int>());
    service->Skip(Hours(7));
    // Two sales, but one mail with their sum.
    EXPECT_EQ(byMail(), std::vector{paid});
    paid += buy(0);
    // This share is left out of paid on purpose, because the owner collects it by hand in the next
    // step.
    buy(1);
    EXPECT_EQ(ResultOf(Make<ShopItemRewardCollectReq>(clothesShop, stand(1)->SlotNo)), "Success");
    service->Skip(Hours(7));
    // The guest's arrival is enough to bring the new goods and to book the payments for the owner,
    // who isn't the one acting here.
    service->ActAs(guest, player, [] { Announce(Arrival{}); }); // in the owner's absence
    // paid now covers both rounds, and the list still has a single entry: the uncollected hearts
    // and the new ones come in one mail.
    EXPECT_EQ(byMail(), std::vector{paid});
}

TEST_F(LeftThingsTest, GoodsAndRosesReachTheOwnerExactlyOnce) {
    // The tests compare with these amounts, so it doesn't matter what a new player owns from the
    // start.
    const int had = HeldBy(guest, Stock::Stuff, wheat), owned = HeldBy(player, Stock::Stuff, wheat);
    // Three of a kind are accepted below, four are too many.
    EXPECT_EQ(Leave(ParcelOf(4)), "OverflowItemCount");
    auto parcel = AskAs<PackageAddAck>(guest, player, ParcelOf(3));
    ASSERT_EQ(parcel->PackageChangeList.size(), 1u);
    EXPECT_EQ(HeldBy(guest, Stock::Stuff, wheat), had - 3);
    // A parcel costs one stamp, however many goods are in it.
    EXPECT_EQ(HeldBy(guest, Stock::Ticket, stamp), 8);
    int no = parcel->PackageChangeList[0]->PackageChangeAdd->NewPackage->PackageNo;
    EXPECT_EQ(Ask<PackageReadAck>(Make<PackageReadReq>(no))->PackageDetail->ItemCount, 3);
    EXPECT_EQ(ResultOf(Make<PackageItemCollectReq>(no)), "Success");
    // A collected parcel stays in the town, so the second attempt fails on its state and not on
    // its number. It has to be removed by a request of its own, unlike roses, which are gone once
    // collected.
    EXPECT_EQ(ResultOf(Make<PackageItemCollectReq>(no)), "BadItemState");
    EXPECT_EQ(HeldBy(player, Stock::Stuff, wheat), owned + 3);
    EXPECT_EQ(ResultOf(Make<PackageRemoveReq>(no)), "Success");

    EXPECT_EQ(Leave(RosesOf(redRose, 1)), "CannotAddPosyTicket") << "only buds are given";
    // The guest has 20 buds.
    EXPECT_EQ(Leave(RosesOf(redBud, 21)), "UnderflowTicket");
    auto few = AskAs<PosyAddAck>(guest, player, RosesOf(pinkRose, 2));
    auto many = AskAs<PosyAddAck>(guest, player, RosesOf(redBud, 10));
    // Two roses cause one change in the town. Ten cause a second one, and the first in the list is
    // still the posy to collect.
    EXPECT_EQ(few->PosyChangeList.size(), 1u);
    ASSERT_EQ(many->PosyChangeList.size(), 2u) << "it rains roses";
    no = many->PosyChangeList[0]->PosyChangeAdd->PosyNo;
    EXPECT_EQ(ResultOf(Make<PosyItemCollectReq>(no)), "Success");
    EXPECT_EQ(ResultOf(Make<PosyItemCollectReq>(no)), "BadPosyNo");
    EXPECT_EQ(HeldBy(player, Stock::Ticket, redRose), 10) << "the buds have opened";
    // Acts as the guest to look at the newest social mail, the thanks for the roses: they bring no
    // coins.
    service->ActAs(guest, guest, [] { EXPECT_EQ(Me().AvatarSocialMail->SocialMailList.back()->Coin, 0); });
    // The player has ten, so 9 is refused for the number itself and not for a lack of roses. After
    // the sale of ten none are left, and the same request fails for that reason.
    EXPECT_EQ(ResultOf(Make<RoseTicketSellReq>(int(redRose), 9)), "BadTicketCount");
    EXPECT_EQ(ResultOf(Make<RoseTicketSellReq>(int(redRose), 10)), "Success");
    EXPECT_EQ(ResultOf(Make<RoseTicketSellReq>(int(redRose), 10)), "UnderflowTicket");
}

TEST_F(LeftThingsTest, AGuestCanLeaveOneGiftPerDayEvenIfItHasBeenCollected) {
    auto gift = AskAs<FriendGiftAddAck>(guest, player, Gift());
    ASSERT_EQ(gift->FriendGiftChangeList.size(), 1u);
    int no = gift->FriendGiftChangeList[0]->FriendGiftChangeAdd->NewFriendGift->FriendGiftNo;
    // The test relies only on a lower limit for the coins, not on an exact amount.
    EXPECT_GE(Ask<FriendGiftReadAck>(Make<FriendGiftReadReq>(no))->FriendGiftDetail->Coin, 20);
    EXPECT_EQ(ResultOf(Make<FriendGiftCollectReq>(no)), "Success");
    EXPECT_EQ(ResultOf(Make<FriendGiftCollectReq>(no)), "BadFriendGiftState");
    // The day's gift is remembered apart from its state: collecting it doesn't make room for
    // another. After 1.1 days the next one is accepted.
    EXPECT_EQ(Leave(Gift()), "AlreadyExist");
    service->Skip(Days(1.1));
    EXPECT_EQ(Leave(Gift()), "Success");
}

// A letter's day doesn't run out while the owner is away and can't have seen it. The same holds
// for the thanks that wait for the guest.
TEST_F(LeftThingsTest, GiftsAndThanksAreStillThereAfterALongHoliday) {
    for (auto& request : {LetterOf("Hello"), ParcelOf(3), RosesOf(pinkRose, 1)}) EXPECT_EQ(Leave(request), "Success");
    service->Skip(Days(28));
    auto town = Enter()->TownBag;
    EXPECT_EQ(town->PackageList.size(), 1u);
    EXPECT_EQ(town->PosyList.size(), 1u);
    ASSERT_EQ(town->LetterList.size(), 1u);
    EXPECT_EQ(ResultOf(Make<LetterReadReq>(town->LetterList[0]->LetterNo)), "Success");
    // Only the letter was read, while the parcel and the roses were left alone, so exactly one
    // mail is expected after another 28 days.
    service->Skip(Days(28)); // now the guest is away
    service->ActAs(guest, guest, [] { Announce(Arrival{}); });
    EXPECT_EQ(ThanksFor(guest, player), 1);
}

// Nobody plays the neighbours, so the service answers for them: the thanks are there right after
// the guest's request, without anyone entering the town.
TEST_F(LeftThingsTest, NeighboursThankAtOnceAndCollectAllBeforeTheNextVisit) {
    // Counted first, because only the four new mails matter, one for each kind of thing left.
    const int before = ThanksFor(guest, rosa);
    for (auto& request : {LetterOf("Hello"), ParcelOf(1), RosesOf(pinkRose, 1), Gift()})
        EXPECT_EQ(Leave(request, rosa), "Success") << request->type().name;
    EXPECT_EQ(ThanksFor(guest, rosa), before + 4);
    // Here the player visits, not the guest. The things are cleared away for whoever comes next.
    auto town = Enter(rosa)->TownBag;
    EXPECT_EQ(town->LetterList.size() + town->PackageList.size() + town->PosyList.size(), 0u);
    // The neighbour has taken the gift, but the limit of one per day holds for her town too.
    EXPECT_EQ(Leave(Gift(), rosa), "AlreadyExist");
}

TEST_F(LeftThingsTest, NeighboursThankForFeedingTheirFishBeforeTheNextVisit) {
    constexpr int64_t mei = Neighbours[2];
    // This first visit comes before the count, so that whatever it brings doesn't look like thanks
    // for the fish. Unlike the things above, feeding is thanked for only when the town is entered
    // again, which is why there is a second visit below.
    Enter(mei);
    const int before = ThanksFor(guest, mei);
    EXPECT_EQ(Leave(Make<AquariumFishFeedReq>(Blueprint::FishHabitat::River), mei), "Success");
    Enter(mei);
    EXPECT_EQ(ThanksFor(guest, mei), before + 1);
}

TEST_F(LeftThingsTest, EachDayBringsNewThingsButNeverTooMany) {
    // Generic, because it takes the bag of any arrival; it adds up the four kinds of things that
    // can lie in a town.
    auto count = [](auto& bag) {
        return bag->LetterList.size() + bag->PackageList.size() + bag->PosyList.size() + bag->FriendGiftList.size();
    };
    EXPECT_EQ(count(Enter()->TownBag), 0u) << "a new player has enough to look at";
    AtHome([] { Me().AvatarLevel->Level = 30; });
    auto first = Enter()->TownBag;
    EXPECT_EQ(first->LetterList.size(), 1u);
    // One gift from each neighbour, but a single letter from all of them together.
    EXPECT_EQ(first->FriendGiftList.size(), std::size(Neighbours));
    const size_t once = count(first);
    EXPECT_EQ(count(Enter()->TownBag), once) << "they come once a day";

    // Nothing is read or collected during these days. Each list still stays within one thing per
    // neighbour, so old things have to give way to new ones.
    for (int day = 0; day < 12; ++day) {
        service->Skip(Days(1));
        auto bag = Enter()->TownBag;
        EXPECT_EQ(bag->FriendGiftList.size(), std::size(Neighbours)) << day;
        EXPECT_LE(bag->LetterList.size(), std::size(Neighbours)) << day;
        EXPECT_LE(bag->PackageList.size(), std::size(Neighbours)) << day;
        EXPECT_LE(bag->PosyList.size(), std::size(Neighbours)) << day;
    }
    // Two months of absence don't pile up: there is one letter, as on the first day, and
    // everything together fits into the places on the street.
    service->Skip(Days(60));
    auto late = Enter()->TownBag;
    EXPECT_EQ(late->LetterList.size(), 1u);
    EXPECT_LE(count(late), PlacesOnStreet().size());

    EXPECT_EQ(ResultOf(Make<BlockAvatarAddReq>(rosa)), "Success");
    // By now her earlier gift is no longer in the list, and no new one has come from her.
    service->Skip(Days(2));
    EXPECT_EQ(Enter()->TownBag->FriendGiftList.size(), std::size(Neighbours) - 1) << "she is blocked";
}

// Two readers get the neighbours' letters: the player looks in daily, the guest rarely. Both must
// find the same texts in the same order, so the next letter depends on what a reader has read and
// not on the date.
TEST_F(LeftThingsTest, EachNeighboursLettersBeginWithTheFirstAndNoneIsMissed) {
    std::map<int64_t, std::vector<std::string>> readDaily, readSometimes; // for each neighbour
    // Arrives as any reader in that reader's own town, which the guest needs as well, and returns
    // the letters lying there.
    auto arrive = [&](int64_t reader) {
        auto bags = New<AvatarTownLoginVisitAck>();
        service->ActAs(reader, reader, [&] {
            Me().AvatarLevel->Level = 5;
            Arrive(*bags, /*isAnybodyThere=*/false);
        });
        return bags->TownBag->LetterList;
    };
    auto readAll = [&](int64_t reader, auto& texts) {
        for (auto& letter : arrive(reader)) {
            // A letter that was read on an earlier day can still lie in the town. Reading it again
            // would enter its text twice.
            if (letter->State == LetterState::Read) continue;
            auto detail = AskAs<LetterReadAck>(reader, reader, Make<LetterReadReq>(letter->LetterNo))->LetterDetail;
            texts[detail->SenderId].push_back(detail->Text);
        }
    };
    int32_t oldNo = 0; // of a letter that lies in a town from before the service counted them
    // Puts a letter straight into the guest's town and reads it before the days begin. readAll()
    // skips it as already read, and it must not shift the order of the letters that follow.
    service->ActAs(guest, guest, [&] {
        LeaveLetter(rosa, {1, FindFreePlaceOnStreet()}, "The radio says rain.");
        oldNo = Town().LetterList[0]->LetterNo;
    });
    AskAs<LetterReadAck>(guest, guest, Make<LetterReadReq>(oldNo));
    for (int day = 0; day < 240; ++day) {
        readAll(player, readDaily);
        // The guest arrives on days 1, 41, 81 and so on, and reads on days 39, 79, 119 and so on.
        // A letter that was left on day 1 has expired by day 39, so its text has to be offered
        // again; otherwise it would be missing from readSometimes.
        if (day % 40 == 1) arrive(guest); // leaves the letter unread until it has expired
        if (day % 40 == 39) readAll(guest, readSometimes);
        service->Skip(Days(1));
    }
    const std::string beginnings[] = {
        "My hens have learned to open the gate", "Never argue with a goose", "A frog has"};
    // i runs along with the neighbours, so beginnings has to be in the order of Neighbours.
    for (int i = 0; int64_t neighbour : Neighbours) {
        auto &all = readDaily[neighbour], &some = readSometimes[neighbour];
        EXPECT_TRUE(all.at(0).starts_with(beginnings[i++])) << all.at(0);
        // A set drops equal texts, so 12 entries mean that the first twelve letters are all
        // different.
        EXPECT_EQ(std::set(all.begin(), all.begin() + 12).size(), 12u) << "a month without a repetition";
        ASSERT_GE(some.size(), 2u);
        // The rare reader's letters must equal the start of the daily reader's list, with no gap
        // and no repetition. For example, if some holds two texts, they are the first two of all.
        EXPECT_EQ(some, std::vector(all.begin(), all.begin() + some.size()));
    }
}

TEST_F(LeftThingsTest, EveningGiftsAreFollowedByNewOnesOnTheNextEvening) {
    // Arrives first, since the arrival is what brings the gifts, then counts the neighbours whose
    // gift is recent.
    auto gifts = [&] {
        Enter();
        int count = 0;
        AtHome([&] { count = int(std::ranges::count_if(Neighbours, HasRecentGiftFrom)); });
        return count;
    };
    TimeSpan untilEvening;
    AtHome([&] {
        Me().AvatarLevel->Level = 30;
        // Aims at 20:00 of the next day, so the time is positive at whatever hour the test runs:
        // at 15:00 it would be 29 hours.
        untilEvening = StartOfDay(DayNo() + 1) + Hours(20) - Now();
    });
    service->Skip(untilEvening);
    EXPECT_EQ(gifts(), 3);
    // The steps lead from 20:00 to 8:00 and then to 21:00. In the morning the evening's gifts
    // still count as recent; an hour after they are a day old, new ones have to be there.
    for (int hours : {12, 13}) {
        service->Skip(Hours(hours));
        EXPECT_EQ(gifts(), 3) << hours;
        AtHome([] { EXPECT_EQ(Town().LetterList.size(), 2u) << "the next day's letter comes in the morning"; });
    }
}

TEST_F(LeftThingsTest, EachWeekBringsANewNoticeWithAValidCode) {
    EXPECT_TRUE(OrEmpty(Enter()->AvatarBag->NoticeMailList).empty()) << "a new player has enough to look at";
    AtHome([] { Me().AvatarLevel->Level = 10; });
    std::set<std::string> titles;
    std::string last;
    int codes = 0;
    for (int week = 0; week < 24; ++week) {
        auto notices = Enter()->AvatarBag->NoticeMailList;
        ASSERT_EQ(notices.size(), 1u);
        // exchange() stores the new title and returns the one of the week before, so each notice
        // is compared with its predecessor.
        EXPECT_NE(std::exchange(last, notices[0]->Title), notices[0]->Title) << "in week " << week;
        EXPECT_GT(notices[0]->EndAt, service->Now());
        titles.insert(notices[0]->Title);
        // Five or more capital letters in a row are taken for a code. Each code found is then
        // redeemed like a player would do it.
        if (std::smatch code; std::regex_search(notices[0]->Message, code, std::regex("[A-Z]{5,}"))) {
            EXPECT_EQ(ResultOf(Make<CouponRewardCollectReq>(code.str())), "Success") << code.str();
            ++codes;
        }
        service->Skip(Days(7));
    }
    // Twelve titles in 24 weeks: they come round again, but not in two successive weeks.
    EXPECT_EQ(titles.size(), 12u);
    // Without this count the test would also pass if the pattern matched nothing.
    EXPECT_EQ(codes, 3);
}

// ---- treasure boxes

TEST_F(LeftThingsTest, ATreasureBoxGivesOneOfItsPrizesOnceAndOnlyOnAVisit) {
    constexpr int freeBox = 1, goldenBox = 2;
    // Puts a fresh, unopened box before the guest directly, because whether a visit brings one
    // isn't certain.
    auto give = [&](int row) { service->ActAs(guest, rosa, [&] { Me().TreasureBox = Make<TreasureBox>(row); }); };
    auto ask = [&](Ref<Record> request, int64_t town = rosa) {
        return ResultName(*service->HandleRequestFrom(guest, town, *request));
    };
    EXPECT_EQ(ask(Make<TreasureBoxCollectReq>(freeBox)), "BadTreasureBox");
    give(freeBox);
    EXPECT_EQ(ask(Make<TreasureBoxOpenReq>(freeBox), guest), "BadTownPermit") << "not possible at home";
    EXPECT_EQ(ask(Make<TreasureBoxOpenReq>(goldenBox)), "BadTreasureBoxRef");
    EXPECT_EQ(ask(Make<TreasureBoxOpenReq>(freeBox)), "Success");
    EXPECT_EQ(ask(Make<TreasureBoxOpenReq>(freeBox)), "BadTreasureBoxState");
    auto found = AskAs<TreasureBoxCollectAck>(guest, rosa, Make<TreasureBoxCollectReq>(freeBox));
    // One prize, which is either money or a ticket, so the two lists together have one entry.
    EXPECT_EQ(found->MoneyChangeList.size() + found->TicketChangeList.size(), 1u);
    EXPECT_EQ(ask(Make<TreasureBoxCollectReq>(freeBox)), "BadTreasureBox") << "it is empty";

    // The golden box has its price. A refused payment must leave the box where it is, so that it
    // isn't lost to a player without crystals.
    give(goldenBox);
    service->ActAs(guest, guest, [] { Me().AvatarMoney->Crystal = 0; });
    EXPECT_EQ(ask(Make<TreasureBoxCollectReq>(goldenBox)), "UnderflowCrystal");
    service->ActAs(guest, guest, [] { EXPECT_TRUE(Me().TreasureBox) << "it waits until the player can pay"; });
}

TEST_F(LeftThingsTest, AnUnopenedBoxGivesItsTokenBack) {
    int held = 0;
    AtHome([&] {
        Me().AvatarLevel->Level = 30;
        held = TokensOf(Blueprint::TokenType::TreasureBox).count;
    });
    auto tokens = [&] {
        int count = 0;
        AtHome([&] { count = TokensOf(Blueprint::TokenType::TreasureBox).count; });
        return count;
    };
    int boxes = 0;
    for (auto& person : SimulatedPlayers()) {
        // The town needs an owner with data before the player can visit it.
        service->ActAs(person.id, person.id, CreatePlayer);
        bool isThere = bool(Enter(person.id)->AvatarBag->TreasureBox);
        boxes += isThere;
        // isThere counts as 0 or 1: a box that appears on a visit uses up one token.
        EXPECT_EQ(tokens(), held - isThere);
        // Going home takes the unopened box away and returns its token, so each round starts with
        // the same number again.
        EXPECT_FALSE(Enter()->AvatarBag->TreasureBox) << "nobody could open it at home";
        EXPECT_EQ(tokens(), held);
    }
    // A box is neither missing everywhere nor present everywhere, so both cases above have been
    // tested.
    EXPECT_GT(boxes, 0);
    EXPECT_LT(boxes, int(SimulatedPlayers().size()));
}

// Runs the whole game against the service, to see that the client shows what the rules have
// accepted.
class LeftThingsClientTest : public FullGameTest, protected Gifts {};

TEST_F(LeftThingsClientTest, WhatAGuestLeavesAppearsInTheTownAfterTheResponse) {
    service->ActAs(player, player, [] {
        CreatePlayer();
        // One stamp and one rose are just enough for the first parcel and the first posy, so that
        // the second posy has to fail.
        for (int ticket : {stamp, pinkRose}) Gain(Stock::Ticket, ticket, 1);
        GainEvenIfFull(wheat, 1);
    });
    Launch();
    ASSERT_TRUE(ReachesTown());
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(rosa, 1, false));
    // Waits until the home town is left before it waits for a town; the second condition alone
    // could be met by the town the player is still in.
    ASSERT_TRUE(Until([] { return !DataManager::Instance().IsInMyTown(); }) && ReachesTown());
    Texts results;
    auto note = [&](std::string result) { results.push_back(result); };
    // The five requests are sent without waiting for answers, and the results are expected in the
    // order of sending.
    NetworkHelper::SendLetterAdd("Hello", Make<GrPos>(3, 4))->Then(note);
    NetworkHelper::SendPackageAdd("For you", wheat, 1, Make<GrPos>(3, 5))->Then(note);
    NetworkHelper::SendPosyAdd(pinkRose, 1, Make<GrPos>(3, 6))->Then(note);
    // Its result isn't noted, which is why four results are awaited for five requests. The gift is
    // checked by its manager below.
    NetworkHelper::SendFriendGiftAdd(Make<GrPos>(3, 7));
    NetworkHelper::SendPosyAdd(pinkRose, 1, Make<GrPos>(3, 8))->Then(note);
    ASSERT_TRUE(Until([&] { return results.size() == 4; }));
    EXPECT_EQ(results, (Texts{"Success", "Success", "Success", "UnderflowTicket"}));
    EXPECT_EQ(DataManager::Instance().MyAvatar->LetterPaper->LetterPaperCount, 9);
    EXPECT_EQ(DataManager::Instance().MyAvatar->Ticket->GetCount(stamp), 0);
    EXPECT_EQ(LetterManager::Instance().Ctrls.Count(), 1);
    EXPECT_EQ(PackageManager::Instance().Ctrls.Count(), 1);
    // One posy for two requests: the refused one must not appear in the town.
    EXPECT_EQ(PosyManager::Instance().Ctrls.Count(), 1);
    EXPECT_EQ(DailyGiftManager::Instance().Ctrls.Count(), 1);
}
}
