// Profiles, rankings and the hall of fame, played with the finger.
#include "engine/app/application.h"
#include "engine/render/image.h"
#include "features/rankings/ranking_slots.h"
#include "foundation/files/file_util.h"
#include "platform/images/image_memory_cache.h"
#include "platform/in_game_tools.h"
#include "platform/native/device_answers.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/guild.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "requests/avatar/parent_control_requests.h"
#include "requests/avatar/profile_requests.h"
#include "requests/social/friend_requests.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/rankings.h"
#include "services/rules/player.h"
#include "state/avatar/avatar_money_data.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/previews/avatar_look_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"
#include "world/creatures/animal_manager.h"
#include "world/objects/ground_casts.h"

namespace {
// Plays the screens for the player's own profile, other people's profiles, the rankings and the
// hall of fame against a running service. A test starts a session, acts through widget paths and
// labels, and then compares what is on the screen with what the client and the service have
// stored. State on the service is changed through Rules, either in the start callback or inside
// RunOnService, and service->Fail prepares a fault for a named request before the action that
// sends it. LogInAgain separates what was saved from what the client merely remembered.
class ProfilesPlay : public PlayTest {
protected:
    // The service has to know both avatars beforehand: Beatrix's profile is opened by this ID,
    // while Noor is picked by name in a ranking and then recognised by her ID as the host of the
    // visited town.
    static constexpr int64_t noor = 260001, beatrix = 310001;

    void OpenMyProfile() { Choose("Main HUD Widget/Profile/BG"); }
    // Goes through the whole form, but doesn't check that the name was taken, so it serves refused
    // names as well. After a refusal the form can still be open, and the caller closes it before
    // the next try.
    void TakeName(const std::string& name) {
        // Six taps with gaps of 0.33 seconds last about 1.7 seconds, so some of them arrive while
        // the form is opening or already open. There must still be one usable field afterwards.
        Tap("MySocialInfo Widget/BaseInfo/Edit", /*times=*/6, /*secondsApart=*/0.33f);
        Tap("MySocialInfo Widget/EditName/Input/Field");
        Type(name);
        // The label has to agree with the counter before the name is sent. At counts 0 and 1 it
        // must be there, at 2 it must be gone, which is why this compares two booleans instead of
        // expecting one of them.
        EXPECT_EQ(IsTextShown("Free"), MyAvatar().NicknameChangeCount < 2);
        Choose("MySocialInfo Widget/EditName/Button");
        if (IsTextShown("Shall we call you")) Choose(Labelled("Yes"));
    }
    // The lambda writes into a local variable through a reference, so this relies on RunOnService
    // having finished the work when it returns.
    std::string NameOnService() {
        std::string name;
        RunOnService([&] { name = Rules::Me().Nickname; });
        return name;
    }
    // Opens the profile directly instead of by finger, which also reaches people who aren't on the
    // screen. With the player's own ID it leads to the MySocialInfo Widget, with another ID to the
    // SocialInfo Widget.
    void ShowProfileOf(int64_t avatarID) {
        Screens::ShowAvatarInfo(avatarID);
        WaitUntilCalm();
    }
};
}

