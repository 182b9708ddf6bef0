// The buttons that end a mode. The mode's state shows and hides them.
#pragma once
#include "ui/framework/widget_base.h"

// Ends a view that has no screen of its own to close, such as the view of an aquarium tank.
class ExitModeButton final : public WidgetBase {
public:
    static constexpr char Id[] = "Exit Mode Button";
    Ptr<SceneObject> closeButton;
    Action<> onClick; // called before the UI returns to the basic state; may be null

    void OnClickButton();
    void OnNavigateBack() { OnClickButton(); }
};

// Ends the mode in which the player picks up objects, outdoors or in the house. Does nothing in any other state.
class ExitPlaceModeButton final : public WidgetBase {
public:
    static constexpr char Id[] = "Exit Place Button";

    void OnClickButton();
    void OnNavigateBack() { OnClickButton(); }
};
