/*
 * Keeps what is shown for one specialty maker in step with its data: the work animation, the
 * portrait of a helper or an invitation to help, and the bubble with the product. OnLoad sets the
 * product state, and a time trigger sets it again at FinishAt. The helper marks follow once the
 * model has arrived, because they hang from a socket in it. Whether the maker works is derived
 * from FinishAt and the server clock at each call, so a new FinishAt takes effect only after
 * ChangeProductState has run again.
 */
#include "world/production/factories/specialty_maker_controller.h"
#include "core/game/server_clock.h"
#include "features/factory/factory_complete_widget.h"
#include "features/specialties/specialty_hand_widget.h"
#include "protocol/factory.h"
#include "protocol/specialty.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/moment_states.h"
#include "world/objects/thing_marks.h"
#include "world/objects/ui_prop_profile.h"
#include "world/production/factories/specialty_maker_object.h"
#include "world/traits/trait_time_trigger.h"

InstanceID IdOf(const SpecialtyMakerData& data) { return {IdentifierType::SpecialtyMaker, data.SpecialtyMakerID}; }

SpecialtyMakerController::SpecialtyMakerController(Ref<SpecialtyMakerData> data)
    : ProductionController(data, data->SpecialtyMakerRef, GridOccupants::Prop) {}

int32_t SpecialtyMakerController::RefId() const { return Data->SpecialtyMakerRef->ID; }

Ptr<ModelHolder> SpecialtyMakerController::CreateHolder() {
    // With AsyncLoad, the model can arrive after OnLoad has run. The marks and the animation do
    // nothing without a model, so they are applied here.
    NewObject(ModelKinds::fieldDeco, "+FieldDeco")->onModelLoaded = [self = Ptr(this)] {
        self->UpdateHelperMarks();
        self->Object->PlayProcessAnim(self->IsWorking());
    };
    return Object;
}

ModelRef SpecialtyMakerController::Model() const {
    auto row = Data->SpecialtyMakerRef;
    return {.kind = ModelKinds::fieldDeco,
        .name = row->Exterior,
        .id = row->ID,
        .bundleNumber = row->BundleNumber,
        .asyncLoad = row->AsyncLoad};
}

void SpecialtyMakerController::OnLoad() {
    ThingController::OnLoad();
    ChangeProductState();
}

void SpecialtyMakerController::OnFree() {
    // The marks and the bubble are held by this controller and not by the holder, so they are
    // taken down before the base class does its own cleanup.
    RemoveMark(handerWidget);
    RemoveMark(possibleHand);
    HideCompleteProduct();
    ThingController::OnFree();
}

// ---- picking up
// While the player is holding the specialty maker, its animation doesn't change.

void SpecialtyMakerController::OnSetGridOccupant() {
    ThingController::OnSetGridOccupant();
    if (!Object) return;
    // Unfreezing must come first, because PlayProcessAnim ignores calls while frozen. The next
    // line then catches up with a maker that has finished while it was held.
    Object->SetAnimFrozen(false);
    Object->PlayProcessAnim(IsWorking());
}

void SpecialtyMakerController::OnUnsetGridOccupant() {
    ThingController::OnUnsetGridOccupant();
    if (Object) Object->SetAnimFrozen(true);
}

// ---- helpers

static bool MayHelpHere() {
    return DataManager::Instance().IsInAnotherPlayersTown() &&
           BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Chinese_Help_Specialty);
}

void SpecialtyMakerController::UpdateHelperMarks() {
    // Both marks go first, even without a model. Thus at most one is shown, and the function can
    // be repeated after any change of helper.
    RemoveMark(handerWidget);
    RemoveMark(possibleHand);
    auto socket = Object ? Object->HelperMarkSocket() : nullptr;
    if (!socket) return;
    if (Data->HanderId() != 0)
        SpawnHander(socket);
    else if (MayHelpHere()) // shown even if only friends may help, which the maker's screen explains
        ShowHandPossible(socket);
}

