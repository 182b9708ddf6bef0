#pragma once
#include "engine/object/component.h"
#include <string>

struct LogLine;

// There is one instance, which persists when the scene changes. Sets up the managers, handles system events and the
// back key, and decides what is written to the log file.
class GameMain final : public Component {
public:
    void Awake() override;
    void OnEnable() override;
    void OnLowMemory() override;
    void Update() override;
    void OnNavigateBack(); // the back key was pressed, and no screen handled it

    // Information, warnings and errors are written to the log file, unless the developers have disabled that for all
    // players. Even then they can enable it for a single player.
    static void UpdatePersistentLogging();
    static void WriteLog(std::string message); // writes a line to the log file
    void UnregisterLogCallback();              // stops writing the engine's lines to the log file

private:
    static void HandleLog(const LogLine& line);
    void RegisterManagers(); // defined in manager_table.cpp
    Ref<Disposable> logLines;
};
