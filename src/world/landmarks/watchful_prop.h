#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include "engine/rx/value.h"
#include "protocol/names.h"

// Base of the props that show something of the game's state. However many of their models change in a frame, they are
// refreshed once, in the next one, and only while the town is on screen.
class WatchfulProp : public Component {
public:
    Value<bool> ViewIsDirty;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    // Whenever it is on in a town that has loaded: names what it shows, with RefreshOn. A refresh follows anyway, and one
    // each time that the level of the player or his host rises.
    virtual void Watch() {}
    virtual void Refresh() = 0;

    template<class Source> void RefreshOn(const Source& changes) { // a Value or a Stream; until this goes off
        changes.Subscribe(&watched, [SELF](auto&) { ViewIsDirty = true; });
    }

    // From within Refresh: what it shows will be something else then. A time that has passed is left out.
    void RefreshAt(DateTime serverTime);

    // While something waits here: the tip of that type, and a bird on the child "NestSocket". Needs a CueBirdNest beside it.
    void ShowTipAndBird(Blueprint::TipIconType tip, bool show);

private:
    Bag watched;
};
