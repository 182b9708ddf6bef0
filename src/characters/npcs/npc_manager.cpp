/*
 * Manages the NPCs of a town in two collections: dataSlots holds the data of each active NPC
 * whether or not it is in the scene, and npcs holds the placed characters, which the searches go
 * through. Load fills the waypoint pool and the slots, and RegisterAgents then creates agents from
 * those slots. A character is built by CreateNPC and enters the scene through Place or, for the
 * sailor, PlaceOnRaft. UnloadTown destroys the characters and empties both collections and the
 * pool.
 */
#include "characters/npcs/npc_manager.h"
#include "characters/agents/agent_manager.h"
#include "characters/attachments/character_shadow.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/looks/character_outfit.h"
#include "characters/movement/spawn_points.h"
#include "characters/npcs/waypoint_pool.h"
#include "characters/states/character_state_idle.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "features/quests/quest_manager.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "scripting/behaviortree/xml_reader.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_touchable.h"
#include <algorithm>

NPCManager::NPCManager() : waypointPool(New<WaypointPool>()) {
    auto& events = WorldEventManager::Instance();
    events.OnSceneBeforeChangingAsObservable().Subscribe(this, [this](Ref<EventBase>) { OnSceneBeforeChanging(); });
    events.OnScenePrepareAsObservable().Subscribe(this, [this](Ref<EventBase> event) {
        auto args = event->GetParam<Ref<SceneChangedEventArgs>>(0);
        if (args && args->sceneType == SceneType::Town) OnScenePreparing();
    });
}

NPCManager::~NPCManager() = default;

// ---- loading and unloading a town

void NPCManager::Load() {
    // When the player is indoors, the existing slots and paths stay as they are.
    if (!DataManager::Instance().IsOutdoor()) return;
    LoadWaypoints();
    InitializeDataSlots();
}

static std::vector<Vec3> PointsOfSet(const XMLReader::XMLNode& set) {
    std::vector<Vec3> points;
    for (auto* point : set.children)
        points.push_back(
            {point->GetAttributeAsFloat("X"), point->GetAttributeAsFloat("Y"), point->GetAttributeAsFloat("Z")});
    return points;
}

void NPCManager::LoadWaypoints() {
    if (!DataManager::Instance().IsOutdoor()) return;
    std::string name = Format("Maps/Map{0:00}.Npc.xml", GameManager->GetMapType());
    auto file = ResourceHelper::Load<TextAsset>(E_BUNDLE_TYPE::GameData, /*bundleNumber=*/-1, name);
    // A map without this file only lacks paths. Load goes on and creates the slots.
    if (!file) return DCon::LogWarning("Cannot load resource: Name={0}", name);
    AddWaypoints(file->text);
}

void NPCManager::AddWaypoints(const std::string& xml) {
    // The paths are stored under this room ID. NpcData looks them up with the InteriorRefID of the
    // current scene.
    constexpr int32_t outdoors = 0;
    XMLReader reader;
    reader.Parse(xml);
    for (auto* set : reader.GetRootNode().children)
        Guard("a set of waypoints", [&] {
            std::string group = set->GetAttribute("Group", "Group", /*defaultVal=*/"fixed");
            // Sets without points are left out, because users of a path read its first point
            // without checking.
            if (!set->children.empty())
                waypointPool->Add(group, outdoors, set->GetAttributeAsInt("ID"), PointsOfSet(*set));
        });
    waypointPool->CheckValidityAll(outdoors);
}

void NPCManager::InitializeDataSlots() {
    dataSlots.clear();
    // An inactive row gets no slot, so GetData finds nothing for it and no agent is registered.
    for (auto [id, row] : Table<Blueprint::Npc>())
        if (row->Active) dataSlots[id] = New<NpcData>(InstanceID{IdentifierType::Npc, id}, row);
}

// The slots must be filled first, since agents are made only for the NPCs in them.
void NPCManager::RegisterAgents() {
    for (auto& [id, data] : dataSlots) AgentManager::Instance().AddAgent(data->npcRef);
}

void NPCManager::UnloadTown(bool) {
    // The list is emptied before the loop, because destroying an NPC makes it call RemoveNPC,
    // which must not change the list being walked through.
    for (auto& npc : std::exchange(npcs, {})) Unplace(npc);
    for (auto& [id, data] : dataSlots) Unplace(data->npc); // a sailor without a seat isn't in `npcs`
    dataSlots.clear();
    // Cleared last, because Unplace still returns paths to the pool.
    waypointPool->Clear();
}

// ---- finding NPCs

