/*
 * Brings the loaded room of a house into line with its data, and passes single changes on to the
 * room's HouseInterior. ApplyRoomDeco does the full match: coverings and partitions are set anew
 * from the lists in lData, while furniture is compared piece by piece, so that what hasn't changed
 * stays. The methods for a single slot change only what is shown and don't write to lData, so the
 * next full match replaces their result.
 */
#include "world/interiors/house_interior_controller.h"
#include "core/resources/resource_helper.h"
#include "engine/render/material.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/town.h"
#include "state/tables/expected_row.h"
#include "state/town/house_data.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/house_interior.h"

HouseInteriorController::HouseInteriorController(Ref<HouseInteriorData> data)
    : InteriorController(
          data->InteriorId, {data->HouseRef->ID, data->HouseRef->InteriorName, data->HouseRef->BundleNumberInterior}),
      lData(data) {}

Ptr<HouseInterior> HouseInteriorController::House() const {
    // Null until the room has loaded, and the methods below then do nothing. A change made too
    // early isn't kept for later.
    return Loaded ? GetSceneObject()->Get<HouseInterior>() : nullptr;
}

void HouseInteriorController::ApplyRoomDeco() {
    // Runs first, so that the wall pieces have the wall's fading offset before the wallpaper
    // change releases the walls and restores the pieces.
    InitializeWall();
    MatchCoveringsToData();
    MatchFurnitureToData();
}

// ---- furniture

void HouseInteriorController::ShowDecoItem(const Orvo::DecoItem& item) {
    // An item whose furniture isn't in the table is left out.
    if (!ExpectedRow<Blueprint::Furniture>(item.ItemRef, "FurnitureRef is null: ")) return;
    auto data = New<FurnitureData>();
    data->Set({IdentifierType::Furniture, item.ItemNo}, item.ItemRef);
    data->SetPos(item.Pos, item.Direction);
    FurnitureManager::Instance().Spawn(data);
}

bool HouseInteriorController::IsInPlace(const Orvo::DecoItem& item) const {
    auto piece = At(FurnitureManager::Instance().Ctrls, InstanceID{IdentifierType::Furniture, item.ItemNo});
    // The data's position is converted in the same way as for display, to a cell and a height, so
    // that the comparison is between like values.
    return piece && piece->Data->GridPos == ToGridPos(item.Pos) && piece->Data->Direction == item.Direction &&
           piece->Data->PlaceHeight == ToHeightFloat(item.Pos->Z);
}

void HouseInteriorController::MatchFurnitureToData() {
    auto& furniture = FurnitureManager::Instance();
    // Loops over a copy, because Despawn erases entries from the real map.
    for (auto& [id, ctrl] : OrderedMap(furniture.Ctrls)) {
        auto kept = FindBy(lData->DecoList, &Orvo::DecoItem::ItemNo, int32_t(id.No));
        // A piece that has moved in the data is removed here and shown again by the second loop.
        // Doing all removals first frees the old cells before any new ones are marked, for
        // instance when two pieces have swapped places. The number 0 belongs to a piece still
        // being placed, which the data can't know yet.
        if (id.No != 0 && !(kept && IsInPlace(*kept))) furniture.Despawn(id);
    }
    for (auto& item : lData->DecoList)
        if (!furniture.Ctrls.contains({IdentifierType::Furniture, item->ItemNo}))
            Guard("a piece of furniture", [&] { ShowDecoItem(*item); });
}

// ---- coverings

void HouseInteriorController::MatchCoveringsToData() {
    SetWallpaper(nullptr); // resets all slots, because the lists contain only those that the player has covered
    SetLinoleum(nullptr);
    // An empty list would only apply the defaults a second time.
    if (!lData->WallpaperList.empty()) SetWallpaper(lData->WallpaperList);
    if (!lData->LinoleumList.empty()) SetLinoleum(lData->LinoleumList);
    // Needs no reset, because SetPartition empties all slots itself.
    SetPartition(lData->PartitionList);
}

