/*
 * Takes widgets through showing, hiding and destruction and checks their states, hooks, listeners
 * and timing. Scripts of actions are played on a popup that writes down its hooks, once with hooks
 * that work and once with hooks that throw. Another test measures how long each kind of popup
 * takes, in frames of 0.01 seconds. The last one uses a plain widget whose OnHide can put off the
 * end of hiding. Actions without a time between them happen before the next frame, and several
 * cases depend on that.
 */
#include "engine/object/guard.h"
#include "engine/ui/layer_panel.h"
#include "screen_test.h"
#include "ui/framework/popups/popup_base_slide_h.h"
#include "ui/framework/popups/popup_base_slide_v.h"
#include "ui/framework/popups/popup_base_tooltip.h"
#include "ui/framework/popups/popup_base_type0.h"
#include "ui/framework/popups/popup_base_type1.h"
#include <sstream>
#include <stdexcept>

namespace popup_states {
// Records what happens to it. Each of its hooks can fail after it has been recorded.
struct TestPopup : PopupBaseType1 {
    using PopupBaseType1::RequestExpansion;
    std::string steps;
    bool fails = false;

    void Tell(const char* step) {
        // Noted before it throws, so the same expected steps hold for both runs.
        steps += std::string(steps.empty() ? "" : " ") + step;
        if (fails) throw std::runtime_error("no");
    }

    void OnSetupView() override { Tell("setup"); }

    void OnUpdateView() override { Tell("view"); }

    void OnBeginExpand() override { Tell("expand"); }

    void OnEndExpand() override { Tell("shown"); }

    void OnBeginShrink() override { Tell("shrink"); }

    void OnEndShrink() override { Tell("hidden"); }

    void OnUpdateState() override {
        // Runs repeatedly while the popup stays open, and one entry stands for the whole series.
        // It doesn't go through Tell and so never throws, which the count of errors relies on.
        if (!steps.ends_with("stays")) steps += " stays";
    }
};

static size_t CountOf(const std::string& word, const std::string& text) {
    std::istringstream words(text);
    return size_t(std::count(std::istream_iterator<std::string>(words), {}, word));
}

using enum WidgetBaseEx::WidgetState;
constexpr int Gone = -1;

struct Life {
    const char *actions, *steps; // `actions`: numbers are seconds
    int end;
};
constexpr Life lives[] = {
    {"show hide 1", "shrink hidden", Shrinked}, // hidden before its first frame
    {"0.1 request hide 1", "", Shrinked},       // the request is dropped
    {"show 0.2", "setup view expand", ExpandProgress},
    {"show 0.2 hide 0.1", "setup view expand", ExpandProgress}, // nothing happens until the animation ends
    {"show 0.2 hide 1", "setup view expand shown shrink hidden", Shrinked},
    {"show 0.2 show 1", "setup view expand shown view expand shown stays", Expanded},
    {"show 0.6", "setup view expand shown stays", Expanded},
    {"show 0.6 show 0.6", "setup view expand shown stays shrink hidden view expand shown stays", Expanded},
    {"show 0.6 hide 0.1", "setup view expand shown stays shrink", ShrinkProgress},
    {"show 0.6 hide hide 0.4 hide 0.1", "setup view expand shown stays shrink hidden", Shrinked},
    {"auto show 0.6 hide 0.4", "", Gone},
    {"auto show 0.6 hide 0.1 show 0.6", "setup view expand shown stays shrink hidden view expand shown stays",
        Expanded},
    {"show 0.6 off hide", "setup view expand shown stays", Shrinked},
    {"auto show 0.6 off hide", "", Gone},
    {"show 0.6 force", "setup view expand shown stays shrink hidden", Shrinked},
    {"show 0.6 force show 0.6", "setup view expand shown stays shrink hidden view expand shown stays", Expanded},
};

struct WidgetTest : ScreenTest {
    template<class T> static Ptr<T> Make() {
        auto o = SceneObject::Create("popup");
        SceneObject::Create("Child", o);
        o->Add<LayerPanel>();
        return o->Add<T>();
    }