Ref<NpcData> NPCManager::GetData(InstanceID id) const { return At(dataSlots, int32_t(id.No)); }

Ptr<NPC> NPCManager::GetNPC(InstanceID id) const {
    for (auto& npc : npcs)
        if (auto data = npc->GetNpcData(); data && data->id == id) return npc;
    return nullptr;
}

Ptr<NPC> NPCManager::GetNPC(int32_t npcRefID) const { return GetNPC(InstanceID{IdentifierType::Npc, npcRefID}); }

Vec3 NPCManager::GetOutdoorSpawnLoc(int32_t id) const {
    auto data = At(dataSlots, id);
    if (!data || !data->allocatedWaypoints) return {};
    Vec3 first = data->allocatedWaypoints->data.at(0);
    // Converts a path point to world axes, where the second ground coordinate is z: (12, 30)
    // becomes (12, 0, 30). The height is always 0.
    return {first.x, 0, first.y};
}

static bool CanBeMet(const NPC& npc) {
    // NPCs of the town stay in the list while the player is in a building. Their coordinates could
    // match a place in the room, so they have to be ruled out here.
    return npc.object->Active() && npc.isOutdoor == DataManager::Instance().IsOutdoor();
}

Ptr<NPC> NPCManager::FindNearestWithin(Vec2 position, float distance) const {
    Ptr<NPC> nearest;
    for (auto& npc : npcs) {
        float own = Length(npc->currentPosition - position);
        if (own >= distance || !CanBeMet(*npc)) continue;
        // Each hit narrows the limit. Starting from 15, an NPC at 9 is taken, and one at 12 is
        // then skipped. An NPC exactly at the limit doesn't count, so of two equally near ones the
        // first is returned.
        distance = own;
        nearest = npc;
    }
    return nearest;
}

Ptr<NPC> NPCManager::FindNearestNPC(Vec2 position) const { return FindNearestWithin(position, /*distance=*/15); }

bool NPCManager::IsExistNearNPC(Vec2 position, float distance) const {
    return bool(FindNearestWithin(position, distance));
}

bool NPCManager::IsGridOccupied(int gridX, int gridY) const {
    return std::ranges::any_of(
        npcs, [&](auto& npc) { return npc->CurrentGridPos() == GridPos(gridX, gridY) && CanBeMet(*npc); });
}

// ---- the NPCs' characters

static Ptr<NPC> BuildNpcFigure(const NpcData& data) {
    auto& row = *data.npcRef;
    auto object = SceneObject::Create(row.BoneName + " character", GameManager->Scene->CharacterGroup);
    auto npc = object->Add<NPC>();
    object->Add<Identity>()->Set(data.id, row.ID);
    object->Add<Talk>();
    npc->InitBones(row.BoneName, row.Gender);
    auto animSets = OrEmpty(row.AnimSets);
    npc->InitAnimation({animSets.begin(), animSets.end()});
    npc->walkSpeed = data.WalkSpeed();
    npc->runSpeed = data.RunSpeed();
    // Place fetches the widget holder and the shadow without checking for them, so each figure
    // needs both.
    object->Add<CharacterWidgetHolder>();
    object->Add<CharacterShadow>();
    object->Add<TraitRoutineQ>();
    object->Add<TraitTouchable>();
    return npc;
}

Ptr<NPC> NPCManager::CreateNPC(int32_t npcRefID, InstanceID interiorID, Ref<NpcData> data, bool immediatePartsLoading) {
    auto row = Row<Blueprint::Npc>(npcRefID);
    if (!row) {
        DCon::LogWarning("Doesn't exist npc id");
        return nullptr;
    }
    InstanceID id{IdentifierType::Npc, npcRefID};
    // Without data, a temporary NpcData supplies the outfit and the speeds. The NPC itself is then
    // given null below, which marks it as a model without an agent.
    auto described = data ? data : New<NpcData>(id, row);
    described->id = id;
    described->npcRef = row;
    auto npc = described->npc = BuildNpcFigure(*described);
    npc->SetNpcData(data);
    npc->isOutdoor = interiorID == InstanceID::InvalidID;
    // Undefined means that no movement has been chosen yet. Start turns it into Fixed unless
    // ResetMove has set another type by then.
    npc->moveType = CharacterBase::MoveType::Undefined;
    npc->ImmediatePartsLoading = immediatePartsLoading;
    CharacterHelper::ApplyOutfit(described->appearence, npc);
    return npc;
}

