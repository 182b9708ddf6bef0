// Clothes and looks: the shops, the wardrobe and the closet, the beauty shop, emotions and collections.
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/render/screen.h"
#include "features/wardrobe/closet_cabinet_widget.h"
#include "net/net_message_context.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "requests/avatar/outfit_requests.h"
#include "requests/shops/shop_requests.h"
#include "services/rules/player.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/session/player_local_data.h"
#include "state/town/shop_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/new_clothes.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/cue_bird_nest.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/interiors/shop_display.h"
#include "world/objects/ui_prop_profile.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_manager.h"

namespace looks_play_test {
// The enumerators convert to plain integers, so they can be compared with references from the
// protocol and used as keys for blueprint rows. Scarf has no value of its own and follows Rucksack
// as 10501. Calls that deduce the argument type, such as Rules::Make, get an explicit int(...) so
// that they don't receive the enum type.
enum Piece { SpikyHair = 10100, StrawHat = 10400, Rucksack = 10500, Scarf };
enum Keeper { Coco = 1371, Ruby = 1373 };
constexpr int64_t rosa = Rules::Neighbours[0];
// The number is the shop's own number as it appears in buy requests: the clothes shop is shop 1
// and the first entry of ShopList, the furniture shop is shop 2.
const InstanceID ClothesShop{IdentifierType::Shop, 1}, FurnitureShop{IdentifierType::Shop, 2};

// Client and service report under the same headings and keys, so that the two sides can be
// compared value by value. A change that reaches one side only, such as a hat that was merely
// tried on but got into the client's outfit, shows up as a difference here.
AUDIT(Looks) {
    auto me = DataManager::Instance().MyAvatar;
    auto shown = me->Appearence->GetAvatarOutfit(), kept = Rules::Me().Outfit;
    audit.AddClientValues("hair and face", 0, shown->HairRef, shown->HairColorRef, shown->FaceRef, shown->SkinColorRef);
    audit.AddServiceValues("hair and face", 0, kept->HairRef, kept->HairColorRef, kept->FaceRef, kept->SkinColorRef);
    audit.AddClientValues("outfit", 0, shown->BodyRef, shown->HeadAccRef, shown->BodyAccRef);
    audit.AddServiceValues("outfit", 0, kept->BodyRef, kept->HeadAccRef, kept->BodyAccRef);
    // Client entries with a count of zero are left out, because the client may keep an entry for a
    // piece that has left the closet. The service's list is reported as it stands.
    for (auto& item : me->ClothCabinetItemList)
        if (item->ItemCount > 0) audit.AddClientValues("closet", item->EquipmentRef, item->ItemCount);
    for (auto& item : Rules::Me().ClothCabinetItemList)
        audit.AddServiceValues("closet", item->EquipmentRef, item->ItemCount);
}

// The fixture looks at clothes from three sides: the model on the screen (IsSeenWith), the outfit
// in the client's state (Outfit) and the service's state (PortraitOfKeptLook, and a new login in
// the tests). Trying something on changes the model alone, so a test usually needs to check the
// model and the outfit separately.
class LooksPlay : public PlayTest {
protected:
    // Searches the player's object tree depth first. An inactive part ends the search in its
    // branch, so a hat below a hidden parent doesn't count as seen. The name has to start with the
    // model's name only, so a suffix on the created object does no harm. The lambda receives
    // itself as an argument because it can't name itself.
    static bool IsSeenWith(const std::string& model) {
        auto isThatModel = [&](auto& self, Ptr<SceneObject> part) -> bool {
            auto below = [&](auto& child) { return self(self, child); };
            return part->Active() && (part->name.starts_with(model) || std::ranges::any_of(part->Children(), below));
        };
        return isThatModel(isThatModel, Player()->object);
    }
    // One drawn renderer among the active children is enough. A thing that still exists but has
    // all its renderers hidden yields false, and so does one without renderers. The thing must
    // exist, since its object is used unchecked.
    static bool IsDrawn(Spot thing) {
        auto parts = thing.Object()->GetAllInChildren<Renderer>(/*activeOnly=*/true);
        return std::ranges::any_of(parts, [](auto& part) { return part->IsDrawn(); });
    }
    // The bag button belongs to the menu bar, which has to be unfolded first. Tests that need the
    // moment between the two taps do them by hand.
    void OpenWardrobe() {
        Choose("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/5-ClothBag");
    }
    void OpenSettings() {
        Choose("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/Setting");
        Choose("Setting Widget/Tabs/5/Off");
    }
    // Returns the pixels of the HUD's portrait. Needs an open display.
    static std::vector<uint8_t> Portrait() {
        auto portrait = LookViews::Instance().currentAvatarRT;
        portrait->Fetch();
        return portrait->pixels;
    }
    // Takes a fresh picture through the same LookViews that draws the HUD's portrait, so the two
    // can be compared pixel by pixel. The outfit is copied inside RunOnService, since the rules'
    // state is read there; the lambda holds the same look object, which is therefore filled when
    // the picture is taken.
    std::vector<uint8_t> PortraitOfKeptLook() { // drawn from the service's state
        auto look = New<CharacterAppearenceData>();
        RunOnService([=] { look->CopyFrom(Rules::Me().Gender, Rules::Me().Outfit); });
        Ref<RenderTexture> portrait;
        LookViews::Instance().TakeAvatarPicture(look, portrait);
        portrait->Fetch();
        return portrait->pixels;
    }
    // This is the outfit in the client's state, which trying on must leave alone. A reference of 0
    // means that nothing is worn in that place.
    static Ref<Orvo::AvatarOutfit> Outfit() { return MyAvatar().Appearence->GetAvatarOutfit(); }

