/*
 * Plays through the main HUD and the screens it leads to: storage, chat, map, tips, notices,
 * collecting and pictures. A test starts a new or grown town, often with a function that first
 * changes the state kept by the rules, then touches widgets by their paths. It checks what is
 * shown against MyAvatar() and Data(), the player's copy of the state. Waiting between the steps
 * matters, since answers, journeys and animations take time to arrive. The fixture adds the steps
 * that several tests share, and undoes the one global setting it may replace.
 */
#include "characters/attachments/character_widget_holder.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/players/player_character.h"
#include "core/config/game_config.h"
#include "core/locale/number_extensions.h"
#include "engine/render/graphics.h"
#include "engine/render/renderer.h"
#include "engine/render/screen.h"
#include "engine/tween/tween_player.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "features/chat/chat_widget.h"
#include "features/chat/line_notices.h"
#include "features/main_hud/main_hud_multi_town_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/towns/map_names_widget.h"
#include "foundation/files/file_util.h"
#include "platform/native/current_activity.h"
#include "platform/native/device_answers.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/social/chat_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"
#include "ui/states/screens/news_lines.h"
#include "ui/states/stand_in.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/player_camera.h"
#include "world/scene/ground.h"

namespace {
class HudPlay : public PlayTest {
protected:
    // Provides a screen for the in-game camera, which can't take pictures without a display.
    void ProvideAScreen() {
        // Call this once in a test. A second call would find the function set below, clear the
        // flag and so leave that function in place for the tests that follow.
        hasOwnScreen = !Graphics::screen;
        // The size is read for each picture, so it follows a later change of Screen.
        if (hasOwnScreen) Graphics::screen = [] { return New<gfx::Image>(Screen->width, Screen->height); };
    }
    // A screen that was there before the test is left alone.
    ~HudPlay() override {
        if (hasOwnScreen) Graphics::screen = nullptr;
    }

