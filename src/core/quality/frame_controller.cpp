/*
 * Sets the screen to 30 frames per second at the start and whenever ResetFPS is called.
 */
#include "core/quality/frame_controller.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"

COMPONENT(FrameController, Component)

void FrameController::Start() {
    Component::Start();
    ResetFPS();
}

void FrameController::ResetFPS() {
    frameRate = 30;
    Screen->frameRate = int(frameRate);
}