    // Starts at level 8 with open shops, and with a straw hat on the first stand.
    void StartAsCustomer(int hearts) {
        StartAtLevel(8, [=] {
            Rules::Me().AvatarMoney->Heart = hearts;
            // Raising ShopRef by one step opens a shop.
            for (auto& shop : Rules::MyTown().ShopList) ++shop->ShopRef;
            auto clothes = Rules::MyTown().ShopList[0];
            // The goods stay for 1 day, 2 hours and 30 minutes, so they don't change in the middle
            // of a test. NewGoodsArriveForCrystalsOrOverTime relies on this very time for the text
            // "1d 2h" and for the price of new goods.
            clothes->ItemExpireAt = Rules::Now() + Days(1) + Minutes(150);
            // The arguments are shop number, slot number and piece. The hat in slot 102 becomes
            // DpItems[0] on the client, which several tests use to ask about its state; buy
            // requests in the neighbours' names have to give the same slot.
            Rules::Add(clothes->ItemList, Rules::Make<Orvo::ShopItem>(1, 102, int(StrawHat)));
            Rules::Add(clothes->ItemList, Rules::Make<Orvo::ShopItem>(1, 103, int(Scarf)));
        });
    }
};

TEST_F(LooksPlay, AHatIsTriedOnAndStaysOnlyWhenItIsBought) {
    StartAsCustomer(/*hearts=*/10);
    Enter(ClothesShop);
    auto hat = Row<Blueprint::Equipment>(StrawHat);
    // The limit is raised one above the player's level 8 so that trying on is allowed but buying
    // is not. Setting it back to 8 further down permits the purchase, as the limit itself is
    // included.
    hat->LevLimit = 9;
    // The second tap comes while the first one is still being handled and must not disturb the
    // fitting.
    for (int tappedTwice = 0; tappedTwice < 2; ++tappedTwice) Tap(Thing(IdentifierType::Display, StrawHat));
    WaitUntilCalm();
    Play(3);
    EXPECT_FALSE(Spot("Main HUD Widget/Coin/Add").Object()) << "the button leads nowhere from here";
    CheckScreen("trying on");
    EXPECT_TRUE(IsSeenWith("Acc_StrawHat"));
    // An empty obstacle means that a finger would reach the button. Anything else means that the
    // button is covered or can't be used.
    EXPECT_NE(Spot("TryOn Widget/Buy").AimToTouch().obstacle, "") << "the player is at level 8";
    hat->LevLimit = 8;
    EXPECT_FALSE(IsDrawn("SocketDisplay")) << "the mannequins would crowd around the player";
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat"));
    EXPECT_TRUE(IsDrawn("SocketDisplay"));

    // The service refuses the order although the player has enough hearts, and the client has to
    // take the hat off again by itself.
    service->Fail("ShopItemBuyReq", Fault::Parse("OverflowBagItem"));
    Choose(Thing(IdentifierType::Display, StrawHat));
    Tap("TryOn Widget/Buy");
    WaitForText("You have as many clothes with you as you can carry.");
    WaitUntilCalm();
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat"));
    service->Fail("ShopItemBuyReq", Fault::Parse("OverflowBagItem"));
    service->Fail("OutfitAddReq", Fault::Parse("late:5*1")); // delays the following requests
    // Asks for the piece that is already worn, so the outfit doesn't change. Its delayed answer
    // holds up the order behind it: the player leaves the stand and tries the hat on again before
    // the refusal arrives. That late refusal belongs to the first fitting and must not end the
    // second one.
    NetworkHelper::SendOutfitAdd(Outfit()->BodyRef);
    Tap(Thing(IdentifierType::Display, StrawHat));
    Tap("TryOn Widget/Buy");
    Back();
    Play(1);
    Tap(Thing(IdentifierType::Display, StrawHat));
    WaitUntilCalm();
    EXPECT_TRUE(IsSeenWith("Acc_StrawHat")) << "tried on again, whatever happened to the last order";
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat"));
    // Both refused orders were free of charge.
    EXPECT_EQ(MyAvatar().Money->Heart(), 10);
    // Turns the room so that Ruby comes into the picture with the player at the scarf's stand,
    // which is why she has to be hidden there.
    GameManager->Scene->CameraController->SetYaw(215);
    Choose(Thing(IdentifierType::Display, Scarf));
    Play(1);
    EXPECT_FALSE(IsDrawn(Thing(IdentifierType::Npc, Ruby))) << "the player would seem to wear her beret";
    Back();
    WaitUntilCalm();

    service->Fail("ShopItemBuyReq", Fault::Parse("late:1"));
    Choose(Thing(IdentifierType::Display, StrawHat));
    // The answer is late, so the second tap falls into the time when the first order is pending.
    // The hat costs 6 hearts: from 10 hearts, one order leaves 4, while a second one couldn't
    // leave that amount.
    for (int tappedTwice = 0; tappedTwice < 2; ++tappedTwice) Tap("TryOn Widget/Buy");
    // The state is back to normal before everything has come to rest. The stands must still be
    // hidden in this short time, so the check can't wait until it is calm.
    WaitFor(UIState::Normal);
    EXPECT_FALSE(IsDrawn("SocketDisplay")) << "the sign of the empty stand would look like a refusal";
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Heart(), 4);
    EXPECT_TRUE(IsSeenWith("Acc_StrawHat"));
    EXPECT_EQ(CurrentShop()->DpItems[0]->State, Orvo::ShopItemState::SoldOut);

    // A Spot made from a path is looked up anew with each call of Object(), so the same constant
    // can find the mark first and miss it later.
    const Spot markOfNewClothes = "Main HUD Widget/5-ClothBag/New";
    Choose("Main HUD Widget/MenuBar");
    EXPECT_TRUE(markOfNewClothes.Object());
    // Opens the closet directly, without a walk to the furniture that leads there.
    UIManager::Instance().ChangeToGUIView<ClosetCabinetWidget>(GUIViewOption::Default);
    WaitUntilCalm();
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(markOfNewClothes.Object()) << "the new clothes were seen in the closet";
    // After a new login the client's state comes from the service, so this shows that the purchase
    // and the wearing of the hat were both stored.
    LogInAgain();
    EXPECT_EQ(Outfit()->HeadAccRef, StrawHat);
}

TEST_F(LooksPlay, ANewLookIsFreeOnceAndThenCostsCrystals) {
    // The first change is free and the second costs 30, so 40 crystals leave 10. That is too
    // little for a third one, which the end of the test needs.
    Start([] { Rules::Me().AvatarMoney->Crystal = 40; });
    // Goes from the settings to the final question about the new look and leaves that question
    // open. The caller answers it with Yes or No in "Account Widget".
    auto chooseANewLook = [this](Spot gender, const std::string& hair) {
        OpenSettings();
        Choose("Setting Widget/Change");
        if (MyAvatar().OutfitOriginReplaced) Choose("Setting Widget/Change"); // the first tap asks about crystals
        Choose("Account Widget/Yes");
        Choose(gender);
        Choose("Avatar Change Widget/Item/1");
        EXPECT_TRUE(IsSeenWith(hair));
        CheckScreen(hair);
        Choose("Avatar Change Widget/Submit");
        // Both buttons lie beside the question and must be out of reach while it is open;
        // otherwise the look could change between the question and its answer.
        for (Spot beside : {"Avatar Change Widget/Random", "Avatar Change Widget/Submit"})
            EXPECT_NE(beside.AimToTouch().obstacle, "") << "the question is about this look";
        // Half widths in units of the UI screen. The head lies to the left of the question, so
        // their centres have to be more than 110 + 350 = 460 apart.
        constexpr float halfHead = 110, halfQuestion = 350;
        // The point lies 1.2 above the player's feet, at the height of the face. Both points are
        // converted into UI screen coordinates, since one comes from the town and the other from
        // the UI.
        auto face = GUIUtil::TownWorldToUIScreenPoint(Player()->object->WorldPosition() + Vec3{0, 1.2f, 0});
        auto question = GUIUtil::UIWorldToUIScreenPoint(Spot("Account Widget/Child").Object()->WorldPosition());
        EXPECT_LT(face.x + halfHead, question.x - halfQuestion) << "the question must not hide the new look";
        CheckScreen("is this the new you");
    };
    const Spot Girl = "Avatar Change Widget/Gender/Tab/0/Off", Boy = "Avatar Change Widget/Gender/Tab/1/Off";
    int32_t before = Outfit()->HairRef;
    chooseANewLook(Girl, "Hair_Pigtails");
    Choose("Account Widget/No");
    // The model and the client's outfit are checked separately, because the new look was on the
    // model before the question was answered.
    EXPECT_FALSE(IsSeenWith("Hair_Pigtails"));
    EXPECT_EQ(Outfit()->HairRef, before);

    chooseANewLook(Girl, "Hair_Pigtails");
    Choose("Account Widget/Yes");
    EXPECT_EQ(Player()->Gender(), Blueprint::Gender::Female);
    // The free change has been used from here on, so the next call takes the branch for
    // OutfitOriginReplaced.
    EXPECT_EQ(MyAvatar().Money->Crystal(), 40);
    chooseANewLook(Boy, "Hair_Spiky");
    Choose("Account Widget/Yes");
    EXPECT_EQ(MyAvatar().Money->Crystal(), 10);
    OpenSettings();
    Choose("Setting Widget/Change"); // the player can't pay, so there is nothing to confirm
    Choose("Multi Shop Widget/Close");
    Back();
}

