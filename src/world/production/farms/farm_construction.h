#pragma once
#include "world/objects/physical_object.h"

// Slowly raises the ground of a new plot, which is its model's child "DRT", and then replaces it with the plot.
class FarmConstruction final : public FieldObject {
public:
    void SetCtrlInfo(int32_t refId, int64_t farmNo); // refId identifies the pool that the model returns to
    void StartDirecting();                           // ends immediately if the object is inactive
    void EndDirecting();

private:
    Routine RiseFromUnderground();
    Child<SceneObject> rising{"DRT"};
    int32_t farmRefId = 0;
    int64_t ctrlId = 0;
};
