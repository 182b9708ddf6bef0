// Letters, parcels, roses and gifts on the street: the player picks them up at home and leaves them on visits.
#include "characters/movement/company.h"
#include "characters/players/player_character.h"
#include "characters/states/character_state_idle.h"
#include "core/game/game_manager.h"
#include "engine/app/application.h"
#include "engine/assets/new_file.h"
#include "platform/in_game_tools.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/mail.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "recording_server.h"
#include "services/rules/people/left_things.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/town/field_object_data.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "world/environment/sky_manager.h"
#include "world/pickups/letter_manager.h"
#include "world/pickups/treasure_box_manager.h"

namespace mail_play {
// Plays mail scenarios through the game's own screens: the tests tap widgets and things in town,
// then compare the client's counts and warnings with what should have happened. A test usually
// prepares the service through Rules in the function it gives to its start call, and then acts at
// home or on a visit. Some tests change the service behind the client's back, or make a request
// fail, to see that the screen recovers and nothing is paid twice. The audit complements this by
// gathering what client and service each hold, under the same kind and number, so that differences
// show up.
static constexpr int wheat = 20101, stamp = 6000, pinkRose = 7000, redBud = 7001, redRose = 7002;
// This neighbour both sends the things found at home and is the host in the visiting tests.
static constexpr int64_t giver = Rules::Neighbours[0];

// Leaves out what expires soon: the client fades it out, but the service removes it only at the next arrival.
AUDIT(WhatOthersHaveLeft) {
    auto& data = DataManager::Instance();
    // The same limit has to filter both sides, or a thing would be listed on one side and missing
    // on the other. If it is 12:00:00, a letter that goes at 12:00:30 is left out and one that
    // goes at 12:00:31 is compared.
    DateTime soon = Rules::Now() + Seconds(30);
    for (auto& [no, letter] : data.Letters)
        if (letter->RemoveAt > soon) audit.AddClientValues("letter", no, letter->State);
    for (auto& letter : Rules::Town().LetterList)
        if (letter->WillRemoveAt > soon) audit.AddServiceValues("letter", letter->LetterNo, letter->State);
    // A parcel has two states to compare, because it stays on the street after its goods have been
    // taken out.
    for (auto& [no, parcel] : data.Packages)
        if (parcel->RemoveAt > soon) audit.AddClientValues("parcel", no, parcel->State, parcel->ItemState);
    for (auto& parcel : Rules::Town().PackageList)
        if (parcel->WillRemoveAt > soon)
            audit.AddServiceValues("parcel", parcel->PackageNo, parcel->State, parcel->ItemState);
    // Roses are compared without a time limit, by their number and the kind of posy.
    for (auto& [no, posy] : data.Posies) audit.AddClientValues("roses", no, posy->PosyRefID);
    for (auto& posy : Rules::Town().PosyList) audit.AddServiceValues("roses", posy->PosyNo, posy->PosyRef);
    for (auto& [no, gift] : data.FriendGifts)
        if (gift->WillRemoveAt > soon) audit.AddClientValues("gift", no, gift->State);
    for (auto& gift : Rules::Town().FriendGiftList)
        if (gift->WillRemoveAt > soon) audit.AddServiceValues("gift", gift->FriendGiftNo, gift->State);
    // A controller that stays locked, for example after a refused request, could not be used again
    // although all values agree. So the locks are checked apart from the values.
    audit.CheckAllUnlocked("letter", LetterManager::Instance().Ctrls);
    audit.CheckAllUnlocked("parcel", PackageManager::Instance().Ctrls);
    audit.CheckAllUnlocked("posy", PosyManager::Instance().Ctrls);
    audit.CheckAllUnlocked("gift", DailyGiftManager::Instance().Ctrls);
}

class MailPlay : public PlayTest {
protected:
    // A place where guests can leave things. The advert letter is shown here too.
    const GridPos street{-24, -19};

