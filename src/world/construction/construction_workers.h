#pragma once
#include "world/construction/construction_style.h"

class CreatureController;

// Sends lemurs to work at a building site. A lemur that is already in the scene stays where it is.
namespace ConstructionWorkers {
struct Post {
    int side = 0; // quarter turns from the world's +z
    int tool = 0;
    bool IsOnRoof() const { return tool == 2; }
};
// Returns posts with different sides and different tools. Near water there may be fewer posts than workers.
std::vector<Post> PickPosts(
    const ConstructionStyle& style, Vec3 siteCentre, const ConstructionStyle::Ring& ring, size_t workers);

void SendToPost(CreatureController& worker, Vec3 siteCentre, const ConstructionStyle::Ring& ring, Post post);
// Sends the worker to their socket: the child of the site whose name ends in "Socket" and `index` + 1. Does nothing if
// there is no such child.
void SendToSocket(CreatureController& worker, Ptr<SceneObject> site, size_t index);
}
