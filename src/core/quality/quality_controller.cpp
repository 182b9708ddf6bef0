/*
 * Turns the chosen quality level into screen settings and tells the scene's managers about it.
 * ApplyPreset only stores the level and sets updateNow; the next Update copies the matching preset
 * to currentSetting and then notifies the managers. Other code reads the result through
 * CurrentQuality.
 */
#include "core/quality/quality_controller.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "world/cached_scene_objects.h"
#include "world/environment/environment_controller.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/sites/site_manager.h"
#include <algorithm>

FIELDS(QualitySetting, qualityLevel, shaderMaximumLOD, engineQualityLevel, maximumFramePerSec, enableFog,
    enableWeatherEffect, enableGrass, enableCharacterWalkEffect, enableCharacterShadow, enableLivestockShadow)
COMPONENT(QualityController, Component, (presets))

void QualityController::ApplyPreset(GameConfig::QualityLevel level) {
    // Several calls before the next Update cause a single update, in which the last level wins.
    currentPreset = level;
    updateNow = true;
}

// A name that matches none of the four levels changes nothing.
void QualityController::ApplyPreset(const std::string& levelName) {
    for (auto level : {GameConfig::QualityLevel::Low, GameConfig::QualityLevel::Normal, GameConfig::QualityLevel::High,
             GameConfig::QualityLevel::UltraHigh})
        if (LowerCase(Name(level)) == LowerCase(levelName)) ApplyPreset(level);
}

void QualityController::Start() {
    Component::Start();
    // Fills currentSetting and the screen's values at once, but doesn't notify the managers.
    UpdateCurrentPreset();
}

void QualityController::Update() {
    Component::Update();
    if (!updateNow) return;
    // This must come before ApplySetting, so that CurrentQuality already returns the new setting
    // when the managers are notified.
    UpdateCurrentPreset();
    ApplySetting();
}

// Restores the best quality for scenes that have no controller, such as the title.
void QualityController::OnDestroy() {
    Screen->quality = ScreenState::BestQuality;
    Screen->shaderDetail = ScreenState::HighestDetail;
}

void QualityController::UpdateCurrentPreset() {
    // Cleared before the search, so a level without a preset isn't searched for again in each
    // frame.
    updateNow = false;
    auto preset = std::ranges::find(presets, currentPreset, &QualitySetting::qualityLevel);
    if (preset == presets.end()) return; // keeps the previous setting
    currentSetting = *preset;
    Screen->shaderDetail = currentSetting.shaderMaximumLOD;
    Screen->quality = currentSetting.engineQualityLevel;
}

void QualityController::ApplySetting() {
    // The environment is optional. It only gets a flag here, while the managers are called
    // directly.
    if (auto environment = GameManager->Scene->EnvironmentController) environment->updateNow = true;
    AvatarManager::Instance().ApplyQualitySetting();
    NPCManager::Instance().ApplyQualitySetting();
    LivestockManager::Instance().ApplyQualitySetting();
    SiteManager::Instance().ApplyQualitySetting();
}

// Returns a copy, so changing it doesn't affect the controller.
QualitySetting CurrentQuality() {
    auto controller = GameManager->Scene->QualityController;
    return controller ? controller->currentSetting : QualitySetting();
}