TEST_F(LooksPlay, ThePortraitShowsTheLookThatTheServiceHas) {
    OpenDisplay();
    Start([] { Rules::Gain(Rules::Stock::Equipment, StrawHat, 1); });
    auto bareheaded = Portrait();
    EXPECT_EQ(bareheaded, PortraitOfKeptLook());
    const auto camera = Camera::Main()->object;
    // Moves the camera to a point 30 units beyond the player, level with the ground, so the
    // wardrobe can't rely on the player being in the middle of the picture.
    BringCameraTo(Player()->object->WorldPosition() + Vec3{camera->Forward().x, 0, camera->Forward().z} * 30);
    OpenWardrobe();
    // The two directions are nearly opposite: a product below -0.8 allows about 37 degrees of
    // deviation from looking straight at each other.
    EXPECT_LT(Dot(Player()->object->Forward(), camera->Forward()), -0.8f) << "the player faces the camera";
    Choose("Avatar Equip Widget/Tab/1/Off");
    Choose("Avatar Equip Widget/Slots/1");
    Back();
    WaitUntilCalm();
    auto hatted = Portrait();
    // Without this check the next one would also pass if neither picture had changed and both
    // still showed a bare head.
    EXPECT_NE(hatted, bareheaded);
    EXPECT_EQ(hatted, PortraitOfKeptLook());
    LogInAgain();
    EXPECT_EQ(Portrait(), hatted);
}

TEST_F(LooksPlay, DoesNotSellAHatThatThePlayerCannotAfford) {
    // The hat costs 6 hearts, so the player is one short. Tapping Buy opens the shop for currency
    // instead of selling the hat, and closing that shop also ends the fitting.
    StartAsCustomer(/*hearts=*/5);
    Enter(ClothesShop);
    Choose(Thing(IdentifierType::Display, StrawHat));
    Tap("TryOn Widget/Buy");
    Choose("Multi Shop Widget/Close");
    WaitUntilCalm();
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat"));
    EXPECT_EQ(MyAvatar().Money->Heart(), 5);
}

TEST_F(LooksPlay, ANeighbourPaysAtTheStandAndTheOwnerCollects) {
    StartAsCustomer(/*hearts=*/0);
    // The second neighbour buys the hat in the player's town before the owner enters the shop. The
    // owner starts with no hearts, so whatever is there later comes from this sale.
    service->HandleRequestFrom(
        Rules::Neighbours[1], Data().MyAvatarID, *Rules::Make<Orvo::ShopItemBuyReq>(1, 102, int(StrawHat)));
    Enter(ClothesShop);
    // Sends the request directly, since the stand no longer offers the hat for sale.
    NetworkHelper::SendShopItemBuy( // the owner was too late
        {.shopNo = 1, .slotNo = 102, .itemRef = int(StrawHat), .itemType = "", .currencyType = ""});
    WaitForText("Somebody beat you to it");
    WaitUntilCalm();
    CheckScreen("sold");
    service->Fail("ShopItemRewardCollectReq", Fault::Parse("late:0.5*1")); // while the player walks to the stand
    // The first tap starts the collection and the second one comes while its answer is delayed.
    // The sale brings the owner 1 heart, so two collections would show as 2.
    for (int tappedTwice = 0; tappedTwice < 2; ++tappedTwice) Tap(Thing(IdentifierType::Display, StrawHat));
    WaitForText("Sold out");
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Heart(), 1);
    // A new login drops what the client remembers about the collection. The stand then has to know
    // from the service that nothing is left to collect.
    LogInAgain();
    Tap(Thing(IdentifierType::Display, StrawHat));
    WaitForText("Sold out");
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Heart(), 1) << "a hat is paid for once";
    Back();
}

TEST_F(LooksPlay, AnItemThatSomebodyElseHasBoughtIsNoLongerOffered) {
    auto isOffered = [] { return CurrentShop()->DpItems[0]->State == Orvo::ShopItemState::Selling; };
    StartAsCustomer(/*hearts=*/10);
    Enter(ClothesShop);
    // The service merely claims that the hat is gone and keeps it on sale. That is why the client
    // marks it as sold now but offers it again after the new login below.
    service->Fail("ShopItemBuyReq", Fault::Parse("AlreadySoldOut*1")); // before the player was notified
    Choose(Thing(IdentifierType::Display, StrawHat));
    Tap("TryOn Widget/Buy");
    WaitForText("Somebody beat you to it");
    WaitUntilCalm();
    EXPECT_FALSE(isOffered());
    TakeErrors();

    LogInAgain(); // the player starts in the shop
    ASSERT_TRUE(isOffered());
    Choose(Thing(IdentifierType::Display, StrawHat));
    // Rosa needs hearts of her own for a real purchase. She then buys slot 102 in the player's
    // town while the player has that very hat on.
    service->ActAs(rosa, rosa, [] { Rules::Me().AvatarMoney->Heart = 50; });
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::ShopItemBuyReq>(1, 102, int(StrawHat)));
    // The client learns of the sale from a notification and not from an answer to a request of its
    // own.
    WaitUntil("the player is notified", [&] { return !isOffered(); });
    Play(0.5f);
    CheckScreen("sold before his eyes");
    EXPECT_TRUE(IsTextShown("Sold out")) << "it was the last piece, and no new ones have come";
    EXPECT_NE(Spot("TryOn Widget/Buy").AimToTouch().obstacle, "");
    // The portrait of the buyer stands at the sold item, and the test keeps the object itself so
    // that it can ask later whether it is hidden or shown.
    Spot buyer = GameManager->Scene->FXGroup->GetInChildren<UIPropProfile>()->object;
    EXPECT_FALSE(IsDrawn(buyer)) << "her portrait would be large behind the screen";
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat"));
    EXPECT_TRUE(IsDrawn(buyer));
    // Both views have to hide the portrait and bring it back when they close. The lambdas have
    // different types, so each is wrapped in an Action for the list.
    for (auto view : {Action<>([this] { OpenWardrobe(); }), Action<>([this] { Choose("Main HUD Widget/Camera"); })}) {
        view();
        EXPECT_FALSE(IsDrawn(buyer));
        Back();
        WaitUntilCalm();
        EXPECT_TRUE(IsDrawn(buyer));
    }
}

