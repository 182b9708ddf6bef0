#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class CharacterBase;
using Orvo::PropActionPointDirection;

// One way to use a place. Points may be missing.
struct ActionSocket {
    using enum PropActionPointDirection;
    Ptr<SceneObject> SocketPoint, frontPoint, leftPoint, rightPoint;
    Ptr<SceneObject> Point(PropActionPointDirection direction) const;
    PropActionPointDirection DirectionOf(Ptr<SceneObject> point) const; // Unknown: none of the three
};

// Where a character uses a prop: the place to walk to, the place to sit, lie or play at, and who holds it.
class TraitPropActionPoint : public Component {
public:
    using enum PropActionPointDirection;
    virtual Ptr<SceneObject> GetStartPoint(Vec3 /*position*/) { return nullptr; }
    virtual Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> /*actor*/, Vec3 /*position*/) { return nullptr; }
    virtual Ptr<SceneObject> GetEndPoint(Ptr<CharacterBase> /*actor*/, PropActionPointDirection) { return nullptr; }
    virtual PropActionPointDirection GetDirection(Ptr<SceneObject> /*actionPoint*/) { return Unknown; }
    virtual Ptr<SceneObject> GetSocketPoint(Ptr<SceneObject>) { return nullptr; } // of no point: the first free place
    virtual ActionSocket FindActionSocket(Ptr<SceneObject> /*socketPoint*/) { return {}; } // empty when there is none
    virtual bool OccupySocket(Ptr<CharacterBase> /*actor*/, Ptr<SceneObject> /*actionPoint*/) { return false; }
    virtual void UnoccupySocket(Ptr<CharacterBase> actor);
    virtual void Reset(); // all places free
    virtual Ptr<CharacterBase> GetOccupant(int index);
    virtual int GetOccupantIndex(Ptr<CharacterBase> actor); // the first place of the actor, or -1
    virtual int GetOccupantCount();
    void OnDisable() override { Reset(); } // stored, hidden or moved: who was on it notices, and lets go

    static bool IsValidPoint(Vec3 position);

protected:
    std::vector<Ptr<CharacterBase>> occupants; // one entry per place; one who no longer exists leaves it free
};
