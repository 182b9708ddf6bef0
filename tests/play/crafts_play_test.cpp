// Specialty makers, the craft shop and the artifact mixer.
#include "app/startup/game_flow.h"
#include "characters/players/player_character.h"
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "engine/animation/clip_player.h"
#include "engine/tween/tween_player.h"
#include "features/placement/catalogue_choice.h"
#include "features/profile/social_info_widget.h"
#include "features/specialties/specialty_widget.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/session/login_contexts.h"
#include "logged_events.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/mail.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "requests/production/specialty_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/production/artifact_mixer_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "state/town/shop_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/level_lock.h"
#include "world/effects/tip_icon_manager.h"
#include "world/grid/grid_system.h"
#include "world/production/factories/specialty_maker_manager.h"
#include "world/traits/trait_work_cycle.h"

// Plays the three workshops of a town through their screens: specialty makers, the craft shop with
// its workbench and designs, and the artifact mixer. Tests arrange the service's data before play
// starts, act by taps, and then compare stock, prices and state with amounts noted beforehand.
// Many make an answer late or let a request fail first, to check that repeated taps neither pay
// nor collect twice. Other players act through requests sent in their name, often while the player
// has the matching screen open. The audit compares the client's makers and mixers with the
// service's, field by field.
AUDIT(Crafts) {
    auto& data = DataManager::Instance();
    // The fields are matched by their order, so this list and the one for the service below have
    // to name the same things in the same sequence.
    for (auto& [no, maker] : data.SpecialtyMakers)
        audit.AddClientValues("specialty maker", no, maker->SpecialtyMakerRef->ID, maker->TownRefID,
            maker->FinishAt.ticks, maker->ProductCount, maker->HanderId(), maker->HanderAccept,
            maker->HanderTargetType);
    for (auto& maker : Rules::Town().SpecialtyMakerList)
        audit.AddServiceValues("specialty maker", maker->SpecialtyMakerNo, maker->SpecialtyRef, maker->TownRef,
            maker->FinishAt.ticks, maker->ProductCount, maker->HanderId, maker->HanderAccept, maker->HanderTarget);
    // Of the helpers only the number is compared, not who they are.
    for (auto& [no, mixer] : data.ArtifactMixers)
        audit.AddClientValues("mixer", no, mixer->SlotCount, mixer->State, mixer->HelperIdList.size());
    for (auto& mixer : Rules::Town().ArtifactMixerList)
        audit.AddServiceValues(
            "mixer", mixer->ArtifactMixerNo, mixer->SlotCount, mixer->State, mixer->HelperIdList.size());
    audit.CheckAllUnlocked("specialty maker", data.SpecialtyMakers);
    audit.CheckAllUnlocked("mixer", data.ArtifactMixers);
}

namespace {
class CraftsPlay : public PlayTest {
protected:
    static constexpr int Beehives = 90101, TopBeehives = 90102, Honey = 20401, Plank = 21101, ArtisanToken = 5000,
                         CraftShopRow = 951;
    static constexpr int FlowerPot = 50401, TulipBed = 50402, FlowerTower = 50901, FlowerTowerDesign = 5105;
    static constexpr int MixerArea = 2, Willow = 1372;

    static int Owned(TItemType type, int ref = 0) { return TItem{type, ref}.OwnedCount(); }
    // Number 1 in whichever town the player is at the moment, so during a visit this is the
    // neighbour's maker.
    static Spot Hives() { return InstanceID{IdentifierType::SpecialtyMaker, 1}; }
    // Needs maker 1 to exist in the current town. After a visit or a new login, call it again
    // instead of keeping the reference.
    static SpecialtyMakerData& HivesData() { return *Data().SpecialtyMakers.at(1); }

    // Returning to the normal state can itself set something in motion, such as a closing screen,
    // so it waits for calm once more afterwards.
    void WaitForNormalPlay() {
        WaitUntilCalm();
        WaitFor(UIState::Normal);
        WaitUntilCalm();
    }
    static bool PointsAtMakers() { // true if the HUD shows their tip icon
        return TipIconManager::Instance().Tips.at(Blueprint::TipIconType::SpecialtyMaker).Active.Get();
    }
    static bool IsShown(const char* arrow) { // of a tutorial
        auto shown = WidgetManager::Instance().Get<ArrowWidget>(arrow);
        return shown && shown->IsExpanded();
    }
    // Waits only until the arrow is expanded, not until it has a certain target. Tapping before
    // that would run ahead of the tutorial.
    void TapWhenPointedAt(Spot spot, const char* arrow = ArrowWidget::InTown) {
        WaitUntil("an arrow points there", [=] { return IsShown(arrow); });
        Tap(spot);
    }
    // The tap dismisses the line, so the lines of a conversation have to be heard in the order in
    // which they are spoken.
    void HearOut(const std::string& words) {
        WaitForText(words);
        Tap("Dialog Widget/2_End");
    }
    // Travels straight to the area with the mixer, in the player's own town or another's. The town
    // can be null on the way, so it is checked before its area is read.
    void GoToMixerOf(int64_t town) {
        GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(town, MixerArea, /*tryVisitHouse=*/false));
        WaitUntil("the player is there", [] { return Data().Town && Data().Town->TownRefID == MixerArea; });
        WaitUntilCalm();
    }
    // Opens the second area and puts mixer 1 there before play starts, lets arrange change it, and
    // then takes the player to it.
    void StartBesideOwnMixer(Action<Orvo::ArtifactMixer&> arrange = nullptr) { // the mixer has two slots
        StartGrown([&] {
            Rules::MyTown().TownRefList.push_back(MixerArea);
            auto mixers = Rules::MyTown().ArtifactMixerList;
            auto mixer = Rules::Add(mixers, Rules::Make<Orvo::ArtifactMixer>(1, MixerArea, /*slots=*/2));
            if (arrange) arrange(*mixer);
        });
        GoToMixerOf(Data().MyAvatarID);
    }
    void EnterCraftShop() { Enter(Thing(IdentifierType::CraftShop)); }
    // Leaves the finger down so that the test can look at the explanation. The caller has to
    // release it.
    void PressLong(Spot spot) {
        Press(spot);
        Play(0.6f);
    }
};

