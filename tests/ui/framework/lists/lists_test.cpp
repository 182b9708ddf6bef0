/*
 * Checks two scrolling lists that keep a few row or cell objects and refill them as they move: one
 * with rows of different heights, and a grid with cells of equal size. Each fixture has an Open
 * that builds the list and a function that turns what is on show into a string. The tests scroll,
 * change the data and compare these strings, so they also see which object was reused for which
 * item.
 */
#include "engine/ui/scroll_view.h"
#include "screen_test.h"
#include "ui/framework/lists/cui_list_view.h"
#include "ui/framework/lists/test_cell.h"

namespace {
// A chat whose messages have one or more lines, each 24 units high.
struct ListsTest : ScreenTest {
    // The number of lines of each message. The callbacks read it whenever the list asks, so a test
    // changes it first and then calls Refresh or Reset.
    std::vector<int> lines;
    Ptr<SceneObject> view;
    Ref<CUIListView> list = New<CUIListView>();

    void Open(std::vector<int> messages) {
        lines = std::move(messages);
        view = Instantiate(ParseTemplate("View @LayerPanel size=400,200 @ScrollView movement=Vertical\n"
                                         "  Row @SpriteView size=400,50\n    Child\n"
                                         "      Text 0,12 @SpriteView size=300,24 pivot=Top"));
        list->m_scItemList = view;
        list->m_pfItem = view->Find("Row");
        list->OnGetItemCount = [this] { return int(lines.size()); };
        list->OnUpdateItem = [this](int i, Ptr<SceneObject> item) {
            // The template is 50 high with one line, and each further line adds 24. The text hangs
            // from its top and grows downwards.
            item->Find("Child/Text")->Get<Element>()->size.y = 24.f * float(lines[size_t(i)]);
        };
        list->Init();
        RunFrames(2);
    }

    // Returns the visible items from top to bottom, such as "3 4 5". Gaps and overlaps are reported.
    std::string Seen() {
        std::string seen;
        // Distances count downwards from the top of the list. A row's position is the middle of
        // its first 50 units, so its upper edge lies 25 above that.
        float top = -view->Get<LayerPanel>()->Region().y - 200, next = 1e9f;
        std::map<float, Ptr<SceneObject>> rows; // keyed by upper edge, from top to bottom
        for (auto& o : view->Children())
            if (o->ActiveSelf()) rows[-25 - o->position.y] = o;
        for (auto& [from, o] : rows) {
            float to = from + 50 + 24.f * float(lines[size_t(std::stoi(o->name))] - 1);
            // A row must start exactly where the previous one ended; 1e9 marks that there is none
            // before it.
            if (next != 1e9f && from != next) seen += "gap ";
            next = to;
            if (to > top && from < top + 200) seen += o->name + " ";
        }
        return seen;
    }
};

TEST_F(ListsTest, ItemsOfAllHeightsFillTheViewAtEveryPosition) {
    // Row 0 is 50 + 2 * 24 = 98 high, so rows 1 to 3 start at 98, 148 and 198, and row 3 just
    // reaches into the view of 200. All rows together are 1036 high, which makes 836 the last
    // scroll position.
    Open({3, 1, 1, 5, 1, 1, 1, 8, 1, 1, 1, 1, 2, 1});
    EXPECT_EQ(Seen(), "0 1 2 3 ");
    EXPECT_FLOAT_EQ(list->GetContentsSize(), 14 * 50 + 24 * (2 + 4)) << "items not shown yet count as one line";
    auto scroll = view->Get<ScrollView>();
    struct {
        float to;
        const char* seen;
    } cases[] = {{198, "3 4 5 "}, {300, "3 4 5 6 7 "}, {500, "7 "}, {700, "7 8 9 10 11 "}, {836, "10 11 12 13 "},
        {500, "7 "}, {198, "3 4 5 "}, {0, "0 1 2 3 "}};
    for (auto& c : cases) {
        for (float at = scroll->ScrollOffset().y; at != c.to;) {
            // Steps of 30 are shorter than a row, as in a drag, so that rows enter one at a time
            // and their heights become known.
            at = c.to > at ? std::min(at + 30, c.to) : std::max(at - 30, c.to);
            scroll->ScrollTo({0, at, 0});
        }
        EXPECT_EQ(Seen(), c.seen) << c.to;
    }
    EXPECT_LE(view->Children().size(), 7u) << "enough for the view and two more lines, and the template";
    lines[1] = 5;
    list->Refresh(1);
    // Row 1 is now 146 high and ends at 98 + 146 = 244, below the view.
    EXPECT_EQ(Seen(), "0 1 ") << "the others are moved down";
}

TEST_F(ListsTest, AShortListStaysAtTheTop) {
    Open({1, 1});
    EXPECT_EQ(Seen(), "0 1 ");
    EXPECT_FALSE(view->Get<ScrollView>()->Enabled());
    lines.assign(30, 1);
    list->Reset();
    EXPECT_TRUE(view->Get<ScrollView>()->Enabled());
    list->SetFocus(20);
    Run(3);
    EXPECT_EQ(Seen(), "20 21 22 23 ");
    list->SetFocus(29);
    Run(3);
    // Item 29 cannot reach the top, since the list ends there; the last four rows fill the view.
    EXPECT_EQ(Seen(), "26 27 28 29 ");
}

// Two lines with two cells each are visible, and there are cells for a third line.
struct GridTest : ScreenTest {
    Ptr<UIReuseGrid> grid;

