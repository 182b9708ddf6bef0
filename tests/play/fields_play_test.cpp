// Plots, fruit trees, flowers and shellfish, from the finger to the service.
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "engine/app/application.h"
#include "engine/render/mesh_renderer.h"
#include "features/fields/crop_seed_widget.h"
#include "features/main_hud/locators/avatar_locator_widget.h"
#include "net/network_manager.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/gacha.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/production/farm_data.h"
#include "state/production/tree_data.h"
#include "state/production/wildlife_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/field_object_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_flower_data.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/vfx_select.h"
#include "world/objects/identity.h"
#include "world/objects/ui_prop_profile.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/shellfish_manager.h"
#include "world/pickups/treasure_box_manager.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_manager.h"
#include "world/production/help_cue.h"
#include "world/production/trees/tree_manager.h"
#include "world/production/trees/tree_object.h"

// Drives farming, orchards, flowers, shellfish and the garden through simulated touches, and
// compares what the player sees with the data of client and service. A test first arranges the
// service's state in a start callback, then taps a thing, drags a tool over targets and waits with
// FinishWork before it counts goods or looks at models. Delayed or refused requests are set up
// just before the action they concern. Some tests edit shared table rows to reach limits quickly.
// The audit here lists pickups from both sides under equal labels and expects that trees,
// shellfish and flowers hold no leftover locks.
AUDIT(Pickups) {
    for (auto& [no, shellfish] : DataManager::Instance().Shellfishes)
        audit.AddClientValues("shellfish", no, shellfish->CreatedAt.ticks);
    for (auto& shellfish : Rules::Town().ShellfishList)
        audit.AddServiceValues("shellfish", shellfish->ShellfishNo, shellfish->CreatedAt.ticks);
    if (auto garden = DataManager::Instance().TownFlower)
        for (auto& slot : garden->FlowerSlots)
            audit.AddClientValues("flower", slot->SlotNo, slot->FlowerRef, slot->GrowAt.ticks);
    for (auto& slot : Rules::Town().FlowerSlotList)
        audit.AddServiceValues("flower", slot->SlotNo, slot->FlowerRef, slot->GrowAt.ticks);
    audit.CheckAllUnlocked("tree", TreeManager::Instance().Ctrls);
    audit.CheckAllUnlocked("shellfish", ShellfishManager::Instance().Ctrls);
    audit.CheckAllUnlocked("flower", FlowerManager::Instance().Ctrls);
}

namespace {
// Steps and lookups shared by the tests on fields. The upper part works with touches and the
// client's data; the functions at the end change the service's state directly and belong into a
// start callback, before the client has loaded the town.
class FieldsPlay : public PlayTest {
protected:
    using enum ActionButtonID;
    static constexpr int Wheat = 20101, Corn = 20102, Apple = 20201, Clam = 20115, Daisy = 30201, Tulip = 30202;
    static constexpr int PlotRef = 1009, AppleTree = 3001;
    // These are places in the seed bar and not crops. They hold while the bar shows its first
    // page, where wheat comes first and corn second.
    const Spot wheatSeed = "Crop Seed Widget/Grid/0", cornSeed = "Crop Seed Widget/Grid/1";

    static Spot Plot(int no) { return InstanceID{IdentifierType::Farm, no}; }
    static Spot Tree(int no) { return InstanceID{IdentifierType::Tree, no}; }
    // The order is a path: along 1, 2, 3 and back along 6, 5, 4, so that a drag goes from
    // neighbour to neighbour without crossing plots out of turn.
    static std::vector<Spot> FirstPlots() { return {Plot(1), Plot(2), Plot(3), Plot(6), Plot(5), Plot(4)}; }
    // Gives the plot's visible crop, or nothing if the plot is bare. The plot itself has to exist,
    // because its controller is followed without a check.
    static Ptr<CropObject> CropOn(int no) { return FarmManager::Instance().Ctrls.GetOrNull(no)->Crop; }
    static int Held(int goods) { return MyAvatar().GetStuffCount(goods); }
    // Counts in the client's data, not in the scene. It can therefore differ from CropOn while a
    // crop has been cut before the eyes but the answer is outstanding.
    static int SownPlots() {
        return int(std::ranges::count_if(Data().Farms, [](auto& entry) { return entry.second->HasCrop(); }));
    }
    // Joins the names of the active looks instead of returning the first. If two were shown at
    // once, the result would be something like "12", so comparing with a single digit also proves
    // that the other looks are hidden.
    static std::string LookOfTree(int no) { // "0": in fruit, "1": in leaf, "2": dead
        std::string shown;
        for (auto& look : Tree(no).Object()->GetInChildren<TreeObject>()->Model()->Find("DRT/SKEL/Sway")->Children())
            if (look->Active()) shown += look->name;
        return shown;
    }
    // Turns the key into the text of the current language and waits until it is on the screen.
    void SeeAlert(const std::string& key) { WaitForText(StringUtil::GetUIString(key)); }
    // Returning to the basic state comes first, since the player may still be walking or working.
    // The wait for calm after it covers what follows the work, such as answers and flying goods.
    void FinishWork() {
        WaitUntil("the work is done", [] { return UIManager::Instance().IsBasicState(); });
        WaitUntilCalm();
    }
    // Tools appear after the tap on a first target, which also marks it. The tool is then dragged
    // over the targets in the given order.
    void Work(Spot first, Spot tool, std::vector<Spot> over) {
        Tap(first);
        Drag(tool, over);
        FinishWork();
    }
    void PayCrystals(Spot button) { // the second tap confirms
        Tap(button);
        Tap(button);
        WaitUntilCalm();
    }
    // Without enough crystals the first tap leads to the shop instead of a question, so there is
    // one tap and then the shop to close.
    void PayWithoutCrystals(Spot button) { // there is nothing to confirm
        Choose(button);
        Choose("Multi Shop Widget/Close");
    }
    void CloseFullStore() {
        Tap("Storage Full Widget/Close");
        FinishWork();
    }

    // ---- changing the service's state
    static void SetHeld(int goods, int count) {
        Rules::Spend(goods, Rules::OwnedCount(Rules::Stock::Stuff, goods));
        Rules::Gain(goods, count);
    }
    // A crop reference of zero marks a bare plot. The plots themselves remain.
    static void ClearPlots() {
        for (auto& plot : Rules::Town().FarmList) plot->CropRef = 0;
    }
    // Numbers the trees from 1 in the order of the calls, which is what Tree(1) and Tree(2) refer
    // to. With no harvest left the tree is dead from the start; otherwise its fruit is ready. The
    // row is fixed, so callers keep the trees apart by x.
    static void AddTree(int x, int harvestsLeft) {
        auto trees = Rules::Town().TreeList;
        auto state = harvestsLeft > 0 ? Orvo::TreeState::Growing : Orvo::TreeState::Dead;
        trees.push_back(Rules::Make<Orvo::Tree>(trees.size() + 1, AppleTree, Rules::MainTownRef,
            Rules::Make<Orvo::GrPos>(x, 21), state, Rules::JustNow(), harvestsLeft));
    }
};
}

