#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// Mannequins in the outfits of a set of clothes, one at a time. They stand on a strip far above the town.
class EquipmentPreviewWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Equipment Preview Widget";
    Ref<Blueprint::ClothCollection> equipmentCategoryRef;

    // While an arrow is held, the strip slides on.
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
    int current = 0;                 // the figure in view, or sliding into it
    int heldStep = 0, slideStep = 0; // of the arrow that is held, and of the latest slide
};

// Turns a figure with the finger that drags over its object.
class EquipmentLookView final : public Component {
public:
    Ptr<SceneObject> target; // none: drags do nothing
    void OnDrag(Vec2 pixels);
};
