// Factories and the laboratory, played with the finger.
#include "core/game/server_clock.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/element.h"
#include "features/factory/factory_complete_widget.h"
#include "features/factory/factory_widget.h"
#include "foundation/text/format.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/quest.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "records.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/lock_storage.h"
#include "state/production/factory_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/input/input_manager.h"
#include "world/production/factories/factory_manager.h"
#include "world/production/factories/factory_object.h"

namespace factories_play_test {
using Goods = std::vector<int32_t>;
// The first four are factory kinds as passed to FactoryOf and Open. GingerbreadHouse isn't a
// factory: it is the ID of a look for the bakery, which the skin test compares with ActiveSkinRef.
constexpr int32_t Mixer = 1011, Bakery = 1012, Dairy = 1013, CakeShop = 1017, GingerbreadHouse = 10121;
// The same number names the recipe in the factory's screen, the product in its queue and the goods
// in store, so one constant serves Recipe, Waiting and Held.
constexpr int32_t Wheat = 20101, Corn = 20102, CowFeed = 20122, ChickenFeed = 20119, Flour = 20123, Bread = 20120,
                  Cookie = 20302;
constexpr int32_t ApplePie = 20351, CarrotCake = 20352, Cheesecake = 20353, Cake = 20354;
// Planks are ordinary goods and are counted with Held, while Lightning and SkillTicket are kinds
// of tickets and have to be counted with Tickets.
constexpr int32_t Plank = 21101, Lightning = 3002, SkillTicket = 4000;

// Shared steps for the tests below. Supplies are arranged in the service's state before play
// begins. After that the helpers act through touches and look at three places: the client's queue
// (Waiting), the scene (ThingSeenAt, BeltSpeed, ShowsBubble) and the player's stores (Held,
// Tickets). Recipe, Order and BeginReordering need the factory's screen to be open, so a test
// calls Open first.
class FactoriesPlay : public PlayTest {
protected:
    // Starts with a new town's feed mixer, and with plenty of materials for it.
    void StartWithSupplies(int level, Action<> arrange = nullptr) {
        // The lambda copies its captures. The caller's arrange runs last on purpose: several tests
        // use it to take back part of the supplies given here, such as all wheat but one, which
        // would fail if the supplies came afterwards.
        StartAtLevel(level, [=] {
            using namespace Rules;
            Earn(Coin, 5000);
            Earn(Crystal, 30);
            Gain(Wheat, 20);
            Gain(Corn, 5);
            Call(arrange);
        });
    }
    // Gives the skill that allows reordering the mixer's queue, ending the given time after the
    // service's present. It changes the service's state, so it belongs into the arrange step of a
    // start. The length matters where a test lets the skill run out.
    static void GiveMixerItsSkill(TimeSpan time) {
        Rules::Add(Rules::Me().FactorySkillList, Rules::Make<Orvo::FactorySkill>(10110, Rules::Now() + time));
    }

    // Finds a factory by its kind rather than its number, which suits towns with one factory of a
    // kind. The result is empty once the factory has been torn down, so check it before following
    // it in such a test.
    static Ref<FactoryController> FactoryOf(int32_t kind) { return FactoryManager::Instance().FindByRefID(kind); }
    // Lists the unfinished products in the order of the queue, with the one being made in front.
    // Finished ones are in the queue's complete list and don't appear here: after three orders,
    // two of them done, one entry is left.
    static Goods Waiting(int32_t kind = Mixer) {
        Goods goods;
        for (auto& product : FactoryOf(kind)->Data->ReadQueue().waiting) goods.push_back(product->ItemRef);
        return goods;
    }
    // Tells which object a touch would hit at a point given in the part's own coordinates. The
    // point goes from the part to the world, then to a pixel of the main camera, and the input
    // manager looks under that pixel. Whatever stands in front wins, so bring the camera there
    // first.
    static Ptr<SceneObject> ThingSeenAt(Ptr<SceneObject> part, Vec3 place) {
        const Vec3 pixel = Camera::Main()->WorldToScreen(part->ToWorld(place));
        return InputManager::Instance().ThingUnder({pixel.x, pixel.y});
    }
    static int Held(int32_t goods) { return TItem{TItemType::Stuff, goods}.OwnedCount(); }
    static int Tickets(int32_t kind) { return MyAvatar().Ticket->GetCount(kind); }
    static bool ShowsBubble() { return bool(Spot("FactoryComplete Widget/BG").Object()); }
    // Reads the scrolling speed from the belt's first material, because the belt moves by its
    // texture and not by an animation that IsPlaying could report. The path fits the mixer's
    // model.
    static float BeltSpeed() {
        auto belt = FactoryOf(Mixer)->Object->Model()->Find("DRT/SKEL/Belt");
        return belt->Get<MeshRenderer>()->materials[0]->GetFloat("_SpeedY");
    }
    // The button is looked up when the spot is used and not when it is made. A recipe can
    // therefore be named before the screen is open, but using it needs the open FactoryWidget.
    static Spot Recipe(int32_t product) {
        return {"a recipe", [=] { return WidgetManager::Instance().Get<FactoryWidget>()->GetButton(product); }};
    }

