/*
 * Puts one item or model on a private stage, where a camera draws it into a texture for the
 * picture. Show and ShowModel clear the old stage, build a new one through NewStage, fill it with
 * a PropDisplay, and leave framing and activation to ShowStage. Afterwards Update and OnDrag turn
 * the object that ShowStage kept in `model`.
 */
#include "ui/framework/previews/model_preview.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/ui_touches.h"
#include "protocol/artifact.h"
#include "protocol/interior.h"
#include "protocol/specialty.h"
#include "protocol/table.h"
#include "ui/framework/previews/prop_display.h"

COMPONENT(ModelPreview, Component, (turnSpeed), (OnDrag))

namespace {
// Shared by the previews, so that each stage gets its own position. Nothing here empties a slot:
// the search relies on a Ptr comparing equal to null once its stage is destroyed.
struct PreviewStages final : Obj {
    std::vector<Ptr<SceneObject>> places;

    // Returns a position where no camera sees another stage.
    Vec3 Book(Ptr<SceneObject> stage) {
        constexpr float Height = 4000, Apart = 100;
        auto free = std::ranges::find(places, Ptr<SceneObject>());
        if (free == places.end()) free = places.emplace(free);
        *free = stage;
        // The slot index sets x: slot 0 is at 0, slot 2 at 200.
        return {Apart * float(free - places.begin()), Height, 0};
    }
};

PerGame<PreviewStages> previewStages;
}

void ModelPreview::Clear() {
    if (stage) DestroyNow(stage);
    picture->texture = nullptr;
}

Ptr<PropDisplay> ModelPreview::NewStage() {
    stage = Instantiate(LoadTemplate(PropDisplay::StageTemplate));
    stage->position = previewStages->Book(stage);
    return stage->GetInChildren<PropDisplay>();
}

void ModelPreview::Show(TItem item) {
    Clear();
    if (item.type == TItemType::Artifact)
        NewStage()->SetPropData(Row<Blueprint::Artifact>(item.itemRef));
    else if (item.type == TItemType::Specialty)
        NewStage()->SetSpecialtyData(Row<Blueprint::Specialty>(item.itemRef));
    else if (item.type == TItemType::Furniture)
        NewStage()->SetFurnitureData(Row<Blueprint::Furniture>(item.itemRef));
    // Other item types never reach NewStage, so `stage` is still null after Clear.
    if (stage)
        ShowStage();
    else
        picture->texture = item.Icon();
}

void ModelPreview::ShowModel(Ptr<SceneObject> thing) {
    Clear();
    // The returned camera size is ignored, because AimAtModel measures the model itself.
    NewStage()->SetModel(thing, /*cells=*/1);
    ShowStage();
}

// Returns the extent of everything on the stage: x is the distance from the model's vertical axis, y is the height.
// Parts that are flat on the ground, such as a shadow, only count if there is nothing else. Hidden parts, such as
// lights that only shine at night, don't count.
static Bounds ReachOfModel(Ptr<SceneObject> model, Ptr<SceneObject> stage) {
    constexpr float Flat = 0.05f;
    Bounds raised, all;
    for (auto& part : stage->GetAllInChildren<MeshFilter>(/*activeOnly=*/true)) {
        if (auto renderer = part->Get<MeshRenderer>(); renderer && !renderer->Enabled()) continue;
        for (auto& vertex : part->mesh->vertices) {
            Vec3 at = part->object->ToWorld(vertex) - model->WorldPosition();
            // The distance from the axis stays the same at any turn: a vertex at (3, 2, 4) gives x
            // = 5, y = 2.
            Vec3 reach{std::hypot(at.x, at.z), at.y, 0};
            all.Include(reach);
            if (std::abs(at.y) > Flat) raised.Include(reach);
        }
    }
    if (raised.Empty()) return all;
    // Keeps the ground in the frame: a model that floats from 1 to 3 counts as 0 to 3.
    raised.min.y = std::min(raised.min.y, 0.f);
    return raised;
}

// Moves the camera so that the model fills the image, and stays inside it at any rotation.
static void AimAtModel(Camera& camera, Ptr<SceneObject> model) {
    constexpr float Margin = 1.05f, Distance = 15;
    Bounds reach = ReachOfModel(model, camera.object->Parent());
    if (reach.Empty()) return;
    Vec3 up = camera.object->Up();
    float radius = reach.max.x;
    // A tilted camera sees both height and depth. Tilted by 30 degrees, height 4 and radius 2 give
    // 2 * 0.87 + 2 * 0.5 = 2.73.
    float halfHeight = reach.Size().y / 2 * up.y + radius * std::abs(up.z);
    Vec3 middle = model->WorldPosition() + Vec3{0, reach.Center().y, 0};
    camera.object->SetWorldPosition(middle - camera.object->Forward() * Distance);
    camera.orthographicSize = std::max(radius, halfHeight) * Margin;
}

void ModelPreview::ShowStage() {
    constexpr int Pixels = 512;
    auto table = stage->GetInChildren<PropDisplay>();
    if (!table->ShownObject()) return Clear();
    model = table->ShowsRoom() ? nullptr : table->ShownObject();
    auto camera = stage->GetInChildren<Camera>();
    AimAtModel(*camera, table->ShownObject());
    camera->targetTexture = New<RenderTexture>(Pixels, Pixels);
    picture->texture = camera->targetTexture;
    // A preview filled while it is off keeps its stage inactive until OnEnable.
    stage->SetActive(On());
}

void ModelPreview::OnEnable() {
    Component::OnEnable();
    if (stage) stage->SetActive(true);
}

void ModelPreview::OnDisable() {
    Component::OnDisable();
    if (stage) stage->SetActive(false);
}

void ModelPreview::Update() {
    Component::Update();
    // The automatic turn pauses during a touch, so that it doesn't add to the player's drag.
    if (model && !UITouches->FindTouchOn(object)) model->Rotate({0, 1, 0}, turnSpeed * Time::delta);
}

void ModelPreview::OnDrag(Vec2 pixels) {
    constexpr float DegreesPerPixel = 0.6f;
    if (model) model->Rotate({0, 1, 0}, -pixels.x * DegreesPerPixel);
}
