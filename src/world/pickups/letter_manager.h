#pragma once
#include "world/pickups/left_things.h"
#include "world/pickups/letter_controller.h"

// The letters that lie in the town, of players and of advertisers.
class LetterManager final : public ManagerBase<LetterManager, LeftThings<LetterController>> {
public:
    void ShowAdvert(GridPos pos);                                 // unless one lies there
    Ref<LetterAdvertController> Advert() const { return advert; } // may be null
    void DestroyAllAds();

    void UnloadTown(bool switchTown) override;

private:
    void ResetPhysics() override;

    Ref<LetterAdvertController> advert;
};