TEST_F(LooksPlay, ANeighboursShopSellsOnlySuitableClothes) {
    constexpr int ApronDress = 10310;
    StartAsCustomer(/*hearts=*/20);
    Visit(Rules::Neighbours[0]);
    // Rules::Town() is the town that the player is visiting, so the first visit has to come before
    // this change. The second visit makes the client load the new goods.
    RunOnService([] {
        auto clothes = Rules::Town().ShopList[0];
        clothes->ItemList = {
            Rules::Make<Orvo::ShopItem>(1, 101, ApronDress), Rules::Make<Orvo::ShopItem>(1, 102, int(StrawHat))};
    });
    Visit(Rules::Neighbours[0]);
    Enter(ClothesShop);
    // The dress is refused at the tap on the stand, before the fitting begins, because the player
    // is male.
    Tap(Thing(IdentifierType::Display, ApronDress));
    WaitForText("This is made for women.");
    EXPECT_FALSE(FindInScene("TryOn Widget")) << "there is nothing to try on";
    WaitUntilCalm();
    Choose(Thing(IdentifierType::Display, StrawHat));
    Choose("TryOn Widget/Buy");
    EXPECT_EQ(Outfit()->HeadAccRef, StrawHat);
    // The hat costs 6 hearts here as well: 20 - 6 = 14.
    EXPECT_EQ(MyAvatar().Money->Heart(), 14);
    Visit(Data().MyAvatarID);
}

TEST_F(LooksPlay, CoinsAreBoughtForCrystals) {
    // The crystals pay for exactly one of the two purchases.
    Start([] { Rules::Me().AvatarMoney->Crystal = Rules::PriceOfCoins(100); });
    int coins = MyAvatar().Money->Coin(), responses = 0, refusals = 0;
    // Both requests go out before either response, so the client still shows enough crystals for
    // each. The service has to refuse the second one. Then also runs for the refused request,
    // which makes two responses but one refusal.
    for (int again = 0; again < 2; ++again)
        NetworkHelper::SendCoinBuy(100, MyAvatar().Money->Crystal())
            ->OnUnderflowCrystal([&] { ++refusals; })
            ->Then([&] { ++responses; });
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Coin(), coins + 100);
    EXPECT_EQ(responses, 2);
    EXPECT_EQ(refusals, 1);
}

TEST_F(LooksPlay, NewGoodsArriveForCrystalsOrOverTime) {
    StartAsCustomer(/*hearts=*/0);
    Enter(ClothesShop);
    int crystals = MyAvatar().Money->Crystal();
    Choose(Thing(IdentifierType::Npc, Ruby));
    Choose(ActionButtonID::ObjRefresh);
    WaitForText("New things arrive in 1d 2h ");
    // Two taps on the same offer must lead to one payment of 4 crystals.
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("Dialog Widget/0_Refresh");
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 4) << "the price counts two hours, not the day";
    ASSERT_EQ(CurrentShop()->DpItems.size(), 4u);
    CheckScreen("new goods");

    Choose(Thing(IdentifierType::Npc, Ruby));
    Choose(ActionButtonID::ObjRefresh);
    // The test takes the shop's lock itself, as a request that is under way would. The tap then
    // can't start another request, and the dialog has to stay instead of closing without effect.
    // The lock must be released again before the test goes on.
    ASSERT_TRUE(CurrentShop()->TryLock()); // another request for the shop is pending
    Tap("Dialog Widget/0_Refresh");
    Play(1);
    EXPECT_EQ(State(), UIState::Dialog) << "the offer stays until it can be taken";
    CurrentShop()->Unlock();
    Choose("Dialog Widget/1_No");

    int32_t first = CurrentShop()->DpItems[0]->ItemRef;
    // Six hours and one minute are enough for the goods on display to run out and be replaced
    // without payment.
    SkipTime(Minutes(361));
    WaitUntilCalm();
    EXPECT_NE(CurrentShop()->DpItems[0]->ItemRef, first);
    // The visit leaves the shop without going through the town first. The nest at the shop shows a
    // bird when there are new goods, and leaving this way must count as having seen them too.
    Visit(rosa); // straight from the shop
    Visit(player);
    EXPECT_FALSE(Spot(ClothesShop).Object()->GetInChildren<CueBirdNest>()->HasBird()) << "the player has seen them";
}

// The grown player already owns two thirds of all clothes.
TEST_F(LooksPlay, TheShopHasSomethingNewForItsOwner) {
    StartGrown();
    Enter(ClothesShop);
    // A set drops duplicates, so its size proves that the six goods differ. It is also kept for
    // the comparison with the next delivery.
    std::set<int32_t> goods;
    for (auto& item : CurrentShop()->DpItems) {
        goods.insert(item->ItemRef);
        EXPECT_EQ(MyAvatar().GetEquipmentCountInClothBag(item->ItemRef), 0);
    }
    EXPECT_EQ(goods.size(), 6u) << "each only once";
    CheckScreen("a full shop");

    SkipTime(Minutes(361));
    WaitUntilCalm();
    // None of the earlier goods may come back in the delivery that directly follows.
    for (auto& item : CurrentShop()->DpItems) EXPECT_FALSE(goods.contains(item->ItemRef)) << "new things have come";
}

