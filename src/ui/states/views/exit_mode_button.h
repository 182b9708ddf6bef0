// The buttons that lead out of a mode. Its state shows and hides them.
#pragma once
#include "ui/framework/widget_base.h"

// The way out of a view that has no other screen, as of a tank of the aquarium.
class ExitModeButton final : public WidgetBase {
public:
    static constexpr char Id[] = "Exit Mode Button";
    Ptr<SceneObject> closeButton;
    Action<> onClick; // before the basic state returns; may be absent

    void OnClickButton();
    void OnNavigateBack() { OnClickButton(); }
};

// Ends the mode in which things are picked up, outdoors or in the house. In any other state it does nothing.
class ExitPlaceModeButton final : public WidgetBase {
public:
    static constexpr char Id[] = "Exit Place Button";

    void OnClickButton();
    void OnNavigateBack() { OnClickButton(); }
};
