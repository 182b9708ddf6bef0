#pragma once
#include "engine/object/disposable.h"
#include <optional>
#include <vector>

// The time since the program began; the game's, which may run slower or stand still; and the device's clock, which also
// counts while the program is away.
enum class TimerType { Real, Game, Clock };

class LoopTimer;
using TimerCallBack = Action<Ref<LoopTimer>>;

// Calls back once when its time has passed. The callback gets the timer and may start it again:
//   LoopTimerManager::GetInstance().AddClockTimer(2, [](Ref<LoopTimer> timer) { if (!Try()) timer->ResetLength(4); });
class LoopTimer final : public Obj {
public:
    LoopTimer(::TimerType type, TimerCallBack callBack) : TimerType(type), CallBack(std::move(callBack)) {}

    const ::TimerType TimerType;
    TimerCallBack CallBack;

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
    double NowTime() const; // seconds on its own clock
    float Length() const { return length; }
    float LastTime() const; // since it began
    float SurplusTime() const { return length - LastTime(); }
    float LastPercent() const { return LastTime() / length; }
    float SurplusPercent() const { return SurplusTime() / length; }

private:
    double startTime = 0, pauseTime = 0;
    float length = 0;
    bool isOver = true, isPause = false;
};

// Keeps the running timers through all changes of scenes, and looks at them every frame. Other threads reach it through
// LooperManager.
class LoopTimerManager final : public Obj {
public:
    LoopTimerManager();
    static LoopTimerManager& GetInstance();

    Ref<LoopTimer> AddGameTimer(float length, TimerCallBack callBack);
    Ref<LoopTimer> AddRealTimer(float length, TimerCallBack callBack);
    Ref<LoopTimer> AddClockTimer(float length, TimerCallBack callBack);
    void AddTimer(Ref<LoopTimer> timer); // once, however often it is asked
    void DelTimer(Ref<LoopTimer> timer);

    // All that run, or those of one type.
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

    std::vector<Ref<LoopTimer>> timers; // in the order in which they began
    Bag frames;
};