TEST_F(CraftsPlay, AMakerIsPlacedCollectedFromAndPutAway) {
    GridPos lawn;
    StartGrown([&] { // players without a maker get their first ones by mail
        auto makers = Rules::MyTown().SpecialtyMakerList;
        // Read before the list is cleared. The spot held a maker, so one is known to fit there.
        lawn = {makers[0]->Pos->X, makers[0]->Pos->Y};
        makers.clear();
        Rules::Me().AvatarMail->MailList.clear();
        // Takes one of each kind out of stock, so that the counts below show what the mail and the
        // catalogue do.
        for (auto [id, row] : Table<Blueprint::Specialty>()) Rules::Spend(Rules::Stock::Specialty, id, 1);
    });
    Choose("Main HUD Widget/MailBox");
    CheckScreen("the first makers");
    Choose("MailBox Widget/Collect");
    Choose("MailBox Widget/Close");
    constexpr int wizardsHives = 90801;
    EXPECT_EQ(Owned(TItemType::Specialty, wizardsHives), 0) << "they are won in the theme store";
    PlaceFromCatalogue(CatalogueTab::Deco, Beehives, lawn);
    EXPECT_EQ(Owned(TItemType::Specialty, Beehives), 0);
    Choose(Hives());
    CheckScreen("at work");
    // Closing the screen right after the tap must not lose the choice of who may help.
    Tap("Specialty Widget/Friend");
    Choose("Specialty Widget/Close");
    EXPECT_EQ(HivesData().HanderTargetType, Orvo::SpecialtyMakerHanderTargetType::Friend);

    SkipTime(Minutes(61));
    Play(1);
    EXPECT_TRUE(Spot("FactoryComplete Widget").Object());
    CheckScreen("honey waits");
    // Read before the tap, because collecting begins a new round with a count of its own.
    int honey = MyAvatar().GetStuffCount(Honey) + HivesData().ProductCount;
    int tokens = Owned(TItemType::Ticket, ArtisanToken);
    // The answer comes late, so the second tap falls in between. The honey and the single token
    // below show that the goods were collected once.
    service->Fail("SpecialtyMakerCollectReq", Fault::Parse("late:1"));
    Tap(Hives());
    Choose(Hives()); // before the response
    EXPECT_EQ(MyAvatar().GetStuffCount(Honey), honey);
    EXPECT_EQ(Owned(TItemType::Ticket, ArtisanToken), tokens + 1);
    EXPECT_FALSE(Spot("FactoryComplete Widget").Object());
    EXPECT_TRUE(Spot("Beehives/particle").Object()) << "the hives are working again";
    Choose(Hives());
    WaitForText("would like to lend a hand."); // a neighbour who is a friend
    Choose("Specialty Widget/Deny");
    Choose("Specialty Widget/Close");

    LogInAgain();
    // Releasing the picked-up maker leaves it in moving mode, where the widget offers to store it.
    PickUp(Hives());
    Release();
    Choose("MoveOutdoor Widget/Store");
    EXPECT_EQ(Owned(TItemType::Specialty, Beehives), 1);
    EXPECT_EQ(SpecialtyMakerManager::Instance().Ctrls.Count(), 0);
    UIManager::Instance().ChangeToBasicState();

    CatalogueChoice{.currentCategory = CatalogueCategory::Fence}.Remember(); // the player last looked for fences
    // The shortcut for honey leads to what makes it. The hives are in storage now, so it must open
    // the catalogue at their card, despite the category remembered above.
    ShortCutHelper::DoShortCut(Blueprint::QuestShortCutType::Stuff, Honey);
    WaitUntilCalm();
    CheckScreen("to the stored hives");
    EXPECT_EQ(CatalogueCardOf(Beehives).AimToTouch().obstacle, "");
    Back();
}

TEST_F(CraftsPlay, AMakerIsSeenAtWorkAgainAfterAVisitIndoors) {
    // Finds the hives anew on each call, because the scene may have rebuilt them after the visit
    // indoors.
    auto isAtWork = [] {
        return Hives().Object()->GetInChildren<TraitWorkCycle>()->Get<ClipPlayer>()->IsPlaying("produce");
    };
    StartGrown();
    WaitUntil("the hives are working", isAtWork);
    Enter(Thing(IdentifierType::House));
    Choose(Thing(IdentifierType::Warp));
    WaitUntil("the hives are working again", isAtWork, /*seconds=*/5);
}

TEST_F(CraftsPlay, AcceptedHelpDoublesTheGoodsAndAFullBarnTakesNone) {
    // Leaves room for six more goods: a barn that holds 20 gets a capacity of 26. The doubled
    // round still fits, and the one after it doesn't.
    StartGrown([] { Rules::Me().Barn->BarnCapacity = int16_t(Rules::Me().Barn->TypeCount + 6); });
    SkipTime(Minutes(61));
    Choose(Hives());
    // The goods of the first round are already in the barn here. With 10 honey and 3 in a round,
    // the helped round must bring it to 16.
    int honey = MyAvatar().GetStuffCount(Honey) + 2 * HivesData().ProductCount;
    Choose(Hives());
    CheckScreen("help is offered");
    Choose("Specialty Widget/Accept");
    WaitForText("is lending a hand.");
    EXPECT_EQ(Spot("Specialty Widget/Slot").Object()->Get<TItemView>()->Item().count, 2 * HivesData().ProductCount);
    SkipTime(Minutes(61));
    WaitForNormalPlay(); // the screen has closed by itself
    Choose(Hives());
    EXPECT_EQ(MyAvatar().GetStuffCount(Honey), honey);
    EXPECT_FALSE(HivesData().HanderAccept) << "the next round begins without help";

    SkipTime(Minutes(61));
    // Both answers are late, so both makers are tapped before the first refusal arrives. The
    // message about the full barn may still appear only once.
    service->Fail("SpecialtyMakerCollectReq", Fault::Parse("late:1*2"));
    Tap(Hives());
    Tap(InstanceID{IdentifierType::SpecialtyMaker, 2});
    WaitUntilCalm();
    Choose("Storage Full Widget/Close"); // it doesn't come back for the second maker
    // A refused collection must leave the goods in the maker.
    EXPECT_TRUE(HivesData().HasProduct());
}

