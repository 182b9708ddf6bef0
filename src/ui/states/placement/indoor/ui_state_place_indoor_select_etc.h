#pragma once
#include "ui/states/placement/indoor/covering_place_state.h"

struct Identity;

// The player picks up an existing covering and moves it to another slot or removes it. The old slot looks
// bare immediately, but its data changes only when the server responds. A covering that is still in hand when the state
// ends is put back.
class UIStatePlaceIndoorSelectEtc final : public CoveringPlaceState {
public:
    explicit UIStatePlaceIndoorSelectEtc(bool placeButton); // true: the mode lasts until the player leaves it

    void Enter() override;
    bool IsChoosingCoverings() const override { return true; }
    void OkPlace() override;
    void CancelPlace() override;
    void RetrievalProp() override;
    void RetrievalAllProp() override; // asks the player first

private:
    void OnTouchedBeside(Ptr<SceneObject> began, Ray ray, bool isTap) override;
    Ptr<Identity> CoveringUnder(Ray ray) const; // null: there is no covering that the player may pick up
    void SelectPlaceTarget(InstanceID slot, int32_t refID);
    void ShowInSlot(int slotNo, int32_t refID); // refID 0: the slot looks bare
    void UncoverOldSlot() { ShowInSlot(OldSlot(), 0); }
    void UncoverOldSlotAfter(Ref<NetMessageContext> request);
    void SetPlaceProp();
    void ResetPlaceProp();
    void RemoveFromAllSlots();
    int OldSlot() const { return int(targetInstance.No); }
};
