#pragma once
#include "engine/object/component.h"
#include <string>

struct LogLine;

// There once, through all scenes: sets up the managers, answers to the system and to the back key, and decides what the log
// file keeps.
class GameMain final : public Component {
public:
    void Awake() override;
    void OnEnable() override;
    void OnLowMemory() override;
    void Update() override;
    void OnNavigateBack(); // no screen has taken the key

    // Information, warnings and errors reach the file unless the player's settings, or the developers', say otherwise.
    static void UpdatePersistentLogging();
    static void WriteLog(std::string message); // a line of the game's own log
    void UnregisterLogCallback();              // the engine's lines are kept no more

private:
    static void HandleLog(const LogLine& line);
    void RegisterManagers(); // manager_table.cpp
    Ref<Disposable> logLines;
};
