#pragma once
#include "world/objects/physical_object.h"

class ConstructionController;

// The scaffold of a thing that has just been placed. Its child DRT rises out of the ground while the workers arrive.
// Then the controller loads the thing again, which destroys this object. If the object is disabled while it is rising,
// the rise ends as soon as the object is enabled again.
class ConstructionScaffold final : public FieldObject {
public:
    void SetCtrlInfo(Ptr<ConstructionController> owner) { controller = owner; }
    // Makes the scaffold rise. The rise ends immediately if this object is inactive, or if the style's riseDepth is 0.
    void StartDirecting();
    void EndDirecting();
    void Free();

    void OnEnable() override;

private:
    Routine RiseFromUnderground();
    void SetCellsTaken(bool taken);

    Child<SceneObject> rising{"DRT"};
    Ptr<ConstructionController> controller;
    bool isAnimating = false; // true while the scaffold is rising; stays true if the rise is interrupted
};
