/*
 * Fills a strip with one icon per row of a table, shows those whose tip is active, and reacts to
 * taps on them. The grid gives an icon its record while the icon is inactive, and the icon reads
 * the record when it is enabled. The tips in TipIconManager are the shared state: a change in one
 * marks the grid as dirty, and a later Update redraws it. Two types of icon get an extra component
 * that refreshes their text and pictures as time passes. A tap opens a screen, shows an alert, or
 * closes the open screens and leads the player to the target.
 */
#include "ui/states/guidance/tip_icons.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "features/factory/factory_widget.h"
#include "features/lemur_game/lemur_game_hud_widget.h"
#include "features/mail/mail_box_widget.h"
#include "foundation/text/format.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/guild_race.h"
#include "protocol/table.h"
#include "protocol/text.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/production/artifact_mixer_data.h"
#include "state/session/game_session_data.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/pictures/race_order_picture.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/effects/tip_icon_manager.h"
#include "world/lemur_game/clover_controller.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/lemur_game/lemur_play_controller.h"
#include "world/scene/ground.h"
#include <utility>

COMPONENT(TipIcon, Component, (), (OnClick))
COMPONENT(TipIconAddinForGuildRace, Component)
COMPONENT(TipIconAddinForLemurGame, Component)
COMPONENT(TipIconGrid, Component)

static Ptr<SceneObject> MixerOfThisTown() {
    // Null if there is no ground or if this area has no mixer. Callers take both to mean that the
    // mixer is elsewhere.
    auto ground = GameManager->Scene->GetGround();
    return ground ? ground->artifactMixer : nullptr;
}

void TipIcon::OnEnable() {
    // The grid sets the record after creating the icon, so an icon that is enabled on creation has
    // none yet.
    if (!tipIcon) return;
    icon->spriteName = tipIcon->Name;
    // The badge tells the player that the mixer is in another area. Its texture is fetched only if
    // the badge is on.
    townBadge->SetActive(tipIcon->Type == Blueprint::TipIconType::ArtifactMixer && !MixerOfThisTown());
    if (townBadge->object->ActiveSelf())
        townBadge->texture = ResourceHelper::GetMultiTownTexture(
            Row<Blueprint::Town>(GameConfig::Contents::TownRefID_ArtifactMixer)->Name);
    // An icon is enabled again and again as its tip comes and goes. GetOrAdd keeps it from
    // collecting a second add-in.
    if (tipIcon->Type == Blueprint::TipIconType::LemurGame) GetOrAdd<TipIconAddinForLemurGame>();
    if (tipIcon->Type == Blueprint::TipIconType::GuildRace) GetOrAdd<TipIconAddinForGuildRace>();
}

void TipIconAddinForGuildRace::Update() {
    auto task = DataManager::Instance().MyAvatar->AvatarGuildRaceOrder->GetActiveTaskOrder();
    auto order = task ? Row<Blueprint::GuildRaceOrder>(task->OrderRef) : nullptr;
    // A task without a row in the table leaves the icon as it was. Having no task is a different
    // case: it goes on, and clears the picture and the text.
    if (task && !order) return;
    taskPicture->texture = order ? PictureOfRaceOrder(*order) : nullptr;
    // The plain icon takes the place of a missing picture.
    icon->SetActive(!taskPicture->texture);

    // A limit of 0 minutes means that the task can't expire. Reading `task` is fine here, because
    // an order is found only through a task.
    bool isTooLate = order && order->TimeLimitMinute != 0 && task->ExpireAt.Get() <= ServerClock->Now();
    // With 3 of 5 done the label says "3/5" and the check icon is hidden. At 5 the label is empty
    // and the tick appears, and after the deadline it is the clock. Without a task the tick is
    // shown too.
    bool isUnderWay = order && !isTooLate && task->TaskValue < order->ActionParam2;
    checkIcon->SetActive(!isUnderWay);
    checkIcon->spriteName = isTooLate ? "IcClock" : "IcCheck";
    infoLabel->text = isUnderWay ? Format("{0}/{1}", task->TaskValue.Get(), order->ActionParam2) : "";
}

