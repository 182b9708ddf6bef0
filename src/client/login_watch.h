#pragma once
#include "engine/object/disposable.h"
#include <chrono>
#include <string>

// Stands in for the player on the road into the town: agrees to whatever is asked, and prints how it goes.
class LoginWatch {
public:
    LoginWatch();
    void Own(Ref<Disposable> subscription) { subscriptions.Add(std::move(subscription)); }
    void Update(bool travelsOn); // after each frame. True: the town that he is going to is still ahead
    bool IsOver() const { return isOver; }
    int ExitStatus() const { return isLoggedIn ? 0 : 2; }

private:
    double Seconds() const; // since the start
    void Print(const std::string& step, double took) const;
    void WatchMessages();
    void Succeed();
    void GiveUp(const std::string& reason);

    const std::chrono::steady_clock::time_point startedAt = std::chrono::steady_clock::now();
    Bag subscriptions;
    double lastStepAt = 0;
    std::string lastStep;
    bool isTownShown = false, isOver = false, isLoggedIn = false;
};
