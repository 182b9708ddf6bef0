#pragma once
#include "world/action_points/trait_prop_action_point.h"

struct ActionSocketSet {
    std::vector<ActionSocket> sockets;
};

// What seats and beds have in common: places for one character each, with points around them to get on and off.
class TraitPropActionPointSeats : public TraitPropActionPoint {
public:
    std::vector<ActionSocketSet> socketSets;

    void Awake() override;
    Ptr<SceneObject> GetStartPoint(Vec3 position) override;
    Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> actor, Vec3 position) override;
    Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> actor, PropActionPointDirection direction) override;
    PropActionPointDirection GetDirection(Ptr<SceneObject> actionPoint) override;
    Ptr<SceneObject> GetSocketPoint(Ptr<SceneObject> actionPoint) override;
    ActionSocket FindActionSocket(Ptr<SceneObject> socketPoint) override;
    bool OccupySocket(Ptr<CharacterBase> actor, Ptr<SceneObject> actionPoint) override;

private:
    struct Place {
        int set = -1;
        ActionSocket socket;
    };
    Place FindPlace(Ptr<SceneObject> actionPoint) const; // set -1: no place has it
    Place PlaceOf(Ptr<CharacterBase> actor);             // set -1: he has none, or not any more
    std::vector<Ptr<SceneObject>> occupantees;           // per set: where the occupant got on
};
