/*
 * Keeps a factory's scene object and bubble in step with its data. ResetProductState reads the
 * whole queue, sets the animation, schedules its own next runs and rebuilds the bubble.
 * SetProductAdd only adds one such run and updates the animation.
 */
#include "world/production/factories/factory_controller.h"
#include "core/game/server_clock.h"
#include "features/factory/factory_complete_widget.h"
#include "protocol/factory.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "world/production/factories/factory_object.h"

InstanceID IdOf(const FactoryData& data) { return {IdentifierType::Factory, data.FactoryID}; }

FactoryController::FactoryController(Ref<FactoryData> data)
    : ConstructedKind(data, data->ActiveSkinRef, GridOccupants::Prop) {}

int32_t FactoryController::RefId() const { return Data->FactoryRef->ID; }

Ptr<ModelHolder> FactoryController::CreateHolder() { return NewObject(ModelKinds::factory, "+Factory"); }

ModelRef FactoryController::Model() const {
    auto skin = Data->ActiveSkinRef;
    return {.kind = ModelKinds::factory,
        .name = skin->Name,
        .id = RefId(),
        .bundleNumber = skin->BundleNumber,
        .asyncLoad = true};
}

void FactoryController::OnFree() {
    // The bubble is removed first, because UpdateBubble is given the scene object, which the base
    // class is about to free.
    ShowCompleteProducts({});
    ConstructionController::OnFree();
}

// ---- picking up
// While the player is holding the factory, its animation doesn't change.

void FactoryController::OnSetGridOccupant() {
    ConstructionController::OnSetGridOccupant();
    if (!Object) return;
    // The freeze has to end first, because PlayProcessAnim ignores calls while frozen. The next
    // call then catches up with what changed while the factory was held.
    Object->SetOffAim(false);
    Object->PlayProcessAnim(Data->IsProcessing());
}

void FactoryController::OnUnsetGridOccupant() {
    ConstructionController::OnUnsetGridOccupant();
    if (Object) Object->SetOffAim(true);
}

// ---- products

void FactoryController::ResetProductState() {
    if (!Object || !IsFinished()) return;
    Object->PlayProcessAnim(Data->IsProcessing());
    // Earlier time checks are cleared because the loop below schedules every waiting product
    // again, except those on Hold.
    Object->ClearTimeCheck();
    auto queue = Data->ReadQueue();
    for (auto& product : queue.waiting)
        if (product->State != Orvo::FactoryProductState::Hold) ResetProductStateAt(product->FinishAt);

    // Finished products with the ItemRefs 5, 7, 5 give the kinds 5, 7: one entry for each kind, in
    // the order of first appearance.
    std::vector<int32_t> kinds;
    for (auto& product : queue.complete)
        if (!std::ranges::count(kinds, product->ItemRef)) kinds.push_back(product->ItemRef);
    ShowCompleteProducts(kinds);
}

void FactoryController::ResetProductStateAt(DateTime finishAt) {
    Object->RunAt(finishAt, [self = Ptr(this)] { self->ResetProductState(); });
}

void FactoryController::SetProductAdd(DateTime finishAt) {
    if (!Object) return;
    ResetProductStateAt(finishAt);
    Object->PlayProcessAnim(Data->IsProcessing());
}

void FactoryController::ShowCompleteProducts(const std::vector<int32_t>& kinds) {
    FactoryCompleteWidget::UpdateBubble(
        GetSceneObject(), kinds, completeWidget, FactoryCompleteWidget::HeightOverFactory);
}

void FactoryController::ShowCompleteWidget(bool active) {
    if (completeWidget) completeWidget->SetActive(active);
}