    // Taps the factory and waits, without checking that a screen has appeared. The visit to a
    // neighbour relies on this, since nothing opens there.
    void Open(int32_t kind) {
        Tap(Thing(IdentifierType::Factory, kind));
        WaitUntilCalm();
    }
    // Tap can't find the bubble, because touches go to its factory instead of a widget.
    void TapBubble() {
        auto bubble = Spot("FactoryComplete Widget/BG").Object();
        // The bubble's position is converted in two steps, from the interface's world to its own
        // screen and from there to the real screen, because Press expects the pixel of a touch.
        Input->Press(GUIUtil::UIScreenPointToScreen(GUIUtil::UIWorldToUIScreenPoint(bubble->WorldPosition())));
        Play(0.1f);
        Release();
        WaitUntilCalm();
    }
    void Close() {
        Back();
        WaitUntilCalm();
    }
    // Drops each product on the same slot, whatever is in it, as the queue appends the order
    // anyway. Waiting after each drop lets an order be settled before the next begins. Tests about
    // orders that overlap do their own dragging without the wait.
    void Order(Goods products) {
        for (int32_t product : products) {
            Drag(Recipe(product), "Factory Widget/Slots/1");
            WaitUntilCalm();
        }
    }
    void PayCrystalsAt(Spot button) { // the second tap confirms
        Tap(button);
        Choose(button);
    }
    // Holds a finger on a slot for 1.2 seconds, which starts the reordering if the factory has its
    // skill. It returns without waiting, so a test can start it while a request is still on its
    // way.
    void BeginReordering() {
        Press("Factory Widget/Slots/1");
        Play(1.2f);
        Release();
    }
};

TEST_F(FactoriesPlay, ANewcomerMakesFeedAndCollectsIt) {
    StartWithSupplies(/*the last level of free finishing*/ 3,
        [] { // with an accepted quest, because the beginner's arrow would first point at an offered one
            Rules::Me().MainQuest = Rules::Make<Orvo::MainQuest>(20000, Orvo::MainQuestState::Opened);
        });
    // Counted after the start, so that the later comparisons hold whatever the new town had in
    // store besides the supplies.
    int wheat = Held(Wheat);
    Open(Mixer);
    // The finger stays down after this press. Holding a recipe shows its materials, and the same
    // touch then becomes the drag that places the first order.
    Press(Recipe(CowFeed));
    WaitForText("Wheat");
    Play(0.3f);
    CheckScreen("a recipe");
    Input->Move(Spot("Factory Widget/Slots/1").AimToDragOver().pixel);
    Step(); // a quick finger gets there immediately
    CheckScreen("dragging it");
    Release();
    WaitUntilCalm();
    // With the order dragged before, four cow feeds are asked for, but there are three places. The
    // fourth is refused with the alert below, and the locked recipe adds nothing. Refused orders
    // cost no materials: three feeds at two wheat make six.
    Order({CowFeed, CowFeed, CowFeed, /*locked*/ ChickenFeed});
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_Factory_Full");
    EXPECT_EQ(Waiting(), (Goods{CowFeed, CowFeed, CowFeed}));
    EXPECT_EQ(Held(Wheat), wheat - 6);
    EXPECT_TRUE(FactoryOf(Mixer)->Object->IsPlaying(FactoryObject::animType::produce));
    EXPECT_GT(BeltSpeed(), 0);

    int crystals = MyAvatar().Money->Crystal();
    WaitForText("Free");
    Choose("Factory Widget/Time/Crystal"); // free, so no second tap is needed
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals);
    // One batch was finished for free, and 31 seconds are enough for the second but not for the
    // third. That leaves two finished bags and one product in the queue.
    SkipTime(Seconds(31));
    Play(0.5f);
    CheckScreen("two are done");
    // The bubble is held back while the factory's own screen shows the finished goods. It is still
    // absent right after closing, because the collected bags are gone and the third product isn't
    // done.
    EXPECT_FALSE(ShowsBubble());
    // One sweep from the first bag to the second collects both. A batch gives three feeds, so two
    // batches make six.
    Drag("Factory Widget/Complete/0", "Factory Widget/Complete/1");
    WaitUntilCalm();
    EXPECT_EQ(Held(CowFeed), 6);
    EXPECT_EQ(Waiting(), Goods{CowFeed});
    Close();

    EXPECT_FALSE(ShowsBubble());
    SkipTime(Seconds(31));
    Play(1);
    EXPECT_TRUE(ShowsBubble());
    EXPECT_TRUE(FactoryOf(Mixer)->Object->IsPlaying(FactoryObject::animType::idle01));
    EXPECT_EQ(BeltSpeed(), 0);
    // The arrow for beginners appears after a while without touches, so time has to pass with no
    // input before the picture is taken.
    Play(31);
    CheckScreen("the bubble, and the arrow above it");
    auto heightOf = [](const char* widget) {
        return GUIUtil::UIWorldToUIScreenPoint(Spot(widget).Object()->WorldPosition()).y;
    };
    // A larger y is higher on this screen. The margin of 30 makes sure that the arrow floats
    // clearly over the bubble instead of covering it.
    EXPECT_GT(heightOf("Touch Arrow Back Widget/Anim"), heightOf("FactoryComplete Widget/BG") + 30);

