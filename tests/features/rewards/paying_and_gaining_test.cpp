// Rewards, new levels and the crystal question, tested with the whole game and the local service.
#include "app/startup/game_flow.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "features/level_up/level_up_widget.h"
#include "features/rewards/magnets/magnet.h"
#include "features/shops/currency/crystal_payment_widget.h"
#include "full_game_test.h"
#include "jobs/session/login_contexts.h"
#include "logged_events.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/mail.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "records.h"
#include "requests/avatar/level_reward_requests.h"
#include "requests/production/farm_requests.h"
#include "requests/social/mail_requests.h"
#include "services/rules/player.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_args.h"
#include "state/production/farm_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/resident_data.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/states/manager/ui_manager.h"

namespace paying_and_gaining_test {
using namespace Rules;
using namespace NetworkHelper;

// Runs the whole game against the local service and compares three sets of figures: what the
// service keeps, what the client's models hold and what the HUD shows. A test prepares the player
// at the service, starts the game with Arrive, sends requests and expects the sets to agree in the
// end, while the shown figures lag behind as long as rewards are flying. The service's data is
// read and changed inside AtHome, which makes the service act as the player.
class PayingAndGainingTest : public FullGameTest {
protected:
    static constexpr int wheat = 20101, milk = 20111, gachaTicket = 3000, hat = 10400, bed = 80001;
    using Figures = std::map<std::string, int>;

    static Ref<MyAvatarData> Mine() { return DataManager::Instance().MyAvatar; }
    void AtHome(Action<> work) { service->ActAs(player, player, work); }
    // The preparation runs before Launch, so the game starts with the changed data and needs no
    // response to learn of it.
    void Arrive(Action<> preparation) {
        AtHome([&] {
            CreatePlayer();
            preparation();
        });
        Launch();
        ASSERT_TRUE(ReachesTown());
        ASSERT_TRUE(Until([] { return UIManager::Instance().IsFreeUIState(); }));
    }
    // Returns when the response has been handled, which may be before its rewards have landed.
    // ASSERT_TRUE works only in functions that return void, so this one can't hand back a result.
    void Await(Ref<NetMessageContext> request) {
        bool hasResponse = false;
        request->Then([&](auto) { hasResponse = true; });
        ASSERT_TRUE(Until([&] { return hasResponse; }));
    }
    static size_t Flights() { return WidgetManager::Instance().GetUIRoot()->object->GetAllInChildren<Magnet>().size(); }

    Figures OfTheService() {
        Figures all;
        AtHome([&] {
            auto& bag = Me();
            all = {{"coins", bag.AvatarMoney->Coin}, {"crystals", bag.AvatarMoney->Crystal},
                {"hearts", bag.AvatarMoney->Heart}, {"level", MyLevel()}, {"exp", bag.AvatarLevel->Exp},
                {"silo", bag.Silo->TypeCount}, {"barn", bag.Barn->TypeCount}};
        });
        return all;
    }
    // The keys must be the same in all three sets, because the maps are compared as a whole.
    static Figures OfTheModels() {
        auto me = Mine();
        return {{"coins", me->Money->Coin()}, {"crystals", me->Money->Crystal()}, {"hearts", me->Money->Heart()},
            {"level", me->Level}, {"exp", me->Stat->Exp()}, {"silo", me->Seed->TotalCount()},
            {"barn", me->Stuff->TotalCount()}};
    }
    static Figures Shown() {
        auto me = Mine();
        return {{"coins", me->Money->FxCoin}, {"crystals", me->Money->FxCrystal}, {"hearts", me->Money->FxHeart},
            {"level", me->FXLevel}, {"exp", me->Stat->FxExp}, {"silo", me->Seed->FxTotalCount},
            {"barn", me->Stuff->FxTotalCount}};
    }

