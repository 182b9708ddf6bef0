/*
 * Makes a character hold a tool, show an emotion, rest on a prop, turn, or walk somewhere, and
 * fits colliders to its bones. The functions keep no changing data of their own: they act on the
 * character they are given, mostly through ChangeState, and often end its movement first. Tool and
 * emotion functions without a character parameter act on the player's character. The predicates
 * sort states by their relation to a prop, and SetPropAttached relies on them to leave one prop
 * before it takes the next.
 */
#include "characters/base/character_helper.h"
#include "characters/looks/setup_animation.h"
#include "characters/movement/character_avoidance.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "characters/states/character_state_wardrobe.h"
#include "characters/states/props/character_state_co_play.h"
#include "characters/states/props/character_state_lie.h"
#include "characters/states/props/character_state_play.h"
#include "characters/states/props/character_state_sit.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/layers.h"
#include "engine/object/template.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/objects/ground_casts.h"
#include "world/scene/warp.h"
#include <algorithm>
#include <cctype>

namespace CharacterHelper {
// The callers use the result unchecked, so the player character must exist by then.
static Ptr<PlayerCharacter> Player() { return As<PlayerCharacter>(AvatarManager::Instance().GetPlayerCharacter()); }

// ---- tools

void EquipTool(Ptr<CharacterBase> character, Ref<Blueprint::Equipment> equipmentRef, bool playAnim) {
    auto tool = EquipmentItem::New(equipmentRef);
    character->ChangeSocketItem(tool->Socket, tool, playAnim);
}

void PutToolInHand(Ptr<CharacterBase> character, int32_t equipmentRefID) {
    // A tool with the same ID stays in the hand, so repeated calls don't build new items.
    auto held = character->GetEquippedTool();
    if (!held || held->Item->SourceRefID != equipmentRefID)
        EquipTool(character, Row<Blueprint::Equipment>(equipmentRefID), /*playAnim=*/false);
}

void UnequipTool(Ptr<CharacterBase> character, bool playAnim) {
    if (auto held = character->GetEquippedTool()) character->ChangeSocketItem(held->Item->Socket, nullptr, playAnim);
}

// Changes nothing and returns false if the ID is unknown or a different tool is held. If the same
// tool is already held, it is equipped again with the animation.
bool PlayActionTryEquipTool(int32_t equipmentRefID) {
    auto tool = Row<Blueprint::Equipment>(equipmentRefID);
    if (!tool) return false;
    auto player = Player();
    if (auto held = player->GetEquippedTool(); held && held->Item->SourceRefID != equipmentRefID) return false;
    EquipTool(player, tool, /*playAnim=*/true);
    player->StopMove(/*lookAtCamera=*/false);
    return true;
}

// Returns to the basic UI state and reports success even if no tool was held.
bool PlayerActionTryUnequipTool() {
    UnequipTool(Player(), /*playAnim=*/false);
    UIManager::Instance().ChangeToBasicState();
    return true;
}

// ---- emotions

E_EMOTION_STATE GetEmotionState(Blueprint::EmotionState state) {
    using enum Blueprint::EmotionState;
    using enum E_EMOTION_STATE;
    static constexpr std::pair<Blueprint::EmotionState, E_EMOTION_STATE> states[] = {{Yes, YES}, {No, NO},
        {Smile, SMILE}, {Joy, JOY}, {Angry, ANGRY}, {Sad, SAD}, {Confuse, CONFUSION}, {Question, QUESTION},
        {Boring, BORING}, {Pain, PAIN}, {Lonely, LONELINESS}, {Laugh, LAUGHTER}, {Roll, ROLLING}, {Kiss, KISS},
        {HandKiss, HANDKISS}, {Pretty, PRETTY}, {Greet, GREETING}, {Bow, BOW}, {Frustrate, FRUSTRATION}, {Shy, SHY},
        {Think, THINK}, {Tease, TEASE}, {Scare, SCARE}, {Surprise, SURPRISE}, {Applaud, APPLAUD}, {Apology, APOLOGY},
        {Love, LOVE}, {Twinkle, LIMPID}, {Serious, SERIOUS}, {Follow, GO}};
    // States without an entry become DEFAULT, which ExpressEmotion ignores.
    for (auto [inTables, shown] : states)
        if (inTables == state) return shown;
    return DEFAULT;
}

// Ignores case but needs the same length, so "kiss" matches "Kiss" and "kis" doesn't. The letters
// are unsigned because std::tolower is undefined for most negative values, which a signed char can
// hold.
static Ref<Blueprint::Emotion> EmotionNamed(const std::string& name) {
    auto isSameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    return FindRow<Blueprint::Emotion>(
        [&](auto& emotion) { return std::ranges::equal(Name(emotion.State), name, isSameLetter); });
}

void ExpressEmotion(Ptr<CharacterBase> character, const std::string& emotionName, bool lookAtCamera) {
    if (auto emotion = EmotionNamed(emotionName)) ExpressEmotion(character, emotion, lookAtCamera);
}

void ExpressEmotion(Ptr<CharacterBase> character, Ref<Blueprint::Emotion> emotionRef, bool lookAtCamera) {
    bool isMale = character->Gender() == Blueprint::Gender::Male;
    ExpressEmotion(character, GetEmotionState(emotionRef->State),
        isMale ? emotionRef->MaleFacialExpr : emotionRef->FemaleFacialExpr, lookAtCamera);
}

void ExpressEmotion(Ptr<CharacterBase> character, E_EMOTION_STATE emotionState, Blueprint::FacialExpressions facialExpr,
    bool lookAtCamera) {
    // Returns before the stop, so a character with nothing to express keeps walking.
    if (emotionState == E_EMOTION_STATE::DEFAULT) return;
    character->StopPathMove(lookAtCamera);
    character->ChangeState(New<CharacterStateIdleForEmotion>());
    character->ExpressEmotion(emotionState, facialExpr);
}

void ExpressPlayerEmotion(const std::string& emotionName, Ptr<SceneObject> emotionTarget, bool lookAtCamera) {
    if (auto emotion = EmotionNamed(emotionName)) ExpressPlayerEmotion(emotion, emotionTarget, lookAtCamera);
}

void ExpressPlayerEmotion(Ref<Blueprint::Emotion> emotionRef, Ptr<SceneObject> emotionTarget, bool lookAtCamera) {
    auto player = Player();
    // Replaces the former target, even with null and even if the emotion then turns out to be
    // DEFAULT. An unknown name in the overload above never gets here and keeps the former target.
    player->emotionTarget = emotionTarget;
    ExpressEmotion(player, emotionRef, lookAtCamera);
}

// ---- kinds of states

static bool IsAmong(E_CHARACTER_STATE state, std::initializer_list<E_CHARACTER_STATE> states) {
    return std::ranges::count(states, state) > 0;
}

bool IsPropAttachedState(E_CHARACTER_STATE state) {
    using enum E_CHARACTER_STATE;
    // Relies on the order of the enum: a new state placed between SIT_IDLE and COPLAY_END counts
    // as attached without any change here.
    return (state >= SIT_IDLE && state <= COPLAY_END) || state == BEAUTY_WAIT;
}

bool IsPropStartState(E_CHARACTER_STATE state) {
    using enum E_CHARACTER_STATE;
    return IsAmong(state, {SIT_START, LIE_START, PLAY_START, NPLAY_START, COPLAY_READY});
}

bool IsPropDetachableState(E_CHARACTER_STATE state) {
    using enum E_CHARACTER_STATE;
    return IsAmong(
        state, {SIT_IDLE, LIE_IDLE, PLAY_IDLE, NPLAY_IDLE, COPLAY_HOLD, COPLAY_IDLE, COPLAY_START, BEAUTY_WAIT});
}

// Takes whatever is left of the attached states. A new state in the enum range lands here until it
// is listed as a start or detachable state.
bool IsPropEndState(E_CHARACTER_STATE state) {
    return IsPropAttachedState(state) && !IsPropStartState(state) && !IsPropDetachableState(state);
}

// Includes the detachable prop states, so a character in SIT_IDLE may walk off, but not one in
// SIT_START.
bool IsWalkableState(E_CHARACTER_STATE state) {
    using enum E_CHARACTER_STATE;
    return IsAmong(state, {IDLE, IDLE_FOR_EMOTION, WALK, RUN, TURN, PLAY_ANIM, LEVEL_UP, EQUIP_RELEASE}) ||
           IsPropDetachableState(state);
}

// ---- simple actions

// Returns the state for using the prop and also starts the prop's own animation. Returns null if a character can't
// stay on this kind of prop.
static Ref<CharacterState> BeginRestOn(Ptr<TraitPropActionPoint> prop, Ptr<CharacterBase> character, Action<> onIdle) {
    // The order matters for a prop that fits several kinds: lying and sitting win over the play
    // effects.
    if (As<TraitPropActionPointLie>(prop)) return New<CharacterStateLieIdle>(onIdle, nullptr);
    if (auto seat = As<TraitPropActionPointSit>(prop))
        return New<CharacterStateSitIdle>(seat->sitType, onIdle, nullptr);
    if (auto alone = prop->Get<TraitPropFXActorPlay>()) {
        alone->PlayIdle();
        return New<CharacterStatePlayIdle>(alone, onIdle, nullptr, nullptr);
    }
    if (auto sideBySide = prop->Get<TraitPropFXActorNPlay>()) {
        // The index depends on the place the character has taken, so SetPropAttached puts it on
        // the prop before it calls this.
        sideBySide->PlayIdle(prop->GetOccupantIndex(character));
        return New<CharacterStateNPlayIdle>(sideBySide, onIdle, nullptr, nullptr);
    }
    auto together = prop->Get<TraitPropFXActorCoPlay>();
    return together ? New<CharacterStateCoPlayReady>(together, onIdle, nullptr) : nullptr;
}

void SetPropAttached(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> traitActionPoint, Action<> idleHandler) {
    // Ends the state that uses the old prop before giving up the place on it. Both must be done
    // before OccupyProp takes a new place.
    if (IsPropAttachedState(character->GetCurrentCharacterState())) character->ChangeState(New<CharacterStateIdle>());
    character->UnoccupyProp();
    // Takes the nearest free place, because other players only send their position, not their seat.
    auto socket = traitActionPoint->GetSocketPoint(traitActionPoint->GetStartPoint(character->object->WorldPosition()));
    ActionSocket place = traitActionPoint->FindActionSocket(socket);
    // Prefers the front, then the left, then the right. Without an entry the character has already
    // given up its old prop, but isn't moved.
    auto entry = place.frontPoint ? place.frontPoint : place.leftPoint ? place.leftPoint : place.rightPoint;
    if (!entry) return;
    // If the prop can't be occupied, the character is put beside it at the entry, half a turn from
    // the entry's angle: 90 becomes 270.
    if (!character->OccupyProp(traitActionPoint, entry)) {
        character->UnoccupyProp();
        character->SetHeight(entry->WorldPosition().y);
        return character->PlaceBesideProp(entry->WorldPosition(), entry->WorldAngles().y + 180);
    }
    character->PlaceOnProp(traitActionPoint, socket);
    // If no rest state fits the prop, the character stays placed on it in its present state.
    if (auto rest = BeginRestOn(traitActionPoint, character, idleHandler)) character->ChangeState(rest, /*reset=*/true);
}

void SitForMakeover(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> chair) {
    // Only the rest state receives this handler, so the makeover state doesn't start if no place
    // could be taken. The character is captured by value because the handler can run after this
    // function has returned.
    SetPropAttached(character, chair, [character] { character->ChangeState(New<CharacterStateBeautyWait>()); });
}

// Within a distance of 1 and 30 degrees, the state starts on the spot and the small difference
// remains. Otherwise the character walks there and MoveTo receives the state. The angle is
// wrapped, so 350 and 10 differ by 20 and count as near.
void ChangeStateSync(Ptr<CharacterBase> character, Ref<CharacterState> state, Vec2 targetPos, float targetAngle) {
    constexpr float nearEnough = 1, angleNearEnough = 30;
    if (Length(targetPos - character->currentPosition) < nearEnough &&
        std::abs(WrapAngle(targetAngle - character->currentAngle)) < angleNearEnough) {
        character->StopMove(/*lookAtCamera=*/false);
        character->ChangeState(state);
        return;
    }
    Vec3 place =
        MathFunctions::GetRayCastPhysicPosByLogicPos(character->isOutdoor, targetPos, LayerDef::maskForGroundHeight);
    // The logic y becomes the world z, and the height found on the ground goes between them.
    character->MoveTo({targetPos.x, place.y, targetPos.y}, 0, state);
}

void PlayerActionEnter(Ptr<CharacterBase> character, Ptr<SceneObject> enterance) {
    // Objects without a Warp are ignored.
    if (enterance->Get<Warp>()) character->MoveTo(enterance->WorldPosition());
}

void PlayerActionTurnToward(Ptr<CharacterBase> playerCharacter, Ptr<SceneObject> target) {
    constexpr Vec3 pastTheCamera{0.5f, 0, 0}; // looking slightly to the side seems friendlier
    if (!playerCharacter) return;
    playerCharacter->StopMove(/*lookAtCamera=*/false);
    bool isOutdoor = playerCharacter->isOutdoor;
    Vec3 point = target->WorldPosition();
    // The player has no direction towards itself, so it looks at a point in the direction of the
    // camera instead. This case needs a main camera.
    if (target == playerCharacter->object)
        point += MathFunctions::GetFrontDirByPhysicPos(isOutdoor, point, Camera::Main()->object->WorldPosition()) +
                 pastTheCamera;
    float angle =
        MathFunctions::GetTargetAngle(playerCharacter, MathFunctions::GetLogicPosByPhysicPos(isOutdoor, point));
    playerCharacter->ChangeState(New<CharacterStateTurn>(angle));
}

// ---- colliders

template<class T> static Ptr<T> TouchableCollider(Ptr<SceneObject> bone, bool addRigidBody) {
    // The whole bone changes its layer, not just the new collider. A kinematic body follows the
    // bone instead of being moved by forces. Repeated calls reuse the body and the collider and
    // only set new values.
    bone->layer = LayerDef::touchable;
    if (addRigidBody) bone->GetOrAdd<RigidBody>()->kinematic = true;
    return bone->GetOrAdd<T>();
}

Ptr<BoxCollider> AddBoxCollider(Ptr<SceneObject> bone, Vec3 center, Vec3 size, bool addRigidBody) {
    auto box = TouchableCollider<BoxCollider>(bone, addRigidBody);
    box->center = center;
    box->size = size;
    return box;
}

Ptr<SphereCollider> AddSphereCollider(Ptr<SceneObject> bone, Vec3 center, float radius, bool addRigidBody) {
    auto sphere = TouchableCollider<SphereCollider>(bone, addRigidBody);
    sphere->center = center;
    sphere->radius = radius;
    return sphere;
}

void AddCapsuleCollider(Ptr<SceneObject> bone, float radius, float height, int direction, bool addRigidBody) {
    auto capsule = TouchableCollider<CapsuleCollider>(bone, addRigidBody);
    capsule->radius = radius;
    capsule->height = height;
    capsule->axis = direction;
}

Ptr<CharacterAvoidance> AddAvoidanceCollider(Ptr<SceneObject> character) {
    const std::string name = "ACollider";
    // The volume is a child object, so its layer and body stay separate from the character's own.
    // It is found by name, so a second call sets up the same volume again instead of adding
    // another.
    auto volume = character->Find(name);
    if (!volume) volume = SceneObject::Create(name, character);
    volume->layer = Layers::Number("CharacterAvoidance");
    Physics::IsolateLayer(volume->layer);
    volume->GetOrAdd<RigidBody>()->kinematic = true;
    auto capsule = volume->GetOrAdd<CapsuleCollider>();
    // A trigger reports overlaps without pushing the characters apart.
    capsule->isTrigger = true;
    capsule->height = 0.5f;
    capsule->radius = 0.2f;
    capsule->center = {0, 0.5f, 0};
    return volume->GetOrAdd<CharacterAvoidance>();
}

// The parameter type needs the leading ::, because inside this namespace the plain name means the
// function.
void SetupAnimation(
    Ptr<::SetupAnimation> setupAnim, int bundleNumber, const std::string& animSetName, Blueprint::Gender gender) {
    // Takes the clips from the template itself, without creating an instance. If the set is
    // missing, setupAnim stays as it was.
    auto set = PrototypeOf(ResourceHelper::LoadTemplate(E_BUNDLE_TYPE::CharacterAnimation, bundleNumber, animSetName));
    if (!set) return DCon::LogError("There is no set of clips {0}", animSetName);
    setupAnim->animSet = set->Get<ClipPlayer>();
    // Any gender but Female gets the m_ clip, whereas ExpressEmotion gives any gender but Male the
    // female expression.
    setupAnim->playClip = gender == Blueprint::Gender::Female ? "w_idle01" : "m_idle01";
}
}