    void OpenStorage() {
        Tap("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/4-Storage/BG");
    }
    // Goes through 4:3, 20:9 and 16:9 and leaves the screen at 1280x720 for the rest of the test.
    // The short play lets the layout follow the new size before it is looked at, and check runs
    // once per size.
    void LookAtEverySize(const std::string& place, Action<> check = [] {}) {
        for (auto [width, height] : {std::pair(1280, 960), std::pair(1600, 720), std::pair(1280, 720)}) {
            Screen->width = width;
            Screen->height = height;
            Play(0.1f);
            CheckScreen(Format("{0} {1}x{2}", place, width, height));
            check();
        }
    }
    // Feels for touchable things under the plate of a notice, on a grid of points. The notice must
    // be showing, or the assertion ends this function early.
    static void ExpectNoButtonBehind(const std::string& notice) {
        auto plate = Spot((notice + "/BG").c_str()).Object();
        ASSERT_TRUE(plate) << notice;
        auto corners = plate->Get<Element>()->WorldCorners();
        auto root = plate->GetInParents<UIRoot>();
        // Corners 0 and 2 lie opposite each other, so their difference on the screen is the size
        // of the plate.
        Vec2 from = root->ToScreen(corners[0]), size = root->ToScreen(corners[2]) - from;
        // Otherwise the touches could end at the notice itself and never reach what lies behind
        // it. The panel isn't made touchable again.
        plate->GetInParents<LayerPanel>()->touchable = false;
        std::set<std::string> behind;
        // About fifty columns and five rows. On a plate 500 pixels wide the columns are 10 pixels
        // apart, so a button narrower than that could slip through. The set lists a button once,
        // however many points hit it.
        for (float across = 0; across <= 1; across += 0.02f)
            for (float up = 0; up <= 1; up += 0.25f) {
                auto touched = UITouches->At(from + Vec2{size.x * across, size.y * up});
                if (touched) behind.insert(touched->Path());
            }
        EXPECT_EQ(behind, std::set<std::string>()) << notice << " at " << Screen->width << "x" << Screen->height;
    }
    // Taps each name on the map, checks that the camera goes to that place, and returns the names.
    Texts PlacesNamedOnTheMap() {
        Texts found;
        // The map is opened anew for each label because a choice closes it. A label whose place
        // isn't on the ground, or that is inactive there, is passed over, so the result holds the
        // reachable places in the order of their numbers.
        for (int i = 1; i <= 10; ++i) {
            Choose("Main HUD Widget/ViewButton");
            auto label = WidgetManager::Instance().Get<MapNamesWidget>()->object->Find(Format("Child/{0}", i));
            std::string name = label->Get<MapName>()->place;
            auto& scene = *GameManager->Scene;
            if (auto place = scene.Ground->Find(name)) {
                scene.CameraController->SetLookAtTarget(place->WorldPosition());
                WaitUntilCalm();
                if (label->Active()) {
                    // Worked out after the camera has come to rest, since the label's point on the
                    // screen depends on the view. All three taps go to this same point.
                    Vec2 point = GUIUtil::UIWorldToUIScreenPoint(label->WorldPosition());
                    const Vec2 stood = Player()->currentPosition;
                    for (int taps = 0; taps < 3; ++taps) { // the names themselves ignore touches
                        Input->Press(GUIUtil::UIScreenPointToScreen(point));
                        Play(0.1f);
                        Input->Release();
                        Play(0.2f);
                    }
                    WaitUntilCalm();
                    EXPECT_EQ(Player()->currentPosition, stood) << "the player isn't sent there on foot";
                    CheckScreen("at " + place->name);
                    // The camera may miss the place by less than one unit.
                    Vec3 way = place->WorldPosition() - scene.CameraController->GetLookAtPos();
                    EXPECT_LT(Length(way), 1) << name;
                    EXPECT_EQ(State(), UIState::Normal) << "the map has closed";
                    found.push_back(name);
                }
            }
            LeaveScreens();
        }
        return found;
    }
    // Counts the files in the folder itself, not in those below it. Pictures from earlier may lie
    // there, so the tests compare the counts before and after.
    static size_t SavedPictures() {
        return FileUtil::GetFileList(CurrentActivity::GetScreenshotsPath(), "*.png", /*recursive=*/false).size();
    }

private:
    bool hasOwnScreen = false;
};

TEST_F(HudPlay, TheHudShowsANewPlayersStateAndLeadsToItsScreens) {
    // The function runs on the side of the rules. The next line waits until the HUD shows the same
    // sum from the player's own data.
    Start([] { Rules::Earn(Rules::Coin, 12000); });
    WaitForText(ToNumberString(MyAvatar().Money->Coin()));
    WaitForText("0/10");
    EXPECT_TRUE(Spot("Main HUD Widget/AvatarPic").Object()->Get<TextureView>()->texture);
    CheckScreen("a new player");
    // Looks the widget up at each call, so the same check serves before and after the visit to the
    // screen.
    auto throbs = [] { return Spot("Main HUD Widget/FieldDeco/Anim").Object()->Get<ScaleTween>()->Enabled(); };
    EXPECT_TRUE(throbs()) << "there is something new to build";
    Choose("Main HUD Widget/FieldDeco");
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(throbs()) << "the player has seen it";
    Choose("Main HUD Widget/Gauge/Lv");
    WaitForText("Your Next Level");
    Back();

    Choose("Main HUD Widget/FieldPoint");
    WaitForText("Town points");
    CheckScreen("the tip of the points");
    Back();
    Choose("Main HUD Widget/Heart/Back");
    WaitForText("You earn hearts");
    Back();
    Choose("Main HUD Widget/MailBox");
    Choose("MailBox Widget/Close");

    // Gives the camera a target to lose: the view from above must drop it, and leaving that view
    // must bring it back.
    GameManager->Scene->CameraController->SetLookAtTarget(Player()->object);
    Choose("Main HUD Widget/ViewButton");
    EXPECT_EQ(State(), UIState::BirdsEyeView);
    EXPECT_FALSE(GameManager->Scene->CameraController->GetLookAtTarget())
        << "the names would move while the player walks";
    CheckScreen("from above");
    const Vec3 middle = GameManager->Scene->CameraController->GetLookAtPos();
    const Vec3 start = Player()->object->WorldPosition();
    // Ten cells away, so that a walk of more than 5 units can be told from a small shift. The
    // camera must stay exactly where it was meanwhile.
    Tap(GridPos(int(start.x) + 10, int(start.z)));
    WaitUntilCalm();
    EXPECT_GT(Length(Player()->object->WorldPosition() - start), 5) << "the player has walked";
    EXPECT_EQ(GameManager->Scene->CameraController->GetLookAtPos(), middle);
    Choose("Exit Mode Button/Button");
    EXPECT_EQ(GameManager->Scene->CameraController->GetLookAtTarget(), Player()->object) << "the camera follows again";
    // Seven of the ten labels, in the order of their numbers.
    EXPECT_EQ(PlacesNamedOnTheMap(),
        Texts({"Station/Platform", "Dock", "OrderBoard", "FishGuidebook", "RoadShop", "EventStore", "BingoBoard"}))
        << "the guild house and the pond lie beyond the rails";

    Choose("Main HUD Widget/ViewButton");
    auto camera = GameManager->Scene->CameraController;
    // Turning the view moves the names closer together or further apart, so their distance is
    // checked again after a turn by 100.
    camera->SetLookAtTarget(GameManager->Scene->GetGround()->bingoBoard->WorldPosition());
    GameManager->Scene->GetPlayerCamera()->OnRotate(100);
    Play(1);
    CheckScreen("from above, turned");
    auto names = WidgetManager::Instance().Get<MapNamesWidget>()->object->Find("Child");
    constexpr float heightOfName = 32;
    // Names one height apart just touch. One unit is allowed for rounding, so a distance of more
    // than 31 will do.
    EXPECT_GT(std::abs(names->Find("8")->position.y - names->Find("9")->position.y), heightOfName - 1)
        << "the names of neighbouring places don't cover each other";
    Choose("Exit Mode Button/Button");

    // Held for 1.2 seconds instead of tapped, the button brings up the compass. The needle must
    // then follow the camera, and the next choice of the button must turn both back.
    Press("Main HUD Widget/ViewButton");
    Play(1.2f);
    Release();
    auto needle = WidgetManager::Instance().Get<MainHUDWidget>()->GetCompassTarget();
    GameManager->Scene->GetPlayerCamera()->OnRotate(40);
    EXPECT_GT(needle->Angles().z, 30);
    Play(1);
    CheckScreen("a compass");
    Choose("Main HUD Widget/ViewButton");
    // The yaw that the camera returns to, after the turns by 100 and by 40.
    EXPECT_NEAR(camera->currentSetting.yaw.value, 145, 1);
    EXPECT_NEAR(needle->Angles().z, 0, 1);
}

TEST_F(HudPlay, StoredGoodsLeadToWhereTheyAreMade) {
    StartGrown();
    OpenStorage();
    Choose("Storage Widget/Crystals");
    // Opening the crystal shop from here must not count as a purchase that failed for want of
    // crystals.
    EXPECT_NE(WidgetManager::Instance().lastWarningMessage, "Alert_NotEnoughCrystal") << "the player only looks";
    Choose("Multi Shop Widget/Close");
    Choose("Storage Widget/Tab/1");
    // Finds the goods by their label, so the order of the list doesn't matter.
    Tap(Beside(Labelled("Bread"), "BG"));
    Choose("Tooltip Storage Item/shortcut");
    Choose("Factory Widget/Close");
    EXPECT_FALSE(IsTextShown("Storage")) << "whatever is chosen closes the menu";
    // The way to the factory has closed the storage, so it is opened again for the second kind of
    // goods.
    OpenStorage();
    Tap(Beside(Labelled("Egg"), "BG"));
    Choose("Tooltip Storage Item/shortcut");
    WaitForText("Hen");
    Back();
}

TEST_F(HudPlay, SaysThatThePlayerHasTheHighestLevel) {
    StartGrown();
    Tap("Main HUD Widget/Lv");
    WaitForText("highest level");
}

// The first line arrives while the chat is closed and marks its button. The second arrives while
// it is open, so it must not leave a mark behind.
TEST_F(HudPlay, AChatLineMarksTheButtonOfTheCollapsedChat) {
    Start();
    // Provided before the HUD collapses and expands, so that the chat is there when the HUD deals
    // with it.
    ProvideStandIn<ChatWidget>();
    auto hud = WidgetManager::Instance().Get<MainHUDWidget>();
    hud->ShrinkAll();
    WidgetManager::Instance().Get<ChatWidget>()->autoDestruct = false; // unlike other stand-ins
    hud->ExpandAll();
    WaitUntilCalm();
    DialogManager::Instance().ChattingNormal(Rules::Neighbours[0], "Rosa", 1, "Hello", ChatType::GLOBAL, {});
    CheckScreen("a chat line");
    Choose("Main HUD Widget/Chat/NewG");
    DialogManager::Instance().ChattingNormal(Rules::Neighbours[0], "Rosa", 1, "Bye", ChatType::GLOBAL, {});
    WaitForText("Bye");
    Choose("Chat Widget/Close");
    // Makes the HUD build its view again. A mark that was only hidden, not settled, would come
    // back here.
    hud->SetDirtyView(); // as after a journey
    Play(0.1f);
    EXPECT_FALSE(Spot("Main HUD Widget/Chat/NewG").Object()) << "the player has seen both";
}

TEST_F(HudPlay, TheHudFitsEveryScreenAtHomeIndoorsAndOnAVisit) {
    StartGrown();
    LookAtEverySize("at home");
    // The second tap must not close the row that the first has opened.
    tapsAtOnce = 2; // like a player who always taps twice
    Tap("Main HUD Widget/MenuBar");
    Play(0.6f);
    EXPECT_TRUE(IsTextShown("Storage"));
    LookAtEverySize("the menu");
    Tap("Main HUD Widget/MultiTown");
    Play(0.6f);
    EXPECT_FALSE(IsTextShown("Storage")) << "one row closes the other";
    EXPECT_TRUE(WidgetManager::Instance().Get<MainHUDWidget>()->GetMultiTownMenu()->IsActive());
    // Back to single taps, since the steps below are meant to happen once.
    tapsAtOnce = 1;
    CheckScreen("the towns");
    Back(); // closes the row, rather than the game

    Enter(Thing(IdentifierType::House));
    WaitForText("Furnish");
    LookAtEverySize("indoors");

    Visit(Rules::Neighbours[2]); // a contest is running there
    EXPECT_FALSE(IsTextShown("Build"));
    LookAtEverySize("on a visit");
    Choose("Main HUD Widget/ResidentProfile/Plate");
    WaitForText("Your friend");
    Back();
    Choose("Main HUD Widget/MyTown");
    // The choice only begins the journey. The test ends after the arrival, not in the middle of
    // it.
    WaitUntil("the player is at home", [] { return Data().IsInMyTown(); });
    WaitUntilCalm();
}

TEST_F(HudPlay, NewsLinesCoverNoButtons) {
    // Shows three notices one after another, each at three sizes, which makes nine looks per
    // place. At the end all notices are hidden, so that the next place starts without any.
    auto read = [&](const std::string& place) {
        Screens::LineNotiGacha("Clementine", Blueprint::GachaItemType::Coin, /*itemRef=*/0, /*grade=*/1);
        // The check runs at each size, because both the notice and the buttons move with the
        // layout.
        LookAtEverySize("a lucky draw " + place, [] { ExpectNoButtonBehind(LineNotiGachaWidget::Id); });
        Screens::LineNotiPosy("Clementine", "Maple", /*ticketRef=*/7001, /*count=*/300);
        LookAtEverySize("roses " + place, [] { ExpectNoButtonBehind(LineNotiPosyWidget::Id); });
        Screens::LineNotiMegaPhone(5, "Clementine", "Party at the marsh tonight!", nullptr, ChatType::SPECIALMEGAPHONE);
        LookAtEverySize("a megaphone " + place, [] { ExpectNoButtonBehind(LineSpecialNotiChatWidget::Id); });
        for (auto* id : AllLineNotices) WidgetManager::Instance().Hide(id);
    };
    StartGrown();
    read("at home");
    Visit(Rules::Neighbours[0]);
    read("on a visit");
}

TEST_F(HudPlay, TheSiloIsUpgradedWithMaterialsAndTheBarnWithCrystals) {
    // Gives just the materials of one upgrade, which the silo uses up, and crystals for the barn.
    Start([] {
        for (auto& material : {Row<Blueprint::WareHouse>(402)->Material1, Row<Blueprint::WareHouse>(402)->Material2,
                 Row<Blueprint::WareHouse>(402)->Material3})
            Rules::Gain(material->ItemRef, material->Count);
        Rules::Earn(Rules::Crystal, 100);
    });
    // Read after the gifts, so that any difference later comes from an upgrade. The silo's must
    // leave the sum as it is.
    int crystals = MyAvatar().Money->Crystal();
    OpenStorage();
    WaitForText("Wheat");
    CheckScreen("the silo");
    Choose("Storage Widget/Expand");
    CheckScreen("its upgrade");
    Choose("Storage Upgrade Widget/UpgradeBtn");
    WaitForText("Room for more!");
    CheckScreen("upgraded");
    EXPECT_EQ(MyAvatar().Seed->Capacity(), 100);
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals);

