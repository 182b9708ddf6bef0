#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"

class Renderer;

// A clock that counts down. It doesn't show days. Each digit shows a tenth of a texture with all ten digits.
class WallTimer final : public Component {
public:
    Ptr<Renderer> hour1, hour0, min1, min0, sec1, sec0; // tens and ones

    void StartTimer(DateTime dueTime); // counts down by the server's clock; replaces an earlier timer
    void UpdateDigits(int hour, int min, int sec) const;

private:
    Routine UpdateEverySec(DateTime dueTime);
};
