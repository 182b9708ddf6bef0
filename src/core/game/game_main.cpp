/*
 * Sets up the managers and passes the application's log lines on to the LoggerManager. Awake
 * registers the managers, OnEnable subscribes HandleLog to the log, and KeepsLog decides for each
 * line whether it is kept. That decision rests on a shared flag, which UpdatePersistentLogging
 * refreshes from the player's local settings.
 */
#include "core/game/game_main.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/log/logger_manager.h"
#include "engine/app/log.h"
#include "engine/assets/assets.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "platform/console/log_channels.h"
#include "state/data_manager.h"
#include "state/player_local_data.h"

COMPONENT(GameMain, Component)

namespace {
struct PersistentLogging final : Obj {
    bool on = true;
};

PerGame<PersistentLogging> persistentLogging;

// GameState::OnApplicationQuit shuts the LoggerManager down just before it sets
// applicationQuitting, so lines logged after that are dropped here.
bool KeepsLog() { return persistentLogging->on && !GameManager->applicationQuitting; }
}

void GameMain::Awake() {
    Component::Awake();
    RegisterManagers();
    Scene::Loaded().Subscribe(this, [](auto&) { JobHelper::Resume(); }); // paused while one scene gave way to another
}

void GameMain::OnEnable() {
    Component::OnEnable();
    // Ends an earlier subscription first; otherwise each line would be handled twice after the
    // component is enabled again.
    UnregisterLogCallback();
    logLines = Log::Lines().Subscribe(this, [](const LogLine& line) { HandleLog(line); });
    UpdatePersistentLogging();
}

void GameMain::UnregisterLogCallback() {
    if (logLines) logLines->Dispose();
}

void GameMain::OnLowMemory() {
    Component::OnLowMemory();
    size_t bytes = Assets::AllocatedBytes();
    LCon::LogWarning("LowMemory ({0:F2}M=>{1:F2}M)", bytes >> 20, double(Assets::AllocatedBytes() >> 10) / 1024);
}

void GameMain::UpdatePersistentLogging() {
    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    // Logging is off only if the first setting is stored as false and the second isn't true. With
    // neither stored, true || false gives on.
    bool on = local->Get(Setting_PersistentLogging, true) || local->Get(Setting_PersistentLoggingPerUser, false);
    if (std::exchange(persistentLogging->on, on) != on) LCon::Log("PersistentLogging: {0}", on);
}

void GameMain::WriteLog(std::string message) {
    if (KeepsLog()) LoggerManager::Instance().log(LoggerLevel::Info, std::move(message));
}

void GameMain::HandleLog(const LogLine& line) {
    if (!KeepsLog()) return;
    switch (line.type) {
    case LogType::Log: return LoggerManager::Instance().log(LoggerLevel::Info, line.text);
    case LogType::Warning: return LoggerManager::Instance().log(LoggerLevel::Warn, line.text);
    default: LoggerManager::Instance().log(LoggerLevel::Error, line.text + " : " + line.where);
    }
}