void SpecialtyMakerController::SpawnHander(Ptr<SceneObject> socket) {
    ShowMark(handerWidget, "ICON_3D_Profile");
    // An offer that isn't accepted yet gives isWait = true and isDoing = false. Acceptance swaps
    // the two, so the marks must be updated again then.
    handerWidget->Get<UIPropProfile>()->SetData(
        Data->Hander, socket, /*outdoor=*/true, /*isWait=*/!Data->HanderAccept, /*isDoing=*/Data->HanderAccept);
}

void SpecialtyMakerController::ShowHandPossible(Ptr<SceneObject> socket) {
    ShowMark(possibleHand, "FieldDeco_PA00_SocialClick01");
    possibleHand->Get<SpecialtyHandWidget>()->SetData(socket, /*height=*/0, /*outdoor=*/true, /*width=*/0);
}

// Stricter than the mark in UpdateHelperMarks, because it also tests the player's relation to this
// town. A maker can show the mark and still return false here.
bool SpecialtyMakerController::CheckSpecialtyData() const {
    return MayHelpHere() && Data->HanderId() == 0 && Data->AllowsHelpFrom(DataManager::Instance().Town->AvatarRelation);
}

// ---- the product

bool SpecialtyMakerController::IsWorking() const { return Data->FinishAt > ServerClock->Now(); }

// Starts from scratch: the old bubble and the pending trigger are dropped, then either the bubble
// is shown or a new trigger is set.
void SpecialtyMakerController::ChangeProductState() {
    HideCompleteProduct();
    if (!Object) return;
    Object->PlayProcessAnim(IsWorking());
    auto trigger = Object->object->GetOrAdd<TraitTimeTrigger>();
    // Otherwise the trigger for an earlier FinishAt would still fire.
    trigger->StopAll();
    // The comparison in IsWorking is strict. With FinishAt at 12:00, the bubble is shown at once
    // from 12:00 on, while at 11:59 the trigger is set instead.
    if (!IsWorking()) return ShowCompleteProduct();
    trigger->Run(
        Data->FinishAt, GOAction<>::New(Object->object)->OnLive([self = Ptr(this)] { self->ShowCompleteProduct(); }));
}

// Shows the finished product in a bubble, which only the owner and an accepted helper can see.
void SpecialtyMakerController::ShowCompleteProduct() {
    // Object is used without a test: ChangeProductState has tested it, and the trigger is a
    // component of its scene object. The animation changes before the test of hasShare, so other
    // visitors also see the maker stop.
    Object->PlayProcessAnim(IsWorking());
    auto& data = DataManager::Instance();
    bool hasShare = data.IsInMyTown() || (Data->HanderId() == data.MyAvatarID && Data->HanderAccept);
    // IsWorking alone can't tell a finished maker from one without a finish time. The comparison
    // with DateTime() keeps the latter from showing a product.
    if (hasShare && Data->FinishAt != DateTime() && !IsWorking())
        FactoryCompleteWidget::UpdateBubble(
            GetSceneObject(), {Data->SpecialtyMakerRef->Stuff->ItemRef}, completeWidget);
}

void SpecialtyMakerController::HideCompleteProduct() {
    FactoryCompleteWidget::UpdateBubble(nullptr, {}, completeWidget);
}

void SpecialtyMakerController::ShowCompleteWidget(bool active) {
    if (completeWidget) completeWidget->SetActive(active);
}

void SpecialtyMakerController::UpgradeFx(bool forcePosition) {
    constexpr float HeightOfNewGrade = 5;
    if (!Object || !DataManager::Instance().IsInMyTown()) return;
    UIStateBuildingUpgradeFx::EnterWhenFree(
        GetSceneObject(), forcePosition ? HeightOfNewGrade : 0, /*gradeUp=*/forcePosition, nullptr);
}
