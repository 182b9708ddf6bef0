#pragma once
#include "ui/states/placement/indoor/indoor_place_state.h"

// Base of the states in which the player holds a floor covering, a wallpaper or a partition, and drags it by its box.
// Coverings have no IDs on the server: a request says which row covers which slot of the room.
class CoveringPlaceState : public IndoorPlaceState {
public:
    explicit CoveringPlaceState(UIState id);
    ~CoveringPlaceState() override;

    void Enter() override;
    void UpdateDir() override; // turns partitions only, between South and East

protected:
    struct SlotCovering {
        int slotNo;
        int32_t furnitureRef; // 0: the slot is bare
    };

    Ref<Blueprint::Furniture> furnitureRef; // the row of the covering that is, or was last, in hand

    void TakeInHand(GridPos cell, Blueprint::Direction direction); // creates a preview of `furnitureRef` in this cell
    void DestroyPreview();
    bool IsOfType(Blueprint::FurnitureType type) const;
    RoomLayout::Slots Slots() const; // all slots for this kind of covering
    int SlotBelow() const;           // the number of the slot below the covering; 0: none
    Ref<NetMessageContext> SendReplace(std::vector<SlotCovering> slots) const;
    void ShowMoveBar();

    void OnDraggedTo(const RayHit& hit) final;
    void OnDropped() override;

private:
    void UpdatePos(); // updates isPlaceable, and shows the preview and its box at posData
};
