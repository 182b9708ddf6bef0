#pragma once
#include "core/game/instance_id.h"
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "foundation/math/grid_pos.h"
#include "ui/states/target_actions/action_button_id.h"
#include <optional>

// What the finger aims at: a thing in the town, a cell or a widget. It is looked up each time it is needed, so it can
// name something that hasn't appeared yet.
//   Tap(Thing(IdentifierType::House));      Tap(InstanceID{IdentifierType::Farm, 3});      Tap(GridPos(-13, -21));
//   Tap(ActionButtonID::BuildingEnter);     Tap("MailBox Widget/Close");                   Tap(Labelled("OK"));
class Spot {
public:
    using Finder = Fn<Ptr<SceneObject>()>; // returns null while there is none

    Spot(std::string description, Finder find) : description(std::move(description)), find(std::move(find)) {}
    Spot(Ptr<SceneObject> object);
    Spot(InstanceID thing);
    Spot(GridPos cell);          // outdoors, or in the room on screen
    Spot(ActionButtonID button); // in the menu of the thing that was tapped
    Spot(const char* path);      // names of active objects, each a descendant of the one before

    const std::string& Description() const { return description; }
    Ptr<SceneObject> Object() const { return find ? find() : nullptr; } // null for a cell
    std::optional<Vec3> PlaceInTown() const;                            // nullopt: a widget, or not there

    // Where it can be touched in this frame, or what prevents that.
    struct Aim {
        Vec2 pixel;
        std::string obstacle; // empty: none
    };
    Aim AimToTouch() const;
    Aim AimToDragOver() const; // ignores widgets in front of the town, and things on a cell

private:
    std::string description;
    Finder find;
    std::optional<GridPos> cell;
};

Spot Thing(IdentifierType kind, int32_t refID = 0); // the first of its kind, or of that row
Spot Labelled(std::string text);                    // the topmost label with this text; taps go to its button
Spot Beside(Spot neighbour, std::string name); // the nearest object with this name: Beside(Labelled("Cake"), "Collect")

std::vector<std::string> TextsOnScreen();                      // without markup, from back to front
std::string TextInPlayersLanguage(const std::string& english); // tests name text in English, even in a Chinese game
