#pragma once
#include "world/action_points/trait_prop_action_point.h"

struct ActionSocketSet {
    std::vector<ActionSocket> sockets;
};

// Base of seats and beds. Each place is for one character, and has points around it to get on and off.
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
    Place PlaceOfActionPoint(Ptr<SceneObject> actionPoint) const; // set is -1 if the point doesn't belong to a place
    Place PlaceOf(Ptr<CharacterBase> actor);                      // set is -1 if the actor has no place, or has lost it
    std::vector<Ptr<SceneObject>> occupantees;                    // for each set, the point where the occupant gets on
};