TEST_F(CraftsPlay, AMakerGainsALevelAndWithASecondMakerAlsoAGrade) {
    StartGrown([] {
        // Leaves exactly one plank: of 5, it spends 4. What the next level still lacks has to be
        // paid in crystals.
        Rules::Spend(Plank, Rules::OwnedCount(Rules::Stock::Stuff, Plank) - 1);
        Rules::Spend(Rules::Stock::Specialty, TopBeehives, 1);
        Rules::Me().AvatarMail->MailList.clear();
    });
    int crystals = Owned(TItemType::Crystal), tokens = Owned(TItemType::Ticket, ArtisanToken);
    Choose(Hives());
    // The level screen is opened right after this choice, which must be kept all the same.
    Tap("Specialty Widget/Friend");
    Choose("Specialty Widget/LevelUp");
    EXPECT_EQ(HivesData().HanderTargetType, Orvo::SpecialtyMakerHanderTargetType::Friend);
    CheckScreen("a plank is missing");
    // However the two taps are taken, the maker may gain only one level and the crystals may drop
    // only by 4.
    Tap("Specialty LevelUp Widget/PaymentBtn");
    Tap("Specialty LevelUp Widget/PaymentBtn");
    WaitForNormalPlay();
    EXPECT_EQ(HivesData().SpecialtyMakerRef->Level, 2);
    EXPECT_EQ(Owned(TItemType::Crystal), crystals - 4);

    SkipTime(Minutes(11)); // the mail is fetched now and then
    Choose("Main HUD Widget/MailBox");
    CheckScreen("a gift");
    Choose("MailBox Widget/Collect");
    Choose("MailBox Widget/Close");
    // The next grade uses up a second maker of this kind. It comes from the mail, after the stock
    // was reduced at the start, and is gone again at the end.
    EXPECT_EQ(Owned(TItemType::Specialty, TopBeehives), 1);

    Choose(Hives());
    // Quick repeated taps must open the grade screen once.
    Tap("Specialty Widget/GradeUp", /*times=*/3);
    WaitUntilCalm();
    EXPECT_EQ(HivesData().SpecialtyMakerRef->Grade, 1);
    CheckScreen("the next grade");
    Tap("Specialty GradeUp Widget/UpgradeBtn");
    WaitForNormalPlay();
    EXPECT_EQ(HivesData().SpecialtyMakerRef->Grade, 2);
    // No goods are collected in this test, so the whole difference in tokens is the price of the
    // grade.
    EXPECT_EQ(Owned(TItemType::Ticket, ArtisanToken), tokens - 10);
    EXPECT_EQ(Owned(TItemType::Specialty, TopBeehives), 0);
    EXPECT_TRUE(Spot("Golden Beehives").Object());
    CheckScreen("golden");
}

TEST_F(CraftsPlay, AVisitorLendsAHand) {
    // The level that the message in BeginnersCannotHelpAtAMaker names, so this is the earliest at
    // which help is possible.
    constexpr int firstLevelToHelp = 15;
    StartAtLevel(firstLevelToHelp);
    Visit(Rules::Neighbours[1]);
    int hearts = Owned(TItemType::Heart), hands = MyAvatar().MyHandInfo->HandCount;
    EXPECT_TRUE(PointsAtMakers());
    Choose(Spot("FieldDeco_PA00_SocialClick01").Object());
    CheckScreen("a neighbour's");
    // The icon doesn't tell which maker it belongs to, so the number is read from the screen that
    // it opened.
    const int32_t maker = WidgetManager::Instance().Get<SpecialtyWidget>()->specialtyMakerNo;
    Choose("Specialty Widget/Hand");
    WaitForText("is lending a hand.");
    Choose("Specialty Widget/Close");
    // Helping costs one hand and earns one heart at once. The token comes later by mail, when the
    // neighbour has collected the goods.
    EXPECT_EQ(Owned(TItemType::Heart), hearts + 1);
    EXPECT_EQ(MyAvatar().MyHandInfo->HandCount, hands - 1);
    CheckScreen("helping");

    SkipTime(Minutes(61));
    auto helped = SpecialtyMakerManager::Instance().Ctrls.GetOrNull(maker);
    for (bool hasShare : {false, true}) {
        // Sets the acceptance by hand and lets the maker redraw itself, so both cases are seen
        // without the neighbour having to answer.
        helped->Data->HanderAccept = hasShare;
        helped->ChangeProductState();
        Play(0.1f);
        auto bubbles = Spot("FactoryComplete Widget").Object()->Parent()->GetAllInChildren<TFollowObject>();
        // The bubbles of all makers share one parent, so each is matched by the object that it
        // follows.
        auto isAboveMaker = [&](auto& bubble) { return bubble->Target == helped->GetSceneObject(); };
        EXPECT_EQ(std::ranges::any_of(bubbles, isAboveMaker), hasShare) << "goods only wait for accepted helpers";
    }
    int tokens = Owned(TItemType::Ticket, ArtisanToken);
    Visit(Rules::Neighbours[2]);
    Visit(Rules::Neighbours[1]); // this neighbour has collected the honey by now
    Visit(Data().MyAvatarID);
    Choose("Main HUD Widget/MailBox");
    Tap("MailBox Widget/Tab/2/Off");
    WaitForText("Thank you for lending a hand!");
    CheckScreen("thanks");
    Choose("MailBox Widget/CollectAll");
    Choose("MailBox Widget/Close");
    EXPECT_EQ(Owned(TItemType::Ticket, ArtisanToken), tokens + 1);
}

TEST_F(CraftsPlay, AVisitorsScreenClosesWhenItsMakerIsPutAway) {
    const int64_t host = Rules::Neighbours[1];
    StartGrown();
    Visit(host);
    Choose(Spot("FieldDeco_PA00_SocialClick01").Object());
    WaitForText("Lend a hand here, and earn hearts.");
    // Read from the open screen, so that the neighbour puts away exactly the maker that the player
    // is looking at.
    int32_t maker = WidgetManager::Instance().Get<SpecialtyWidget>()->specialtyMakerNo;
    // Sent in the neighbour's name to the neighbour's own town. The open screen has lost its maker
    // then and has to close without a tap.
    service->HandleRequestFrom(host, host, *Rules::Make<Orvo::SpecialtyMakerRemoveReq>(maker));
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::Normal);
}