TEST_F(ProfilesPlay, ChangingTheGreetingAndTheFirstTwoNamesIsFree) {
    Start();
    OpenMyProfile();
    CheckScreen("my profile");
    Tap("MySocialInfo Widget/SocialInfo/Water");
    WaitForText("Watering can");
    Back();
    EXPECT_FALSE(IsTextShown("Watering can"));
    Tap("MySocialInfo Widget/GreetingInput/Field");
    Type("Come in!");
    // Noted before the two refused names, so the sum checked after the loop also proves that
    // refusals cost nothing.
    int crystals = MyAvatar().Money->Crystal();
    TakeName("L");
    WaitForText("at least 2 letters");
    CheckScreen("a name of one letter");
    Choose("MySocialInfo Widget/EditName/Close");
    TakeName("Lina");
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_DuplicatedNickname");
    CheckScreen("that is somebody else");
    Choose("MySocialInfo Widget/EditName/Close");
    // The square brackets in the second name look like markup for text. They have to come back on
    // the screen exactly as they were typed.
    for (std::string name : {"Ann", "Bo [b]", "Clay"}) {
        TakeName(name);
        // The name is held in three places: on the service, in the resident's data and in the
        // avatar's data. These two lines compare the copies with one another, and the one after
        // them ties them to what was typed.
        EXPECT_EQ(NameOnService(), MyAvatar().Nickname.Get());
        EXPECT_EQ(Data().Resident->Nickname, MyAvatar().Nickname.Get());
        EXPECT_TRUE(IsTextShown(name));
    }
    // The first two names of the loop are free and the third costs 20, so the difference must be
    // exactly 20 after all three.
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 20) << "the third name costs";
    TakeName("Dora");
    EXPECT_EQ(NameOnService(), "Clay") << "the player can't pay for it";
    LeaveScreens();
    EXPECT_EQ(Data().Resident->Greeting, "Come in!") << "sent when the profile closed";
    LogInAgain();
    EXPECT_EQ(Data().Resident->Greeting, "Come in!");
    EXPECT_EQ(MyAvatar().Nickname.Get(), "Clay");
    OpenMyProfile();
    Choose("MySocialInfo Widget/Copy");
    WaitForText("Your ID has been copied.");
    Tap("MySocialInfo Widget/GreetingInput/Field");
    // Typing adds to what the field already holds. "Come in!" followed by " Moron!" becomes "Come
    // in! Moron!", the text that the loop below looks for.
    Type(" Moron!");
    LeaveScreens();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_Filter_Words");
    EXPECT_EQ(Data().Resident->Greeting, "Come in!");
    // EXPECT_NE with the loop's flag expects opposite results in the two rounds. In the first,
    // hasSeenIt is false, so both texts must be shown; in the second it is true, so both must be
    // gone.
    for (bool hasSeenIt : {false, true}) {
        OpenMyProfile();
        EXPECT_NE(IsTextShown("Come in! Moron!"), hasSeenIt) << "shown once, so that it can be changed";
        EXPECT_NE(IsTextShown("This greeting isn't in use yet."), hasSeenIt);
        if (!hasSeenIt) CheckScreen("a greeting that was refused");
        LeaveScreens();
    }
    // The mailbox is opened first so that the profile lies above another screen. Choosing the
    // clothes then has to clear away both of them, and the name on the profile serves as the sign
    // that it is gone.
    Choose("Main HUD Widget/MailBox");
    WidgetManager::Instance().ShowAvatarInfo(
        Data().MyAvatarID, /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
    Choose("MySocialInfo Widget/Clothes");
    EXPECT_FALSE(IsTextShown("Clay")) << "nothing covers the clothes";
    LeaveScreens();
}

