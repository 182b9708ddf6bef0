#include "features/tutorials/cutscene_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/job_runner.h"
#include "features/quests/quest_manager.h"
#include "features/tutorials/beginner_guide.h"
#include "features/tutorials/tutorial_base.h"
#include "jobs/avatar/level_jobs.h"
#include "protocol/achievement.h"
#include "protocol/table.h"
#include "requests/avatar/level_reward_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/app_statistics.h"
#include "state/session/player_local_data.h"
#include "state/town/town_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/backscreen_empty.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/effects/select_vfx.h"
#include <algorithm>

CutsceneManager::CutsceneManager() = default;

CutsceneManager::~CutsceneManager() = default;

void CutsceneManager::Awake() {
    if (!runner) {
        auto object = SceneObject::Create("CutScene");
        GameManager->Scene->AttachRunner(object);
        runner = object->Add<JobRunner>();
    }
    RestartRun();
}

void CutsceneManager::RestartRun() {
    if (!runner) return;
    runner->StopAllRoutines();
    attempts = 0;
    callPrepare = true;
    runner->StartRoutine(Run());
}

void CutsceneManager::UnloadTown(bool) {
    if (auto script = std::exchange(current, nullptr)) script->StopAnim();
    isPlaying = isOpening = isPaused = false;
    sceneQueue.clear();
    afterwards.clear();
    RestartRun();
    UIManager::Instance().ClearExclusiveTouchTarget();
    CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true);
    BeginnerGuide::DestroyBeginnerGuide();
}

// ---- the chain

void CutsceneManager::CreateTutorialScenes() {
    tutorialCutscenes.clear();
    for (auto [id, row] : Table<Blueprint::Tutorial>())
        if (auto script = row->Activation ? NewTutorialScript("T_" + row->Name) : nullptr)
            tutorialCutscenes[id] = script;
}

CutsceneManager::Script CutsceneManager::GetTutorialCutscene(int32_t tutorialRef) const {
    return At(tutorialCutscenes, tutorialRef);
}

CutsceneManager::Script CutsceneManager::GetNextTutorialCutscene(int32_t tutorialRef) const {
    for (auto& [id, script] : tutorialCutscenes)
        if (id > tutorialRef && CheckActivation(id) && !script->IsUnneeded()) return script;
    return nullptr;
}

int32_t CutsceneManager::GetTutorialIndex(Script script) const {
    for (auto& [id, stored] : tutorialCutscenes)
        if (stored == script) return id;
    return 0;
}

Ref<Blueprint::Tutorial> CutsceneManager::GetTutorialRef(Script script) const {
    int32_t id = GetTutorialIndex(script);
    return id < 1 ? nullptr : Row<Blueprint::Tutorial>(id);
}

bool CutsceneManager::CheckActivation(int32_t tutorialRef) const {
    auto row = Row<Blueprint::Tutorial>(tutorialRef);
    return row && row->Activation;
}

bool CutsceneManager::CheckLevel(int32_t tutorialRef) const {
    auto row = Row<Blueprint::Tutorial>(tutorialRef);
    auto me = DataManager::Instance().MyAvatar;
    return row && me && me->Level >= row->LevLimit;
}

bool CutsceneManager::CheckLevel(Script script) const { return CheckLevel(GetTutorialIndex(script)); }

// Returns the tutorial that the server has saved for the player. Before the first one, TutorialRef is 0.
static Ref<Orvo::Tutorial> StoredTutorial() {
    auto me = DataManager::Instance().MyAvatar;
    return me && me->Tutorial ? me->Tutorial : New<Orvo::Tutorial>();
}

CutsceneManager::Script CutsceneManager::GetHasTutorialScene() const {
    if (!GameConfig::Build->UseTutorial) return nullptr;
    auto stored = StoredTutorial();
    bool isOpen = CheckActivation(stored->TutorialRef) && stored->State != Orvo::TutorialState::Closed;
    if (auto open = GetTutorialCutscene(stored->TutorialRef); isOpen && open && CheckLevel(open)) return open;
    auto next = GetNextTutorialCutscene(stored->TutorialRef);
    return next && CheckLevel(next) ? next : nullptr;
}

bool CutsceneManager::HasTutorial() const {
    return !isPaused && TutorialBase::IsInOwnMainArea() && bool(GetHasTutorialScene());
}

bool CutsceneManager::WillOpenRailroad() const {
    if (!GameConfig::Build->UseTutorial || !TutorialBase::IsInOwnMainArea()) return false;
    auto stored = StoredTutorial();
    const int32_t firstLeft = stored->TutorialRef + (stored->State == Orvo::TutorialState::Closed);
    return std::ranges::any_of(tutorialCutscenes, [&](auto& tutorial) {
        int32_t id = tutorial.first;
        return id >= firstLeft && CheckLevel(id) && Row<Blueprint::Tutorial>(id)->Name == "RailroadCrossing";
    });
}

