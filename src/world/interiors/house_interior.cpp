/*
 * Dresses a house's room by finding numbered child objects and changing their materials or
 * contents. Coverings go from a list or a single choice through SetWallpaperSlot or
 * SetLinoleumSlot to ApplyCovering, which also writes the slot and furniture into the piece's
 * Identity. Since the walls and floors are normally drawn as combined meshes, changes to whole
 * lists run inside ChangeWalls or ChangeFloors, which release the pieces and combine them again.
 * Partitions don't take part in combining, but each one also marks a cell of the grid as taken.
 */
#include "world/interiors/house_interior.h"
#include "core/game/world_scene_data.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/math/math_functions.h"
#include "foundation/text/format.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/vfx_transparent.h"
#include "world/grid/grid_system.h"
#include "world/objects/identity.h"
#include "world/scene/mesh_combiner.h"
#include "world/scene/warp.h"

COMPONENT(HouseInterior, Component, (walls, floors, partitions))

static Ptr<SceneObject> NumberedChild(Ptr<SceneObject> parent, int number) {
    // The number is padded to three digits, so 7 finds the child "007".
    return parent ? parent->Find(Format("{0:000}", number)) : nullptr;
}

// Counts all children, so anything else put under a wall would shift the slot numbers of the walls
// after it.
static int PieceCount(Ptr<MeshCombiner> combiner) { return int(combiner->object->Children().size()); }

Ref<Blueprint::House> HouseInterior::GetHouseRef() {
    auto& data = DataManager::Instance();
    auto row = Row<Blueprint::House>(data.GetWorldScene()->InteriorRefID);
    return row ? row : data.GetHouse()->HouseRef;
}

void HouseInterior::SetWarpVisible(bool shown) {
    auto warp = object->GetInChildren<Warp>();
    if (!warp) return;
    warp->SetActive(shown);
    if (shown) warp->OpenAtOnce();
}

// ---- combining

template<class F> static void ForEachFadingPiece(Ptr<MeshCombiner> wall, F visit) {
    // A wall without this component doesn't fade, so its pieces aren't given one either.
    auto ofWall = wall->Get<VFXTransparentWall>();
    if (!ofWall) return;
    for (auto& piece : wall->object->Children()) visit(*piece->GetOrAdd<VFXTransparentWall>(), ofWall);
}

void HouseInterior::InitializeWall() {
    for (auto& wall : walls)
        ForEachFadingPiece(wall, [](VFXTransparentWall& ofPiece, Ptr<VFXTransparentWall> ofWall) {
            ofPiece.forwardEulerOffset = ofWall->forwardEulerOffset;
            ofPiece.Hide();
        });
}

void HouseInterior::CombineWalls() {
    for (auto& wall : walls) wall->Combine();
}

void HouseInterior::CombineFloors() {
    for (auto& floor : floors) floor->Combine();
}

void HouseInterior::ReleaseWalls() {
    for (auto& wall : walls) {
        // The wall is released before its pieces take over the fading state from it.
        wall->Release();
        ForEachFadingPiece(
            wall, [](VFXTransparentWall& ofPiece, Ptr<VFXTransparentWall> ofWall) { ofPiece.Restore(ofWall); });
    }
}

void HouseInterior::ReleaseFloors() {
    for (auto& floor : floors) floor->Release();
}

static bool IsPlayerChoosingCoverings() {
    auto state = UIManager::Instance().GetUIStateBase();
    return state && state->IsChoosingCoverings();
}

void HouseInterior::ChangeWalls(const Action<>& change) {
    // In this state the pieces are already separate and have to stay so, so the change is applied
    // directly.
    if (IsPlayerChoosingCoverings()) return change();
    // The change affects single pieces, which a finished combined mesh wouldn't pick up. That is
    // why the walls are taken apart first and combined anew afterwards.
    ReleaseWalls();
    change();
    CombineWalls();
}

void HouseInterior::ChangeFloors(const Action<>& change) {
    if (IsPlayerChoosingCoverings()) return change();
    ReleaseFloors();
    change();
    CombineFloors();
}

// ---- coverings

Ref<Material> HouseInterior::NewCoveringMaterial(int bundleNumber, const std::string& name) {
    auto material = ResourceHelper::Load<Material>(E_BUNDLE_TYPE::Furniture, bundleNumber, name);
    // SetOcclusionTexture writes to the material, so a copy keeps the loaded one unchanged. If
    // loading fails, a blank material takes its place, and callers can dereference the result.
    return material ? New<Material>(*material) : New<Material>();
}

