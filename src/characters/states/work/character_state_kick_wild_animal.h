#pragma once
#include "characters/states/work/character_state_work.h"

class AnimalController;

// The player chases a wild animal away with the slingshot. After the shot, this requests what the animal leaves behind.
// However the state ends, the tool is put away and `afterAction` runs.
class CharacterStateKickWildAnimal final : public CharacterStateWork {
public:
    CharacterStateKickWildAnimal(Ref<AnimalController> animal, int32_t equipmentRefID, Action<> afterAction);
    ~CharacterStateKickWildAnimal() override;

    Routine Run() override;
    void Leave() override;

private:
    bool IsAnimalThere() const;
    Routine Fire();

    const Ref<AnimalController> animalCtrl;
    const int32_t equipmentRefID;
};
