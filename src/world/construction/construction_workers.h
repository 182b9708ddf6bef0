#pragma once
#include "world/construction/construction_style.h"

class CreatureController;

// Sends lemurs to their work at a building site. One who is in the scene already stays where he is.
namespace ConstructionWorkers {
struct Post {
    int side = 0; // quarter turns from the world's +z
    int tool = 0;
    bool IsOnRoof() const { return tool == 2; }
};
// No side twice, and no tool. Where water lies around the site there may be fewer posts than workers.
std::vector<Post> DrawPosts(
    const ConstructionStyle& style, Vec3 siteCentre, const ConstructionStyle::Ring& ring, size_t workers);

void SendToPost(CreatureController& worker, Vec3 siteCentre, const ConstructionStyle::Ring& ring, Post post);
// To the site's object whose name ends in "Socket" and the worker's number from 1 on. Without one he stays away.
void SendToSocket(CreatureController& worker, Ptr<SceneObject> site, size_t index);
}
