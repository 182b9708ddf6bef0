#pragma once
#include "engine/object/date_time.h"
#include "engine/render/color.h"
#include "world/objects/physical_object.h"

// On the root of a room.
class InteriorObject final : public FieldObject {
public:
    // A shop asks for its new display at that time, to which its clock counts down. In place of an earlier time.
    void SetShopItemStatus(DateTime expireAt, int32_t buildingNo);
    static void UpdateShopItemStatus(int32_t buildingNo); // asks now; not for number 0
    void ChangeFxChange();                                // shows the room's child "Changedp_Fx" for a second

    // These are for the yard, if the room has a HouseYard.
    void ApplyLuminance(float pointLightValue, float glowValue);
    void ApplyYardDiffuseColor(Color diffuseColor);

    void Awake() override;

private:
    Routine ShowFxChange();
    Child<SceneObject> FxChange{"Changedp_Fx", optional};
};
