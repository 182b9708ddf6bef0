#pragma once
#include "engine/object/fn.h"

// Calls back once when its time has passed. The callback gets the timer and may start it again:
//   AddClockTimer(2, [](Ref<LoopTimer> timer) { if (!Try()) timer->ResetLength(4); });
// It runs through changes of scenes, on one of three clocks: the game's, which may run slower or stand still, the time
// since the program began, or the device's, which also counts while the program is away.
class LoopTimer final : public Obj {
public:
    enum class Clock { Real, Game, Device };
    using CallBack = Action<Ref<LoopTimer>>;
    LoopTimer(Clock clock, CallBack callBack) : clock(clock), callBack(std::move(callBack)) {}

    Ref<LoopTimer> ResetLength(float length) { return ResetPassLength(length, 0); } // starts now
    Ref<LoopTimer> ResetCheckLength(float length);                // the same, only for a length above 0
    Ref<LoopTimer> ResetPassLength(float length, float passTime); // as if begun so long ago
    Ref<LoopTimer> ResetLastLength(float length, float lastTime) { return ResetPassLength(length, length - lastTime); }
    void Pause();
    void Play();
    void Shutdown() { isOver = true; }
    void Call(); // at once, unless it is over

    bool IsOver() const { return isOver; } // not started yet, called or shut down
    bool IsPause() const { return isPause; }
    float Length() const { return length; }
    float LastTime() const; // since it began
    float SurplusTime() const { return length - LastTime(); }
    float LastPercent() const { return LastTime() / length; }
    float SurplusPercent() const { return SurplusTime() / length; }

private:
    double Now() const;
    const Clock clock;
    const CallBack callBack;
    double startTime = 0, pauseTime = 0;
    float length = 0;
    bool isOver = true, isPause = false;
};

Ref<LoopTimer> AddGameTimer(float length, LoopTimer::CallBack callBack);
Ref<LoopTimer> AddRealTimer(float length, LoopTimer::CallBack callBack);
Ref<LoopTimer> AddClockTimer(float length, LoopTimer::CallBack callBack);