// ---- plots

TEST_F(FieldsPlay, WheatIsHarvestedSownAndGrowsThroughItsStages) {
    Start();
    const int before = Held(Wheat);
    Tap(Plot(1));
    WaitUntilCalm();
    CheckScreen("the sickle");
    auto showsDrag = [] { return WidgetManager::Instance().IsActive(FingerWidget::Id); };
    Tap(FarmHarvest);
    EXPECT_TRUE(showsDrag()) << "a tap isn't enough, it has to be dragged";
    Play(1.5f);
    CheckScreen("how to use it");
    // Passes over two plots and gives up with the finger still down. The crops must stand again,
    // and the sickle must have left the finger, or further movement would seem to harvest.
    Press(FarmHarvest);
    for (auto& plot : {Plot(1), Plot(2)}) MoveFingerTo(plot);
    Back();
    Play(0.3f);
    CheckScreen("given up");
    EXPECT_TRUE(CropOn(2));
    EXPECT_FALSE(UIManager::Instance().IsItemDragging()) << "the sickle wouldn't cut anything any more";
    Release();
    Tap(Plot(1));
    Press(FarmHarvest);
    for (auto& plot : {Plot(1), Plot(2), Plot(3)}) MoveFingerTo(plot);
    EXPECT_FALSE(showsDrag());
    // The crop disappears during the drag, before the finger is lifted and before anything is
    // confirmed.
    EXPECT_FALSE(CropOn(2)) << "the wheat falls as the sickle passes";
    Play(0.3f);
    EXPECT_TRUE(Spot("Main HUD Widget/Coin/Add").Object()) << "the button would blink with each plot";
    CheckScreen("harvesting");
    for (auto& plot : {Plot(6), Plot(5), Plot(4)}) MoveFingerTo(plot);
    Release();
    FinishWork();
    // Six plots give two wheat each. Sowing them again takes one each, so the later check expects
    // six more than at the beginning.
    EXPECT_EQ(Held(Wheat), before + 12);
    for (auto& glow : Plot(2).Object()->GetAllInChildren<VFXSelect>()) EXPECT_FALSE(glow->IsPlaying());

    Tap(Plot(1));
    WaitUntilCalm();
    CheckScreen("the seeds");
    // Dragging a locked seed over the plots must leave them bare. The tap after it shows the
    // reason.
    Drag(cornSeed, FirstPlots());
    EXPECT_FALSE(CropOn(2)) << "corn is locked";
    Tap(cornSeed);
    WaitForText("Opens at level");
    Drag(wheatSeed, FirstPlots());
    FinishWork();
    EXPECT_EQ(Held(Wheat), before + 6);
    EXPECT_EQ(CropOn(5)->ShownStage(), CropObject::Sown);
    CheckScreen("sown");
    // Each stage takes 30 seconds here, so wheat is ripe after a minute in total. The short play
    // lets the model follow the clock.
    for (auto stage : {CropObject::Growing, CropObject::Ripe}) {
        SkipTime(Seconds(30));
        Play(1);
        EXPECT_EQ(CropOn(5)->ShownStage(), stage);
    }
    LogInAgain();
    EXPECT_EQ(SownPlots(), 6);
}

TEST_F(FieldsPlay, AFastDragMissesNoneOfFiftyPlots) {
    constexpr int Columns = 10, Rows = 5;
    StartAtLevel(30, [] {
        Rules::Town().FarmList.clear();
        // Lays out five rows of ten plots, two cells apart. Plot 25, for example, has i = 24, thus
        // column 4 and row 2, and lies at (-32, 22).
        for (int i = 0; i < Columns * Rows; ++i)
            Rules::Town().FarmList.push_back(Rules::Make<Orvo::Farm>(i + 1, PlotRef, Rules::MainTownRef,
                Rules::Make<Orvo::GrPos>(-40 + i % Columns * 2, 18 + i / Columns * 2)));
        // The standard silo would end the harvest early. It must hold the 10 wheat left from
        // sowing and the 100 from fifty plots.
        Rules::Me().Silo->SiloCapacity = 200;
        SetHeld(Wheat, 60);
    });
    auto sweep = [&](Spot tool) { // a whole row in one frame
        Press(tool);
        // Touches the marked plot before the sweep, because work has to begin there. The rows then
        // alternate: 1 to 10, 20 back to 11, 21 to 30, so the jump from row to row is short.
        MoveFingerTo(Plot(25));
        for (int row = 0; row < Rows; ++row)
            for (int column : {row % 2 ? Columns : 1, row % 2 ? 1 : Columns}) {
                Input->Move(Plot(row * Columns + column).AimToDragOver().pixel);
                Step();
            }
        CheckScreen("fifty plots");
        Release();
        FinishWork();
    };
    TurnWheel(-20);
    Tap(Plot(25));
    WaitUntilCalm();
    sweep(wheatSeed);
    EXPECT_EQ(SownPlots(), 50);
    EXPECT_EQ(Held(Wheat), 10);
    SkipTime(Minutes(1));
    Tap(Plot(25));
    WaitUntilCalm();
    Press(FarmHarvest);
    // Jumps from the sickle to plot 21 in one step. At least five plots must be gone, more than
    // the target alone, so the way from the tool to the first position counts as part of the drag.
    Input->Move(Plot(21).AimToDragOver().pixel);
    Release();
    FinishWork();
    EXPECT_LT(SownPlots(), 46) << "plots on the way to the finger's first position are harvested, too";
    Tap(Plot(25));
    WaitUntilCalm();
    sweep(FarmHarvest);
    EXPECT_EQ(SownPlots(), 0);
    EXPECT_EQ(Held(Wheat), 110);
}

