#include "engine/assets/assets.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "features/main_hud/main_hud_money.h"
#include "features/main_hud/main_hud_stats.h"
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
        ++binds;
        if (data->Index == 4) throw std::runtime_error("bad item");
    }
};

TEST_F(ScreenTest, AGridBindsOnlyWhatComesIntoView) {
    auto root = SceneObject::Create("list");
    root->Add<LayerPanel>()->size = {100, 100, 0};
    root->Add<UIReuseScrollView>()->movement = UIReuseScrollView::Movement::Vertical;
    auto grid = SceneObject::Create("grid", root)->Add<UIReuseGrid>();
    grid->object->position = {0, 50, 0};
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
    EXPECT_EQ(active(), 7);             // three lines of three; the last holds one
    EXPECT_EQ(TakeErrors().size(), 1u); // the bad item, alone
    for (int i = 0; i < 30; ++i) grid->AddItem(New<TestItem>());
    grid->UpdateAll();
    Run(0.1f);
    int before = binds();
    root->Get<UIReuseScrollView>()->ScrollTo({0, 50, 0});
    Run(0.1f);
    EXPECT_EQ(binds() - before, 3); // one line
    grid->ClearItem(true);
    EXPECT_EQ(active(), 0);
    EXPECT_NEAR(root->position.y, 0, 1); // back to the top
    EXPECT_EQ(TakeErrors().size(), 1u);
}

struct HUDTest : ScreenTest {
    Ptr<SceneObject> hud;

    HUDTest() {
        hud = WidgetManager::Instance().Show("Main HUD Widget")->object;
        Frames(1);
    }

    std::string Text(const char* path) { return TextOf(hud->Find(path)); }
};

TEST_F(HUDTest, MoneyRunsUpAndDropsAtOnce) {
    auto money = hud->Get<MainHUDMoney>();
    me->Money->FxCoin = 1000;
    money->Show();
    EXPECT_EQ(Text("RT/V/Coin/Number"), "1,000");
    me->Money->FxCoin = 1005;
    Scene::Frame(0.05f);
    EXPECT_EQ(Text("RT/V/Coin/Number"), "1,003");
    Run(0.2f);
    EXPECT_EQ(Text("RT/V/Coin/Number"), "1,005");
    me->Money->FxCoin = 7;
    Scene::Frame(0.05f);
    EXPECT_EQ(Text("RT/V/Coin/Number"), "7");
}

TEST_F(HUDTest, ALevelFillsTheBarFirst) {
    me->Stat->FxExp = 90;
    me->Stat->FxMaxExp = 100;
    hud->Get<MainHUDStats>()->Show(true, true, false);
    me->FXLevel = 3;
    me->Stat->FxExp = 20;
    me->Stat->FxMaxExp = 300;
    Scene::Frame(0.05f);
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Rate"), "100/100");
    Scene::Frame(0.05f);
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Rate"), "0/300");
    Run(0.2f);
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Rate"), "20/300");
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Lv/Value"), "3");
}
}
