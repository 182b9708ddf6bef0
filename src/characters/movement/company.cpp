/*
 * Works out where characters on foot can go: a point beside the others for one who is walking, and
 * a free spot for one who is standing. The others come from ForEachOther, and walls and furniture
 * from the walkable cells of the grid. The functions only return answers and store nothing, so the
 * caller does the moving and has to ask again when somebody has moved. Places are on the ground,
 * with the world's z as the y of a Vec2.
 */
#include "characters/movement/company.h"
#include "characters/base/character_helper.h"
#include "characters/movement/spawn_points.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/math/quat.h"
#include "engine/render/camera.h"
#include "state/avatar/avatar_data.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/go_helper.h"
#include "world/scene/warp.h"
#include <algorithm>
#include <cmath>
#include <vector>

namespace Company {
static constexpr float BodyWidth = 0.7f; // the distance between two characters side by side

// Visits the active NPCs and avatars on the same side of the door as the character, except the
// character itself and those who are riding or attached to a prop. IsActive is tested first,
// because the later conditions dereference `other`.
template<class F> static void ForEachOther(const CharacterBase& character, F visit) {
    auto visitIfOnFoot = [&](Ptr<CharacterBase> other) {
        if (GOHelper::IsActive(other) && &*other != &character && other->isOutdoor == character.isOutdoor &&
            !other->onRiding && !CharacterHelper::IsPropAttachedState(other->GetCurrentCharacterState()))
            visit(*other);
    };
    for (auto& npc : NPCManager::Instance().GetNPCList()) visitIfOnFoot(npc);
    for (auto& [id, avatar] : AvatarManager::Instance().Avatars) visitIfOnFoot(avatar->Character);
}

static bool IsWalkable(const CharacterBase& character, Vec2 place) {
    auto [x, y] = GridPos(place);
    return GridSystem::Instance().IsWalkable(character.isOutdoor, x, y);
}

static bool IsOpenBetween(const CharacterBase& character, Vec2 from, Vec2 to) {
    const GridPos start(from), end(to);
    return GridSystem::Instance().IsLineOfWalk(character.isOutdoor, start.gridX, start.gridY, end.gridX, end.gridY);
}

// ---- passing

Vec2 PointPastOthers(const CharacterBase& walker, Vec2 aim, Vec2 segment, Vec2 goal) {
    constexpr float lookAhead = 2.5f, justPassed = -0.2f, stride = 0.5f, shoulder = BodyWidth / 2, enough = 0.01f;
    // The widest detour to the side. Without this limit, the walker could go around characters far away from its path.
    constexpr float farthest = 2;
    // `right` is the direction turned clockwise: (0, 1) gives (1, 0). Places are then measured as
    // a distance ahead and a distance aside, with negative values to the left.
    const Vec2 place = walker.currentPosition, direction = Normalized(segment), right{direction.y, -direction.x};
    const float toGoal = Length(goal - place), planned = Dot(aim - place, right);
    if (direction == Vec2() || toGoal < BodyWidth) return aim;
    struct Other {
        float ahead, aside; // aside: to the walker's right
    };
    std::vector<Other> others;
    std::optional<float> onward; // the distance to the first character in the way
    ForEachOther(walker, [&](const CharacterBase& other) {
        const Vec2 between = other.currentPosition - place;
        const float ahead = Dot(between, direction), aside = Dot(between, right);
        // Somebody at the goal isn't avoided, because a detour would lead the walker away from the
        // place that it has to reach.
        const bool isHisGoal = Length(other.currentPosition - goal) < BodyWidth;
        if (ahead <= justPassed || ahead >= std::min(lookAhead, toGoal) || isHisGoal) return;
        // Remembers those who aren't in the way too, because a detour around one character could
        // run into another.
        others.push_back({ahead, aside});
        // Keeps the smallest distance ahead, but at least one stride, so that the detour point
        // doesn't lie at the walker's feet. Characters at 1.8 and 0.3 give 1.8 first and then 0.5.
        if (std::abs(aside - planned) < BodyWidth - enough)
            onward = std::clamp(ahead, stride, onward.value_or(lookAhead));
    });
    if (!onward) return aim;

    auto passesAll = [&](float aside) {
        return std::ranges::all_of(others, [=](const Other& other) {
            // Suppose that somebody is 0.4 ahead and 0.2 to the right. A detour 0.9 to the right
            // is wide enough, but the walker would have to cut through that character to get
            // there, so it is rejected.
            const bool isBetween = other.aside * aside > 0 && std::abs(other.aside) < std::abs(aside);
            const bool isBesideHim = other.ahead < BodyWidth; // too late to pass that character on its other side
            // A candidate lies exactly one BodyWidth from the character that it passes. The small
            // slack keeps rounding from rejecting it.
            return std::abs(other.aside - aside) > BodyWidth - enough && !(isBesideHim && isBetween);
        });
    };
    auto exit = walker.isOutdoor ? nullptr : SceneHelper::FindExitWarp();
    if (exit && exit->IsEnteredAt({goal.x, 0, goal.y})) exit = nullptr; // the walker wants to leave
    // Besides the way to the point, this tests the cell half a body further out, so that the
    // walker's shoulder has room as well. The width of the detour is measured from the planned
    // line, not from the walker.
    auto isOpen = [&](float aside) {
        const Vec2 there = place + direction * *onward + right * aside;
        return std::abs(aside - planned) < farthest && IsOpenBetween(walker, place, there) &&
               IsWalkable(walker, there + right * std::copysign(shoulder, aside)) &&
               !(exit && exit->IsEnteredAt({there.x, 0, there.y}));
    };
    // Tries the right side first, so that two characters who meet head-on both pass on their right.
    std::optional<float> nearest;
    // Each character offers a place on either side, and the smallest step aside wins. For somebody
    // straight ahead these are 0.7 and -0.7. The second isn't smaller by more than `enough`, so
    // the right side stays.
    for (const Other& other : others)
        for (float aside : {other.aside + BodyWidth, other.aside - BodyWidth})
            if ((!nearest || std::abs(aside) < std::abs(*nearest) - enough) && passesAll(aside) && isOpen(aside))
                nearest = aside;
    return nearest ? place + direction * *onward + right * *nearest : aim;
}

// ---- standing

bool IsFreeAt(const CharacterBase& character, Vec2 place, const PhysicalObject* ignored) {
    bool isFree = IsWalkable(character, place);
    // Both the current position and the end of the path count as taken, so that a character
    // doesn't choose a place that another is already heading for.
    ForEachOther(character, [&](const CharacterBase& other) {
        if (&other == ignored) return;
        for (Vec2 taken : {other.currentPosition, other.GetPathTargetPosition()})
            isFree = isFree && Length(taken - place) >= BodyWidth;
    });
    return isFree;
}

bool CanStepTo(const CharacterBase& character, Vec2 place) {
    // Extends the line by half a body, so that the character doesn't end up with a shoulder in a
    // wall. For a step of 0.9, the way must be open for 1.25.
    const Vec2 here = character.currentPosition, shoulder = Normalized(place - here) * (BodyWidth / 2);
    return IsFreeAt(character, place) && IsOpenBetween(character, here, place + shoulder);
}

Vec3 CameraRight() {
    auto camera = GameManager->Scene->MainCamera(); // null until there is a camera
    return camera ? camera->object->Right() : Vec3{1, 0, 0};
}

std::optional<Vec2> SpotToStepAside(const CharacterBase& character, bool countsPlayer) {
    // These distances belong together with BodyWidth: a spot 0.9 from the intruder passes the test
    // for 0.7 in IsFreeAt, and is then no longer crowded at 0.6, so the character doesn't have to
    // step aside again.
    constexpr float crowded = 0.6f, apart = 0.9f;
    const Vec2 here = character.currentPosition;
    std::optional<Vec2> intruder;
    ForEachOther(character, [&](const CharacterBase& other) {
        const bool isPlayer = dynamic_cast<const PlayerCharacter*>(&other);
        const bool stays = !other.IsOnItsWay() && !other.HasSomewhereToGo();
        // Others count only once they have stopped, since they may just be passing. If several are
        // too close, the last one visited is used.
        if ((isPlayer ? countsPlayer : stays) && Length(other.currentPosition - here) < crowded)
            intruder = other.currentPosition;
    });
    if (!intruder) return {};
    const Vec3 right = CameraRight();
    // Keeps to the side of the intruder on which the character already stands, as seen by the
    // camera. If neither side is nearer, it goes right.
    const Vec3 aside = Dot(here - *intruder, {right.x, right.z}) < 0 ? -right : right;
    // Starts with the purely sideways step and turns further away from it only if there is no
    // room. The spots lie on a circle around the intruder, not around the character, so each is
    // 0.9 from the intruder.
    for (float degrees : {0.f, 45.f, -45.f, 90.f, -90.f, 135.f, -135.f, 180.f}) {
        const Vec3 step = Turned(aside, degrees) * apart;
        const Vec2 there = *intruder + Vec2{step.x, step.z};
        if (CanStepTo(character, there)) return there;
    }
    return {};
}
}
