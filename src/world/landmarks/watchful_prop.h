#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include "engine/rx/value.h"
#include "protocol/names.h"

// The base of props that show part of the game's state. However many changes there are in a frame, a prop is refreshed
// only once, in the next frame, and only while the town is on screen.
class WatchfulProp : public Component {
public:
    Value<bool> ViewIsDirty;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    // Called whenever the prop is enabled in a loaded town. Call RefreshOn here for everything that the prop shows. The
    // prop is always refreshed afterwards, and also when the player or the host reaches a new level.
    virtual void Watch() {}
    virtual void Refresh() = 0;

    // Refreshes the prop whenever this Value or Stream changes, until the prop is disabled.
    template<class Source> void RefreshOn(const Source& changes) {
        changes.Subscribe(&watched, [SELF](auto&) { ViewIsDirty = true; });
    }

    // Refreshes the prop at that time. Call this in Refresh if the prop will have to look different from then on.
    // Ignores times in the past.
    void RefreshAt(DateTime serverTime);

    // Shows or hides the tip icon and a bird on the child "NestSocket". They tell the player that there is something to
    // do here. Needs a CueBirdNest on the same object.
    void SetTipAndBirdVisible(Blueprint::TipIconType tip, bool show);

private:
    Bag watched;
};
