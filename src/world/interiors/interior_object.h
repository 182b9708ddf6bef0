#pragma once
#include "engine/object/date_time.h"
#include "engine/render/color.h"
#include "world/objects/physical_object.h"

// The component on the root of a room.
class InteriorObject final : public FieldObject {
public:
    // Requests the shop's new goods at `expireAt`. The room's clock counts down to that time. Replaces an earlier time.
    void SetShopItemStatus(DateTime expireAt, int32_t buildingNo);
    static void UpdateShopItemStatus(int32_t buildingNo); // requests new goods now; does nothing for number 0
    void ChangeFxChange();                                // shows the room's child "Changedp_Fx" for a second

    // These functions change the yard, if the room has a HouseYard.
    void ApplyLuminance(float pointLightValue, float glowValue);
    void ApplyYardDiffuseColor(Color diffuseColor);

    void Awake() override;

private:
    Routine PlayChangeEffect();
    Child<SceneObject> FxChange{"Changedp_Fx", optional};
};