TEST_F(FieldsPlay, WorkMustBeginOnTheMarkedPlot) {
    Start([] {
        ClearPlots();
        Rules::Gain(Wheat, 5);
    });
    Tap(Plot(6));
    WaitUntilCalm();
    CheckScreen("the marked plot");
    // Plot 6 is marked, so a drag that ends on plot 1 is refused with an alert and sows nothing.
    Drag(wheatSeed, Plot(1));
    SeeAlert("Alert_BeginWithMarked");
    WaitUntilCalm();
    EXPECT_EQ(SownPlots(), 0);
    Press(wheatSeed);
    // A single movement carries the seed from the bar to the marked plot. Judging the start by the
    // first position seen on a plot has to work without any position in between.
    Input->Move(Plot(6).AimToDragOver().pixel);
    Release();
    FinishWork();
    EXPECT_EQ(SownPlots(), 1) << "even if the seed gets there within one frame";
}

TEST_F(FieldsPlay, ASecondFingerCannotTakeAnotherTool) {
    constexpr int first = 0, second = 1;
    StartAtLevel(9, [] {
        ClearPlots();
        SetHeld(Wheat, 5);
        SetHeld(Corn, 5);
    });
    // The cases are: the second finger is lifted first, the first finger is lifted first, and the
    // same with the focus lost while both are down.
    struct {
        bool isSecondLiftedFirst, hasLostFocus;
    } cases[] = {{true, false}, {false, false}, {false, true}};
    int sown = 0;
    for (auto [isSecondLiftedFirst, hasLostFocus] : cases) {
        SCOPED_TRACE(sown);
        // Each case uses the next plot, from 1 to 3, while plot 4 is where the second finger takes
        // the corn. The number of sown plots thus equals the number of cases so far, and plot 4
        // must stay bare.
        const Spot plot = Plot(++sown), next = Plot(4);
        Tap(plot);
        WaitUntilCalm();
        // Both places are read before a finger goes down, since the first press can change what
        // the bar shows.
        const Vec2 wheat = wheatSeed.AimToTouch().pixel, corn = cornSeed.AimToTouch().pixel;
        Input->Press(wheat, first);
        Input->Press(corn, second);
        Step();
        Input->Move(plot.AimToDragOver().pixel, first);
        Input->Move(next.AimToDragOver().pixel, second);
        Play(0.2f);
        if (hasLostFocus) Application::NotifyFocus(false);
        Input->Release(isSecondLiftedFirst ? second : first);
        Play(0.2f);
        Input->Release(isSecondLiftedFirst ? first : second);
        FinishWork();
        EXPECT_EQ(SownPlots(), sown);
        // One wheat is used in each case, and the corn stays at five. That proves that the second
        // finger didn't act, even when it outlasted the first.
        EXPECT_EQ(Held(Wheat), 5 - sown);
        EXPECT_EQ(Held(Corn), 5);
        EXPECT_FALSE(UIManager::Instance().IsItemDragging());
    }
}

TEST_F(FieldsPlay, CrystalsBuyAMissingSeedAndFinishItsCrop) {
    Start([] {
        ClearPlots();
        SetHeld(Wheat, 2);
    });
    // Two seeds are swept over six plots, so the first two of the path are sown and the others
    // left.
    Work(Plot(1), wheatSeed, FirstPlots());
    EXPECT_EQ(SownPlots(), 2);

    const int crystals = MyAvatar().Money->Crystal();
    Tap(Plot(3));
    // With no seed left, the drag offers one for crystals. Back declines it and nothing may be
    // sown; the same drag is then repeated and paid.
    Drag(wheatSeed, {Plot(3), Plot(6)});
    WaitUntilCalm();
    CheckScreen("no seed");
    Back();
    FinishWork();
    EXPECT_EQ(SownPlots(), 2);
    Tap(Plot(3));
    Drag(wheatSeed, {Plot(3), Plot(6)});
    PayCrystals("CrystalPayment Widget/Buttons/Count");
    // One seed was bought, so one plot is added although the drag covered two.
    EXPECT_EQ(SownPlots(), 3);
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 1);

    Tap(Plot(3));
    WaitUntilCalm();
    CheckScreen("a growing crop");
    PayCrystals("Crop Info Widget/Crystal");
    EXPECT_TRUE(Data().Farms[3]->CanHarvest());
    EXPECT_EQ(CropOn(3)->ShownStage(), CropObject::Ripe);
    // The second crystal finished the crop, after the first had bought its seed.
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 2);
    EXPECT_FALSE(IsTextShown("Wheat")) << "the popup has gone";
}

TEST_F(FieldsPlay, AFullSiloOrARefusalLeavesTheCropsStanding) {
    // Leaves room for five wheat. At two for each plot, two plots fit and the third doesn't.
    Start([] { SetHeld(Wheat, Rules::Me().Silo->SiloCapacity - 5); });
    service->Fail("FarmCropCollectReq", Fault::Parse("CropNotExist"));
    Tap(Plot(1));
    Drag(FarmHarvest, {Plot(1), Plot(2)});
    SeeAlert("Alert_CropNotExist");
    FinishWork();
    // Both crops were cut on the way and must come back after the refusal, as the service hasn't
    // taken them.
    EXPECT_TRUE(CropOn(1) && CropOn(2));
    EXPECT_EQ(MyAvatar().Seed->FxTotalCount, MyAvatar().Seed->TotalCount())
        << "the HUD no longer counts the goods that flew";

    service->Fail("FarmCropCollectReq", Fault::Parse("OverflowStorage*1")); // another device has filled the silo
    // The first round meets the simulated overflow and gains nothing. The second sweeps six plots
    // under the real rules: two are harvested and four stay, starting with plot 3.
    for (auto& plots : {std::vector{Plot(1)}, FirstPlots()}) {
        Tap(Plot(1));
        Drag(FarmHarvest, plots);
        CloseFullStore();
    }
    EXPECT_EQ(SownPlots(), 4);
    EXPECT_TRUE(CropOn(3));
}

TEST_F(FieldsPlay, WithoutCrystalsNoSeedIsBoughtAndNoCropFinished) {
    Start([] {
        ClearPlots();
        SetHeld(Wheat, 1);
        // Takes all crystals away, so that the offers below lead to the shop.
        Rules::Pay(Rules::Crystal, Rules::Me().AvatarMoney->Crystal);
    });
    Work(Plot(1), wheatSeed, {Plot(1)});
    Tap(Plot(1));
    PayWithoutCrystals("Crop Info Widget/Crystal");
    EXPECT_FALSE(Data().Farms[1]->CanHarvest());

    Tap(Plot(2));
    Drag(wheatSeed, Plot(2));
    PayWithoutCrystals("CrystalPayment Widget/Buttons/Count");
    // Leaving the shop returns to the sowing, which has to be left as well. The only crop is then
    // the one from the single seed.
    Back();
    FinishWork();
    EXPECT_EQ(SownPlots(), 1);
}

