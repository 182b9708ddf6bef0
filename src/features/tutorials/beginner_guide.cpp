/*
 * Looks for something that waits for the player, about once a second, and keeps one arrow on it
 * until it is dealt with. Update drives this: without an arrow it tries the hints in enum order,
 * and with one it checks that the target still waits. FindWaiting serves both cases by turning a
 * hint into a scene object. The click methods and any state other than Normal go through
 * OnClickTarget, which hides the arrow and restarts the quiet time in lastTouch. World events
 * enable the guide outdoors in the player's own town, and remove it once the player's level is too
 * high.
 */
#include "features/tutorials/beginner_guide.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"
#include "features/factory/factory_complete_widget.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_news_widget.h"
#include "features/quests/quest_widget.h"
#include "protocol/ranch.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/board_order_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "world/cached_scene_objects.h"
#include "world/landmarks/reward_props.h"
#include "world/objects/identity.h"
#include "world/scene/ground.h"
#include <ranges>

COMPONENT(BeginnerGuide, Component)

namespace {
using Hint = BeginnerGuide::E_BEGINNER_GUIDE;

struct TheGuide final : Obj {
    // Nothing here resets this pointer when the guide is destroyed. Spawning and the getter depend
    // on it reading as null from then on.
    Ptr<BeginnerGuide> guide;
};

PerGame<TheGuide> theGuide;

bool IsBeginner(int level) {
    // The limit is inclusive: if it is 10, a player at level 10 still gets the guide.
    return level <= BlueprintStorage::GetConstantInt(Blueprint::ConstantType::BeginnerGuideLevel);
}

// ---- what is waiting for the player

Ptr<SceneObject> ThingWith(InstanceID id) {
    // A model without an object in the town gives null, and the search then passes over it.
    auto thing = PlaceableKind::Of(id.Type)->Find(id.No);
    return thing ? thing->GetSceneObject() : nullptr;
}

bool HasBird(Ptr<SceneObject> statue) {
    auto landmark = statue ? statue->GetInChildren<AchievementStatue>() : nullptr;
    return landmark && landmark->HasBird();
}

// Returns `preferred` if `waits` is true for its model. Otherwise, returns the scene object of the first model for
// which it is true, or null.
template<class Models, class Waits>
Ptr<SceneObject> FirstWaiting(IdentifierType kind, Models&& models, Ptr<SceneObject> preferred, Waits waits) {
    Ptr<SceneObject> first;
    for (auto& [number, model] : models) {
        auto thing = waits(*model) ? ThingWith({kind, number}) : nullptr;
        // Keeps the arrow from jumping. If farms 1 and 3 both wait and the arrow is on 3, the
        // result is 3. Returning 1 would make Update think that the target is done, and hide the
        // arrow.
        if (thing && thing == preferred) return thing;
        if (!first) first = thing;
    }
    return first;
}

bool CanFeed(const RanchData& ranch) {
    int feed = DataManager::Instance().MyAvatar->GetStuffCount(ranch.FeedRefID());
    // One unit of feed is enough, however many animals are hungry. With none in stock, the ranch
    // isn't suggested, because the player couldn't feed anything.
    return feed > 0 && ranch.CalcHungryLivestockCount() > 0;
}

bool HasQuestNews() {
    auto quest = QuestManager::Instance().MainQuestData;
    return quest && (quest->IsOpenable() || quest->IsClosable());
}

// Returns true if the player has closed the panel with its own button. Nothing else hides it in normal play.
bool IsQuestPanelClosed() {
    auto panel = WidgetManager::Instance().Get<QuestWidget>();
    // A panel that can't be found doesn't count as closed.
    return panel && !panel->IsExpanded();
}

// Returns the main quest's slot in the quest panel. Returns null if the slot is hidden, or if quest news is shown where
// the arrow would be.
Ptr<SceneObject> MainQuestSlot() {
    auto panel = WidgetManager::Instance().Get<QuestWidget>();
    auto news = WidgetManager::Instance().Get<QuestNewsWidget>();
    if (news && news->IsExpanded()) return nullptr;
    auto slot = panel && panel->IsExpanded() ? panel->mainQuestSlot->object : nullptr;
    return slot && slot->Active() ? slot : nullptr;
}

// Returns an object that is waiting for what `hint` suggests: `preferred` if possible, otherwise the first one. Returns
// null if there is none.
Ptr<SceneObject> FindWaiting(Hint hint, Ptr<SceneObject> preferred) {
    using enum IdentifierType;
    auto& data = DataManager::Instance();
    auto board = data.MyAvatar->BoardOrder;
    auto quest = QuestManager::Instance().MainQuestData;
    auto ground = GameManager->Scene->GetGround();
    switch (hint) {
    case Hint::MAIN_QUEST_NEWS: return HasQuestNews() ? MainQuestSlot() : nullptr;
    case Hint::BOARD_ORDER_COLLECT:
        return board->IsIdle() && board->GetDeliveredOrder() ? ground->hotAirBalloon : nullptr;
    case Hint::BOARD_ORDER_SUPPLY:
        return board->IsIdle() && board->GetDeliverableOrder(data.MyAvatar) ? ground->orderBoard : nullptr;
    case Hint::FACTORY_COLLECT:
        // The order is reversed, so without a preferred factory the last one in the collection
        // that has a finished product is chosen.
        return FirstWaiting(Factory, data.Factories | std::views::reverse, preferred,
            [](auto& factory) { return factory.HasCompleteProduct(); });
    case Hint::CROP_HAVEST:
        return FirstWaiting(
            Farm, data.Farms, preferred, [](auto& farm) { return farm.HasCrop() && farm.CanHarvest(); });
    case Hint::LIVESTOCK_COLLECT:
        return FirstWaiting(
            Ranch, data.Ranches, preferred, [](auto& ranch) { return ranch.CalcLivestockCountHasProduct() > 0; });
    case Hint::CROP_SEED: return FirstWaiting(Farm, data.Farms, preferred, [](auto& farm) { return !farm.HasCrop(); });
    case Hint::LIVESTOCK_FEED: return FirstWaiting(Ranch, data.Ranches, preferred, CanFeed);
    case Hint::ACHIEVEMENT_STATUE: return HasBird(ground->achievementStatue) ? ground->achievementStatue : nullptr;
    case Hint::MAIN_QUEST_GOAL: return quest && quest->IsOpened() ? MainQuestSlot() : nullptr;
    // UNDEFINED ends up here, so the search in ShowNextHint simply moves past it.
    default: return nullptr;
    }
}
}