TEST_F(CraftsPlay, ShowsWhenThePlayerCanHelpAgain) {
    StartGrown([] {
        // Uses up every hand, however many there are.
        while (Rules::HelpingHands().Take()) {}
    });
    Visit(Rules::Neighbours[1]);
    int hearts = Owned(TItemType::Heart);
    Choose(Hives());
    Choose("Specialty Widget/Hand");
    // A tip appears instead of the help. The maker gets no helper and the player no hearts.
    EXPECT_TRUE(Spot("Hudtip Specialty").Object());
    EXPECT_EQ(HivesData().HanderId(), 0);
    EXPECT_EQ(Owned(TItemType::Heart), hearts);
    Back();
    WaitUntilCalm();
}

TEST_F(CraftsPlay, BeginnersCannotHelpAtAMaker) {
    // A new player's level is too low to help. The screen still opens and explains when that
    // changes.
    Start();
    Visit(Rules::Neighbours[1]);
    Choose(Hives());
    Tap("Specialty Widget/Hand");
    WaitForText("This opens at level 15.");
    Choose("Specialty Widget/Close");
    EXPECT_EQ(HivesData().HanderId(), 0);
}

TEST_F(CraftsPlay, TheHudDoesNotPointAtMakersThatAcceptNoHelp) {
    StartGrown();
    // Makers in this town take no help, so the icon must stay off although the player's level
    // would allow it.
    Visit(Rules::NpcTownId);
    EXPECT_FALSE(PointsAtMakers());
}

TEST_F(CraftsPlay, AnOfferOfHelpAppearsOnTheOpenScreen) {
    StartGrown();
    Choose(Hives());
    // Denies the first offer and accepts the second, from the same neighbour. A denial must
    // therefore leave the maker open to another offer.
    for (auto answer : {"Specialty Widget/Deny", "Specialty Widget/Accept"}) {
        service->HandleRequestFrom(Rules::Neighbours[2], player, *Rules::Make<Orvo::SpecialtyMakerHandReq>(1));
        WaitForText("would like to lend a hand.");
        // Holds the answer back while the screen is closed, opened again and tapped a second time.
        // The repeated reply must cause no error.
        service->Fail("SpecialtyMakerHanderConfirmReq", Fault::Parse("late:5*1"));
        Tap(answer);
        Back();
        Tap(Hives());
        Tap(answer); // the first response hasn't arrived yet
        WaitUntilCalm();
    }
    WaitForText("is lending a hand.");
    Back();

    Choose(InstanceID{IdentifierType::SpecialtyMaker, 2});
    Tap("Specialty Widget/Friend");
    // The offer arrives while the choice just made may still be on its way to the service, and its
    // data must not overwrite that choice.
    service->HandleRequestFrom(Rules::Neighbours[2], player, *Rules::Make<Orvo::SpecialtyMakerHandReq>(2));
    WaitForText("would like to lend a hand.");
    Choose("Specialty Widget/Deny");
    Choose("Specialty Widget/Close");
    EXPECT_EQ(Data().SpecialtyMakers.at(2)->HanderTargetType, Orvo::SpecialtyMakerHanderTargetType::Friend)
        << "as chosen just before the offer";
}

TEST_F(CraftsPlay, OffersOfHelpAppearAtOnceAndCanBeAcceptedTogether) {
    StartGrown();
    // Switched on before the events are recorded, because the test ends by comparing the log.
    GameConfig::Logging->UserLogToHub = true;
    LoggedEvents events;
    auto makers = New<List<Ref<SpecialtyMakerData>>>();
    for (int no : {1, 2}) {
        service->HandleRequestFrom(
            Rules::Neighbours[2], Data().MyAvatarID, *Rules::Make<Orvo::SpecialtyMakerHandReq>(no));
        makers.push_back(Data().SpecialtyMakers.at(no));
    }
    // Both offers have to be known to the client before they can be confirmed together.
    WaitUntil("both are helped", [&] { return makers[0]->HanderId() && makers[1]->HanderId(); });
    WaitForText("Mei would like to lend a hand");
    EXPECT_TRUE(Spot("ICON_3D_Profile").Object());
    NetworkHelper::SendSpecialtyMakerHanderConfirmAll(makers, /*handerAccept=*/true);
    WaitUntilCalm();
    EXPECT_TRUE(makers[0]->HanderAccept && makers[1]->HanderAccept);
    // One request confirms both offers, but each maker gets an entry of its own, in the order of
    // the list.
    EXPECT_EQ(events.Take(), (Texts{"SpecialtyMakerHanderConfirm SpecialtyRef:90101,HanderID:30001,Result:Accept",
                                 "SpecialtyMakerHanderConfirm SpecialtyRef:90201,HanderID:30001,Result:Accept"}));
}

TEST_F(CraftsPlay, AMakerProducesMoreOnItsBonusDay) {
    StartGrown();
    auto bonus = FindFirst(MyAvatar().SpecialtyBonusEvent, [](auto& event) { return event.GroupRef == 1; });
    ASSERT_TRUE(bonus);
    // Goes to two hours after the bonus begins, or two hours on from now if it has already begun:
    // with three hours to go it skips five. The two hours also let the current round finish.
    SkipTime(std::max(bonus->StartAt - ServerClock->Now(), TimeSpan()) + Hours(2));
    Choose(Hives());
    EXPECT_EQ(HivesData().ProductCount, 3);
    Choose(Hives());
    WaitForText("Makes more");
    // The height of the visible part of the texture serves as the fill level. It is below half at
    // first and full when the animation has ended.
    auto filled = [] { return Spot("Specialty Widget/Fill").Object()->Get<TextureView>()->uv.h; };
    EXPECT_LT(filled(), 0.5f);
    Play(4);
    EXPECT_EQ(filled(), 1);
    EXPECT_EQ(Spot("Specialty Widget/Lemur").Object()->position.x, 240) << "the lemur has come to watch";
    CheckScreen("a bonus");
    Choose("Specialty Widget/Close");
}

