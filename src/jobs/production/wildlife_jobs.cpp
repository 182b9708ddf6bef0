#include "jobs/production/wildlife_jobs.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "world/creatures/animal_manager.h"

namespace Jobs {
void ApplyAnimal() {
    for (auto& [no, animal] : DataManager::Instance().Animals)
        if (!AnimalManager::Instance().Settle(animal)) return;
}
}
