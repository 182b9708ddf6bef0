/*
 * Hands out the start and end points of a prop that characters play at. Slot i of the occupants
 * belongs to entry i of the points: a character claims it by the start point and later gets the
 * end point of the same entry. Awake must have run first, because the slots are indexed here
 * without a size check.
 */
#include "world/action_points/trait_prop_action_point_play.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"
#include <algorithm>

using ActionPoint = TraitPropActionPointPlay::ActionPoint;
FIELDS(ActionPoint, start, end)
COMPONENT(TraitPropActionPointPlay, TraitPropActionPoint, (points), ())

Ptr<SceneObject> TraitPropActionPointPlay::GetStartPoint(Vec3 position) {
    Ptr<SceneObject> nearest;
    for (size_t i = 0; i < points.size(); ++i) {
        auto start = points[i].start;
        if (!occupants[i] &&
            (!nearest || SqrLength(start->WorldPosition() - position) < SqrLength(nearest->WorldPosition() - position)))
            nearest = start;
    }
    return nearest;
}

Ptr<SceneObject> TraitPropActionPointPlay::GetEndPoint(Ptr<CharacterBase> actor, Vec3 position) {
    // An actor with a place gets off at that place's end point, however far away it is. Only an
    // actor without one gets the nearest.
    if (int i = GetOccupantIndex(actor); i >= 0) return points[i].end;
    auto nearest =
        std::ranges::min_element(points, {}, [&](auto& p) { return SqrLength(p.end->WorldPosition() - position); });
    return nearest == points.end() ? nullptr : nearest->end;
}

// The direction has no effect, as each place has a single end point.
Ptr<SceneObject> TraitPropActionPointPlay::GetEndPoint(Ptr<CharacterBase> actor, PropActionPointDirection) {
    return GetEndPoint(actor, actor->object->WorldPosition());
}

Ptr<SceneObject> TraitPropActionPointPlay::GetSocketPoint(Ptr<SceneObject> start) {
    if (start) return start; // characters play at the point where they start
    for (size_t i = 0; i < points.size(); ++i)
        if (!occupants[i]) return points[i].start;
    return nullptr;
}

bool TraitPropActionPointPlay::OccupySocket(Ptr<CharacterBase> actor, Ptr<SceneObject> actionPoint) {
    auto point = std::ranges::find(points, actionPoint, &ActionPoint::start);
    // Null is refused separately, since it would match an entry whose start is unset.
    if (!actionPoint || point == points.end()) return false;
    auto& occupant = occupants[point - points.begin()];
    if (occupant) return false;
    occupant = actor;
    return true;
}
