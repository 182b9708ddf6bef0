#pragma once
#include "world/pickups/left_things.h"
#include "world/pickups/letter_controller.h"

// The letters that players have left in the town, and the advert that looks like one.
class LetterManager final : public ManagerBase<LetterManager, LeftThings<LetterController>> {
public:
    void ShowAdvertLetter(GridPos pos);                           // does nothing if there already is an advert
    Ref<LetterAdvertController> Advert() const { return advert; } // null: there is no advert
    void DestroyAllAds();

    void UnloadTown(bool switchTown) override;

private:
    void ResetPhysics() override;

    Ref<LetterAdvertController> advert;
};