    // Reads the client's count, so expectations built on it also show that the client has taken
    // over the result. Stamps and roses are both tickets.
    static int Held(int ticket) { return MyAvatar().Ticket->GetCount(ticket); }
};

TEST_F(MailPlay, ThingsThatNeighboursHaveLeftArePickedUpAtHome) {
    // Adds just the parcel and the roses. The letter and the gifts that are tapped below already
    // belong to the grown town.
    StartGrown([] {
        Rules::LeaveParcel(giver, {1, Rules::FindFreePlaceOnStreet()}, wheat, 3, "For your cow");
        Rules::LeaveRoses(giver, {1, Rules::FindFreePlaceOnStreet()}, Rules::LargestPosyFor(redBud, 2), 2);
    });
    CheckScreen("on the street");
    // There is no wait between the two taps: the letter must still open properly when an impatient
    // player taps it again.
    for (int tappedTwice = 0; tappedTwice < 2; ++tappedTwice) Tap(Thing(IdentifierType::Letter));
    WaitForText("Disappears in 23h");
    WaitUntilCalm();
    CheckScreen("a letter");
    // Looking at the sender's profile must lead back to the open letter, so its remaining time is
    // awaited a second time.
    Tap("Letter Widget/Profile");
    WaitUntilCalm();
    Choose("SocialInfo Widget/Close");
    WaitForText("Disappears in 23h");
    Tap("Letter Widget/Message");
    EXPECT_FALSE(Spot("Letter Widget/Menu/Translate").Object()) << "there is no translation service";
    Back();
    // Kept for the end of the test, which waits for this very letter to vanish. This relies on the
    // opened letter being the first in the map.
    int64_t read = Data().Letters.begin()->first;
    Choose("Letter Widget/Close");
    EXPECT_EQ(Data().Letters.at(read)->State, Orvo::LetterState::Read);

    int coins = MyAvatar().Money->Coin();
    // Delays one response, so that the pick-up animation ends before the gift can open. The second
    // tap falls into this gap and must not make the gift open once more after it has been taken.
    service->Fail("FriendGiftReadReq", Fault::Parse("late:2*1"));
    Tap(Thing(IdentifierType::DailyGift));
    WaitFor(Orvo::E_CHARACTER_STATE::PICK_UP);
    WaitFor(Orvo::E_CHARACTER_STATE::IDLE);
    Tap(Thing(IdentifierType::DailyGift)); // again, because nothing has opened yet
    Choose("Daily Gift Widget/Take");
    EXPECT_EQ(State(), UIState::Normal) << "the gift isn't offered again";
    EXPECT_GE(MyAvatar().Money->Coin(), coins + 20);
    EXPECT_EQ(DailyGiftManager::Instance().Ctrls.Count(), 2) << "each neighbour has left one";

    int grains = MyAvatar().GetStuffCount(wheat);
    Tap(Thing(IdentifierType::Package));
    WaitForText("For your cow");
    WaitUntilCalm();
    CheckScreen("a parcel");
    // Only the first attempt is refused. The parcel still exists on the service, so it can be
    // opened again, and the count of wheat must then have grown by 3 in total.
    service->Fail("PackageItemCollectReq", Fault::Parse("BadPackageNo*1")); // as if it had been open for a month
    Tap("Package Widget/ReceiveButton");
    WaitForText("It is not there any more");
    WaitUntilCalm();
    Choose(Thing(IdentifierType::Package));
    Choose("Package Widget/ReceiveButton");
    EXPECT_EQ(MyAvatar().GetStuffCount(wheat), grains + 3);
    // Taking the goods doesn't remove the parcel. It stays without its receive button and with an
    // empty look until it is deleted.
    EXPECT_FALSE(Spot("Package Widget/ReceiveButton").Object());
    EXPECT_TRUE(FindInScene("ParcelPostA03")) << "it looks empty";
    Choose("Package Widget/Delete");
    EXPECT_TRUE(Data().Packages.empty()) << "an empty parcel is deleted without a question";

    Tap(Thing(IdentifierType::Posy));
    WaitForText("From");
    WaitUntilCalm();
    CheckScreen("roses");
    // Counts red roses, although buds were left: two of 7001 are given, and two of 7002 arrive.
    int roses = Held(redRose);
    Choose("Rose Gift Widget/Take");
    EXPECT_EQ(Held(redRose), roses + 2) << "the buds have opened";

    // The client now gets its state from the service again, so a count of 2 shows that the service
    // has recorded the collected gift as well.
    LogInAgain();
    EXPECT_EQ(DailyGiftManager::Instance().Ctrls.Count(), 2) << "the collected one doesn't come back";
    Choose(Thing(IdentifierType::DailyGift));
    // 1.1 days are 26.4 hours, more than the 23 hours and some minutes that a new thing has left.
    // The open screen therefore offers a gift that has expired, and taking it must be refused.
    FullGameTest::Skip(Days(1.1)); // while it is open
    Tap("Daily Gift Widget/Take");
    WaitForText("It is not there any more");
    WaitUntilCalm();
    WaitUntil("the letter is gone", [&] { return !Data().Letters.contains(read); });
}

TEST_F(MailPlay, ALetterIsReadOnlyIfItIsPickedUpAndStillThere) {
    StartGrown();
    const int64_t no = Data().Letters.begin()->first;
    Tap(Thing(IdentifierType::Letter));
    WaitFor(Orvo::E_CHARACTER_STATE::PICK_UP);
    // Breaks off the picking up halfway. The letter counts as read only after the animation has
    // run its course, so it must remain unread here.
    Player()->ChangeState(New<CharacterStateIdle>(), /*reset=*/true);
    WaitUntilCalm();
    EXPECT_EQ(Data().Letters.at(no)->State, Orvo::LetterState::Unread) << "the player stopped before picking it up";

    Tap(Thing(IdentifierType::Letter));
    // Only the service forgets the letters. The client still shows the one that the player is
    // about to pick up, and learns from the response that it has gone.
    RunOnService([] { Rules::Town().LetterList.clear(); });
    WaitUntil("it is reported", [] { return WidgetManager::Instance().lastWarningMessage == "Alert_GoneMeanwhile"; });
    WaitUntilCalm();
    EXPECT_FALSE(Thing(IdentifierType::Letter).Object());
}

TEST_F(MailPlay, ALetterCanBeTranslatedAndReported) {
    constexpr char words[] = "Deine Gans ist los!", inEnglish[] = "Your goose is loose!";
    RecordingServer translator;
    translator.SetOkResponse(R"({"translation":{"targetText":"Your goose is loose!"}})");
    // Points the game to the recording server, and is written before the game starts. Without such
    // a server the menu has no Translate entry, as the first test checks.
    WriteFile(Application::DataFolder() + "/deployment.ini", "NLPTranslateUrl=" + translator.Url("/") + "\n");
    int64_t no = 0;
    StartGrown([&] {
        Rules::LeaveLetter(giver, {1, Rules::FindFreePlaceOnStreet()}, words);
        // The grown town has a letter already, so this one is tapped by its number and not just by
        // its type.
        no = Rules::Town().LetterList.back()->LetterNo;
    });
    Tap(InstanceID{IdentifierType::Letter, no});
    WaitForText(words);
    WaitUntilCalm();
    // Switches to the translation, back to the original words and to the translation again. The
    // third round must reuse the text from the first, which is why one request is expected
    // afterwards.
    for (bool isTranslated : {true, false, true}) {
        Tap("Letter Widget/Message");
        if (isTranslated) CheckScreen("what can be done with its words");
        Tap("Letter Widget/Menu/Translate");
        WaitUntil("the text changes", [&] { return IsTextShown(isTranslated ? inEnglish : words); });
    }
    EXPECT_EQ(translator.TakeRequests().size(), 1u) << "one translation is enough";
    Tap("Letter Widget/Message");
    Choose("Letter Widget/Menu/Report");
    WaitForText("Rosa");
    CheckScreen("a report");
    Choose("Report Widget/Close");
}

TEST_F(MailPlay, ANoticeIsNewUntilItIsRead) {
    StartGrown();
    // An empty record of read notices makes the notice count as new, whatever was stored before.
    Data().Local->SetDictionary(PlayerLocalData::Key::Notice_Mail_Data, std::map<int64_t, DateTime>());
    for (bool isNew : {true, false}) {
        Choose("Main HUD Widget/MailBox");
        // On the second round the tab of the notices isn't selected when the mailbox opens, so it
        // has to be tapped first.
        if (!isNew) Choose("MailBox Widget/Tab/0/Off");
        EXPECT_EQ(bool(Spot("MailBox Widget/NoticeView/New").Object()), isNew);
        CheckScreen(isNew ? "a notice" : "an old one");
        Choose("MailBox Widget/NoticeView");
        CheckScreen("its words");
        Choose("MailBox Notice Widget/Close");
        Choose("MailBox Widget/Close");
    }
}

TEST_F(MailPlay, ALetterForAnAdvertPaysEvenIfNoneIsAvailable) {
    constexpr int letterAdvert = 3;
    Start();
    // Chooses the advert whose row also supplies the expected coins, so a change of the amount in
    // the table doesn't break the test.
    GameManager->Tools->ads->letterAdvertRef = Row<Blueprint::Advert>(letterAdvert);
    LetterManager::Instance().ShowAdvertLetter(street);
    const int coins = MyAvatar().Money->Coin();
    Choose(Thing(IdentifierType::LetterAdvert));
    // The warning and the payment belong together: the player is told that there is no advert, and
    // still gets the coins.
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_OutOfAdvert");
    EXPECT_EQ(MyAvatar().Money->Coin() - coins, Row<Blueprint::Advert>(letterAdvert)->Coin);
    WaitUntil("the letter has gone", [] { return !LetterManager::Instance().Advert(); });
}

TEST_F(MailPlay, AGuestLeavesALetterGoodsRosesAndAGift) {
    StartGrown([] {
        Rules::Gain(Rules::Stock::Ticket, stamp, 1);
        Rules::Gain(Rules::Stock::Ticket, pinkRose, 250);
        Rules::GainEvenIfFull(wheat, 5);
    });
    Visit(giver);
    TeleportTo(street);
    const int papers = MyAvatar().LetterPaper->LetterPaperCount, stamps = Held(stamp), roses = Held(pinkRose);
    Tap("Main HUD Widget/5-Letter");
    CheckScreen("the tip of the letters");
    Tap("Hudtip Letter/write");
    Tap("Letter Widget/Field");
    Type("Hello [ff0000]Rosa");
    WaitUntilCalm();
    CheckScreen("writing");
    MyAvatar().ParentControlMode = Orvo::ParentControlMode::ProtectLetterPackage; // only concerns the player's own town
    Choose("Letter Widget/OK");
    EXPECT_EQ(LetterManager::Instance().Ctrls.Count(), 1);
    // Measures the distance to the letter along the camera's horizontal axis. Standing one unit to
    // the left or right gives -1 or 1, which both pass; standing straight in front of the letter
    // or behind it gives 0 and fails.
    const Vec3 letter = Thing(IdentifierType::Letter).Object()->WorldPosition();
    EXPECT_NEAR(std::abs(Dot(Player()->object->WorldPosition() - letter, Company::CameraRight())), 1, 0.1f)
        << "a reader stands there, and hides nobody";
    MyAvatar().ParentControlMode = Orvo::ParentControlMode::None;
    EXPECT_EQ(MyAvatar().LetterPaper->LetterPaperCount, papers - 1);

    Tap("Main HUD Widget/7-Package");
    Tap("Hudtip Package/write");
    Tap("Package Widget/SelectButton"); // the player has stepped aside from the letter
    auto frameOf = [](const char* goods) {
        return Beside(Labelled(goods), "BG").Object()->Get<SpriteView>()->spriteName;
    };
    // Wheat is chosen after corn and must replace it. If both stayed chosen, their frames would
    // have the same sprite.
    Tap(Beside(Labelled("Corn"), "BG"));
    Tap(Beside(Labelled("Wheat"), "BG"));
    EXPECT_NE(frameOf("Wheat"), frameOf("Corn"));
    EXPECT_FALSE(Spot("Storage Widget/Plus").Object()->Get<TButtonEnabler>()->enableButton) << "a parcel holds no more";
    CheckScreen("choosing goods");
    EXPECT_FALSE(Spot("Storage Widget/Help").Object()) << "the help would discard the parcel";
    EXPECT_FALSE(Spot("Storage Widget/Crystals").Object()) << "crystals are sold only at home";
    Tap("Storage Widget/Select");
    WaitForText("Pack");
    // The storage must remember the wheat, because Minus is tapped without choosing any goods
    // again.
    Choose("Package Widget/SelectButton"); // the player changes their mind
    Tap("Storage Widget/Minus");
    Choose("Storage Widget/Select");
    Choose("Package Widget/OK");
    EXPECT_EQ(PackageManager::Instance().Ctrls.Count(), 1);
    EXPECT_EQ(Held(stamp), stamps - 1);

    // Moves the camera away from the player first. Otherwise the later check that the player is on
    // the screen would prove nothing.
    BringCameraTo({});
    Tap("Main HUD Widget/6-Rose");
    Tap("Hudtip Rose/write");
    // The amount stops at what the player owns: with 250 roses the taps give 100, 200 and 250.
    // Minus100 leaves 150 to give, so 100 remain. This works out for any stock from 201 to 300.
    for (int tap = 0; tap < 3; ++tap) Tap("Rose Gift Widget/Plus100");
    WaitForText(std::to_string(roses));
    Tap("Rose Gift Widget/Minus100");
    WaitUntilCalm();
    CheckScreen("roses to give");
    Choose("Rose Gift Widget/Give");
    EXPECT_EQ(Held(pinkRose), 100) << "of " << roses;
    EXPECT_TRUE(GUIUtil::IsInScreen(Player()->object->WorldPosition())) << "the guest sees the roses";
    WaitForText("Farmer has given Rosa");
    // The roses just given already reach this lowered limit, so the next attempt is refused as
    // soon as the player wants to write.
    Row<Blueprint::Town>(1)->PosyCountMax = 1;
    Tap("Main HUD Widget/6-Rose");
    Tap("Hudtip Rose/write");
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "RoseGift_Warning_Full");

