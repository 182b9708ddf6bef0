#pragma once
#include "engine/object/disposable.h"
#include <chrono>
#include <string>

// Logs in without a player: taps whatever leads into the town, and prints each step.
class AutoLogin {
public:
    AutoLogin();
    void Own(Ref<Disposable> subscription) { subscriptions.Add(std::move(subscription)); }
    void Update(bool travelsOn); // call this after each frame. travelsOn: the player still has to go to another town
    bool IsOver() const { return isOver; }
    int ExitStatus() const { return isLoggedIn ? 0 : 2; }

private:
    double SecondsSinceStart() const;
    void Print(const std::string& step, double took) const;
    void HandleSystemMessage();
    void Succeed();
    void GiveUp(const std::string& reason);

    const std::chrono::steady_clock::time_point startedAt = std::chrono::steady_clock::now();
    Bag subscriptions;
    double lastStepAt = 0;
    std::string lastStep;
    bool isTownShown = false, isOver = false, isLoggedIn = false;
};
