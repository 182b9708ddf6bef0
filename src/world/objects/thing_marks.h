// Marks that float above things. The caller keeps each mark in its own Ptr, which is null while there is no mark.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

// Creates the mark from that template, unless it already exists. Outdoor marks are hidden while the player is indoors.
void ShowMark(Ptr<SceneObject>& mark, const std::string& templateName, bool isOutdoor = true);
// Like ShowMark. In addition, touching the mark counts as touching the thing.
void ShowMarkOf(Ptr<SceneObject> thing, Ptr<SceneObject>& mark, const std::string& templateName, bool isOutdoor = true);
void RemoveMark(Ptr<SceneObject>& mark);

// The position of a profile sign, which is the portrait of a player who has helped or bought something. The sign
// follows its target.
struct ProfileSignPlace {
    float height = 0, width = 0; // offset from the target
    bool isOutdoor = true;
};
void ShowProfileSign(
    Ptr<SceneObject>& sign, Ref<Orvo::AvatarBaseInfo> who, Ptr<SceneObject> target, ProfileSignPlace place);
