/*
 * Leads the player through making one product by watching the factory's data and moving arrows,
 * marks and the exclusive touch target to match. Make runs the phases in order (start the recipe,
 * speed it up, collect) and skips a phase if the factory's state doesn't call for it. The phases
 * loop once a frame on that state, so they react to what the player really did and not to single
 * taps. Speeding up and collecting need the factory's screen and open it again if it has been
 * closed. Clean-up is shared: Begin removes its own animation and mark, and Make clears the last
 * arrow.
 */
#include "features/tutorials/factory_tutorial.h"
#include "core/game/game_manager.h"
#include "features/factory/factory_widget.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/select_vfx.h"
#include "world/production/factories/factory_manager.h"

// A locked factory counts as begun, so the guide stops as soon as the recipe is dropped, not when
// the response arrives. If the lock goes and nothing is in production, this turns false again and
// Make calls Begin once more.
static bool HasBegun(const FactoryData& factory) {
    return factory.HasCompleteProduct() || factory.IsProcessing() || factory.IsLocked();
}

// An unused material slot is null and is skipped, so a recipe with one material needs just that
// one. The storage must have room for the whole Quantity.
static bool CanMake(const Blueprint::FactoryRecipe& recipe) {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& material : {recipe.Material1, recipe.Material2, recipe.Material3})
        if (material && me->GetStuffCount(material->ItemRef) < material->Count) return false;
    return me->Stuff->CanInsertToStorage(recipe.Quantity);
}

static void LookAtFactory(const FactoryController& factory) {
    GameManager->Scene->CameraController->SetLookAtTarget(factory.GetSceneObject());
}

// Null while the screen is closed. It is looked up at each use because the player can close it
// between two frames.
static Ptr<FactoryWidget> Screen() { return TutorialBase::Opened<FactoryWidget>(); }

Routine FactoryTutorial::Make(Making making) {
    auto& ui = UIManager::Instance();
    auto factory = FactoryManager::Instance().FindByRefID(making.factory);
    if (!factory || factory->Data->IsUnfinished()) co_return;
    while (!factory->GetSceneObject()) YIELD();
    if (!HasBegun(*factory->Data)) {
        auto recipe = Row<Blueprint::FactoryRecipe>(making.recipe);
        if (!CanMake(*recipe)) co_return;
        if (!making.invitation.empty()) YIELD(Talk(NpcRefID_Wiz, making.invitation));
        // Tries again if the request was refused.
        while (!HasBegun(*factory->Data) && CanMake(*recipe)) YIELD(Begin(factory, making.recipe));
    }
    // Both conditions read the data again. If LeadToSpeedUp gave up for lack of crystals, the
    // factory is still processing, so without a finished product Collect is skipped.
    if (factory->Data->IsProcessing()) YIELD(LeadToSpeedUp(factory, making.hurry));
    if (factory->Data->HasCompleteProduct()) YIELD(Collect(factory));
    ui.ChangeToBasicState();
    CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
}

static void RemoveFactoryMark() {
    SceneHelper::HideFactoryTutorialTarget();
    UIManager::Instance().ClearExclusiveTouchTarget();
}

Routine FactoryTutorial::Begin(Factory factory, int32_t recipe) {
    LookAtFactory(*factory);
    // RemoveFactoryMark below doesn't touch this flag. A second Begin after a refused request
    // could otherwise find it true and leave the factory unmarked.
    isMarked = false;
    while (!HasBegun(*factory->Data)) {
        GuideToRecipe(factory, recipe);
        YIELD();
    }
    StopAnim();
    RemoveFactoryMark();
    UIManager::Instance().ChangeToBasicState();
    while (factory->Data->IsLocked()) YIELD();
}

// Leads the player to the factory and shows how to drag the recipe into its queue. Called every frame.
void FactoryTutorial::GuideToRecipe(Factory factory, int32_t recipe) {
    if (Screen()) {
        // The exchange makes this run once, in the first frame in which the screen is open.
        if (std::exchange(isMarked, false)) RemoveFactoryMark();
        // Both lambdas look the screen up again and return null when it has closed, since the
        // animation can outlive this call.
        auto card = [=]() -> Ptr<SceneObject> { return Screen() ? Screen()->GetButton(recipe) : nullptr; };
        auto slot = [] { return std::vector{Screen() ? Screen()->GetSlot(0) : nullptr}; };
        return StartAnim(ShowDrag(card, slot, Drags::ItsPicture));
    }
    StopAnim();
    // The mark and the touch target are set once and then left alone, although this method runs
    // every frame.
    if (std::exchange(isMarked, true)) return;
    SceneHelper::ShowFactoryTutorialTarget(factory->GetSceneObject());
    UIManager::Instance().SetExclusiveTouchTarget(factory->GetSceneObject());
}

Routine FactoryTutorial::Open(Factory factory) {
    LookAtFactory(*factory);
    UIManager::Instance().ChangeToGUIView<FactoryWidget>(GUIViewOption::TopHUD | GUIViewOption::CloseOnTouchBG,
        [no = factory->ID().No](auto screen) { screen->SetFactoryWidgetData(no); });
    while (!Screen() || !Screen()->IsExpanded()) YIELD();
}

// Shows the player how to speed up the production. Ends when the product is finished, or if they lack crystals.
Routine FactoryTutorial::LeadToSpeedUp(Factory factory, std::string words) {
    YIELD(Talk(NpcRefID_Wiz, words));
    YIELD(WaitForSeconds(1));
    while (factory->Data->IsProcessing()) {
        if (!Screen()) YIELD(Open(factory));
        auto button = Screen()->Find("Child/Bottom/Time/Crystal");
        // An inactive button doesn't end the lesson; an active one with too high a price does.
        if (button->Active() && !button->Get<PriceView>()->CanPay()) co_return;
        PointAtIfShown(button);
        YIELD();
    }
}

Routine FactoryTutorial::Collect(Factory factory) {
    while (factory->Data->HasCompleteProduct()) {
        if (!DataManager::Instance().MyAvatar->Stuff->CanInsertToStorage(1)) co_return;
        if (!Screen()) YIELD(Open(factory));
        auto products = Screen()->Find("Child/Complete")->Children();
        auto waiting = std::ranges::find_if(products, [](auto& product) { return product->Active(); });
        // Points at the first product that is active, or at nothing while none is.
        PointAtIfShown(waiting == products.end() ? nullptr : *waiting);
        YIELD();
    }
}
