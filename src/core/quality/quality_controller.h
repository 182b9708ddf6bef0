#pragma once
#include "core/config/game_config.h"
#include "engine/object/component.h"

// What the game shows at one quality level.
struct QualitySetting {
    GameConfig::QualityLevel qualityLevel = GameConfig::QualityLevel::High;
    int shaderMaximumLOD = 1000, engineQualityLevel = 3;
    int maximumFramePerSec = 30;
    bool enableFog = true, enableWeatherEffect = true, enableGrass = true;
    bool enableCharacterWalkEffect = true, enableCharacterShadow = true, enableLivestockShadow = true;
};

QualitySetting CurrentQuality(); // the scene's quality; High if the scene has no QualityController

// Holds the quality level chosen by the player and notifies everything that draws less at lower levels.
//   if (controller->currentSetting.enableFog) ...
class QualityController final : public Component {
public:
    QualitySetting currentSetting;
    std::vector<QualitySetting> presets;              // one for each level
    void ApplyPreset(GameConfig::QualityLevel level); // takes effect in the next frame
    void ApplyPreset(const std::string& levelName);   // levelName: case-insensitive

    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    void UpdateCurrentPreset();
    void ApplySetting();
    GameConfig::QualityLevel currentPreset = GameConfig::QualityLevel::High;
    bool updateNow = false;
};
