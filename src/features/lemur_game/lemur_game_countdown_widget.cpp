/*
 * Works out the time left from PlayStartAt and the server's clock at every state update, instead
 * of counting down by itself.
 */
#include "features/lemur_game/lemur_game_countdown_widget.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/lemur_game/lemur_play_controller.h"
#include <cmath>

COMPONENT(LemurGameCountdownWidget, PopupBaseTooltip, (), (OnClick))

void LemurGameCountdownWidget::OnUpdateState() {
    double left = (DataManager::Instance().Town->LemurGame->PlayStartAt.Get() - ServerClock->Now()).Seconds();
    // Rounds up: with 2.1 seconds left it shows 3, and 0 appears only when the time is up. A late
    // update shows 0 too, not a negative number.
    time->text = ToNumberString(int(std::ceil(std::max(left, 0.0))));
    if (left < 0) Shrink();
}

void LemurGameCountdownWidget::OnClick() {
    if (auto lemur = LemurGameManager::Instance().LemurPlay)
        GameManager->Scene->CameraController->SetLookAtTarget(lemur->GetSceneObject());
}
