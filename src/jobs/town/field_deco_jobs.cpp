/*
 * Applies the server's changes to the decorations, floor tiles and name plates of a town in two
 * passes. The first pass brings the records in DataManager up to date, and the second has the
 * scene managers show or despawn objects. The order matters, because the second pass looks numbers
 * up in the data and shows what it finds there. Tiles and other decorations share the map
 * FieldDecos, and IsKindOfTile picks the manager that draws them.
 */
#include "jobs/town/field_deco_jobs.h"
#include "characters/presence/avatar_manager.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "world/decorations/field_deco_manager.h"
#include "world/decorations/floor_tile_manager.h"
#include "world/decorations/name_plate_manager.h"
#include <algorithm>

namespace Jobs {
// ---- decorations and tiles

void ApplyFieldDeco() {
    for (auto& [no, deco] : DataManager::Instance().FieldDecos) {
        if (deco->IsKindOfTile)
            FloorTileManager::Instance().Show(deco);
        else
            FieldDecoManager::Instance().Show(deco);
    }
    // Refreshed once after the loop, when the tiles have been shown, instead of once per tile.
    FloorTileManager::Instance().ChangeAllFloorGrid();
}

// Collects the matching numbers first and erases them afterwards, because erasing an entry while
// the loop stands on it would invalidate the loop's iterator.
static void EraseFieldDecos(Fn<bool(const ArtifactData&)> goes) {
    auto& decos = DataManager::Instance().FieldDecos;
    std::vector<int64_t> numbers;
    for (auto& [no, deco] : decos)
        if (goes(*deco)) numbers.push_back(no);
    for (int64_t no : numbers) decos.erase(no);
}

static void UpdateFieldDecoData(const Orvo::FieldDecoChangeBase& change) {
    auto& decos = DataManager::Instance().FieldDecos;
    // SetFieldDecoData skips a number that is already in the map, so an add that arrives twice
    // leaves the first record as it is.
    if (auto add = change.FieldDecoChangeAdd; add && add->NewFieldDeco)
        SetFieldDecoData({add->NewFieldDeco});
    else if (auto move = change.FieldDecoChangeMove)
        MoveModel(At(decos, move->FieldDecoNo), *move);
    else if (auto remove = change.FieldDecoChangeRemove)
        decos.erase(remove->FieldDecoNo);
    else if (auto row = change.FieldDecoChangeRemoveByRef)
        EraseFieldDecos(
            [=](auto& deco) { return deco.ArtifactRef->ID == row->ArtifactRef && deco.TownRefID == row->TownRef; });
    else if (auto area = change.FieldDecoChangeRemoveAll)
        EraseFieldDecos([=](auto& deco) { return deco.TownRefID == area->TownRef; });
}

// Adds and moves share this path, since both show the record as the data now has it. If one list
// adds number 7 and then removes it, the first pass leaves no record 7, so the add returns early
// here.
static void UpdateFieldDecoModel(int64_t no) {
    auto deco = At(DataManager::Instance().FieldDecos, no);
    if (!deco) return;
    if (deco->IsKindOfTile) {
        FloorTileManager::Instance().ShowFromServer(deco);
        FloorTileManager::Instance().ChangeFloorGrid(deco->ArtifactRef->Type);
    } else
        FieldDecoManager::Instance().ShowFromServer(deco);
}

static void ApplyFieldDeco(const Orvo::FieldDecoChangeBase& change) {
    auto& decos = FieldDecoManager::Instance();
    auto& tiles = FloorTileManager::Instance();
    if (auto add = change.FieldDecoChangeAdd; add && add->NewFieldDeco) {
        UpdateFieldDecoModel(add->NewFieldDeco->FieldDecoNo);
    } else if (auto move = change.FieldDecoChangeMove) {
        UpdateFieldDecoModel(move->FieldDecoNo);
    } else if (auto remove = change.FieldDecoChangeRemove) {
        // The tile has to be fetched before the despawn: the record has already left FieldDecos,
        // and only the controller still knows the type whose grid needs a refresh. The change
        // carries just a number, so both managers are asked to despawn it. Without a tile under
        // that number, no grid is touched.
        auto tile = tiles.Ctrls.GetOrNull(remove->FieldDecoNo);
        decos.Despawn(remove->FieldDecoNo);
        tiles.Despawn(remove->FieldDecoNo);
        if (tile) tiles.ChangeFloorGrid(tile->Data->ArtifactRef->Type);
    } else if (auto row = change.FieldDecoChangeRemoveByRef) {
        decos.ClearAllByRefID(row->ArtifactRef, row->TownRef);
        tiles.ClearAllByRefID(row->ArtifactRef, row->TownRef);
        tiles.ChangeAllFloorGrid();
    } else if (auto area = change.FieldDecoChangeRemoveAll) {
        decos.ClearAllByTownRef(area->TownRef);
        tiles.ClearAllByTownRef(area->TownRef);
    }
}

Routine ApplyFieldDecoChange(List<Ref<Orvo::FieldDecoChangeBase>> changes) {
    for (auto& change : changes) UpdateFieldDecoData(*change);
    // One move or removal in the list is enough to release the props. For an empty list all_of is
    // true, so nothing is released.
    bool onlyAdds = std::ranges::all_of(changes, [](auto& change) { return bool(change->FieldDecoChangeAdd); });
    if (!onlyAdds) AvatarManager::Instance().ReleaseAllProps(InstanceID::InvalidID); // someone's seat may be affected
    for (auto& change : changes) ApplyFieldDeco(*change);
    co_return;
}
CHANGE_JOB(FieldDecoChangeBase, ApplyFieldDecoChange)
TOWN_NOTICE(FieldDecoChangeNoti, FieldDecoChangeList)

// ---- name plates

void ApplyNamePlate() { NamePlateManager::Instance().ShowAll(DataManager::Instance().NamePlates); }

static void UpdateNamePlateData(const Orvo::NamePlateChangeBase& change) {
    auto& plates = DataManager::Instance().NamePlates;
    if (auto add = change.NamePlateChangeAdd; add && add->NewNamePlate)
        SetNamePlateData({add->NewNamePlate});
    else if (auto move = change.NamePlateChangeMove)
        MoveModel(At(plates, move->NamePlateNo), *move);
    else if (auto remove = change.NamePlateChangeRemove)
        plates.erase(remove->NamePlateNo);
    else if (auto text = change.NamePlateChangeText) {
        // A text for an unknown plate is dropped.
        if (auto plate = At(plates, text->NamePlateNo)) plate->SetNamePlateDesc(text->Text);
    }
}

static void UpdateNamePlateModel(int64_t no) {
    if (auto plate = At(DataManager::Instance().NamePlates, no)) NamePlateManager::Instance().ShowFromServer(plate);
}

static void ApplyNamePlate(const Orvo::NamePlateChangeBase& change) {
    auto& plates = NamePlateManager::Instance();
    if (auto add = change.NamePlateChangeAdd; add && add->NewNamePlate)
        UpdateNamePlateModel(add->NewNamePlate->NamePlateNo);
    else if (auto move = change.NamePlateChangeMove)
        UpdateNamePlateModel(move->NamePlateNo);
    else if (auto remove = change.NamePlateChangeRemove)
        plates.Despawn(remove->NamePlateNo);
    else if (auto text = change.NamePlateChangeText) {
        // UpdateDesc gets no text, because the first pass has already stored it in the record. A
        // plate without a controller is left alone, and its new text stays in the data.
        if (auto plate = plates.Ctrls.GetOrNull(text->NamePlateNo)) plate->UpdateDesc();
    }
}

Routine ApplyNamePlateChange(List<Ref<Orvo::NamePlateChangeBase>> changes) {
    // The whole list goes through the data first. If a plate is added and renamed in the same
    // list, the record handed to the manager already carries the final text.
    for (auto& change : changes) UpdateNamePlateData(*change);
    for (auto& change : changes) ApplyNamePlate(*change);
    co_return;
}
CHANGE_JOB(NamePlateChangeBase, ApplyNamePlateChange)
TOWN_NOTICE(NamePlateChangeNoti, NamePlateChangeList)
}