    TapBubble();
    // Touching a bag is enough to collect it. The screen is closed before the finger is lifted,
    // and the three feeds must still arrive: six and three make nine.
    Press("Factory Widget/Complete/0");
    Close(); // with the finger still down
    Release();
    EXPECT_EQ(Held(CowFeed), 9);
    EXPECT_FALSE(ShowsBubble());
}

TEST_F(FactoriesPlay, ABakeryIsBuiltByWaitingAndADairyForCrystals) {
    StartWithSupplies(5);
    int coins = MyAvatar().Money->Coin(), crystals = MyAvatar().Money->Crystal();
    PlaceFromCatalogue(CatalogueTab::Factory, Bakery, GridPos(-21, 21));
    Play(2);
    CheckScreen("the site");
    auto site = FactoryOf(Bakery)->Object;
    // Probes a point off the centre of the building site's ground, to show that the flat site
    // itself takes the touch while there is no building on it yet.
    EXPECT_EQ(ThingSeenAt(site->Model()->Find("SRT/Ground"), {0.45f, 0, 0.45f}), site->object);
    // The minute finishes the building work, but the tap that follows is still part of the
    // sequence before the finished model is expected.
    SkipTime(Minutes(1));
    Choose(Thing(IdentifierType::Factory, Bakery));
    Play(2);
    EXPECT_EQ(FactoryOf(Bakery)->Object->GetModelName(), "Bakery");

    PlaceFromCatalogue(CatalogueTab::Factory, Dairy, GridPos(-24, 14));
    Play(2);
    Choose(Thing(IdentifierType::Factory, Dairy));
    PayCrystalsAt("UnderConstruction Widget/Button");
    Play(2);
    EXPECT_EQ(FactoryOf(Dairy)->Object->GetModelName(), "Dairy");
    // The coins are the prices of the two buildings. The two crystals were spent on finishing the
    // dairy at once; the bakery was finished by waiting and cost none.
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 100 - 250);
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 2);
    CheckScreen("both stand");
}

TEST_F(FactoriesPlay, AFactoryIsMovedWithItsQueueAndTornDown) {
    StartWithSupplies(5);
    Open(Mixer);
    Order({CowFeed});
    Close();
    PickUp(Thing(IdentifierType::Factory));
    MoveFingerTo(GridPos(-24, 14));
    Release();
    Choose("MoveOutdoor Widget/Place");
    // The finger went to row 14. Comparing with a bound instead of the exact cell leaves room for
    // the offset between the finger and the factory's own cell.
    EXPECT_LT(FactoryOf(Mixer)->Data->GridPos.gridY, 17);
    // The order was given before the move. That the feed is done after its usual time shows that
    // moving neither dropped the product nor kept it from finishing.
    SkipTime(Seconds(31));
    Play(1);
    EXPECT_TRUE(ShowsBubble());

    PickUp(Thing(IdentifierType::Factory));
    Release();
    Choose("MoveOutdoor Widget/Remove");
    CheckScreen("what is lost with it");
    Choose(Labelled("Yes"));
    // The controller must be gone as well as the bubble. A bubble that outlived its factory would
    // point at nothing.
    EXPECT_FALSE(FactoryOf(Mixer));
    EXPECT_FALSE(Spot("FactoryComplete Widget").Object());
}

TEST_F(FactoriesPlay, CrystalsAndTicketsBuySlotsAndTime) {
    StartGrown();
    int crystals = MyAvatar().Money->Crystal(), tickets = Tickets(Lightning);
    Open(CakeShop);
    Tap("Factory Widget/Slots/3/Plus"); // needs a second tap, like the price below it
    Choose("Factory Widget/Slots/3/Crystal");
    Drag(Recipe(Cake), "Factory Widget/Slots/1");
    WaitUntil("the cake shop is working", [] { return Spot("Factory Widget/Time/Crystal").Object(); });
    // The three ways to shorten the work are looked up below the same parent and must each show a
    // price above zero, which would reveal a button that was shown before its price was set.
    for (auto* button : {"Crystal", "Button", "QuickButton"})
        EXPECT_GT(Spot("Factory Widget/Time").Object()->Find(button)->Get<PriceView>()->Price().count, 0) << button;
    Order({CarrotCake, ApplePie, Cheesecake});
    CheckScreen("four at work");
    Choose("Factory Widget/Time/Button");
    EXPECT_EQ(Tickets(Lightning), tickets - 1);
    // Leaves the question for crystals open on purpose. The tickets then finish the cake, and the
    // question must vanish with it, or the next tap would pay for a different product.
    Tap("Factory Widget/Time/Crystal");
    Play(0.3f);
    CheckScreen("it asks for confirmation");
    // One ticket was used before, and two cover the rest, so the total is three. The surplus tap
    // mustn't start spending tickets on the carrot cake, which has moved up meanwhile.
    Tap("Factory Widget/Time/QuickButton", /*times=*/3);
    WaitUntilCalm();
    EXPECT_EQ(Tickets(Lightning), tickets - 3); // forty of the sixty minutes were left
    EXPECT_FALSE(IsTextShown("Tap again to pay")) << "the product is already done";
    PayCrystalsAt("Factory Widget/Time/Crystal");
    // Two purchases make up the ten crystals: the additional slot at the beginning and the
    // finishing of the carrot cake. The cake itself was paid with tickets.
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 4 - 6);
    EXPECT_EQ(Waiting(CakeShop), (Goods{ApplePie, Cheesecake}));
    CheckScreen("a single ticket is enough");
    // The next product, the apple pie, can be finished with one ticket. The button for single
    // tickets is then hidden, as the quick one would do the same.
    EXPECT_FALSE(Spot("Factory Widget/Time/Button").Object());
    Close();
    EXPECT_TRUE(ShowsBubble()) << "the paid product waits there";
    EXPECT_EQ(Faults(), Texts());
    // Logging in again rebuilds the queue from the service, so this shows that the client's queue
    // wasn't merely a local guess.
    LogInAgain();
    EXPECT_EQ(Waiting(CakeShop), (Goods{ApplePie, Cheesecake}));
}

