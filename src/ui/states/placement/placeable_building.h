#pragma once
#include "ui/states/placement/placeable_kind.h"

class BuildingData;

// A kind whose objects are managed by the BuildingManager.
class PlaceableBuilding : public PlaceableKind {
public:
    using PlaceableKind::PlaceableKind;

    Ref<GridObjectController> SpawnPreview(int32_t refId, GridPos cell) const override;
    void DespawnPreview() const override;
    Ref<OutdoorGridObjectController> Find(int64_t no) const override;

protected:
    // Returns the data of a finished building at that spot, with the number 0.
    virtual Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const = 0;
};
