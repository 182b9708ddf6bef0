/*
 * Keeps the avatars of the town and applies to their characters what concerns several of them at
 * once, such as freeing props, clearing cells, shadows and light. Avatars finds an avatar by its
 * ID, while OnlineFriends lists the other players who are online; going online fills both, but
 * going offline shortens only the list. Work on the friends' characters goes mostly through
 * ActiveFriends, which leaves out inactive ones. The player's own character is looked up once and
 * then cached. Where the player's place or the props change, CharacterNetSync passes the news on
 * to the others.
 */
#include "characters/presence/avatar_manager.h"
#include "characters/attachments/character_shadow.h"
#include "characters/movement/spawn_points.h"
#include "characters/presence/character_net_sync.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/scene.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/grid/grid_system.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"
#include "world/scene/warp.h"
#include <algorithm>

AvatarManager::AvatarManager() {
    auto& events = WorldEventManager::Instance();
    events.OnSceneBeforeChangingAsObservable().Subscribe(this, [this](Ref<EventBase>) { OnSceneBeforeChanging(); });
    events.OnScenePrepareAsObservable().Subscribe(this, [this](Ref<EventBase> event) {
        auto args = event->GetParam<Ref<SceneChangedEventArgs>>(0);
        // Events without arguments and scenes other than a town are ignored.
        if (args && args->sceneType == SceneType::Town) OnScenePreparing(args);
    });
}

AvatarManager::~AvatarManager() = default;

// ---- the avatars in the town

Ptr<PlayerCharacter> AvatarManager::GetPlayerCharacter() {
    // The search goes from the cached pointer to the player's avatar data and then to the tag,
    // which also finds a character that isn't linked to any avatar data.
    if (playerCharacter) return playerCharacter;
    if (auto me = GetAvatar(DataManager::Instance().MyAvatarID)) playerCharacter = As<PlayerCharacter>(me->Character);
    if (!playerCharacter)
        if (auto tagged = Scene::ObjectsWithTag(PlayerCharacter::Tag); !tagged.empty())
            playerCharacter = tagged[0]->Get<PlayerCharacter>();

    bool hasArrived = GameManager->IsTownActive() && DataManager::Instance().TownLoadFinished;
    bool isMissed = !playerCharacter && hasArrived; // hasArrived is false on a map that is shown on its own
    // Logged only when the player goes missing, not on each call. Once the character has been
    // found, the flag is reset and a later loss is logged again.
    if (isMissed && !playerWasMissed) DCon::LogWarning("Cannot find player character");
    playerWasMissed = isMissed;
    return playerCharacter;
}

Ref<MyAvatarData> AvatarManager::GetMyAvatar() const { return DataManager::Instance().MyAvatar; }

Ref<AvatarData> AvatarManager::GetAvatar(int64_t avatarID) const { return At(Avatars, avatarID); }

Ref<AvatarData> AvatarManager::EnsureHasAvatarCharacter(Ref<AvatarData> avatar) {
    // The first avatar stored under an ID stays in the map; the argument is returned either way.
    if (!Avatars.contains(avatar->ID)) Avatars[avatar->ID] = avatar;
    return avatar;
}

Ref<AvatarData> AvatarManager::SetFriendOnline(Ref<AvatarData> avatar) {
    OnlineFriends.push_back(EnsureHasAvatarCharacter(avatar));
    // The mode is switched, and the event sent, only if the game isn't in multi mode yet, so
    // further friends don't repeat it.
    if (GameManager->NetSync != NetSyncMode::Multi) GameManager->SetMultiMode(/*sendEvent=*/true);
    return avatar;
}

void AvatarManager::SetFriendOffline(int64_t avatarID) {
    // Removes each entry with this ID and does nothing if there is none. The avatar stays in
    // Avatars, and the game's multi mode isn't changed here.
    std::erase_if(OnlineFriends, [&](auto& other) { return other->ID == avatarID; });
}

std::vector<Ptr<CharacterBase>> AvatarManager::ActiveFriends() const {
    std::vector<Ptr<CharacterBase>> characters;
    for (auto& other : OnlineFriends)
        if (GOHelper::IsActive(other->Character)) characters.push_back(other->Character);
    return characters;
}

std::vector<Ptr<CharacterBase>> AvatarManager::PlayerAndActiveFriends() {
    auto characters = ActiveFriends();
    // The player comes first in the list, or is left out if there is no character.
    if (auto player = GetPlayerCharacter()) characters.insert(characters.begin(), player);
    return characters;
}

bool AvatarManager::HasActiveFriends() const { return !ActiveFriends().empty(); }

Ref<AvatarData> AvatarManager::FindNearestFriend() const {
    // May be called only while the player's avatar has a character.
    Vec2 place = GetMyAvatar()->Character->currentPosition;
    float shortest = 1000;
    Ref<AvatarData> nearest;
    for (auto& other : OnlineFriends) {
        if (!GOHelper::IsActive(other->Character)) continue;
        float distance = Length(other->Character->currentPosition - place);
        // A friend at a distance of 1000 or more isn't found. Of two friends equally near, the one
        // earlier in the list wins.
        if (distance >= shortest) continue;
        shortest = distance;
        nearest = other;
    }
    return nearest;
}

// ---- cells and props in use

bool AvatarManager::IsGridOccupied(int gridX, int gridY) const {
    for (auto& [id, avatar] : Avatars) {
        auto character = avatar->Character;
        // Cells indoors and outdoors can have the same coordinates, so a character counts only if
        // it is on the side that is shown now.
        if (GOHelper::IsActive(character) && character->isOutdoor == DataManager::Instance().IsOutdoor() &&
            character->CurrentGridPos() == GridPos(gridX, gridY))
            return true;
    }
    return false;
}