TEST_F(FactoriesPlay, MissingMaterialsCanBeBoughtWithTheOrder) {
    StartWithSupplies(6, [] {
        // Leaves exactly one of each crop: the amount spent is the stock less one. One wheat is
        // too few for flour, and the single corn leads to the question about the last seed further
        // down.
        for (int crop : {Wheat, Corn}) Rules::Spend(crop, Rules::OwnedCount(Rules::Stock::Stuff, crop) - 1);
    });
    int crystals = MyAvatar().Money->Crystal();
    Open(Mixer);
    Order({Flour});
    // Tapping a missing material shows where to get it. The shortcut leaves the payment and ends
    // at the fields with the sickle offered, so the order is forgotten and has to be given again
    // after Back.
    Tap("CrystalPayment Widget/Goods/0");
    CheckScreen("the way to the wheat");
    Choose("Tooltip Storage Item/shortcut");
    EXPECT_FALSE(Spot("CrystalPayment Widget").Object());
    EXPECT_TRUE(Spot(ActionButtonID::FarmHarvest).Object());
    Back();

    Open(Mixer);
    Order({Flour});
    PayCrystalsAt("CrystalPayment Widget/Buttons/Count");
    EXPECT_EQ(Waiting(), Goods{Flour});
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 2);

    Order({ChickenFeed}); // needs wheat, which is used up, and the last corn
    PayCrystalsAt("CrystalPayment Widget/Buttons/Count");
    // Paying isn't the end here. The order would use the last corn, which is also the last seed,
    // so a second question follows before the product joins the queue.
    Choose("Crop Seed Confirm Widget/Yes");
    EXPECT_EQ(Waiting(), (Goods{Flour, ChickenFeed}));
    Close();
}

TEST_F(FactoriesPlay, TheShortcutToGoodsLeadsToTheRecipeOrToFinishedOnes) {
    StartWithSupplies(6);
    // Waits until the arrow's target is the very object the spot resolves to. The target is
    // checked for existence first, since a missing target and a missing spot would otherwise be
    // equal and end the wait too early.
    auto waitForArrow = [this](Spot spot) {
        WaitUntil("an arrow points there", [spot] {
            auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
            return arrow && arrow->Target() && arrow->Target() == spot.Object();
        });
        Play(0.5f);
    };
    ASSERT_TRUE(ShortCutHelper::Stuff(Flour, /*dryRun=*/false));
    waitForArrow(Recipe(Flour));
    CheckScreen("the way to flour");
    Order({Flour});
    SkipTime(Minutes(2));
    Close();
    // The same call as before now has another destination. Finished flour lies in the factory, so
    // the arrow points at the bag to collect and not at the recipe.
    ASSERT_TRUE(ShortCutHelper::Stuff(Flour, /*dryRun=*/false));
    waitForArrow("Factory Widget/Complete/0");
    CheckScreen("flour is done");
    Close();
}

TEST_F(FactoriesPlay, TheQueueIsReorderedAndAProductTakenOut) {
    StartWithSupplies(24, [] { GiveMixerItsSkill(Minutes(60)); });
    Open(Mixer);
    Order({ChickenFeed, CowFeed});
    // The answer to the third order is delayed once. Reordering begins while it is outstanding,
    // and the flour must still become part of the list being edited.
    service->Fail("FactoryProductAddReq", Fault::Parse("late:2*1"));
    Drag(Recipe(Flour), "Factory Widget/Slots/1");
    BeginReordering();
    WaitUntilCalm(); // the flour isn't ready earlier
    // Drops the product being made on the locked place behind the last one, which moves it to the
    // end: chicken feed, cow feed, flour becomes cow feed, flour, chicken feed.
    Drag("Factory Widget/Slots/Working", "Factory Widget/Slots/3/Lock");
    CheckScreen("reordering");
    Choose("Factory Widget/Done");
    EXPECT_EQ(Waiting(), (Goods{CowFeed, Flour, ChickenFeed}));

    int wheat = Held(Wheat);
    BeginReordering();
    // Slot 1 is the one after the product being made, so this takes out the flour and returns its
    // three wheat. Ticking the box before confirming is what makes the removal further down go
    // without a question.
    Tap("Factory Widget/Slots/1/Remove");
    Tap("Factory Widget/Msg/Check");
    Choose("Factory Widget/Msg/OK");
    EXPECT_EQ(Waiting(), (Goods{CowFeed, ChickenFeed}));
    EXPECT_EQ(Held(Wheat), wheat + 3);
    // Three quick taps must remove one product. The cow feed goes, and the chicken feed that moves
    // into its place mustn't be caught by the surplus taps.
    Tap("Factory Widget/Slots/Working/Remove", /*times=*/3); // doesn't ask again
    WaitUntilCalm();
    EXPECT_EQ(Waiting(), Goods{ChickenFeed});
    Choose("Factory Widget/Done");

    Order({CowFeed, Flour});
    BeginReordering();
    // Moves the chicken feed to the end and removes the cow feed, now in front. Done is chosen
    // while the removal is unanswered, so the new order must fit a queue that is about to lose a
    // product.
    Drag("Factory Widget/Slots/Working", "Factory Widget/Slots/3/Lock");
    service->Fail("FactoryProductRemoveReq", Fault::Parse("late:2*1"));
    Tap("Factory Widget/Slots/Working/Remove");
    Choose("Factory Widget/Done"); // the response hasn't arrived yet
    EXPECT_EQ(Waiting(), (Goods{Flour, ChickenFeed}));
    Close();
}

