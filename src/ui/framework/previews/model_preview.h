#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

class PropDisplay;

// Shows a thing as a model that turns slowly, and with the finger, as in the piece Preview. What has no model shows its
// icon. Each has a stage of its own far above the town, which rests while the preview is off and goes with it.
//   preview->Show({TItemType::Artifact, row->ID});
class ModelPreview final : public Component {
public:
    float turnSpeed = 36; // degrees a second

    void Show(TItem item);
    void ShowModel(Ptr<SceneObject> model); // takes the model over, and destroys it in the end
    void Clear();
    Ptr<SceneObject> Stage() const { return stage; } // none while it shows no model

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
    Ptr<SceneObject> model; // that turns; a room does not, for it has only two walls
};
