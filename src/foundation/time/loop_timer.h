#pragma once
#include "engine/object/disposable.h"
#include <optional>
#include <vector>

// Real: the time since the program started. Game: the game's time, which can run slower or stop. Clock: the time of
// LocalClock, which also advances while the device is asleep.
enum class TimerType { Real, Game, Clock };

class LoopTimer;
using TimerCallBack = Action<Ref<LoopTimer>>;

// Calls its callback once, after its time has passed. The callback receives the timer and can restart it:
//   LoopTimerManager::GetInstance().AddClockTimer(2, [](Ref<LoopTimer> timer) { if (!Try()) timer->ResetLength(4); });
class LoopTimer final : public Obj {
public:
    LoopTimer(::TimerType type, TimerCallBack callBack) : TimerType(type), CallBack(std::move(callBack)) {}

    const ::TimerType TimerType;
    TimerCallBack CallBack;

    Ref<LoopTimer> ResetLength(float length) { return ResetPassLength(length, 0); } // starts the timer now
    Ref<LoopTimer> ResetCheckLength(float length); // like ResetLength, but does nothing unless length > 0
    Ref<LoopTimer> ResetPassLength(float length, float passTime); // starts as if `passTime` seconds had passed
    Ref<LoopTimer> ResetLastLength(float length, float lastTime) { return ResetPassLength(length, length - lastTime); }
    void Pause();
    void Play();
    void Shutdown() { isOver = true; }
    void Call(); // calls the callback immediately, unless IsOver

    bool IsOver() const { return isOver; } // true: the timer hasn't started, has fired, or was shut down
    bool IsPause() const { return isPause; }
    double NowTime() const; // seconds on the timer's clock
    float Length() const { return length; }
    float LastTime() const; // seconds since the timer was started, without pauses
    float SurplusTime() const { return length - LastTime(); }
    float LastPercent() const { return LastTime() / length; }
    float SurplusPercent() const { return SurplusTime() / length; }

private:
    double startTime = 0, pauseTime = 0;
    float length = 0;
    bool isOver = true, isPause = false;
};

// Checks the running timers every frame. They continue when the scene changes. Other threads must use this through
// LooperManager.
class LoopTimerManager final : public Obj {
public:
    LoopTimerManager();
    static LoopTimerManager& GetInstance();

    Ref<LoopTimer> AddGameTimer(float length, TimerCallBack callBack);
    Ref<LoopTimer> AddRealTimer(float length, TimerCallBack callBack);
    Ref<LoopTimer> AddClockTimer(float length, TimerCallBack callBack);
    void AddTimer(Ref<LoopTimer> timer); // adding a timer twice has no effect
    void DelTimer(Ref<LoopTimer> timer);

    // These apply to all running timers, or to those of one type.
    void Pause() { Tell(&LoopTimer::Pause); }
    void Play() { Tell(&LoopTimer::Play); }
    void Shutdown() { Tell(&LoopTimer::Shutdown); }
    void Pause(TimerType type) { Tell(&LoopTimer::Pause, type); }
    void Play(TimerType type) { Tell(&LoopTimer::Play, type); }
    void Shutdown(TimerType type) { Tell(&LoopTimer::Shutdown, type); }

    void Own(Ref<Disposable> d) { frames.Add(std::move(d)); }

private:
    void OnUpdate();
    void Tell(void (LoopTimer::*order)(), std::optional<TimerType> type = {});

    std::vector<Ref<LoopTimer>> timers; // in the order they were added
    Bag frames;
};