// Rosa is played by a Guest, first as a visitor in the player's town and then as the host in her
// own. News is checked in both directions: what her side receives about the player, and what the
// player's client learns from the routes she sends.
TEST_F(ProfilesPlay, EverybodyInTheTownIsNotifiedOfChanges) {
    constexpr int64_t rosa = Rules::Neighbours[0];
    Start();
    // The third argument is the ID of the town's owner. Here she is in the player's town; further
    // down the same constructor gets her own ID twice.
    auto guest = std::make_unique<Guest>(*service, rosa, player, [this] { Step(); });
    // The route is kept because its PeerInfo is changed and sent again several times below. That
    // is how her new name and level reach the player's client.
    auto route = guest->SpawnAt(Vec2{-14, -24}, MathFunctions::InvalidHeight);
    guest->Send(route);
    OpenMyProfile();
    TakeName("Ann");
    EXPECT_EQ(guest->LastReceived<Orvo::PositionSpawnRoute>()->PeerInfo->Nickname, "Ann");
    LeaveScreens();
    // Without this, the route received for the change of name would also satisfy the next check,
    // and the test couldn't tell whether adding a friend had sent anything.
    guest->receivedRoutes.clear();
    NetworkHelper::SendFriendAdd(rosa);
    WaitUntilCalm();
    EXPECT_TRUE(guest->LastReceived<Orvo::PositionSpawnRoute>()->PeerInfo) << "her game can look up their new relation";
    NetworkHelper::SendParentControlModify(Orvo::ParentControlMode::ProtectChat, "PIN");
    WaitUntilCalm();
    EXPECT_EQ(guest->LastReceived<Orvo::PositionSpawnRoute>()->PeerInfo->ParentControlMode,
        Orvo::ParentControlMode::ProtectChat);
    route->PeerInfo->Nickname = "Rosie";
    guest->Send(route);
    WaitForText("Rosie");
    // She has to leave the player's town before she is created again as the host of her own.
    guest.reset();
    WaitUntilCalm();

    Visit(rosa);
    guest = std::make_unique<Guest>(*service, rosa, rosa, [this] { Step(); });
    guest->Send(route);
    WaitUntil("the host has her new name", [] { return Data().Resident->Nickname == "Rosie"; });

    constexpr int32_t apronDress = 10310, strawHat = 10400;
    // Her level and coins are set before the guild is requested on her behalf. All of this happens
    // on the service while the player stands in her town.
    service->ActAs(rosa, rosa, [] {
        using namespace Rules;
        Me().AvatarLevel->Level = 20;
        Earn(Coin, 10000);
        TellTown(Make<Orvo::OutfitChangeBasic>(apronDress, strawHat));
    });
    service->HandleRequestFrom(rosa, rosa,
        *Rules::Make<Orvo::GuildAddReq>(std::string("Sunrise"), std::string("Hello!"),
            Rules::Make<Orvo::GuildEmblem>(1, 1, 1, 1), std::string("en"), int16_t(16), Orvo::GuildJoinType::Auto));
    // Raising her level on the service doesn't change the scene by itself. The bridge is still
    // broken and the clouds still hang there until a route arrives with the new LevelPoint.
    EXPECT_TRUE(Thing(IdentifierType::BrokenBridge).Object());
    EXPECT_TRUE(FindInScene("UptownClouds"));
    route->PeerInfo->LevelPoint = 20;
    guest->Send(route);
    // Nothing here writes the guild's name into the route, so the wait ends when the client has
    // got it by another way.
    WaitUntil("the host's guild is known", [] { return Data().Resident->GuildName == "Sunrise"; });
    EXPECT_EQ(Data().Resident->Level, 20);
    WaitUntil("her guests can cross the bridge, too", [] { return !Thing(IdentifierType::BrokenBridge).Object(); });
    EXPECT_FALSE(FindInScene("UptownClouds"));
    constexpr int32_t fawn = 3;
    WaitUntil("a fawn has appeared", [] { return bool(AnimalManager::Instance().FindByRefID(fawn)); });
    ShowProfileOf(rosa);
    WaitForText("Sunrise");
    CheckScreen("the host as she is now");
    LeaveScreens();
    guest.reset();
    WaitUntilCalm();
}

TEST_F(ProfilesPlay, AProfilePictureIsTakenShownAndRemoved) {
    constexpr int brownHairedMan = 2;
    // The picture is left unpainted, so that its pixels can later show what becomes of
    // transparency. At 300 by 200 it isn't square, either.
    std::string photo = Application::DataFolder() + "/photo.png";
    FileUtil::CreateFile(photo, gfx::EncodePng(*New<gfx::Image>(300, 200)));
    DeviceAnswers->Set("device", "photo", photo);
    Start();
    OpenMyProfile();
    Choose("MySocialInfo Widget/BaseInfo/Picture");
    Choose("MySocialInfo Widget/PictureMenu/Take");
    // A HeadId of -1 stands for a picture of the player's own. Removing the picture turns it into
    // 0, and after the next login below it is the number of a ready-made head.
    WaitUntil("the picture has been sent", [] { return MyAvatar().Head->HeadId() == -1; });
    WaitUntilCalm();
    CheckScreen("with the picture");
    // The response to the next picture is held back by 3, and Play(5) below outlasts that.
    // Meanwhile the removal is requested, and it has to win although the response to the picture
    // arrives so late.
    service->Fail("ProfileImage", Fault::Parse("late:3*1"));
    for (auto* choice : {"Take", "Remove"}) {
        Tap("MySocialInfo Widget/BaseInfo/Picture");
        Tap(("MySocialInfo Widget/PictureMenu/" + std::string(choice)).c_str());
    }
    Play(5);
    EXPECT_EQ(MyAvatar().Head->HeadId(), 0) << "removed after the second picture, whose response is late";
    LeaveScreens();
    GameManager->Tools->photoSelector->OnSuccess(photo); // the desktop's window may stay open longer than the profile
    WaitUntil("the picture has been sent again", [] { return MyAvatar().Head->HeadId() == -1; });
    LogInAgain();
    EXPECT_EQ(MyAvatar().Head->HeadId(), -1);
    OpenMyProfile();
    auto face = Spot("MySocialInfo Widget/BaseInfo/User/Texture").Object()->Get<TextureView>()->texture;
    // Pixel (64, 64) lies inside the face, and one channel close to its maximum is enough to tell
    // white from a transparent pixel that was stored as black.
    EXPECT_GT(face->At(64, 64)[0], 250) << "transparent pixels are white";
    // The number after the asterisk says how many requests are hit. The first removal uses up both
    // failures, so HeadId stays at -1; the second one gets through and leaves 0.
    service->Fail("ProfileImage", Fault::Parse("500*2")); // in both sizes
    for (int head : {-1, 0}) {
        Choose("MySocialInfo Widget/BaseInfo/Picture");
        Choose("MySocialInfo Widget/PictureMenu/Remove");
        Play(1);
        EXPECT_EQ(MyAvatar().Head->HeadId(), head) << "the server still has it after the first attempt";
    }
    LeaveScreens();
    LogInAgain();
    EXPECT_EQ(MyAvatar().Head->HeadId(), brownHairedMan);
    // The login below overtakes the response, which arrives during Play(2). The large picture is
    // sent after the small one, so finding it in the cache shows that the late response was still
    // dealt with.
    service->Fail("ProfileImage", Fault::Parse("late:1*1"));
    GameManager->Tools->photoSelector->OnSuccess(photo);
    LogInAgain(); // before the response, which arrives while there is no avatar
    Play(2);
    EXPECT_TRUE(GameManager->Tools->profileHQDownloader->memoryCache->Load(player)) << "sent after the small picture";
}

