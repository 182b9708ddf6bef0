#pragma once
#include "ui/states/placement/indoor/indoor_place_state.h"

// A floor covering, a wallpaper or a partition in the player's hand, which is dragged by its box. It has no object on the
// server: a request tells which row covers which slot of the room.
class CoveringPlaceState : public IndoorPlaceState {
public:
    explicit CoveringPlaceState(UIState id);
    ~CoveringPlaceState() override;

    void Enter() override;
    void UpdateDir() override; // of a partition: between South and East

protected:
    struct Covered {
        int slotNo;
        int32_t furnitureRef; // 0: bare
    };

    Ref<Blueprint::Furniture> furnitureRef; // of what is held, or was last

    void TakeInHand(GridPos cell, Blueprint::Direction direction); // one of furnitureRef
    void LetGo();
    bool Is(Blueprint::FurnitureType type) const;
    RoomLayout::Slots Slots() const; // of its kind
    int SlotBelow() const;           // 0: there is none
    Ref<NetMessageContext> SendReplace(std::vector<Covered> slots) const;
    void ShowBar();

    void OnDraggedTo(const RayHit& hit) final;
    void OnDropped() override;

private:
    void UpdatePos(); // tests posData, and shows the preview and its box there
};
