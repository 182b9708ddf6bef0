#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"
#include "protocol/names.h"

// The turntable of the stage "PropStore Camera", on which shops show one thing. Each Set... puts the thing there, lights
// it, and gives the size for the stage's camera. It leaves what is there already: DestoryProp clears the stage.
class PropDisplay final : public Component {
public:
    static constexpr char StageTemplate[] = "PropStore Camera";

    float SetPropData(Ref<Blueprint::Artifact> itemData);
    float SetSpecialtyData(Ref<Blueprint::Specialty> itemData);
    float SetFactorySkinData(Ref<Blueprint::FactorySkin> itemData);
    float SetFurnitureData(Ref<Blueprint::Furniture> itemData); // wallpaper and floors in a small room
    float SetModel(Ptr<SceneObject> model, float cells); // any other, which it takes over; cells: of its footprint

    void AutoRotate(bool active);
    void DestoryProp();
    static void PlayPreview(Ptr<SceneObject> prop); // whatever the thing does to show itself off
    Ptr<SceneObject> Shown() const { return propObject ? propObject : interiorObject; }
    bool ShowsRoom() const { return bool(interiorObject); }

private:
    void SetLight(Color color, float intensity);
    float ShowRoom(const Blueprint::Furniture& surface);
    void PutOnStand(float side);

    Ptr<SceneObject> propObject, standObject, interiorObject;
};
