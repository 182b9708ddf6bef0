/*
 * Runs a row of buttons that share one panel, and lets single buttons rise from the closed row for
 * rewards. Toggle and ShowMenu move the idle buttons; AttachSubMenuFX and DetachSubMenuFX count
 * the rewards of each button and move it when the row is closed. Each button has a ButtonState
 * with one tween for its height and another for its way back from the corner. The states are found
 * by the button's name, so names within the row must differ.
 */
#include "features/main_hud/hud_pop_up_menu.h"
#include "core/audio/sound_manager.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/touch_box.h"
#include "features/main_hud/hud_layers.h"
#include "ui/framework/effects/t_animation_curve.h"
#include <cmath>
#include <utility>

COMPONENT(HUDPopUpMenu, Component, (menu, subMenu))

static constexpr float SubMenuActiveDuration = 0.3f, SubMenuInactiveDuration = 0.2f;
static constexpr float SubMenuChildExpandY = 140, SubMenuChildShrinkY = 0;

// Makes a button and everything in it visible, or transparent.
static void SetOpaque(Ptr<SceneObject> button, bool on) { button->Get<Element>()->color.a = on ? 1 : 0; }

void HUDPopUpMenu::Start() {
    Component::Start();
    CloseWhenTapped(subMenu);
}

void HUDPopUpMenu::CloseWhenTapped(Ptr<SceneObject> buttons) {
    // Without this check, a tap on one of these buttons while the row is closed would open it.
    auto close = [SELF] {
        if (subMenuToggle) Toggle();
    };
    // Inactive buttons are included, so that those activated later close the row as well.
    for (auto& button : buttons->GetAllInChildren<PushButton>(/*activeOnly=*/false)) AddHandler(button->onClick, close);
}

void HUDPopUpMenu::Toggle() {
    subMenuToggle = !subMenuToggle;
    ShowMenu(subMenuToggle);
    if (subMenuToggle)
        SoundManager::Instance().PlayUI(-1, "2D-HudMenu-Expand", /*volume=*/0.4f, /*loop=*/false);
    else
        SoundManager::Instance().PlayUI(-1, "2D-HudMenu-Shrink", /*volume=*/0.3f, /*loop=*/false);
}

std::vector<Ptr<SceneObject>> HUDPopUpMenu::IdleButtons(bool nearestFirst) {
    auto buttons = subMenu->Get<GridLayout>()->Cells();
    // A button with rewards on the way is left out because DetachSubMenuFX takes care of it when
    // they land.
    std::erase_if(buttons, [&](auto& button) { return StateOf(button).rewards > 0; });
    // This relies on cells that run from left to right. In a row that grows leftwards the last
    // cell is nearest to the menu, so nearest first needs the reversal; in one that grows
    // rightwards, farthest first does.
    if (nearestFirst == (RowGrowth() == Growth::Leftwards)) std::ranges::reverse(buttons);
    return buttons;
}

void HUDPopUpMenu::ShowMenu(bool active) {
    constexpr float Stagger = 0.03f;
    constexpr float NearlyThere = 20; // a button that is this close to its goal doesn't delay the next one
    isSubMenuActive = active;
    auto buttons = IdleButtons(/*nearestFirst=*/active);
    float goal = active ? SubMenuChildExpandY : SubMenuChildShrinkY;
    float delay = 0;
    for (auto& button : buttons) {
        if (active) {
            // The button may still be in the corner or lifted from an earlier reward, so it gets
            // its usual place back before it rises.
            SetSubMenuNormal(button);
            Raise(button, delay);
        } else {
            Lower(button, SubMenuInactiveDuration, delay);
        }
        // Three buttons that rise from 0 to 140 start after 0, 0.03 and 0.06 seconds. If the first
        // is already at 130, it adds nothing and the second starts at once too.
        if (std::abs(button->position.y - goal) >= NearlyThere) delay += Stagger;
    }
    if (active) OnButtonsRising(buttons);
}

void HUDPopUpMenu::Raise(Ptr<SceneObject> button, float delay) {
    int& tweenID = StateOf(button).tweenID;
    Tween::Cancel(tweenID);
    // Lower leaves the button transparent, so it has to become visible before it moves.
    SetOpaque(button, true);
    auto curve = TAnimationCurve::Load("PopupExpandSlideV");
    tweenID = Tween::MoveY(button, SubMenuChildExpandY, SubMenuActiveDuration, curve).Delay(delay);
}

void HUDPopUpMenu::Lower(Ptr<SceneObject> button, float seconds, float delay, Action<> onLowered) {
    int& tweenID = StateOf(button).tweenID;
    Tween::Cancel(tweenID);
    // The button stays visible until it is down, and onLowered runs last, when moving it sideways
    // can no longer be seen.
    auto onEnd = [button, onLowered] {
        SetOpaque(button, false);
        Call(onLowered);
    };
    tweenID = Tween::MoveY(button, SubMenuChildShrinkY, seconds, TweenType::easeOutQuad, onEnd).Delay(delay);
}

void HUDPopUpMenu::Hide() {
    // If the row isn't open, nothing is touched, so a button that has risen for a reward stays up.
    if (!std::exchange(isSubMenuActive, false)) return;
    for (auto& button : subMenu->Children()) {
        Tween::Cancel(StateOf(button).tweenID);
        button->position.y = SubMenuChildShrinkY;
        SetOpaque(button, false);
    }
}