TEST_F(FieldsPlay, TheShortcutToACropLeadsToItsSeed) {
    constexpr int Cabbage = 20105; // beyond the bar's first page
    StartAtLevel(9, [] {
        ClearPlots();
        Rules::Gain(Cabbage, 1);
    });
    ASSERT_TRUE(ShortCutHelper::Stuff(Cabbage, /*dryRun=*/false));
    auto cabbage = [] { return WidgetManager::Instance().Get<CropSeedWidget>()->GetButton(Cabbage); };
    // Compares the arrow's target with the seed's button. The button exists when its page is in
    // view, so this also waits until the bar has scrolled there.
    WaitUntil("an arrow points at the seed", [=] {
        auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
        return arrow && arrow->Target() == cabbage();
    });
    Play(0.5f);
    CheckScreen("cabbage is in view");
    // The shortcut chose the plot itself. Asking for the selected target saves the test from
    // guessing, which matters because sowing has to begin on that plot.
    Drag(cabbage(), UIManager::Instance().GetSelectedTarget());
    FinishWork();
    EXPECT_EQ(SownPlots(), 1);
}

TEST_F(FieldsPlay, TheSeedBarShowsTheNextLevelAndReopensOnTheSamePage) {
    constexpr int Potato = 20106, Tomato = 20107, Strawberry = 20108;
    StartAtLevel(9, [] {
        ClearPlots();
        Rules::Gain(Potato, 1);
    });
    auto seed = [](int crop) { return WidgetManager::Instance().Get<CropSeedWidget>()->GetButton(crop); };
    Tap(Plot(1));
    Tap("Crop Seed Widget/ArrowR");
    Play(0.5f);
    CheckScreen("the later seeds");
    WaitForText("Lv. 11");
    // A seed that isn't on show has no button. The next crop to unlock is announced with its
    // level, while the one after it is kept back.
    EXPECT_TRUE(seed(Tomato) && !seed(Strawberry));
    Back();
    WaitUntilCalm();
    Tap(Plot(2));
    WaitUntilCalm();
    // Works without turning the page again, so the bar must have reopened where it was left.
    Drag(seed(Potato), Plot(2));
    FinishWork();
    EXPECT_EQ(Data().Farms[2]->CropRef, Row<Blueprint::Crop>(Potato));
}

TEST_F(FieldsPlay, PlotsAndTreesAreBoughtMovedAndRemoved) {
    StartAtLevel(6);
    const int coins = MyAvatar().Money->Coin();
    auto move = [&](Spot thing, GridPos cell) {
        PickUp(thing);
        MoveFingerTo(cell);
        Release();
        Tap("MoveOutdoor Widget/Place");
        WaitUntilCalm();
    };
    PlaceFromCatalogue(CatalogueTab::FarmTree, PlotRef, {-36, 18});
    OpenCatalogue(CatalogueTab::FarmTree);
    CheckScreen("the catalogue");
    PlaceFromCatalogue(CatalogueTab::FarmTree, AppleTree, {-28, 15});
    Play(3);
    EXPECT_EQ(LookOfTree(1), "1");
    // The plot costs 10 coins and the tree 100. The moves that follow are free of a check, as the
    // coins are compared before them.
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 10 - 100);
    move(Tree(1), {-25, 13});
    move(Plot(1), {-33, 19});
    // The cell's two coordinates become x and z in the world. The tolerance of 1.5 allows for the
    // finger's hold on the plot, but shows that the crop moved with it.
    EXPECT_LT(Length(CropOn(1)->object->WorldPosition() - Vec3{-33, 0, 19}), 1.5f);
    EXPECT_NE(Data().Trees[1]->GridPos, GridPos(-28, 15));

    PickUp(Plot(2));
    Release();
    Tap("MoveOutdoor Widget/Remove");
    Tap(Labelled("Yes"));
    WaitUntilCalm();
    EXPECT_FALSE(Plot(2).Object());
    // Six plots at the start, one bought and one removed make six again.
    EXPECT_EQ(Data().Farms.size(), 6u);
}

// ---- late responses

TEST_F(FieldsPlay, ThePlayerCanGoOnWhileAResponseIsLate) {
    // Goes through five kinds of requests with one pattern: the answer is delayed, the work is
    // begun, and the player must be free to act before the answer is there. The visit to a
    // neighbour comes last because it leaves the town that the other cases need.
    StartAtLevel(7, [] { AddTree(-35, /*harvestsLeft=*/2); });
    const Spot clam = Thing(IdentifierType::Shellfish);
    struct Work {
        const char* request;
        Action<> begin;
    } works[] = {
        {"FarmCropCollectReq",
            [&] {
                Tap(Plot(1));
                Drag(FarmHarvest, {Plot(1), Plot(2)});
            }},
        {"FarmCropAddReq",
            [&] {
                Tap(Plot(1));
                Drag(wheatSeed, {Plot(1), Plot(2)});
            }},
        {"TreeFruitCollectReq",
            [&] {
                Tap(Tree(1));
                Drag(TreeHarvest, Tree(1));
            }},
        {"ShellfishCollectReq",
            [&] {
                Tap(clam);
                Drag(WildShellfishGather, clam);
            }},
        {"FarmCropWaterReq",
            [&] {
                Visit(Rules::Neighbours[2]);
                Tap(Plot(1));
            }},
    };
    auto isWaiting = [] { return NetworkManager::Instance().Client(TSocketType::TS).IsAwaitingResponse(); };
    for (auto& [request, begin] : works) {
        service->Fail(request, Fault::Parse("late:6*1"));
        begin();
        WaitUntil(request, isWaiting);
        // The limit of five seconds is shorter than the delay of six. If the client waited for the
        // answer before letting the player go on, this would time out.
        WaitUntil("the player can go on", [] { return UIManager::Instance().IsBasicState(); }, /*seconds=*/5);
        EXPECT_TRUE(isWaiting()) << request;
        // Compares pointers, which is enough here because both come from the same array. The plot
        // must look harvested and be locked, so that it can't be used twice before the answer.
        if (request == works[0].request) {
            EXPECT_FALSE(CropOn(1)) << "the plot stays harvested";
            EXPECT_TRUE(FarmManager::Instance().Ctrls.GetOrNull(1)->IsLocked());
        }
        FinishWork();
        // The goods have arrived, but the digging figure may still be busy, so it gets time to
        // finish before the faults are checked and the next case begins.
        Play(2); // the player digs
        WaitUntilCalm();
        EXPECT_EQ(Faults(), Texts()) << request;
    }
    EXPECT_EQ(Data().GetFarmHelpedCount(MyAvatar().ID), 1);
    EXPECT_EQ(Held(Apple), 4);
}

