/*
 * Gives a part's object its model, either at once or asynchronously. Load lets ChooseModel settle
 * on an item and a model name, and both ways of loading end in SetupModelObject, which keeps the
 * model and informs the character. OnFreeResource gives the model back under the same name, or
 * cancels a load that is still pending.
 */
#include "characters/looks/character_part_proxy.h"
#include "characters/looks/skeleton.h"
#include "characters/npcs/npc.h"
#include "core/config/game_config.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "world/objects/go_helper.h"

COMPONENT(CharacterPartProxy, Component)

void CharacterPartProxy::Load(Ref<EquipmentItem> item, bool asyncLoad) {
    equipmentItem = item;
    auto character = object->GetInParents<CharacterBase>();
    if (item->Socket == EquipmentSocket::Hair) {
        // The hair's model depends on the character's hat, so without a character nothing is
        // loaded.
        if (!character) return;
        hairType = character->GetLinkedHairType();
    }
    auto shown = ChooseModel(character);
    if (!asyncLoad || !GameConfig::IsSupportedAsyncLoading())
        return SetupModelObject(ResourceHelper::CreateCharacterPart(shown, modelName, object));
    auto onLoaded = GOAction<Ptr<SceneObject>>::New(object)->OnLive([SELF](Ptr<SceneObject> model) {
        // 0 means that no load is pending, so OnFreeResource won't try to cancel one that has
        // finished.
        asyncOpID = 0;
        SetupModelObject(model);
    });
    asyncOpID = ResourceHelper::CreateCharacterPartAsync(shown, modelName, object, onLoaded);
}

Ref<EquipmentItem> CharacterPartProxy::ChooseModel(Ptr<CharacterBase> character) {
    auto choose = [&](Ref<EquipmentItem> item) {
        modelName = ModelNameOf(item, hairType);
        return ResourceHelper::HasCharacterPart(item, modelName);
    };
    if (choose(equipmentItem) || !character) return equipmentItem;
    auto standIn = EquipmentItem::DefaultPart(character->Gender(), equipmentItem->Socket);
    if (!standIn) return equipmentItem;
    DCon::LogWarning("{0} has no model: {1} is shown instead", modelName, standIn->Name);
    auto item = EquipmentItem::New(standIn);
    choose(item);
    return item;
}

void CharacterPartProxy::SetupModelObject(Ptr<SceneObject> model) {
    modelObject = model;
    auto character = object->GetInParents<CharacterBase>();
    if (!model || !character) return;
    GOHelper::SetLayerRecursively(object, LayerDef::character);
    character->OnSetupPartResource(equipmentItem->Socket);
    if (equipmentItem->Socket == EquipmentSocket::Body && !As<NPC>(character))
        character->SetBoostFX(Skeleton::SpawnGradeEffect(equipmentItem->Grade));
}

void CharacterPartProxy::OnFreeResource() {
    // Clearing the pointer keeps a second call from giving the same model back twice.
    if (modelObject) ResourceHelper::DestroyCharacterPart(modelName, std::exchange(modelObject, nullptr));
    if (asyncOpID != 0) ResourceManager::Instance().CancelAsyncOperation(asyncOpID);
}
