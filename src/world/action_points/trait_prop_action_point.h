#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class CharacterBase;
using Orvo::PropActionPointDirection;

// One way to use a place on a prop, such as a seat: the socket to sit or lie at, and the points to get on and off. Any
// of them can be null.
struct ActionSocket {
    using enum PropActionPointDirection;
    Ptr<SceneObject> SocketPoint, frontPoint, leftPoint, rightPoint;
    Ptr<SceneObject> Point(PropActionPointDirection direction) const;
    PropActionPointDirection DirectionOf(Ptr<SceneObject> point) const; // Unknown: not the front, left or right point
};

// Knows where characters use a prop: the point to walk to, the point to sit, lie or play at, and who is there.
class TraitPropActionPoint : public Component {
public:
    using enum PropActionPointDirection;
    virtual Ptr<SceneObject> GetStartPoint(Vec3 /*position*/) { return nullptr; }
    virtual Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> /*actor*/, Vec3 /*position*/) { return nullptr; }
    virtual Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> /*actor*/, PropActionPointDirection) { return nullptr; }
    virtual PropActionPointDirection GetDirection(Ptr<SceneObject> /*actionPoint*/) { return Unknown; }
    // Returns the socket that belongs to the given point. For null, returns the socket of the first free place.
    virtual Ptr<SceneObject> GetSocketPoint(Ptr<SceneObject>) { return nullptr; }
    virtual ActionSocket FindActionSocket(Ptr<SceneObject> /*socketPoint*/) { return {}; } // empty: no such socket
    virtual bool OccupySocket(Ptr<CharacterBase> /*actor*/, Ptr<SceneObject> /*actionPoint*/) { return false; }
    virtual void UnoccupySocket(Ptr<CharacterBase> actor);
    virtual void Reset(); // frees all places
    virtual Ptr<CharacterBase> GetOccupant(int index);
    virtual int GetOccupantIndex(Ptr<CharacterBase> actor); // the first place that the actor occupies, or -1
    virtual int GetOccupantCount();
    // Frees all places when the prop is stored, hidden or moved. Its users then notice that they have lost their place,
    // and get off.
    void OnDisable() override { Reset(); }

    static bool IsValidPoint(Vec3 position);

protected:
    std::vector<Ptr<CharacterBase>> occupants; // one for each place; null or destroyed: the place is free
};
