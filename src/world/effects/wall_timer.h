#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"

class Renderer;

// A clock that counts down, without its days. Each digit shows a tenth of a strip of all ten.
class WallTimer final : public Component {
public:
    Ptr<Renderer> hour1, hour0, min1, min0, sec1, sec0; // tens and ones

    void StartTimer(DateTime dueTime); // of the server's clock; in place of an earlier one
    void UpdateDigits(int hour, int min, int sec) const;

private:
    Routine UpdateEverySec(DateTime dueTime);
};
