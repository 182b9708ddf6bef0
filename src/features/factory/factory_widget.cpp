/*
 * Runs the factory screen: it shows the queue, the recipes and the skills, and turns dropped
 * recipes into requests to the server. A drop goes into the factory's own list, from which
 * MakeNextDroppedRecipe takes one recipe at a time while no request is pending. The factory's lock
 * keeps requests apart; it is taken before sending and released through the response, which also
 * refills the open screen. When the screen closes with recipes left, a routine goes on with the
 * same list.
 */
#include "features/factory/factory_widget.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "features/factory/ensure_materials.h"
#include "features/factory/factory_complete_slot.h"
#include "features/factory/factory_product_slot.h"
#include "features/factory/factory_recipe_slot.h"
#include "features/factory/factory_recipe_strip.h"
#include "features/factory/factory_skill_bar.h"
#include "features/factory/factory_tooltip_widget.h"
#include "net/net_message_context.h"
#include "platform/in_game_tools.h"
#include "protocol/factory.h"
#include "requests/production/factory_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/popups/handing_over.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/screens/messages.h"

COMPONENT(FactoryWidget, PopupBaseType1, (completeSlot),
    (UpdateTooltipPos, OnDragStartFactorySlot, OnDragReleaseFactorySlot, ShowPossibleSlot, HidePossibleSlot,
        OnMakeStart, FinishNow, OnClickLightning, OnClickLightningQuick, OnClickGoTicketShop,
        OnClickProductOrderModeExit, OnDragFactoryProductSlot, OnMoveFactoryProductSlot, OnReleaseFactoryProductSlot,
        OnClickRemoveOkay, HideRemoveProductMsg))

static void HideTutorialArrow() {
    if (UIManager::Instance().IsTutorialMode()) WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
}

// Has to be called before OnSetupView, which reads the factory's name through this reference.
void FactoryWidget::SetFactoryWidgetData(int64_t factoryId) {
    factoryData = At(DataManager::Instance().Factories, factoryId);
}

void FactoryWidget::OnSetupView() {
    factoryName->text = L10N(factoryData->FactoryRef)->ExtName;
    auto me = DataManager::Instance().MyAvatar;
    me->Ticket->FxChangedAt.Subscribe(this, [this](auto) { secondsShown = -1; });
}

void FactoryWidget::OnEndExpand() { StartRoutine(PlayCompleteProductsFx()); }

void FactoryWidget::OnBeginShrink() {
    SendCollectedProducts(); // a finger may still have been collecting products
    if (!factoryData->DroppedRecipes.empty())
        GameManager->Tools->StartRoutine(MakeDroppedRecipesWhileClosed(factoryData));
    HideTooltipView();
}

void FactoryWidget::OnEndShrink() { HideTutorialArrow(); }

// Does its work while the screen is fully expanded. Dropped recipes come last, so one that had to
// wait for a response, a sweep or an answer is tried again in the next update.
void FactoryWidget::OnUpdateState() {
    if (!IsExpanded()) return;
    if (orderChangeMode && !CanReorder()) InterruptReordering("Factory_TermOverDuringEditing");
    UpdateTimeView();
    if (isOrderFinal) OnClickProductOrderModeExit();
    UpdateCollectingSweep();
    MakeNextDroppedRecipe();
}

// Does nothing while the screen is opening or closing, so a late response can't refill it then.
void FactoryWidget::ChangeFactoryStatus() {
    if (IsExpanded()) Refresh();
}

void FactoryWidget::Refresh() {
    // A single reading supplies both the waiting and the finished products, so the two layouts
    // show the same moment.
    auto queue = factoryData->ReadQueue();
    SetQueue(queue.waiting);
    recipes->Show(factoryData->FactoryRef->ID);
    skills->Show(factoryData);
    ResetProductLayout();
    ResetCompleteLayout(queue.complete);
    effectProductId = 0;
}

// Shows the message in front of the factory screen, if that is still open.
static void ShowStorageFull(Blueprint::StuffType store) {
    auto& ui = UIManager::Instance();
    ui.IsBasicState() || ui.IsTutorialMode() ? Screens::StorageFull(store) : Screens::StorageFullOnGUI(store);
}

// Refills the screen that is open now. The player may have closed the one that sent the request.
static void RefillOpenScreen() {
    // Finds the screen by its type instead of keeping a pointer to the sender. If it now shows
    // another factory, it rereads that one's data, which does no harm.
    WidgetManager::Instance().TryWith<FactoryWidget>([](auto screen) { screen->ChangeFactoryStatus(); });
}

// Common ending for requests about this factory. The caller must have locked the factory, and
// Unlock ties its release to the request. `fullStore` selects the storage named in the message
// when the goods don't fit.
void FactoryWidget::HandleResponseTo(Ref<NetMessageContext> request, Blueprint::StuffType fullStore) {
    request->Unlock(factoryData)
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); })
        ->OnOverflowStuff([=] { UIManager::Instance().OpenNowOrWhenFree([=] { ShowStorageFull(fullStore); }); })
        ->OnCatch("AlreadyFinishProduct", [] {}) // the product was finished just as the player tapped
        ->Then(RefillOpenScreen);
}

Ptr<SceneObject> FactoryWidget::GetButton(int32_t refId) const { return recipes->SlotOf(refId); }

// Index 0 means the second place in the queue, as the first one is skipped.
Ptr<SceneObject> FactoryWidget::GetSlot(int idx) const { return SlotInQueue(size_t(idx) + 1)->object; }

