/*
 * Fills the aquarium's room with fish, NPC visitors, helper signs and feed when it loads, and
 * takes visitors and signs away when it is freed. What is shown comes from lData, and the places
 * for fish, signs and feed come from indoorAquarium, which OnLoad has to set before it spawns
 * anything. VisitorList in lData links SpawnVisitors to DespawnVisitors, which finds there the
 * agents to send back. SpawnHelper hands over to a routine that waits for the feeding clip and
 * then lets UpdateFeed show or hide the feed.
 */
#include "world/interiors/aquarium_interior_controller.h"
#include "characters/agents/nt_agent_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/physics/collider.h"
#include "foundation/math/random.h"
#include "protocol/dweller.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "world/fish/aqua_fish_manager.h"
#include "world/interiors/indoor_aquarium.h"
#include "world/objects/identity.h"
#include "world/objects/thing_marks.h"

AquariumInteriorController::AquariumInteriorController(Ref<AquariumInteriorData> data)
    : InteriorController(data->InteriorId, Room::Of(*data->BuildingInteriorRef)), lData(data) {}

void AquariumInteriorController::OnLoad() {
    InteriorController::OnLoad();
    indoorAquarium = GetSceneObject()->Get<IndoorAquarium>();
    indoorAquarium->SetCurrentGrade(lData->BuildingInteriorRef->Grade);
    guidebook = GetSceneObject()->Find("Guidebook");
    guidebook->GetOrAdd<Identity>()->Set(InstanceID{IdentifierType::AquariumTool, 0}, 0);

    SpawnFishes();
    SpawnVisitors();
    SpawnHelper(Habitat::River);
    SpawnHelper(Habitat::Sea);
}

void AquariumInteriorController::OnFree() {
    DespawnVisitors();
    DespawnHelper(Habitat::River);
    DespawnHelper(Habitat::Sea);
    InteriorController::OnFree();
}

void AquariumInteriorController::ActiveCamera(Habitat habitat) {
    // The pointer is null until OnLoad has run, so earlier camera calls do nothing.
    if (indoorAquarium) indoorAquarium->ActiveCamera(habitat, lData->BuildingInteriorRef->Grade);
}

void AquariumInteriorController::DeactiveCamera() {
    if (indoorAquarium) indoorAquarium->DeactiveCamera();
}

// ---- fish

void AquariumInteriorController::SpawnFishes() {
    // Guard wraps one fish at a time, not the whole loop, so that trouble with one fish stays
    // separate from the others.
    for (auto& fish : OrEmpty(lData->FishList)) Guard("a fish of the aquarium", [&] { SpawnFish(fish); });
}

void AquariumInteriorController::SpawnFish(Ref<Orvo::Fish> fish) {
    AquaFishManager::Instance().Spawn(fish, indoorAquarium->CurrentBoundary(fish->Habitat));
}

void AquariumInteriorController::DespawnFish(int64_t fishID) {
    AquaFishManager::Instance().Despawn({IdentifierType::AquaFish, fishID});
}

// ---- visitors

static std::vector<Ref<VisitorData>> PickVisitors(const Blueprint::Aquarium& aquarium) {
    std::vector<Ref<VisitorData>> visitors;
    // Candidates are NPCs whose default state is the one that DespawnVisitors sets, so sending
    // them back returns them to their default.
    for (auto [id, npc] : Table<Blueprint::Npc>())
        if (npc->DefaultAgentState == VisitorData::AgentStateWhileAway) visitors.push_back(New<VisitorData>(id));
    int candidates = int(visitors.size());
    // With a VisitorMin of 2, a VisitorMax of 5 and 3 candidates, the bounds are 2 and 3. With 1
    // candidate they are 2 and 1, and the clamp below brings the count down to at most 1.
    int count = Random::Range(int(aquarium.VisitorMin), std::min<int>(aquarium.VisitorMax, candidates));
    // Shuffling everything and then cutting off the tail picks at random without choosing an NPC
    // twice.
    std::ranges::shuffle(visitors, Random::generator->bits);
    // The count must not exceed the candidates, because resize would then append null references,
    // which SpawnVisitors dereferences.
    visitors.resize(size_t(std::clamp(count, 0, candidates)));
    return visitors;
}

static void ChangeStateOfVisitor(const VisitorData& visitor, const std::string& state) {
    // An NPC without an agent is skipped here, but stays in the list and keeps its coins.
    if (auto agent = NTAgentHelper::GetAgent(visitor.NpcRef->ID))
        NTAgentHelper::ChangeStateOnceInitialized(agent, state);
}

void AquariumInteriorController::SpawnVisitors() {
    // This also forgets whom DespawnVisitors should send back, so call that first if visitors are
    // present.
    lData->VisitorList.clear(); // the coins are divided again, among new NPCs
    int coinsLeft = lData->CoinsEarned();
    // The list is already empty here, so a visited town or too few coins leaves no visitors from
    // an earlier call.
    if (!DataManager::Instance().IsInMyTown() || coinsLeft < VisitorData::FewestCoins) return;
    lData->VisitorList = PickVisitors(*lData->BuildingInteriorRef);
    for (auto& visitor : lData->VisitorList) {
        // If FewestCoins were 10 and 25 coins were earned, a first draw of 18 would leave 7, and
        // the next visitor would draw nothing.
        if (coinsLeft >= VisitorData::FewestCoins) visitor->Coin = Random::Range(VisitorData::FewestCoins, coinsLeft);
        coinsLeft -= visitor->Coin;
        ChangeStateOfVisitor(*visitor, "AquariumVisitor_Default");
    }
    // The rest goes to the first visitor, so the visitors' coins add up to exactly what was
    // earned: in the example above, 18 + 7 = 25 for the first.
    if (!lData->VisitorList.empty()) lData->VisitorList.front()->Coin += coinsLeft;
}

void AquariumInteriorController::DespawnVisitors() {
    for (auto& visitor : lData->VisitorList) ChangeStateOfVisitor(*visitor, VisitorData::AgentStateWhileAway);
}

// ---- feeding

Ptr<SceneObject>& AquariumInteriorController::HelperWidget(Habitat habitat) {
    return habitat == Habitat::Sea ? seaHelperWidget : riverHelperWidget;
}

void AquariumInteriorController::SpawnHelper(Habitat habitat) {
    auto feeding = indoorAquarium->CurrentTank(habitat)->feedAnim;
    if (auto helper = lData->HelperOf(habitat))
        ShowProfileSign(HelperWidget(habitat), helper, feeding->object, {.isOutdoor = false});
    else
        DespawnHelper(habitat);
    // The routine starts with or without a helper, because the feed has to be brought up to date
    // in both cases. If no clip is playing, it goes on to UpdateFeed without yielding.
    indoorAquarium->StartRoutine(UpdateFeedAfter(feeding, habitat));
}

void AquariumInteriorController::DespawnHelper(Habitat habitat) { RemoveMark(HelperWidget(habitat)); }

Routine AquariumInteriorController::UpdateFeedAfter(Ptr<ClipPlayer> feeding, Habitat habitat) {
    while (feeding->IsPlaying()) YIELD();
    UpdateFeed(habitat);
}

void AquariumInteriorController::UpdateFeed(Habitat habitat) {
    // The owner never sees the feed, even when the fish need it.
    bool mayFeed = !DataManager::Instance().IsInMyTown() && lData->NeedsFeed(habitat);
    indoorAquarium->CurrentTank(habitat)->feedObj->SetActive(mayFeed);
}
