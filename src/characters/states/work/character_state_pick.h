// Picking things up from the ground.
#pragma once
#include "characters/states/work/character_state_work.h"

class DailyGiftController;
class DugPickupController;
class FlowerController;
class LetterAdvertController;
class LetterController;
class PackageController;
class PosyController;
class ShellfishController;

// Bends down to pick up `thing`, which may be null. `onPicked` runs only for the player, and only after the whole clip.
class CharacterStatePickUp : public CharacterStateWork {
public:
    explicit CharacterStatePickUp(Ptr<SceneObject> thing = nullptr, Action<> onPicked = nullptr)
        : CharacterStateWork(PICK_UP, thing, nullptr), onPicked(std::move(onPicked)) {}
    Routine Run() override;

private:
    Action<> onPicked;
};

// Picks up something that others have left for the player, who then reads it.
struct CharacterStatePickUpLetter final : CharacterStatePickUp {
    explicit CharacterStatePickUpLetter(Ptr<LetterController> letter);
};
struct CharacterStatePickUpPackage final : CharacterStatePickUp {
    explicit CharacterStatePickUpPackage(Ptr<PackageController> package);
};
struct CharacterStatePickUpPosy final : CharacterStatePickUp {
    explicit CharacterStatePickUpPosy(Ptr<PosyController> posy);
};
struct CharacterStatePickUpDailyGift final : CharacterStatePickUp {
    explicit CharacterStatePickUpDailyGift(Ptr<DailyGiftController> gift);
};

// Opens the advert's screen. If there is no advert, the player gets a reward anyway, and the letter disappears.
struct CharacterStatePickUpLetterAd final : CharacterStatePickUp {
    explicit CharacterStatePickUpLetterAd(Ptr<LetterAdvertController> letter);
};

// Digs up a flower or a shellfish. The player keeps the tool afterwards, for the next one.
class CharacterStateDigUp : public CharacterStateWork {
public:
    Routine Run() override;

protected:
    struct Digging {
        int32_t toolRefID;
        const char* clip;
    };
    CharacterStateDigUp(Ptr<DugPickupController> thing, Digging digging, Action<> afterAction);

private:
    const Ptr<DugPickupController> thing;
    const Digging digging;
};

struct CharacterStatePickFlower final : CharacterStateDigUp {
    CharacterStatePickFlower(Ptr<FlowerController> flower, Action<> afterAction);
};
struct CharacterStatePickShellfish final : CharacterStateDigUp {
    CharacterStatePickShellfish(Ptr<ShellfishController> shellfish, Action<> afterAction);
};
