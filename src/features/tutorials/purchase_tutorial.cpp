/*
 * Leads the player through buying an object and then through finishing its building site. Both
 * routines are loops that keep reading the current state and point at whatever comes next, so the
 * player may close a screen or go back without breaking them. LeadToPurchase sets placedBefore and
 * landmark, which Guide and its helpers read, so those helpers belong inside its loop.
 * LeadToFinishBuilding uses none of that state and can run alone. Both end by clearing the touch
 * target and returning the UI to its basic state.
 */
#include "features/tutorials/purchase_tutorial.h"
#include "features/buildings/building_site.h"
#include "features/buildings/underconstruction_widget.h"
#include "features/facilities/facility_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/placement/move_bars.h"
#include "features/placement/prop_select_widget.h"
#include "foundation/math/math_functions.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_outdoor.h"
#include "world/grid/grid_system.h"
#include "world/objects/identity.h"

static Ref<UIStatePlaceOutdoor> PlacementState() { // null: nothing is being placed
    return As<UIStatePlaceOutdoor>(UIManager::Instance().GetUIStateBase());
}

// An unknown refId gives false, which ends the loop in LeadToPurchase.
bool PurchaseTutorial::CanBuy(IdentifierType kind, int32_t refId) {
    for (auto& entry : DataManager::Instance().PropInfo->GetPropDataList(kind)) {
        if (entry->refId != refId) continue;
        CatalogueCard card(*entry, /*moving=*/false);
        PlaceableKind::Of(kind)->Describe(card);
        bool isOffered = PlacementState() || card.CanPlace(); // CanPlace may already count the object being placed
        // Placement lifts only the limit. The money is still checked, so the loop also ends if the
        // player spends it before the object stands.
        return isOffered && card.Price().Money().PlayerHasEnough();
    }
    return false;
}

// GetRecommendPos gets no pivot, so its result is right for an object without an offset. The cells
// are laid out at 0, 0 with and without the offset, and the difference between the corners shifts
// the place. If asked.xMin is 0 and covered.xMin is -1, a gridX of 10 becomes 11, and the object
// covers cells from 10 on again. Neither area nor pivotOffset may be null.
GridPos PurchaseTutorial::FindFreePlace(GridPos start, Ref<Orvo::GrSize> area, Ref<Orvo::Vector2f> pivotOffset) {
    auto cellsFrom = [&](Vec2 pivot) {
        return MathFunctions::GetGridRectBySize(0, 0, Blueprint::Direction::South, area, pivot);
    };
    const GridRect asked = cellsFrom({}), covered = cellsFrom({pivotOffset->X, pivotOffset->Y});
    GridPos place = GridSystem::Instance().GetRecommendPos(start, area->Width, area->Height);
    return {place.gridX + asked.xMin - covered.xMin, place.gridY + asked.yMin - covered.yMin};
}

Routine PurchaseTutorial::LeadToPurchase(Purchase purchase) {
    auto& ui = UIManager::Instance();
    // Counted before the loop, so that Recommend can tell new objects from old ones: with 3
    // before, a count of 4 means that one has been placed.
    placedBefore = PropManageData::InFieldCount(purchase.kind, purchase.refId);
    landmark = SceneObject::Create("Recommended place");
    landmark->SetWorldPosition(
        MathFunctions::GetWorldPhysicPosByGridPos(/*isOutdoor=*/true, purchase.place, /*logic_height=*/0));
    // The kind must have a tab, because it is dereferenced untested. The player can still switch
    // tabs later, which ShowDragOrPointAtTab handles.
    ui.SetTabIndex(UITabs::Props, int(*PlaceableKind::Of(purchase.kind)->traits.tab));
    ui.SetTabIndex(UITabs::FieldProps, 0);
    ShowShopButton();
    while (!purchase.isDone() && CanBuy(purchase.kind, purchase.refId)) {
        Guide(purchase);
        YIELD();
    }
    // The drag animation uses the landmark as its target, so it is stopped before the landmark is
    // destroyed.
    StopAnim();
    Destroy(landmark);
    HideWidgets();
    CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
    ui.ChangeToBasicState();
    ui.ClearExclusiveTouchTarget();
    ui.ClearTutorialWhitelist();
}

// Shows the player the next step. Called every frame. If they close a screen, the arrow leads them back to it.
void PurchaseTutorial::Guide(const Purchase& purchase) {
    auto& widgets = WidgetManager::Instance();
    bool showsDrag = false;
    if (IsOpen<PropSelectWidget>()) {
        showsDrag = ShowDragOrPointAtTab(purchase);
    } else {
        // Forgotten while the catalogue is closed, so that the next opening scrolls to the card
        // again.
        hasScrolled = false;
        if (PlacementState())
            PointAtPlaceButton();
        else
            PointAtShopButton(widgets.Get<MainHUDWidget>()->GetFieldDecoTarget());
    }
    if (!showsDrag) StopAnim();
    // Also runs while the catalogue is open. Recommend itself returns at once if no object is
    // being held.
    if (purchase.area) Recommend(purchase);
}