    TeleportTo(street);
    auto gifts = [] { return DailyGiftManager::Instance().Ctrls.Count(); };
    // Acts as another guest in the same town. The client must show this gift without having asked
    // for it, and it counts as the first of the two expected below.
    service->HandleRequestFrom(
        Rules::Neighbours[1], giver, *Rules::Make<Orvo::FriendGiftAddReq>(1, Rules::Make<Orvo::GrPos>(4, 3)));
    WaitUntil("somebody else has left a gift", [=] { return gifts() == 1; });
    Choose("Main HUD Widget/8-DailyGift");
    Tap("Hudtip Daily Gift/write");
    Tap("Letter Guide Widget/Go"); // the letter takes up this place
    WaitUntil("the gift lies there", [=] { return gifts() == 2; });
    WaitUntilCalm();
    // Once the gift lies there, the same button shows how long it will remain.
    Tap("Main HUD Widget/8-DailyGift");
    WaitForText("23h");
    Back();
    CheckScreen("all of it");

    TeleportTo(street);
    Tap("Main HUD Widget/5-Letter");
    Tap("Hudtip Letter/write");
    Tap("Letter Guide Widget/Go");
    // Interrupts the walk to the place of the new letter. The intention must not survive the
    // journey, or the writing screen would open at home.
    Tap("Main HUD Widget/A-Friend");
    WaitFor(Orvo::E_CHARACTER_STATE::IDLE);
    Visit(player);
    EXPECT_EQ(State(), UIState::Normal) << "the letter was for Rosa";
}

