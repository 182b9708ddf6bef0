#pragma once
#include "core/game/instance_id.h"
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "foundation/math/grid_pos.h"
#include "ui/states/target_actions/action_button_id.h"
#include <optional>

// What a finger aims at: a thing of the town, a cell, or a widget. It is looked up anew whenever it is needed, so it may
// name what has not appeared yet.
//   Tap(Thing(IdentifierType::House));      Tap(InstanceID{IdentifierType::Farm, 3});      Tap(GridPos(-13, -21));
//   Tap(ActionButtonID::BuildingEnter);     Tap("MailBox Widget/Close");                   Tap(Labelled("OK"));
class Spot {
public:
    using Finder = Fn<Ptr<SceneObject>()>; // gives null while there is none

    Spot(std::string description, Finder find) : description(std::move(description)), find(std::move(find)) {}
    Spot(Ptr<SceneObject> object);
    Spot(InstanceID thing);
    Spot(GridPos cell);          // outdoors, or of the room on screen
    Spot(ActionButtonID button); // in the menu of the thing that was tapped
    Spot(const char* path);      // names of active objects, each anywhere below the one before

    const std::string& Description() const { return description; }
    Ptr<SceneObject> Object() const { return find ? find() : nullptr; } // null for a cell
    std::optional<Vec3> PlaceInTown() const;                            // none for a widget, and for what isn't there

    // Where a touch reaches it in this frame, or what keeps a touch from it.
    struct Aim {
        Vec2 pixel;
        std::string obstacle; // empty: none
    };
    Aim AimToTouch() const;
    Aim AimToDragOver() const; // widgets are in nobody's way then, and a cell may lie under a thing

private:
    std::string description;
    Finder find;
    std::optional<GridPos> cell;
};

Spot Thing(IdentifierType kind, int32_t refID = 0); // the first of its kind, or of that row
Spot Labelled(std::string text);                    // the topmost label on screen that reads so, or its button
Spot Beside(Spot neighbour, std::string name);      // the nearest of that name: Beside(Labelled("Cake"), "Collect")

std::vector<std::string> TextsOnScreen();              // without their marks, from the lowest to the topmost
std::string AsPlayerReads(const std::string& english); // plays name texts in English, also when they run in Chinese