// Points at the catalogue's tab, or shows how to drag the object from its card. Returns true in the second case.
bool PurchaseTutorial::ShowDragOrPointAtTab(const Purchase& purchase) {
    auto catalogue = WidgetManager::Instance().Get<PropSelectWidget>();
    // The tab's number is used as an index into the children, so their order must match
    // traits.tab.
    auto tab = catalogue->Find("Child/Tabs")->Children().at(int(*PlaceableKind::Of(purchase.kind)->traits.tab));
    if (!tab->Find("On")->ActiveSelf()) {
        PointAt(tab->Find("Off"));
        return false;
    }
    // There is nothing to demonstrate once the player is dragging or placing. The false makes
    // Guide stop the finger.
    if (!catalogue->IsExpanded() || UIManager::Instance().IsItemDragging() || PlacementState()) return false;
    // Scrolls once per opening. Otherwise the list would jump back every frame while the player
    // scrolls.
    if (!std::exchange(hasScrolled, true)) catalogue->ScrollToCard(purchase.refId);
    // Finds the card anew at each call, and gives null once the catalogue is gone. The refId is
    // copied because the lambda outlives this call.
    auto card = [refId = purchase.refId]() -> Ptr<SceneObject> {
        auto catalogue = WidgetManager::Instance().Get<PropSelectWidget>();
        return catalogue ? catalogue->FindSlot(refId) : nullptr;
    };
    StartAnim(ShowDrag(card, [place = landmark] { return std::vector{place}; }, Drags::Nothing));
    return true;
}

// Points at the button that places the object. If the object doesn't fit where it is, the arrow is hidden, and only the
// recommended place is shown.
void PurchaseTutorial::PointAtPlaceButton() {
    constexpr float PriceHeight = 50;
    HideWidgets();
    auto bar = WidgetManager::Instance().Get<MoveOutdoorWidget>();
    // PlacementState() needs no null test here, because Guide calls this only while something is
    // being placed.
    bool canPlace = bar && PlacementState()->IsPlaceable();
    PointAtIfShown(canPlace ? bar->Find("Child/Buttons/Place") : nullptr, /*arrowDistance=*/PriceHeight);
}

void PurchaseTutorial::Recommend(const Purchase& purchase) {
    auto placing = PlacementState();
    if (!placing || !placing->IsHolding()) return;
    bool isPlaced = PropManageData::InFieldCount(purchase.kind, purchase.refId) > placedBefore;
    // Has to come before the next test, or an earlier recommendation would stay although the
    // object fits where it is.
    if (purchase.isOneOfMany && isPlaced && placing->IsPlaceable()) return placing->DestroyRecommend();
    if (placing->HasRecommandPos()) return;
    // The first object goes to the planned place. Later ones search from there, since it may be
    // occupied by then.
    GridPos place = isPlaced ? FindFreePlace(purchase.place, purchase.area, purchase.pivotOffset) : purchase.place;
    placing->SetRecommendPos(place, purchase.area, purchase.pivotOffset);
}

static bool IsWaitingForResponse(Ptr<SceneObject> site) {
    auto identity = site ? site->Get<Identity>() : nullptr; // null while the scaffold is still rising
    auto model = identity ? BuildingSite::Of(identity->ID()).model : nullptr;
    return model && model->IsLocked();
}

// Looks the site up each time, because the finished building replaces it.
Routine PurchaseTutorial::LeadToFinishBuilding(Finder site, Condition isUnfinished) {
    auto& widgets = WidgetManager::Instance();
    constexpr float NameAndTimeHeight = 105;
    auto isScreenOpen = [] { return IsOpen<UnderconstructionWidget>() || IsOpen<FacilityWidget>(); };
    // The order of the cases matters: a pending request comes first, so that the player isn't sent
    // to a button before the response is there. Each case must yield or leave the loop, or the
    // game would hang.
    while (isUnfinished()) {
        if (IsWaitingForResponse(site())) { // a request for the site is pending
            CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
            YIELD();
        } else if (IsOpen<FacilityWidget>()) {
            auto screen = widgets.Get<FacilityWidget>();
            auto bring = screen->Find("Child/Button");
            if (!bring->Active()) { // the screen only shows what is missing
                PointAt(screen->Find("Child/Close"));
                YIELD(WaitUntil([] { return !IsOpen<FacilityWidget>(); }));
                // Leaves the loop although the site is unfinished. Going on would lead the player
                // back to the same screen.
                break;
            }
            PointAt(bring);
            YIELD();
        } else if (IsOpen<UnderconstructionWidget>()) {
            PointAt(widgets.Get<UnderconstructionWidget>()->Find("Child/Button"), /*arrowDistance=*/NameAndTimeHeight);
            YIELD();
        } else if (auto thing = site()) {
            // This wait lasts many frames, so it also has to end when the site is finished or its
            // object is replaced. Otherwise the arrow would stay on the old one.
            YIELD(PointInTownUntil(thing, [=] { return isScreenOpen() || !isUnfinished() || site() != thing; }));
        } else {
            YIELD();
        }
    }
    CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
    UIManager::Instance().ChangeToBasicState();
}