void CutsceneManager::RequestNext(Script next) {
    isOpening = true;
    isPaused = false;
    NetworkHelper::SendTutorialSave(GetTutorialIndex(next), Orvo::TutorialState::Add);
}

bool CutsceneManager::StartNextTutorial() {
    using enum Orvo::TutorialState;
    if (isOpening) return true;
    isPaused = true; // stays true if something below throws
    if (GameConfig::Build->UseTutorial) {
        auto stored = StoredTutorial();
        auto next = GetNextTutorialCutscene(stored->TutorialRef);
        if (CheckActivation(stored->TutorialRef) && stored->State != Closed && stored->State != Undefined) {
            // If the tables have moved the open tutorial to a higher level, it waits until the player reaches that
            // level, because they can't do what it requires yet.
            if (CheckLevel(stored->TutorialRef)) AddToPlayList(stored->TutorialRef);
        } else if (next && next->IsCanPlay() && CheckLevel(next)) {
            RequestNext(next);
            return true;
        }
    }
    isPaused = !current && sceneQueue.empty();
    int32_t interrupted = GetPlayingTriggerTutorial();
    return interrupted >= 1 && StartTriggerTutorial(interrupted);
}

void CutsceneManager::OnTutorialChanged(int32_t tutorialRef, Orvo::TutorialState state) {
    auto record = DataManager::Instance().MyAvatar->Tutorial = New<Orvo::Tutorial>();
    record->TutorialRef = tutorialRef;
    record->State = state;
    isOpening = false;
    GameManager->AppStats->SetTutorial(record);
    if (StartNextTutorial() || state != Orvo::TutorialState::Closed) return;
    UIManager::Instance().AddTutorialEventPopup(tutorialRef);
    Stop();
    UIManager::Instance().ShowTutorialUIPopup(tutorialRef);
}

void CutsceneManager::OnTutorialRefused() {
    isOpening = false;
    Pause();
}

// Resumes normal play, and everything that was waiting for the end of the tutorials.
void CutsceneManager::Pause() {
    isPaused = true;
    Stop();
    BeginnerGuide::SpawnBeginnerGuide();
    if (auto town = DataManager::Instance().Town) town->Name.SetAndNotify(town->Name); // updates the town's sign
    if (WillOpenRailroad()) Jobs::UpdateRailroadCrossing(); // opens the crossing without its tutorial
}

// ---- playing

CutsceneManager::Script CutsceneManager::GetCurrentTutorial() const { return current; }

bool CutsceneManager::IsPlayingScene(Script ofItsClass) const {
    auto isAlike = [&](const Script& script) { return script && ClassName(*script) == ClassName(*ofItsClass); };
    return ofItsClass && (isAlike(current) || std::ranges::any_of(sceneQueue, isAlike));
}

void CutsceneManager::AddToPlayList(int32_t tutorialRef) {
    if (auto script = GetTutorialCutscene(tutorialRef); script && !IsPlayingScene(script)) Next(script);
}

void CutsceneManager::Next(Script script) { sceneQueue.push_back(std::move(script)); }

void CutsceneManager::ChangeToTutorialState(bool playing) {
    isPlaying = playing;
    auto& ui = UIManager::Instance();
    if (ui.GetCurrentState() == (playing ? UIState::Normal : UIState::Tutorial)) ui.ChangeToBasicState();
    QuestManager::Instance().UpdateQuestNotification(); // no quests are offered during a tutorial
    if (IsPlaying()) return;
    for (auto& open : std::exchange(afterwards, {})) JobHelper::PushUI(/*viaJob=*/false, open);
}

void CutsceneManager::CallAfterTutorials(Action<> open) { afterwards.push_back(std::move(open)); }

Ptr<Running> CutsceneManager::StartRoutine(Routine routine) { return runner->StartRoutine(std::move(routine)); }

// Plays the queued tutorials one after another. Each has its own routine, so that a failure ends only that tutorial.
Routine CutsceneManager::Run() {
    for (;;) {
        while (sceneQueue.empty()) YIELD();
        current = sceneQueue.front();
        sceneQueue.pop_front();
        ++attempts;
        YIELD(StartRoutine(PlayToTheEnd(current)));
        Guard("tutorial", [&] { current->Finally(); });
        auto last = std::exchange(current, nullptr);
        if (!Guard("after a tutorial", [&] { RetryOrContinue(last); })) Guard("after a tutorial", [&] { Pause(); });
    }
}

