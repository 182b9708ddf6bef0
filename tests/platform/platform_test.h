/*
 * Records the phone's native calls as strings, so that a test can compare what the game asked for
 * with what it expects.
 */
#pragma once
#include "game_test.h"
#include "platform/native/device_answers.h"
#include "platform/publisher/zentro_adapter.h"
#include "step_until.h"

// A game whose phone records the calls that it receives.
class PlatformTest : public GameTest {
protected:
    Texts heard;
    PlatformTest() {
        DeviceAnswers->onCall = [this](std::string call, std::string text) {
            heard.push_back(text.empty() ? call : call + " " + text);
        };
    }
    // Empties the list, so that each check sees only the calls since the last one.
    Texts TakeCalls() { return std::exchange(heard, {}); }
    static void Install() {
        ZentroAdapter::Install(GOAction<std::string, std::string>::New());
        RunFrames(2);
    }
};