    // Any other word is read as seconds to run, so a misspelt action makes std::stof throw.
    static void Do(Ptr<TestPopup> popup, const std::string& action) {
        if (action == "show")
            popup->Show();
        else if (action == "request")
            popup->RequestExpansion(nullptr);
        else if (action == "hide")
            popup->Hide();
        else if (action == "force")
            popup->ForceHide();
        else if (action == "off")
            popup->SetActive(false);
        else if (action == "auto")
            popup->autoDestruct = true;
        else
            Run(std::stof(action));
    }
};

TEST_F(WidgetTest, APopupGoesThroughItsStatesEvenIfItsHooksFail) {
    for (bool fails : {false, true})
        for (auto& life : lives) {
            SCOPED_TRACE(life.actions + std::string(fails ? ", failing" : ""));
            auto popup = Make<TestPopup>();
            popup->fails = fails;
            size_t shown = 0, hidden = 0;
            // Listeners are counted apart from the hooks, since they must be notified even when
            // the hook has thrown.
            popup->On(WidgetMoment::OnShow).Subscribe(nullptr, [&](auto) { ++shown; });
            popup->On(WidgetMoment::OnHide).Subscribe(nullptr, [&](auto) { ++hidden; });
            std::istringstream actions(life.actions);
            for (std::string action; actions >> action;) Do(popup, action);
            EXPECT_EQ(popup ? int(popup->State()) : Gone, life.end);
            // Taken before a destroyed popup is skipped, or its errors would be counted for the
            // next life.
            size_t errors = TakeErrors().size();
            if (!popup) continue;
            EXPECT_EQ(popup->steps, life.steps);
            EXPECT_EQ(shown, CountOf("shown", life.steps)) << "listeners are notified";
            EXPECT_EQ(hidden, CountOf("hidden", life.steps));
            // Counts the words except "stays", as each of the others is a hook that throws in the
            // failing run. "setup view expand shown stays" gives 1 + 4 - 1 = 4 errors.
            size_t hooks =
                !popup->steps.empty() + size_t(std::ranges::count(popup->steps, ' ')) - CountOf("stays", popup->steps);
            EXPECT_EQ(errors, fails ? hooks : 0);
            EXPECT_EQ(popup->Find("Child")->ActiveSelf(), life.end != Shrinked);
            // The panel ignores touches only in the middle of an animation.
            EXPECT_EQ(popup->Get<LayerPanel>()->interactable, popup->IsExpanded() || life.end == Shrinked);
            EXPECT_TRUE(life.end != Expanded || popup->Find("Child")->scale == (Vec3{1, 1, 1}));
            DestroyNow(popup->object);
        }
}

TEST_F(WidgetTest, EachKindOfPopupHasItsOwnDurations) {
    auto side = Make<PopupBaseSlideH>();
    side->slideFromX = -900;
    struct {
        Ptr<WidgetBaseEx> popup;
        float comes, goes; // seconds to open and to close
    } cases[] = {{Make<PopupBaseType1>(), 0.45f, 0.3f}, {Make<PopupBaseType0>(), 0.3f, 0.3f}, {side, 0.5f, 0.5f},
        {Make<PopupBaseSlideV>(), 0.95f, 0.7f}, {Make<PopupBaseTooltip>(), 0.2f, 0}};
    for (auto& [popup, comes, goes] : cases) {
        SCOPED_TRACE(ClassName(*popup));
        auto panel = popup->Get<LayerPanel>();
        auto view = popup->Find("Child");
        auto stands = [&] { return view->scale.x == 1 && Length(view->position) < 0.01f && panel->alpha > 0.99f; };
        // Gives up after 200 frames, so a popup that gets stuck yields 2 seconds and fails the
        // check instead of hanging the test.
        auto timeUntil = [&](WidgetBaseEx::WidgetState state) {
            int frames = 0;
            for (; frames < 200 && popup->State() != state; ++frames) RunFrames(1, 0.01f);
            return float(frames) / 100;
        };
        popup->Show();
        // The frame that starts the opening isn't measured. The tolerance of 0.025 seconds leaves
        // room for two frames more or less.
        RunFrames(1, 0.01f);
        EXPECT_FALSE(stands());
        EXPECT_NEAR(timeUntil(Expanded), comes, 0.025f);
        EXPECT_TRUE(stands());
        popup->Hide();
        EXPECT_NEAR(timeUntil(Shrinked), goes, 0.025f);
    }
}

// Plain widgets act in their next frame, and can animate how they are hidden.
struct Plain : WidgetBase {
    Texts steps;
    // If false, the widget remains in the middle of hiding until ForceHide or another Show ends
    // it.
    bool hidesAtOnce = true;

    void OnUpdateView() override { steps.push_back("view"); }

    void OnShow() override { steps.push_back("show"); }

    bool OnHide() override {
        steps.push_back("hide");
        return hidesAtOnce;
    }
};

TEST_F(WidgetTest, APlainWidgetShownWhileItHidesIsShownAgain) {
    auto widget = SceneObject::Create("plain")->Add<Plain>();
    int hidden = 0;
    widget->On(WidgetMoment::OnHide).Subscribe(nullptr, [&](auto) { ++hidden; });
    widget->Show();
    // A second call before the next frame adds nothing: "view" and "show" are noted once.
    widget->Show();
    Run(0.1f);
    widget->hidesAtOnce = false;
    widget->Hide();
    Run(0.1f);
    widget->Hide(); // already hiding: OnHide isn't called again
    Run(0.1f);
    EXPECT_EQ(hidden, 0);
    // Ends the unfinished hiding within the call, so listeners hear of it before the widget
    // appears again.
    widget->Show();
    EXPECT_EQ(hidden, 1);
    Run(0.1f);
    EXPECT_EQ(widget->steps, (Texts{"view", "show", "hide", "view", "show"}));
    widget->Hide();
    Run(0.1f);
    widget->ForceHide(); // as if its animation had ended
    EXPECT_FALSE(widget->object->ActiveSelf());
    widget->Show();
    Run(0.1f);
    EXPECT_TRUE(widget->object->ActiveSelf()) << "a hidden widget is shown again";
    widget->hidesAtOnce = widget->autoDestruct = true;
    widget->Hide();
    Run(0.1f);
    EXPECT_FALSE(widget);
}
}