// ---- trees

TEST_F(FieldsPlay, TreesAreShakenUntilTheyWiltAndThenReplantedOrCut) {
    StartAtLevel(6, [] {
        Rules::Me().Barn->BarnCapacity = int16_t(Rules::Me().Barn->TypeCount); // full; fruit goes to the silo
        AddTree(-35, /*harvestsLeft=*/1);
        AddTree(-32, /*harvestsLeft=*/2);
    });
    Tap(Tree(1));
    WaitUntilCalm();
    WaitForText("Harvests left: 1/4");
    CheckScreen("a tree in fruit");
    // Read from the camera's settings. The camera moves closer while the player shakes a tree and
    // must return to the same value, which the test checks after the work.
    auto zoom = [] { return GameManager->Scene->CameraController->currentSetting.zoomRate.value; };
    const float zoomBefore = zoom();
    Drag(TreeHarvest, {Tree(1), Tree(2)});
    WaitFor(E_CHARACTER_STATE::SHAKE_TREE);
    Play(0.8f);
    CheckScreen("shaking");
    EXPECT_LT(zoom(), zoomBefore);
    EXPECT_EQ(LookOfTree(2), "0") << "the fruit stays until the player gets there";
    auto gauge = AvatarLocatorWidget::FindOrCreateFor(Player())->GetWorkingSlider();
    // Two trees were chosen, so the gauge stands at exactly one half when the first is finished.
    WaitUntil("half the work is done", [&] { return gauge->value == 0.5f; });
    WaitUntil("the first tree wilts", [] { return LookOfTree(1) == "2"; });
    auto deadCrown = Tree(1).Object()->GetInChildren<TreeObject>()->Model()->Find("DRT/SKEL/Sway/2");
    // The dead crown fades in. Its transparency is read right after the tree has switched to the
    // dead look, when it must not be complete yet.
    EXPECT_LT(deadCrown->GetInChildren<MeshRenderer>()->Materials()[0]->GetFloat("_Alpha"), 0.9f) << "slowly";
    FinishWork();
    Play(2);
    EXPECT_EQ(Held(Apple), 8);
    EXPECT_EQ(zoom(), zoomBefore);
    // The first tree had one harvest left and is dead, the second has one more and is in leaf
    // again: "2" and "1". Each gave four apples.
    EXPECT_EQ(LookOfTree(1) + LookOfTree(2), "21");
    EXPECT_FALSE(Player()->GetEquippedTool());

    const int coins = MyAvatar().Money->Coin();
    Tap(Tree(1));
    WaitUntilCalm();
    CheckScreen("a dead tree");
    auto apples = Row<Blueprint::Tree>(AppleTree);
    // Lowers the limit in the shared table. A dead tree doesn't count, so the living one alone
    // reaches a limit of one, and a limit of two lets the replanting through.
    apples->QuantityMax = 1; // the other tree is alive
    Tap(TreePlant);
    SeeAlert("Alert_Max_Tree");
    apples->QuantityMax = 2;
    Tap(Tree(1));
    Tap(TreePlant);
    FinishWork();
    Play(1);
    CheckScreen("sprouting");
    Play(2);
    EXPECT_EQ(LookOfTree(1), "1");
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 100);

    Tap(Tree(2));
    PayCrystals("Target Action Widget/Crystal");
    EXPECT_EQ(LookOfTree(2), "0");
    // This takes the second tree's last harvest and kills it, which is needed for the axe to be
    // offered.
    Work(Tree(2), TreeHarvest, {Tree(2)});
    Play(2);
    // The axe passes over a dead tree and a living one. The dead one goes; the other must survive,
    // as it is used right below.
    Work(Tree(2), TreeCut, {Tree(2), Tree(1)});
    EXPECT_FALSE(Tree(2).Object());
    Tap(Tree(1));
    // The menu is opened while the tree is in leaf, and the fruit ripens behind it. The sickle's
    // counterpart for trees must judge the tree at the time of the drag and not when the menu
    // appeared.
    SkipTime(Minutes(15));
    EXPECT_EQ(LookOfTree(1), "0");
    const int before = Held(Apple);
    Drag(TreeHarvest, Tree(1)); // from the menu that was opened while the fruit was growing
    FinishWork();
    EXPECT_EQ(Held(Apple), before + 4);
}

TEST_F(FieldsPlay, TreesThatThePlayerDoesNotReachAreCutToo) {
    StartAtLevel(6, [] {
        Rules::Pay(Rules::Coin, Rules::Me().AvatarMoney->Coin);
        AddTree(-35, /*harvestsLeft=*/0);
        AddTree(-32, /*harvestsLeft=*/0);
    });
    Tap(Tree(1));
    Tap(TreePlant);
    // Replanting costs coins, and the start has taken them all. The tree stays dead and can still
    // be cut.
    SeeAlert("Alert_NotEnoughCoin");
    Tap(Tree(1));
    Drag(TreeCut, {Tree(1), Tree(2)});
    WaitFor(E_CHARACTER_STATE::AX_STRIKE);
    // Interrupts the player at the first stroke. Both trees must already be gone from the data, so
    // cutting doesn't depend on the player walking to the second one.
    UIManager::Instance().ChangeToBasicState();
    EXPECT_TRUE(Data().Trees.empty());
    Play(5);
}

TEST_F(FieldsPlay, ATreeRemovedWhileWiltingDoesNotAffectTheNextOne) {
    StartAtLevel(6, [] { AddTree(-35, /*harvestsLeft=*/2); });
    auto& trees = TreeManager::Instance();
    auto model = [] { return Tree(1).Object()->GetInChildren<TreeObject>()->Model(); };
    auto data = Data().Trees[1];
    // Starts the wilting directly on the controller and removes the tree 0.7 seconds later, in the
    // middle of the fade.
    trees.Ctrls.GetOrNull(1)->OnWiltTree();
    Play(0.7f);
    EXPECT_EQ(LookOfTree(1), "2") << "the fruit has gone";
    auto wilting = model();
    trees.Despawn(1);
    trees.Show(data);
    Play(1);
    // The check that follows is meaningful only if the same model is used again, so the test stops
    // here if the pool returns another.
    ASSERT_EQ(model(), wilting) << "it comes from the pool";
    auto deadCrown = model()->Find("DRT/SKEL/Sway/2")->GetInChildren<MeshRenderer>()->Materials()[0];
    // A fade left over from the first tree would go on changing the shared model's material. It
    // has to be ended and the value reset when the model goes back.
    EXPECT_EQ(deadCrown->GetFloat("_Alpha"), 1);
}

