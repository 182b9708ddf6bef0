/*
 * Drives paged and scrolling lists through real input and simulated time, then checks what can be
 * seen. Each test places a small layout, presses, drags or calls the list, and runs frames so that
 * turning, snapping and gliding can progress before anything is read. The book and the banner
 * panel take drags through the shared pull helper, while the two grids are moved by cell index.
 * Refilling or shrinking a list in the middle of a movement is covered too, because an old target
 * must not outlive the cells it was computed for.
 */
#include "state/lockable_base.h"
#include "ui/block_test.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/recycling_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/lists/t_flick_panel.h"
#include "ui/framework/lists/t_page_organizer.h"
#include "ui/framework/lists/t_page_view.h"
#include <numeric>

namespace {
struct PagesTest : BlockTest {
    // Builds three leaves with the texts a/b, c/d and e/f and opens the book at page 0, where a
    // lies alone. Page 1 then shows the back of the first leaf beside the front of the second, b
    // and c, and page 2 shows d and e.
    Ptr<TPageOrganizer> PlaceBook() {
        auto book = Place(R"(piece Leaf front back
  .        @LayerPanel @TPageView pages=./Front,./Back
  Front
    Paper  200,0  @TextLabel text=$front size=400,300 @TouchEvents
  Back
    Paper  -200,0 @TextLabel text=$back size=400,300 @TouchEvents
Book @TPageOrganizer topDepth=30
  1  +Leaf front=a back=b
  2  +Leaf front=c back=d
  10 +Leaf front=e back=f)")
                        ->Get<TPageOrganizer>();
        book->OpenPage(0);
        RunFrames(1);
        return book;
    }
    // No frame runs between press, move and release, so the whole distance arrives as one quick
    // jump and the receiver has to spread the movement itself.
    void Pull(float from, float to) {
        Press({from, 0});
        Move({to, 0});
        Release();
    }
};

TEST_F(PagesTest, ABookOpensTheChosenPageEvenWhileALeafTurns) {
    auto book = PlaceBook();
    book->TurnNextPage();
    RunFrames(2, 0.02f);
    // The leaf has been turning for just 0.04 s here, so OpenPage has to override a turn in
    // progress.
    book->OpenPage(1);
    Run(2);
    EXPECT_EQ(TextsOn(book->object), (Texts{"b", "c"}));
    book->OpenPage(2);
    EXPECT_EQ(TextsOn(book->object), (Texts{"d", "e"}));
}

TEST_F(PagesTest, ALeafFallsBackAfterAShortPullAndTurnsAfterALongOne) {
    auto book = PlaceBook();
    Pull(350, 150);
    RunFrames(6, 0.02f);
    EXPECT_FLOAT_EQ(book->GetTurningPage()->Angle(), 47.5f) << "a quick pull is spread over several frames";
    EXPECT_EQ(TextsOn(book->object), (Texts{"a", "c"}));
    Run(1);
    EXPECT_EQ(TextsOn(book->object), Texts{"a"});

    // This pull covers 350 units where the one that fell back covered 200. The later pull from
    // -350 starts on the left page and turns a leaf back.
    Pull(350, 0);
    Run(2);
    EXPECT_EQ(TextsOn(book->object), (Texts{"b", "c"}));
    book->TurnNextPage();
    Run(1);
    EXPECT_EQ(TextsOn(book->object), (Texts{"d", "e"}));
    Pull(-350, 0);
    Run(2);
    EXPECT_EQ(TextsOn(book->object), (Texts{"b", "c"}));
    EXPECT_FALSE(book->GetTurningPage());
}

TEST_F(PagesTest, BannersSnapToTheNearestAndAdvanceByThemselves) {
    auto screen = Place(R"(Screen
  View  @LayerPanel size=300,100 @ScrollView @TFlickPanel rightArrow=Right pageBarGrid=Dots autoScrollSec=5
    Grid  @GridLayout cell=300,0
      0   @Element size=300,100
      1   @Element size=300,100
      2   @Element size=300,100
  Right
  Dots  0,-80 @GridLayout
    1   +PageDot
    3   +PageDot)");
    auto banners = screen->GetInChildren<TFlickPanel>();
    // The drag covers -420 units, which is 1.4 cells of 300, so the nearest banner is number 1 at
    // offset -300.
    Pull(140, -280);
    Run(1);
    EXPECT_NEAR(banners->scrollView->ScrollOffset().x, -300, 0.01f);
    banners->scrollView->Scroll(1);
    Run(2);
    EXPECT_NEAR(banners->scrollView->ScrollOffset().x, -300, 0.01f) << "after a turn of the mouse wheel";
    EXPECT_TRUE(screen->Find("Dots/1/On")->Active());
    EXPECT_FALSE(screen->Find("Dots/3")->Active());
    // The automatic step comes after 5 s. Banner 2 is the last, so the right arrow has nothing
    // left to lead to.
    Run(5.5f);
    EXPECT_EQ(banners->CurrentIndex(), 2);
    EXPECT_FALSE(screen->Find("Right")->Active());

    auto takeAway = [&](const char* banner) {
        screen->Find("View/Grid")->Find(banner)->SetActive(false);
        banners->SetUpdate();
    };
    // With banner 2 gone, the panel must fall back to banner 1 at -300. The 6 s that follow
    // contain one automatic step, which wraps round to banner 0.
    takeAway("2");
    Run(1);
    EXPECT_NEAR(banners->scrollView->ScrollOffset().x, -300, 0.01f) << "this one was visible";
    Run(5);
    EXPECT_NEAR(banners->scrollView->ScrollOffset().x, 0, 0.01f);
    takeAway("0");
    RunFrames(1);
    EXPECT_FALSE(screen->Find("Dots/1")->Active()) << "a single banner needs no dot";
}

TEST_F(PagesTest, AGridScrollsToACellAndKeepsItsPositionWhenRefilled) {
    auto grid = Place("List +ScrollGrid cell=ItemSlot w=400 h=316 cellW=120 cellH=120 columns=3")->Get<ScrollGrid>();
    auto heightOf = [&](size_t cell) { return PointOf(grid->Cell(cell)).y; };
    grid->SetCellCount(30);
    grid->ScrollToCell(16);
    // 30 and 29 cells both fill ten rows of three, so the refill leaves the height of the content
    // unchanged and cell 16 can stay at height 0.
    grid->SetCellCount(29);
    EXPECT_EQ(heightOf(16), 0);
    grid->ScrollToCell(28, /*glides=*/true);
    Run(2);
    EXPECT_EQ(heightOf(28), -90) << "the last row is at the lower edge";
    grid->ScrollToCell(0);
    grid->ScrollToCell(28, /*glides=*/true);
    // Three frames leave the glide towards row 9 unfinished when the list shrinks to a single row.
    RunFrames(3);
    grid->SetCellCount(2);
    Run(2);
    EXPECT_EQ(heightOf(0), 90) << "it doesn't glide on to where the list ended before";
    EXPECT_EQ(TextsOn(grid->object), Texts());
    grid->SetCellCount(0);
    RunFrames(1);
    EXPECT_EQ(TextsOn(grid->object), Texts{"Nothing here yet"});
    // The lock stands for a running request: while it is held an empty grid shows no hint, and
    // releasing it brings the hint back.
    auto request = New<LockableBase>();
    grid->HideEmptyHintDuring(request);
    request->TryLock();
    RunFrames(1);
    EXPECT_EQ(TextsOn(grid->object), Texts()) << "the entries are still being fetched";
    request->Unlock();
    RunFrames(1);
    EXPECT_EQ(TextsOn(grid->object), Texts{"Nothing here yet"}) << "the response has brought nothing";
}

TEST_F(PagesTest, ARecyclingGridShowsAnyNumberOfEntriesWithFewCells) {
    auto grid = Place("List +RecyclingGrid cell=NamedSlot w=400 h=316 cellW=120 cellH=120 columns=3");
    auto list = grid->Get<RecyclingGrid>();
    auto cell = [&](const char* index) { return grid->Find("View/Grid")->Find(index); };
    std::vector<int> coins(500);
    std::iota(coins.begin(), coins.end(), 1);
    list->Fill(coins, [](Ptr<SceneObject> cell, int count) { cell->Get<TItemView>()->SetItem(TItem::Coins(count)); });
    RunFrames(2);
    EXPECT_EQ(cell("0")->Get<TItemView>()->ItemCount, 1);
    // Three columns and fewer than 16 objects mean at most five rows exist for 500 entries.
    EXPECT_LT(grid->Find("View/Grid")->Children().size(), 16u);
    list->ScrollToCell(300);
    RunFrames(2);
    EXPECT_EQ(cell("300")->Get<TItemView>()->ItemCount, 301);
    // Cells are looked up by the index of the entry they show, so 0 can't be found once its cell
    // has been given to another entry.
    EXPECT_FALSE(cell("0"));
    list->Fill(std::vector<int>(), [](Ptr<SceneObject>, int) {});
    RunFrames(1);
    EXPECT_EQ(TextsOn(grid), Texts{"Nothing here yet"});
}
}