TEST_F(CraftsPlay, AMakerIsMoved) {
    GridPos hut;
    StartGrown([&] { // removes the neighbouring maker
        auto makers = Rules::MyTown().SpecialtyMakerList;
        // Taken before the maker is removed, so the freed spot is known to have room for the other
        // one.
        hut = {makers[1]->Pos->X, makers[1]->Pos->Y};
        Rules::Remove(makers, makers[1]);
    });
    PickUp(Hives());
    MoveFingerTo(hut);
    Release();
    Choose("MoveOutdoor Widget/Place");
    UIManager::Instance().ChangeToBasicState();
    // After a new login the position comes from the service, so the move has really been stored.
    LogInAgain();
    EXPECT_EQ(HivesData().GridPos, hut);
}

TEST_F(CraftsPlay, AMakerIsTakenToAnotherArea) {
    StartGrown([] { Rules::MyTown().TownRefList.push_back(MixerArea); });
    PickUp(Hives());
    Release();
    // Packs the maker for the journey. It is neither in this area nor in storage then, but listed
    // among the moving props until it is set down.
    Tap("MoveOutdoor Widget/Moving");
    UIManager::Instance().ChangeToBasicState();
    GoToMixerOf(Data().MyAvatarID);
    // Set down from the catalogue's tab for moved things, at a free spot of 3 by 3 cells near the
    // player.
    PlaceFromCatalogue(
        CatalogueTab::Moving, Beehives, GridSystem::Instance().GetRecommendPos(Player()->CurrentGridPos(), 3, 3));
    EXPECT_EQ(HivesData().TownRefID, MixerArea);
    EXPECT_TRUE(Data().GameSession->MovingProps->Infos.empty()) << "it has arrived";
}

TEST_F(CraftsPlay, AVisitorSeesTheCraftShopMove) {
    const int64_t host = Rules::Neighbours[2];
    StartGrown();
    Visit(host);
    auto shop = Data().GetBuilding<CraftShopData>();
    Vec3 before = Thing(IdentifierType::CraftShop).Object()->WorldPosition();
    // Two cells further along x. A cell is one unit wide in the world, so the building has to move
    // by 2 on the visitor's screen.
    auto pos = Rules::Make<Orvo::GrPos>(shop->LocalGridPos.gridX + 2, shop->LocalGridPos.gridY);
    service->HandleRequestFrom(
        host, host, *Rules::Make<Orvo::CraftShopMoveReq>(Rules::MainTownRef, pos, shop->Direction));
    WaitUntilCalm();
    EXPECT_NEAR(Thing(IdentifierType::CraftShop).Object()->WorldPosition().x, before.x + 2, 0.01f);
}

TEST_F(CraftsPlay, HelpMustBeDeclinedBeforeTheMakerIsPutAway) {
    StartGrown();
    SkipTime(Minutes(61));
    // Collecting starts a new round, in which a neighbour offers to help. That pending offer is
    // what keeps the maker from being stored.
    Choose(Hives());
    PickUp(Hives());
    Release();
    Tap("MoveOutdoor Widget/Store");
    WaitForText("It can't be put away while somebody is lending a hand.");
    UIManager::Instance().ChangeToBasicState();
    WaitUntilCalm();
    // The portrait above the maker leads to the profile of whoever offers help.
    Tap(Spot("ICON_3D_Profile").Object());
    WaitUntilCalm();
    EXPECT_EQ(WidgetManager::Instance().Get<SocialInfoWidget>()->avatarID, HivesData().HanderId());
    Back();
    Choose(Hives());
    Choose("Specialty Widget/Deny");
    Choose("Specialty Widget/Close");
    EXPECT_EQ(HivesData().HanderId(), 0);
    EXPECT_FALSE(Spot("ICON_3D_Profile").Object());
}

TEST_F(CraftsPlay, TheCraftShopIsFinishedForCrystals) {
    StartGrown([] {
        Rules::MyTown().CraftShop->State = Orvo::CraftShopState::WaitForBuild;
        // The remaining 19 minutes cost 4 crystals, and the taps below find their buttons by that
        // price.
        Rules::MyTown().CraftShop->BuildAt = Rules::Now() + Minutes(19);
    });
    int crystals = Owned(TItemType::Crystal);
    Choose(Thing(IdentifierType::CraftShop));
    Tap(Labelled("4"));
    Tap(Labelled("4"));
    Tap("Tutorial Guide Widget/Skip");
    WaitForNormalPlay();
    // Leaves time for an arrow to appear, in case the skipped tutorial were still running.
    Play(2);
    EXPECT_FALSE(IsShown(ArrowWidget::InTown)) << "the tutorial was skipped before its arrow appeared";
    EXPECT_EQ(Owned(TItemType::Crystal), crystals - 4);
    EXPECT_EQ(Data().GetBuilding<CraftShopData>()->BuildingState, Orvo::CraftShopState::Normal);
}

TEST_F(CraftsPlay, TheCraftShopIsBuiltAndItsKeeperExplainsIt) {
    GridPos lawn;
    StartGrown([&] {
        // Takes the shop out of the town but keeps it in hand, so that its former position can
        // still be read for the new one.
        auto shop = std::exchange(Rules::MyTown().CraftShop, nullptr);
        lawn = {shop->Pos->X, shop->Pos->Y};
    });
    int hearts = Owned(TItemType::Heart);
    PlaceFromCatalogue(CatalogueTab::Building, CraftShopRow, lawn);
    EXPECT_EQ(Owned(TItemType::Heart), hearts - 50);
    // Longer than the building takes. The next tap opens the finished shop, and its keeper's
    // tutorial follows.
    SkipTime(Minutes(21));
    Choose(Thing(IdentifierType::CraftShop));
    EXPECT_EQ(Data().GetBuilding<CraftShopData>()->BuildingState, Orvo::CraftShopState::Normal);

    TapWhenPointedAt(Thing(IdentifierType::CraftShop));
    Choose(ActionButtonID::BuildingEnter);
    HearOut("I'm Willow");
    TapWhenPointedAt(Thing(IdentifierType::CraftMaking));
    // These four lines follow each other without any other action, and the arrow to the design
    // appears only after the last.
    for (auto words :
        {"This is the workbench", "you choose what to make", "uses up others of its kind", "takes a design"})
        HearOut(words);
    CheckScreen("a design is pointed at");
    TapWhenPointedAt("Craft Shop Widget/Recipe", ArrowWidget::OnWidget);
    Play(0.5f); // until the next tap is accepted
    Tap("Craft Shop Widget/Go");
    HearOut("I have drawn all of these");
    TapWhenPointedAt("Craft Design Widget/Close", ArrowWidget::OnWidget);
    HearOut("once more");
    // The tutorial leads to the workbench a second time, now to show where missing materials come
    // from instead of designs.
    TapWhenPointedAt(Thing(IdentifierType::CraftMaking));
    HearOut("Are clothes or furniture missing?");
    TapWhenPointedAt("Craft Shop Widget/Mat_1", ArrowWidget::OnWidget);
    Play(0.5f);
    Tap("Craft Shop Widget/Go");
    HearOut("My orders bring you");
    TapWhenPointedAt("WillowOrder Buy Widget/Close", ArrowWidget::OnWidget);
    HearOut("That's all");
    WaitForNormalPlay();
    EXPECT_FALSE(CutsceneManager::Instance().StartTriggerTutorial("CraftShop", CraftShopRow)) << "it plays once";
}