Routine CutsceneManager::PlayToTheEnd(Script script) {
    auto& ui = UIManager::Instance();
    auto mayBegin = [&] { return script->IsCanPlay() && ui.IsBasicState() && !ui.IsCinematicModeSet(); };
    if (!mayBegin()) ChangeToTutorialState(false); // lets the player close open screens
    while (!mayBegin()) YIELD();
    BeginnerGuide::DestroyBeginnerGuide();
    // A thing's menu would keep covering the town, or lead the player into another building than the tutorial means.
    if (WidgetManager::Instance().IsActive(BackscreenEmpty::Id)) ui.DeselectObject();
    ChangeToTutorialState(true);
    // The player may have gone indoors since the last script ended.
    if (callPrepare || !DataManager::Instance().IsOutdoor()) YIELD(script->Prepare());
    while (ui.GetCurrentState() == UIState::GUIView) YIELD(); // the player has to close a new level's screen first
    CutsceneUITrigger::SetDummyExclusiveTouchTarget();
    YIELD(script->Play());
    attempts = 0;
}

// Restarts `last` if it has failed, unless it is a trigger tutorial or has failed too often.
void CutsceneManager::RetryOrContinue(Script last) {
    constexpr int MostAttempts = 3;
    const bool hasFailed = attempts > 0;
    // If false, the next script continues where this one ended, which is only possible outdoors.
    callPrepare = hasFailed || !HasTutorial() || !DataManager::Instance().IsOutdoor();
    if (hasFailed && attempts < MostAttempts && !isPaused && GetHasTutorialScene() == last) {
        auto& ui = UIManager::Instance();
        bool isScreenOpen = ui.GetCurrentState() == UIState::GUIView; // stays open until the player closes it
        if (!isScreenOpen) ui.GetUIStateBase()->GiveUp();
        last->HideWidgets();
        Stop();
        sceneQueue.push_front(last);
        return;
    }
    attempts = 0;
    CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true);
    isPlaying = false;
    if (!IsPlaying() && !isOpening) Pause(); // the last tutorial that was due has ended, or has failed too often
}

void CutsceneManager::Stop() {
    CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true);
    UIManager::Instance().ClearExclusiveTouchTarget();
    SceneHelper::HideFarmTutorialTarget(); // hides any arrow in the town
    ChangeToTutorialState(false);
}

void CutsceneManager::Skip() {
    if (runner) runner->StopAllRoutines();
    if (auto script = current) Guard("tutorial", [&] { script->Finally(); });
    current = nullptr;
    isPlaying = false;
    auto& ui = UIManager::Instance();
    // A player who is going through a door isn't interrupted. The next tutorial begins after that.
    if (!ui.IsInState({UIState::TransitionPre, UIState::Transition})) ui.ChangeToBasicState();
    Stop();
    RestartRun();
}

// ---- trigger tutorials

bool CutsceneManager::StartTriggerTutorial(int32_t tutorialRef) {
    auto row = Row<Blueprint::TriggerTutorial>(tutorialRef);
    if (!row || !row->Activation || IsPlayedTriggerTutorial(tutorialRef)) return false;
    auto script = As<TriggerTutorial>(NewTutorialScript("TT_" + row->Name));
    if (!script || IsPlayingScene(script)) return false;
    script->TutorialRef = row;
    Next(script);
    SetPlayingTriggerTutorial(tutorialRef);
    return true;
}

bool CutsceneManager::StartTriggerTutorial(const std::string& tutorialType, int32_t buildingRef) {
    if (!DataManager::Instance().IsInMyTown()) return false; // not for another player's building
    for (auto [id, row] : Table<Blueprint::TriggerTutorial>())
        if (row->TriggerType == tutorialType && row->BuildingRef == buildingRef && StartTriggerTutorial(id))
            return true;
    return false;
}

static constexpr auto PlayingTrigger = PlayerLocalData::Key::Playing_TriggerTutorial;
static constexpr auto PlayedTriggers = PlayerLocalData::Key::List_Played_TriggerTutorial;

int32_t CutsceneManager::GetPlayingTriggerTutorial() const {
    return DataManager::Instance().Local->Get(PlayingTrigger, 0);
}

void CutsceneManager::SetPlayingTriggerTutorial(int32_t id) {
    auto local = DataManager::Instance().Local;
    local->Set(PlayingTrigger, id);
    local->Save(); // the game may be killed without warning, and a building starts its tutorial only once
}

bool CutsceneManager::IsPlayedTriggerTutorial(int32_t id) const {
    auto played = DataManager::Instance().Local->GetList<int32_t>(PlayedTriggers);
    return played && std::ranges::count(played, id);
}

void CutsceneManager::AddPlayedTriggerTutorial(int32_t id) {
    if (IsPlayedTriggerTutorial(id)) return;
    auto played = DataManager::Instance().Local->GetList<int32_t>(PlayedTriggers);
    if (!played) played = New<List<int32_t>>();
    played.push_back(id);
    DataManager::Instance().Local->SetList(PlayedTriggers, played);
}
