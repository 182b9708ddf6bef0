#include "ui/framework/buttons/t_faq_link.h"
#include "core/events/timer_manager.h"
#include "engine/object/component_type.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"
#include "ui/framework/not_open_yet.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(TFaqLink, Component, (faqGroupID), (OnClick))

void TFaqLink::OnClick() {
    constexpr float TimeToClose = 0.2f;
    if (NotOpenYet::Refuses("FAQ Widget")) return;
    UIManager::Instance().ChangeToBasicState();
    TimerManager::Instance().RunAfter(TimeToClose, [group = faqGroupID] {
        NotBuilt(Format("group {0} of the FAQ", group)); // TODO ChangeToGUIView of "FAQ Widget", with its faqGroupID
    });
}