TEST_F(CraftsPlay, TheWorkbenchExplainsWhatADesignNeeds) {
    StartGrown();
    EnterCraftShop();
    CheckScreen("inside");
    // Both machines stand in the shop with a lock above them. A tap only tells that they are for
    // show.
    for (auto machine : {IdentifierType::CraftEvolution, IdentifierType::CraftDismantle}) {
        EXPECT_TRUE(Thing(machine).Object()->Get<LevelLock>()->Icon()->Active());
        Tap(Thing(machine));
        WaitForText("Just for show");
        WaitUntilCalm();
    }
    Choose(Thing(IdentifierType::CraftMaking));
    CheckScreen("clothes");
    Tap("Craft Shop Widget/Mat_1");
    Tap("Craft Shop Widget/Go");
    // Going for a missing material has left the workbench, so it must be opened again afterwards.
    Choose("WillowOrder Buy Widget/Close"); // the button has led to Willow's orders
    Choose(Thing(IdentifierType::CraftMaking));
    Tap("Craft Shop Widget/Tab/1/Off");
    PressLong("Craft Shop Widget/Grid/1");
    EXPECT_TRUE(Spot("Tooltip Furniture Item").Object());
    CheckScreen("furniture explained");
    Release();

    Tap("Craft Shop Widget/Tab/2/Off");
    Tap("Craft Shop Widget/Recipe");
    CheckScreen("the way to its design");
    Tap("Craft Shop Widget/Tooltip/Close");
    // The same button has two uses: a tap, as just before, shows the way to the design, while a
    // long press explains it and must not open that way on release.
    PressLong("Craft Shop Widget/Recipe");
    EXPECT_TRUE(Spot("Tooltip Storage Item").Object());
    Release();
    Play(0.5f);
    EXPECT_FALSE(Spot("Craft Shop Widget/Go").Object()) << "the long press explained the design instead";
    // Furniture and clothes have separate preview stages. The tab that is open decides which
    // camera exists, and closing the workbench removes both.
    EXPECT_TRUE(Spot("PropStore Camera").Object());
    Tap("Craft Shop Widget/Tab/0/Off");
    EXPECT_TRUE(Spot("Social Avatar Camera").Object());
    // Reads the figure anew each time, because choosing other clothes may replace it.
    auto facing = [] { return LookViews::Instance().AvatarFigure()->Angles().y; };
    float before = facing();
    Drag("Craft Shop Widget/Preview", "Craft Shop Widget/Recipe");
    float turned = facing();
    EXPECT_GT(std::abs(turned - before), 5) << "dragging turns the character who wears the clothes";
    Tap("Craft Shop Widget/Grid/1");
    EXPECT_NEAR(facing(), turned, 0.1f) << "the direction stays the same in the next clothes";
    Choose("Craft Shop Widget/Close");
    for (auto stage : {"PropStore Camera", "Social Avatar Camera"}) EXPECT_FALSE(Spot(stage).Object()) << stage;

    Choose(Thing(IdentifierType::CraftMaking));
    Tap("Craft Shop Widget/Tab/1/Off");
    PressLong("Craft Shop Widget/Grid/1");
    constexpr int SecondFinger = 1;
    // Closes the list with a second finger while the first still holds an item down. The
    // explanation must not outlive the list that it belongs to.
    Input->Press(Spot("Craft Shop Widget/Close").AimToTouch().pixel, SecondFinger);
    // One step between press and release, so that the game sees the finger down before it goes up.
    Step();
    Input->Release(SecondFinger);
    Play(1);
    Release();
    EXPECT_FALSE(Spot("Craft Shop Widget").Object());
    EXPECT_FALSE(Spot("Tooltip Furniture Item").Object()) << "it closes with the list";
}

