// How a character comes onto a seat, a bed or a plaything, whichever it is:
//   auto start = ReservePlaceOn(character, prop);
//   ... it walks to `start`, and there:
//   character->ChangeState(NewStateOfGettingOn(prop, start, onSettled, onCanceled));
#pragma once
#include "engine/object/scene_object.h"

class CharacterBase;
class CharacterState;
class TraitPropActionPoint;

// Holds the nearest free place for the character, and gives the point at which it gets on. Null: there is none, and
// nothing is held. Who doesn't get there calls UnoccupyProp.
Ptr<SceneObject> ReservePlaceOn(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> prop);

// For a place that has been reserved. `onSettled` follows when it rests or plays there, `onCanceled` when it is called
// away before.
Ref<CharacterState> NewStateOfGettingOn(
    Ptr<TraitPropActionPoint> prop, Ptr<SceneObject> startPoint, Action<> onSettled, Action<> onCanceled);
