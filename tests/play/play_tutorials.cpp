// Follows the tutorials as a new player would.
#include "characters/players/player_character.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text_input.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"
#include "engine/ui/ui_walk.h"
#include "features/rewards/magnets/magnet.h"
#include "features/tutorials/cutscene_manager.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "state/avatar/my_avatar_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/identity.h"

static bool IsShown(const char* widget) {
    auto screen = WidgetManager::Instance().Get<WidgetBaseEx>(widget);
    return screen && screen->IsExpanded();
}

static Ptr<FingerWidget> Finger() { return WidgetManager::Instance().Get<FingerWidget>(FingerWidget::Id); }

// Returns what the finger points at: a thing in the town, a widget or, if it is neither, a cell.
static Spot SpotOf(Ptr<SceneObject> shown) {
    auto thing = shown->GetInParents<Identity>();
    bool isWidget = bool(shown->GetInParents<UIRoot>());
    if (thing) return thing->ID();
    Vec3 place = shown->WorldPosition();
    return isWidget ? Spot(shown) : Spot(GridPos{int(std::lround(place.x)), int(std::lround(place.z))});
}

static Spot CloseButton() { // of the screen in front
    UIWalk walk;
    for (auto& layer : walk.layers)
        for (auto& box : layer.boxes) {
            const auto& name = box.box->object->name;
            if (Spot button = box.box->object;
                (name == "Close" || name == "ClosePopUp") && button.AimToTouch().obstacle.empty())
                return button;
        }
    return "Close";
}

bool PlayTest::DoNextTutorialStep() {
    constexpr float patience = 40, untilItBegins = 6, moment = 0.1f; // seconds
    auto& cutscenes = CutsceneManager::Instance();
    for (float idle = 0; !DoAsTutorialSays(); idle += moment) {
        bool isTaught = cutscenes.IsPlaying() || cutscenes.HasTutorial();
        if (!isTaught && !cutscenes.GetHasTutorialScene()) return false;
        if (idle > untilItBegins && !UITouches->onPress && State() == UIState::GUIView) { // nothing more to do here
            Tap(CloseButton());
            return true;
        }
        if (!isTaught && idle > untilItBegins) return false;
        if (idle > patience) GiveUp(Format("The tutorial {0} asks for nothing", MyAvatar().Tutorial->TutorialRef));
        Play(moment);
    }
    return true;
}

