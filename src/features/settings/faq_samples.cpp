/*
 * Opens the FAQ popup for a player at level 20 and for one at level 1.
 */
#include "features/settings/faq_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/states/manager/ui_manager.h"

SAMPLE("FAQ Widget") {
    DataManager::Instance().MyAvatar->Level = 20;
    UIManager::Instance().ChangeToGUIView<FAQWidget>(GUIViewOption::Default);
}
// InitialTab compares only 3019 % 1000 = 19, so a group 1019 would match too.
SAMPLE("FAQ Widget: a newcomer asks for the stores") {
    DataManager::Instance().MyAvatar->Level = 1;
    UIManager::Instance().ChangeToGUIView<FAQWidget>(
        GUIViewOption::Default, [](auto screen) { screen->faqGroupID = 3019; });
}
