#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows mannequins in the outfits of a clothing set, one at a time. They stand on a strip far above the town.
class EquipmentPreviewWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Equipment Preview Widget";
    Ref<Blueprint::ClothCollection> equipmentCategoryRef;

    // While an arrow is held, the strip keeps sliding.
    void OnPressPrevMannequin() { heldStep = -1; }
    void OnPressNextMannequin() { heldStep = 1; }
    void OnReleaseArrow() { heldStep = 0; }
    void OnDestroy() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override { StopPreview(); }

private:
    void StartPreview();
    void StopPreview();
    void UpdateArrow();

    Child<TextureView> preview{"Child/Preview"};
    Child<SceneObject> arrowL{"Child/ArrowL"};
    Child<SceneObject> arrowR{"Child/ArrowR"};
    Ptr<SceneObject> previewCam;
    int modelCount = 0;
    int current = 0;                 // the mannequin that is in view, or sliding into view
    int heldStep = 0, slideStep = 0; // the directions of the held arrow, and of the last slide
};

// Turns a mannequin while a finger drags across this object.
class EquipmentLookView final : public Component {
public:
    Ptr<SceneObject> target; // null: drags do nothing
    void OnDrag(Vec2 pixels);
};
