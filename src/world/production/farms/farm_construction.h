#pragma once
#include "world/objects/physical_object.h"

// Lets the ground of a new plot come up slowly, on a model with a child DRT, and then shows the plot in its place.
class FarmConstruction final : public FieldObject {
public:
    void SetCtrlInfo(int32_t refId, int64_t farmNo); // the model goes back to the pool under refId
    void StartDirecting();                           // ends at once while its object is off
    void EndDirecting();

private:
    Routine RiseFromUnderground();
    Child<SceneObject> rising{"DRT"};
    int32_t farmRefId = 0;
    int64_t ctrlId = 0;
};
