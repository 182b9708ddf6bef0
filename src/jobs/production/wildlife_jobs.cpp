/*
 * Keeps the wild animals' data and their scene objects in step, with the free slots deciding how
 * many are shown. Adding stores the data before asking for a slot, and removing erases the data
 * before dealing with the object.
 */
#include "jobs/production/wildlife_jobs.h"
#include "core/jobs/change_job.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "world/creatures/animal_controller.h"
#include "world/creatures/animal_manager.h"

namespace Jobs {
void ApplyAnimal() {
    // Ends at the first animal that is refused a slot, so the animals after it aren't tried.
    for (auto& [no, animal] : DataManager::Instance().Animals)
        if (!AnimalManager::Instance().AddToFreeSlot(animal)) return;
}

// A shown animal leaves through its controller, and one without a controller is handed to Despawn.
// The Ref is passed by value, so the animal's ID can still be read after the erase.
static void RemoveWildAnimal(Ref<AnimalData> animal) {
    DataManager::Instance().Animals.erase(animal->InstanceID.No);
    if (auto ctrl = At(AnimalManager::Instance().Ctrls, animal->InstanceID))
        ctrl->Disappear();
    else
        AnimalManager::Instance().Despawn(animal->InstanceID); // the animal isn't shown at the moment
}

Routine ApplyAnimalChange(List<Ref<Orvo::AnimalChangeBase>> changes) {
    auto& animals = DataManager::Instance().Animals;
    for (auto& change : changes) {
        if (auto remove = change->AnimalChangeRemove) {
            if (auto animal = At(animals, remove->AnimalNo)) RemoveWildAnimal(animal);
        } else if (auto add = change->AnimalChangeAdd) {
            SetAnimalData({add->NewAnimal});
            if (auto animal = At(animals, add->NewAnimal->AnimalNo)) AnimalManager::Instance().AddToFreeSlot(animal);
        }
    }
    co_return;
}
CHANGE_JOB(AnimalChangeBase, ApplyAnimalChange)
}