static void ApplyCovering(Ptr<SceneObject> piece, InstanceID id, Ref<Material> covering, int32_t refID) {
    if (!piece) return;
    // The identity is set even if the piece has no renderer, so it still tells which covering the
    // slot has.
    piece->GetOrAdd<Identity>()->Set(id, refID);
    auto renderer = piece->Get<MeshRenderer>();
    if (!renderer) return;
    renderer->materials = {covering};
    if (auto fader = piece->Get<VFXTransparentWall>()) fader->SetDirty();
}

static void SetOcclusionTexture(Material& covering, const std::string& textureName) {
    // The texture depends on the room and on whether it is for walls or floors, not on the slot.
    // So one material can be shared by several slots, although each of them sets the texture
    // again.
    int bundleNumber = HouseInterior::GetHouseRef()->BundleNumberInterior;
    covering.SetTexture(
        "_OcclusionTex", ResourceHelper::Load<gfx::Image>(E_BUNDLE_TYPE::Interior, bundleNumber, "AO/" + textureName));
}

void HouseInterior::SetWallpaperSlot(int index, Ref<Material> newMat, int32_t refID) {
    SetOcclusionTexture(*newMat, object->name + "_Wall_AO");
    int number = index + 1;
    for (auto& wall : walls) {
        // With walls of 4 and 3 pieces, index 5 is slot 6. The first wall takes off 4, which
        // leaves piece "002" of the second wall. The identity still gets the number 6, not 2.
        if (number <= PieceCount(wall))
            return ApplyCovering(
                NumberedChild(wall->object, number), {IdentifierType::WallPaper, index + 1}, newMat, refID);
        number -= PieceCount(wall);
    }
}

void HouseInterior::SetLinoleumSlot(int index, Ref<Material> newMat, int32_t refID) {
    SetOcclusionTexture(*newMat, object->name + "_linoleum_AO");
    // There is no early return as for walls, because the same number can occur in several floors.
    for (auto& floor : floors)
        ApplyCovering(NumberedChild(floor->object, index + 1), {IdentifierType::Linoleum, index + 1}, newMat, refID);
}

void HouseInterior::SetWallpaperAll(int bundleNumber, const std::string& name, int32_t refID) {
    auto covering = NewCoveringMaterial(bundleNumber, name);
    int slots = 0;
    // Wall slots are numbered on from wall to wall, so the counts are added up.
    for (auto& wall : walls) slots += PieceCount(wall);
    // The whole loop is one change, so the walls are combined once and not once per slot.
    ChangeWalls([&] {
        for (int index = 0; index < slots; ++index) SetWallpaperSlot(index, covering, refID);
    });
}

void HouseInterior::SetLinoleumAll(int bundleNumber, const std::string& name, int32_t refID) {
    auto covering = NewCoveringMaterial(bundleNumber, name);
    int slots = 0;
    // Floors share their slot numbers, so the largest one decides: floors of 4 and 6 pieces have 6
    // slots, not 10. Indices 4 and 5 then find a piece only in the larger floor.
    for (auto& floor : floors) slots = std::max(slots, PieceCount(floor));
    ChangeFloors([&] {
        for (int index = 0; index < slots; ++index) SetLinoleumSlot(index, covering, refID);
    });
}

// Calls dress with the arguments of the slot setters: index, material and furniture ID. An entry
// with an unknown furniture gets the standard row, and is skipped if that is missing too.
template<class Records, class F>
static void ForEachCovering(Records records, Ref<Blueprint::Furniture> standard, F dress) {
    for (auto& record : records) {
        auto row = Row<Blueprint::Furniture>(record->FurnitureRef);
        if (!row) row = standard;
        if (row) dress(record->SlotNo - 1, HouseInterior::NewCoveringMaterial(row->BundleNumber, row->Name), row->ID);
    }
}