TEST_F(ProfilesPlay, CountersExplainThemselvesAndTheNameCardIsShared) {
    OpenDisplay(); // for the name card's picture
    Start();
    OpenMyProfile();
    Choose("MySocialInfo Widget/SocialInfo/Hand");
    WaitForText("Helping hands");
    CheckScreen("helping hands");
    Choose("MySocialInfo Widget/SocialInfo/Package");
    WaitForText("Parcel stamps");
    // Choosing the same counter again closes its explanation, and further down a touch beside it
    // does so, too. Choosing a different counter replaces the text directly.
    Choose("MySocialInfo Widget/SocialInfo/Package");
    EXPECT_FALSE(IsTextShown("Parcel stamps"));
    Choose("MySocialInfo Widget/SocialInfo/LemurGame");
    WaitForText("Lucky lemur");
    Choose("MySocialInfo Widget/Frame/Page"); // beside it
    EXPECT_FALSE(IsTextShown("Lucky lemur"));
    Choose("MySocialInfo Widget/BaseInfo/Share");
    WaitForText("Come and see my town!");
    CheckScreen("name card");
    Choose("Namecard Shot Widget/Shutter");
    WaitForText("Saved to your pictures.");
    // Sharing has to lead all the way back to the ordinary state, without the profile or the name
    // card staying open.
    EXPECT_EQ(State(), UIState::Normal);
}

