#pragma once
#include "engine/object/scene_object.h"
#include <optional>

// What a tap hits.
struct TapTarget {
    enum Kind {
        Button,
        Cover,         // a widget that takes no clicks, as what lies over a screen while it waits
        DimBackdrop,   // lies behind a screen, and closes it
        ClearBackdrop, // so does this one, but the player sees what is behind it, and means that
        World,
    };
    Kind kind = World;
    std::string name = {}; // something else has another one; the next row of a list has the same, as has the next tree
    std::string view = {}; // of the world: a tap there does something else in another one
    // What he sees behind it. A clear backdrop: the name of a widget; none: the world. In the world: the name of the ground,
    // which bare ground gives twice; none: water.
    std::string behind = {};
    Ptr<SceneObject> widget = {}; // none: the world
    Vec3 place = {};              // of the world: where the ground is seen there
};

// Was this tap meant? Screens and world ask it here.
//
// Whoever taps twice out of habit, or on at one place to hurry a show, would hit what comes there meanwhile. So taps at one
// place, each within half a second of the one before, are a run, and a run means what its first tap has hit. What has come
// there instead isn't meant: a button for half a second after he has first hit it, all else until the run is over. He ends it
// when he pauses, taps elsewhere, or drags.
//
// A tap on the world that nothing there answers only leads him to that place: then he means all that he sees of the world,
// whatever comes to stand there. But the view follows him, and all slides past under a finger that taps on: until the view
// rests, he means only the ground there, unless his finger has gone further than the view. A thing that answers he means
// alone.
//
// Who closes a menu by a tap beside it means all that he has seen there, but no button or screen that comes only then.
class TapIntent {
public:
    enum Meaning { Nothing, Ground, Target }; // Ground: of the world, whatever stands on it
    struct Tap {
        float way;           // from the last one, in units of the screens
        double earliest, at; // seconds: the finger has come down between these two
        TapTarget on;
        // What lies now where the last one was: the finger may have gone on to its neighbour.
        TapTarget leftBehind;
    };
    // Tells what was meant by it, and remembers that: so each tap is told once, also one on the world.
    Meaning Admit(const Tap& tap);
    void BecomeDrag(); // the last tap has turned out to be none
    void BecomeDeed(); // something in the world has answered it

    // For a button that itself means something else from now on: until then no tap on it is meant, wherever the last one was.
    void Ignore(Ptr<SceneObject> button, double until);
    // For one that pays where the player is still tapping: taps on it aren't meant until he has paused for so many seconds,
    // tapped elsewhere, or dragged.
    void IgnoreUntilCalm(Ptr<SceneObject> button, double pause);

private:
    struct Run {
        std::optional<std::string> meant = {};     // none: the next tap begins another
        std::optional<std::string> viewMeant = {}; // of the world, with all that is there
        bool hasClosedMenu = false;                // he means all of the world, and another menu
        double heardFrom = 0;                      // a button that has come instead isn't heard before
    };
    struct Ignored {
        Ptr<SceneObject> button;
        double until, pause; // pause: 0 when it changes nothing
    };
    bool IsMeant(const Tap& tap) const;
    bool HasSlidThere(const Tap& tap) const;
    void Remember(const TapTarget& meant);
    void UpdateIgnored(const Tap& tap, bool isOnTheSpot);

    double lastAt_ = -1000; // of any finger
    bool lastWasDrag_ = false;
    Run run_;
    std::optional<std::string> viewBefore_; // the view that he meant before the last tap
    Vec3 lastPlace_;                        // of the last tap on the world
    double lastPlaceAt_ = -1000;
    std::vector<Ignored> ignored_;
};
