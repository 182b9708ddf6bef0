/*
 * Counts down to a point in time and calls a handler when it is reached. StartTimer sets the end
 * and the clock, and Update compares the two until FireTimeOut ends the countdown. The time left
 * is computed afresh from the clock and not summed up over frames, so skipped updates don't make
 * it drift.
 */
#include "ui/framework/labels/t_timer.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"

COMPONENT(TTimer, Component, (label, onTimeOut))

namespace {
struct FiringTimer final : Obj {
    Ptr<TTimer> timer;
};

PerGame<FiringTimer> firing;
}

Ptr<TTimer> TTimer::Current() { return firing->timer; }

void TTimer::Start() {
    Component::Start();
    if (!playing && label) label->text.clear();
}

void TTimer::StartTimer(DateTime at, bool isLocalTime) {
    expireAt = at;
    localTime = isLocalTime;
    playing = true;
    SetActive(true);
    if (double left = DiffTime(); left > 0) UpdateLabel(std::max(left, 1.0)); // replaces the last countdown's text
    TryStartTimer();
}

void TTimer::TryStartTimer() {
    if (DiffTime() <= 0) FireTimeOut();
}

void TTimer::StopTimer() {
    expireAt = {};
    playing = false;
    UpdateLabel(0);
}

double TTimer::DiffTime() const {
    DateTime now = localTime ? LocalClock::Now() : ServerClock->Now();
    return std::max((expireAt - now).Seconds(), 0.0);
}

void TTimer::Update() {
    Component::Update();
    if (!playing) return;
    double left = DiffTime();
    // The label keeps its text during the last second. The default format is only rebuilt when the
    // whole second changes, so going from 5.9 to 5.1 does nothing.
    if (left <= 0)
        FireTimeOut();
    else if (left >= 1 && (funcStringFormat || int64_t(left) != secondsShown))
        UpdateLabel(left);
}

void TTimer::UpdateLabel(double seconds) {
    if (!label) return;
    secondsShown = int64_t(seconds);
    std::string text;
    if (seconds > 0)
        text = funcStringFormat ? funcStringFormat(seconds) : StringUtil::GetShortTimeSpanString(Seconds(seconds));
    if (text.empty())
        SetActive(false);
    else
        label->text = text;
}

void TTimer::FireTimeOut() {
    UpdateLabel(0);
    // Cleared before the handler runs, so that a handler can call StartTimer without its new
    // countdown being stopped here.
    playing = false;
    if (!onTimeOut || Current()) return;
    firing->timer = this;
    Guard("time-out", [&] { onTimeOut(); });
    firing->timer = nullptr;
}