void TipIconAddinForLemurGame::Update() {
    auto town = DataManager::Instance().Town;
    if (!town) return;
    townBadge->SetActive(town->TownRefID != GameConfig::Contents::TownRefID_LemurGame);
    // This runs again and again, so the texture is fetched once, when the badge is first needed.
    if (townBadge->object->ActiveSelf() && !townBadge->texture)
        townBadge->texture =
            ResourceHelper::GetMultiTownTexture(Row<Blueprint::Town>(GameConfig::Contents::TownRefID_LemurGame)->Name);

    double left = (town->LemurGame->JoinEndAt.Get() - ServerClock->Now()).Seconds();
    // The time is checked along with the state, because the state may still say Joinable when the
    // time has run out.
    bool isJoinable = town->LemurGame->State.Get() == LemurGameState::Joinable && left > 0;
    checkIcon->SetActive(!isJoinable);
    // Rounds up, so that the label doesn't show 0 while joining is possible: 0.4 seconds left are
    // shown as 1.
    timeLabel->text = isJoinable ? StringUtil::GetShortTimeSpanString(Seconds(std::ceil(left))) : "";
}

void TipIcon::PointAtTarget() const {
    constexpr float ArrowTime = 2;
    // Looks up the target now, because it may have changed since the tip appeared.
    auto target = TipIconManager::Instance().Tips.at(tipIcon->Type).Target;
    if (!target) return;
    StateSteps::MoveCameraTo(target->WorldPosition());
    WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::InTown)->SetDestroyAfter(ArrowTime)->SetTarget(target);
}

// Returns the ID of the area with a mixer that is waiting for the player, or 0 if there is none.
static int32_t TownOfWaitingMixer() {
    auto& data = DataManager::Instance();
    for (auto& [number, mixer] : data.ArtifactMixers)
        if (data.IsInMyTown() ? mixer->CanReward.Get() : mixer->CanHelp.Get()) return mixer->TownRefID;
    return 0;
}

static void LeadToMixer() {
    auto mixer = MixerOfThisTown();
    // Without a mixer here, the player is led to another area. With one, the camera moves only
    // outdoors; in a room nothing happens.
    if (!mixer)
        ShortCutHelper::UiMultiTown(TownOfWaitingMixer(), /*dryRun=*/false);
    else if (DataManager::Instance().IsOutdoor())
        StateSteps::MoveCameraTo(mixer->WorldPosition());
}

static void LookAtCloverOrLemur() {
    auto& meadow = LemurGameManager::Instance();
    // The clover goes first. The lemur is used only if the clover has no object to show, and if
    // neither has one the camera stays.
    auto shown = meadow.Clover ? meadow.Clover->GetSceneObject() : nullptr;
    if (!shown && meadow.LemurPlay) shown = meadow.LemurPlay->GetSceneObject();
    if (shown) StateSteps::MoveCameraTo(shown->WorldPosition());
}

static void LeadToLemurs() {
    if (DataManager::Instance().Town->TownRefID != GameConfig::Contents::TownRefID_LemurGame)
        ShortCutHelper::UiMultiTown(GameConfig::Contents::TownRefID_LemurGame, /*dryRun=*/false);
    else if (DataManager::Instance().IsOutdoor())
        LookAtCloverOrLemur();
}