// Returns false if the tutorial asks for nothing right now.
bool PlayTest::DoAsTutorialSays() {
    constexpr float untilItIsRead = 1.5f, untilItStands = 0.5f, patience = 5;
    auto& cutscenes = CutsceneManager::Instance();
    if (!cutscenes.IsPlaying() && !cutscenes.HasTutorial()) return false;
    if (IsShown("Question Widget")) {
        Choose("Question Widget/Yes");
        return true;
    }
    if (IsShown("Level Up Widget")) {
        Play(untilItStands); // until the HUD is hidden, too
        CheckScreen("a new level");
        Choose("Level Up Widget/Ok");
        return true;
    }
    for (auto* news : {"LevelChanceShop Widget", "Login Event Widget"})
        EXPECT_FALSE(IsShown(news)) << "a new level's tutorial comes before its offers";
    auto name = Spot("Dialog Widget/InputName/Field").Object();
    if (name && name->Get<TextInput>()->value.empty()) {
        Tap("Dialog Widget/InputName/Field");
        Type("Robin");
        Play(untilItIsRead);
        CheckScreen("he has a name");
        return true;
    }
    if (WidgetManager::Instance().IsActive("Dialog Widget")) {
        Play(untilItStands);
        EXPECT_FALSE(IsShown("Storage Info Widget")) << "it would cover the button at the end of the text";
        Play(untilItIsRead - untilItStands);
        Spot window = "Dialog Widget/Frame";
        if (!window.AimToTouch().obstacle.empty()) return false; // the dialog is closing
        CheckScreen("what is said");
        const Spot behind = CloseButton();
        if (behind.Object() && behind.AimToTouch().obstacle.empty()) { // an impatient player would tap it
            Tap(behind);
            Play(untilItStands);
            EXPECT_TRUE(behind.Object()) << "the screen has closed during the dialog about it";
        }
        Tap(window);
        return true;
    }
    if (Finger()) return FollowTutorialFinger();

    // Taps what an arrow points at. The arrow may still be on its way to another target.
    for (auto* arrow : {ArrowWidget::OnWidget, ArrowWidget::InTown}) {
        if (!IsShown(arrow)) continue;
        Play(untilItStands);
        bool isOnWidget = arrow == ArrowWidget::OnWidget;
        auto target = isOnWidget ? CutsceneUITrigger::ExclusiveTouchTarget()
                                 : WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::InTown)->Target();
        if (!IsShown(arrow) || !target) continue;
        if (!target->Active()) {
            Play(untilItStands);
            EXPECT_FALSE(IsShown(arrow) && CutsceneUITrigger::ExclusiveTouchTarget() == target && !target->Active())
                << "an arrow points at " << target->Path() << ", which is hidden";
            continue;
        }
        CheckScreen(isOnWidget ? "an arrow on the screen" : "an arrow in the town");
        bool isOnMark = !isOnWidget && !UIManager::Instance().IsObjectTangible(target); // like a door's mark
        if (isOnMark && !Thing(IdentifierType::FishingSpot).Object()) return false;     // the player is walking out
        const Spot spot = isOnMark ? Thing(IdentifierType::FishingSpot) : Spot(target);
        if (!isOnWidget) {
            Tap(spot);
            // Waits until the player is there.
            for (float waited = 0; !Player()->IsArrived(false) && waited < patience; waited += Time::delta) Step();
        } else if (std::exchange(pointedAt, target) != target) {
            if (ScrollView::Of(target)) TryToScroll(spot);
            tapsOnArrow = !tapsOnArrow; // taps on the arrow and on the target count equally
            Tap(tapsOnArrow ? "Touch Arrow Surface Widget/Arrow" : spot);
        } else { // a tap hasn't been enough
            Press(spot);
            Play(untilItIsRead);
            Release();
        }
        return true;
    }
    return false;
}

void PlayTest::TryToScroll(Spot spot) {
    constexpr float steps = 20, untilItRests = 0.5f;
    finger = WaitUntilReachable(spot, &Spot::AimToTouch);
    Input->Move(finger);
    TurnWheel(-5);
    Play(untilItRests);
    Press(spot);
    for (Vec2 way : {Vec2{-15, 0}, Vec2{0, 10}})
        for (int step = 0; step < steps; ++step) {
            finger = finger + way;
            Input->Move(finger);
            Step();
        }
    Release();
    Play(untilItRests);
}

// Once in each tutorial, taps what has to be dragged: while the finger shows how, and between two of its rounds.
bool PlayTest::TapToolOncePerTutorial() {
    const int tutorial = MyAvatar().Tutorial->TutorialRef;
    if (std::exchange(tappedIn, tutorial) == tutorial) return false;
    const Spot tool = CutsceneUITrigger::ExclusiveTouchTarget();
    Tap(tool);
    while (Finger()) Step();
    Tap(tool);
    return true;
}

// Watches one round of the finger, and then does the same.
bool PlayTest::FollowTutorialFinger() {
    constexpr float untilGaugeHasGone = 0.5f;
    if (TapToolOncePerTutorial()) return true;
    if (Magnet::IsAnyFlying()) {
        while (Magnet::IsAnyFlying()) Step();
        Play(untilGaugeHasGone);
    }
    while (Finger() && Finger()->target && !Finger()->target->GetInParents<UIRoot>()) Step(); // the rest of a round
    std::vector<Ptr<SceneObject>> shown;
    std::vector<Spot> way;
    for (; Finger(); Step()) {
        auto target = Finger()->target;
        if (!target || (!shown.empty() && shown.back() == target)) continue;
        shown.push_back(target);
        way.push_back(SpotOf(target));
        if (way.size() == 2) CheckScreen("the finger shows how");
    }
    if (way.size() < 2) return false; // the finger has been removed
    Press(way[0]);
    for (size_t i = 1; i < way.size(); ++i) // only over what is visible
        if (i == 1 || way[i].AimToDragOver().obstacle.empty()) MoveFingerTo(way[i]);
    Release();
    return true;
}
