#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"
#include "protocol/names.h"

// The turntable on the stage "PropStore Camera", where shops show one item. Each Set... puts the item there, sets the
// light, and returns the size for the stage's camera. Call DestoryProp before the next item, otherwise both stay there.
class PropDisplay final : public Component {
public:
    static constexpr char StageTemplate[] = "PropStore Camera";

    float SetPropData(Ref<Blueprint::Artifact> itemData);
    float SetSpecialtyData(Ref<Blueprint::Specialty> itemData);
    float SetFactorySkinData(Ref<Blueprint::FactorySkin> itemData);
    float SetFurnitureData(Ref<Blueprint::Furniture> itemData); // shows wallpaper and floors in a small room
    float SetModel(Ptr<SceneObject> model, float cells);        // takes ownership; cells: the area of its footprint

    void AutoRotate(bool active);
    void DestoryProp();
    static void PlayPreview(Ptr<SceneObject> prop); // plays the item's own effect or animation
    Ptr<SceneObject> ShownObject() const { return propObject ? propObject : interiorObject; }
    bool ShowsRoom() const { return bool(interiorObject); }

private:
    void SetLight(Color color, float intensity);
    float ShowRoom(const Blueprint::Furniture& surface);
    void AddStand(float side);

    Ptr<SceneObject> propObject, standObject, interiorObject;
};
