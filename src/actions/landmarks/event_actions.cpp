// Actions for the landmarks of events: the bingo board, the capsule machine, the roulette, the season's tent, and the
// statues of achievements, of fame and of the world event.
#include "actions/buildings/building_actions.h"
#include "actions/landmarks/level_refusal.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "features/achievements/achieve_widget.h"
#include "features/bingo/bingo_widget.h"
#include "features/events/event_shop_widget.h"
#include "features/events/global/global_event_widget.h"
#include "features/gacha/gacha_widget.h"
#include "features/rankings/ranking_widget.h"
#include "protocol/dweller.h"
#include "protocol/goal_event.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/objects/identity.h"

namespace {
using Blueprint::PermitActionType;

// Opens a landmark's screen if the player owns the town and their level is high enough.
void OpenFromLevel(const UIContextActionButton& landmark, PermitActionType permit, const std::string& nameKey,
    const std::string& screen, GUIViewOption options) {
    // Visitors skip the level check and get only the touch effect. For an owner below the level,
    // RefuseBelowLevel returns true, and neither the effect nor the screen follows.
    bool isOwner = DataManager::Instance().IsInMyTown();
    if (isOwner && RefuseBelowLevel(landmark.target(), permit, nameKey)) return;
    BuildingActions::PlayTouchVFX(landmark);
    if (isOwner) UIManager::Instance().ChangeToGUIView(screen, options);
}

class RouletteActionSelect final : public TargetActionBaseWithNew<RouletteActionSelect> {
public:
    RouletteActionSelect() : TargetActionBaseWithNew(ActionButtonID::RouletteSelect) {}

    void Run() override {
        // The screen is named by a literal, not by a widget's Id as for the capsule machine and
        // the bingo board, so the compiler can't catch a wrong name.
        OpenFromLevel(
            *Context(), PermitActionType::Roulette, "FieldProp_Roulette", "Roulette Widget", GUIViewOption::Default);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Roulette) SetActionRunAsDefault();
    }
};

class GachaActionSelect final : public TargetActionBaseWithNew<GachaActionSelect> {
public:
    GachaActionSelect() : TargetActionBaseWithNew(ActionButtonID::GachaSelect) {}

    void Run() override {
        OpenFromLevel(*Context(), PermitActionType::Gacha, "FieldProp_Gacha", GachaWidget::Id, GUIViewOption::Default);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Gacha) SetActionRunAsDefault();
    }
};

class BingoActionSelect final : public TargetActionBaseWithNew<BingoActionSelect> {
public:
    BingoActionSelect() : TargetActionBaseWithNew(ActionButtonID::BingoSelect) {}

    void Run() override {
        // Unlike the roulette and the capsule machine, this screen opens with the HUD option.
        OpenFromLevel(*Context(), PermitActionType::Bingo, "FieldProp_Bingo", BingoWidget::Id, GUIViewOption::HUD);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::BingoBoard) SetActionRunAsDefault();
    }
};

// Tells whether the tap is on an NPC in the player's own town whose table row lists the TicketShop
// action. The row is looked up only for such an NPC, and a missing row or an empty list gives
// false.
bool IsTicketSeller(const InputTarget& tap) {
    auto npc = tap.IsOfKindInOwnTown(IdentifierType::Npc) ? Row<Blueprint::Npc>(tap.identity->refID) : nullptr;
    return npc && std::ranges::count(OrEmpty(npc->ActionStrings), Blueprint::Action::TicketShop);
}

// Opens the season's shop. A tap on the shop's tent does this directly; the shopkeeper offers a button for it.
class EventShopActionSelect final : public TargetActionBaseWithNew<EventShopActionSelect> {
public:
    EventShopActionSelect() : TargetActionBaseWithNew(ActionButtonID::TicketShop) {}

    void Run() override {
        // The tent takes taps in every town, so a visitor can get here. For them the tap just
        // clears the selection.
        if (!DataManager::Instance().IsInMyTown()) return UIManager::Instance().DeselectObject();
        // Decide doesn't look at the season, so the tent and the shopkeeper still respond when no
        // event is open. The player then gets an alert.
        if (DataManager::Instance().MyAvatar->FindOpendSeasonEvent())
            UIManager::Instance().ChangeToGUIView<EventShopWidget>(
                GUIViewOption::Default, [](auto screen) { screen->seasonEvent = true; });
        else
            WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NotEventTime");
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Tent)
            SetActionRunAsDefault();
        else if (IsTicketSeller(tap))
            SetActionActive();
    }
};

