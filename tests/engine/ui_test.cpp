/*
 * Tests a reuse grid in a vertical scroll view: how many cells are active, how many are bound
 * again by scrolling, and what clearing leaves. TestCell counts its bindings and throws for one
 * item, which shows that a failing cell is reported without keeping the others from appearing.
 */
#include "engine/assets/assets.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "screen_test.h"
#include "ui/framework/lists/ui_reuse_grid.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/widget_position.h"
#include <stdexcept>

namespace {
struct TestItem : IReuseCellData {};

struct TestCell : UIReuseScrollViewCell {
    int binds = 0;

    void UpdateData(Ref<IReuseCellData> data) override {
        // Counted before the throw, so a failed binding counts as well.
        ++binds;
        if (data->Index == 4) throw std::runtime_error("bad item");
    }
};

TEST_F(ScreenTest, AGridBindsOnlyVisibleCells) {
    auto root = SceneObject::Create("list");
    root->Add<LayerPanel>()->size = {100, 100, 0};
    root->Add<UIReuseScrollView>()->movement = UIReuseScrollView::Movement::Vertical;
    auto grid = SceneObject::Create("grid", root)->Add<UIReuseGrid>();
    grid->object->position = {0, 50, 0};
    // Three columns of 30 take 90 of the panel's 100 units, and two lines of 50 fill its height.
    grid->m_cellWidth = 30;
    grid->m_cellHeight = 50;
    grid->m_Column = 3;
    grid->InitData([] {
        auto o = SceneObject::Create("cell");
        o->Add<TestCell>();
        return o;
    });
    for (int i = 0; i < 7; ++i) grid->AddItem(New<TestItem>());
    grid->UpdateAll();
    auto active = [&] {
        int n = 0;
        for (auto& c : grid->ViewCells()) n += c->object->ActiveSelf();
        return n;
    };
    auto binds = [&] {
        int n = 0;
        for (auto& c : grid->ViewCells()) n += As<TestCell>(c)->binds;
        return n;
    };
    EXPECT_EQ(active(), 7);             // three lines: 3 + 3 + 1
    EXPECT_EQ(TakeErrors().size(), 1u); // only for the bad item
    for (int i = 0; i < 30; ++i) grid->AddItem(New<TestItem>());
    grid->UpdateAll();
    Run(0.1f);
    // The 37 items make 13 lines, which leaves room to scroll by one line of 50. The count is
    // taken after the refresh, so the difference below comes from scrolling alone.
    int before = binds();
    root->Get<UIReuseScrollView>()->ScrollTo({0, 50, 0});
    Run(0.1f);
    EXPECT_EQ(binds() - before, 3); // one line
    grid->ClearItem(true);
    EXPECT_EQ(active(), 0);
    EXPECT_NEAR(root->position.y, 0, 1); // back to the top
    EXPECT_EQ(TakeErrors().size(), 1u);
}
}