TEST_F(LooksPlay, FurnitureIsBoughtFromItsStand) {
    constexpr int Bed = 80001;
    StartAsCustomer(/*hearts=*/0);
    Enter(FurnitureShop);
    int coins = MyAvatar().Money->Coin();
    GameManager->Scene->CameraController->SetYaw(220);
    Play(2);
    // Projects the centre of the room onto the screen. Comparing this point before and after the
    // visit to the stand shows whether the camera has returned to its place, direction and zoom.
    auto middleOfRoom = [] { return Camera::Main()->WorldToScreen({0, 0, 0}); };
    const Vec3 before = middleOfRoom();
    Choose(Thing(IdentifierType::Display, Bed));
    EXPECT_FALSE(IsDrawn(Player()->object)) << "the player's back would fill the edge of the screen";
    // The camera looks almost straight along the negative z axis, although the player had turned
    // the room to 220 degrees before.
    EXPECT_LT(Camera::Main()->object->Forward().z, -0.8f) << "the bed is seen from the side";
    CheckScreen("a bed");
    Back();
    Play(3);
    EXPECT_LT(Length(middleOfRoom() - before), 5) << "looking at the bed must not move the room on the screen";
    service->Fail("ShopItemBuyReq", Fault::Parse("late:3*1"));
    // A second order would be answered with "Somebody beat you to it", as the player's first one
    // has taken the bed. The client must therefore hold it back, and the price of 400 coins is
    // paid once.
    for (int boughtTwice = 0; boughtTwice < 2; ++boughtTwice) { // the second time before the response
        Tap(Thing(IdentifierType::Display, Bed));
        Tap("DisplayFurniture Widget/Buy");
    }
    WaitForText("New for your home: Bed!");
    Play(1);
    EXPECT_FALSE(IsTextShown("Somebody beat you to it"));
    CheckScreen("the bed is his");
    constexpr float buttons = 110;
    auto text = Labelled("New for your home: Bed!").Object()->GetInChildren<TextLabel>();
    // The text is centred on its position, so half its width has to be subtracted to get its left
    // end. UI screen coordinates start in the middle of the screen: the left edge is minus half
    // the width, and the buttons take up the next 110 units.
    const float left = GUIUtil::UIWorldToUIScreenPoint(text->object->WorldPosition()).x - text->TextSize().x / 2;
    EXPECT_GT(left, buttons - GUIUtil::GetUIScreenHalfWidth()) << "the text must not cover the buttons at the edge";
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 400);
    EXPECT_EQ(CurrentShop()->DpItems[0]->State, Orvo::ShopItemState::SoldOut);
}

TEST_F(LooksPlay, AWallpaperOnDisplayHangsInARoomOfItsOwn) {
    // The narrow 4:3 screen is the hard case for fitting the whole room into the picture. The size
    // has to be set before the game starts.
    std::tie(Screen->width, Screen->height) = std::pair(1024, 768); // a tablet
    StartAsCustomer(/*hearts=*/0);
    Enter(FurnitureShop);
    auto isWallpaper = [](auto& item) {
        return Row<Blueprint::Furniture>(item->ItemRef)->Type == Blueprint::FurnitureType::Wallpaper;
    };
    auto& goods = *CurrentShop();
    auto paper = std::ranges::find_if(goods.DpItems, isWallpaper);
    ASSERT_NE(paper, goods.DpItems.end());
    // The price is one coin more than the player has, so Buy has to lead to the coin shop.
    Row<Blueprint::Furniture>((*paper)->ItemRef)->DisplayShopCoin = MyAvatar().Money->Coin() + 1;
    Choose(Thing(IdentifierType::Display, (*paper)->ItemRef));
    CheckScreen("a wallpaper");
    // Unites the bounds of all renderers in the preview room. Its four floor corners are then
    // projected, and each must lie to the right of the screen's left edge.
    Bounds room;
    for (auto& part : Scene::Find("Room_Interior_5x5_DP")->GetAllInChildren<Renderer>()) {
        room.Include(part->WorldBounds().min);
        room.Include(part->WorldBounds().max);
    }
    auto camera = Scene::Find("Furniture Preview Camera")->GetInChildren<Camera>();
    for (float x : {room.min.x, room.max.x})
        for (float z : {room.min.z, room.max.z}) EXPECT_GT(camera->WorldToScreen({x, room.min.y, z}).x, 0);
    Tap("DisplayFurniture Widget/Buy");
    EXPECT_FALSE(Scene::Find("Room_Interior_5x5_DP")) << "the preview makes way for the coin shop";
    // The wallpaper is sold to Rosa while the coin shop covers the preview. The news must not stop
    // the preview from coming back when the coin shop closes.
    service->ActAs(rosa, rosa, [] { Rules::Me().AvatarMoney->Coin = 5000; });
    service->HandleRequestFrom(
        rosa, player, *Rules::Make<Orvo::ShopItemBuyReq>(2, (*paper)->SlotNo, (*paper)->ItemRef));
    WaitUntil("somebody has bought it", [&] { return (*paper)->State == Orvo::ShopItemState::SoldOut; });
    Choose("Multi Shop Widget/Close");
    EXPECT_TRUE(Scene::Find("Room_Interior_5x5_DP")) << "the player is still looking at it";
    Back();
    WaitUntilCalm();
}

TEST_F(LooksPlay, TheWardrobeDressesThePlayerEvenAfterARefusal) {
    const Spot markOfNewHat = "Avatar Equip Widget/Slots/1/New";
    Start([] { Rules::Gain(Rules::Stock::Equipment, StrawHat, 2); });
    // The second entry stands for a new piece that the player doesn't touch in this test. Its mark
    // has to vanish as well once the wardrobe is closed, which the last check asks for.
    Data().Local->SetList(PlayerLocalData::Key::List_NewHeadAcc, List<int32_t>{StrawHat, /*not tried on*/ 1});
    OpenWardrobe();
    Choose("Avatar Equip Widget/Tab/1/Off");
    EXPECT_TRUE(markOfNewHat.Object());
    // The refusal stays in force until it is replaced with an empty fault below. The client puts
    // the hat on at once and has to take it off again, but the mark for new things is gone all the
    // same.
    service->Fail("OutfitAddReq", Fault::Parse("BadItemRef"));
    Choose("Avatar Equip Widget/Slots/1");
    EXPECT_FALSE(markOfNewHat.Object());
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat"));
    EXPECT_EQ(TakeErrors().size(), 1u) << "the refusal";

    service->Fail("OutfitAddReq", {});
    Choose("Avatar Equip Widget/Slots/1");
    EXPECT_TRUE(IsSeenWith("Acc_StrawHat"));
    Play(3);
    CheckScreen("a hat");
    // Slot 0 takes off whatever is worn on the head.
    Choose("Avatar Equip Widget/Slots/0");
    EXPECT_EQ(Outfit()->HeadAccRef, 0);

    Choose("Avatar Equip Widget/Grow");
    CheckScreen("a larger bag");
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Choose("Avatar Equip Widget/Expand/Btn");
    WaitForText("2/21");

    Choose("Avatar Equip Widget/Grow");
    service->Fail("ClothBagCapacityExpandReq", Fault::Parse("late:3*1"));
    // The first number is the two hats, the second the places in the bag. Two taps before the
    // response must add one place, from 21 to 22. The tap on Grow while the request is pending
    // must not leave an offer with the old price open.
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("Avatar Equip Widget/Expand/Btn");
    Tap("Avatar Equip Widget/Grow");
    WaitForText("2/22");
    EXPECT_FALSE(Spot("Avatar Equip Widget/Expand").Object()) << "the next place has another price";
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(NewClothes::IsAnythingNew()) << "the player has looked through them";
}