TEST_F(MailPlay, ARefusedLetterKeepsItsWordsAndItsPaper) {
    StartGrown();
    Visit(giver);
    TeleportTo(street);
    // Set on the client alone, which is enough for the button to refuse before any letter is
    // begun.
    MyAvatar().PenaltyPoint = 100;
    Tap("Main HUD Widget/5-Letter");
    Tap("Hudtip Letter/write");
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "BlockedByPenalty");
    MyAvatar().PenaltyPoint = 0;
    const int papers = MyAvatar().LetterPaper->LetterPaperCount;
    TeleportTo({-12, -17});
    Tap(GridPos{-6, -17}); // on a path, where nothing can be left
    Tap("Main HUD Widget/5-Letter");
    Tap("Hudtip Letter/write");
    Tap("Letter Widget/Field");
    Type("Long and carefully written");
    // The owner closes the town to mail after the writing has begun, so the refusal can come only
    // when the letter is sent. The words must still be in the field then.
    RunOnService([] { Rules::Owner().ParentControlMode = Orvo::ParentControlMode::ProtectLetterPackage; });
    Choose("Letter Widget/OK");
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_TakesNoMail");
    WaitForText("Long and carefully written");
    RunOnService([] { Rules::Owner().ParentControlMode = {}; });

    // The gift is put exactly where the player stands, so the finished letter no longer has room
    // there. The guide leads to another place, and the words must come along.
    const GridPos place = Player()->CurrentGridPos();
    service->HandleRequestFrom(Rules::Neighbours[1], giver,
        *Rules::Make<Orvo::FriendGiftAddReq>(1, Rules::Make<Orvo::GrPos>(place.gridX, place.gridY)));
    WaitUntil("somebody else has left a gift there", [] { return DailyGiftManager::Instance().Ctrls.Count() > 0; });
    Choose("Letter Widget/OK");
    Choose("Letter Guide Widget/Go");
    WaitForText("Long and carefully written");
    CheckScreen("the letter at another place");
    Choose("Letter Widget/OK");
    EXPECT_EQ(LetterManager::Instance().Ctrls.Count(), 1) << "the button works again";
    // Two attempts to send failed before the last one succeeded, and together they may cost no
    // more than one sheet.
    EXPECT_EQ(MyAvatar().LetterPaper->LetterPaperCount, papers - 1);
}