    // From here on the barn is upgraded, and this time the crystals must become fewer.
    Tap(Labelled("Barn"));
    Choose("Storage Widget/Expand");
    // The crystal button is touched twice before the upgrade is expected.
    Tap("Storage Upgrade Widget/Crystal");
    Choose("Storage Upgrade Widget/Crystal");
    WaitForText("Room for more!");
    EXPECT_EQ(MyAvatar().Stuff->Capacity(), 100);
    EXPECT_LT(MyAvatar().Money->Crystal(), crystals);
    Choose("Storage Widget/Close");
}

TEST_F(HudPlay, TheBarnStaysUnlockedAfterARefusalAndAnUpgradeShowsItsPoster) {
    StartGrown([] {
        // The row after the barn's present one names the materials for the next size. They are
        // added even if the barn has no room for them, since a grown player's barn may be full.
        auto next = Row<Blueprint::WareHouse>(Rules::Me().Barn->BarnWareHouseRef + 1);
        for (auto& material : {next->Material1, next->Material2, next->Material3})
            Rules::GainEvenIfFull(material->ItemRef, material->Count);
    });
    // Must come before the poster, whose picture is saved at the end.
    ProvideAScreen();
    int capacity = MyAvatar().Stuff->Capacity();
    Choose(Thing(IdentifierType::WareHouse, MyAvatar().Stuff->WareHouseRef()));
    EXPECT_FALSE(IsTextShown("Silo")) << "the building shows only its own tab";
    CheckScreen("the barn");
    // Only the first request is refused. The same steps are repeated below and must then succeed,
    // which a barn left locked after the refusal would prevent.
    service->Fail("BarnCapacityIncreaseReq", Fault::Parse("UnderflowMaterial*1"));
    Choose("Storage Widget/Expand");
    Choose("Storage Upgrade Widget/UpgradeBtn");
    EXPECT_EQ(MyAvatar().Stuff->Capacity(), capacity);
    EXPECT_FALSE(MyAvatar().Stuff->IsLocked());
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_NotEnoughGoods");

    // The building is identified by its grade. The refusal has left that unchanged, so the same
    // building is found again.
    Choose(Thing(IdentifierType::WareHouse, MyAvatar().Stuff->WareHouseRef()));
    Choose("Storage Widget/Expand");
    Choose("Storage Upgrade Widget/UpgradeBtn");
    WaitForText("My barn has grown!");
    WaitUntilCalm();
    // The capacity is read after the upgrade, so the poster must show the new size and not the old
    // one.
    WaitForText(Format("Capacity: {0}", MyAvatar().Stuff->Capacity()));
    CheckScreen("the poster");
    size_t before = SavedPictures();
    Choose("Exciting Shot Widget/Save");
    EXPECT_EQ(SavedPictures(), before + 1);
}

