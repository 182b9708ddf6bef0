#pragma once
#include "engine/ui/layer_panel.h"
#include "ui/framework/widget_base.h"

// Stays in front of every scene and shows whether the game is offline or waiting for the servers.
class NetworkAlertWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Network Alert Widget";
    void ShowUIWait(); // blocks all touches while a screen is waiting
    void HideUIWait();
    void Update() override;

private:
    struct Overlay {
        Child<LayerPanel> panel;
        bool isOn = false;
        int tweenID = 0;
        void Turn(bool on, float delay); // fades the panel in or out, starting from its current alpha
    };
    void UpdateNetworkAntenna();
    bool IsNetworkAvailable();

    Child<SceneObject> collider{"Collider"};
    Overlay alert{Child<LayerPanel>("Alert")}, wait{Child<LayerPanel>("Wait")};
    bool uiWidgetWait = false;
    int lastConnectivity = 1; // 0: the device has no network
    double lastConnectivityCheckedAt = 0;
};
