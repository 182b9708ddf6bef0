/*
 * Declares a prop where a single point serves as start point, socket and front point, so a
 * character plays right where it arrives.
 */
#pragma once
#include "world/action_points/trait_prop_action_point.h"

// A prop that characters play at, with a start point and an end point for each actor.
class TraitPropActionPointPlay : public TraitPropActionPoint {
public:
    struct ActionPoint {
        Ptr<SceneObject> start, end;
    };
    std::vector<ActionPoint> points;

    // Needs the points to be loaded. If entries were added later, they would have no slot.
    void Awake() override { occupants.resize(points.size()); }
    Ptr<SceneObject> GetStartPoint(Vec3 position) override;
    Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> actor, Vec3 position) override;
    Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> actor, PropActionPointDirection) override;
    PropActionPointDirection GetDirection(Ptr<SceneObject>) override { return PropActionPointDirection::Front; }
    Ptr<SceneObject> GetSocketPoint(Ptr<SceneObject> start) override;
    ActionSocket FindActionSocket(Ptr<SceneObject> socketPoint) override { return {socketPoint, socketPoint, {}, {}}; }
    bool OccupySocket(Ptr<CharacterBase> actor, Ptr<SceneObject> actionPoint) override;
    // A live view with one slot for each entry of points, null where nobody plays. Copy it before
    // running code that can free or fill places.
    const std::vector<Ptr<CharacterBase>>& GetOccupantSlots() const { return occupants; }
};
