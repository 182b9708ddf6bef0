/*
 * Gets lemurs to a building site and puts them to work. PickPosts combines sides of the site with
 * tools, and SendToPost turns such a post into a starting point and a place to work; SendToSocket
 * uses the scaffold's sockets instead. Either way, WalkIn creates the lemur and makes it walk, and
 * a routine passed to ChangeState waits for it to stop before it gets its tools and its animation.
 */
#include "world/construction/construction_workers.h"
#include "core/resources/layer_def.h"
#include "engine/render/particle_system.h"
#include "foundation/math/random.h"
#include "world/creatures/creature_controller.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"
#include <array>

namespace {
struct Craft {
    const char* clip;
    struct Item {
        const char *name = "", *socket = "";
    } first, second = {};
};
constexpr Craft plastering{"cement01", {"tool_cement01", "L Hand"}, {"tool_cement02", "R Hand"}};
constexpr Craft hammeringWall{"hammering01", {"tool_hammer", "R Hand"}};
constexpr Craft hammeringFloor{"hammering02", {"tool_hammer", "R Hand"}};
constexpr Craft carryingBricks{"move01", {"tool_brick", "Spine1"}};
constexpr Craft shovelling{"shovel01", {"tool_shovel", "R Hand"}};
// Post::tool is an index into this array, so the order counts: IsOnRoof takes tool 2,
// hammeringFloor, for the roof. Four entries are needed, as PickPosts hands out the numbers 0 to
// 3.
constexpr std::array craftsOfTools{plastering, hammeringWall, hammeringFloor, carryingBricks};
// Indexed by socket. The at() in SendToSocket throws for an index above 2, which fits the limit of
// three workers in OfFacility.
constexpr std::array craftsOfSockets{hammeringFloor, shovelling, plastering};

Routine WorkAt(Ptr<CreatureObject> lemur, Craft craft) {
    YIELD(StateWaitForSeconds(Random::Range(0.f, 1.f)));
    while (!lemur->IsStopState()) YIELD();
    for (auto& item : {craft.first, craft.second}) lemur->EquipSocketItem(item.socket, -1, item.name);
    lemur->PlayAnimation(craft.clip);
}

Routine WorkAtSocket(Ptr<CreatureObject> lemur, Craft craft, Ptr<SceneObject> socket) {
    YIELD(WorkAt(lemur, craft));
    if (!socket) co_return; // the scaffold has been replaced in the meantime
    float ground = MathFunctions::GetRaycastHeightByPhysicPos(
        /*isOutdoor=*/true, socket->WorldPosition(), LayerDef::maskForGroundHeight);
    // With gravity on, the lemur couldn't keep a height above the ground. If the ground is at 0.5
    // and the socket's parent at 1.2, it stands at 1.7.
    lemur->useGravity = false;
    lemur->SetHeight(ground + socket->Parent()->position.y);
    lemur->ForceUpdatePhysics();
    if (auto dust = socket->GetInChildren<ParticleSystem>()) dust->loop = true;
    socket->SetActive(true);
}

// Creates the worker's object at `from`, and makes them walk to `to`. Returns false if it can't be created.
bool WalkIn(CreatureController& worker, Vec3 from, Vec3 to) {
    constexpr float walkSpeed = 2;
    worker.Spawn(-1, "lemur01", "lemur", /*isOutdoor=*/true, {from.x, from.z});
    if (!worker.Object) return false;
    worker.SetAnimWalk("jump_walk01", walkSpeed);
    worker.MoveTo({to.x, to.z}, nullptr);
    return true;
}

std::array<int, 4> InRandomOrder() {
    std::array numbers{0, 1, 2, 3};
    std::ranges::shuffle(numbers, Random::generator->bits);
    return numbers;
}

// Where a worker appears at the site, and where they work.
struct Way {
    Vec3 from, to;
};

// Odd sides lie along x, even ones along z. With the factory's rising ring and a centre at x = 10,
// a worker on side 1 appears at 12.2 and works at 11.8; on the roof, they would start at 10 and
// work at 11.
Way WayTo(ConstructionWorkers::Post post, Vec3 siteCentre, const ConstructionStyle::Ring& ring) {
    const Vec3 sides[] = {{0, 0, 1}, {1, 0, 0}, {0, 0, -1}, {-1, 0, 0}};
    auto reach = [&](ConstructionStyle::Distance distance) {
        return post.side % 2 ? distance.alongX : distance.alongZ;
    };
    Vec3 side = sides[post.side];
    return {siteCentre + side * (post.IsOnRoof() ? 0 : reach(ring.spawn)),
        siteCentre + side * (post.IsOnRoof() ? ring.workOnRoof : reach(ring.work))};
}

bool BeginsOrEndsInWater(const Way& way) {
    return MathFunctions::IsOpenWater({way.from.x, way.from.z}) || MathFunctions::IsOpenWater({way.to.x, way.to.z});
}
}

namespace ConstructionWorkers {
std::vector<Post> PickPosts(
    const ConstructionStyle& style, Vec3 siteCentre, const ConstructionStyle::Ring& ring, size_t workers) {
    auto tools = style.posts == ConstructionStyle::Posts::ToolsByChance ? InRandomOrder() : std::array{0, 1, 2, 3};
    std::vector<Post> posts;
    for (int side : InRandomOrder()) {
        if (posts.size() == workers || (side == 0 && style.keepsFrontFree)) continue;
        // The tool depends on the number of posts so far, so a side lost to water doesn't use one
        // up. With ToolsInTurn, the third post is the one on the roof, and two workers leave the
        // roof empty.
        const Post post{.side = side, .tool = tools[posts.size()]};
        if (post.IsOnRoof() || !BeginsOrEndsInWater(WayTo(post, siteCentre, ring))) posts.push_back(post);
    }
    return posts;
}

void SendToPost(CreatureController& worker, Vec3 siteCentre, const ConstructionStyle::Ring& ring, Post post) {
    if (worker.Object) return;
    const auto [from, to] = WayTo(post, siteCentre, ring);
    if (WalkIn(worker, from, to))
        worker.ChangeState(WorkAt(worker.Object, craftsOfTools.at(size_t(post.tool))), /*tag=*/0);
}

void SendToSocket(CreatureController& worker, Ptr<SceneObject> site, size_t index) {
    constexpr float spawnDistance = 2.5f;
    auto socket = GOHelper::FindChildEndsWith(site, "Socket" + std::to_string(index + 1));
    if (worker.Object || !socket) return;
    Vec3 centre = site->WorldPosition(), stand = socket->Parent()->WorldPosition();
    if (WalkIn(worker, centre + Normalized(stand - centre) * spawnDistance, stand))
        worker.ChangeState(WorkAtSocket(worker.Object, craftsOfSockets.at(index), socket), /*tag=*/0);
}
}