void HouseInteriorController::InitializeWall() {
    if (auto house = House()) house->InitializeWall();
}

void HouseInteriorController::SetWallpaper(List<Ref<Orvo::WallPaper>> wallpapers) {
    if (auto house = House()) house->SetWallpaper(wallpapers);
}

void HouseInteriorController::SetLinoleum(List<Ref<Orvo::Linoleum>> linoleums) {
    if (auto house = House()) house->SetLinoleum(linoleums);
}

void HouseInteriorController::SetWallpaperAll(int32_t furnitureRef) {
    auto row = Row<Blueprint::Furniture>(furnitureRef);
    // An unknown furniture changes nothing here, whereas the methods for a single slot fall back
    // to the house's standard covering.
    if (row && House()) House()->SetWallpaperAll(row->BundleNumber, row->Name, row->ID);
}

void HouseInteriorController::SetLinoleumAll(int32_t furnitureRef) {
    auto row = Row<Blueprint::Furniture>(furnitureRef);
    if (row && House()) House()->SetLinoleumAll(row->BundleNumber, row->Name, row->ID);
}

static Ref<Blueprint::Furniture> CoveringOrStandard(int32_t furnitureRef, int32_t standardRef) {
    auto row = Row<Blueprint::Furniture>(furnitureRef);
    return row ? row : Row<Blueprint::Furniture>(standardRef);
}

void HouseInteriorController::SetWallpaperBySlot(int slotNo, int32_t furnitureRef) {
    // Goes directly to the slot, without releasing or combining the walls, so it is meant for the
    // time between ReleaseLinoleumWallpaper and CombineLinoleumWallpaper. Slot 3 becomes index 2.
    if (auto row = House() ? CoveringOrStandard(furnitureRef, HouseInterior::GetHouseRef()->WallPaperID) : nullptr)
        House()->SetWallpaperSlot(
            slotNo - 1, HouseInterior::NewCoveringMaterial(row->BundleNumber, row->Name), row->ID);
}

void HouseInteriorController::SetLinoleumBySlot(int slotNo, int32_t furnitureRef) {
    if (auto row = House() ? CoveringOrStandard(furnitureRef, HouseInterior::GetHouseRef()->LinoleumID) : nullptr)
        House()->SetLinoleumSlot(slotNo - 1, HouseInterior::NewCoveringMaterial(row->BundleNumber, row->Name), row->ID);
}

// Pair this with CombineLinoleumWallpaper, or the room stays split into single pieces.
void HouseInteriorController::ReleaseLinoleumWallpaper() {
    if (!House()) return;
    House()->ReleaseWalls();
    House()->ReleaseFloors();
}

void HouseInteriorController::CombineLinoleumWallpaper() {
    if (!House()) return;
    House()->CombineWalls();
    House()->CombineFloors();
}

// ---- partitions and the door

void HouseInteriorController::SetPartition(List<Ref<Orvo::Partition>> partitions) {
    if (auto house = House()) house->SetPartition(partitions);
}

Ptr<SceneObject> HouseInteriorController::FindPartitionBySlot(int slotNo) const {
    return House() ? House()->FindPartitionBySlot(slotNo) : nullptr;
}

void HouseInteriorController::RemovePartitionBySlot(int slotNo) {
    if (auto house = House()) house->RemovePartitionBySlot(slotNo);
}

void HouseInteriorController::SetPartitionBySlot(int slotNo, int32_t furnitureRef) {
    // Done before the lookup, so that an unknown furniture leaves the slot empty and not with its
    // old partition.
    RemovePartitionBySlot(slotNo);
    if (auto row = House() ? Row<Blueprint::Furniture>(furnitureRef) : nullptr)
        House()->SetPartitionSlot(
            slotNo - 1, ResourceHelper::CreateFurniture(row->BundleNumber, row->ID, row->Name, nullptr), row->ID);
}

void HouseInteriorController::EnableWarp() {
    if (auto house = House()) house->EnableWarp();
}

void HouseInteriorController::DisableWarp() {
    if (auto house = House()) house->DisableWarp();
}
