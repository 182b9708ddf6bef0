// Slides the groups of the HUD in and out.
#include "engine/object/template.h"
#include "engine/tween/tween.h"
#include "features/chat/chat_widget.h"
#include "features/main_hud/hud_layers.h"
#include "features/main_hud/main_hud_multi_town_menu.h"
#include "features/main_hud/main_hud_stats.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static constexpr bool Sliding = false; // passed as `noTween`

// ---- several groups

void MainHUDWidget::Hide() {
    if (autoDestruct) WidgetBase::Hide(); // destroys the HUD
    HideAll();
}

void MainHUDWidget::ExpandCorners() {
    ExpandLTVert();
    ExpandLTHoriz();
    ExpandLTHButton();
    ExpandRT();
}

void MainHUDWidget::ShrinkCorners(bool noTween) {
    ShrinkLTVert(noTween);
    ShrinkLTHoriz(noTween);
    ShrinkLTHButton(noTween);
    ShrinkRT(noTween);
}

void MainHUDWidget::ExpandAll() {
    ExpandCorners();
    ExpandT();
    ExpandBottom();
}

void MainHUDWidget::ShrinkGroups(bool noTween) {
    ShrinkCorners(noTween);
    ShrinkLB(noTween);
    ShrinkRB(noTween);
    ShrinkT(noTween);
    ShrinkB(noTween);
    ShrinkL(noTween);
    ShrinkR(noTween);
}

void MainHUDWidget::ExpandBottom() {
    ExpandLB(/*fxMode=*/false);
    ExpandRB();
    ExpandB();
    ExpandL();
    ExpandR();
}

void MainHUDWidget::ShrinkBottom(bool expandOthers) {
    ShrinkLB(Sliding);
    ShrinkRB(Sliding);
    ShrinkB(Sliding);
    ShrinkL(Sliding);
    ShrinkR(Sliding);
    if (!expandOthers) return;
    ExpandCorners();
    ExpandT();
}

void MainHUDWidget::ShrinkExceptBottomAll(bool expandOthers) {
    ShrinkCorners(Sliding);
    ShrinkL(Sliding);
    ShrinkT(Sliding);
    ShrinkR(Sliding);
    if (!expandOthers) return;
    ExpandLB(/*fxMode=*/false);
    ExpandRB();
    ExpandB();
}

void MainHUDWidget::ShrinkExceptTop(bool expandOthers, bool expandChat) {
    ShrinkLB(Sliding);
    ShrinkRB(Sliding);
    ShrinkB(Sliding);
    ShrinkCorners(Sliding);
    ShrinkL(Sliding);
    if (!expandChat) ShrinkR(Sliding);
    if (expandOthers) ExpandT();
}

// ---- single groups

void MainHUDWidget::ExpandLTHoriz() {
    ltHoriz->Expand([SELF] { CheckPointIconTransition(); });
}

void MainHUDWidget::ShrinkLTHButton(bool noTween) {
    if (UIManager::Instance().GetCurrentState() != UIState::PondFishing) lthButton->Shrink(noTween);
}

void MainHUDWidget::ExpandRT() {
    rt->Expand();
    rth->Expand();
}

void MainHUDWidget::ShrinkRT(bool noTween) {
    rt->Shrink(noTween);
    rth->Shrink(noTween);
}

// Opens a row of buttons again. The two rows would overlap, so this closes the other one.
static void Reopen(Ptr<HUDPopUpMenu> menu, Ptr<HUDPopUpMenu> other) {
    if (!menu->IsToggleOn()) return;
    menu->ShowMenu(true);
    if (other->IsToggleOn()) other->Toggle();
}

static void CloseRow(Ptr<HUDPopUpMenu> menu, bool noTween) {
    if (noTween)
        menu->Hide();
    else
        menu->ShowMenu(false);
}

