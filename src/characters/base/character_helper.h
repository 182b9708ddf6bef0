// Common operations on characters. For their outfits, see characters/looks/character_outfit.h.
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
// ---- tools
// A tool that was taken several times must be put away the same number of times.
void EquipTool(Ptr<CharacterBase> character, Ref<Blueprint::Equipment> equipmentRef, bool playAnim);
// Puts the tool in the character's hand without playing a clip. Does nothing if it is already there.
void PutToolInHand(Ptr<CharacterBase> character, int32_t equipmentRefID);
void UnequipTool(Ptr<CharacterBase> character, bool playAnim);
bool PlayActionTryEquipTool(int32_t equipmentRefID); // false: no such tool, or the player holds another one
bool PlayerActionTryUnequipTool();                   // also returns the UI to its basic state

// ---- emotions
// The character stops to express an emotion. An emotion without a clip, such as Cough, has no effect.
E_EMOTION_STATE GetEmotionState(Blueprint::EmotionState state);
void ExpressEmotion(Ptr<CharacterBase> character, const std::string& emotionName, bool lookAtCamera); // such as "smile"
void ExpressEmotion(Ptr<CharacterBase> character, Ref<Blueprint::Emotion> emotionRef, bool lookAtCamera);
void ExpressEmotion(Ptr<CharacterBase> character, E_EMOTION_STATE emotionState, Blueprint::FacialExpressions facialExpr,
    bool lookAtCamera);
void ExpressPlayerEmotion(const std::string& emotionName, Ptr<SceneObject> emotionTarget, bool lookAtCamera);
void ExpressPlayerEmotion(Ref<Blueprint::Emotion> emotionRef, Ptr<SceneObject> emotionTarget, bool lookAtCamera);

// ---- kinds of states
bool IsPropAttachedState(E_CHARACTER_STATE state);
bool IsPropStartState(E_CHARACTER_STATE state);      // true if the character is getting on a prop
bool IsPropDetachableState(E_CHARACTER_STATE state); // true if the character uses a prop and can get off immediately
bool IsPropEndState(E_CHARACTER_STATE state);        // true if the character is getting off a prop
bool IsWalkableState(E_CHARACTER_STATE state);       // true if the player can send the character elsewhere

// ---- simple actions
// Puts the character on the nearest free place of the prop, without walking there or getting on. If there is none, the
// character stays where it is.
void SetPropAttached(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> traitActionPoint, Action<> idleHandler);
void SitForMakeover(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> chair); // `chair` is the hair designer's
// Enters the state if the character is roughly at that position and angle. Otherwise, the character walks to the
// position first.
void ChangeStateSync(Ptr<CharacterBase> character, Ref<CharacterState> state, Vec2 targetPos, float targetAngle);
void PlayerActionEnter(Ptr<CharacterBase> character, Ptr<SceneObject> enterance); // walks to this exit of a room
// Turns the character to `target`, or to the camera if `target` is the character itself.
void PlayerActionTurnToward(Ptr<CharacterBase> playerCharacter, Ptr<SceneObject> target);

// ---- colliders
// These functions make the bone touchable. If it already has a collider, they change that collider.
Ptr<BoxCollider> AddBoxCollider(Ptr<SceneObject> bone, Vec3 center, Vec3 size, bool addRigidBody);
Ptr<SphereCollider> AddSphereCollider(Ptr<SceneObject> bone, Vec3 center, float radius, bool addRigidBody);
void AddCapsuleCollider(Ptr<SceneObject> bone, float radius, float height, int direction, bool addRigidBody);
// Characters with this collider make room for each other.
Ptr<CharacterAvoidance> AddAvoidanceCollider(Ptr<SceneObject> character);

// Gives a model that only displays an outfit its set of clips (such as "AnimSet_human") and its gender's idle clip.
void SetupAnimation(
    Ptr<::SetupAnimation> setupAnim, int bundleNumber, const std::string& animSetName, Blueprint::Gender gender);
}
