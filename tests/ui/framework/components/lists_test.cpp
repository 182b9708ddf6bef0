/*
 * Scrolls a list with rows of different heights and checks which rows are in view and that they
 * join without gaps. The list asks the fixture for the number of rows and has it fill them from
 * `lines`, so a test changes the data there and then calls Refresh or Reset. Seen reads the result
 * from the positions of the objects.
 */
#include "engine/ui/scroll_view.h"
#include "screen_test.h"
#include "ui/framework/components/cui_list_view.h"

namespace {
// A chat whose messages have one line of 24 units, or more.
struct ListsTest : ScreenTest {
    std::vector<int> lines;
    Ptr<SceneObject> view;
    Ref<CUIListView> list = New<CUIListView>();

    void Open(std::vector<int> messages) {
        lines = std::move(messages);
        // A row is 50 high with one line. The callback below resizes just the text, so the list
        // has to work out the row's height, such as 98 for 3 lines.
        view = Instantiate(ParseTemplate("View @LayerPanel size=400,200 @ScrollView movement=Vertical\n"
                                         "  Row @SpriteView size=400,50\n    Child\n"
                                         "      Text 0,12 @SpriteView size=300,24 pivot=Top"));
        list->m_scItemList = view;
        list->m_pfItem = view->Find("Row");
        list->OnGetItemCount = [this] { return int(lines.size()); };
        list->OnUpdateItem = [this](int i, Ptr<SceneObject> item) {
            item->Find("Child/Text")->Get<Element>()->size.y = 24.f * float(lines[size_t(i)]);
        };
        list->Init();
        Frames(2);
    }

    // What is in view, from top to bottom: "3 4 5". A gap or an overlap is told.
    std::string Seen() {
        std::string seen;
        // Distances are negated so that they grow downwards. 1e9 means that there is no row above
        // to compare with.
        float top = -view->Get<LayerPanel>()->Region().y - 200, next = 1e9f;
        std::map<float, Ptr<SceneObject>> rows; // by their upper edge, downwards
        for (auto& o : view->Children())
            if (o->ActiveSelf()) rows[-25 - o->position.y] = o;
        for (auto& [from, o] : rows) {
            float to = from + 50 + 24.f * float(lines[size_t(std::stoi(o->name))] - 1);
            if (next != 1e9f && from != next) seen += "gap ";
            next = to;
            if (to > top && from < top + 200) seen += o->name + " ";
        }
        return seen;
    }
};

TEST_F(ListsTest, ItemsOfAllHeightsFillTheViewWhereverItIs) {
    Open({3, 1, 1, 5, 1, 1, 1, 8, 1, 1, 1, 1, 2, 1});
    EXPECT_EQ(Seen(), "0 1 2 3 ");
    // Rows 0 and 3 have 2 and 4 extra lines. Row 7, with 8 lines, still counts as 50.
    EXPECT_FLOAT_EQ(list->GetContentsSize(), 14 * 50 + 24 * (2 + 4)) << "as far as it has been seen";
    auto scroll = view->Get<ScrollView>();
    struct {
        float to;
        const char* seen;
    } cases[] = {{198, "3 4 5 "}, {300, "3 4 5 6 7 "}, {500, "7 "}, {700, "7 8 9 10 11 "}, {836, "10 11 12 13 "},
        {500, "7 "}, {198, "3 4 5 "}, {0, "0 1 2 3 "}};
    for (auto& c : cases) {
        // Moves at most 30 at a time and lands exactly on the target, which ends the loop. 836 is
        // the end of the list: 700 + 24 * 14 extra lines, less the 200 in view.
        for (float at = scroll->Scrolled().y; at != c.to;) {
            at = c.to > at ? std::min(at + 30, c.to) : std::max(at - 30, c.to);
            scroll->ScrollTo({0, at, 0});
        }
        EXPECT_EQ(Seen(), c.seen) << c.to;
    }
    EXPECT_LE(view->Children().size(), 7u) << "a view and two lines of objects, and the template";
    // Row 1 now reaches from 98 to 244, past the end of the view at 200.
    lines[1] = 5;
    list->Refresh(1);
    EXPECT_EQ(Seen(), "0 1 ") << "the others make room";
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
    // The last row can't be scrolled to the top, so the list stops at its end.
    list->SetFocus(29);
    Run(3);
    EXPECT_EQ(Seen(), "26 27 28 29 ");
}
}
