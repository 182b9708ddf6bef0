#include "ui/framework/buttons/t_faq_link.h"
#include "core/events/timer_manager.h"
#include "engine/object/component_type.h"
#include "features/settings/faq_widget.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(TFaqLink, Component, (faqGroupID), (OnClick))

void TFaqLink::OnClick() {
    constexpr float TimeToClose = 0.2f;
    UIManager::Instance().ChangeToBasicState();
    TimerManager::Instance().RunAfter(TimeToClose, [group = faqGroupID] {
        // Something else was waiting for the screen to close, such as a new level's screen, a celebration or a tutorial.
        if (UIManager::Instance().GetCurrentState() != UIState::Normal) return;
        UIManager::Instance().ChangeToGUIView<FAQWidget>(
            GUIViewOption::Default, [group](auto screen) { screen->faqGroupID = group; });
    });
}
