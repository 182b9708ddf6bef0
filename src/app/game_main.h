#pragma once
#include "engine/object/component.h"
#include <string>

struct LogLine;

// Sets up the managers, handles system events and the back key, and decides what is written to the log file. There is
// only one instance, which persists when the scene changes.
class GameMain final : public Component {
public:
    void Awake() override;
    void OnEnable() override;
    void OnLowMemory() override;
    void Update() override;
    void OnNavigateBack(); // the back key was pressed, and no screen handled it

    // Enables or disables the log file. The developers can disable it for all players, and still enable it for one.
    static void UpdatePersistentLogging();
    static void WriteLog(std::string message); // writes a line to the log file
    void UnregisterLogCallback();              // stops writing the engine's lines to the log file

private:
    static void HandleLog(const LogLine& line);
    void RegisterManagers(); // defined in manager_table.cpp
    Ref<Disposable> logLines;
};
