// Creates, places and destroys the objects of the avatars.
#include "characters/attachments/character_foot_dust.h"
#include "characters/attachments/character_shadow.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/base/character_helper.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/looks/character_outfit.h"
#include "characters/movement/character_avoidance.h"
#include "characters/movement/spawn_points.h"
#include "characters/movement/train_arrival.h"
#include "characters/players/friend_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "characters/presence/character_net_sync_playback.h"
#include "characters/states/character_state_idle.h"
#include "core/events/scene_changed_event_args.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/object/scene.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_touchable.h"

// ---- creating objects

static Ptr<SceneObject> SpawnAvatarObject(const std::string& templateName) {
    return ResourceHelper::SpawnTemplate(
        E_BUNDLE_TYPE::UtilityObject, templateName, GameManager->Scene->CharacterGroup);
}

// Links avatar and object in both directions: the object carries the avatar's ID, the avatar
// points to the object's Identity and character. An object without a CharacterBase leaves
// Character null, which is what marks an invisible friend. It runs for new and for reused objects,
// hence GetOrAdd.
static void BindObject(AvatarData& avatar, Ptr<SceneObject> object) {
    avatar.Identity = object->GetOrAdd<Identity>();
    avatar.Identity->Set(InstanceID{IdentifierType::Avatar, avatar.ID}, /*ref=*/0);
    avatar.Character = object->Get<CharacterBase>();
    object->GetOrAdd<Talk>();
    object->GetOrAdd<CharacterWidgetHolder>();
    object->SetActive(true);
}

// Needs avatar.Character, so BindObject has to run first. A friend's kept object skips this step
// because its figure was built when it was spawned.
static void BuildFigure(AvatarData& avatar) {
    auto character = avatar.Character;
    character->GetOrAdd<CharacterShadow>();
    character->GetOrAdd<TraitRoutineQ>();
    character->InitBones("human", avatar.Appearence->Gender);
    character->InitAnimation({"human", "human_emotion"});
}

// Finds the player's object even while it is inactive.
static Ptr<SceneObject> FindPlayerObject() {
    // Goes through the children of the group by their tags. The search by tag below is the
    // fallback for a player object with another parent, or for a scene without the group.
    if (auto group = GameManager->Scene->CharacterGroup)
        for (auto& child : group->Children())
            if (child->tag == PlayerCharacter::Tag) return child;
    auto tagged = Scene::ObjectsWithTag(PlayerCharacter::Tag);
    return tagged.empty() ? nullptr : tagged[0];
}

// Reuses the player's object if one is left from the previous town, so the additions below must
// tolerate components that are already there.
void AvatarManager::RemapAvatarID(Ref<AvatarData> me) {
    auto object = FindPlayerObject();
    if (!object) object = SpawnAvatarObject("Player Character");
    playerCharacter = object->GetOrAdd<PlayerCharacter>();
    BindObject(*me, object);
    object->GetOrAdd<CharacterNetSync>();
    object->GetOrAdd<CharacterFootDust>();
    BuildFigure(*me);
    CharacterHelper::AddAvoidanceCollider(object);
    // Replaces an entry with the same ID, whereas EnsureHasAvatarCharacter would keep the old one.
    Avatars[me->ID] = me;
}

// Deactivates the avatar's object and keeps it. Returns the object that was kept before, unless `withFigure` requires
// another kind.
static Ptr<SceneObject> SwapForInactiveObject(AvatarData& avatar, bool withFigure) {
    // An avatar alternates between two objects, one with a figure and one without. When a friend
    // walks into a room, the active figure moves to InactiveObject and the invisible object stored
    // there is returned; when the friend comes back, they change places again.
    auto kept = avatar.InactiveObject;
    if (kept && bool(kept->Get<CharacterBase>()) != withFigure) kept = nullptr;
    // Empties the slot before the active object is stored in it. Without an active object the slot
    // would otherwise still hold the object that is about to become active.
    if (kept) avatar.InactiveObject = nullptr;
    if (avatar.Identity) {
        avatar.InactiveObject = avatar.Identity->object;
        avatar.InactiveObject->SetActive(false);
    }
    // The caller sets both again through BindObject. If it gets no object, the avatar is left with
    // neither, and PlaceAvatar checks for that.
    avatar.Identity = nullptr;
    avatar.Character = nullptr;
    return kept;
}

// Does nothing for an avatar that already has a character. Otherwise it prefers the kept figure,
// which only has to be bound again, and spawns and equips a new object just when there is none. If
// spawning fails, the avatar is still registered, but without Identity and Character.
Ref<AvatarData> AvatarManager::CreateFriendCharacter(Ref<AvatarData> avatar) {
    if (avatar->Character) return avatar;
    if (auto kept = SwapForInactiveObject(*avatar, /*withFigure=*/true)) {
        BindObject(*avatar, kept);
    } else if (auto object = SpawnAvatarObject("Friend Character")) {
        BindObject(*avatar, object);
        BuildFigure(*avatar);
        object->GetOrAdd<TraitTouchable>();
        object->GetOrAdd<CharacterNetSyncPlayback>();
        // Differs from the player's collider, which RemapAvatarID leaves at its default.
        CharacterHelper::AddAvoidanceCollider(object)->givesWay = false;
    }
    return EnsureHasAvatarCharacter(avatar);
}