// Prefers a finished product that can be collected to the recipe that makes it. Returns null if
// neither is on the screen.
Ptr<SceneObject> FactoryWidget::ProductOrRecipeSlotOf(int32_t goods) const {
    for (auto& slot : completeGrid->object->GetAllInChildren<FactoryCompleteSlot>(/*activeOnly=*/true))
        if (slot->Product()->ItemRef == goods) return slot->object;
    return GetButton(goods);
}

// ---- dragging a recipe

void FactoryWidget::ShowTooltipView(Ptr<FactoryRecipeSlot> slot) { tooltipView->ShowFor(slot->object, slot->Recipe()); }

void FactoryWidget::HideTooltipView() { tooltipView->Hide(); }

void FactoryWidget::UpdateTooltipPos(Ptr<SceneObject> target) { tooltipView->UpdateTooltipPos(target); }

void FactoryWidget::OnDragStartFactorySlot() {
    isRecipeDragging = true;
    if (!factoryData->IsProcessing()) HideTutorialArrow();
}

void FactoryWidget::OnDragReleaseFactorySlot() {
    isRecipeDragging = false;
    HideTooltipView();
}

void FactoryWidget::ShowPossibleSlot(int64_t recipeRef) {
    // The number of products is also the index of the first free slot: with two products and a
    // capacity of four, slot 2 gets the preview. A full queue shows none.
    if (std::ssize(productList) < std::min<int>(factoryData->Capacity, MaxProductCapacity))
        SlotInQueue(productList.size())->ShowPreview(int32_t(recipeRef));
}

void FactoryWidget::HidePossibleSlot() {
    if (std::ssize(productList) < MaxProductCapacity) SlotInQueue(productList.size())->HidePreview();
}

// ---- making products

void FactoryWidget::OnMakeStart(int64_t recipeRef) {
    // The list belongs to the factory and not to the screen, so the recipes outlast its closing.
    factoryData->DroppedRecipes.push_back(Row<Blueprint::FactoryRecipe>(int32_t(recipeRef)));
    MakeNextDroppedRecipe();
}

// Requests the next product whose recipe the player has dropped on the queue. Waits if a request is pending, or if the
// player still has to answer a question about the last recipe.
void FactoryWidget::MakeNextDroppedRecipe() {
    auto& dropped = factoryData->DroppedRecipes;
    bool isSweeping = !collectProducts.empty(); // a request now would block the one for the collected products
    if (dropped.empty() || factoryData->IsLocked() || isSweeping || IsAskingToHandOver()) return;
    auto recipe = dropped.front();
    // Removed before the checks, so a recipe that is refused is given up. Otherwise a full queue
    // would raise the same alert in every update.
    dropped.pop_front();
    if (std::ssize(productList) >= factoryData->Capacity)
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_Factory_Full");
    // The request is sent from the callback, since the player may first have to answer a question
    // about the materials.
    EnsureMaterials(MaterialsOf(*recipe), object, [SELF, recipe] { SendMakeStart(recipe->ID); });
}

void FactoryWidget::SendMakeStart(int32_t recipeRef) {
    // Sends nothing if the factory is already locked. HandleResponseTo passes the lock on to the
    // response.
    if (factoryData->TryLock()) HandleResponseTo(NetworkHelper::SendFactoryProductAdd(factoryData, recipeRef));
}

// Requests the products of dropped recipes after the screen has closed, until it is opened again. Leaves out those for
// which the player would have to buy materials or use up the last seeds of a crop.
Routine FactoryWidget::MakeDroppedRecipesWhileClosed(Ref<FactoryData> factory) {
    using enum UIState;
    // True when the screen is open for this very factory. The routine then ends, and the screen's
    // updates take the remaining recipes from the same list. A screen for another factory doesn't
    // stop it.
    auto isOpen = [factory] {
        auto screen = WidgetManager::Instance().Get<FactoryWidget>();
        return screen && screen->IsExpanded() && screen->factoryData == factory;
    };
    auto& recipes = factory->DroppedRecipes;
    while (!recipes.empty() && !isOpen()) {
        // Waits for the pending response, or for a change of town to finish, and then checks the
        // loop's condition again because the screen may have been opened meanwhile.
        if (factory->IsLocked() || UIManager::Instance().IsInState({TownLeave, TransitionPre, Transition})) {
            YIELD();
            continue;
        }
        // Compares the objects, as another town can have a different factory under the same ID.
        // The recipes stay in the list.
        if (At(DataManager::Instance().Factories, factory->FactoryID) != factory) co_return; // in another town
        auto recipe = recipes.front();
        recipes.pop_front();
        // Reads the queue anew each time, because the screen's product list isn't available here
        // and products finish while the routine waits.
        const bool hasRoom = std::ssize(factory->ReadQueue().waiting) < factory->Capacity;
        // The recipe is already out of the list, so it is dropped without an alert, and the next
        // one gets its turn. With a capacity of four and four waiting, that happens to each recipe
        // in turn.
        if (!hasRoom || MustAskBeforeHandingOver(MaterialsOf(*recipe))) continue;
        // The result can be ignored: IsLocked() was false above, and the routine hasn't yielded
        // since. The lock makes the next round wait for this response, so the requests go out one
        // by one.
        factory->TryLock();
        NetworkHelper::SendFactoryProductAdd(factory, recipe->ID)->Unlock(factory)->Then(RefillOpenScreen);
    }
}
