#pragma once
#include "engine/object/component.h"
#include "engine/rx/value.h"
#include "protocol/names.h"

// Base of the props that show something of the game's state. However many of their models change in a frame, they are
// refreshed once, in the next one, and only while the town is on screen.
class WatchfulProp : public Component {
public:
    Value<bool> ViewIsDirty;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { watched.Clear(); }

protected:
    // Whenever it is on in a town that has loaded: names what it shows, with RefreshOn. A refresh follows anyway.
    virtual void Watch() = 0;
    virtual void Refresh() = 0;

    template<class Source> void RefreshOn(const Source& changes) { // a Value or a Stream; until this goes off
        changes.Subscribe(&watched, [SELF](auto&) { ViewIsDirty = true; });
    }

    // While something waits here: the tip of that type, and a bird on the child "NestSocket". Needs a CueBirdNest beside it.
    void ShowTipAndBird(Blueprint::TipIconType tip, bool show);

private:
    Bag watched;
};