TEST_F(HudPlay, TheSiloCanBeUpgradedOnAVisit) {
    StartGrown([] { --Rules::Me().Barn->BarnWareHouseRef; }); // otherwise both stores would have the same size
    Visit(Rules::Neighbours[0]);
    // The grade of the player's own silo, although he stands in somebody else's town.
    int grade = MyAvatar().Seed->WareHouseRef();
    OpenStorage();
    Choose("Storage Widget/Expand");
    EXPECT_FALSE(Spot("Storage Upgrade Widget/Req/0/ShowMe").Object()) << "the rabbits here are their owner's";
    // With the barn one grade lower, a label that took its number from the wrong store would
    // differ.
    EXPECT_EQ(Spot("Storage Upgrade Widget/From").Object()->Get<TextLabel>()->text,
        ToNumberString(MyAvatar().Seed->Capacity()));
    Tap("Storage Upgrade Widget/Crystal");
    Tap("Storage Upgrade Widget/Crystal");
    WaitForText("Room for more!");
    Choose("Storage Widget/Close");
    EXPECT_EQ(MyAvatar().Seed->WareHouseRef(), grade + 1);
    Visit(player);
    // Things of this type are found by their grade, so this shows that the building at home has
    // followed the upgrade made elsewhere.
    EXPECT_TRUE(Thing(IdentifierType::WareHouse, grade + 1).Object());
}

