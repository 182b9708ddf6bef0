/*
 * Decides in every Update whether to show the offline alert, the wait overlay or neither, from one
 * server connection, the device's connectivity and the waits of the UI and of purchases. Being
 * offline rules out the wait overlay. Turn then starts a fade only where an overlay isn't yet at,
 * or on its way to, the wanted state.
 */
#include "ui/framework/overlays/network_alert_widget.h"
#include "core/config/game_config.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/native/t_native_calls.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/overlays/ui_scene_transition.h"

COMPONENT(NetworkAlertWidget, WidgetBase)

static constexpr float fadeTime = 0.5f;

void NetworkAlertWidget::ShowUIWait() {
    uiWidgetWait = true;
    collider->SetActive(true);
}

void NetworkAlertWidget::HideUIWait() {
    uiWidgetWait = false;
    collider->SetActive(false);
}

void NetworkAlertWidget::Update() {
    WidgetBase::Update();
    UpdateNetworkAntenna();
}

bool NetworkAlertWidget::IsNetworkAvailable() {
    if (!GameConfig::Network->NetworkConnectivityMonitorEnabled) return true;
    // Asks the platform at most about once a second and reuses the answer in between, since this
    // is called every frame.
    if (Time::unscaled - lastConnectivityCheckedAt > 1) {
        lastConnectivity = TNativeCalls::CheckNetworkAvailable();
        lastConnectivityCheckedAt = Time::unscaled;
    }
    return lastConnectivity != 0;
}

void NetworkAlertWidget::UpdateNetworkAntenna() {
    auto& network = NetworkManager::Instance();
    auto isUsed = [&](TSocketType server) {
        return network.GetConnectionState(server) != ConnectionState::Disconnected;
    };
    bool offline = false, slow = false, buys = QuillonHubMain::InProgressIAP();
    // TS matters only while DS is disconnected, and only then do UI waits and purchases count as
    // slow.
    if (isUsed(TSocketType::DS)) {
        offline = network.IsOffline(TSocketType::DS);
        slow = network.IsHighLatency(TSocketType::DS);
    } else if (isUsed(TSocketType::TS)) {
        offline = network.IsOffline(TSocketType::TS);
        slow = network.IsHighLatency(TSocketType::TS) || uiWidgetWait || buys;
    }
    offline |= !IsNetworkAvailable();
    bool waits = slow && !offline && !UISceneTransition::IsVisible() && TWaitPanel::PlayingCount() == 0;
    // If the wait overlay is on, the alert is delayed until that one has had time to fade out.
    // This has to come before `wait.Turn`, which changes `isOn`.
    alert.Turn(offline, wait.isOn ? fadeTime : 0);
    wait.Turn(waits, 0);
    collider->SetActive(uiWidgetWait || buys);
}

void NetworkAlertWidget::Overlay::Turn(bool on, float delay) {
    float wanted = on ? 1 : 0;
    if (on == isOn && (panel->alpha == wanted || Tween::IsRunning(tweenID))) return;
    isOn = on;
    Tween::Cancel(tweenID);
    // Keeps the speed of the fade constant when it starts halfway: from an alpha of 0.4 up to 1 it
    // takes 0.6 * 0.5 = 0.3 seconds.
    float time = std::abs(wanted - panel->alpha) * fadeTime;
    if (on)
        tweenID =
            Tween::Alpha(panel->object, 1, time).Delay(delay).OnStart([panel = panel] { panel->SetActive(true); });
    else
        tweenID = Tween::Alpha(panel->object, 0, time, {}, [panel = panel] { panel->SetActive(false); });
}