// ---- at a neighbour's

TEST_F(FieldsPlay, AVisitorGoesOnlyToPlotsThatTheyMayWater) {
    StartGrown();
    BlueprintStorage::Const->MaxWaterTownCount = 2;
    Visit(Rules::Neighbours[2]);
    // Another neighbour waters plot 3 through the service, so the visitor learns about it while
    // already standing in the town.
    service->HandleRequestFrom(Rules::Neighbours[1], Rules::Neighbours[2], *Rules::Make<Orvo::FarmCropWaterReq>(3));
    WaitUntil("somebody has watered a plot", [] { return Data().Farms[3]->HelperId() != 0; });
    // Two of the five taps count: plots 1 and 5. Plot 3 has a helper, plot 2 is ripe, and plot 7
    // comes after the limit of two is used up, so its cue is hidden too.
    for (int no : {1, /*already watered*/ 3, /*already grown*/ 2, 5, 7}) {
        Tap(Plot(no));
        Play(0.5f);
    }
    FinishWork();
    EXPECT_EQ(Data().GetFarmHelpedCount(MyAvatar().ID), 2);
    EXPECT_EQ(Data().Farms[5]->HelperId(), MyAvatar().ID);
    EXPECT_FALSE(CropOn(7)->IsHelpCueVisible());
    Tap(Plot(7));
    SeeAlert("Alert_WateringTownCountMax");

    BlueprintStorage::Const->MaxWaterTownCount = 10;
    // Five plots are tapped quickly, but four can be lined up. Plot 15 is ignored and stays free
    // for the next step; two and four make six.
    for (int no : {7, 9, 11, 13, 15}) Tap(Plot(no));
    FinishWork();
    EXPECT_EQ(Data().GetFarmHelpedCount(MyAvatar().ID), 2 + 4) << "four at a time";

    // Six are done, so a limit of eight leaves room for the two plots that are tapped.
    BlueprintStorage::Const->MaxWaterTownCount = 8;
    for (int no : {15, 17}) Tap(Plot(no));
    WaitUntil("the first is watered", [] { return Data().Farms[15]->HelperId() != 0; });
    EXPECT_FALSE(CropOn(17)->IsHelpCueVisible());
    // Cancels the way to plot 17. The planned watering had hidden its cue already, so the cue must
    // return when the plan is dropped.
    Back();
    WaitUntilCalm();
    EXPECT_EQ(Data().Farms[17]->HelperId(), 0);
    EXPECT_TRUE(CropOn(17)->IsHelpCueVisible()) << "it can still be watered";
}

TEST_F(FieldsPlay, AVisitorWatersCropsAndOneTree) {
    StartGrown();
    BringCameraTo({-41, 0, 19});
    Play(2);
    CheckScreen("fields and orchard");
    Visit(Rules::Neighbours[2]);
    const int hearts = MyAvatar().Money->Heart();
    service->Fail("FarmCropWaterReq", Fault::Parse("late:6*1")); // the player goes on to the second plot meanwhile
    // Taps the cue floating beside the plot rather than the plot, which has to lead to the same
    // work.
    Tap(Beside(Plot(1), "Drop"));
    Play(0.5f);
    Tap(Plot(3));
    WaitFor(E_CHARACTER_STATE::WATERING_CROP);
    Play(1);
    CheckScreen("watering a crop");
    FinishWork();
    EXPECT_EQ(Data().GetFarmHelpedCount(MyAvatar().ID), 2);
    EXPECT_EQ(MyAvatar().WaterBucket->FarmWaterBucketCount, 8);
    EXPECT_FALSE(CropOn(1)->IsHelpCueVisible());
    EXPECT_TRUE(CropOn(5)->IsHelpCueVisible());
    Tap(Plot(2));
    SeeAlert("Alert_CropAlreadyGrown");
    EXPECT_TRUE(UIManager::Instance().IsBasicState()) << "the player doesn't even go there";

    service->Fail("TreeFruitWaterReq", Fault::Parse("BadTreeNo*1"));
    Tap(Tree(3));
    FinishWork();
    // Takes the expected error out of the record and makes sure that there was just one.
    EXPECT_EQ(TakeErrors().size(), 1u) << "the refusal";
    service->HandleRequestFrom(Rules::Neighbours[1], Rules::Neighbours[2], *Rules::Make<Orvo::TreeFruitWaterReq>(3));
    WaitUntil("somebody else has watered it", [] { return Data().Trees[3]->HelperID() != 0; });
    Play(1);
    // The cue's object can stay on the tree while hidden, so its visible part is what is checked.
    auto isCueSeen = [](int no) { return Tree(no).Object()->GetInChildren<HelpCue>()->Find("DRT")->Active(); };
    EXPECT_TRUE(isCueSeen(2) && !isCueSeen(3)) << "the cue of the watered one has gone";
    Choose("Main HUD Widget/MenuBar");
    Choose("Main HUD Widget/5-ClothBag");
    CheckScreen("at the mirror");
    EXPECT_FALSE(isCueSeen(2)) << "it would float before the player";
    Back();
    WaitUntilCalm();
    EXPECT_TRUE(isCueSeen(2));
    auto secondTree = TreeManager::Instance().Ctrls.GetOrNull(2);
    EXPECT_TRUE(secondTree->IsHelpCueVisible());
    Tap(Beside(Tree(1), "Can"));
    WaitUntil("the tree is watered", [] { return Data().Trees[1]->HelperID() != 0; });
    Play(1.5f);
    CheckScreen("watering a tree");
    FinishWork();
    // Two crops and one tree give four hearts in all. The refused attempt on the third tree gave
    // none, or the sum would be higher.
    EXPECT_EQ(MyAvatar().Money->Heart(), hearts + 4);
    EXPECT_FALSE(Tree(1).Object()->GetInChildren<HelpCue>());
    // One tree is the limit for this town. After it the other tree's cue goes, and a tap on that
    // tree explains why.
    EXPECT_FALSE(secondTree->IsHelpCueVisible());
    Tap(Tree(2));
    SeeAlert("TreeWater_Error_Count");
}