TEST_F(LooksPlay, TheWardrobeShowsThePlayerFromTheFrontWithNothingInTheWay) {
    enum { Sofa = 80004, PlateRack = 80024 };
    StartGrown();
    TeleportTo({-33, 11});
    // Looks for a field with a crop less than 3 units from the player, close enough to stand in
    // the picture of the wardrobe.
    auto wheat = FarmManager::Instance().Find(
        [](auto& farm) { return farm->Crop && Length(farm->Crop->currentPosition - Player()->currentPosition) < 3; });
    ASSERT_TRUE(wheat && IsDrawn(wheat->Crop->object));
    // Opens the menu of the wheat, which the wardrobe has to close.
    Tap(wheat->GetSceneObject());
    OpenWardrobe();
    EXPECT_FALSE(Spot(ActionButtonID::FarmHarvest).Object()) << "the wheat's menu would cover the player";
    EXPECT_FALSE(IsDrawn(wheat->Crop->object)) << "the wheat would cover the player's trousers";
    Back();
    WaitUntilCalm();
    Play(0.5f);
    EXPECT_TRUE(IsDrawn(wheat->Crop->object));
    Enter(Thing(IdentifierType::House));
    // The player sits on the sofa when the wardrobe opens and first has to get up and turn round.
    Choose(Thing(IdentifierType::Furniture, Sofa));
    Play(3);
    OpenWardrobe();
    Play(2);
    // The cosine of the angle between the player's direction and the way to the camera. The height
    // is dropped before normalizing, since the camera looks down from above and would otherwise
    // lower the value for a player who faces it.
    auto facesCamera = [] { // -1: the player's back is turned to it
        Vec3 toCamera = Camera::Main()->object->WorldPosition() - Player()->object->WorldPosition();
        return Dot(Player()->object->Forward(), Normalized(Vec3{toCamera.x, 0, toCamera.z}));
    };
    EXPECT_GT(facesCamera(), 0.9f);
    CheckScreen("got up");
    Choose("Avatar Equip Widget/Tab/2/Off");
    Tap("Avatar Equip Widget/Slots/1");
    Play(1);
    EXPECT_LT(facesCamera(), -0.9f) << "it is worn on the back";
    CheckScreen("a rucksack");
    // The back is shown for a moment only, then the player turns round again without being asked.
    Play(2);
    EXPECT_GT(facesCamera(), 0.9f);
    // The bow tie follows half a second after the rucksack, while the turn for the rucksack is
    // still going on. That turn must be dropped, or the bow tie would be shown from behind.
    Tap("Avatar Equip Widget/Slots/1");
    Play(0.5f);
    Tap("Avatar Equip Widget/Slots/3");
    Play(1);
    EXPECT_GT(facesCamera(), 0.9f) << "a bow tie is seen from the front, even right after a rucksack";
    Back();
    WaitUntilCalm();

    Tap("Main HUD Widget/MenuBar");
    WaitUntilCalm();
    // Sends the player walking and opens the wardrobe 0.2 seconds later, in the middle of the
    // walk. The position is taken after that tap, so what counts is the way covered since then.
    Tap(GridPos(2, 2));
    Play(0.2f);
    Tap("Main HUD Widget/5-ClothBag");
    Vec3 place = Player()->object->WorldPosition();
    Play(1);
    EXPECT_LT(Length(Player()->object->WorldPosition() - place), 0.1f) << "the player must stop walking";
    WaitUntilCalm();
    Back();
    WaitUntilCalm();

    // The rack stands between the camera and this place. It has to be hidden for as long as the
    // wardrobe is open and be drawn again afterwards.
    TeleportTo({-3, -2});
    OpenWardrobe();
    EXPECT_FALSE(IsDrawn(Thing(IdentifierType::Furniture, PlateRack)));
    CheckScreen("behind a plate rack");
    Back();
    WaitUntilCalm();
    EXPECT_TRUE(IsDrawn(Thing(IdentifierType::Furniture, PlateRack)));
}

TEST_F(LooksPlay, ClothesAreDraggedIntoTheClosetUnlessTheyAreWorn) {
    Start([] {
        // One of the three rucksacks is worn and has to stay in the bag, so at most two can go
        // into the closet.
        Rules::Gain(Rules::Stock::Equipment, Rucksack, 3);
        Rules::Me().Outfit->BodyAccRef = Rucksack;
    });
    UIManager::Instance().ChangeToGUIView<ClosetCabinetWidget>(GUIViewOption::Default);
    Drag("Closet Cabinet Widget/BagFrame/0", "Closet Cabinet Widget/FG/1");
    WaitForText("You are wearing this.");
    auto closet = WidgetManager::Instance().Get<ClosetCabinetWidget>();
    // While a piece is dragged over the closet, a slot for it appears there. After the refusal
    // this slot has to disappear again.
    EXPECT_FALSE(closet->FindClosetSlot(Outfit()->BodyRef)) << "the worn piece was only shown there";
    Choose("Closet Cabinet Widget/Tab/2/Off");
    Drag("Closet Cabinet Widget/BagFrame/0", "Closet Cabinet Widget/FG/1");
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().GetEquipmentCountInClothCabinet(Rucksack), 1);
    EXPECT_EQ(closet->FindClosetSlot(Rucksack)->name, "0");
    auto bag = FindBy(MyAvatar().ClothBagList, &Orvo::ClothBag::ClothBagType, Blueprint::ClothBagType::BodyAcc);
    // A reference into the blueprint row, so the assignment changes the rule itself for a while.
    // The old value has to be put back before the test goes on. The layout is built again after
    // each change so that the screen takes up the new capacity.
    auto& capacity = Row<Blueprint::ClothBag>(bag->ClothBagRef)->Capacity;
    const int32_t before = std::exchange(capacity, 2); // the bag already holds two
    closet->ResetLayout();
    Drag("Closet Cabinet Widget/FG/0", "Closet Cabinet Widget/BagFrame/1");
    WaitForText("You can't take more clothes with you.");
    capacity = before;
    closet->ResetLayout();
    // The closet holds one rucksack and the bag two. The first drag moves one more, and the second
    // is refused because the last one is worn, which leaves one in the bag.
    for (int drag = 0; drag < 2; ++drag) {
        Drag("Closet Cabinet Widget/BagFrame/0", "Closet Cabinet Widget/FG/1");
        WaitUntilCalm();
    }
    EXPECT_EQ(MyAvatar().GetEquipmentCountInClothBag(Rucksack), 1) << "the player wears one of the three";
    EXPECT_EQ(Faults().size(), 1u) << "the only fault is the open screen";
    Press("Closet Cabinet Widget/FG/0");
    MoveFingerTo("Closet Cabinet Widget/BagFrame/1");
    constexpr int secondFinger = 1;
    // A second finger taps another tab while the first one still holds the rucksack. If the tab
    // changed, the piece would be dropped into the bag for another kind of clothes.
    Input->Press(Spot("Closet Cabinet Widget/Tab/0/Off").AimToTouch().pixel, secondFinger);
    Play(0.1f);
    Input->Release(secondFinger);
    Play(0.1f);
    EXPECT_TRUE(Spot("Closet Cabinet Widget/Tab/2/On").Object()) << "the tab stays on the kind of the dragged piece";
    Release();
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().GetEquipmentCountInClothBag(Rucksack), 2);
    Back();
}

