#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"

// A countdown. If it has a label, its object is only active while there is time left. Its template is the Countdown
// piece in assets/templates.
//   timer->StartTimer(order->ExpireAt);
class TTimer final : public Component {
public:
    Ptr<TextLabel> label;
    Action<> onTimeOut;                       // called when time runs out, unless another timer's handlers are running
    Fn<std::string(double)> funcStringFormat; // formats the seconds left; null: a format like "2h 5m"

    static Ptr<TTimer> Current(); // the timer whose handlers are running

    // Uses the server's clock, or the device's clock if `isLocalTime` is set. If `expireAt` has already passed, the
    // timer runs out during this call.
    void StartTimer(DateTime expireAt, bool isLocalTime = false);
    void TryStartTimer();
    void StopTimer(); // calls no handlers
    void FireTimeOut();
    bool IsPlaying() const { return playing; }
    double DiffTime() const; // seconds left, never below 0
    void UpdateLabel(double seconds);

    void Start() override;
    void Update() override;

private:
    DateTime expireAt;
    bool localTime = false;
    bool playing = false;
    int64_t secondsShown = 0;
};
