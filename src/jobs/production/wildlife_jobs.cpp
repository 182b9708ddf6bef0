#include "jobs/production/wildlife_jobs.h"
#include "protocol/farm.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "state/town/town_flower_data.h"
#include "world/creatures/animal_manager.h"
#include "world/pickups/flower_manager.h"

namespace Jobs {
void ApplyAnimal() {
    for (auto& [no, animal] : DataManager::Instance().Animals)
        if (!AnimalManager::Instance().Settle(animal)) return;
}

void ApplyFlower() {
    if (auto garden = DataManager::Instance().TownFlower)
        for (auto& slot : garden->FlowerSlots) FlowerManager::Instance().Plant(slot);
}
}
