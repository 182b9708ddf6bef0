#include "platform/console/console_manager.h"
#include "core/config/game_config.h"
#include "ui/framework/widget_manager.h"

ConsoleManager::ConsoleManager() : CommandHistory(GameConfig::DevConsoleSettings::CommandHistoryLines) {}

void ConsoleManager::Open() {
    if (!consoleUI) consoleUI = WidgetManager::Instance().Spawn("DevConsole");
    consoleUI->SetActive(true);
    consoleExecutor.SetStaticVariables();
}

void ConsoleManager::Close() {
    if (consoleUI) Destroy(consoleUI);
    consoleUI = nullptr;
    reqExit = false; // reset even if the screen is already gone, otherwise the back key would never work again
}

void ConsoleManager::LogWarning(int index, std::string text) {
    Log(index, std::move(text));
    ++GetConsole(index).WarningCount;
}

void ConsoleManager::LogError(int index, std::string text) {
    Log(index, std::move(text));
    ++GetConsole(index).ErrorCount;
}