// The counterpart of CreateFriendCharacter: the object gets an Identity, but no figure, playback
// or collider. An Identity without a Character means that the avatar is invisible already.
Ref<AvatarData> AvatarManager::CreateInvisibleFriendCharacter(Ref<AvatarData> avatar) {
    if (avatar->Identity && !avatar->Character) return avatar;
    auto kept = SwapForInactiveObject(*avatar, /*withFigure=*/false);
    BindObject(*avatar, kept ? kept : SceneObject::Create("Invisible friend", GameManager->Scene->CharacterGroup));
    return EnsureHasAvatarCharacter(avatar);
}

// ---- placing avatars

void AvatarManager::PlaceAvatar(Ref<AvatarData> avatar, bool onTrain, bool onBalloon) {
    bool isPlayer = avatar == GetMyAvatar();
    // The player gets a character wherever Position is. This expects RemapAvatarID to have run:
    // with Character set, CreateFriendCharacter returns at once and doesn't spawn a friend's
    // object for the player.
    if (isPlayer || SceneHelper::IsInThisScene(avatar->Position))
        CreateFriendCharacter(avatar);
    else
        CreateInvisibleFriendCharacter(avatar);
    if (avatar->Character) ApplyPositionAndOutfit(*avatar, onTrain, onBalloon);
    if (!avatar->Identity) return;

    // BindObject has added the holder, to invisible friends as well, so it needs no check here.
    auto widgets = avatar->Identity->Get<CharacterWidgetHolder>();
    if (isPlayer)
        widgets->Show(CharacterWidgetHolder::AvatarLocator);
    else
        widgets->Show(CharacterWidgetHolder::FriendLocator, avatar->ID);
}

// Puts the character at rest in a saved place. InvalidHeight means that no height was saved; the
// ground below the place is then measured, for which isOutdoor must already be that of the new
// place. The idle state is entered with a reset, so it starts afresh even if the character was
// idle before.
static void StandAt(CharacterBase& character, const LocalPosition& position) {
    Vec2 place{position.x, position.y};
    character.isOutdoor = position.IsOutdoor();
    character.SetPosition(place);
    character.SetHeight(
        position.height != MathFunctions::InvalidHeight
            ? position.height
            : MathFunctions::GetRaycastHeightByLogicPos(character.isOutdoor, place, LayerDef::maskForGroundHeight));
    character.SetAngle(position.angle);
    character.ForceUpdatePhysics();
    character.ChangeState(New<CharacterStateIdle>(), /*reset=*/true);
    character.RandomizeAnimTime();
}

// Requires a character. The looks come first, then the old path and animation are stopped, and the
// place is set after that, so that no earlier walk carries the character away from it.
void AvatarManager::ApplyPositionAndOutfit(AvatarData& avatar, bool onTrain, bool onBalloon) {
    auto character = avatar.Character;
    character->SetActive(true);
    if (auto other = As<FriendCharacter>(character)) other->CancelActions();
    character->ResetGender(avatar.Appearence->Gender);
    CharacterHelper::ApplyOutfit(avatar.Appearence, character);
    character->EnsurePartsLoaded(); // otherwise other players would appear bald and without clothes
    character->StopPathMove(/*lookAtCamera=*/false);
    character->ResetAnim();

    // On foot, the character stands at avatar.Position. On a balloon, its place and state are left
    // alone. On a train, ArriveByTrain takes over, and onBalloon isn't looked at.
    if (!onTrain) {
        if (!onBalloon) StandAt(*character, avatar.Position);
    } else if (!ArriveByTrain(character, switchTown ? TrainKind::OtherTown : TrainKind::MyTown)) {
        // No arrival by train was possible, so the avatar's Position is moved to the station entry
        // and the character stands there instead.
        auto platform = SceneHelper::GetOutdoorSpawnPoint(OutdoorSpawnPoint::PointType::StationEntry);
        SceneHelper::MoveToSpawnPoint(avatar.Position, platform, /*asFollower=*/false);
        StandAt(*character, avatar.Position);
    }
    // The shadow and the lantern follow once the character has its place.
    character->Get<CharacterShadow>()->InitShadow();
    if (auto player = As<PlayerCharacter>(character)) player->ResetLanternPosition();
}

// ---- scene changes

void AvatarManager::OnSceneBeforeChanging() {
    for (auto& [id, avatar] : Avatars)
        if (avatar->Character) avatar->Character->ChangeState(New<CharacterStateIdle>());
}

void AvatarManager::OnScenePreparing(Ref<SceneChangedEventArgs> args) {
    // Runs over a copy, so that a change to Avatars while an avatar is being placed can't disturb
    // the loop.
    for (auto& [id, avatar] : OrderedMap(Avatars)) Guard("an avatar's arrival", [&] { EnterScene(avatar, args); });
}

