/*
 * Fills a camera preset from a settings line and completes it from a base preset.
 */
#include "world/camera/camera_setting.h"
#include "engine/assets/presets.h"

// An enabled option here wins. Otherwise the base's whole option is copied, including its enable
// flag, so what both leave disabled stays disabled. Plain flags such as zoomEnabled aren't
// inherited.
void CameraSetting::InheritFrom(const CameraSetting& base) {
    auto inherit = [&](auto... options) {
        ((this->*options = (this->*options).enable ? this->*options : base.*options), ...);
    };
    using S = CameraSetting;
    inherit(&S::fovRange, &S::distanceRange, &S::heightRange, &S::lookUp, &S::yawRange, &S::yaw, &S::viewportOffset,
        &S::speed, &S::zoomRange, &S::zoomRate, &S::rangeX, &S::rangeY);
}

void CameraSetting::Read(SettingsLine& line) {
    state = line.name;
    READ_SETTINGS(line, overrideFrom, fovRange, distanceRange, heightRange, lookUp, yawRange, yaw, viewportOffset,
        speed, zoomRange, zoomRate, rangeX, rangeY, zoomEnabled, lookAtPlayer, lookAtPos, flush, turnOffCamera,
        defaultZoomRate, defaultYaw)
}
