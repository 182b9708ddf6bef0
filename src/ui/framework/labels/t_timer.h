#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"

// A countdown, as in the piece Countdown. With a label, its object is switched on only while there is time left.
//   timer->StartTimer(order->ExpireAt);
class TTimer final : public Component {
public:
    Ptr<TextLabel> label;
    Action<> onTimeOut;                       // not for a time that runs out within another timer's handlers
    Fn<std::string(double)> funcStringFormat; // of the seconds left; none: 2h 5m

    static Ptr<TTimer> Current(); // whose handlers run

    // By the server's clock, or by the device's. A time that is past runs out within this call.
    void StartTimer(DateTime expireAt, bool isLocalTime = false);
    void TryStartTimer();
    void StopTimer(); // runs no handlers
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
