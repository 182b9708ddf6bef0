/*
 * Creates the models of shellfish and wild animals from server records and tells whether they have
 * appeared yet. State is worked out on each call from the server clock, so nothing has to be
 * updated when CreatedAt passes.
 */
#include "state/production/wildlife_data.h"
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "world/sites/field_slot.h"

ShellfishData::ShellfishData(Ref<Orvo::Shellfish> shellfish)
    : InstanceID(IdentifierType::Shellfish, shellfish->ShellfishNo),
      ShellfishRef(Row<Blueprint::Shellfish>(GameConfig::Contents::ShellfishRefID)), CreatedAt(shellfish->CreatedAt) {}

ShellfishData::ShellfishState ShellfishData::State() const {
    return CreatedAt > ServerClock->Now() ? ShellfishState::NotYet : ShellfishState::Normal;
}

void ShellfishData::SetSlot(int32_t slotID) {
    SlotID = slotID;
    // If the slot isn't found, SlotID is still stored but GridPos keeps its former value.
    if (auto slot = At(DataManager::Instance().FieldSlots, slotID)) GridPos = slot->GetGridPos();
}

AnimalData::AnimalData(Ref<Orvo::Animal> animal)
    : InstanceID(IdentifierType::Animal, animal->AnimalNo), AnimalRef(Row<Blueprint::Animal>(animal->AnimalRef)),
      CreatedAt(animal->CreatedAt) {}

AnimalData::AnimalState AnimalData::State() const {
    // The level is read anew each time, so an animal whose time has come can appear when the
    // resident's level reaches LevLimit.
    bool hasCome = CreatedAt <= ServerClock->Now() && DataManager::Instance().Resident->Level >= AnimalRef->LevLimit;
    return hasCome ? AnimalState::Normal : AnimalState::NotYet;
}