TEST_F(FactoriesPlay, ReorderingIsCancelledWhenAProductIsDoneOrTheSkillEnds) {
    StartWithSupplies(24, [] { GiveMixerItsSkill(Seconds(100)); });
    Open(Mixer);
    Order({CowFeed, Flour, ChickenFeed});
    // The first round ends when the cow feed is done after 30 seconds. The second ends 70 seconds
    // later, when the skill's 100 seconds are over. Both times the unfinished move is thrown away,
    // so flour stays in front of chicken feed.
    for (auto [seconds, alert] :
        {std::pair{30, "Factory_CompletedDuringEditing"}, {70, "Factory_TermOverDuringEditing"}}) {
        BeginReordering();
        Drag("Factory Widget/Slots/Working", "Factory Widget/Slots/3/Lock");
        SkipTime(Seconds(seconds));
        EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, alert);
        EXPECT_EQ(Waiting(), (Goods{Flour, ChickenFeed}));
    }
    BeginReordering();
    EXPECT_FALSE(IsTextShown("Done"));
    Close();
}

TEST_F(FactoriesPlay, GoodsStayInTheFactoryIfTheBarnIsFullOrTheServerRefuses) {
    // Fills the barn with planks up to four free places. Of two batches with three feeds each, the
    // first fits and the second doesn't, which the sweep below depends on.
    StartWithSupplies(1, [] { Rules::Gain(Plank, Rules::Me().Barn->BarnCapacity - Rules::Me().Barn->TypeCount - 4); });
    Open(Mixer);
    Order({CowFeed, CowFeed});
    SkipTime(Minutes(2));
    // The refusal is limited to one request, so the first attempt to collect leaves both bags and
    // the second attempt reaches the real rules.
    auto once = Fault::Parse("AlreadyFinishProduct");
    once.times = 1;
    service->Fail("FactoryProductCollectReq", once);
    Choose("Factory Widget/Complete/0");
    EXPECT_EQ(FactoryOf(Mixer)->Data->ReadQueue().complete.size(), 2u);

    Drag("Factory Widget/Complete/0", "Factory Widget/Complete/1");
    WaitUntilCalm();
    EXPECT_EQ(Held(CowFeed), 3);
    EXPECT_EQ(FactoryOf(Mixer)->Data->ReadQueue().complete.size(), 1u);
    EXPECT_TRUE(WidgetManager::Instance().IsActive("Storage Full Widget"));
    // Closes twice, because the message about the full barn lies over the factory's screen.
    Close();
    Close();
}

TEST_F(FactoriesPlay, OrdersDuringAPendingRequestAreNotForgotten) {
    StartWithSupplies(6, [] {
        // Puts three products that are already finished into the first factory, the new town's
        // mixer. The wheat is then cut to two, enough for one cow feed.
        for (int no = 1; no <= 3; ++no)
            Rules::Add(Rules::MyTown().FactoryList[0]->ProductList,
                Rules::Make<Orvo::FactoryProduct>(no, CowFeed, Rules::Now()));
        Rules::Spend(Wheat, Rules::OwnedCount(Rules::Stock::Stuff, Wheat) - 2);
    });
    Open(Mixer);
    for (auto* request : {"FactoryProductCollectReq", "FactoryProductAddReq"})
        service->Fail(request, Fault::Parse("late:1"));
    // The taps and drags follow one another without waiting, while both kinds of requests are
    // answered late. The client has to keep them and carry them out one by one.
    for (auto* bag : {"Factory Widget/Complete/0", "Factory Widget/Complete/1", "Factory Widget/Complete/2"}) Tap(bag);
    for (int product : {CowFeed, /*the wheat is used up by then*/ ChickenFeed, Flour})
        Drag(Recipe(product), "Factory Widget/Slots/1");
    WaitUntilCalm();
    EXPECT_EQ(Held(CowFeed), 3 * 3);
    EXPECT_EQ(Waiting(), Goods{CowFeed});
    // The two orders without enough wheat each bring up a payment, in the order in which they were
    // given. The first is for the chicken feed and is declined, the second is for the flour and is
    // paid.
    Choose("CrystalPayment Widget/Close"); // for the chicken feed
    PayCrystalsAt("CrystalPayment Widget/Buttons/Count");
    EXPECT_EQ(Waiting(), (Goods{CowFeed, Flour}));
    Close();
}