// ---- creation and removal

void BeginnerGuide::SpawnBeginnerGuide() {
    auto& data = DataManager::Instance();
    if (theGuide->guide || !data.IsInMyTown() || !IsBeginner(data.MyAvatar->Level) ||
        UIManager::Instance().HasTutorial())
        return;
    theGuide->guide = SceneObject::Create("Beginner Guide")->Add<BeginnerGuide>();
    // Indoors, the guide is created but disabled. OnMessage enables it when the scene changes to
    // the outdoors.
    theGuide->guide->SetEnabled(data.IsOutdoor());
    WorldEventManager::Instance().AddEventListener(theGuide->guide.get());
}

void BeginnerGuide::DestroyBeginnerGuide() {
    if (theGuide->guide) DestroyNow(theGuide->guide->object);
}

Ptr<BeginnerGuide> BeginnerGuide::GetBeginnerGuide() { return theGuide->guide; }

bool BeginnerGuide::OnMessage(Ref<EventBase> msg) {
    using enum E_WORLD_EVENT;
    auto& data = DataManager::Instance();
    auto event = As<WorldEvent>(msg);
    if (!event) return false;
    if (event->Type() == SCENE_CHANGED || event->Type() == TOWN_CONFIGURED)
        SetEnabled(data.IsInMyTown() && data.IsOutdoor());
    // This can destroy the object whose method is running, so no member may be used after it.
    if (event->Type() == PLAYER_LEVEL_UP && !IsBeginner(event->GetParam<int16_t>(0))) DestroyBeginnerGuide();
    return false;
}

// ---- the arrow

void BeginnerGuide::Update() {
    constexpr double SecondsBetweenSearches = 1;
    auto& ui = UIManager::Instance();
    const bool menuIsOpen = ui.ActionCtrl->IsButtonActive();
    // This runs in every frame while another state is active, so lastTouch keeps moving and the
    // quiet time counts from the return to Normal.
    if (ui.GetCurrentState() != UIState::Normal || (menuIsOpen && PointsAtQuest())) return OnClickTarget();
    const DateTime now = LocalClock::Now();
    // An open menu only pauses the search. It doesn't restart the quiet time, and an arrow in the
    // town stays.
    if (menuIsOpen || now <= nextSearch) return;
    nextSearch = now + Seconds(SecondsBetweenSearches);
    if (!arrowWidget) return ShowNextHint(now);
    // Checks whether the object is still waiting, because a tap on a bubble doesn't notify this class.
    bool stillWaits = FindWaiting(currentType, pointedAt) == pointedAt;
    // Either case also restarts the quiet time, so the next hint doesn't follow at once.
    if (!IsStillPointing() || !stillWaits) OnClickTarget();
}