TEST_F(FieldsPlay, TheOwnerSeesWhoHasWateredUntilTheHarvest) {
    StartAtLevel(6, [] {
        // The first plot has to be unripe, since a ripe crop can't be watered. It ripens during
        // the skip below and can then be harvested.
        Rules::Town().FarmList[0]->GrowAt = Rules::Now() + Minutes(1);
        AddTree(-35, /*harvestsLeft=*/2);
    });
    auto badges = [] { return GameManager->Scene->OutdoorMarkGroup->GetAllInChildren<UIPropProfile>().size(); };
    service->HandleRequestFrom(Rules::Neighbours[1], player, *Rules::Make<Orvo::FarmCropWaterReq>(1));
    service->HandleRequestFrom(Rules::Neighbours[1], player, *Rules::Make<Orvo::TreeFruitWaterReq>(1));
    // One badge belongs to the plot and one to the tree. Harvesting has to remove both, or the
    // helper would seem to have watered the next crop as well.
    WaitUntil("both show the helper", [&] { return badges() == 2; });
    SkipTime(Minutes(1));
    Work(Plot(2), FarmHarvest, {Plot(1)});
    Work(Tree(1), TreeHarvest, {Tree(1)});
    EXPECT_EQ(badges(), 0u);
}

// ---- flowers and shellfish

TEST_F(FieldsPlay, FlowersAndShellfishAreDugUpAndComeAgain) {
    StartAtLevel(9);
    auto count = [] {
        return std::pair(FlowerManager::Instance().Ctrls.Count(), ShellfishManager::Instance().Ctrls.Count());
    };
    ASSERT_EQ(count(), std::pair(3, 3));
    // The tap interrupts the fade that makes the flower appear. After leaving, the flower must be
    // fully visible, not stuck at the transparency it had.
    Tap(Thing(IdentifierType::Flower)); // while it is still fading in
    Play(2);
    Back();
    auto petals = Thing(IdentifierType::Flower).Object()->GetInChildren<MeshRenderer>();
    EXPECT_EQ(petals->Materials()[0]->GetFloat("_Alpha"), 1) << "it has become invisible";
    const Spot portraitOnEdge = "Avatar Locator Widget/move/bg";
    for (auto [kind, tool] :
        {std::pair(IdentifierType::Flower, WildFlowerGather), {IdentifierType::Shellfish, WildShellfishGather}}) {
        Tap(Thing(kind));
        WaitUntilCalm();
        WaitForText(kind == IdentifierType::Flower ? "Daisy" : "Clam");
        CheckScreen("before digging");
        // Tries two distant places and stops at the first that is more than 20 away from the
        // thing. The camera then goes to the thing, which leaves the player out of view and makes
        // the portrait appear on the edge.
        for (GridPos farOff : {GridPos{-14, -25}, GridPos{-46, -1}}) // they grow in random places
            if (TeleportTo(farOff); DistanceTo(Thing(kind)) > 20) break;
        BringCameraTo(Thing(kind).Object()->WorldPosition());
        Drag(tool, Thing(kind));
        Play(0.2f);
        EXPECT_TRUE(portraitOnEdge.Object()) << "the player is on the way";
        // One of the two kinds is left early, to show that the digging goes on and is still
        // counted.
        if (kind == IdentifierType::Shellfish) UIManager::Instance().ChangeToBasicState(); // doesn't stop the digging
        WaitFor(E_CHARACTER_STATE::PICK_UP);
        Play(0.4f);
        CheckScreen("digging");
        Play(2);
        FinishWork();
    }
    EXPECT_EQ(std::pair(Held(Daisy), Held(Clam)), std::pair(1, 1));
    EXPECT_EQ(count(), std::pair(2, 2));
    EXPECT_FALSE(Player()->GetEquippedTool());
    // Half an hour later one of each has grown again, which brings both counts back to three.
    SkipTime(Minutes(30));
    EXPECT_EQ(count(), std::pair(3, 3));
}

// The response to the harvest arrives while the player is still digging, and its counts include what is dug up.
TEST_F(FieldsPlay, AHarvestWhileThePlayerDigsIsCountedCorrectly) {
    constexpr int parkBench = 50501;
    StartAtLevel(9);
    Tap(Thing(IdentifierType::FieldDeco, parkBench));
    WaitFor(E_CHARACTER_STATE::SIT_IDLE); // a sitting player gets up and goes to the clam like any other
    const Spot clam = Thing(IdentifierType::Shellfish);
    Tap(clam);
    Drag(WildShellfishGather, clam);
    WaitFor(E_CHARACTER_STATE::PICK_UP);
    // Frees the interface while the figure is still digging, so that the harvest can overlap with
    // it.
    UIManager::Instance().ChangeToBasicState();
    Tap(Plot(1));
    Drag(FarmHarvest, {Plot(1), Plot(2)});
    WaitUntil("the wheat is in the silo", [] { return Held(Wheat) > 0; });
    // Confirms that the overlap really happened: the wheat has arrived, and the player is still
    // digging.
    EXPECT_TRUE(Player()->IsInState({E_CHARACTER_STATE::PICK_UP}));
    FinishWork();
    Play(2);

    const int before = Held(Wheat);
    Tap(Thing(IdentifierType::House));
    Tap(BuildingEnter);
    Tap(Plot(3));
    Press(FarmHarvest);
    // The sickle passes plot 3 while the player is walking to the house. Entering ends the drag
    // with the finger down, and the two wheat cut before that must be kept.
    MoveFingerTo(Plot(3));
    WaitUntil("the player is in the house", [] { return Data().IsInHome(); });
    Release();
    WaitUntilCalm();
    EXPECT_EQ(Held(Wheat), before + 2) << "what was harvested on the way isn't undone";
}

TEST_F(FieldsPlay, SeveralFlowersAreDugUpEvenIfEachResponseIsLate) {
    StartAtLevel(9, [] {
        for (int no = 4; no <= 40; ++no)
            Rules::Town().FlowerSlotList.push_back(Rules::Make<Orvo::FlowerSlot>(no, Daisy, Rules::JustNow()));
    });
    constexpr Vec3 meadow{4, 0, 6}; // where three stand close together, with nothing in front of them
    std::vector<Spot> flowers;
    for (auto& [id, flower] : FlowerManager::Instance().Ctrls) flowers.push_back(id);
    // Sorts by distance from the meadow and keeps the nearest three, because the places are random
    // and a drag needs targets that lie together.
    std::ranges::sort(flowers, {}, [=](auto& flower) { return Length(*flower.PlaceInTown() - meadow); });
    flowers.erase(flowers.begin() + 3, flowers.end());

    // Without a count the delay applies to each collection and not just the first. Three answers
    // at six seconds already take 18, hence the longer limit for the wait.
    service->Fail("FlowerSlotCollectReq", Fault::Parse("late:6"));
    Tap(flowers[0]);
    Drag(WildFlowerGather, flowers);
    WaitUntil("the player has all three", [] { return Held(Daisy) == 3; }, /*seconds=*/40);
    FinishWork();
}