TEST_F(FactoriesPlay, OrdersAreCarriedOutAfterTheScreenHasClosedButNeverTakeTheLastSeeds) {
    StartWithSupplies(6, [] { Rules::Spend(Corn, Rules::OwnedCount(Rules::Stock::Stuff, Corn) - 1); });
    // Unlike Order, this doesn't wait between the drags, so later products are dropped while the
    // first one's answer is still delayed.
    auto drop = [this](Goods products) {
        for (int32_t product : products) Drag(Recipe(product), "Factory Widget/Slots/1");
    };
    service->Fail("FactoryProductAddReq", Fault::Parse("late:2"));
    Open(Mixer);
    drop({CowFeed, /*needs the last corn*/ ChickenFeed, Flour});
    Close();
    // With the screen closed, nobody can be asked about the last corn. The chicken feed is
    // therefore dropped, the flour behind it is still ordered, and the corn is kept.
    EXPECT_EQ(Waiting(), (Goods{CowFeed, Flour}));
    EXPECT_EQ(Held(Corn), 1);

    SkipTime(Hours(1));
    Open(Mixer);
    drop({Flour, ChickenFeed});
    // Leaves and reopens the screen without waiting, while the orders are pending. The new screen
    // must show the flour at work, and being open, it can ask about the last corn.
    Back();
    Open(Mixer);
    EXPECT_TRUE(Spot("Factory Widget/Working/Child/Icon").Object()->Get<TextureView>()->texture) << "it is up to date";
    Choose("Crop Seed Confirm Widget/No"); // the open screen asks
    Close();
}

TEST_F(FactoriesPlay, NamesTheStoreThatHasNoRoomForReturnedMaterials) {
    StartWithSupplies(24, [] {
        GiveMixerItsSkill(Minutes(60));
        auto& silo = *Rules::Me().Silo;
        // Fills the silo one above its capacity. The feed takes two wheat, which leaves one free
        // place, so the two returned ones don't fit and the product has to stay in the queue.
        Rules::GainEvenIfFull(Wheat, silo.SiloCapacity - silo.TypeCount + 1);
    });
    Open(Mixer);
    Order({CowFeed}); // takes two wheat, of which only one has room again
    BeginReordering();
    Tap("Factory Widget/Slots/Working/Remove");
    Choose("Factory Widget/Msg/OK");
    WaitForText("No Room in the Silo");
    CheckScreen("the silo has no room");
    LeaveScreens();
    EXPECT_EQ(Waiting(), Goods{CowFeed});
}

TEST_F(FactoriesPlay, AFactoryCanBeTappedWhereverItIsVisible) {
    StartGrown();
    auto dairy = FactoryOf(Dairy)->Object, cakeShop = FactoryOf(CakeShop)->Object;
    BringCameraTo(dairy->object->WorldPosition());
    EXPECT_EQ(ThingSeenAt(dairy->Model(), {0, 0.8f, 0.85f}), dairy->object)
        << "its door is close behind another factory";
    BringCameraTo(cakeShop->object->WorldPosition());
    EXPECT_EQ(ThingSeenAt(cakeShop->Model()->Find("DRT/SKEL/Stirrer"), {0, 0.5f, 0}), cakeShop->object) << "a cherry";
}

TEST_F(FactoriesPlay, ManyRecipesDoNotCoverTheHud) {
    StartGrown();
    // Adds a recipe row to the table that names the bakery as its factory, so the list becomes
    // longer than in the shipped data without changing the screen's code.
    AddRow<Blueprint::FactoryRecipe>(Wheat, "'Factory':1012"); // the bakery's seventh
    Open(Bakery);
    CheckScreen("seven recipes");
    const Spot tip = "Main HUD Widget/10_LandExpansion";
    EXPECT_FALSE(tip.Object()) << "the recipes would half cover its row";
    for (auto* name : {"Main HUD Widget/FieldPoint", "Main HUD Widget/Camera"}) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(Spot(name).Object());
        // An empty obstacle means that a touch there would reach the element itself. Checking that
        // it exists beforehand stops the test with a clear message instead of judging a missing
        // element.
        EXPECT_EQ(Spot(name).AimToTouch().obstacle, "");
    }
    Close();
    EXPECT_TRUE(tip.Object());
}