TEST_F(HudPlay, AFullSiloLeadsToItsUpgrade) {
    Start([] {
        // Fills the silo to the last place. If 20 of its 75 places were taken, 55 wheat would be
        // added, and the screen shows "75 / 75" further down.
        Rules::Gain(SampleThings::Wheat, Rules::Me().Silo->SiloCapacity - Rules::Me().Silo->TypeCount);
        auto larger = Row<Blueprint::WareHouse>(402);
        // Gained after the silo is full, so they must not need room there.
        for (auto& material : {larger->Material1, larger->Material2, larger->Material3})
            Rules::Gain(material->ItemRef, material->Count);
    });
    // The mailbox stays open under the first notice, to show that the notice keeps touches away
    // from it.
    Choose("Main HUD Widget/MailBox");
    Screens::StorageFullOnGUI(Blueprint::StuffType::Barn);
    WaitUntilCalm();
    EXPECT_FALSE(Spot("Storage Full Widget/New").Object()) << "the materials for a larger barn are missing";
    EXPECT_NE(Spot("MailBox Widget/Close").AimToTouch().obstacle, "");
    Choose("Storage Full Widget/Close");
    Choose("MailBox Widget/Close");

    // No store is named here, and the notice is expected to speak of the one that is full.
    Screens::StorageFull(Blueprint::StuffType::Undefined);
    WaitUntilCalm();
    WaitForText("No Room in the Silo");
    EXPECT_FALSE(IsTextShown("Sell")) << "not before the road shop's level";
    EXPECT_TRUE(Spot("Storage Full Widget/New").Object());
    CheckScreen("full");
    Choose("Storage Full Widget/Expand");
    WaitForText("A Larger Silo");
    Back();
    WaitUntilCalm();
    WaitForText("75 / 75");
    CheckScreen("the full silo");
    Back();
    WaitUntilCalm();
}

