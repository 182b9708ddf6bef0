// How a character gets onto any seat, bed or plaything:
//   auto start = ReservePlaceOn(character, prop);
//   ... it walks to `start`, and there:
//   character->ChangeState(NewStateOfGettingOn(prop, start, onSettled, onCanceled));
#pragma once
#include "engine/object/scene_object.h"

class CharacterBase;
class CharacterState;
class TraitPropActionPoint;

// Reserves the nearest free place for the character and returns the point where it gets on. Returns null, and reserves
// nothing, if no place is free. If the character doesn't get there, call UnoccupyProp.
Ptr<SceneObject> ReservePlaceOn(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> prop);

// Returns the state for getting on the prop. Reserve a place there first. `onSettled` runs when the character rests or
// plays there, `onCanceled` if it never does.
Ref<CharacterState> NewStateOfGettingOn(
    Ptr<TraitPropActionPoint> prop, Ptr<SceneObject> startPoint, Action<> onSettled, Action<> onCanceled);
