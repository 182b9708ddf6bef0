/*
 * Shows a clothing set on mannequins that a separate camera renders into a texture on the screen.
 * StartPreview spawns the camera with its strip of models and dresses one model for each outfit.
 * OnUpdateState then slides the strip while an arrow is held, and UpdateArrow passes the current
 * figure to EquipmentLookView, which turns it when dragged. StopPreview resets all of this, so a
 * preview can be started again.
 */
#include "features/collections/equipment_preview_widget.h"
#include "characters/base/character_helper.h"
#include "characters/looks/character_outfit.h"
#include "characters/looks/equip_parts.h"
#include "characters/looks/setup_animation.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/tween/tween.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/buttons/t_button_enabler.h"

COMPONENT(EquipmentPreviewWidget, PopupBaseType1, (), (OnPressPrevMannequin, OnPressNextMannequin, OnReleaseArrow))
COMPONENT(EquipmentLookView, Component, (), (OnDrag))

void EquipmentPreviewWidget::OnSetupView() {
    UseBackscreen([self = Ptr(this)] { self->Hide(); });
}

void EquipmentPreviewWidget::OnUpdateView() {
    StartPreview();
    arrowL->SetActive(modelCount > 1);
    arrowR->SetActive(modelCount > 1);
    UpdateArrow();
}

void EquipmentPreviewWidget::StartPreview() {
    constexpr int Pixels = 512;
    // The view can update more than once. Without this, the earlier camera would be left behind
    // and modelCount would go on from its old value.
    StopPreview();
    previewCam = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::UtilityObject, "Equipment Preview Camera", nullptr);
    previewCam->position = {0, 5000, 0};
    auto gender = DataManager::Instance().MyAvatar->Appearence->Gender;
    auto& set = *equipmentCategoryRef;
    for (auto& outfit : {set.PreviewSet1, set.PreviewSet2, set.PreviewSet3, set.PreviewSet4}) {
        if (!outfit) continue;
        // Empty outfits are skipped without leaving a gap: if only PreviewSet1 and PreviewSet3
        // have pieces, they go on models 0 and 1. The template needs at least as many models as
        // there are outfits, or at() throws.
        Ptr<SceneObject> figure = previewCam->Find("Models")->Children().at(size_t(modelCount++));
        std::vector<int32_t> pieces(outfit.begin(), outfit.end());
        CharacterHelper::LoadEquipOnMannequin(figure->Get<EquipParts>(), pieces, /*useGradeFx=*/false);
        CharacterHelper::SetupAnimation(figure->Get<SetupAnimation>(), -1, "AnimSet_human", gender);
    }
    // The camera and the picture share one texture, which is how the figures get onto the screen.
    preview->texture = previewCam->GetInChildren<Camera>()->targetTexture = New<RenderTexture>(Pixels, Pixels);
}

void EquipmentPreviewWidget::StopPreview() {
    Destroy(std::exchange(previewCam, nullptr));
    preview->texture = nullptr;
    modelCount = current = heldStep = 0;
}

void EquipmentPreviewWidget::OnDestroy() {
    PopupBaseType1::OnDestroy();
    Destroy(previewCam);
}

void EquipmentPreviewWidget::UpdateArrow() {
    // With 3 figures, current runs from 0 to 2: the left arrow is disabled at 0 and the right one
    // at 2.
    arrowL->Get<TButtonEnabler>()->enableButton = current > 0;
    arrowR->Get<TButtonEnabler>()->enableButton = current < modelCount - 1;
    preview->Get<EquipmentLookView>()->target = previewCam->Find("Models")->Children().at(size_t(current));
}

void EquipmentPreviewWidget::OnUpdateState() {
    constexpr float SlideSeconds = 0.5f;
    int wanted = current + heldStep;
    // Steps beyond either end are ignored, so current remains a valid index.
    if (heldStep == 0 || wanted < 0 || wanted >= modelCount) return;
    auto strip = previewCam->Find("Models");
    if (Tween::IsTweening(strip) && heldStep == slideStep) return; // only the opposite arrow can interrupt a slide
    Tween::CancelAll(strip);
    slideStep = heldStep;
    current = wanted;
    // Otherwise heldStep would stay set at the end of the strip. For example, with 3 figures,
    // stepping right from 1 reaches 2 and clears it.
    if (current == 0 || current == modelCount - 1) heldStep = 0; // stops at both ends of the strip
    // Moves the strip by the opposite of the figure's own offset: a figure at x = 3 is centred by
    // moving the strip to -3.
    Tween::MoveX(strip, -strip->Children().at(size_t(current))->position.x, SlideSeconds, TweenType::easeInQuad);
    UpdateArrow();
}

void EquipmentLookView::OnDrag(Vec2 pixels) {
    // Only horizontal movement counts, one unit of angle per pixel: dragging 30 pixels to the
    // right turns a figure from 90 to 60. The other two angles are set to 0.
    if (target) target->SetAngles({0, target->Angles().y - pixels.x, 0});
}