void AvatarManager::EnterScene(Ref<AvatarData> avatar, Ref<SceneChangedEventArgs> args) {
    using enum PlayerCharacter::Arrival;
    // Null for other players, but also for the player while there is no character. The comparison
    // with GetMyAvatar below keeps the player from getting a friend's object in that case.
    auto player = As<PlayerCharacter>(avatar->Character);
    if (!player) {
        // Other players get the kind of object that suits the new scene. If the area has changed, theirs may have been
        // destroyed.
        if (avatar != GetMyAvatar()) PlaceAvatar(avatar, /*onTrain=*/false, /*onBalloon=*/false);
    } else if (auto arrival = player->UpdatePositionDataAtBeginningScene(avatar, args); arrival != Absent) {
        PlaceAvatar(avatar, /*onTrain=*/arrival == ByTrain, /*onBalloon=*/false);
    } else {
        // The absent player's object is only switched off. FindPlayerObject still finds it in the
        // group, and ApplyPositionAndOutfit activates it on the next arrival.
        player->StopAnim();
        player->SetActive(false);
    }
}

// ---- destroying objects

static void DestroyAvatarObject(Ptr<SceneObject> object) {
    // Accepts null, since an avatar may lack an active or an inactive object. The playback is
    // flushed first, while the character it acts on still has its resources.
    if (!object) return;
    if (auto playback = object->Get<CharacterNetSyncPlayback>()) playback->Flush();
    if (auto character = object->Get<CharacterBase>()) character->OnFreeResource();
    DestroyNow(object);
}

// Destroys the active and the kept object, but leaves the entry in Avatars. UnloadTown relies on
// this when the avatars are to survive the change of area.
void AvatarManager::DestroyCharacter(int64_t avatarID) {
    auto avatar = GetAvatar(avatarID);
    if (!avatar) return;
    if (avatar->Identity) DestroyAvatarObject(avatar->Identity->object);
    DestroyAvatarObject(avatar->InactiveObject);
}

void AvatarManager::RemoveAvatar(int64_t avatarID) {
    auto avatar = GetAvatar(avatarID);
    if (!avatar) return;
    // Gets the character off its prop while it still exists; otherwise the prop would remain
    // occupied by somebody who has left.
    if (auto character = avatar->Character; character && character->GetOccupyingProp()) {
        character->ChangeState(New<CharacterStateIdle>());
        character->UnoccupyProp();
    }
    DestroyCharacter(avatarID);
    SetFriendOffline(avatarID);
    // Comes after DestroyCharacter, which looks the avatar up by this ID.
    Avatars.erase(avatarID);
}

static void SaveLocationOf(const CharacterBase& player) {
    using enum PlayerLocalData::Key;
    auto& data = DataManager::Instance();
    auto& local = *data.Local;
    // Somebody on a ride or in the TRAIN_DESTROYED state has no place worth returning to, so this
    // counts as not being at home.
    bool isTravelling = player.onRiding || player.GetCurrentCharacterState() == E_CHARACTER_STATE::TRAIN_DESTROYED;
    bool isAtHome = data.IsInMyTown() && !isTravelling;
    local.Set(AvatarLoc_InMyTown, isAtHome);
    // Away from home just the flag changes; the place saved earlier stays in the local data as it
    // was.
    if (isAtHome) {
        InstanceID building = data.GetWorldScene()->BuildingID;
        local.Set(AvatarLoc_TownRef, data.Town->TownRefID);
        local.Set(AvatarLoc_BuildingType, Name(building.Type));
        local.Set(AvatarLoc_BuildingID, building.No);
        local.Set(AvatarLoc_Position, player.currentPosition);
        local.Set(AvatarLoc_Angle, player.currentAngle);
    }
    local.Save();
}

void AvatarManager::UnloadTown(bool switchesTown) {
    // Kept beyond this call: ApplyPositionAndOutfit chooses the kind of train by it.
    switchTown = switchesTown;
    if (auto player = playerCharacter) {
        if (GameManager->IsTownScene() && GetMyAvatar() && DataManager::Instance().Town) SaveLocationOf(*player);
        // Takes the player off the train.
        if (auto group = GameManager->Scene->CharacterGroup) player->object->SetParentInPlace(group);
        player->Get<CharacterWidgetHolder>()->Hide(CharacterWidgetHolder::AvatarLocator);
    }
    // Spares the player's object, which RemapAvatarID uses again. Invisible friends have a null
    // Character and are therefore destroyed too. The loop may run over Avatars itself because
    // DestroyCharacter erases nothing.
    for (auto& [id, avatar] : Avatars)
        if (!As<PlayerCharacter>(avatar->Character)) DestroyCharacter(id);
    // The entries stay, and EnterScene gives the other players new objects in the next scene.
    if (switchTown) return;
    OnlineFriends.clear();
    Avatars.clear();
}

// UnloadTown spares the player's object, so it has to go here. Without one, nothing happens.
void AvatarManager::UnloadGame() { DestroyAvatarObject(FindPlayerObject()); }
