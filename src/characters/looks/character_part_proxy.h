#pragma once
#include "characters/looks/equipment_item.h"
#include "engine/object/component.h"

class CharacterBase;

// On the holder of a part or item: loads the model below it, tells the character, and gives the model back to its pool.
// A hair, face or body that has no model is replaced by the default one, with a warning.
class CharacterPartProxy final : public Component {
public:
    void Load(Ref<EquipmentItem> item, bool asyncLoad); // once
    void OnFreeResource();
    Ptr<SceneObject> GetModelObject() const { return modelObject; } // null until it has arrived
    int GetHairType() const { return hairType; }                    // of the hat for which a hair's model was chosen

private:
    Ref<EquipmentItem> ChooseModel(Ptr<CharacterBase> character); // sets modelName; gives the item that has it
    void SetupModelObject(Ptr<SceneObject> model);

    Ref<EquipmentItem> equipmentItem;
    Ptr<SceneObject> modelObject;
    std::string modelName;
    int64_t asyncOpID = 0;
    int hairType = 0;
};