TEST_F(HudPlay, AVisitorSeesWhenTokensRefillAndCanBuyOne) {
    StartGrown([] {
        // Takes until nothing is left, so that the visit begins without help and without paper. Of
        // the water just one bucket is taken, which leaves it one below the most.
        while (Rules::HelpingHands().Take()) {}
        while (Rules::LetterPapers().Take()) {}
        Rules::WaterBuckets().Take();
    });
    Visit(Rules::Neighbours[0]);
    int crystals = MyAvatar().Money->Crystal();
    Choose("Main HUD Widget/3-Specialty");
    CheckScreen("no more help today");
    Tap("Hudtip Specialty/crystal");
    Tap("Hudtip Specialty/crystal");
    // The purchase counts only once the player's own data has it. The widget is looked at after
    // that.
    WaitUntil("help is bought", [] { return MyAvatar().MyHandInfo->HandCount == 1; });
    Play(0.1f);
    EXPECT_FALSE(Spot("Hudtip Specialty/crystal").Object()) << "one more tap would buy another";
    EXPECT_LT(MyAvatar().Money->Crystal(), crystals);
    Back();
    Choose("Main HUD Widget/5-Letter");
    EXPECT_NE(Spot("Hudtip Letter/write").AimToTouch().obstacle, "") << "no paper is left";
    // Holds back the answer to the purchase, so that the player can ask again before it arrives.
    service->Fail("LetterPaperAddNowReq", Fault::Parse("late:3*1"));
    // Two taps, then the tip is closed and opened again, and all of that twice. These four taps
    // must buy one paper and not several, as the count below shows.
    for (int beforeTheResponse = 0; beforeTheResponse < 2; ++beforeTheResponse) {
        for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("Hudtip Letter/crystal");
        Back();
        Tap("Main HUD Widget/5-Letter");
    }
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().UpdateLetterPaper()->LetterPaperCount, 1);
    Back();

    int most = BlueprintStorage::Const->MaxWaterCount;
    WaitForText(Format("{0}/{1}", most - 1, most));
    Choose("Main HUD Widget/1-Water");
    WaitForText("Watering can");
    EXPECT_FALSE(IsTextShown("Full") || IsTextShown("On visits"));
    // The obstacle is the screen behind the tip and not the tip itself.
    EXPECT_TRUE(Spot("Main HUD Widget/7-Package").AimToTouch().obstacle.find("Backscreen") != std::string::npos)
        << "the tip covers none of the other icons";
    CheckScreen("water");
    // One bucket is missing, so one cooling time fills the store. The ten seconds keep the check
    // off the very edge.
    SkipTime(BlueprintStorage::Const->WaterCoolTimeMin + Seconds(10));
    WaitForText("Full");
    Back();
    WaitUntilCalm();
}

