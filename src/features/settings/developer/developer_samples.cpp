/*
 * Opens the developer settings as a GUI view, without going through the game's menus.
 */
#include "features/settings/developer/developer_setting_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/states/manager/ui_manager.h"

SAMPLE("Developer Setting Widget") {
    UIManager::Instance().ChangeToGUIView<DeveloperSettingWidget>(GUIViewOption::Default);
}
