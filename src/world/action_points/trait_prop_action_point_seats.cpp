/*
 * Manages the places of seats and beds. A place is a whole socket set, so one character blocks all
 * sockets of its set. OccupySocket stores the actor and the point where it got on under the same
 * index; later lookups go from the actor to that point and on to the socket, whose points then
 * serve for getting off. Getting on searches all free sets, but getting off looks only at the
 * actor's own socket.
 */
#include "world/action_points/trait_prop_action_point_seats.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"
#include <algorithm>
#include <limits>

FIELDS(ActionSocket, SocketPoint, frontPoint, leftPoint, rightPoint)

static void ReadField(ActionSocketSet& set, std::string_view text, Loader& l) { ReadField(set.sockets, text, l); }
COMPONENT(TraitPropActionPointSeats, TraitPropActionPoint, (socketSets), ())

namespace {
// Finds the nearest of the offered points that a character can stand on. If several are equally near, it keeps the
// first.
struct NearestPoint {
    using enum PropActionPointDirection;

    explicit NearestPoint(Vec3 from) : from(from) {}

    void Offer(const ActionSocket& socket) {
        // The order decides ties: Front is preferred to Left, and Left to Right.
        for (auto direction : {Front, Left, Right}) {
            auto point = socket.Point(direction);
            if (!point || !TraitPropActionPoint::IsValidPoint(point->WorldPosition())) continue;
            float distance = SqrLength(point->WorldPosition() - from);
            if (distance < best) {
                best = distance;
                found = point;
            }
        }
    }

    Vec3 from;
    // A squared distance, which is enough for comparing. It starts at the maximum so that the
    // first usable point is taken.
    float best = std::numeric_limits<float>::max();
    Ptr<SceneObject> found;
};
}

void TraitPropActionPointSeats::Awake() {
    // Both lists have one entry for each set, not for each socket, and must stay the same size.
    occupants.resize(socketSets.size());
    occupantees.resize(socketSets.size());
}

// Matches only front, left and right points. A socket point isn't an action point, so passing one
// finds no place unless it also serves as one of those.
TraitPropActionPointSeats::Place TraitPropActionPointSeats::PlaceOfActionPoint(Ptr<SceneObject> actionPoint) const {
    for (size_t i = 0; i < socketSets.size(); ++i)
        for (auto& socket : socketSets[i].sockets)
            if (socket.DirectionOf(actionPoint) != Unknown) return {int(i), socket};
    return {};
}

// Goes through the stored point because the occupant's index gives only the set, and a set can
// have several sockets. An actor without a place gets an empty socket, so the callers need no
// check of their own.
TraitPropActionPointSeats::Place TraitPropActionPointSeats::PlaceOf(Ptr<CharacterBase> actor) {
    const int set = GetOccupantIndex(actor);
    return set < 0 ? Place() : PlaceOfActionPoint(occupantees[set]);
}

Ptr<SceneObject> TraitPropActionPointSeats::GetStartPoint(Vec3 position) {
    NearestPoint nearest(position);
    for (size_t i = 0; i < socketSets.size(); ++i)
        if (!occupants[i])
            for (auto& socket : socketSets[i].sockets) nearest.Offer(socket);
    return nearest.found;
}

// Returns null if the actor has no place, or if a character can stand at none of the points of its
// socket.
Ptr<SceneObject> TraitPropActionPointSeats::GetEndPoint(Ptr<CharacterBase> actor, Vec3 position) {
    NearestPoint nearest(position);
    nearest.Offer(PlaceOf(actor).socket);
    return nearest.found;
}

// Unlike the search by position, this doesn't test whether a character can stand at the point.
Ptr<SceneObject> TraitPropActionPointSeats::GetEndPoint(Ptr<CharacterBase> actor, PropActionPointDirection direction) {
    return PlaceOf(actor).socket.Point(direction);
}

PropActionPointDirection TraitPropActionPointSeats::GetDirection(Ptr<SceneObject> actionPoint) {
    return PlaceOfActionPoint(actionPoint).socket.DirectionOf(actionPoint);
}

Ptr<SceneObject> TraitPropActionPointSeats::GetSocketPoint(Ptr<SceneObject> actionPoint) {
    if (actionPoint) return PlaceOfActionPoint(actionPoint).socket.SocketPoint;
    // Sets without sockets are skipped, because taking their first socket would read past the end.
    for (size_t i = 0; i < socketSets.size(); ++i)
        if (!occupants[i] && !socketSets[i].sockets.empty()) return socketSets[i].sockets[0].SocketPoint;
    return nullptr;
}

ActionSocket TraitPropActionPointSeats::FindActionSocket(Ptr<SceneObject> socketPoint) {
    // Null must not match, or a socket without a SocketPoint would be returned for it.
    for (auto& set : socketSets)
        for (auto& socket : set.sockets)
            if (socketPoint && socket.SocketPoint == socketPoint) return socket;
    return {};
}

bool TraitPropActionPointSeats::OccupySocket(Ptr<CharacterBase> actor, Ptr<SceneObject> actionPoint) {
    int set = PlaceOfActionPoint(actionPoint).set;
    // A taken set refuses everyone, even its own occupant. For example, with two sockets in set 0,
    // an actor at the first also keeps others from the second.
    if (set < 0 || occupants[set]) return false;
    occupants[set] = actor;
    occupantees[set] = actionPoint;
    return true;
}
