#pragma once
#include "ui/states/manager/ui_manager.h"

// Shows a screen that takes the player's whole attention. UIManager::ChangeToGUIView enters this state.
class UIStateGUIView final : public UIStateBase {
public:
    static std::string CurrentWidgetID(); // the ID of the current GUI view's widget; empty in every other state

    UIStateGUIView(std::string widgetID, GUIViewOption options, Action<Ptr<WidgetBase>> initializer)
        : UIStateBase(UIState::GUIView), widgetID(std::move(widgetID)), options(options),
          initializer(std::move(initializer)) {}

    void Enter() override;
    void Leave() override;
    InputResult OnZoom(float) override { return InputResult::OverrideAndReturn; }

private:
    bool Has(GUIViewOption option) const { return HasAny(options, option); }
    void ArrangeHud() const;

    const std::string widgetID;
    const GUIViewOption options;
    Action<Ptr<WidgetBase>> initializer;
};