class GlobalEventStatueSelect final : public TargetActionBaseWithNew<GlobalEventStatueSelect> {
public:
    GlobalEventStatueSelect() : TargetActionBaseWithNew(ActionButtonID::GlobalEventStatuesSelect) {}

    void Run() override {
        // OpenEvent may end with an alert instead of the screen. The touch effect follows either
        // way, and visitors get it too.
        if (DataManager::Instance().IsInMyTown()) OpenEvent();
        BuildingActions::PlayTouchVFX(*Context());
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::GlobalEventStatue) SetActionRunAsDefault();
    }

    // Refuses in this order: no event or its rewards have expired, level too low, event over with
    // nothing for this player to collect. Only the first that applies is shown, so a low-level
    // player hears about the level even if the event is over.
    static void OpenEvent() {
        auto& me = *DataManager::Instance().MyAvatar;
        auto& widgets = WidgetManager::Instance();
        // The exact moment of RewardExpireAt still counts as in time: if it is 1000, a clock at
        // 1000 passes and one at 1001 is refused. The null check must come first, as there may be
        // no event.
        if (!me.WorldActionEvent || me.WorldActionEvent->RewardExpireAt < ServerClock->Now())
            return widgets.Alert(AlertMessageType::Prohibition, "WorldAction_No_Schedule");
        if (!me.IsEnableGlobalEvent())
            return widgets.AlertWithString(AlertMessageType::Info,
                StringUtil::GetUIString("WorldAction_Level_Limit", std::to_string(me.GetWorldEventLevelLimit())));
        bool isOver = me.IsGlobalEventCollectMode();
        // Once the event is over, the screen opens only for a player with a reward to collect.
        // Before that, rewards aren't asked about.
        if (isOver && !me.IsEnableCollectGlobalEventReward())
            return widgets.Alert(AlertMessageType::Prohibition, "WorldAction_EndAt_Progress");
        // Both modes are copied into the callback, so the screen gets the same isOver that was
        // checked above.
        UIManager::Instance().ChangeToGUIView<GlobalEventWidget>(
            GUIViewOption::Default, [isOver, isAdvert = me.IsGlobalEventADMode()](auto screen) {
                screen->isCollectRewardMode = isOver;
                screen->isADMode = isAdvert;
            });
    }
};

class AchievementSelect final : public TargetActionBaseWithNew<AchievementSelect> {
public:
    AchievementSelect() : TargetActionBaseWithNew(ActionButtonID::Achievement) {}
    void Run() override { UIManager::Instance().ChangeToGUIView<AchieveWidget>(GUIViewOption::Default); }

private:
    void Decide(const InputTarget& tap) override {
        // Visitors are turned away here, so Run needs no town check. The statues of fame and of
        // the world event take the tap in every town and check in Run.
        if (tap.idType() == IdentifierType::AchievementStatue && DataManager::Instance().IsInMyTown())
            SetActionActive();
    }
};

class FameStatueSelect final : public TargetActionBaseWithNew<FameStatueSelect> {
public:
    FameStatueSelect() : TargetActionBaseWithNew(ActionButtonID::FameStatue) {}

    void Run() override {
        constexpr int OpenLevel = 6;
        // At level 5, or in another player's town, the tap gives only the touch effect and no
        // message. From level 6, the owner sees the rankings.
        if (DataManager::Instance().IsInMyTown() && DataManager::Instance().MyAvatar->Level >= OpenLevel)
            UIManager::Instance().ChangeToGUIView<RankingWidget>(
                GUIViewOption::Default, [](auto rankings) { rankings->SetFameRankingMode(); });
        BuildingActions::PlayTouchVFX(*Context());
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::FameStatue) SetActionRunAsDefault();
    }
};
}
// The classes above are in an unnamed namespace, so they can be registered only from this file.
TARGET_ACTION(RouletteActionSelect, 62)
TARGET_ACTION(GachaActionSelect, 63)
TARGET_ACTION(BingoActionSelect, 64)
TARGET_ACTION(EventShopActionSelect, 71)
TARGET_ACTION(FameStatueSelect, 87)
TARGET_ACTION(GlobalEventStatueSelect, 91)
TARGET_ACTION(AchievementSelect, 95)