TEST_F(HudPlay, TicketsCollectFromAllPlotsAndFactoriesAtOnce) {
    StartGrown([] {
        // Two products that are ready at once, made by a recipe that belongs to this factory.
        // Without them there might be nothing to collect indoors.
        auto factory = Rules::MyTown().FactoryList[0];
        auto recipe = Rules::RowWith(&Blueprint::FactoryRecipe::Factory, factory->FactoryRef);
        for (int64_t number : {1, 2})
            factory->ProductList.push_back(Rules::Make<Orvo::FactoryProduct>(number, recipe->ID, Rules::Now()));
    });
    // Gives the crops time to ripen.
    SkipTime(Days(1));
    // Counts the plots afresh at each call: more than one before the ticket is used, or "at once"
    // would prove nothing, and none afterwards.
    auto planted = [] {
        return std::ranges::count_if(Data().Farms, [](auto& farm) { return farm.second->HasCrop(); });
    };
    ASSERT_GT(planted(), 1);
    Choose("Main HUD Widget/FarmCrop");
    Choose("MultiCollect Widget/ButtonUseTicket");
    CheckScreen("crops");
    ScrollTo("MultiCollect Widget/List/Grid/5/BG", "MultiCollect Widget/List");
    Tap("MultiCollect Widget/GaugePanel/Button");
    WaitForText(Format("/{0}", MyAvatar().Seed->Capacity()));
    Play(1);
    CheckScreen("they fly to the silo");
    WaitUntilCalm();
    EXPECT_EQ(planted(), 0);
    Tap("Main HUD Widget/FarmCrop");
    WaitForText("Nothing is ready yet.");

    Enter(Thing(IdentifierType::House));
    // Noted before collecting, since the barn of a grown player isn't empty.
    int goods = MyAvatar().Stuff->TotalCount();
    Choose("Main HUD Widget/FactoryProduct");
    Choose("MultiCollect Widget/ButtonUseTicket");
    CheckScreen("products");
    // After these two taps the first product is left out of the collection. The end of the test
    // finds it still in the list, while the other goods have reached the barn.
    Tap("MultiCollect Widget/List/Grid/0/Products/0", /*times=*/2);
    Choose("MultiCollect Widget/GaugePanel/Button");
    EXPECT_GT(MyAvatar().Stuff->TotalCount(), goods);
    Choose("Main HUD Widget/FactoryProduct");
    EXPECT_TRUE(Spot("MultiCollect Widget/List/Grid/0/Products/0").Object()) << "it was left for later";
    Back();
}