TEST_F(MailPlay, AFullSiloOrAMissingStampOpensItsScreenAndLocksNothing) {
    StartGrown([] {
        Rules::LeaveParcel(giver, {1, Rules::FindFreePlaceOnStreet()}, wheat, 3, "");
        Rules::Spend(Rules::Stock::Ticket, stamp, Rules::OwnedCount(Rules::Stock::Ticket, stamp));
        // Fills up what is left of the silo: with a capacity of 100 and 60 in it, 40 are added.
        // The 3 in the parcel then have no room.
        Rules::Gain(wheat, Rules::Me().Silo->SiloCapacity - Rules::Me().Silo->TypeCount);
    });
    Tap(Thing(IdentifierType::Package));
    Choose("Package Widget/ReceiveButton");
    EXPECT_TRUE(WidgetManager::Instance().IsActive("Storage Full Widget"));
    Back();
    WaitUntilCalm();
    EXPECT_TRUE(Spot("Package Widget/ReceiveButton").Object()) << "the goods are still in it";
    Choose("Package Widget/Close");

    Visit(giver);
    TeleportTo(street);
    Tap("Main HUD Widget/7-Package");
    Tap("Hudtip Package/write");
    // The second round shows that OK still responds after the shop has been closed with the back
    // key.
    for (int time = 0; time < 2; ++time) {
        Choose("Package Widget/OK");
        EXPECT_TRUE(WidgetManager::Instance().IsActive("Multi Shop Widget")) << time;
        Back();
        WaitUntilCalm();
    }
    Choose("Package Widget/Close");
}

