// Actions for the landmarks of guilds: house, storage, notice board, puzzle board, and the landing port of the race.
#include "actions/buildings/building_actions.h"
#include "actions/landmarks/level_refusal.h"
#include "features/guild/guild_notice_widget.h"
#include "features/guild/guild_widget.h"
#include "features/guild/my_guild_info_widget.h"
#include "features/guild/puzzle/puzzle_widget.h"
#include "features/guild/race/guild_race_widget.h"
#include "features/guild/storage/guild_storage_widget.h"
#include "protocol/dweller.h"
#include "protocol/guild_race.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"

namespace {
using Blueprint::PermitActionType;

// Opens the screen if the player is in their own town and their level is high enough for `permit`. Players without a
// guild get an alert instead, except in tutorials.
void OpenForMembers(const char* screen, PermitActionType permit) {
    // Returns without a message in both cases. A caller that wants the player to learn the
    // required level has to call RefuseBelowLevel itself.
    if (!DataManager::Instance().IsInMyTown() || !BlueprintStorage::CheckActionPermitLevel(permit)) return;
    if (GuildData::Mine()->HasJoinGuild() || UIManager::Instance().IsTutorialMode())
        UIManager::Instance().ChangeToGUIView(screen, GUIViewOption::Default);
    else
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_No_Guild");
}

// Used for visitors, who see the guild of the town's owner and not their own. A GuildId below 1
// means that the owner has no guild: 0 leads to the alert, 12 opens the card of guild 12.
void OpenGuildOf(const ResidentData& owner) {
    if (owner.GuildId < 1)
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NoGuild");
    else
        MyGuildInfoWidget::ShowGuild(owner.GuildId);
}

// Base of the actions for the guild's landmarks, which only differ in what a tap does.
template<class Action, IdentifierType thing, ActionButtonID button>
class GuildThingSelect : public TargetActionBaseWithNew<Action> {
public:
    // The base class depends on the template parameter `Action`, so it is named in full here, and
    // Decide needs `this->` to find the inherited method.
    GuildThingSelect() : TargetActionBaseWithNew<Action>(button) {}

private:
    // Checks the type and not the town, so taps in other players' towns also reach Run. Each Run
    // has to handle visitors itself.
    void Decide(const InputTarget& tap) final {
        if (tap.idType() == thing) this->SetActionRunAsDefault();
    }
};

// At home this leads to the player's own guild screen, and elsewhere to the guild of the town's
// owner.
class GuildHouseActionSelect final
    : public GuildThingSelect<GuildHouseActionSelect, IdentifierType::GuildHouse, ActionButtonID::GuildHouseSelect> {
public:
    void Run() override {
        bool isHome = DataManager::Instance().IsInMyTown();
        // Comes before the touch effect, because a refusal plays its own effect and keeps the
        // house selected for the notice. Visitors skip the level check.
        if (isHome && RefuseBelowLevel(Context()->target(), PermitActionType::Guild, "FieldProp_GuildHouse")) return;
        BuildingActions::PlayTouchVFX(*Context());
        // Membership isn't checked here, unlike in OpenForMembers, so players without a guild get
        // this screen too.
        if (isHome)
            UIManager::Instance().ChangeToGUIView<GuildWidget>(GUIViewOption::Default);
        else
            OpenGuildOf(*DataManager::Instance().Resident);
    }
};

// Opens the race's screen. If no race is scheduled, or its result is still being calculated, shows an alert instead.
void OpenRace() {
    auto& me = *DataManager::Instance().MyAvatar;
    // Stays null as long as nothing prevents opening the screen.
    const char* refusal = nullptr;
    // The order matters, because a missing schedule is reported before the state of the race is
    // looked at. The second case needs all three conditions: the race is over, there are 0 result
    // records, and the cached reward data is still current. With 1 record, or once the cache time
    // has expired, the screen opens.
    if (!me.GuildRace->GetCurrentGuildRaceSchedule())
        refusal = "GuildRace_Alert_NoSchedule";
    else if (me.GuildRace->IsExpiredRace() && Count(me.GuildRaceReward->ResultRecordList) == 0 &&
             !me.GuildRaceReward->IsExpiredCacheTime())
        refusal = "GuildRace_CalculateNotice";
    if (refusal) return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, refusal);
    // Repeats the checks for town, level and guild that the landing port has already made, so for
    // its callers this goes straight to the screen.
    OpenForMembers(GuildRaceWidget::Id, PermitActionType::GuildPuzzle);
}

// Splits the taps in two: members at home go through the checks of the race, and everyone else
// goes straight to OpenForMembers.
class GuildRaceLandingPortActionSelect final : public GuildThingSelect<GuildRaceLandingPortActionSelect,
                                                   IdentifierType::GuildRaceLandingPort, ActionButtonID::GuildRace> {
public:
    void Run() override {
        BuildingActions::PlayTouchVFX(*Context());
        // The permit is the one for the guild puzzle, which the puzzle board uses as well, so both
        // landmarks open at the same level.
        const bool isOpen = DataManager::Instance().IsInMyTown() &&
                            BlueprintStorage::CheckActionPermitLevel(PermitActionType::GuildPuzzle);
        // For players without a guild, the alert about the missing guild takes precedence over
        // those about the race. In a tutorial, they get the screen without any check of the
        // schedule. Visitors and players below the level see just the touch effect.
        if (isOpen && GuildData::Mine()->HasJoinGuild())
            OpenRace();
        else
            OpenForMembers(GuildRaceWidget::Id, PermitActionType::GuildPuzzle); // alerts players without a guild
    }
};

// In another town, or below the level, the touch effect is the whole response.
class GuildPuzzleSelect final
    : public GuildThingSelect<GuildPuzzleSelect, IdentifierType::PuzzleBoard, ActionButtonID::GuildPuzzle> {
public:
    void Run() override {
        BuildingActions::PlayTouchVFX(*Context());
        OpenForMembers(PuzzleWidget::Id, PermitActionType::GuildPuzzle);
    }
};

class GuildNoticeActionSelect final
    : public GuildThingSelect<GuildNoticeActionSelect, IdentifierType::GuildNotice, ActionButtonID::GuildNotice> {
public:
    void Run() override {
        BuildingActions::PlayTouchVFX(*Context());
        auto& data = DataManager::Instance();
        // Members at home get the screen even if the notice is empty. Visitors get it if the
        // owner's town has a notice, and otherwise see no more than the touch effect.
        if (data.IsInMyTown())
            OpenForMembers(GuildNoticeWidget::Id, PermitActionType::Guild);
        else if (!data.Resident->GuildNotice.empty())
            UIManager::Instance().ChangeToGUIView<GuildNoticeWidget>(GUIViewOption::Default);
    }
};

// Needs the same permit as the guild house, but a level that is too low brings no notice here.
class GuildStorageActionSelect final
    : public GuildThingSelect<GuildStorageActionSelect, IdentifierType::GuildStorage, ActionButtonID::GuildStorage> {
public:
    void Run() override {
        BuildingActions::PlayTouchVFX(*Context());
        OpenForMembers(GuildStorageWidget::Id, PermitActionType::Guild);
    }
};
}

TARGET_ACTION(GuildHouseActionSelect, 89)
TARGET_ACTION(GuildRaceLandingPortActionSelect, 90)
TARGET_ACTION(GuildPuzzleSelect, 92)
TARGET_ACTION(GuildNoticeActionSelect, 93)
TARGET_ACTION(GuildStorageActionSelect, 94)