void HouseInterior::SetWallpaper(List<Ref<Orvo::WallPaper>> wallpapers) {
    auto standard = Row<Blueprint::Furniture>(GetHouseRef()->WallPaperID);
    // A null list counts as empty here.
    if (OrEmpty(wallpapers).empty()) return SetWallpaperAll(standard->BundleNumber, standard->Name, standard->ID);
    // Slots that the list doesn't mention keep their present covering, so a caller who wants the
    // default there has to reset them first.
    ChangeWalls([&] { ForEachCovering(wallpapers, standard, [&](auto... slot) { SetWallpaperSlot(slot...); }); });
}

void HouseInterior::SetLinoleum(List<Ref<Orvo::Linoleum>> linoleums) {
    auto standard = Row<Blueprint::Furniture>(GetHouseRef()->LinoleumID);
    if (OrEmpty(linoleums).empty()) return SetLinoleumAll(standard->BundleNumber, standard->Name, standard->ID);
    ChangeFloors([&] { ForEachCovering(linoleums, standard, [&](auto... slot) { SetLinoleumSlot(slot...); }); });
}

// ---- partitions

static void SetPartitionCellTaken(const SceneObject& slot, bool taken) {
    using enum Blueprint::Direction;
    auto direction = MathFunctions::GetDirectionFromAngle(slot.Angles().y);
    bool alongX = direction == South || direction == North;
    // For any direction but these four, no cell is changed.
    if (!alongX && direction != East && direction != West) return;
    // A slot at x 2.5 and z 3.5 belongs to cell (3, 3) if it faces south or north, and to cell (3,
    // 4) if it faces east or west.
    int y = int(alongX ? std::floor(slot.position.z) : std::ceil(slot.position.z));
    auto* cell = GridSystem::Instance().GetPlaceGridByGridPos(int(std::ceil(slot.position.x)), y);
    // The two orientations are separate occupants, so removing a partition of one kind doesn't
    // clear the mark of the other kind in the same cell.
    auto occupant = alongX ? GridOccupants::PartitionR : GridOccupants::PartitionV;
    if (cell && taken) cell->SetOccupant(occupant);
    if (cell && !taken) cell->UnsetOccupant(occupant);
}

// The loop relies on DestroyNow taking the child out of the list at once. With a delayed removal
// it would never end.
static void EmptyPartitionSlot(SceneObject& slot) {
    while (!slot.Children().empty()) DestroyNow(Ptr<SceneObject>(slot.Children().back()));
    SetPartitionCellTaken(slot, /*taken=*/false);
}

void HouseInterior::SetPartition(List<Ref<Orvo::Partition>> partitionList) {
    if (!partitions) return;
    // All slots are emptied first, so those without an entry, or with an unknown furniture, end up
    // empty and their cells free.
    for (auto& slot : partitions->Children()) EmptyPartitionSlot(*slot);
    for (auto& record : OrEmpty(partitionList))
        if (auto row = Row<Blueprint::Furniture>(record->FurnitureRef))
            SetPartitionSlot(record->SlotNo - 1,
                ResourceHelper::CreateFurniture(row->BundleNumber, row->ID, row->Name, nullptr), row->ID);
}

void HouseInterior::SetPartitionSlot(int index, Ptr<SceneObject> resource, int32_t refID) {
    auto slot = NumberedChild(partitions, index + 1);
    if (!slot) return Destroy(resource); // otherwise it would stand in the middle of the room
    // This is needed although SetPartition has emptied the slots: the function is also called for
    // a single slot, and a list may name a slot twice, in which case the later entry wins. It also
    // frees the cell, so the mark is set afterwards.
    EmptyPartitionSlot(*slot);
    SetPartitionCellTaken(*slot, /*taken=*/true);
    resource->GetOrAdd<Identity>()->Set(InstanceID{IdentifierType::Partition, index + 1}, refID);
    resource->SetParent(slot);
    // Position and rotation are cleared after SetParent, so that the partition stands exactly as
    // its slot does.
    resource->position = {};
    resource->rotation = {};
}

Ptr<SceneObject> HouseInterior::FindPartitionBySlot(int slotNo) const {
    auto slot = NumberedChild(partitions, slotNo);
    // A slot holds at most one partition, because SetPartitionSlot empties it first, so the first
    // child is the one.
    return slot && !slot->Children().empty() ? Ptr<SceneObject>(slot->Children().front()) : nullptr;
}

void HouseInterior::RemovePartitionBySlot(int slotNo) {
    if (auto slot = NumberedChild(partitions, slotNo)) EmptyPartitionSlot(*slot);
}