    void Open(const std::string& movement, int count) {
        auto view = Instantiate(ParseTemplate(
            "piece Cell\n  . @TestCell label=. @TextLabel\n"
            "View off @LayerPanel size=100,100 @UIReuseScrollView movement=" +
            movement +
            "\n  Grid -50,50 @UIReuseGrid m_ScrollViewTemplate=Cell m_cellWidth=50 m_cellHeight=50 m_Column=2"));
        grid = view->Find("Grid")->Get<UIReuseGrid>();
        for (int i = 0; i < count; ++i) grid->AddItem(New<ItemCellData>(""));
        grid->UpdateAll();
        view->SetActive(true); // the list was filled while another tab was open
        RunFrames(1);
    }

    std::string Shown() const { // the text of each cell, in order
        std::string shown;
        // A cell's text is the name from its data, a space and the item's index. The order is that
        // of the cell objects, not of their places on the screen.
        for (auto& cell : grid->ViewCells()) shown += cell->object->Active() ? TextOf(cell->object) : " -";
        return shown;
    }
};

TEST_F(GridTest, OnlyTheLineThatBecomesVisibleIsFilled) {
    for (auto [movement, along] : {std::pair{"Vertical", Vec3{0, 1, 0}}, {"Horizontal", Vec3{-1, 0, 0}}}) {
        SCOPED_TRACE(movement);
        Open(movement, 13);
        EXPECT_EQ(Shown(), " 0 1 2 3 4 5");
        // Cells already filled keep their old text, so "new" marks those that are filled from here
        // on.
        grid->ForEachItem<ItemCellData>([](auto item) { item->ImgName = "new"; });
        for (float to : {30.f, 60.f}) {
            grid->m_ReuseScrollView->ScrollTo(along * to);
            RunFrames(1);
        }
        EXPECT_EQ(Shown(), "new 6new 7 2 3 4 5");
        EXPECT_EQ(grid->ViewCells()[0]->object->position, along * -150);
        grid->ForEachItem<ItemCellData>([](auto item) { item->ImgName = ""; });
        grid->MoveToPosition(0);
        Run(0.2f);
        grid->SetPosition(12); // ends the glide
        Run(0.6f);
        EXPECT_EQ(Shown(), " 12 - - - 10 11") << "not beyond the last page";
        grid->MoveToPosition(2);
        Run(0.2f);
        // Resetting must also end the glide, or it would carry on to item 2.
        grid->ResetPosition();
        Run(0.6f);
        EXPECT_EQ(Shown(), " 0 1 2 3 4 5");
        grid->MoveToPosition(2);
        Run(0.6f);
        EXPECT_EQ(Shown(), " 6 7 2 3 4 5");
        grid->ClearItem();
        grid->AddItem(New<ItemCellData>(""), true);
        EXPECT_EQ(Shown(), " 0 - - - - -") << "a list that has become short is shown from its start";
        EXPECT_THROW(grid->InsertItem(2, New<ItemCellData>("")), std::out_of_range);
        // Unlike ClearItem, which keeps the cells and hides them, this removes the cells too.
        grid->RemoveAll();
        grid->UpdateAll();
        EXPECT_EQ(Shown(), "");
    }
}

TEST_F(GridTest, AViewThatGrowsWithTheWindowIsFilled) {
    Open("Horizontal", 13);
    grid->m_ReuseScrollView->Panel()->size.x = 200;
    grid->object->position.x = -100; // the left edge
    RunFrames(1);
    // The view now holds four lines, and with one spare line that makes ten cells. The frame alone
    // has to notice the new size.
    EXPECT_EQ(Shown(), " 0 1 2 3 4 5 6 7 8 9");
}

TEST_F(GridTest, TheLastItemIsShownWholeIfTheViewEndsWithinALine) {
    constexpr float width = 110, content = 7 * 50;
    Open("Horizontal", 13);
    grid->m_ReuseScrollView->Panel()->size.x = width;
    grid->object->position.x = -width / 2;
    RunFrames(1);
    grid->SetPosition(12);
    // Seven lines are 350 long, so the offset stops at 110 - 350 = -240, where the last line
    // touches the edge.
    EXPECT_NEAR(grid->m_ReuseScrollView->ScrollOffset().x, width - content, 1);
}

TEST_F(GridTest, IfACellCannotBeMadeTheListStaysEmpty) {
    Open("Vertical", 0);
    grid->RemoveAll();
    auto makeCell = [this, made = 0]() mutable {
        if (++made > 3) throw std::runtime_error("broken");
        return Instantiate(grid->m_ScrollViewTemplate, grid->object);
    };
    EXPECT_THROW(grid->InitData(makeCell), std::runtime_error);
    grid->AddItem(New<ItemCellData>("apple"));
    grid->UpdateAll();
    RunFrames(1);
    // The three cells made before the failure remain but stay hidden, and neither adding an item
    // nor the next frame fills them.
    EXPECT_EQ(Shown(), " - - -");
}
}