TEST_F(HudPlay, APictureOfTheTownIsSavedAndShared) {
    Start();
    CheckScreen("before");
    ProvideAScreen();
    size_t before = SavedPictures();
    // Puts a mark above the player, and checks that it is drawn at first. Only then does its
    // absence from the viewfinder mean anything.
    auto mark = Player()->Get<CharacterWidgetHolder>()->SpawnQuestCue(/*isQuestion=*/false)->GetInChildren<Renderer>();
    EXPECT_TRUE(mark->IsDrawn());
    Choose("Main HUD Widget/Camera");
    EXPECT_FALSE(mark->IsDrawn()) << "no mark floats in the picture";
    CheckScreen("the viewfinder");
    auto camera = GameManager->Scene->CameraController;
    const GridPos cell(Player()->currentPosition + Vec2{3, 0}); // the player may cover their own
    // Drags the town by three cells with the finger down. The middle of the view must move by more
    // than 2 units.
    Press(cell);
    const Vec3 middle = camera->GetLookAtPos();
    MoveFingerTo(GridPos(cell.gridX + 3, cell.gridY));
    Release();
    EXPECT_GT(Length(camera->GetLookAtPos() - middle), 2) << "the player chooses what is in the picture";
    // The callback holds its own share of the string, so the string lives as long as the callback
    // does, even after this test has returned. Each call overwrites the last, so it holds only the
    // latest one.
    auto shared = std::make_shared<std::string>();
    DeviceAnswers->onCall = [shared](std::string call, std::string what) { *shared = call + " " + what; };
    // Three quick taps must still save a single picture, as the count below shows.
    Tap("Screen Shot Widget/Shutter", /*times=*/3);
    WaitUntilCalm();
    WaitForText("Saved to your pictures.");
    CheckScreen("the picture");
    EXPECT_FALSE(Spot("Screen Shot Widget/Viewfinder").Object()) << "it would be in the picture";
    EXPECT_EQ(SavedPictures(), before + 1);
    EXPECT_FALSE(shared->starts_with("Share")) << "nobody has asked for that";
    Tap("Screen Shot Widget/Share");
    EXPECT_TRUE(shared->starts_with("SharePhoto") && shared->find(".png") != std::string::npos) << *shared;
    // An assertion, because the next line reads the first element.
    ASSERT_EQ(openedUrls.size(), 1u) << "the player can look at it";
    EXPECT_TRUE(openedUrls[0].starts_with("file://" + CurrentActivity::GetScreenshotsPath())) << openedUrls[0];
    // Goes back to the viewfinder for a second picture. Leaving with Done must bring back the mark
    // that was hidden for the pictures.
    Choose("Screen Shot Widget/Again");
    EXPECT_TRUE(Spot("Screen Shot Widget/PlayerName").Object()) << "each picture bears the player's name";
    Choose("Screen Shot Widget/Shutter");
    Choose("Screen Shot Widget/Done");
    EXPECT_TRUE(mark->IsDrawn());
}
}