TEST_F(ProfilesPlay, AnotherPlayerIsBefriendedBlockedAndVisited) {
    constexpr int strawHat = 10400;
    // The hat is put into the stock here, but it isn't worn until shortly before the visit. The
    // last check of this test depends on that order.
    StartAtLevel(8, [] { Rules::Gain(Rules::Stock::Equipment, strawHat, 1); });
    for (int neighbour : {0, 1}) { // opens the second profile while the first one is still closing
        WidgetManager::Instance().ShowAvatarInfo(
            Rules::Neighbours[neighbour], /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
        WaitForText(neighbour == 0 ? "Rosa" : "Oskar");
        Tap("SocialInfo Widget/Close");
    }
    // The direction matters: Beatrix becomes a friend of the player, not the other way round. That
    // makes her profile say "Follows you" while the player's own count of friends is still 0.
    RunOnService([] { Rules::Befriend(beatrix, Rules::MyId()); });
    ShowProfileOf(beatrix);
    WaitForText("Follows you");
    CheckScreen("Beatrix");
    auto removedPicture = New<gfx::Image>(512, 512);
    // Puts a picture into the cache that her profile doesn't have. The viewer must not fall back
    // on it just because it is stored under her ID.
    GameManager->Tools->profileHQDownloader->UpdateCache(beatrix, removedPicture);
    Choose("SocialInfo Widget/BaseInfo/Picture");
    Choose("SocialInfo Widget/PictureMenu/View");
    EXPECT_NE(Spot("SocialInfo Widget/PictureViewer/Image").Object()->Get<TextureView>()->texture, removedPicture);
    Choose("SocialInfo Widget/PictureViewer/Close");
    Choose("SocialInfo Widget/AddFriend");
    Choose(Labelled("Yes"));
    EXPECT_EQ(MyAvatar().GameFriendCount, 1);
    WaitForText("Your friend");
    // Read while she still follows the player, so that the drop by one after the block can be put
    // down to her.
    const int followers = Data().Resident->FollowerCount;
    // The same button blocks and unblocks. If each of the four quick taps counted, she would end
    // up unblocked again.
    Tap("SocialInfo Widget/Banned", /*times=*/4);
    WaitUntilCalm();
    EXPECT_TRUE(Data().IsBlockUser(beatrix));
    EXPECT_EQ(MyAvatar().GameFriendCount, 0) << "a blocked player isn't a friend";
    EXPECT_EQ(Data().Resident->FollowerCount, followers - 1) << "a blocked player isn't a follower, either";
    EXPECT_FALSE(IsTextShown("Follows you"));
    WaitForText("Unblock");
    Choose("SocialInfo Widget/AddFriend");
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "BlackList_NotiIadded");
    Play(1);
    // Unblocking loads her profile once more, and this single failure hits that request. The
    // button to her town must then be missing.
    service->Fail("AvatarPreviewReq", Fault::Parse("BadAvatarId*1"));
    Choose("SocialInfo Widget/Banned");
    EXPECT_FALSE(Spot("SocialInfo Widget/TownButton").Object()) << "her profile couldn't be loaded again";
    RunOnService([] { Rules::Befriend(beatrix, Rules::MyId()); }); // blocking her has ended that
    Back();
    WaitUntilCalm();
    ShowProfileOf(beatrix);
    WaitForText("Follows you");
    // The service refuses once. The button has to work again afterwards, and the count has to end
    // at 1, which shows that the refused attempt left nothing behind.
    service->Fail("FriendAddReq", Fault::Parse("OverflowGameFriendCount*1"));
    Choose("SocialInfo Widget/AddFriend");
    Choose(Labelled("Yes"));
    Choose("SocialInfo Widget/AddFriend"); // the player can try again
    Choose(Labelled("Yes"));
    EXPECT_EQ(MyAvatar().GameFriendCount, 1);
    ShowProfileOf(Data().MyAvatarID);
    EXPECT_TRUE(IsTextShown("1/100"));
    ShowProfileOf(beatrix);
    Choose("SocialInfo Widget/FameInfo");
    CheckScreen("what fame is");
    Back();
    NetworkHelper::SendBlockAvatarAdd(noor); // stays blocked during the visit
    // Sent straight to the service without opening the wardrobe. The figure in the profile
    // therefore has to pick up the hat from the avatar's data when it is shown next.
    NetworkHelper::SendOutfitAdd(strawHat);
    WaitUntilCalm();
    Tap("SocialInfo Widget/TownButton");
    // Resident is tested first because it can be null while one town is replaced by another.
    WaitUntil("the player is in her town", [] { return Data().Resident && Data().Resident->ID == beatrix; });
    WaitUntilCalm();
    // A Spot is looked up afresh at each Object() call, so the same constant can find the sign
    // before the block and nothing after it.
    const Spot sign = "Main HUD Widget/ResidentProfile/Relation";
    EXPECT_TRUE(sign.Object());
    NetworkHelper::SendBlockAvatarAdd(beatrix);
    WaitUntilCalm();
    EXPECT_FALSE(sign.Object()) << "she no longer follows the player";
    ShowProfileOf(Data().MyAvatarID);
    auto figure = Spot("MySocialInfo Widget").Object()->GetInChildren<AvatarLookView>();
    EXPECT_EQ(figure->avatarAppearence->GetAvatarOutfit()->HeadAccRef, strawHat) << "put on since the last look";
    LeaveScreens();
}