TEST_F(CraftsPlay, ADesignIsBoughtOnceAndUsedUpWithItsMaterials) {
    // Gives away every design of this kind, so that the product can't be made before one has been
    // bought.
    StartGrown([] {
        Rules::Spend(
            Rules::Stock::Ticket, FlowerTowerDesign, Rules::OwnedCount(Rules::Stock::Ticket, FlowerTowerDesign));
    });
    // Returns coins, pots, tulip beds and flower towers, in this order. The comparison at the end
    // of the test relies on the positions.
    auto stock = [] {
        return std::vector{Owned(TItemType::Coin), Owned(TItemType::Artifact, FlowerPot),
            Owned(TItemType::Artifact, TulipBed), Owned(TItemType::Artifact, FlowerTower)};
    };
    auto before = stock();
    GameConfig::Logging->UserLogToHub = true;
    LoggedEvents events;
    EnterCraftShop();
    Choose(Thing(IdentifierType::CraftMaking));
    Tap("Craft Shop Widget/Tab/2/Off");
    Tap("Craft Shop Widget/Grid/4");
    EXPECT_TRUE(Spot("Craft Shop Widget/Grid/4/Select").Object());
    Tap("Craft Shop Widget/Recipe");
    Choose("Craft Shop Widget/Go");
    CheckScreen("designs");
    // Three quick taps may buy only one design: the log shows a single price of 200, and the text
    // tells that the player has 1.
    Tap("Craft Design Widget/Button", /*times=*/3);
    WaitForText("A new design for your craft shop!");
    Play(1);
    CheckScreen("a design is bought");
    WaitForText("You have 1.");
    WaitUntilCalm();
    EXPECT_EQ(
        events.Take().front(), "CoinChanged SourceRef:CraftShopDesignBuy,Delta:-200,Total:900800,CraftDesignRef:5105");
    Choose("Craft Design Widget/Close");

    Choose(Thing(IdentifierType::CraftMaking));
    Tap("Craft Shop Widget/Tab/2/Off");
    Tap("Craft Shop Widget/Category");
    CheckScreen("categories");
    Tap(Labelled("Plants"));
    // The filter leaves one product, which takes the first place in the grid, so the second place
    // has to be missing.
    EXPECT_FALSE(Spot("Craft Shop Widget/Grid/1").Object()) << "only one is a plant";
    CheckScreen("ready to craft");
    service->Fail("CraftShopItemBuyReq", Fault::Parse("late:1"));
    Tap("Craft Shop Widget/Button");
    WaitForNormalPlay();
    // The design cost 200 and the crafting 100, so 300 coins are gone in all. The log agrees:
    // 900800 after the design and 900700 after the crafting.
    EXPECT_EQ(stock(), (std::vector{before[0] - 200 - 100, before[1] - 2, before[2] - 1, before[3] + 1}));
    // Crafting uses up the design as well, so another tower would need a new one.
    EXPECT_EQ(Owned(TItemType::Ticket, FlowerTowerDesign), 0);
    EXPECT_EQ(
        events.Take().front(), "CoinChanged SourceRef:CraftShopItemBuy,Delta:-100,Total:900700,CraftDesignRef:5105");

    // The keeper offers the same designs as the workbench, by a way of her own.
    Tap(Thing(IdentifierType::Npc, Willow));
    Choose(ActionButtonID::CraftShop);
    Choose("Craft Design Widget/Close");
}

TEST_F(CraftsPlay, OpensTheShopIfThePlayerCannotAffordADesignOrItsProduct) {
    // With neither coins nor hearts, both crafting and buying a design must lead to the shop and
    // not fail.
    StartGrown([] { Rules::Me().AvatarMoney->Coin = Rules::Me().AvatarMoney->Heart = 0; });
    EnterCraftShop();
    Choose(Thing(IdentifierType::CraftMaking));
    Tap("Craft Shop Widget/Tab/2/Off");
    Tap("Craft Shop Widget/Button");
    Choose("Multi Shop Widget/Close");
    Choose("Craft Shop Widget/Close");
    Tap(Thing(IdentifierType::Npc, Willow));
    Choose(ActionButtonID::CraftShop);
    Tap("Craft Design Widget/Button");
    Choose("Multi Shop Widget/Close");
    Choose("Craft Design Widget/Close");
}

TEST_F(CraftsPlay, CraftingUsesClothesFromTheCabinet) {
    constexpr int Beanie = 10402;
    StartGrown([] {
        // One hat lies in the cabinet and one is carried. Only the first counts as material, so
        // the test can tell which of them was used.
        Rules::Me().ClothCabinetItemList = {Rules::Make<Orvo::ClothCabinetItem>(Beanie, 1)};
        Rules::Gain(Rules::Stock::Equipment, Beanie, 1); // the player carries this one
    });
    EnterCraftShop();
    int coins = Owned(TItemType::Coin);
    // Refuses only the first attempt, which must cost nothing. The same taps go through
    // afterwards.
    service->Fail("CraftShopItemBuyReq", Fault::Parse("OverflowClothBag*1"));
    Choose(Thing(IdentifierType::CraftMaking));
    Tap("Craft Shop Widget/Button");
    WaitForText("You have as many clothes with you as you can carry.");
    WaitForNormalPlay();
    EXPECT_EQ(Owned(TItemType::Coin), coins);

    Choose(Thing(IdentifierType::CraftMaking));
    Tap("Craft Shop Widget/Button");
    // The work is shown only for a while, so this catches it under way before the test waits for
    // normal play again.
    WaitUntil("the keeper is at work", [] { return bool(Spot("Making/Working").Object()); }, 20);
    EXPECT_TRUE(Thing(IdentifierType::Npc, Willow).Object()->GetInChildren<ClipPlayer>()->IsPlaying("storage01"));
    CheckScreen("being made");
    WaitForNormalPlay();
    EXPECT_EQ(MyAvatar().GetEquipmentCountInClothCabinet(Beanie), 0);
    EXPECT_EQ(Owned(TItemType::Coin), coins - 60);
    Choose(Thing(IdentifierType::CraftMaking));
    EXPECT_FALSE(Spot("Craft Shop Widget/Sign").Object()) << "the hat that the player carries doesn't count";
    Choose("Craft Shop Widget/Close");
}

TEST_F(CraftsPlay, ARequestDoesNotKeepItsClosedScreenAlive) {
    StartBesideOwnMixer();
    Choose(Thing(IdentifierType::ArtifactMixer));
    Tap("ArtifactMixer Widget/Slots/2/Lock");
    Choose("ArtifactMixer Widget/Slots/2/Lock");
    // The request must really have gone through, or the rest of the test would say nothing about
    // screens kept alive by one.
    ASSERT_EQ(Data().ArtifactMixers.at(1)->SlotCount, 3);
    Back();
    Play(float(Scene::holdSeconds) + 5); // after that time, the log reports destroyed objects that are still referenced
}

