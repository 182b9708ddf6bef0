/*
 * Keeps which instance and table row a scene object stands for, either fixed or following a value
 * that changes, and turns them into a name to display.
 */
#include "world/objects/identity.h"
#include "engine/object/component_type.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"

COMPONENT(Identity, Component, (objectTag))

void Identity::Set(InstanceID id, int32_t ref) {
    following.Set(nullptr); // otherwise an ID that was followed before could replace this one
    instanceID = id;
    refID = ref;
}

void Identity::Set(const Value<InstanceID>& id, int32_t ref) {
    // Later changes of the value reach instanceID alone; refID keeps the number given here until
    // the next Set.
    following.Set(id.Subscribe(this, [this](InstanceID now) { instanceID = now; }));
    refID = ref;
}

std::string Identity::GetUIName() const {
    if (instanceID.Type == IdentifierType::Npc && refID != 0) return L10N(Row<Blueprint::Npc>(refID))->ExtName;
    if (instanceID.Type != IdentifierType::Avatar) return "Unnamed";
    auto& avatars = DataManager::Instance().Avatars;
    auto avatar = avatars.find(instanceID.No);
    // An avatar that isn't in the map gets an empty name, not "Unnamed".
    return avatar == avatars.end() ? "" : avatar->second->Nickname.Get();
}