TEST_F(FactoriesPlay, FinishedGoodsKeepTheirPlacesWhileTheyAreCollected) {
    StartWithSupplies(6, [] {
        for (auto [no, seconds] : {std::pair(1, 0), {2, 0}, {3, 0}, {4, 100}})
            Rules::Add(Rules::MyTown().FactoryList[0]->ProductList,
                Rules::Make<Orvo::FactoryProduct>(no, CowFeed, Rules::Now() + Seconds(seconds)));
    });
    Open(Mixer);
    std::vector<Vec2> seen;
    // Remembers pixels and not elements, since the later taps must land in the same places even
    // after the bags there have gone.
    for (auto* goods : {"Factory Widget/Complete/0", "Factory Widget/Complete/1", "Factory Widget/Complete/2"})
        seen.push_back(Spot(goods).AimToTouch().pixel);
    auto tap = [&](size_t place, int times = 1) {
        for (; times > 0; --times) {
            Input->Press(seen[place]);
            Play(0.1f);
            Release();
        }
        WaitUntilCalm();
    };
    auto take = [&](size_t place) { tap(place, /*out of habit*/ 2); };
    // Empties the first two places. The third bag mustn't slide to the left, so the tap on place 1
    // hits nothing, yet the screen stays open because goods are left.
    take(0);
    take(1);
    Play(1);
    tap(1);
    EXPECT_EQ(State(), UIState::GUIView) << "the tap hit the gap beside the third";
    CheckScreen("the third has stayed");
    SkipTime(Seconds(100)); // the fourth product takes a free place
    CheckScreen("a new one beside the third");
    take(2);
    EXPECT_EQ(Held(CowFeed), 3 * 3);
    // The fourth product must have taken place 0, the first one freed. After it is collected, four
    // batches of three make twelve feeds.
    take(0);
    EXPECT_EQ(Held(CowFeed), 4 * 3);
    Play(1);
    tap(1);
    EXPECT_EQ(State(), UIState::Normal) << "nothing is left there, so the tap closes the screen";
}

TEST_F(FactoriesPlay, AFullFactoryIsEmptiedInOneSweep) {
    StartWithSupplies(6, [] {
        // Fills the queue to its limit with finished goods. The remainder of the number picks the
        // kind: 3, 6 and 9 give cow feed, 1 starts with chicken feed and 2 with flour.
        for (int no = 1; no <= Rules::Constant(Blueprint::ConstantType::FactoryProductQueueMax); ++no)
            Rules::Add(Rules::MyTown().FactoryList[0]->ProductList,
                Rules::Make<Orvo::FactoryProduct>(no, Goods{CowFeed, ChickenFeed, Flour}[no % 3], Rules::Now()));
    });
    BringCameraTo(FactoryOf(Mixer)->GetSceneObject()->WorldPosition());
    WaitUntilCalm();
    CheckScreen("three kinds");
    EXPECT_TRUE(Spot("FactoryComplete Widget/Child").Object()->Get<LayerPanel>()) << "it covers the narrow bubbles";
    Open(Mixer);
    CheckScreen("full of goods");
    Press("Factory Widget/Complete/0");
    // The finger jumps from the first bag to the ninth, so the bags in between are collected only
    // if the path between two positions is followed. Three batches of cow feed make nine.
    Input->Move(Spot("Factory Widget/Complete/8").AimToTouch().pixel); // within one frame
    Play(0.1f);
    Release();
    WaitUntilCalm();
    EXPECT_EQ(Held(CowFeed), 3 * 3);
    EXPECT_TRUE(FactoryOf(Mixer)->Data->ReadQueue().complete.empty());
    Close();
}

TEST_F(FactoriesPlay, AFactoryIsSeenAtWorkAgainAfterAVisitIndoors) {
    StartWithSupplies(/*the first level with access to the house*/ 3);
    Open(Mixer);
    Order({CowFeed, CowFeed, CowFeed});
    Close();
    // Going indoors and back replaces the view of the town. The three orders keep the mixer busy
    // meanwhile, so its animation has to be started again on return.
    Enter(Thing(IdentifierType::House));
    Choose(Thing(IdentifierType::Warp));
    Play(3);
    EXPECT_TRUE(FactoryOf(Mixer)->Object->IsPlaying(FactoryObject::animType::produce));
}

TEST_F(FactoriesPlay, ASkillIsBoughtAndExtendedAndASkinIsApplied) {
    StartGrown([] { Rules::Gain(/*sugar*/ 20321, 1), Rules::Gain(/*brick*/ 21104, 1); });
    Open(Bakery);
    Tap("Factory Widget/Skill/ProductReorder", /*times=*/6, /*secondsApart=*/0.33f);
    Choose("Factory Widget/ShortCut");
    CheckScreen("the skills");
    // The answer to the purchase is delayed long enough to leave the screen, come back and tap the
    // offer again. The 800 coins checked below must have been paid once in spite of all the taps.
    service->Fail("FactorySkillAddReq", Fault::Parse("late:8*1"));
    const int coins = MyAvatar().Money->Coin();
    Tap("Factory Function Widget/Skills/Buy/Button", /*times=*/3);
    Back();
    Tap(Thing(IdentifierType::Factory, Bakery));
    Tap("Factory Widget/Skill/ProductReorder");
    Tap("Factory Widget/ShortCut");
    Tap("Factory Function Widget/Skills/Buy/Button"); // it is still offered, because the response hasn't arrived yet
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 800);
    Play(1); // so that the next tap isn't taken for another one out of habit
    Tap(Labelled("Extend"));
    Choose("Factory Function Widget/Renew/OK");
    // A loaf of bread is missing. The second tap confirms, and also pays the coins that the question showed.
    Tap("CrystalPayment Widget/Buttons/Count", /*times=*/2, /*secondsApart=*/0.7f);
    WaitUntilCalm();
    auto skill = FactoryOf(Bakery)->Data->GetActiveSkillByType(Blueprint::FactorySkillType::ProductReorder);
    // The end must lie more than 13 days ahead, so the extension was added to the time already
    // bought instead of being lost.
    EXPECT_GT(skill->EndAt.Get(), ServerClock->Now() + Minutes(13 * 24 * 60));

    Tap(Labelled("Looks"));
    Tap("Factory Function Widget/Skins/List/1/Normal");
    Play(0.3f);
    CheckScreen("a skin");
    Choose("Factory Function Widget/Skins/Buy/Button");
    // Buying a look doesn't put it on. The old model stays until the look is chosen, and the new
    // one is expected after that.
    EXPECT_EQ(FactoryOf(Bakery)->Object->GetModelName(), "Bakery");
    Choose(Labelled("Use this look"));
    WaitForText("In use");
    Close();
    EXPECT_EQ(FactoryOf(Bakery)->Object->GetModelName(), "GingerbreadBakery");
    CheckScreen("the new look");
    LogInAgain();
    EXPECT_EQ(FactoryOf(Bakery)->Data->ActiveSkinRef->ID, GingerbreadHouse);
}