void TipIcon::OnClick() {
    using Type = Blueprint::TipIconType;
    auto& ui = UIManager::Instance();
    // A tap must not interrupt a tutorial or a cinematic, so it isn't logged either.
    if (ui.IsTutorialMode() || ui.IsCinematicMode()) return;
    EventLogManager::Instance().SetSceneData(EventKeys::TipIcon, Name(tipIcon->Type));
    bool isNormalPlay = ui.GetCurrentState() == UIState::Normal;
    switch (tipIcon->Type) {
    case Type::NewNotice:
        // Outside the normal state the notice isn't marked as opened, because the mailbox doesn't
        // open then.
        if (!isNormalPlay) return;
        DataManager::Instance().GameSession->NoticeOpened = true;
        return ui.ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);
    case Type::RandomBox:
        if (isNormalPlay) ui.ChangeToGUIView("RandomBox Widget", GUIViewOption::Default);
        return;
    case Type::TreasureBox: return WidgetManager::Instance().Alert(AlertMessageType::Info, "TreasureBox_Tip_Desc");
    default:
        // If a screen is still open, the tap ends here, since the screen would hide the target.
        if (!ShortCutHelper::CloseScreensOrAlert()) return;
        // Mixer and lemur tips get a second step after this one. Where both steps move the camera,
        // the later one is requested last.
        PointAtTarget();
        if (tipIcon->Type == Type::ArtifactMixer) LeadToMixer();
        if (tipIcon->Type == Type::LemurGame) LeadToLemurs();
    }
}

// ---- the strip

std::string TipIconGrid::GetSlotName(const Blueprint::TipIconOrder& record) {
    // The order is padded to two digits, so that sorting by name matches sorting by number: "03"
    // comes before "12", whereas "3" would come after it.
    return Format("{0:D2}_{1}", record.IconOrder, Name(record.Type));
}

void TipIconGrid::Start() {
    for (auto [type, record] : Table<Blueprint::TipIconOrder>()) {
        auto slot = Instantiate(LoadTemplate("Tip Icon"), uiGrid->object);
        // Switched off before the record is set, so that the next OnEnable, started by UpdateView,
        // finds the record.
        slot->SetActive(false);
        slot->name = GetSlotName(*record);
        slot->Get<TipIcon>()->tipIcon = record;
    }
    for (auto& [type, tip] : TipIconManager::Instance().Tips)
        tip.Active.Subscribe(this, [this](bool) { ViewIsDirty = true; });
    WorldEventManager::Instance().OnScenePrepareAsObservable().Subscribe(this, [this](auto) { ViewIsDirty = true; });
}

// Redraws at once, without waiting for the next look in Update.
void TipIconGrid::OnEnable() { UpdateView(); }

void TipIconGrid::Update() {
    constexpr int FramesBetweenLooks = 5;
    // Looks on one frame in five, so a change may show up a few frames late.
    if (Time::frame % FramesBetweenLooks != 0) return;
    auto& widgets = WidgetManager::Instance();
    bool isInUse = widgets.IsActive(LemurGameHUDWidget::Id) || widgets.IsActive(FactoryWidget::Id);
    // exchange stores the new value and returns the old one, so the view becomes dirty only when
    // the value changes.
    if (std::exchange(placeIsInUse, isInUse) != isInUse) ViewIsDirty = true;
    if (ViewIsDirty) UpdateView();
}

void TipIconGrid::UpdateView() {
    constexpr int MostInView = 7;
    ViewIsDirty = false;
    uiGrid->SetActive(DataManager::Instance().IsOutdoor() && !placeIsInUse);
    // A hidden strip keeps its old icons. They are brought up to date by the redraw that shows it
    // again.
    if (!uiGrid->object->ActiveSelf()) return;
    int shown = 0;
    // The search has to include inactive icons, because this loop is what switches them on.
    for (auto& slot : uiGrid->object->GetAllInChildren<TipIcon>()) {
        bool isOn = TipIconManager::Instance().Tips.at(slot->tipIcon->Type).Active;
        slot->SetActive(isOn);
        shown += isOn;
    }
    uiGrid->Reposition();
    // Up to 7 icons are aligned to the right. From 8 on, the strip starts at the left, so that the
    // first icon is in view and the rest can be scrolled to. Reposition comes first, because the
    // scroll position depends on the new layout.
    uiScrollView->contentPivot = shown <= MostInView ? Pivot::Right : Pivot::Left;
    uiScrollView->ResetPosition();
}