// The NPC must have data, as its position is read from there. Placing it again is possible,
// because AddNPC ignores a character that is already in the list.
void NPCManager::Place(Ptr<NPC> npc) {
    auto data = npc->GetNpcData();
    npc->SetActive(true);
    npc->isOutdoor = data->pos.IsOutdoor();
    Vec2 place{data->pos.x, data->pos.y};
    float height = data->pos.height;
    // InvalidHeight stands for an unknown height, which is then measured on the ground at that
    // place.
    if (height == MathFunctions::InvalidHeight)
        height = MathFunctions::GetRaycastHeightByLogicPos(npc->isOutdoor, place, LayerDef::maskForGroundHeight);
    // The measured height goes back into the data, so that data and character agree. This also
    // replaces the waypoints in the data with the position.
    data->SetPosition(place, height, /*angle=*/0);

    npc->StopPathMove(/*lookAtCamera=*/false); // otherwise, the NPC would walk back to where it was sent before
    npc->SetPosition(place);
    npc->SetHeight(height);
    npc->SetAngle(0);
    npc->ForceUpdatePhysics();
    npc->ChangeState(New<CharacterStateIdle>(), /*reset=*/true);
    npc->RandomizeAnimTime();
    npc->Get<CharacterShadow>()->InitShadow();
    AddNPC(npc);

    if (DataManager::Instance().IsInMyTown())
        QuestManager::Instance().UpdateQuestCue(npc);
    else
        npc->Get<CharacterWidgetHolder>()->Despawn(CharacterUI3D::QuestCue);
}

void NPCManager::Unplace(Ptr<NPC> npc) {
    if (!npc) return;
    // Must happen while the NPC still exists, because the path is found through its data.
    ReleaseWaypoints(npc->GetNpcData());
    npc->OnFreeResource();
    DestroyNow(npc->object);
}

void NPCManager::AddNPC(Ptr<NPC> npc) {
    if (std::ranges::find(npcs, npc) == npcs.end()) npcs.push_back(npc);
}

// Only takes the NPC off the list. It isn't destroyed and keeps its path, and the result is null
// if it wasn't on the list.
Ptr<NPC> NPCManager::ReleaseNPC(Ptr<NPC> npc) { return std::erase(npcs, npc) > 0 ? npc : nullptr; }

void NPCManager::ReleaseWaypoints(Ref<NpcData> data) {
    if (data) data->ReleaseWaypoints(*waypointPool);
}

void NPCManager::Teleport(int32_t npcRefID, Ptr<SceneObject> target) {
    auto npc = GetNPC(npcRefID);
    if (!npc) return;
    bool isOutdoor = true;
    Vec3 point = SceneHelper::GetPosInFrontOf(target, /*distance=*/5, isOutdoor);
    // Changes only the character, not its data, so the next ResetMove brings back the type that
    // the data says.
    npc->moveType = CharacterBase::MoveType::Follow;
    npc->SetPosition(MathFunctions::GetLogicPosByPhysicPos(isOutdoor, point));
    npc->SetHeight(MathFunctions::GetWorldHeightByPhysicPos(isOutdoor, point));
    npc->ForceUpdatePhysics();
}

void NPCManager::ApplyQualitySetting() {
    for (auto& npc : npcs) npc->Get<CharacterShadow>()->InitShadow();
}

// ---- the sailor

Ptr<NPC> NPCManager::SpawnSailor(Ptr<SceneObject> seat, Ref<CharacterState> state) {
    auto slot = At(dataSlots, SailorID);
    if (!slot) return nullptr;
    // The sailor is built once and reused on later calls. He gets an NpcData of his own with the
    // slot's ID and row, so positions that he writes back don't reach the slot.
    if (!slot->npc)
        slot->npc = CreateNPC(SailorID, InstanceID::InvalidID, New<NpcData>(slot->id, slot->npcRef),
            /*immediatePartsLoading=*/true);
    PlaceOnRaft(slot->npc, seat, state);
    return slot->npc;
}

bool NPCManager::PlaceOnRaft(Ptr<NPC> npc, Ptr<SceneObject> seat, Ref<CharacterState> state) {
    npc->isOutdoor = true;
    npc->SetActive(seat->Active());
    // With an inactive seat, the sailor is hidden and not added to the list, but the slot still
    // refers to him. UnloadTown finds him there.
    if (!seat->Active()) return false;
    npc->object->SetParent(seat);
    // Position and rotation are relative to the parent, so they are reset after SetParent to put
    // him exactly on the seat.
    npc->object->position = {};
    npc->object->rotation = {};
    npc->ChangeState(state, /*reset=*/true);
    AddNPC(npc);
    return true;
}