void BeginnerGuide::ShowNextHint(DateTime now) {
    constexpr double PeaceBeforeNews = 5, PeaceBeforeAll = 30;
    // MAIN_QUEST_GOAL has to remain the last enumerator, because a hint placed after it would
    // never be tried.
    for (int hint = 0; hint <= int(Hint::MAIN_QUEST_GOAL); ++hint) {
        double peace = Hint(hint) <= Hint::MAIN_QUEST_NEWS ? PeaceBeforeNews : PeaceBeforeAll;
        // Stopping here is right only because the required time never gets shorter along the enum.
        // If the last touch was 12 seconds ago, quest news is still tried, but BOARD_ORDER_COLLECT
        // needs 30 seconds and ends the search.
        if (now <= lastTouch + Seconds(peace)) return;
        if (Hint(hint) == Hint::MAIN_QUEST_NEWS && HasQuestNews() && IsQuestPanelClosed()) {
            WidgetManager::Instance().Show<QuestWidget>(); // the next search points at the quest in it
            return;
        }
        // There is no earlier target to prefer in a new search, so the first waiting object wins.
        pointedAt = FindWaiting(Hint(hint), nullptr);
        if (!pointedAt) continue;
        // The type has to be set before ShowArrow, which uses it to choose the kind of arrow and
        // its position.
        currentType = Hint(hint);
        return ShowArrow();
    }
}

// Returns false if a tip or a shortcut has taken over the arrow, because they all use the same one.
bool BeginnerGuide::IsStillPointing() const { return arrowWidget->IsExpanded() && arrowWidget->Target() == pointedAt; }

bool BeginnerGuide::PointsAtQuest() const {
    return currentType == Hint::MAIN_QUEST_NEWS || currentType == Hint::MAIN_QUEST_GOAL;
}

void BeginnerGuide::ShowArrow() {
    constexpr int FromTheRight = -90;
    constexpr float BesideTheFace = 30;
    // Quest hints point at a slot in the quest panel, the others at an object in the town.
    const char* id = PointsAtQuest() ? ArrowWidget::OnWidget : ArrowWidget::InTown;
    arrowWidget = WidgetManager::Instance().Show<ArrowWidget>(id)->SetTarget(pointedAt);
    if (PointsAtQuest())
        arrowWidget->RotateTo(FromTheRight)->SetDistance(BesideTheFace);
    else if (currentType == Hint::FACTORY_COLLECT) // the arrow stays above the factory's bubble
        arrowWidget->SetOffsetY(FactoryCompleteWidget::HeightOverFactory)
            ->SetDistance(FactoryCompleteWidget::ViewHeight);
}

void BeginnerGuide::HideArrow() {
    // Clearing the member first makes repeated calls harmless: the next one finds no arrow and
    // hides nothing. The old target stays in pointedAt, so UNDEFINED is what tells the click
    // methods that no hint is active.
    auto arrow = std::exchange(arrowWidget, nullptr);
    if (arrow && arrow->Target() == pointedAt) arrow->Hide(); // a tip or a shortcut may be using the arrow now
    currentType = Hint::UNDEFINED;
}

void BeginnerGuide::OnClickTarget() {
    lastTouch = LocalClock::Now();
    HideArrow();
}

void BeginnerGuide::OnClickBoardOrder() {
    if (currentType == Hint::BOARD_ORDER_COLLECT || currentType == Hint::BOARD_ORDER_SUPPLY) OnClickTarget();
}

void BeginnerGuide::OnClickFarm() {
    // A tap on any farm counts, not only on the one under the arrow.
    if (currentType == Hint::CROP_HAVEST || currentType == Hint::CROP_SEED) OnClickTarget();
}

void BeginnerGuide::OnClickRanch(int64_t ranchId) {
    bool pointsAtRanch = pointedAt && (currentType == Hint::LIVESTOCK_COLLECT || currentType == Hint::LIVESTOCK_FEED);
    // Unlike farms, ranches are compared by number, so using another ranch leaves the arrow where
    // it is. The hint type is checked first, so that the number is known to be that of a ranch.
    if (pointsAtRanch && pointedAt->Get<Identity>()->ID().No == ranchId) OnClickTarget();
}

void BeginnerGuide::OnClickAchievement() {
    if (currentType == Hint::ACHIEVEMENT_STATUE) OnClickTarget();
}
