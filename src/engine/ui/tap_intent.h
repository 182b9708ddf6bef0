#pragma once
#include "engine/object/scene_object.h"
#include <optional>

// What a tap hits.
struct TapTarget {
    enum Kind {
        Button,
        Cover,         // a widget that ignores clicks, such as the one that covers a waiting screen
        DimBackdrop,   // lies behind a screen; a tap on it closes that screen
        ClearBackdrop, // like DimBackdrop, but the player sees what is behind it, and aims at that
        World,
    };
    Kind kind = World;
    std::string name = {}; // the same for targets of one kind, such as all trees, or all Buy buttons in a list
    std::string view = {}; // for the world: its current mode, which decides what a tap there does
    // The name of what the player sees behind the target. For a clear backdrop: the widget behind it, or empty if that
    // is the world. For the world: the ground, or empty for water. Bare ground has the same `name`.
    std::string behind = {};
    Ptr<SceneObject> widget = {}; // null: the world
    Vec3 place = {};              // for the world: the position on the ground that is seen there
};

// Decides whether the player meant a tap for what it hits, on a widget or in the world.
//
// Players tap twice out of habit, or keep tapping to get through an animation faster. They would then hit whatever
// appears under their finger in the meantime. So taps at one position, each within half a second of the one before,
// form a run, and the whole run is meant for what its first tap hit. Taps on anything else that appears there are
// ignored: on a button for half a second after the first tap on it, on everything else until the run ends. It ends when
// the player pauses, taps elsewhere, or drags.
//
// If nothing in the world reacts to a tap, the player's character only walks there. The run is then meant for
// everything in the world, whatever appears at that position. But the view follows the character, so that objects slide
// past under the tapping finger. Until the view comes to rest, the taps are therefore meant only for the ground, unless
// the finger has moved further than the view. If something reacts to the first tap, the run is meant for that alone.
//
// A tap outside a menu closes it. The run is then meant for everything that was visible there, but not for buttons or
// screens that appear only afterwards.
class TapIntent {
public:
    enum Meaning { Nothing, Ground, Target }; // Ground: the ground there, regardless of what stands on it
    struct Tap {
        float way;           // distance from the last tap, in units of the UIRoot
        double earliest, at; // seconds; the finger came down between these two times
        TapTarget on;
        // What is now at the position of the last tap. The finger may have moved on to something next to it.
        TapTarget leftBehind;
    };
    // Returns what the tap was meant for, and remembers it. Call this exactly once per tap, also in the world.
    Meaning Interpret(const Tap& tap);
    void OnTapBecameDrag(); // the last tap turned out to be a drag
    void OnWorldReacted();  // something in the world has reacted to the last tap

    // Ignores taps on a button before `until`, even after taps elsewhere. For buttons that have just changed meaning.
    void Ignore(Ptr<SceneObject> button, double until);
    // Ignores taps on a button until the player has paused for `pause` seconds, tapped elsewhere, or dragged. For
    // buttons that cost something and appear where the player is still tapping.
    void IgnoreUntilCalm(Ptr<SceneObject> button, double pause);

private:
    struct Run {
        std::optional<std::string> meant = {};     // the name of its target; null: the next tap begins a new run
        std::optional<std::string> viewMeant = {}; // if set: in this view, taps are meant for anything in the world
        bool hasClosedMenu = false;  // taps are meant for anything in the world, and for the space around other menus
        double buttonCountsFrom = 0; // from this time on, taps on a button that has appeared there count
    };
    struct Ignored {
        Ptr<SceneObject> button;
        double until, pause; // unless `pause` is 0, each tap moves `until` to that many seconds later
    };
    bool IsMeant(const Tap& tap) const;
    bool HasTargetSlidUnderFinger(const Tap& tap) const;
    void Remember(const TapTarget& meant);
    void UpdateIgnoredButtons(const Tap& tap, bool isOnTheSpot);

    double lastAt_ = -1000; // time of the last tap by any finger
    bool lastWasDrag_ = false;
    Run run_;
    std::optional<std::string> viewBefore_; // run_.viewMeant before the last tap
    Vec3 lastPlace_;                        // where the last tap on the world was
    double lastPlaceAt_ = -1000;
    std::vector<Ignored> ignored_;
};
