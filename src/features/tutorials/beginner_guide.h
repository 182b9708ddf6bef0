#pragma once
#include "core/events/event_manager.h"
#include "engine/object/component.h"
#include "engine/object/date_time.h"

class ArrowWidget;

// Points a new player at what waits for him: after some seconds of rest at a main quest that is offered or done, and after
// half a minute at the first thing in his town, or else at the quest that he is on. The arrow goes when nothing waits there
// any more. For news of a quest it brings back the quest panel, if the player has put that away.
//   if (auto guide = BeginnerGuide::GetBeginnerGuide()) guide->OnClickFarm();
class BeginnerGuide final : public Component, public EventListener {
public:
    // In the order in which they are tried.
    NESTED_ENUM(E_BEGINNER_GUIDE, UNDEFINED, MAIN_QUEST_NEWS, BOARD_ORDER_COLLECT, BOARD_ORDER_SUPPLY, FACTORY_COLLECT,
        CROP_HAVEST, LIVESTOCK_COLLECT, CROP_SEED, LIVESTOCK_FEED, ACHIEVEMENT_STATUE, MAIN_QUEST_GOAL)

    static void SpawnBeginnerGuide(); // at home, up to the level BeginnerGuideLevel, unless a tutorial is due
    static void DestroyBeginnerGuide();
    static Ptr<BeginnerGuide> GetBeginnerGuide(); // null while there is none

    // The player acts: the arrow goes, and the time begins anew. All but the first only when it points at such a thing.
    void OnClickTarget();
    void OnClickBoardOrder();
    void OnClickFarm();
    void OnClickRanch(int64_t ranchId);
    void OnClickAchievement();

    void Update() override;
    void OnDisable() override { HideArrow(); }
    bool OnMessage(Ref<EventBase> msg) override;

private:
    void Search(DateTime now);
    bool IsArrowInPlace() const;
    bool PointsAtQuest() const;
    void ShowArrow();
    void HideArrow();

    DateTime lastTouch, nextSearch; // by the device's clock
    E_BEGINNER_GUIDE currentType = E_BEGINNER_GUIDE::UNDEFINED;
    Ptr<SceneObject> pointedAt;
    Ptr<ArrowWidget> arrowWidget;
};
