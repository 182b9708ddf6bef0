#pragma once
#include "world/objects/physical_object.h"

class ConstructionController;

// The scaffold of a thing that has just been placed: its child DRT comes out of the ground while the workers run up.
// Then the controller loads the thing anew, which destroys this. A rise that was hidden half way ends when it is seen again.
class ConstructionScaffold final : public FieldObject {
public:
    void SetCtrlInfo(Ptr<ConstructionController> owner) { controller = owner; }
    void StartDirecting(); // ends at once while its object is off
    void EndDirecting();
    void Free();

    void OnEnable() override;

private:
    Routine RiseFromUnderground();
    void MarkCells(bool taken);

    Child<SceneObject> rising{"DRT"};
    Ptr<ConstructionController> controller;
    bool isAnimating = false; // stays set when the rise is cut off
};
