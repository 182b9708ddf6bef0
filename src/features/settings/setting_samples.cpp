#include "features/settings/setting_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/states/manager/ui_manager.h"

SAMPLE("Setting Widget") { UIManager::Instance().ChangeToGUIView<SettingWidget>(GUIViewOption::Default); }
