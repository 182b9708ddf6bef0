// Chasing away wild animals. Each leaves something behind, and another of its kind comes after a while.
#include "protocol/goal_event.h"
#include "protocol/ranch.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
constexpr int AnimalNoStep = 100; // the next animal's number is higher by this, so RowForAnimal returns the next row

// Returns the row for this animal. The rows of each kind of animal take turns.
template<class R> static Ref<R> RowForAnimal(const Animal& animal) {
    std::vector<Ref<R>> rows;
    for (auto [id, row] : Table<R>())
        if (row->AnimalId == animal.AnimalRef) rows.push_back(row);
    return rows.at(size_t(animal.AnimalNo / AnimalNoStep) % rows.size());
}

RULE(AnimalCollect) {
    auto animals = MyTown().AnimalList;
    auto animal = Need(Find(animals, &Animal::AnimalNo, req.AnimalNo), AnimalResult::BadAnimalNo);
    Need(animal->CreatedAt <= Now(), AnimalResult::NotReadyToCollect);
    NeedLevel(Row<Blueprint::Animal>(animal->AnimalRef)->LevLimit);

    auto reward = RowForAnimal<Blueprint::AnimalRewardSeq>(*animal);
    Gain(reward->NormalReward, 1);
    if (reward->SpecialReward) Gain(reward->SpecialReward, 1);

    DateTime returnsAt = Now() + Minutes(RowForAnimal<Blueprint::AnimalSeq>(*animal)->CoolTimeMinute);
    Remove(animals, animal);
    auto next = Add(animals, Make<Animal>(animal->AnimalNo + AnimalNoStep, animal->AnimalRef, returnsAt));
    Tell(From<AnimalChangeRemove>(animal));
    Tell(Make<AnimalChangeAdd>(next));
    AnnounceDeed(Blueprint::MainQuestActionType::WildAnimalKick, animal->AnimalRef);
    AnnounceDeed(Blueprint::GoalAchieveEventAction::AnimalCollect, animal->AnimalRef);
}
}