    // Looks the widget up again in each step, since it may not exist at first, and waits until it
    // is expanded. Where no screen is expected, the call takes the full 8 seconds and returns
    // null.
    Ptr<LevelUpWidget> LevelScreen() { // waits a while for it
        auto screen = [] { return WidgetManager::Instance().Get<LevelUpWidget>(); };
        auto isUp = [&] { return screen() && screen()->State() == LevelUpWidget::Expanded; };
        for (double end = Time::now + 8; !isUp() && Time::now < end;) Step();
        return isUp() ? screen() : nullptr;
    }
    // Joins the name and the count label: "Corn" and "+ 6" give "Corn+ 6".
    static Texts Listed(Ptr<LevelUpWidget> screen, std::string list) {
        Texts all;
        for (auto& slot : screen->Find(list)->GetAllInChildren<TItemView>())
            all.push_back(slot->Item().Name() + slot->Find("Count")->Get<TextLabel>()->text);
        return all;
    }
};

TEST_F(PayingAndGainingTest, AfterFiftyResponsesAtOnceTheHudShowsTheServicesValues) {
    constexpr int half = 25;
    Arrive([] {
        // Both levels are set alike so that no reward is due, and the harvests below don't reach
        // the next level from here.
        Me().AvatarLevel->Level = Me().AvatarLevel->RewardLevel = 20;
        Me().Silo->SiloCapacity = Me().Barn->BarnCapacity = 500;
        // Emptied because the requests below address the new mails by the numbers 1 to 25.
        Me().AvatarMail->MailList.clear();
        for (int no = 1; no <= half; ++no) {
            auto mail = MakeRecord<Mail>("'Coin':7,'Crystal':1,'Heart':2,'Stuff':[{'ItemRef':20111,'Count':2}],"
                                         "'Ticket':[{'ItemRef':3000,'Count':1}]");
            if (no == 2) mail->Furniture = {Make<RewardItem>(bed, 1)};
            if (no == 1) mail->Equipment = {Make<RewardItem>(hat, 1)};
            // Puts the mail into the player's box at the service. NetworkHelper::SendMail below is
            // a request from the client.
            Rules::SendMail(player, Table<Blueprint::Mail>().begin()->second->Type, mail);
        }
    });
    auto before = Shown();
    JobHelper::Pause(); // lets the responses pile up
    Ref<NetMessageContext> last;
    for (int no = 1; no <= half; ++no) {
        SendMailRead(no, /*assets=*/nullptr);
        // Numbers 1 to 6 harvest the farms, 7 to 12 sow the same farms again, so each harvest
        // comes before its sowing, and 13 to 25 ask for the mail. With one mail read each time,
        // that makes 50 requests.
        last = no <= 6    ? SendFarmCropCollectMulti({no})
               : no <= 12 ? SendFarmCropAddByDia(wheat, no - 6)
                          : NetworkHelper::SendMail();
    }
    // The jobs are still paused here, so the responses are handled together after Resume.
    ASSERT_TRUE(Until([&] { return last->IsDisposed; }));
    JobHelper::Resume();
    Step();
    Step();
    EXPECT_EQ(OfTheModels(), OfTheService());
    EXPECT_EQ(Shown()["exp"], before["exp"]) << "it is still flying";
    AtHome([] {
        EXPECT_EQ(Mine()->Ticket->GetCount(gachaTicket), OwnedCount(Stock::Ticket, gachaTicket));
        EXPECT_EQ(Mine()->GetEquipmentCountInClothBag(hat), 1);
        EXPECT_EQ(Mine()->Furniture->GetCount(bed), OwnedCount(Stock::Furniture, bed));
    });
    ASSERT_TRUE(Until([] { return Flights() == 0; }));
    Play(3);
    EXPECT_EQ(Shown(), OfTheService());
    // Each figure except the level must have changed. Equal maps alone would also result if
    // nothing had arrived.
    for (auto& [name, figure] : Shown()) EXPECT_EQ(figure == before[name], name == "level") << name;
    for (auto& mail : Mine()->MailBox->Items) EXPECT_GT(mail->MailNo, half) << "only gifts for the level are left";
}

TEST_F(PayingAndGainingTest, AChangeOfTownDuringAFlightLosesNothing) {
    Arrive([] {});
    Await(SendFarmCropCollectMulti({1, 2}));
    EXPECT_GT(Flights(), 0u);
    // Proves that something is still to be shown when the visit begins, without which the rest
    // would test nothing.
    EXPECT_NE(Shown(), OfTheModels());
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(Neighbours[0], 1, false));
    // The player is still in a town at this moment, so the departure is awaited before the
    // arrival.
    ASSERT_TRUE(Until([] { return !DataManager::Instance().IsInMyTown(); }));
    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(Shown(), OfTheService());
    EXPECT_EQ(Flights(), 0u);
}

TEST_F(PayingAndGainingTest, TheMailIsRequestedAgainWhenItExpires) {
    Arrive([] {});
    size_t before = Mine()->MailBox->Items.size();
    // Added directly at the service, so the client doesn't know of it until it asks again.
    AtHome([] { Rules::SendMail(player, Table<Blueprint::Mail>().begin()->second->Type, Make<Mail>()); });
    // Moves the clock to two seconds after the expiry: with 600 seconds left, it skips 602.
    Skip(Mine()->MailBox->WillExpireAt.Get() - ServerClock->Now() + Seconds(2));
    EXPECT_TRUE(Until([&] { return Mine()->MailBox->Items.size() == before + 1; }));
}

