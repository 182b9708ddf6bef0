/*
 * Compares the colours of parts with a small tolerance, and finds the model behind a resource,
 * whether or not a proxy holds it.
 */
#include "characters/looks/equipment_resource.h"
#include "characters/looks/character_part_proxy.h"

static bool IsSameColor(Color a, Color b) {
    auto square = [](float difference) { return difference * difference; };
    // The limit is for the squared distance, so colours are the same if they are less than 0.00001
    // apart. A single step of 1/255 in one channel already counts as different.
    return square(a.r - b.r) + square(a.g - b.g) + square(a.b - b.b) + square(a.a - b.a) < 1e-10f;
}

bool PartColors::LooksLike(const PartColors& other) const {
    return IsSameColor(Color1, other.Color1) && IsSameColor(Color2, other.Color2) &&
           IsSameColor(Color3, other.Color3) && IsSameColor(RimColor, other.RimColor) && RimPower == other.RimPower;
}

Ptr<SceneObject> EquipmentResource::Model() const {
    auto proxy = SceneObject ? SceneObject->Get<CharacterPartProxy>() : nullptr;
    return proxy ? proxy->GetModelObject() : SceneObject;
}
