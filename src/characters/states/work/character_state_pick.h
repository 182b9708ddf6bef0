// Picking things up from the ground.
#pragma once
#include "characters/states/work/character_state_work.h"

class FlowerController;
class ShellfishController;

// Bends down for a letter, a parcel, a gift or a posy, or for nothing at all. `onPicked` runs only for the player, and
// only after the whole clip:   New<CharacterStatePickUp>(letter, [no] { NetworkHelper::SendLetterRead(no); })
// TODO mail: the actions of those four and of the advert letter, which say what follows
class CharacterStatePickUp final : public CharacterStateWork {
public:
    explicit CharacterStatePickUp(Ptr<SceneObject> thing = nullptr, Action<> onPicked = nullptr)
        : CharacterStateWork(PICK_UP, thing, nullptr), onPicked(std::move(onPicked)) {}
    Routine Run() override;

private:
    Action<> onPicked;
};

// The player keeps the tool afterwards, for the next thing.
class CharacterStateDigUp : public CharacterStateWork {
public:
    Routine Run() override;

protected:
    struct Digging {
        int32_t toolRefID;
        const char* clip;
    };
    CharacterStateDigUp(Ptr<SceneObject> thing, Digging digging, Action<> afterAction)
        : CharacterStateWork(PICK_UP, thing, std::move(afterAction)), digging(digging) {}
    virtual void LetThingGo() = 0;

private:
    const Digging digging;
};

class CharacterStatePickFlower final : public CharacterStateDigUp {
public:
    CharacterStatePickFlower(Ptr<FlowerController> flower, Action<> afterAction);

private:
    void LetThingGo() override;
    Ptr<FlowerController> flowerCtrl;
};

class CharacterStatePickShellfish final : public CharacterStateDigUp {
public:
    CharacterStatePickShellfish(Ptr<ShellfishController> shellfish, Action<> afterAction);

private:
    void LetThingGo() override;
    Ptr<ShellfishController> shellfishCtrl;
};
