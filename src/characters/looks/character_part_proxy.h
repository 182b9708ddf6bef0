#pragma once
#include "characters/looks/equipment_item.h"
#include "engine/object/component.h"

class CharacterBase;

// Loads the model of a part or item as a child of its own object, and notifies the character. OnFreeResource returns
// the model to its pool. If a hair, face or body has no model, loads the default one and logs a warning.
class CharacterPartProxy final : public Component {
public:
    void Load(Ref<EquipmentItem> item, bool asyncLoad); // call this only once
    void OnFreeResource();
    Ptr<SceneObject> GetModelObject() const { return modelObject; } // null until it has been loaded
    int GetHairType() const { return hairType; } // the type of hat that the hair's model was chosen for

private:
    Ref<EquipmentItem> ChooseModel(Ptr<CharacterBase> character); // sets modelName and returns the model's item
    void SetupModelObject(Ptr<SceneObject> model);

    Ref<EquipmentItem> equipmentItem;
    Ptr<SceneObject> modelObject;
    std::string modelName;
    int64_t asyncOpID = 0;
    int hairType = 0;
};