TEST_F(ProfilesPlay, ThePlayerAppearsInEachRankingAndCanVisitOthers) {
    // A score this high puts the player at the top of the visitors, which the prize list below
    // relies on when it expects the first row to be theirs.
    StartAtLevel(8, [] { Rules::AddScore(Rules::MyId(), Blueprint::RankingCategory::TownVisitor, 100000); });
    Choose("Main HUD Widget/Ranking");
    WaitForText("most famous");
    EXPECT_TRUE(IsTextShown(MyAvatar().Nickname.Get()));
    CheckScreen("by fame");
    NetworkHelper::SendAvatarNicknameChange("Dawn"); // the rankings on the device still have the old name
    Choose("Ranking Widget/Fame/Info");
    CheckScreen("all grades");
    Back();
    Choose(Labelled("Today"));
    for (const char* category : {"Rafts", "Pond fishing", "Lemur game", "Visitors"}) {
        Choose(Labelled(category));
        WaitForText("left");
        // MyAvatar() already has the new name, so these lists have to show "Dawn" and not the name
        // from before.
        EXPECT_TRUE(IsTextShown(MyAvatar().Nickname.Get())) << category;
    }
    // Finds the player's own row and takes the one next to it. Rows are named after their place,
    // counted from 0: from place 3 it goes to row 2, and from place 0, which has nobody before it,
    // to row 1.
    Choose(Spot("the neighbour in the list", []() -> Ptr<SceneObject> { // somebody else each day
        for (auto& row :
            Spot("Ranking Widget/Players/List").Object()->GetAllInChildren<RankingSlot>(/*activeOnly=*/true)) {
            if (row->Find("Name")->Get<TextLabel>()->text != MyAvatar().Nickname.Get()) continue;
            const int place = std::stoi(row->object->name);
            return row->object->Parent()->Find(std::to_string(place == 0 ? 1 : place - 1));
        }
        return nullptr;
    }));
    CheckScreen("today's visitors");
    auto corners = [](Spot button) { return button.Object()->Get<SpriteView>()->WorldCorners(); };
    // Passes when the visit button lies wholly above the reward button: its lower corner is
    // compared with the other's upper corner. This depends on the order in which WorldCorners
    // returns them.
    EXPECT_GT(corners("Ranking Widget/Visit")[0].y, corners("Ranking Widget/Reward/Button")[1].y)
        << "the buttons must not cover each other";
    Choose("Ranking Widget/Reward/Button");
    WaitForText("Place 1");
    EXPECT_EQ(Spot("RankingReward Widget/List/0").Object()->Get<SpriteView>()->spriteName, "RowOn") << "it is theirs";
    CheckScreen("prizes");
    Back();
    Choose(Labelled("All time"));
    CheckScreen("of all time");
    Choose(Labelled("Fame"));
    // The separate row is for a player who has scrolled away from their own place. It is missing
    // at first and has to appear once the list has been dragged.
    EXPECT_FALSE(Spot("Ranking Widget/Players/Mine").Object());
    Drag(Beside(Labelled("Hugo"), "Rank"), Beside(Labelled("Lina"), "Rank"));
    EXPECT_TRUE(Spot("Ranking Widget/Players/Mine").Object()) << "the player's row stays in view";
    EXPECT_TRUE(IsTextShown("Dawn"));
    Choose("Ranking Widget/Players/Mine");
    Choose(Labelled("Noor"));
    Tap("Ranking Widget/UserInfo/Visit");
    WaitUntil("the player is in her town", [] { return Data().Resident && Data().Resident->ID == noor; });
    WaitUntilCalm();
}

TEST_F(ProfilesPlay, GuildsAreRankedAndCanBeViewed) {
    StartAtLevel(20);
    LeaveScreens();
    Choose("Main HUD Widget/Ranking");
    Choose(Labelled("Guilds"));
    WaitForText("left");
    EXPECT_FALSE(Spot("Ranking Widget/MyGuild").Object()) << "the player has none";
    CheckScreen("guilds of the week");
    Choose(Labelled("Race: all"));
    Choose(Labelled("Mill and Meadow"));
    CheckScreen("one of them");
    LeaveScreens();
}