void MainHUDWidget::ExpandLB(bool fxMode) {
    if (!fxMode) lbActive = true;
    if (!IsDecoFXMode()) SetDecoNormal(); // normally called at the end of a slide, which Expand may interrupt
    lb->Expand();
    Reopen(GetMultiTownMenu(), GetSubMenu());
}

void MainHUDWidget::ShrinkLB(bool noTween, Action<> onComplete) {
    lbActive = false;
    lb->Shrink(noTween, std::move(onComplete));
    CloseRow(GetMultiTownMenu(), noTween);
}

void MainHUDWidget::ExpandRB() {
    rb->Expand();
    GetSubMenu()->ReturnButtonsToRow();
    Reopen(GetSubMenu(), GetMultiTownMenu());
}

void MainHUDWidget::ShrinkRB(bool noTween) {
    rb->Shrink(noTween);
    CloseRow(GetSubMenu(), noTween);
}

void MainHUDWidget::ExpandB() {
    if (auto town = DataManager::Instance().Town; town && town->PondFishing->IsStarted()) bottom->Expand();
}

void MainHUDWidget::ExpandL() {
    if (DataManager::Instance().Town) left->Expand();
}

void MainHUDWidget::ExpandR() { right->Expand(); }

// Hides the buttons for chatting and for emotions. Also creates the chat's screen, still closed, because new messages
// only mark the chat button if that screen exists.
void MainHUDWidget::ShrinkR(bool noTween) {
    right->Shrink(noTween);
    auto& widgets = WidgetManager::Instance();
    if (!widgets.Get<ChatWidget>()) widgets.Show<ChatWidget>()->Shrink();
}

// ---- the icon of the field or interior points, which flips once

void MainHUDWidget::CheckPointIconTransition() {
    if (!std::exchange(dirtyPointIcon, false)) return;
    for (auto& points : {GetStats()->GetInteriorPointTarget(), GetStats()->GetFieldPointTarget()})
        if (points->ActiveSelf()) return void(StartRoutine(FlipPointIcon(points->Find("Icon"))));
}

Routine MainHUDWidget::FlipPointIcon(Ptr<SceneObject> icon) {
    constexpr float HalfTurn = 0.4f; // seconds
    YIELD(WaitForSeconds(0.1f));
    Tween::Rotate(icon, {0, 1, 0}, 180, HalfTurn);
    Tween::Scale(icon, {1.1f, 1.1f, 1.1f}, HalfTurn);
    YIELD(WaitForSeconds(HalfTurn));
    Tween::CancelAll(icon);
    icon->SetAngles({0, 180, 0});
    Tween::Rotate(icon, {0, 1, 0}, -180, HalfTurn);
    Tween::Scale(icon, {1, 1, 1}, HalfTurn);
}

// ---- decorations that fly to the lower left corner

static constexpr float DecoFadeSeconds = 0.5f;

// Shows the corner while decorations fly there. If it has no button for decorations, shows a picture of one there.
void MainHUDWidget::AttachDecoFX() {
    HUDLayers::LiftOverScreens(lb->object);
    if (++decoFxAttachCount > 1) return;
    ExpandLB(/*fxMode=*/true);
    if (ShowsDecoButton()) return;
    Tween::Cancel(decoTweenID);
    decoFX->SetActive(true);
    decoFX->color.a = 0;
    decoTweenID = Tween::Alpha(decoFX->object, 1, DecoFadeSeconds);
}

void MainHUDWidget::DetachDecoFX() {
    bool wasLast = --decoFxAttachCount == 0;
    if (wasLast && !ShowsDecoButton()) {
        Tween::Cancel(decoTweenID);
        decoTweenID = Tween::Alpha(decoFX->object, 0, DecoFadeSeconds, {}, [SELF] { decoFX->SetActive(false); });
    }
    if (lbActive)
        SetDecoNormal();
    else if (wasLast)
        ShrinkLB(Sliding, [SELF] { SetDecoNormal(); });
}

void MainHUDWidget::SetDecoNormal() { HUDLayers::ResetDepth(lb->object); }
