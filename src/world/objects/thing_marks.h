// What floats above things. A controller keeps each mark in a Ptr of its own, which is null while it is not shown.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

// Makes the mark of that template, unless it is there. Those of the town are hidden with it while the player is in a room.
void ShowMark(Ptr<SceneObject>& mark, const std::string& templateName, bool isOutdoor = true);
// The same, and a touch on it is one on the thing, beside which it floats.
void ShowMarkOf(Ptr<SceneObject> thing, Ptr<SceneObject>& mark, const std::string& templateName, bool isOutdoor = true);
void RemoveMark(Ptr<SceneObject>& mark);

// The picture of a player who has helped or bought, which follows the target.
struct ProfileSignPlace {
    float height = 0, width = 0; // from the target
    bool isOutdoor = true;
};
void ShowProfileSign(
    Ptr<SceneObject>& sign, Ref<Orvo::AvatarBaseInfo> who, Ptr<SceneObject> target, ProfileSignPlace place);
