// How decorations, tiles and name plates are listed, placed, moved and stored. All are rows of the Artifact table.
#include "core/resources/resource_helper.h"
#include "protocol/artifact.h"
#include "protocol/table.h"
#include "requests/town/field_deco_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/decorations/field_deco_manager.h"
#include "world/decorations/floor_tile_manager.h"
#include "world/decorations/name_plate_manager.h"

namespace {
using Blueprint::ArtifactType;

ArtifactType TypeOfArtifact(int32_t refId) { return Row<Blueprint::Artifact>(refId)->Type; }

// These three types are spawned through the FloorTileManager instead of the FieldDecoManager,
// can't be turned and are placed in series.
bool IsTile(int32_t refId) {
    auto type = TypeOfArtifact(refId);
    return type == ArtifactType::FloorTile || type == ArtifactType::Fence || type == ArtifactType::Waterway;
}

// What decorations and name plates have in common: the catalogue card, the stored count, the
// purchase and the model of the preview. The derived classes add the requests, which differ
// between the two.
template<class Manager> class ArtifactPlacing : public PlaceableThing<Manager> {
public:
    using PlaceableThing<Manager>::PlaceableThing;

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Artifact>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetFieldDecoIconTextureById(row->ID);
        card.SetLevelPrice(
            row->LevLimit, {.coin = row->PriceCoin, .crystal = row->PriceCrystal, .heart = row->PriceHeart});
    }
    int32_t StoredCount(int32_t refId) const override {
        return DataManager::Instance().MyAvatar->Artifact->GetCount(refId);
    }
    // The preview outlives the request. ArtifactManager::ShowFromServer later compares it with the
    // server's data by table row and direction.
    bool KeepsPreview() const override { return true; }
    bool CanStore(int64_t) const override { return true; }

    // Sends nothing and returns null while at least one is in storage. A count of 2 gives null,
    // and a count of 0 sends the purchase.
    Ref<NetMessageContext> SendPurchase(int32_t refId) const override {
        return StoredCount(refId) > 0 ? nullptr : NetworkHelper::SendArtifactItemBuy(refId);
    }

protected:
    using Model = typename Manager::Model;

    Ref<Model> NewPreviewModel(int32_t refId, int32_t townRefID) const override {
        auto artifact = New<Model>();
        // A preview has no number of its own yet, so it gets 0. FloorTileController::OnPlace tests
        // for this number.
        artifact->Set(/*artifactID=*/0, refId, townRefID);
        return artifact;
    }
};

// Lists and places decorations and tiles. In the catalogue, it also lists the name plates.
class FieldDecoPlacing final : public ArtifactPlacing<FieldDecoManager> {
public:
    FieldDecoPlacing() : ArtifactPlacing({.type = IdentifierType::FieldDeco, .tab = CatalogueTab::ArtifactShop}) {}

    bool IsListed(int32_t refId) const override { return Row<Blueprint::Artifact>(refId)->Shop; }
    CatalogueCategory Category(int32_t refId) const override {
        // Floors and waterways share a category. A type without a case here falls under All.
        switch (TypeOfArtifact(refId)) {
        case ArtifactType::FloorTile:
        case ArtifactType::Waterway: return CatalogueCategory::Floor;
        case ArtifactType::Prop: return CatalogueCategory::Prop;
        case ArtifactType::Fence: return CatalogueCategory::Fence;
        case ArtifactType::Deco: return CatalogueCategory::Deco;
        case ArtifactType::Plant: return CatalogueCategory::Plant;
        case ArtifactType::Building: return CatalogueCategory::Building;
        case ArtifactType::NamePlate: return CatalogueCategory::NamePlate;
        default: return CatalogueCategory::All;
        }
    }
    // Name plates appear among the decorations in the catalogue, but have their own manager and
    // requests. This hands them over to the kind that NamePlatePlacing handles.
    IdentifierType PlacedAs(int32_t refId) const override {
        return TypeOfArtifact(refId) == ArtifactType::NamePlate ? IdentifierType::NamePlate : traits.type;
    }

    // The base function works with the FieldDecoManager, so the preview of a tile has to be made
    // here. The cell is written to the model first, because the tile is spawned from that model.
    Ref<GridObjectController> SpawnPreview(int32_t refId, GridPos cell) const override {
        if (!IsTile(refId)) return ArtifactPlacing::SpawnPreview(refId, cell);
        auto data = NewPreviewModel(refId, CurrentTownRefID());
        data->GridPos = cell;
        auto tile = FloorTileManager::Instance().Spawn(data);
        tile->Spawn();
        return tile;
    }
    // Both managers are asked, because nothing here tells which of them holds the preview.
    void DespawnPreview() const override {
        ArtifactPlacing::DespawnPreview();
        FloorTileManager::Instance().Despawn(FloorTileManager::Placeholder);
    }
    // Tiles keep facing south. FloorTileController::OnPlace resets their direction, so a turn by
    // the player would be lost.
    bool CanTurn(int32_t refId) const override { return !IsTile(refId); }
    bool ComesInSeries(int32_t refId) const override { return IsTile(refId); }
    bool AllowsAnother(int32_t) const override { return true; }

    // Searches the decorations first and then the tiles. The result is null if neither manager has
    // the number.
    Ref<OutdoorGridObjectController> Find(int64_t no) const override {
        if (auto deco = ArtifactPlacing::Find(no)) return deco;
        return FloorTileManager::Instance().Ctrls.GetOrNull(no);
    }
    void OnPutBack(OutdoorGridObjectController& thing) const override { JoinTilesAround(thing); }
    void OnStoring(OutdoorGridObjectController& thing) const override { JoinTilesAround(thing); }
    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        return NetworkHelper::SendFieldDecoAdd(refId, spot.pos, spot.dir);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendFieldDecoMove(no, spot.pos, spot.dir);
    }
    void SendStore(int64_t no) const override { NetworkHelper::SendFieldDecoRemove(no); }
    bool CanStoreAll() const override { return true; }
    // Names the table row instead of a single number, so one request covers all the pieces of that
    // row.
    void SendStoreAll(int32_t refId) const override { NetworkHelper::SendFieldDecoRemoveByRef(refId); }

private:
    // Does nothing for a decoration, because the cast gives null. For a tile, all tiles of its
    // type choose their shapes again, not just the neighbours: after a change to a fence, the
    // fences are updated, while floors and waterways keep their shapes.
    static void JoinTilesAround(OutdoorGridObjectController& thing) {
        if (auto tile = dynamic_cast<FloorTileController*>(&thing))
            FloorTileManager::Instance().ChangeFloorGrid(tile->Data->ArtifactRef->Type);
    }
};

// Places, moves and stores name plates. It names no catalogue tab, because FieldDecoPlacing lists
// them and passes them on through PlacedAs.
class NamePlatePlacing final : public ArtifactPlacing<NamePlateManager> {
public:
    NamePlatePlacing() : ArtifactPlacing({.type = IdentifierType::NamePlate}) {}

    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        return NetworkHelper::SendNamePlateAdd(refId, spot.pos, spot.dir);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendNamePlateMove(no, spot.pos, spot.dir);
    }
    void SendStore(int64_t no) const override { NetworkHelper::SendNamePlateRemove(int32_t(no)); }
};
}
PLACEABLE_KIND(FieldDecoPlacing)
PLACEABLE_KIND(NamePlatePlacing)