// Lays out the grid again while keeping what the buttons are doing. Idle buttons snap to the
// height that fits the row's state; the height of the others is saved before Reposition and put
// back afterwards.
void HUDPopUpMenu::Rearrange() {
    std::vector<Vec3> places;
    for (auto& button : subMenu->Children()) {
        auto& state = StateOf(button);
        bool isBusy = Tween::IsRunning(state.tweenID) || state.rewards > 0;
        if (!isBusy) {
            SetOpaque(button, isSubMenuActive);
            button->position.y = isSubMenuActive ? SubMenuChildExpandY : SubMenuChildShrinkY;
        }
        places.push_back(button->position);
    }
    subMenu->Get<GridLayout>()->Reposition();
    // Saved positions and children are matched by index, so the order of the children must not
    // change in between.
    for (size_t i = 0; i < places.size(); ++i) {
        auto& button = subMenu->Children()[i];
        button->position.y = places[i].y;
        // A button in the corner keeps its x, and the grid's new x becomes its place to return to.
        // If it is at -300 and the grid puts it at 120, usualX becomes 120 and the button goes
        // back to -300.
        if (auto& usualX = StateOf(button).usualX) usualX = std::exchange(button->position.x, places[i].x);
    }
}

// ---- rewards

void HUDPopUpMenu::SetSubMenuNormal(Ptr<SceneObject> button) {
    auto& state = StateOf(button);
    // The return tween reads usualX at every step, so it has to stop before usualX is emptied
    // below.
    Tween::Cancel(state.returnID);
    if (state.usualX) button->position.x = *std::exchange(state.usualX, std::nullopt);
    state.isLifted = false;
    // All buttons share the row's panel, so its depth may only drop when none of them is lifted.
    // This button's own flag must be cleared first.
    if (std::ranges::none_of(states, [](auto& other) { return other.second.isLifted; })) HUDLayers::ResetDepth(subMenu);
    button->Find("BG")->Get<TouchBox>()->SetEnabled(true);
}

// Prepares the button to rise for a reward. While an open screen hides the HUD's other buttons, the button rises in the
// corner of the display, where it doesn't cover that screen.
void HUDPopUpMenu::SetSubMenuFXMode(Ptr<SceneObject> button) {
    // A button that already has a usualX is in the corner; moving it again would overwrite its
    // place in the row with the corner's x.
    if (!menu->Active() && !StateOf(button).usualX) MoveToCorner(button);
    StateOf(button).isLifted = true;
    HUDLayers::LiftOverScreens(subMenu);
    button->Find("BG")->Get<TouchBox>()->SetEnabled(false);
}

// Moves the button to the screen's corner, beside any others that are already there.
void HUDPopUpMenu::MoveToCorner(Ptr<SceneObject> button) {
    constexpr float FromCorner = 105;
    // Subtracting the row's position makes x relative to the row. With the row at -200 the first
    // button goes to 95; if cells are 110 wide, the next ones go to -15 and -125.
    float x = -FromCorner - subMenu->position.x;
    // Comparing floats exactly works here because each corner place is computed by the same steps
    // from the same start.
    auto isTaken = [&](auto& other) { return StateOf(other).usualX && other->position.x == x; };
    while (std::ranges::any_of(subMenu->Children(), isTaken)) x -= subMenu->Get<GridLayout>()->cell.x;
    StateOf(button).usualX = std::exchange(button->position.x, x);
}

void HUDPopUpMenu::ReturnButtonsToRow() {
    for (auto& button : subMenu->Children()) {
        auto& state = StateOf(button);
        if (!state.usualX) continue;
        Tween::Cancel(state.returnID);
        const float corner = button->position.x;
        // The destination is looked up at every step, so a Rearrange during the slide redirects
        // the button to its new place.
        auto step = [SELF, button, corner](
                        float share) { button->position.x = std::lerp(corner, *StateOf(button).usualX, share); };
        auto onEnd = [SELF, button] { StateOf(button).usualX.reset(); };
        state.returnID = Tween::Value(button, 0, 1, SubMenuActiveDuration, TweenType::easeOutQuad, step, onEnd);
    }
}

void HUDPopUpMenu::AttachSubMenuFX(Ptr<SceneObject> menuTarget) {
    if (menuTarget->Parent() != subMenu) return;
    // Rewards are counted even while the row is open, because the row may close before they land.
    const bool isFirst = ++StateOf(menuTarget).rewards == 1;
    if (isSubMenuActive) return;
    if (!isFirst) return HUDLayers::LiftOverScreens(subMenu); // a screen may have opened in front of the row
    SetSubMenuFXMode(menuTarget);
    Raise(menuTarget, /*delay=*/0);
}

void HUDPopUpMenu::DetachSubMenuFX(Ptr<SceneObject> menuTarget) {
    constexpr float Lingering = 0.5f;
    if (menuTarget->Parent() != subMenu) return;
    int rewards = --StateOf(menuTarget).rewards;
    // In an open row the button stays up and returns to normal at once. In a closed row only the
    // last reward lowers it: with two on the way, the first landing just brings the count to 1. If
    // another reward starts during the half second of waiting, Raise cancels the lowering.
    if (isSubMenuActive)
        SetSubMenuNormal(menuTarget);
    else if (rewards == 0)
        Lower(menuTarget, SubMenuActiveDuration, Lingering, [SELF, menuTarget] { SetSubMenuNormal(menuTarget); });
}

bool HUDPopUpMenu::AwaitsRewards() const {
    return std::ranges::any_of(states, [](auto& button) { return button.second.rewards > 0; });
}
