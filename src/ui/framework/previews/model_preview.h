#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

class PropDisplay;

// Shows an item as a model that turns slowly, and that the player can also turn. Items other than artifacts,
// specialties and furniture are shown as their icon. Each preview has its own stage far above the town, which is
// deactivated and destroyed together with the preview.
//   preview->Show({TItemType::Artifact, row->ID});
class ModelPreview final : public Component {
public:
    float turnSpeed = 36; // degrees per second

    void Show(TItem item);
    void ShowModel(Ptr<SceneObject> model); // takes ownership of the model
    void Clear();
    Ptr<SceneObject> Stage() const { return stage; } // null while no model is shown

    void OnDrag(Vec2 pixels);
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void OnDestroy() override { Clear(); }

private:
    Ptr<PropDisplay> NewStage();
    void ShowStage();

    Child<TextureView> picture{"Picture"};
    Ptr<SceneObject> stage;
    Ptr<SceneObject> model; // the model to turn; null for a room, which doesn't turn because it has only two walls
};
