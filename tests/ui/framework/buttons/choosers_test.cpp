/*
 * Taps and holds widgets that choose a value, such as tabs, a drop-down and a spinner, and checks
 * what they show and what they report. Handlers count or record the reports, so one too many fails
 * a test just as a missing one does. Tap and Press run frames themselves, so most results can be
 * checked right after a touch.
 */
#include "features/settings/flag_slot.h"
#include "ui/block_test.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/buttons/tab_bar.h"

namespace {
using ChoosersTest = BlockTest;

TEST_F(ChoosersTest, ATabReportsTapsButNotSelectionsByCode) {
    auto bar = Place("Tabs +TabBar\n  A +TextTab id=Coin\n  B +Tab id=Heart icon=Heart")->Get<TabBar>();
    int changes = 0;
    bar->onChange = [&] { ++changes; };
    bar->SetBadge(1, 3);
    EXPECT_EQ(TextsOn(bar->object), (Texts{"Coins", "Hearts", "3"}));
    // Of these two taps, the first is the change: B is already selected when its On part is
    // tapped. The later Select isn't reported either.
    Tap(bar->Find("B/Off"));
    Tap(bar->Find("B/On"));
    EXPECT_EQ(bar->Current(), 1);
    EXPECT_FALSE(bar->Find("A/On")->Active());
    bar->Select(0);
    EXPECT_EQ(changes, 1);
}

TEST_F(ChoosersTest, ADropDownOpensWhereThereIsRoomAndClosesWithOrWithoutAChoice) {
    auto choice = Place("Choice 0,-320 +DropDown")->Get<DropDown>();
    int changes = 0;
    choice->onChange = [&] { ++changes; };
    choice->SetOptions({"Name", "Count", "Price"});
    Tap(choice->object);
    auto last = choice->Find("List/Card/Rows/2");
    // The drop-down is near the lower edge, so its list has to open upwards.
    EXPECT_GT(PointOf(last).y, -320);
    Tap(last);
    EXPECT_EQ(TextsOn(choice->object), Texts{"Price"});

    Tap(choice->object);
    Tap(Vec2{500, 300});
    EXPECT_FALSE(choice->IsOpen());
    Tap(choice->object);
    TBackNavigation::OnPressBackKey();
    EXPECT_FALSE(choice->IsOpen());
    EXPECT_EQ(changes, 1);
}

TEST_F(ChoosersTest, ASpinnerStopsOrContinuesFromTheOtherEndAtItsLimits) {
    auto spinner = Place("Count +NumberPicker min=1 max=12345")->Get<TSpinner>();
    Texts told;
    spinner->onChange = [&] { told.push_back(TextsOn(spinner->object).at(0)); };
    spinner->OnUnderflowAsObservable().Subscribe(spinner->object, [&](Unit) { told.push_back("under"); });
    spinner->OnOverflowAsObservable().Subscribe(spinner->object, [&](Unit) { told.push_back("over"); });
    // Names the buttons that are grey, `-` for down and `+` for up, after giving them time to
    // change.
    auto pale = [&] {
        Run(0.2f);
        auto isPale = [](Ptr<SceneObject> button) { return button->Get<SpriteView>()->gray == 1; };
        return std::string(isPale(spinner->downButton) ? "-" : "") + (isPale(spinner->upButton) ? "+" : "");
    };
    EXPECT_EQ(pale(), "-");
    Tap(spinner->downButton);
    spinner->loop = true;
    EXPECT_EQ(pale(), "");
    Tap(spinner->downButton);
    EXPECT_TRUE(spinner->MinToMax());
    Tap(spinner->upButton);
    EXPECT_EQ(spinner->SetValue(0), 12345);
    // At a limit the signal comes with or without the loop, but the value goes round only with it.
    // The 12345 that SetValue made from 0 is missing here, because onChange isn't called for it.
    EXPECT_EQ(told, (Texts{"under", "under", "12,345", "over", "1"}));

    spinner->loop = false;
    EXPECT_EQ(pale(), "+");
    spinner->maxValue = 20000;
    EXPECT_EQ(pale(), "");
    spinner->loop = true;
    spinner->minValue = spinner->maxValue = spinner->value();
    EXPECT_EQ(pale(), "-+") << "there is only one value";
    // Makes room for other values again, so that two grey buttons can only come from disabling the
    // spinner.
    spinner->maxValue = 20000;
    spinner->SetEnabled(false);
    EXPECT_EQ(pale(), "-+");
    Tap(spinner->upButton);
    EXPECT_EQ(spinner->value(), 12345);
}

TEST_F(ChoosersTest, AHeldSpinnerGetsFasterUntilItIsReleased) {
    auto spinner = Place("Count +NumberPicker max=999")->Get<TSpinner>();
    Press(PointOf(spinner->upButton));
    RunFrames(100, 0.02f);
    int reached = spinner->value();
    // 100 frames of 0.02 are 2 seconds, for about 200 steps. The 0.2 seconds in the next test give
    // just one.
    EXPECT_NEAR(reached, 200, 6);
    Release();
    Run(1);
    EXPECT_EQ(spinner->value(), reached) << "releasing it isn't another tap";
}

TEST_F(ChoosersTest, EvenASlowTapIsOnlyOneStep) {
    auto spinner = Place("Count +NumberPicker max=999")->Get<TSpinner>();
    Press(PointOf(spinner->upButton));
    RunFrames(10, 0.02f);
    Release();
    EXPECT_EQ(spinner->value(), 1);
    Press(PointOf(spinner->upButton));
    RunFrames(1, 0.3f);
    Release();
    EXPECT_EQ(spinner->value(), 2) << "the frame took long, not the tap";
}

TEST_F(ChoosersTest, ALanguagesRowReturnsItsNameWhenTapped) {
    auto row = Place("Row +FlagRow")->Get<FlagSlot>();
    Texts chosen;
    // A tap returns the first argument. The label comes from the second and is shown without the
    // underscore.
    row->UpdateView("Title", "Mail_", /*isSelected=*/false, [&](std::string name) { chosen.push_back(name); });
    Tap(row->object);
    EXPECT_EQ(TextsOn(row->object), Texts{"Mail"});
    EXPECT_EQ(chosen, Texts{"Title"});
}
}
