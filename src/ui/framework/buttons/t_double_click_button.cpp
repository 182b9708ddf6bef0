/*
 * Puts a question between a tap and the button's own handler. InterceptClicks keeps that handler
 * in `targetOnClick` and installs `myOnClick` in its place. The first tap then opens the question
 * through Show, and the next one, on the button or the question, calls the kept handler; if
 * nothing has to be confirmed, the first tap calls it directly. `current` holds the button whose
 * question is open, so a tap on another button can close it. A handler assigned later runs without
 * a question until CheckUpdate is called or the component is enabled again.
 */
#include "ui/framework/buttons/t_double_click_button.h"
#include "core/config/game_config.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "features/shops/currency/crystal_use_confirm_widget.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/items/price_view.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>

COMPONENT(TDoubleClickButton, Component, (externalPanel, asksBelow))

namespace {
struct Asking final : Obj {
    Ptr<TDoubleClickButton> button;
};

PerGame<Asking> current;
}

void TDoubleClickButton::CheckUpdate(Ptr<SceneObject> button) {
    if (auto confirmer = button->Get<TDoubleClickButton>(); confirmer && confirmer->On()) confirmer->InterceptClicks();
}

void TDoubleClickButton::ForceDisable(Ptr<SceneObject> button) {
    if (auto confirmer = button->Get<TDoubleClickButton>()) confirmer->Hide();
}

bool TDoubleClickButton::WillAskFirst(Ptr<SceneObject> button) {
    auto confirmer = button->Get<TDoubleClickButton>();
    auto handlers = confirmer && confirmer->On() ? confirmer->Handlers() : nullptr;
    return handlers && *handlers == confirmer->myOnClick && confirmer->HasToConfirm();
}

Ptr<TDoubleClickButton> TDoubleClickButton::Current() { return current->button; }

bool TDoubleClickButton::CloseOpenQuestion() {
    auto asking = Current();
    if (asking) asking->Hide();
    return bool(asking);
}

void TDoubleClickButton::Awake() {
    Component::Awake();
    myOnClick = [me = Ptr(this)] { me->OnClickHandler(); };
}

void TDoubleClickButton::OnEnable() {
    Component::OnEnable();
    InterceptClicks();
}

void TDoubleClickButton::OnDisable() {
    Component::OnDisable();
    // Puts the button's own handler back, but leaves a handler that was assigned after the
    // interception.
    if (auto handlers = Handlers(); handlers && *handlers == myOnClick) *handlers = targetOnClick;
    Hide();
}

// Returns the place of the handler rather than a copy, so that the callers can replace it.
Action<>* TDoubleClickButton::Handlers() const {
    if (auto events = Get<TouchEvents>(); events && events->onClick) return &events->onClick;
    if (auto button = Get<PushButton>(); button && button->onClick) return &button->onClick;
    return nullptr;
}

void TDoubleClickButton::InterceptClicks() {
    if (!GameConfig::CurrentSetting->DiaDoubleTouch) return;
    auto handlers = Handlers();
    // Intercepting twice would overwrite `targetOnClick` with `myOnClick`, and the button's own
    // handler would be lost.
    if (!handlers || *handlers == myOnClick) return;
    targetOnClick = *handlers;
    *handlers = myOnClick;
}

bool TDoubleClickButton::HasToConfirm() const {
    // While a tutorial restricts touches, the player can only press the button that it points at.
    if (UIManager::Instance().IsTutorialMode() && !CutsceneUITrigger::AllowsAllWidgets()) return false;
    auto price = object->GetInChildren<PriceView>();
    // A price that the player can't pay goes straight to the button's own handler, and so does one
    // of 0 crystals.
    if (price && (!price->CanPay() || price->Price() == TItem::Crystals(0))) return false;
    return !shouldConfirmOnClick || shouldConfirmOnClick();
}

void TDoubleClickButton::OnClickHandler() {
    // Read first, because CloseOpenQuestion clears `crystalConfirm` if this button's question is
    // open.
    bool confirmed = bool(crystalConfirm);
    CloseOpenQuestion();
    // A player who keeps tapping must not buy the next item by accident.
    if (confirmed) UITouches->IgnoreClicksUntilCalm(object, /*pause=*/0.5);
    if (confirmed || !HasToConfirm())
        targetOnClick();
    else
        Show();
}

// Moves the question away from the edge of a list, which would cut it off.
static void KeepInList(Ptr<SceneObject> question, Ptr<SceneObject> button) {
    constexpr float halfWidth = 130;
    for (auto parent = button->Parent(); parent; parent = parent->Parent()) {
        auto list = parent->Get<LayerPanel>();
        if (!list || !list->clips) continue;
        const gfx::Rect view = list->Region();
        const float at = button->WorldPosition().x - parent->WorldPosition().x;
        // In a view from -200 to 200, the question's centre must stay between -70 and 70, so for a
        // button at 150 it moves by 70 - 150 = -80. If the view is narrower than 260, the left
        // edge decides.
        question->position.x = std::max(std::min(at, view.x + view.w - halfWidth), view.x + halfWidth) - at;
        return;
    }
}

// Closes the open question, unless the click was on its button or on the question itself.
static void HideUnlessClicked(Ptr<SceneObject> clicked) {
    // The question is a child of its button, so the way up from a click on either reaches the
    // button. From elsewhere it ends at null.
    auto asking = TDoubleClickButton::Current();
    while (asking && clicked && clicked != asking->object) clicked = clicked->Parent();
    if (!clicked) TDoubleClickButton::CloseOpenQuestion();
}

void TDoubleClickButton::Show() {
    current->button = this;
    UITouches->onClick = &HideUnlessClicked;
    crystalConfirm = Instantiate(LoadTemplate("CrystalUseConfirm Widget"), object);
    KeepInList(crystalConfirm, object);
    auto question = crystalConfirm->Get<CrystalUseConfirmWidget>();
    question->SetOnClickHandler([SELF] { OnClickHandler(); });
    // Players who double-click everything must not pay before they can read the question.
    for (auto& answer : {object, question->msg->object}) UITouches->IgnoreClicksUntilCalm(answer, /*pause=*/0.5);
    if (asksBelow) question->PlaceBelowButton();
    // The question goes one layer above the panel around the button: 8 in a panel of depth 7, or 1
    // without a panel.
    auto below = externalPanel ? externalPanel : object->GetInParents<LayerPanel>();
    crystalConfirm->GetOrAdd<LayerPanel>()->depth = below ? below->depth + 1 : 1;
}

void TDoubleClickButton::Hide() {
    if (crystalConfirm) Destroy(std::exchange(crystalConfirm, nullptr));
    // Hide also runs for buttons without an open question, for example when they are disabled.
    // They must not clear another button's entry.
    if (current->button == Ptr(this)) current->button = nullptr;
}
