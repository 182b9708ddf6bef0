#include "jobs/social/peer_jobs.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/movement/character_avoidance.h"
#include "characters/movement/spawn_points.h"
#include "characters/players/friend_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "characters/presence/character_net_sync_playback.h"
#include "characters/presence/route_replays.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/game/world_scene_data.h"
#include "core/jobs/job_helper.h"
#include "core/locale/string_util.h"
#include "features/chat/chat_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/floating_notices.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/protocol_extensions.h"
#include "jobs/avatar/emotion_jobs.h"
#include "jobs/avatar/level_jobs.h"
#include "net/network_manager.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/avatar/profile_requests.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/session/connection_info.h"
#include "state/session/peer_location.h"
#include "state/social/chat_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "world/effects/trait_prop_fx_dice.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"
#include "world/objects/model_holder.h"

namespace Jobs {
// ---- which messages of other players can be trusted

static Ref<PeerLocation> PeerAt(int hostID) { return At(DataManager::Instance().PeerLocations, hostID); }

static bool IsActorOfSender(int senderID, int64_t actorID) {
    if (actorID == 0 || IsMe(actorID)) return false;
    auto peer = PeerAt(senderID);
    return peer ? peer->AvatarID == actorID : senderID == serverHost;
}

static bool MayAppearAs(const PeerLocation& peer, int64_t actorID) {
    auto& data = DataManager::Instance();
    if (actorID == 0 || actorID == data.MyAvatarID) return false;
    if (peer.AvatarID != 0) return peer.AvatarID == actorID;
    return std::ranges::none_of(data.PeerLocations, [&](auto& other) { return other.second->AvatarID == actorID; });
}

// Returns false, and logs a warning, if a number isn't plausible.
static bool AreNumbersPlausible(const Record& route, Ref<Orvo::Vector2f> place, std::initializer_list<float> others) {
    constexpr float largest = 10'000; // far beyond any place, height or angle
    auto isSound = [](float number) { return std::abs(number) <= largest; };
    if (place && isSound(place->X) && isSound(place->Y) && std::ranges::all_of(others, isSound)) return true;
    LCon::LogWarning("A route with implausible numbers was ignored, msgType:{0}", route.type().name);
    return false;
}

// Removes the picture's address unless it leads to the server for players' pictures, because all clients would open it.
static Ref<Orvo::AvatarHead> HeadWithTrustedPicture(Ref<Orvo::AvatarHead> head) {
    const std::string& pictures = GameManager->Connection->ProfileImageDownloadUrl;
    if (!head || head->RemoteUrl.empty() || (!pictures.empty() && head->RemoteUrl.starts_with(pictures + "/")))
        return head;
    LCon::LogWarning("A visitor's picture is ignored, because it isn't on the image server: {0}", head->RemoteUrl);
    auto built = New<Orvo::AvatarHead>();
    built->HeadImageFrameId = head->HeadImageFrameId;
    return built;
}

// ---- coming and going

static void TellOfVisitor(const PeerLocation& peer, bool isLeave) {
    const Orvo::PeerInfo& info = *peer.Info;
    std::string line = isLeave ? StringUtil::GetUIString("Visitor_LeaveMessage")
                               : "[00965a]" + StringUtil::GetUIString("Visitor_JoinMessage");
    DialogManager::Instance().ChattingNormal(peer.AvatarID, info.Nickname, info.LevelPoint, line, ChatType::TOWN_SYSTEM,
        isLeave ? DateTime() : ServerClock->Now());
    WidgetManager::Instance().Show<FloatingVisitor>()->PlayWithMsg(info.Nickname, peer.AvatarID, isLeave);
}

static void UpdateVisitorsInChat(bool isNew) {
    WidgetManager::Instance().TryWith<ChatWidget>([isNew](auto chat) { chat->UpdateTownVisitor(isNew); });
}

Routine SyncP2PJoin(int hostID, int groupHostID) {
    if (hostID == NetworkManager::Instance().GetLocalHostID()) co_return;
    GameManager->Connection->P2pGroupID = groupHostID;
    auto& peer = DataManager::Instance().PeerLocations[hostID];
    if (!peer) peer = New<PeerLocation>();
}

Routine SyncP2PLeave(int hostID, int groupHostID) {
    auto peer = PeerAt(hostID); // null for the player's own host ID
    if (!peer || groupHostID != GameManager->Connection->P2pGroupID) co_return;
    auto& avatars = AvatarManager::Instance();
    DataManager::Instance().PeerLocations.erase(hostID);
    avatars.RemoveAvatar(peer->AvatarID);
    if (peer->Info && GameManager->IsTownActive()) {
        TellOfVisitor(*peer, /*isLeave=*/true);
        GuildData::Mine()->UpdateLastLogin(peer->AvatarID, ServerClock->Now());
    }
    UpdateVisitorsInChat(/*isNew=*/false);
    if (!avatars.HasOnlineFriends()) GameManager->SetSingleMode(/*sendEvent=*/true);
}

// ---- spawns

static void UpdatePeerLocationSpawn(PeerLocation& peer, const Orvo::PositionSpawnRoute& po) {
    peer.AvatarID = po.ActorId;
    peer.Pos = {.TownRefID = po.TownRef,
        .interiorID = {IdentifierType(po.InteriorType), po.HouseId},
        .x = po.CurPos->X,
        .y = po.CurPos->Y,
        .height = po.CurHeight,
        .angle = po.CurAngle};
}

static bool HasArrived() {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    return player && !player->onRiding && DataManager::Instance().TownLoadFinished;
}

// Does nothing while the player is still on the way into the town. Their position is sent to everybody on arrival.
static void RespondWithOwnSpawn(int hostID) {
    if (HasArrived()) AvatarManager::Instance().GetPlayerCharacter()->Get<CharacterNetSync>()->NotifySpawn(hostID);
}

void SendArrival() {
    for (auto& [host, peer] : DataManager::Instance().PeerLocations) peer->HasMet = false;
    if (auto player = AvatarManager::Instance().GetPlayerCharacter())
        player->Get<CharacterNetSync>()->NotifySpawnToAll();
}

void SendOwnDetails() {
    auto& me = *DataManager::Instance().MyAvatar;
    me.Guild->UpdateMember(me.ID, me.Nickname, me.Level, me.Head);
    for (auto& [host, peer] : DataManager::Instance().PeerLocations) {
        peer->InformedMe = false;
        RespondWithOwnSpawn(host);
    }
}

static void NotifyNewVisitor(const PeerLocation& peerLoc, bool isBroadcast) {
    if (isBroadcast) TellOfVisitor(peerLoc, /*isLeave=*/false);
    UpdateVisitorsInChat(/*isNew=*/isBroadcast);
}

// Updates the town's owner. The owner's guild and relation to the player are requested from the server, because the
// owner's client can't be trusted with them.
static void UpdateTownOwner(const Orvo::PeerInfo& info, Ref<AvatarData> avatar) {
    auto& host = *DataManager::Instance().Resident;
    if (host.Nickname != info.Nickname || host.Level != info.LevelPoint) MainHUDWidget::SetDirtyView();
    host.Head = info.Head;
    host.ChangeNickname(info.Nickname);
    const int levelBefore = host.Level;
    host.ChangeLevelPoint(info.LevelPoint);
    if (host.Level > levelBefore) Jobs::ApplyOwnerLevelUp(levelBefore);
    host.FameRef = info.FameRef;
    host.PenaltyPoint = info.PenaltyPoint;
    host.Appearence = avatar->Appearence;
    LookViews::Instance().RenewResidentPicture();
    NetworkHelper::SendAvatarPreview(host.ID);
}

// Applies the details that another player has sent. The same details may arrive more than once, because they are sent
// to everybody if one player lacks them.
static void ApplyPeerInfo(PeerLocation& peer, Ref<Orvo::PeerInfo> info, bool isBroadcast) {
    auto& avatar = DataManager::Instance().Avatars[peer.AvatarID];
    if (!avatar) avatar = New<AvatarData>(peer.AvatarID);
    auto level = New<Orvo::AvatarLevel>();
    level->Level = info->LevelPoint;
    avatar->MetInTowns.insert(DataManager::Instance().SceneInfo->TownID);
    avatar->Head = info->Head = HeadWithTrustedPicture(info->Head);
    avatar->Set(/*homeTownID=*/0, info->Nickname, info->Gender, info->Outfit, level, info->GuildName, info->FameRef,
        info->ParentControlMode, info->PenaltyPoint);
    if (auto host = DataManager::Instance().Resident; host && host->ID == peer.AvatarID) UpdateTownOwner(*info, avatar);
    if (std::exchange(peer.Info, info)) return;
    AvatarManager::Instance().SetFriendOnline(avatar);
    avatar->IsNew = isBroadcast;
    NotifyNewVisitor(peer, isBroadcast);
}

static void SpawnCharacterAndDoAction(Ref<AvatarData> avatarData, Ref<Orvo::SpawnAction> action) {
    AvatarManager::Instance().PlaceAvatar(avatarData, /*onTrain=*/false, /*onBalloon=*/false);
    if (action && GOHelper::IsActive(avatarData->Character)) // others have a character only if they are in this scene
        avatarData->Character->Get<CharacterNetSyncPlayback>()->PlaySpawnAction(*action);
}

// Makes the player step aside after arriving in front of or behind another player. Called when the others respond to
// the arrival, because their positions are known only then. This includes players who arrived while the local player
// was still on the way.
static void MakeRoomFor(Ptr<CharacterBase> other) {
    constexpr float untilIdleAgain = 1; // a player who arrived in the same spot as somebody is still stepping aside
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    auto makeRoom = [player, other] {
        if (GOHelper::IsActive(other)) player->object->GetInChildren<CharacterAvoidance>()->StepIntoView(other);
    };
    makeRoom();
    player->After(untilIdleAgain, makeRoom);
}

Routine SyncAvatarSpawn(int senderID, Ref<Orvo::PositionSpawnRoute> po) {
    auto peer = PeerAt(senderID);
    if (!peer || !MayAppearAs(*peer, po->ActorId)) co_return;
    if (!AreNumbersPlausible(*po, po->CurPos, {po->CurHeight, po->CurAngle})) co_return;
    UpdatePeerLocationSpawn(*peer, *po);
    if (po->Broadcast) {
        if (!peer->Info) peer->InformedMe = false; // a newcomer has missed any details sent earlier
        RespondWithOwnSpawn(senderID);
    }
    const bool isResponse = !po->Broadcast, isNew = !peer->Info;
    if (po->PeerInfo) ApplyPeerInfo(*peer, po->PeerInfo, po->Broadcast);
    auto avatar = At(DataManager::Instance().Avatars, po->ActorId);
    if (!avatar) co_return;
    avatar->Position = peer->Pos;
    SpawnCharacterAndDoAction(avatar, po->Action);
    // The player makes room once for everybody who responds to their arrival, but not for those who arrive later.
    if (!HasArrived() || !(isResponse || isNew)) co_return;
    if (!std::exchange(peer->HasMet, true) && isResponse) MakeRoomFor(avatar->Character);
}

// ---- moves

static void UpdatePeerLocationMove(PeerLocation& peer, const Orvo::PositionMoveRoute& po) {
    peer.Pos.x = po.TarPos->X;
    peer.Pos.y = po.TarPos->Y;
    peer.Pos.height = MathFunctions::InvalidHeight;
    peer.Pos.angle = 0;
    peer.NewestSyncID = std::max(peer.NewestSyncID, po.SyncId);
    peer.MovedAt = Time::unscaled;
}

// Returns true if an earlier message was lost or late. SyncIds have no gaps, and moves are at least 1 s apart, unless
// the player stops to open a screen.
static bool FollowsLostOrLateRoute(const PeerLocation& peer, const Orvo::PositionMoveRoute& po) {
    constexpr double tooSoon = 0.5;
    bool skipsAnID = peer.NewestSyncID > 0 && po.SyncId > peer.NewestSyncID && po.SyncId - peer.NewestSyncID > 1;
    return skipsAnID || (peer.MovedAt && Time::unscaled - *peer.MovedAt < tooSoon);
}

Routine SyncAvatarMove(int senderID, Ref<Orvo::PositionMoveRoute> po) {
    auto peer = PeerAt(senderID);
    if (!peer || !IsActorOfSender(senderID, po->ActorId)) co_return;
    if (!AreNumbersPlausible(*po, po->TarPos, {po->TarAngle, po->StopDistance})) co_return;
    if (po->SyncId != 0 && po->SyncId <= peer->NewestSyncID) co_return;
    bool isBehind = FollowsLostOrLateRoute(*peer, *po);
    UpdatePeerLocationMove(*peer, *po);

    auto avatar = At(DataManager::Instance().Avatars, po->ActorId);
    if (!avatar || !SceneHelper::IsInThisScene(peer->Pos)) co_return;
    avatar->Position = peer->Pos;
    if (auto character = As<FriendCharacter>(avatar->Character)) {
        if (isBehind) character->CatchUp(ToEngineVector2(po->TarPos));
        character->Get<CharacterNetSyncPlayback>()->Add(po->SyncId, po, /*spawnAction=*/false);
    } else
        AvatarManager::Instance().PlaceAvatar(avatar, /*onTrain=*/false, /*onBalloon=*/false);
}

// ---- everything else that other players do

static Ptr<CharacterBase> CharacterOfAvatar(int64_t avatarID) {
    auto avatar = AvatarManager::Instance().GetAvatar(avatarID);
    return avatar ? avatar->Character : nullptr;
}

Routine SyncAvatarEmotion(int senderID, Ref<Orvo::EmotionRoute> po) {
    if (!IsActorOfSender(senderID, po->ActorId) || !AreNumbersPlausible(*po, po->ActeePos, {po->Angle})) co_return;
    const bool isHeard = !DataManager::Instance().IsBlockUser(po->ActorId);
    JobHelper::Run(SyncEmotion(po->ActorId, Row<Blueprint::Emotion>(po->EmotionRef), po->Angle,
        CharacterOfAvatar(po->ActeeID), ToEngineVector2(po->ActeePos), /*speak=*/isHeard));
}

Routine SyncAvatarAction(int senderID, int64_t actorID, int64_t syncID, Ref<Record> route) {
    if (!IsActorOfSender(senderID, actorID)) co_return;
    if (auto peer = PeerAt(senderID)) peer->NewestSyncID = std::max(peer->NewestSyncID, syncID);
    if (auto character = CharacterOfAvatar(actorID))
        character->Get<CharacterNetSyncPlayback>()->Add(syncID, route, /*spawnAction=*/false);
}

Routine SyncDice(InstanceID propID, int number) {
    auto holder = FindProp(propID);
    if (auto dice = holder ? holder->object->GetInChildren<TraitPropFXDice>() : nullptr) dice->Play(number);
    co_return;
}
}
