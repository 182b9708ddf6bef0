#pragma once
#include "engine/object/date_time.h"
#include "protocol/names.h"

// What the publisher's error reports say about the running program.
struct AppStatistics final : Obj {
    AppStatistics();
    void StartGameSession(); // called in the front-end scene
    void VisitTown();
    void SetLevel(int32_t level);
    void SetTutorial(Ref<Orvo::Tutorial> tutorial); // null: keeps the last tutorial

    int64_t AppSessionID, GameSessionID = 0; // when the session started: device time, in ticks
    int32_t NumOfEnterTownPerAppSession = 0, NumOfEnterTownPerGameSession = 0;
    int32_t LastLevel = 0;
    int32_t LastTutorialRef = 0;
    Orvo::TutorialState LastTutorialState = {};
};