TEST_F(MailPlay, ALetterMayExpireWhileItIsRead) {
    StartGrown();
    Tap(Thing(IdentifierType::Letter));
    WaitForText("Disappears");
    WaitUntilCalm();
    // The letter expires on the open screen. The screen stays, but without the remaining time, and
    // it still offers to delete the letter.
    SkipTime(Days(1.1));
    EXPECT_FALSE(IsTextShown("Disappears"));
    CheckScreen("over");
    Choose("Letter Widget/Delete");
    WaitFor(UIState::Normal);
}

TEST_F(MailPlay, ATreasureBoxOpensOnAVisit) {
    StartGrown();
    // The two rows are opened in different ways: the first with OK, the second by tapping Crystal
    // twice.
    for (int row : {1, 2}) {
        // The service gets the box before the journey, so it is there when the player arrives. The
        // return home at the end of the round lets the next visit begin afresh with the other box.
        RunOnService([row] { Rules::Me().TreasureBox = Rules::Make<Orvo::TreasureBox>(row); });
        Visit(giver);
        SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_SnowyNight, /*variationTime=*/1);
        BringCameraTo(*Thing(IdentifierType::TreasureBox).PlaceInTown());
        // Lasts longer than the change of the sky, so the picture doesn't show a half-finished
        // transition.
        Play(2);
        CheckScreen("a box on a winter's night");
        Tap(Thing(IdentifierType::TreasureBox));
        Tap("TreasureBox Widget/Odds");
        WaitForText("%");
        CheckScreen("the odds");
        Tap("TreasureProbabilityWidget/Close");
        Tap(row == 1 ? "TreasureBox Widget/OK" : "TreasureBox Widget/Crystal");
        if (row == 2) Tap("TreasureBox Widget/Crystal");
        WaitUntil("the box has been taken", [] { return TreasureBoxManager::Instance().Ctrls.Count() == 0; });
        CheckScreen("open");
        WaitFor(UIState::Normal);
        WaitUntilCalm();
        EXPECT_FALSE(MyAvatar().TreasureBox);
        EXPECT_EQ(Faults(), Texts{});
        Visit(player);
    }
}

TEST_F(MailPlay, RedRosesBecomeCrystals) {
    // Tops the red roses up to exactly 20: a player with 7 gets 13 more. At ten roses for a
    // crystal, two taps on Plus use them all, which leaves 0/10 and pays 2 crystals.
    StartGrown(
        [] { Rules::Gain(Rules::Stock::Ticket, redRose, 20 - Rules::OwnedCount(Rules::Stock::Ticket, redRose)); });
    const int crystals = MyAvatar().Money->Crystal();
    Tap("Main HUD Widget/MenuBar");
    Choose("Main HUD Widget/3-Rose/BG");
    CheckScreen("my roses");
    Choose("Rose Info Widget/Exchange");
    for (int tap = 0; tap < 2; ++tap) Tap("Rose Exchange Widget/Plus");
    WaitForText("0/10");
    CheckScreen("for crystals");
    Choose("Rose Exchange Widget/Exchange");
    EXPECT_EQ(Held(redRose), 0);
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals + 2);
    Choose("Rose Exchange Widget/Close");
    Choose("Rose Info Widget/Close");
}
}