TEST_F(CraftsPlay, DecorationsAreMixedOnce) {
    StartBesideOwnMixer();
    TeleportTo({-4, -5});
    // The mixer stands between the player and this spot, so a straight path is blocked.
    Choose(GridPos(4, -5));
    EXPECT_LT(DistanceTo(GridPos(4, -5)), 0.7f) << "the player walks round the mixer";

    auto mixer = Data().ArtifactMixers.at(1);
    int pots = Owned(TItemType::Artifact, FlowerPot), crystals = Owned(TItemType::Crystal);
    Choose(Thing(IdentifierType::ArtifactMixer));
    // Refuses the first request for a slot. The mixer must keep its two slots and not stay locked,
    // or the second attempt below couldn't succeed.
    service->Fail("ArtifactMixerSlotAddReq", Fault::Parse("UnderflowCrystal*1"));
    Tap("ArtifactMixer Widget/Slots/2/Lock");
    Choose("ArtifactMixer Widget/Slots/2/Lock");
    EXPECT_EQ(mixer->SlotCount, 2);
    EXPECT_FALSE(mixer->IsLocked());
    // Removes the errors that the intended refusal has reported, so they don't count against the
    // rest of the test.
    TakeErrors();

    Choose(Thing(IdentifierType::ArtifactMixer));
    Tap("ArtifactMixer Widget/Slots/2/Lock");
    Choose("ArtifactMixer Widget/Slots/2/Lock");
    auto turns = [] { return Spot("ArtifactMixer Widget/Button/Icon").Object()->Get<RotationTween>()->Enabled(); };
    EXPECT_FALSE(turns());
    // Three slots are open by now, so the fourth tap finds no room. Emptying one slot then leaves
    // the two pots that the mixer uses up.
    for (int taps = 0; taps < 4; ++taps) Tap("ArtifactMixer Widget/Grid/0");
    Tap("ArtifactMixer Widget/Slots/1/Open");
    WaitForText("5%");
    EXPECT_TRUE(turns());
    CheckScreen("two pots");
    Row<Blueprint::ArtifactMixerSlot>(2)->BonusValue = 400; // makes sure that the result is a decoration
    service->Fail("ArtifactMixerItemAddReq", Fault::Parse("late:1"));
    Tap("ArtifactMixer Widget/Button");
    Choose(Thing(IdentifierType::ArtifactMixer)); // before the response: must not open an outdated screen
    EXPECT_EQ(Owned(TItemType::Artifact, FlowerPot), pots - 2);
    EXPECT_TRUE(Spot("ArtifactMixer/particle").Object()) << "the mixer is working";

    Choose(Thing(IdentifierType::ArtifactMixer));
    CheckScreen("mixing");
    // The two taps together finish the mix once, for 12 crystals.
    Tap("ArtifactMixer State Widget/Crystal");
    Choose("ArtifactMixer State Widget/Crystal");
    // 5 for the third slot and 12 for finishing early. The refused slot must not have cost
    // anything.
    EXPECT_EQ(Owned(TItemType::Crystal), crystals - 5 - 12);
    Play(1);
    EXPECT_TRUE(Spot("ArtifactMixer Complete").Object());
    EXPECT_FALSE(Spot("ArtifactMixer/particle").Object());
    CheckScreen("done");

    // Has to hold before the next line, which reads the reward as a decoration.
    ASSERT_EQ(mixer->RewardType, Orvo::ArtifactMixerRewardType::Artifact);
    TItem reward = TItem::Of(TItemType::Artifact, *mixer->RewardItem);
    // Counted only now, because the result may be another pot, of which two have just been used
    // up.
    int held = reward.OwnedCount();
    Choose(Thing(IdentifierType::ArtifactMixer));
    CheckScreen("the result");
    Choose("ArtifactMixer Reward Widget/OK");
    EXPECT_EQ(reward.OwnedCount(), held + reward.count);
    EXPECT_FALSE(Spot("ArtifactMixer Complete").Object());
}

TEST_F(CraftsPlay, AVisitorsHelpShowsInTheOpenScreen) {
    StartBesideOwnMixer([](auto& mixer) {
        mixer.State = Orvo::ArtifactMixerState::Processing;
        // Help takes 15 minutes off. Of two hours, 1h 45m are left, and since a moment has passed
        // by then the screen shows 1h 44m.
        mixer.FinishAt = Rules::Now() + Hours(2);
    });
    Choose(Thing(IdentifierType::ArtifactMixer));
    service->HandleRequestFrom(Rules::Neighbours[2], Data().MyAvatarID, *Rules::Make<Orvo::ArtifactMixerHelpReq>(1));
    WaitForText("1h 44m");
    CheckScreen("helped");
    EXPECT_TRUE(Spot("ArtifactMixer State Widget/Slots/0").Object());
    Choose("ArtifactMixer State Widget/Close");

    SkipTime(Hours(2));
    Visit(player);
    Tap("Main HUD Widget/MultiTown");
    Tap("Main HUD Widget/17_ArtifactMixer");
    Play(0.5f);
    // Choosing the mixer in the menu points at the area where it stands, since the player is in
    // the first one.
    EXPECT_EQ(WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget)->Target(),
        Spot("Main HUD Widget/Towns/2").Object());
    GoToMixerOf(player);
    Choose(Thing(IdentifierType::ArtifactMixer));
    Choose("ArtifactMixer Reward Widget/OK");
    EXPECT_TRUE(Data().ArtifactMixers.at(1)->HelperIdList.empty()) << "the next mix starts without helpers";
}

TEST_F(CraftsPlay, HelpingWithAMixerNeedsAToken) {
    StartGrown([] {
        // Uses up the tokens for helping at mixers. The tap must then explain itself and leave the
        // mixer without a helper.
        while (Rules::TokensOf(Blueprint::TokenType::ArtifiactMixerHelp).Take()) {}
    });
    GoToMixerOf(Rules::Neighbours[2]);
    Tap(Thing(IdentifierType::ArtifactMixer));
    WaitForText("You can't help again just yet.");
    EXPECT_EQ(Data().ArtifactMixers.at(1)->HelperIdList.size(), 0);
}

TEST_F(CraftsPlay, ANeighboursMixerCanBeHelpedOnlyOnce) {
    StartGrown();
    GoToMixerOf(Rules::Neighbours[2]);
    auto mixer = Data().ArtifactMixers.at(1);
    // Copies the time as it is before the help, since the mixer's own value changes with it.
    DateTime finishAt = mixer->FinishAt.Get();
    int tokens = Owned(TItemType::Ticket, ArtisanToken);
    Choose(Spot("FieldDeco_BoxCell_SocialClick01").Object());
    // The first help came through the icon, and this second attempt goes through the mixer itself.
    // It must change nothing more.
    Tap(Thing(IdentifierType::ArtifactMixer));
    WaitForText("This mixer needs no help right now.");
    // Exactly 15 minutes earlier and one token more, so the second attempt counted for nothing.
    EXPECT_EQ(mixer->FinishAt.Get(), finishAt - Minutes(15));
    EXPECT_EQ(Owned(TItemType::Ticket, ArtisanToken), tokens + 1);
    EXPECT_FALSE(Spot("FieldDeco_BoxCell_SocialClick01").Object());
}
}
