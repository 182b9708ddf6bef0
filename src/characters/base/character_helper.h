// What many ask of characters. Their outfits: characters/looks/character_outfit.h
#pragma once
#include "characters/states/character_state.h"
#include "characters/states/emotion_state.h"
#include "engine/math/vec2.h"

class BoxCollider;
class CharacterAvoidance;
class SetupAnimation;
class SphereCollider;
class TraitPropActionPoint;

namespace CharacterHelper {
// ---- tools. One that was taken several times is put away at the last call.
void EquipTool(Ptr<CharacterBase> character, Ref<Blueprint::Equipment> equipmentRef, bool playAnim);
void HoldTool(Ptr<CharacterBase> character, int32_t equipmentRefID); // takes it at once, unless it holds it already
void UnequipTool(Ptr<CharacterBase> character, bool playAnim);
bool PlayActionTryEquipTool(int32_t equipmentRefID); // false: there is no such tool, or the player holds another
bool PlayerActionTryUnequipTool();                   // the UI then returns to its basic state

// ---- emotions. The character stops for them; one that has no clip, such as Cough, changes nothing.
E_EMOTION_STATE GetEmotionState(Blueprint::EmotionState state);
void ExpressEmotion(Ptr<CharacterBase> character, const std::string& emotionName, bool lookAtCamera); // "smile"
void ExpressEmotion(Ptr<CharacterBase> character, Ref<Blueprint::Emotion> emotionRef, bool lookAtCamera);
void ExpressEmotion(Ptr<CharacterBase> character, E_EMOTION_STATE emotionState, Blueprint::FacialExpressions facialExpr,
    bool lookAtCamera);
void ExpressPlayerEmotion(const std::string& emotionName, Ptr<SceneObject> emotionTarget, bool lookAtCamera);
void ExpressPlayerEmotion(Ref<Blueprint::Emotion> emotionRef, Ptr<SceneObject> emotionTarget, bool lookAtCamera);

// ---- kinds of states
bool IsPropAttachedState(E_CHARACTER_STATE state);
bool IsPropStartState(E_CHARACTER_STATE state);      // getting on
bool IsPropDetachableState(E_CHARACTER_STATE state); // resting: it can get off at once
bool IsPropEndState(E_CHARACTER_STATE state);        // getting off
bool IsWalkableState(E_CHARACTER_STATE state);       // the player may send it elsewhere

// ---- small orders
// For who is there already: puts it on the nearest free place, at rest; without one, it stays where it is.
void SetPropAttached(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> traitActionPoint, Action<> idleHandler);
void SitForMakeover(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> chair); // the hair designer's
// Enters the state at about that place and angle, to which it walks if need be.
void ChangeStateSync(Ptr<CharacterBase> character, Ref<CharacterState> state, Vec2 targetPos, float targetAngle);
void PlayerActionEnter(Ptr<CharacterBase> character, Ptr<SceneObject> enterance);         // walks to a room's exit
void PlayerActionTurnToward(Ptr<CharacterBase> playerCharacter, Ptr<SceneObject> target); // itself: to the camera

// ---- colliders, which make the bone touchable. One that is there already is changed.
Ptr<BoxCollider> AddBoxCollider(Ptr<SceneObject> bone, Vec3 center, Vec3 size, bool addRigidBody);
Ptr<SphereCollider> AddSphereCollider(Ptr<SceneObject> bone, Vec3 center, float radius, bool addRigidBody);
void AddCapsuleCollider(Ptr<SceneObject> bone, float radius, float height, int direction, bool addRigidBody);
Ptr<CharacterAvoidance> AddAvoidanceCollider(Ptr<SceneObject> character); // those who have one make room for each other

// Gives a figure that only shows a look its clips ("AnimSet_human"), and the resting one of its gender.
void SetupAnimation(
    Ptr<::SetupAnimation> setupAnim, int bundleNumber, const std::string& animSetName, Blueprint::Gender gender);
}