TEST_F(FactoriesPlay, TicketsAreExchangedAndASkillIsRaisedInTheLaboratory) {
    StartGrown([] { Rules::GainEvenIfFull(Plank, 4); });
    int tickets = Tickets(SkillTicket), planks = Held(Plank), coins = MyAvatar().Money->Coin();
    Choose(Thing(IdentifierType::Laboratory));
    Tap("Skill Widget/Factory/LevelUp");
    CheckScreen("the next level");
    Tap("Skill Widget/Tooltip/LevelUp/LevelUp");
    // Waits for the boost in the player's data, which changes when the skill is raised, before the
    // coins are compared.
    WaitUntil("the skill is raised", [] { return MyAvatar().GetSkillExpBoost(Blueprint::SkillType::Factory) > 0; });
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 300);
    WaitForText("2.5%");

    Tap(Labelled("Tickets"));
    for (int exchanges : {1, 2}) {
        Tap("Skill Widget/Goods/0");
        Tap("Skill Widget/Count/Up");
        Choose("Skill Widget/Exchange");
        // Raising the count once makes each exchange take two planks for four tickets. After the
        // second round four planks are gone and eight tickets gained. As the tickets were counted
        // before the level was raised, this also shows that raising it cost none.
        EXPECT_EQ(Held(Plank), planks - 2 * exchanges);
        EXPECT_EQ(Tickets(SkillTicket), tickets + 4 * exchanges);
    }
    Close();
}

TEST_F(FactoriesPlay, ANeighboursFactoriesWorkButDoNotOpen) {
    Start();
    Visit(Rules::Neighbours[2]);
    Open(Bakery);
    EXPECT_FALSE(WidgetManager::Instance().IsActive(FactoryWidget::Id));
    EXPECT_TRUE(FactoryOf(Bakery)->Object->IsPlaying(FactoryObject::animType::produce));
    CheckScreen("at work");
}

// Returns 0 for finished products, because the client doesn't always keep their time, and it no longer matters.
static int64_t DueAt(const Orvo::FactoryProduct& product) {
    // A product due at this very moment counts as finished. Both sides of the audit go through
    // this function, so they agree on zero for it.
    return product.FinishAt > ServerClock->Now() ? product.FinishAt.ticks : 0;
}

// Compares the client's queues with the service's, product by product. Both sides must use the
// same label and the same order of values, or equal queues would be reported as different. A lock
// left on a queue means that a collection was begun and not settled, hence the expected zero.
AUDIT(FactoryQueues) {
    auto& data = DataManager::Instance();
    for (auto& [no, queue] : data.FactoryProducts) {
        audit.Compare(Format("products being collected in factory {0}", no), std::ssize(queue->Locks), 0);
        for (auto& product : queue->Products)
            audit.AddClientValues(Format("factory {0}: product", no), product->ProductNo, product->ItemRef,
                DueAt(*product), product->State);
    }
    for (auto& factory : Rules::Town().FactoryList)
        for (auto& product : factory->ProductList)
            audit.AddServiceValues(Format("factory {0}: product", factory->FactoryNo), product->ProductNo,
                product->ItemRef, DueAt(*product), product->State);
}

// Checks that no lock is left on the skills and looks, then lists factory skills by their end and
// player skills by level and experience for both sides. The end is compared to the tick, so the
// client has to store what the service answered rather than its own estimate.
AUDIT(Skills) {
    audit.CheckUnlocked("factories' skills and looks", LockStorage->FactoryExtras);
    auto me = DataManager::Instance().MyAvatar;
    for (auto& skill : me->FactorySkills)
        audit.AddClientValues("factory skill", skill->FactorySkillRefID, skill->EndAt.Get().ticks);
    for (auto& skill : Rules::Me().FactorySkillList)
        audit.AddServiceValues("factory skill", skill->SkillRef, skill->EndAt.ticks);
    for (auto& skill : OrEmpty(me->AvatarSkills))
        audit.AddClientValues("skill", int(skill->SkillType), skill->SkillLevel, skill->SkillExp);
    for (auto& skill : Rules::Me().SkillList)
        audit.AddServiceValues("skill", int(skill->SkillType), skill->SkillLevel, skill->SkillExp);
}
}