TEST_F(ProfilesPlay, YesterdaysPrizeIsOfferedAndCollectedOnce) {
    StartAtLevel(8);
    // The score is counted for the current day, so the day has to end before there is a prize. The
    // login after the skip lets the client learn of the result.
    RunOnService([] { Rules::AddScore(Rules::MyId(), Blueprint::RankingCategory::LemurScore, 100000); });
    SkipTime(Days(1));
    LogInAgain();
    int coins = MyAvatar().Money->Coin();
    LeaveScreens();
    // The screen is closed again before the results arrive. The mark must survive this, since a
    // late response to a closed screen hasn't told the player anything.
    service->Fail("RankingResultRecordReq", Fault::Parse("late:1*1"));
    Tap("Main HUD Widget/Ranking");
    Back();
    WaitUntilCalm();
    EXPECT_TRUE(Spot("Main HUD Widget/Ranking/New").Object()) << "the player hasn't heard of the prize yet";
    Choose("Main HUD Widget/Ranking");
    WaitForText("You have won!");
    CheckScreen("a prize");
    LeaveScreens();
    EXPECT_TRUE(Spot("Main HUD Widget/Ranking/New").Object()) << "it still waits there";
    LogInAgain();
    LeaveScreens();
    EXPECT_TRUE(Spot("Main HUD Widget/Ranking/New").Object()) << "it also waits after the game has started again";
    Choose("Main HUD Widget/Ranking");
    for (int places = 0; places < 2; ++places) Choose("RankingResult Widget/Button"); // followers are visitors, too
    EXPECT_GT(MyAvatar().Money->Coin(), coins);
    EXPECT_FALSE(Spot("RankingResult Widget/Button").Object());
    LeaveScreens();
    Choose("Main HUD Widget/Ranking");
    EXPECT_FALSE(IsTextShown("You have won!"));
    LeaveScreens();
    EXPECT_FALSE(Spot("Main HUD Widget/Ranking/New").Object()) << "the player has seen it";
    Choose("Main HUD Widget/Ranking");
    // The screen is on another tab when the day ends. Going back to "Today" must not count as
    // having seen the new results, so the mark has to be there after closing.
    Choose(Labelled("All time"));
    SkipTime(Days(1));
    Choose(Labelled("Today"));
    LeaveScreens();
    EXPECT_TRUE(Spot("Main HUD Widget/Ranking/New").Object()) << "the day ended after the screen had looked for prizes";
    Choose("Main HUD Widget/Ranking");
    // Eight days pass while the prize is on offer. The button is still there to be chosen, but the
    // answer is a message instead of a reward.
    SkipTime(Days(8)); // with the screen open
    Choose("RankingResult Widget/Button");
    WaitForText("Its time has run out");
    LeaveScreens();
}

TEST_F(ProfilesPlay, ACommentIsShownInTheFameHall) {
    StartAtLevel(8);
    Choose("Main HUD Widget/Ranking");
    Choose(Labelled("Hall of fame"));
    WaitForText("Legend");
    Choose("Ranking Widget/Write");
    for (const char* words : {"Moron", "Hooray [b] for you"}) { // a refused text can be corrected
        Tap("Doddle Widget/Field");
        Type(words);
        Choose("Doddle Widget/OK");
    }
    // This is still the warning from the first text. The second one went through without putting
    // another in its place.
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_Filter_Words");
    WaitForText("Hooray [b] for you");
    EXPECT_THROW(Tap("Ranking Widget/Write"), Stuck) << "not twice within the pause";
    // Two full toggles would leave the comment visible, yet it must be hidden here. The second of
    // two quick taps therefore has to go unheeded, and the single Choose further down brings the
    // comment back.
    Tap("Ranking Widget/Visible", /*times=*/2);
    WaitUntilCalm();
    EXPECT_FALSE(IsTextShown("Hooray"));
    CheckScreen("the hall of the highest grade");
    Choose("Ranking Widget/Visible");
    WaitForText("Hooray [b] for you");
    LeaveScreens();
}

TEST_F(ProfilesPlay, AGradeEarnedOnAVisitIsCelebratedAtHome) {
    Start();
    Visit(Rules::Neighbours[0]);
    // The fame is gained while the player is in somebody else's town. The celebration is expected
    // only after the return, when the new grade is known as well.
    RunOnService([] { Rules::AddFame(120); });
    Visit(player);
    EXPECT_EQ(MyAvatar().FameRefID.Get(), 2);
    WaitForText("Your fame has grown!");
    Play(2);
    Choose("Fame Effect Widget/Button");
}

TEST_F(ProfilesPlay, ANewGradeOfFameIsCelebrated) {
    // 120 points are enough for grade 2. They are given before the login, so the celebration comes
    // at the start, and the second login must not repeat it.
    Start([] { Rules::AddFame(120); });
    WaitForText("Your fame has grown!");
    Play(2);
    CheckScreen("a new grade");
    Choose("Fame Effect Widget/Button");
    EXPECT_EQ(MyAvatar().FameRefID.Get(), 2);
    LogInAgain();
    EXPECT_FALSE(IsTextShown("Your fame has grown!"));
}
