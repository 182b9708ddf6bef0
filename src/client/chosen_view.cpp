/*
 * Sets the sky and the camera of the current town from the texts of the options, then runs 50
 * frames of 0.1 s, which is five seconds of game time. The order matters: the preset is applied
 * before --look, so that the numbers given there replace those of the preset.
 */
#include "client/chosen_view.h"
#include "client/options.h"
#include "core/game/game_manager.h"
#include "engine/object/loader.h"
#include "engine/object/scene.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/environment/sky_manager.h"

// Uses the reader for fields, so one function serves both the enums and the list of numbers. The
// loader is empty, since these values refer to no objects.
template<class T> static T ValueOf(const std::string& text) {
    T value{};
    Loader none;
    ReadField(value, text, none);
    return value;
}

static void LookAt(CameraController& camera, const std::vector<float>& numbers) { // numbers: x, z, zoom rate, yaw
    if (numbers.size() < 2) throw std::runtime_error("invalid value; an example: --look -27,-6,1.5,150");
    // The limit on x is lifted before the camera moves, so that it can't hold back the chosen
    // place. With "-27,-6" alone, the zoom and the yaw stay as they are.
    camera.currentSetting.rangeX.enable = false;
    camera.SetLookAtGround({numbers[0], 0, numbers[1]});
    if (numbers.size() > 2) camera.currentSetting.zoomRate.value = numbers[2];
    if (numbers.size() > 3) camera.SetYaw(numbers[3]);
}

void ApplyViewOptions(const Options& options) {
    constexpr int framesOfWeather = 50;
    if (options.sky.empty() && options.camera.empty() && options.look.empty()) return;
    auto camera = GameManager->Scene->CameraController;
    if (!camera) throw std::runtime_error("--sky, --camera and --look need a town: add --map, or increase --frames");

    camera->playerCameraEnabled = false;
    if (!options.sky.empty()) SkyManager::Instance().ChangeSky(ValueOf<E_SKY_STATE>(options.sky), 0);
    if (!options.camera.empty()) camera->ApplyPreset(ValueOf<E_CAMERA_STATE>(options.camera));
    camera->ResetPresetBlending();
    if (!options.look.empty()) LookAt(*camera, ValueOf<std::vector<float>>(options.look));
    camera->FlushCamera();
    for (int frame = 0; frame < framesOfWeather; ++frame) Scene::RunFrame(0.1f);
}