TEST_F(FieldsPlay, EveryFlowerShellfishAndTreasureBoxCanBeTapped) {
    constexpr int MoreThanPlaces = 40;
    Start([] {
        // Adds more than there are places, so that each possible place is occupied and gets
        // tested. The first three numbers are taken by the new town's own.
        for (int no = 4; no <= MoreThanPlaces; ++no) {
            Rules::Town().FlowerSlotList.push_back(Rules::Make<Orvo::FlowerSlot>(no, Daisy, Rules::JustNow()));
            Rules::Town().ShellfishList.push_back(Rules::Make<Orvo::Shellfish>(no, Rules::JustNow()));
        }
    });
    auto lookAtAll = [&](auto& pickups) {
        for (auto& [id, pickup] : pickups) {
            BringCameraTo(pickup->GetSceneObject()->WorldPosition());
            // The lambda is compiled for each kind of pickup, and this line exists only for kinds
            // that have an Object. It loads the model at once, since a touch needs something to
            // hit.
            if constexpr (requires { pickup->Object; }) pickup->Object->EnsureModelLoaded();
            Play(0.2f);
            EXPECT_EQ(Spot(id).AimToTouch().obstacle, "")
                << "slot " << pickup->GetSceneObject()->template Get<Identity>()->refID;
        }
    };
    lookAtAll(FlowerManager::Instance().Ctrls);
    lookAtAll(ShellfishManager::Instance().Ctrls);
    auto& boxes = TreasureBoxManager::Instance();
    for (auto& [slot, marker] : Data().FieldSlots) {
        if (Row<Blueprint::FieldSlot>(slot)->Type != Blueprint::FieldSlotType::TreasureBox) continue;
        // The boxes are shown one at a time and removed again, so the list that lookAtAll goes
        // through has a single box and none can hide another.
        auto box = New<TreasureBoxData>(Rules::Make<Orvo::TreasureBox>(/*row=*/1), slot);
        boxes.Spawn(box);
        lookAtAll(boxes.Ctrls);
        boxes.Despawn(box->InstanceID);
    }
}

TEST_F(FieldsPlay, ShellfishStayOnTheGroundIfTheBarnIsFull) {
    // Fills the barn to the last place. The clam is refused and must remain, so the count stays at
    // three.
    StartAtLevel(7, [] { Rules::Gain(Clam, Rules::Me().Barn->BarnCapacity - Rules::Me().Barn->TypeCount); });
    Tap(Thing(IdentifierType::Shellfish));
    Drag(WildShellfishGather, Thing(IdentifierType::Shellfish));
    CloseFullStore();
    EXPECT_EQ(ShellfishManager::Instance().Ctrls.Count(), 3);
}

TEST_F(FieldsPlay, TheGardenUnlocksAndSwitchesSeedsAndCanBeExtended) {
    StartAtLevel(9, [] {
        Rules::Gain(Tulip, 2);
        Rules::Earn(Rules::Crystal, 100);
    });
    auto garden = Data().TownFlower;
    const int crystals = MyAvatar().Money->Crystal();
    Tap(Thing(IdentifierType::Talktree));
    // The daisy is the single unlocked flower at this point, so switching it off is refused with
    // an alert.
    Tap("Flower Widget/Grid/0/Switch");
    SeeAlert("Flower_Alert_Unlock");

    Tap("Flower Widget/Grid/1/Frame");
    Tap("Flower Open Widget/Grid/0/Up");
    service->Fail("FlowerSeedSupplyReq", Fault::Parse("late:2*1"));
    Tap("Flower Open Widget/Grid/0/Send");
    Back();
    // The screen is closed and reopened while the delivery is on its way. The new screen must take
    // in the answer and show one of four.
    Tap("Flower Widget/Grid/1/Frame"); // opens the same screen again before the response
    WaitForText("1/4");
    WaitUntilCalm();
    EXPECT_EQ(Held(Tulip), 1);
    Spot missingTulips = "Flower Open Widget/Grid/0/Crystal", missingSunflowers = "Flower Open Widget/Grid/1/Crystal";
    service->Fail("BarnItemBuyNowReq", Fault::Parse("late:2*1"));
    Tap(missingSunflowers);
    Tap(missingSunflowers); // confirms
    Back();
    Tap("Flower Widget/Grid/1/Frame");
    EXPECT_TRUE(missingSunflowers.Object()) << "the response hasn't arrived";
    WaitUntilCalm();
    EXPECT_FALSE(missingSunflowers.Object()) << "the player has bought them";
    // One tulip was delivered and one is held, so two of the remaining three are missing, at two
    // crystals each.
    EXPECT_EQ(missingTulips.Object()->Get<PriceView>()->Price().count, 2 * 2) << "the player has one of three";
    PayCrystals(missingTulips);
    EXPECT_TRUE(garden->GetFlowerSeed(Tulip)->SeedOpen);

    // Switches the daisies off, now that the tulips are unlocked. The second tap confirms. The
    // check further down makes sure that the purchases in between don't switch them on again.
    Tap("Flower Widget/Grid/0/Switch", /*times=*/2);
    Tap("Flower Widget/TimeButton");
    SeeAlert("Flower_Message_Confirm");
    PayCrystals("SlotBar/Crystal");
    PayCrystals("TimeBar/Crystal");
    // Four sunflowers and two tulips at two crystals each make twelve, and the slot and the
    // shorter time cost ten each: 32 in all.
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 4 * 2 - 2 * 2 - 10 - 10) << "the flowers, a slot and the time";
    Back();
    WaitForText("4/4");
    EXPECT_EQ(FlowerManager::Instance().Ctrls.Count(), 4);
    EXPECT_EQ(garden->GetFlowerCoolTime(), 25);

    EXPECT_FALSE(garden->GetFlowerSeed(Daisy)->SeedActive) << "the purchases have left the switch as it was";
    // The tulips are now the ones left switched on. A single tap brings up the alert and changes
    // nothing, which the check after the new login confirms.
    Tap("Flower Widget/Grid/1/Switch");
    SeeAlert("Flower_Alert_Confirm");
    Tap("Flower Widget/Grid/0/Switch");
    Back();
    LogInAgain();
    EXPECT_TRUE(Data().TownFlower->GetFlowerSeed(Daisy)->SeedActive);
    EXPECT_TRUE(Data().TownFlower->GetFlowerSeed(Tulip)->SeedActive);
}