bool AvatarManager::HasAnybodyStandOn(Ptr<SceneObject> object) {
    auto standsOnIt = [&](auto& character) { return GOHelper::DetectBelowObject(character->object) == object; };
    // Without the null check, a character with nothing detected below it could match a null
    // object.
    return object && std::ranges::any_of(PlayerAndActiveFriends(), standsOnIt);
}

// `further` is added to the two options that each release here uses. ReleaseAllProps passes
// SendSync this way, for the player only.
static void GetOffProp(Ptr<CharacterBase> character, ReleasePropOptions further = {}) {
    auto stop = [character] { character->StopPathMove(/*lookAtCamera=*/false); };
    character->ReleasePropAndDoAction(
        {}, stop, ReleasePropOptions::MandatoryRelease | ReleasePropOptions::FallOnGround | further);
}

void AvatarManager::ReleaseAllProps(InstanceID interiorID) {
    auto player = GetPlayerCharacter();
    // Only the type of the ID is compared, not the whole ID.
    if (player && interiorID.Type == DataManager::Instance().GetWorldScene()->InteriorID.Type)
        GetOffProp(player, ReleasePropOptions::SendSync);
    // The type Undefined stands for outdoors: with it, the friends outside get off their props,
    // and with another type those inside do.
    for (auto& other : ActiveFriends())
        if (other->isOutdoor == (interiorID.Type == IdentifierType::Undefined)) GetOffProp(other);
}

void AvatarManager::ReleaseProp(InstanceID propID) {
    for (auto& character : PlayerAndActiveFriends()) {
        auto prop = character->GetOccupyingProp();
        // The component that the character occupies may sit on a child of the identified object,
        // so the owner is searched among the parents.
        auto owner = prop ? prop->object->GetInParents<Identity>() : nullptr;
        if (owner && owner->ID() == propID) GetOffProp(character);
    }
}

void AvatarManager::RequestOthersActions() {
    constexpr float untilTheyKnow = 1; // seconds until the others know which props were moved or put away
    auto player = GetPlayerCharacter();
    if (!player || !HasActiveFriends()) return;
    // The state is tested when the delay is over, not now, so a player who has begun placing
    // objects in the meantime is taken into account.
    player->After(untilTheyKnow, [player] {
        // While the player is placing objects, the request waits: leaving that state calls this function again.
        if (!UIManager::Instance().IsInState({UIState::PlaceIndoorSelect, UIState::PlaceOutdoorSelect}))
            player->Get<CharacterNetSync>()->NotifySpawnToAll();
    });
}

// Clears the given cells of characters standing on the ground, by moving each to the nearest
// suitable cell outside. Characters on a prop stay there.
void AvatarManager::MoveEverybodyOff(GridRect cells) {
    auto& grid = GridSystem::Instance();
    const bool outdoors = DataManager::Instance().IsOutdoor();
    auto exit = SceneHelper::FindExitWarp(); // a character put into it would leave the building; null outdoors
    // The rectangle without its border: x from 2 to 6 becomes 3 to 5. If it is too narrow, nothing
    // is inside: 4 to 5 becomes 5 to 4, which no cell can satisfy.
    const GridRect within{cells.xMin + 1, cells.xMax - 1, cells.yMin + 1, cells.yMax - 1};
    auto isOutside = [=](const Grid& cell) {
        // The exit is tested with a world position, so the cell is converted to a logic position,
        // whose y then becomes z.
        const Vec2 place = MathFunctions::GetLogicPosByGridPos({cell.GridX(), cell.GridY()});
        return cell.IsWalkable() && !cells.IsInRectPos({float(cell.GridX()), float(cell.GridY())}) &&
               !(exit && exit->IsEnteredAt({place.x, 0, place.y}));
    };
    for (auto& character : PlayerAndActiveFriends()) {
        auto [x, y] = character->CurrentGridPos();
        const Vec2 place{float(x), float(y)};
        bool isOnGround =
            character->isOutdoor == outdoors && !character->GetOccupyingProp() && cells.IsInRectPos(place);
        // On the border, a character may stay if its cell is still walkable. Further inside it has
        // to move even from a walkable cell, because it could be enclosed there.
        if (!isOnGround || (grid.IsWalkable(outdoors, x, y) && !within.IsInRectPos(place))) continue;
        // Indoors, the search starts closer to the camera, because furniture doesn't fade when it hides a character.
        const int inFront = outdoors ? 0 : 1;
        auto beside = grid.SearchNearest(outdoors, {x, y + inFront}, isOutside);
        // If no cell qualifies, the character stays where it is.
        if (!beside) continue;
        character->WarpTo(MathFunctions::GetLogicPosByGridPos({beside->GridX(), beside->GridY()}));
        // Only the player's own move is announced here; nothing is sent for a friend who was
        // moved.
        if (character == GetPlayerCharacter() && HasActiveFriends())
            character->Get<CharacterNetSync>()->NotifySpawnToAll();
    }
}

// ---- shadows and light

void AvatarManager::ApplyQualitySetting() {
    // Inactive characters are included, so that their shadows already match the setting when they
    // are shown again.
    for (auto& [id, avatar] : Avatars)
        if (avatar->Character) avatar->Character->Get<CharacterShadow>()->InitShadow();
}

void AvatarManager::ApplyLuminance(float pointLightValue, float glowValue) {
    for (auto& [id, avatar] : Avatars) {
        if (!GOHelper::IsActive(avatar->Character)) continue;
        if (DataManager::Instance().IsOutdoor())
            avatar->Character->ApplyLuminance(pointLightValue, glowValue);
        else
            avatar->Character->ApplyLuminance(0, 0);
    }
}
