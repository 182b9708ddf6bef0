/*
 * Connects the data of a tree with its object in the scene. The first state is handed over
 * directly, while later changes go through the object's queue and so wait for animations that are
 * still playing. The water mark and the helper's portrait are worked out from the data again on
 * loading and after a change of state. Both belong to the loaded tree and are given up in OnFree.
 */
#include "world/production/trees/tree_controller.h"
#include "engine/animation/clip_player.h"
#include "engine/render/particle_system.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "world/objects/thing_marks.h"
#include "world/production/help_cue.h"
#include "world/production/trees/tree_object.h"

InstanceID IdOf(const TreeData& data) { return {IdentifierType::Tree, data.ID}; }

TreeController::TreeController(Ref<TreeData> data) : ProductionController(data, data->TreeRef, GridOccupants::Tree) {}

int32_t TreeController::RefId() const { return Data->TreeRef->ID; }

Ptr<ModelHolder> TreeController::CreateHolder() {
    NewObject(ModelKinds::tree, "+Tree");
    Object->SetFruitInfo(Row<Blueprint::Stuff>(Data->TreeRef->FruitID)->Name);
    // Nothing is on show yet, so the state needn't be queued: the object applies it when its model
    // has loaded.
    Object->SetTreeState(Data->IsWilted(), Data->FruitAt);
    return Object;
}

ModelRef TreeController::Model() const {
    auto& row = *Data->TreeRef;
    return {
        .kind = ModelKinds::tree, .name = row.Name, .id = row.ID, .bundleNumber = row.BundleNumber, .asyncLoad = true};
}

void TreeController::OnLoad() {
    ThingController::OnLoad();
    SetNeedHelp();
    SetHelpedUser();
}

void TreeController::OnFree() {
    helpCue = nullptr; // the cue is destroyed with the holder
    RemoveMark(helperWidget);
    ThingController::OnFree();
}

// ---- state

void TreeController::SpawnSprout() {
    Despawn();
    Spawn();
    auto& row = *Data->TreeRef;
    // The order relies on the model loading asynchronously. OnModelLoaded decides whether to grow
    // the sprout, so the names have to be set after Spawn has made the object but before the model
    // arrives.
    if (Object) Object->SetSproutInfo({row.Sprout1, row.Sprout2, row.Sprout3});
}

void TreeController::ChangeTreeState() {
    if (!Object) return;
    // The object still has its old state here, which is how the change is noticed. The fade has to
    // be queued before the new state and the UpdateView that makes the tree selectable again.
    if (Data->IsWilted() && !Object->IsWilted()) OnWiltTree();
    Object->EnqueueTreeState(Data->IsWilted(), Data->FruitAt);
    Object->EnqueueUpdateView();
    SetNeedHelp();
    SetHelpedUser();
}

void TreeController::OnShakeTree() {
    if (Object) Object->OnShakeTree();
}

void TreeController::OnStrikeTree() {
    if (Object) Object->OnStrikeTree();
}

void TreeController::OnWiltTree() {
    if (Object) Object->OnWiltTree();
}

// ---- a visitor's help

void TreeController::SetHelpVisiable(bool mayHelp) {
    isUseHelp = mayHelp;
    SetNeedHelp();
}

bool TreeController::IsHelpCueVisible() const { return isUseHelp && Data->HelperID() == 0 && !Data->IsWilted(); }

void TreeController::SetNeedHelp() {
    if (!Object) return;
    // The cue is created when it is first needed. After that, SetWanted shows or hides the same
    // one.
    if (!helpCue && IsHelpCueVisible()) helpCue = HelpCue::Create("FX_TreeSapClickA01", Object->object, {});
    if (helpCue) helpCue->SetWanted(IsHelpCueVisible());
}

void TreeController::SetHelpedUser() {
    constexpr float SignHeight = 3;
    if (Data->HelperID() == 0)
        RemoveMark(helperWidget);
    else if (!helperWidget)
        ShowProfileSign(helperWidget, Data->HelperInfo, Object->object, {.height = SignHeight});
}

void TreeController::SetHelpCueFrozen(bool isWaiting) {
    if (helpCue) helpCue->SetFrozen(isWaiting);
}

static Routine WaterWith(Ptr<HelpCue> cue, Action<> onEnd) {
    constexpr float Duration = 4.8f;
    cue->object->Find("DRT/Anim")->Get<ClipPlayer>()->Play("inject01");
    cue->object->GetInChildren<ParticleSystem>()->Play();
    YIELD(WaitForSeconds(Duration));
    cue->Remove();
    onEnd();
}

void TreeController::PlayHelpingFX(Action<> onEnd) {
    // A cue implies an object, because SetNeedHelp creates it on one and OnFree clears it. Using
    // the tree's queue also makes later changes of its look wait until the watering has ended.
    if (helpCue)
        Object->Enqueue(WaterWith(helpCue, std::move(onEnd)));
    else
        onEnd();
}