TEST_F(PayingAndGainingTest, TwoLevelsAtOnceShowTwoScreensAndPayEachRewardOnce) {
    Arrive([] { Me().AvatarLevel->Exp = 21; }); // one point below level 3
    GameConfig::Logging->UserLogToHub = true;
    LoggedEvents events;
    int coins = Mine()->Money->Coin();
    // Sent without waiting for a response, so the second level can come while the first reward is
    // still being collected or shown.
    SendFarmCropCollectMulti({1});
    SendFarmCropCollectMulti({2});
    for (auto [level, rewards] : {std::pair(2, Texts{"Crystals+ 2", "Coins+ 100", "Corn+ 6"}),
             {3, {"Crystals+ 2", "Coins+ 150", "Carrot+ 6"}}}) {
        auto screen = LevelScreen();
        ASSERT_TRUE(screen) << level;
        Play(1);
        EXPECT_EQ(screen->level, level);
        EXPECT_EQ(Mine()->RewardLevel, level) << "the next reward waits";
        EXPECT_EQ(Listed(screen, "Child/Rewards"), rewards);
        GameConfig::Logging->UserLogToHub = true; // it has been disabled, because the service takes no logs
        // Closing the screen lets the next reward come: RewardLevel is 2 on the first screen and 3
        // on the second.
        Tap(screen->Find("Child/Ok"));
    }
    EXPECT_FALSE(LevelScreen());
    // 100 for level 2 and 150 for level 3. A reward paid twice would exceed this sum.
    EXPECT_EQ(Mine()->Money->Coin(), coins + 250);
    EXPECT_EQ(DataManager::Instance().Resident->Level, 3);
    EXPECT_EQ(Shown(), OfTheService());
    Texts levels = events.Take();
    std::erase_if(levels, [](auto& line) { return !line.starts_with("LevelChanged Level"); });
    EXPECT_EQ(levels, (Texts{"LevelChanged Level:2", "LevelChanged Level:3"}));
}

TEST_F(PayingAndGainingTest, ARejectedLevelRewardIsRequestedAgainTheNextTime) {
    Arrive([] {});
    SendLevelRewardCollect(1, 2); // the player hasn't reached this level
    EXPECT_FALSE(LevelScreen());
    // Changes only the service's side. The same call with the same arguments must now succeed, so
    // the rejection may not leave the reward marked as requested.
    AtHome([] { Me().AvatarLevel->Level = 2; });
    SendLevelRewardCollect(1, 2);
    EXPECT_TRUE(LevelScreen());
}

TEST_F(PayingAndGainingTest, ThePreviewListsWhatTheNextLevelOpensAndGives) {
    Arrive([] {});
    LevelUpWidget::ShowPreview();
    auto screen = LevelScreen();
    ASSERT_TRUE(screen);
    // The same rewards as on the screen for level 2 above, as a new player is at level 1.
    EXPECT_EQ(Listed(screen, "Child/Rewards"), (Texts{"Crystals+ 2", "Coins+ 100", "Corn+ 6"}));
    EXPECT_TRUE(std::ranges::count(Listed(screen, "Child/New"), "Corn"));
    Tap(screen->Find("Child/Title/Close"));
    Play(1);
    EXPECT_FALSE(screen);
    EXPECT_TRUE(UIManager::Instance().IsFreeUIState());
}

TEST_F(PayingAndGainingTest, MissingGoodsCanBeBoughtWithCrystalsBeforeTheAction) {
    Arrive([] {
        // With an empty field and no wheat left, sowing has to wait for the purchase.
        Town().FarmList[0]->CropRef = 0;
        Spend(wheat, OwnedCount(Stock::Stuff, wheat));
    });
    // With this setting the first tap on the price doesn't buy yet, hence the two taps below.
    GameConfig::CurrentSetting->DiaDoubleTouch = true;
    int crystals = Mine()->Money->Crystal();
    auto needs = MakeRecords<MaterialItem>({"'ItemRef':20101,'Count':1", "'ItemRef':20111,'Count':2"});
    auto question = WidgetManager::Instance().CrystalPayment(needs, [] { SendFarmCropAdd(nullptr, wheat, {1}); });
    Play(1);
    Tap(question->Find("Child/Buttons/Count"));
    Play(0.5f);
    Tap(question->Find("Child/Buttons/Count")); // confirms the purchase
    ASSERT_TRUE(Until([] { return At(DataManager::Instance().Farms, 1)->HasCrop(); }));
    Play(1);
    EXPECT_FALSE(question);
    // One wheat and two milk cost 3 crystals. The wheat goes into the field, while the milk stays
    // in the store.
    EXPECT_EQ(Mine()->Money->Crystal(), crystals - 3);
    EXPECT_EQ(Mine()->GetStuffCount(milk), 2);
    EXPECT_EQ(Shown(), OfTheService());
}
}