TEST_F(LooksPlay, TheClosetTakesTheDraggedPieceEvenIfTheBagChanges) {
    Start([] {
        for (int piece : {Rucksack, Scarf}) Rules::Gain(Rules::Stock::Equipment, piece, 1);
    });
    UIManager::Instance().ChangeToGUIView<ClosetCabinetWidget>(GUIViewOption::Default);
    Choose("Closet Cabinet Widget/Tab/2/Off");
    // The rucksack's move is delayed, and the scarf is picked up from slot 1 before the answer.
    // When it comes, the rucksack leaves the bag and the scarf moves up to the first place. The
    // drag must therefore hold on to the piece and not to the number of its slot.
    service->Fail("ClothCabinetItemAddReq", Fault::Parse("late:2*1"));
    Drag("Closet Cabinet Widget/BagFrame/0", "Closet Cabinet Widget/FG/1");
    Press("Closet Cabinet Widget/BagFrame/1");
    MoveFingerTo("Closet Cabinet Widget/FG/1");
    auto closet = WidgetManager::Instance().Get<ClosetCabinetWidget>();
    EXPECT_FALSE(closet->FindClosetSlot(Scarf)) << "a drop before the response wouldn't count";
    // The finger doesn't move during this time, so the slot has to appear because of the response
    // and not because of a movement.
    Play(2);
    EXPECT_TRUE(closet->FindClosetSlot(Scarf)) << "its slot appears although the finger rests";
    CheckScreen("a scarf in hand");
    Release();
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().GetEquipmentCountInClothCabinet(Scarf), 1);
    Back();
}

TEST_F(LooksPlay, TheBeautyShopIsOpenedAndSellsAHaircut) {
    StartAsCustomer(/*hearts=*/21);
    Choose(Thing(IdentifierType::BeautyShop));
    CheckScreen("closed");
    Choose(ActionButtonID::BuildingRepair);
    Choose("Building Open Widget/Button");
    Choose(Thing(IdentifierType::BeautyShop));
    Enter(Thing(IdentifierType::BeautyShop));
    // Starts the makeover through whatever is tapped, the chair or Coco, and tries on the second
    // hair in the third colour. Nothing is ordered, so the caller can leave or submit.
    auto tryHair = [&](Spot asked) {
        Choose(asked);
        Choose(ActionButtonID::Makeover);
        Choose("Beauty Shop Widget/Item/1");
        Choose("Beauty Shop Widget/Color/2");
        EXPECT_TRUE(IsSeenWith("Hair_Spiky"));
    };
    // The player may have turned the room. The chair is still shown from the front.
    GameManager->Scene->CameraController->SetYaw(220);
    tryHair(GameManager->Scene->FindInRoom<BeautyShopChair>()->object);
    // Both positions are reduced to their column on the screen, as the question is whether Coco is
    // hidden behind the head. The condition is asked repeatedly until she has walked far enough to
    // the side.
    WaitUntil("Coco stands beside the player's head, not behind it", [] {
        constexpr float headAndHair = 165;
        auto columnOf = [](Spot person) { return GUIUtil::TownWorldToUIScreenPoint(*person.PlaceInTown()).x; };
        return std::abs(columnOf(Thing(IdentifierType::Npc, Coco)) - columnOf(Player()->object)) > headAndHair;
    });
    CheckScreen("in the chair");
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(IsSeenWith("Hair_Spiky"));
    // Parts of the room are taken away for the view of the chair and have to be back after
    // leaving.
    EXPECT_TRUE(FindInScene("RearWall") && FindInScene("Sofa")) << "the room is whole again";

    tryHair(Thing(IdentifierType::Npc, Coco));
    // The order stays pending while the player starts another makeover and tries on different
    // hair. The late response has to change the stored outfit without touching the hair that is on
    // the model at that time.
    service->Fail("OutfitBeautyReplaceReq", Fault::Parse("late:8*1"));
    Tap("Beauty Shop Widget/Submit");
    Tap(Thing(IdentifierType::Npc, Coco));
    Tap(ActionButtonID::Makeover);
    Tap("Beauty Shop Widget/Item/2");
    EXPECT_NE(Outfit()->HairRef, SpikyHair) << "the request is still pending";
    Play(0.1f);
    EXPECT_NE(Spot("Beauty Shop Widget/Submit").AimToTouch().obstacle, "") << "a second order would undo the first one";
    WaitUntil("the response has arrived", [] { return Outfit()->HairRef == SpikyHair; });
    WaitUntilCalm();
    EXPECT_TRUE(IsSeenWith("Hair_Curly")) << "the hair that is being tried on now";
    Choose("Beauty Shop Widget/Item/1");
    Choose("Beauty Shop Widget/Submit"); // in the colour paid for, not in the last one tried
    // The haircut and its colour cost 16 hearts in all, 21 - 16 = 5. Submitting the same hair a
    // second time costs nothing, as it is in the list of bought looks, and it must not be entered
    // there twice.
    EXPECT_EQ(MyAvatar().Money->Heart(), 5);
    EXPECT_TRUE(IsSeenWith("Hair_Spiky"));
    // The colours in the list are counted from 0, their references from 1: Color/2 stands for
    // reference 3.
    EXPECT_EQ(Outfit()->HairColorRef, 3);
    EXPECT_EQ(std::ranges::count(MyAvatar().OutfitBeautyBoughtList, SpikyHair), 1);

    Choose(Thing(IdentifierType::Npc, Coco));
    Choose(ActionButtonID::Makeover);
    Choose("Beauty Shop Widget/Item/0");
    CheckScreen("the first haircut again");
    Choose("Beauty Shop Widget/Submit");
    EXPECT_TRUE(IsSeenWith("Hair_Short"));
    EXPECT_EQ(MyAvatar().Money->Heart(), 5) << "it was the player's own";
}

