/*
 * Shows treasure boxes, raises their lids, fades them out and picks a slot for a box. Spawn
 * registers a controller, and the controller's OnLoad builds the box object. OpenBox and
 * OnPickUpTreasure act on that object and do nothing while it isn't loaded. The controller is
 * despawned only when the fade has ended.
 */
#include "world/pickups/treasure_box_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "protocol/farm.h"
#include "protocol/gacha.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/town/field_object_data.h"
#include "state/town/resident_data.h"
#include "world/cached_scene_objects.h"
#include "world/effects/tip_icon_manager.h"
#include "world/objects/go_helper.h"
#include "world/sites/field_slot.h"
#include "world/traits/trait_routine_q.h"

// A treasure box. Its template has a part that fades out, whose name ends with the row's name. "DRT/SKEL" has the clips
// of the lid.
class TreasureBoxObject final : public PickupObject {
public:
    void OpenTreasureBox() {
        // A box without the clip "action01" is left as it is.
        if (auto clips = object->Find("DRT/SKEL")->Get<ClipPlayer>(); clips && clips->State("action01"))
            clips->Play("action01");
    }
    void Disappear(const std::string& resourceName, Action<> whenGone) {
        auto part = GOHelper::FindChildEndsWith(object->Find("DRT"), resourceName);
        GetOrAdd<TraitRoutineQ>()->Enqueue(FadeOut(part, std::move(whenGone))); // waits while the player is indoors
    }
};
COMPONENT(TreasureBoxObject, PickupObject)

TreasureBoxController::TreasureBoxController(Ref<TreasureBoxData> data)
    : WildPickupController(data->InstanceID, data->GridPos), Data(data) {}

TreasureBoxController::~TreasureBoxController() = default;

void TreasureBoxController::OnLoad() {
    auto group = GameManager->Scene->WildGroup;
    auto model = ResourceHelper::CreateTreasureBox(/*refID=*/-1, Data->TreasureBoxRef->Name, group);
    box = model->GetOrAdd<TreasureBoxObject>();
    SetObject(box, Data->TreasureBoxRef->ID);
}

void TreasureBoxController::OnPlace() {
    WildPickupController::OnPlace();
    TipIconManager::Instance().Show(Blueprint::TipIconType::TreasureBox, box->object);
}

void TreasureBoxController::OnFree() {
    WildPickupController::OnFree();
    box = nullptr;
}

void TreasureBoxController::OpenBox() {
    if (box) box->OpenTreasureBox();
}

void TreasureBoxController::OnPickUpTreasure() {
    // The callback captures the ID instead of the controller, so it doesn't depend on the
    // controller still existing when the fade ends.
    if (box) box->Disappear(Data->TreasureBoxRef->Name, [id = ID()] { TreasureBoxManager::Instance().Despawn(id); });
}

int32_t TreasureBoxManager::FindSlot() const {
    auto& data = DataManager::Instance();
    std::vector<int32_t> slots;
    // A marker without a table row is skipped. The level limit is inclusive: a marker with limit
    // 10 is a candidate at level 10, but not at level 9.
    for (auto& [index, marker] : data.FieldSlots)
        if (auto row = Row<Blueprint::FieldSlot>(index);
            row && row->Type == Blueprint::FieldSlotType::TreasureBox && marker->levelLimit <= data.Resident->Level)
            slots.push_back(index);
    // With three candidates the call is Range(0, 3) and the valid indexes are 0 to 2, so this
    // relies on Range leaving out its upper bound.
    return slots.empty() ? NoSlot : slots[size_t(Random::Range(0, int(slots.size())))];
}

void TreasureBoxManager::Spawn(Ref<TreasureBoxData> data) {
    if (Ctrls.GetOrNull(data->InstanceID)) return;
    auto spawn = [&] {
        auto ctrl = New<TreasureBoxController>(data);
        Ctrls.Add(data->InstanceID, ctrl);
        return ctrl;
    };
    // A controller left in Ctrls after a failed attempt would make the check at the top ignore a
    // later Spawn of the same box.
    if (!TryToShow(data->InstanceID, data->GridPos, spawn)) Despawn(data->InstanceID);
}
