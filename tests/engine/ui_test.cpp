#include "engine/assets/assets.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "features/main_hud/main_hud_money.h"
#include "features/main_hud/main_hud_stats.h"
#include "screen_test.h"
#include "ui/framework/popup_base_type1.h"
#include "ui/framework/ui_reuse_grid.h"
#include "ui/framework/widget_position.h"
#include <stdexcept>

namespace {
std::vector<Ptr<PushButton>> Buttons(Ptr<SceneObject> o, std::vector<Ptr<PushButton>> all = {}) {
    if (auto button = o->Get<PushButton>()) all.push_back(button);
    for (auto& child : o->Children()) all = Buttons(child, std::move(all));
    return all;
}

bool IsWidget(const std::string& name) {
    for (auto& c : LoadTemplate(name)->root.comps)
        if (c.type == "WidgetPosition") return true;
    return false;
}

// Every screen opens on a fresh game, answers every button and leaves nothing behind.
TEST_F(ScreenTest, EveryScreenOpensAnswersAndCloses) {
    auto& widgets = WidgetManager::Instance();
    for (auto& name : Assets::Names("templates")) {
        if (name == "pieces" || !IsWidget(name)) continue;
        for (size_t i = 0, count = 1; i < count; ++i) {
            widgets.Start(); // a button may have left the game
            widgets.Show(name);
            Run(0.6f);
            auto screen = widgets.Find(name);
            if (!screen) break;
            auto buttons = Buttons(screen);
            count = buttons.size();
            if (i < count && buttons[i]->object->Active()) buttons[i]->OnClick();
            Run(0.6f);
            widgets.Destroy(name);
            Run(0.6f);
        }
        EXPECT_EQ(TakeErrors(), Texts()) << name;
        EXPECT_EQ(Scene::Kept(), 0u) << name;
    }
}

TEST_F(ScreenTest, AClickReachesTheTopmostButton) {
    WidgetManager::Instance().Show("MailBox Widget");
    WidgetManager::Instance().Show("MailBox Notice Widget");
    Run(0.6f);
    auto path = [](float x, float y) {
        auto o = UITouches->At({x, 720 - y});
        return o ? o->Parent()->Parent()->name + "/" + o->name : "";
    };
    EXPECT_EQ(path(960, 160), "MailBox Notice Widget/Close") << "covers a tab";
    EXPECT_EQ(path(1160, 60), "Anchor (Center)/Sprite") << "the backscreen keeps touches from the mail box";
    WidgetManager::Instance().Hide("MailBox Notice Widget");
    Run(1);
    EXPECT_EQ(path(1160, 60), "MailBox Widget/Close");
    EXPECT_EQ(path(640, 5), "");
}

struct TestPopup : PopupBaseType1 {
    Texts steps;

    void OnUpdateView() override { steps.push_back("view"); }

    void OnBeginExpand() override { steps.push_back("expand"); }

    void OnEndExpand() override { steps.push_back("shown"); }

    void OnBeginShrink() override { steps.push_back("shrink"); }

    void OnEndShrink() override { steps.push_back("hidden"); }
};

struct PopupTest : ScreenTest {
    template<class T> static Ptr<T> Make() {
        auto o = SceneObject::Create("popup");
        SceneObject::Create("Child", o);
        return o->Add<T>();
    }
};

TEST_F(PopupTest, ShownAgainWhileItShrinksItStartsAfreshAndLives) {
    auto popup = Make<TestPopup>();
    popup->autoDestruct = true;
    popup->Show();
    Run(0.6f);
    popup->Hide();
    Run(0.1f);
    EXPECT_EQ(popup->State(), WidgetBaseEx::ShrinkProgress);
    popup->Show();
    Run(0.6f);
    EXPECT_TRUE(popup->IsExpanded());
    EXPECT_EQ(popup->steps, (Texts{"view", "expand", "shown", "shrink", "hidden", "view", "expand", "shown"}));
    popup->Hide();
    Run(0.4f);
    EXPECT_FALSE(popup);
}

TEST_F(PopupTest, HiddenWhileItExpandsItExpandsFirst) {
    auto popup = Make<TestPopup>();
    popup->Show();
    Run(0.1f);
    popup->Hide();
    EXPECT_EQ(popup->steps.back(), "expand");
    Run(1);
    EXPECT_EQ(popup->steps, (Texts{"view", "expand", "shown", "shrink", "hidden"}));
}

struct Faulty : TestPopup {
    void OnUpdateView() override {
        TestPopup::OnUpdateView();
        Ptr<TextLabel>()->text = "nothing there";
    }

    void OnBeginShrink() override { throw std::runtime_error("no"); }
};

TEST_F(PopupTest, WhoseHooksThrowStillOpenAndClose) {
    auto popup = Make<Faulty>();
    popup->Show();
    Run(0.6f);
    EXPECT_TRUE(popup->IsExpanded());
    popup->Hide();
    Run(0.4f);
    EXPECT_EQ(popup->steps, (Texts{"view", "expand", "shown", "hidden"}));
    auto errors = TakeErrors();
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_TRUE(errors[0].starts_with("OnUpdateView error"));
    EXPECT_TRUE(errors[1].starts_with("OnBeginShrink error"));
}

// Plain widgets act at their next frame and may animate their own hide.
struct Plain : WidgetBase {
    Texts steps;
    bool hidesAtOnce = true;

    void OnUpdateView() override { steps.push_back("view"); }

    void OnShow() override { steps.push_back("show"); }

    bool OnHide() override {
        steps.push_back("hide");
        return hidesAtOnce;
    }
};

TEST_F(PopupTest, APlainWidgetShownDuringItsOwnHideShowsAgain) {
    auto widget = SceneObject::Create("plain")->Add<Plain>();
    int hidden = 0;
    widget->On(WidgetMoment::OnHide).Subscribe(nullptr, [&](auto) { ++hidden; });
    widget->Show();
    widget->Show();
    Run(0.1f);
    widget->hidesAtOnce = false;
    widget->Hide();
    Run(0.1f);
    widget->Hide(); // under way: not asked again
    Run(0.1f);
    EXPECT_EQ(hidden, 0);
    widget->Show();
    EXPECT_EQ(hidden, 1);
    Run(0.1f);
    EXPECT_EQ(widget->steps, (Texts{"view", "show", "hide", "view", "show"}));
}

TEST_F(ScreenTest, WidgetsAreRegisteredOnceAndReleasedByTheirOwner) {
    auto& widgets = WidgetManager::Instance();
    auto first = widgets.Show("Post", "MailBox Widget");
    EXPECT_EQ(first, widgets.Show("Post", "MailBox Widget"));
    EXPECT_EQ(widgets.Release("Post", SceneObject::Create("another")), nullptr);
    widgets.Destroy("Post");
    Run(1);
    EXPECT_FALSE(first);
    EXPECT_EQ(widgets.Show("No Such Widget"), nullptr);
    EXPECT_EQ(TakeErrors().size(), 2u);
    widgets.UnloadGame();
    EXPECT_EQ(widgets.Show("MailBox Widget"), nullptr);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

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

    HUDTest() { hud = Instantiate(LoadTemplate("Main HUD")); }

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