TEST_F(LooksPlay, AHatThatHidesTheHairIsTakenOffForAHaircutAlreadyPaid) {
    constexpr int Curls = 10101;
    StartGrown([] {
        auto& me = Rules::Me();
        me.Outfit->HeadAccRef = StrawHat;
        // The curls count as paid for. With no hearts and no crystals, the submit below can
        // succeed only if nothing is charged.
        me.OutfitBeautyBoughtList.push_back(Curls);
        me.AvatarMoney->Heart = me.AvatarMoney->Crystal = 0;
    });
    Enter(Thing(IdentifierType::BeautyShop));
    auto tryCurls = [&] {
        Choose(Thing(IdentifierType::Npc, Coco));
        Choose(ActionButtonID::Makeover);
        Choose("Beauty Shop Widget/Item/2");
    };
    tryCurls();
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat")) << "it would hide the new hair";
    // The response changes the stored outfit, in which the hat is still worn. Refreshing the model
    // from it must not bring the hat back during the fitting; after leaving, hat and scarf are
    // both seen.
    NetworkHelper::SendOutfitAdd(Scarf); // as if sent earlier: the response is late
    WaitUntilCalm();
    EXPECT_FALSE(IsSeenWith("Acc_StrawHat"));
    EXPECT_TRUE(IsSeenWith("Hair_Curly"));
    Back();
    WaitUntilCalm();
    EXPECT_TRUE(IsSeenWith("Acc_StrawHat") && IsSeenWith("Acc_Scarf"));

    // Makes the hat one that removes the hair while it is worn. The new hair can then be seen only
    // if the hat is off, so the hat has to come off for good with the submit.
    Row<Blueprint::Equipment>(StrawHat)->ClearParts = int(Blueprint::Socket::Hair);
    tryCurls();
    service->Fail("OutfitBeautyReplaceReq", Fault::Parse("late:2"));
    Tap("Beauty Shop Widget/Submit");
    // The expectation is checked each time the condition is asked, so it covers the whole time
    // until the hair arrives and not just the end.
    WaitUntil("the player has the new hair", [] {
        EXPECT_TRUE(IsSeenWith("Hair_Curly")) << "even between the two responses";
        return Outfit()->HairRef == Curls;
    });
    WaitUntilCalm();
    EXPECT_EQ(Outfit()->HeadAccRef, 0);
}

TEST_F(LooksPlay, TheBeautyShopCanBeMovedAndFitsBackOnItsPlot) {
    Start([] {
        Rules::MyTown().ShopList.clear();
        ++Rules::MyTown().BeautyShop->BeautyShopRef; // open
    });
    const GridPos plot = Data().GetBuilding<BeautyShopData>()->LocalGridPos;
    BringCameraTo({-1, 0, -16});
    WaitUntilCalm();
    // Moves the shop away and then back. On the way back, its old plot must count as free again
    // and accept the building at exactly the same position.
    for (GridPos place : {GridPos{-1, -18}, plot}) {
        PickUp(Thing(IdentifierType::BeautyShop));
        MoveFingerTo(place);
        Release();
        Choose("MoveOutdoor Widget/Place");
        EXPECT_EQ(Data().GetBuilding<BeautyShopData>()->LocalGridPos, place);
    }
    // A new login shows that the service has stored the last move too.
    LogInAgain();
    EXPECT_EQ(Data().GetBuilding<BeautyShopData>()->LocalGridPos, plot);
}

TEST_F(LooksPlay, AnEmotionPlaysAndItsPanelStaysOpen) {
    Start();
    const Vec2 alone = Player()->currentPosition;
    Choose("Main HUD Widget/Emotion");
    Tap("Emotion Widget/Slots/4");
    WaitForText("Hooray!");
    EXPECT_EQ(Player()->currentPosition, alone) << "the player goes to nobody who is far away";
    Play(1);
    CheckScreen("hooray");
    WaitFor(UIState::Normal); // the emotion is over
    // Here the emotion is dropped onto the player's own avatar instead of being started with a
    // tap.
    Drag("Emotion Widget/Slots/2", Thing(IdentifierType::Avatar));
    WaitForText("Sure!");
    WaitFor(UIState::Normal); // the emotion is over
    Choose("Emotion Widget/Close");

    constexpr int parkBench = 50501;
    Tap(Thing(IdentifierType::FieldDeco, parkBench));
    // The player has to be seated before the emotion starts, as this part checks that it also
    // plays from the bench. This time it is dropped on the player's square instead of the avatar.
    WaitFor(Orvo::E_CHARACTER_STATE::SIT_IDLE);
    Choose("Main HUD Widget/Emotion");
    Drag("Emotion Widget/Slots/2", GridPos(Player()->currentPosition));
    WaitForText("Sure!");
    WaitFor(UIState::Normal);
    Choose("Emotion Widget/Close");
}

TEST_F(LooksPlay, AWholeSetOfClothesIsRewardedOnce) {
    StartGrown();
    Choose(Thing(IdentifierType::AchievementStatue));
    Choose(ActionButtonID::ClothCategory);
    Choose("Equipment Category Widget/Slots/1/Preview");
    Choose("Equipment Preview Widget/ArrowR");
    Play(1);
    CheckScreen("the second outfit");
    Tap("Equipment Preview Widget/ArrowL");
    // The second tap comes before the slide to the first outfit has ended. It must not be lost:
    // the left arrow is enabled only if there is an outfit before the one on display.
    Tap("Equipment Preview Widget/ArrowR"); // while the strip still slides
    Play(1);
    EXPECT_TRUE(Spot("Equipment Preview Widget/ArrowL").Object()->Get<PushButton>()->Enabled())
        << "the second outfit is shown again";
    Choose("Equipment Preview Widget/Close");
    // Two taps go through the other order and come back to the usual one.
    Tap("Equipment Category Widget/Sort", /*times=*/2);
    EXPECT_TRUE(IsTextShown("Usual order"));
    Back();

    Visit(Rules::Neighbours[0]); // the profile leads to the clothes from any town
    // Read just before the reward is taken, so the 5 crystals can't come from anything earlier in
    // the test.
    int crystals = MyAvatar().Money->Crystal();
    Screens::ShowAvatarInfo(Data().MyAvatarID);
    Choose("MySocialInfo Widget/Clothes");
    Choose("Equipment Category Widget/Slots/0/Reward/On");
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals + 5);
    CheckScreen("rewarded");
    Back();
}

TEST_F(LooksPlay, TheCollectionBookCountsWhatWasEverOwned) {
    // The hat is gained and given away again, so the player owns none at the start. The book still
    // counts it: 1 / 12 = 8.333%.
    StartAtLevel(10, [] {
        Rules::Gain(Rules::Stock::Equipment, StrawHat, 1);
        Rules::Spend(Rules::Stock::Equipment, StrawHat, 1);
    });
    Choose(Thing(IdentifierType::AchievementStatue));
    Choose(ActionButtonID::AllCategory);
    Choose("All Category Widget/SubTabs/Cloth/1/Off");
    WaitForText("8.333%"); // one hat of twelve
    Choose("All Category Widget/Tab/1/Off");
    CheckScreen("furniture");
    Tap("All Category Widget/Sort", /*times=*/2);
    EXPECT_TRUE(IsTextShown("Usual order"));
    Back();
}
}
