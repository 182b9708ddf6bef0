/*
 * Shows one frame of a sheet at a time by moving the texture offset of the renderer's material.
 * Start runs Begin, which calls Play after the delay; Play works out the frame range of the
 * current set and shows its first image. From then on, Update counts the time and calls NextFrame,
 * which also decides whether the animation repeats, turns round or ends. Changing currentSet
 * directly is enough to switch sets, because Update compares it with playingSet.
 */
#include "ui/framework/effects/t_sprite_animation.h"
#include "engine/object/component_type.h"
#include "engine/render/library.h"
#include "engine/render/mesh_renderer.h"
#include "engine/routine/routine.h"
#include <limits>
#include <numeric>
#include <stdexcept>

COMPONENT(TSpriteAnimation, Component,
    (spriteTexture, fps, frameTime, delayTime, currentSet, framesPerSet, tilingX, tilingY, tilingDirection,
        ignoreMatTiling, playMode, loopMode, autoDestruct, root, material))

void TSpriteAnimation::Awake() {
    Component::Awake();
    auto filter = GetOrAdd<MeshFilter>();
    if (!filter->mesh) filter->mesh = Library::Model("labelplane");
    renderer = GetOrAdd<MeshRenderer>();
    renderer->materials = {material ? material : Library::MaterialNamed("SpriteDefault")};
    renderer->OwnMaterial()->SetTexture(Material::MainTexture, spriteTexture);
}

void TSpriteAnimation::Start() {
    Component::Start();
    StartRoutine(Begin());
}

Routine TSpriteAnimation::Begin() {
    // Leaves other code a little more time to set a texture. If there is still none, Play does
    // nothing.
    if (!spriteTexture) YIELD();
    if (delayTime > 0) YIELD(WaitForSeconds(delayTime));
    Play();
}

void TSpriteAnimation::Play() {
    if (!spriteTexture) return;
    playing = false;
    // This is set before the check below can throw, so Update doesn't call Play again in each
    // frame for a set that doesn't exist.
    playingSet = currentSet;
    // A negative set becomes set 0, while one that is too large ends up at end() and throws.
    auto set = framesPerSet.begin() + std::clamp(currentSet, 0, int(framesPerSet.size()));
    if (set == framesPerSet.end()) throw std::out_of_range("no frames for set " + std::to_string(currentSet));
    auto look = renderer->OwnMaterial();
    if (!ignoreMatTiling)
        look->SetTextureScale(
            Material::MainTexture, {1 / float(std::max(tilingX, 1)), 1 / float(std::max(tilingY, 1))});
    look->SetTexture(Material::MainTexture, spriteTexture);
    // With framesPerSet 3,5, set 1 starts at frame 3 and ends before frame 8.
    startFrame = std::accumulate(framesPerSet.begin(), set, 0);
    endFrame = startFrame + *set;
    // One before the first frame, because NextFrame adds frameInc before it shows anything.
    currentFrame = startFrame - 1;
    frameInc = 1;
    delta = 0;
    playing = true;
    destroyOnNextFrame = false;
    NextFrame();
}

void TSpriteAnimation::SelectSet(int spriteSet) {
    currentSet = spriteSet;
    Play();
}

// Advances by at most one image per frame, regardless of how long the frame took.
void TSpriteAnimation::Update() {
    Component::Update();
    if (currentSet != playingSet) Play();
    if (!playing) return;
    delta += Time::delta;
    // Without a frameTime or fps, the duration is infinite, so the first image stays.
    float duration = frameTime > 0 ? frameTime : fps > 0 ? 1 / float(fps) : std::numeric_limits<float>::infinity();
    if (delta <= duration) return;
    delta -= duration;
    destroyOnNextFrame ? End() : NextFrame();
}

void TSpriteAnimation::NextFrame() {
    currentFrame += frameInc;
    ShowFrame(currentFrame);
    bool first = currentFrame == startFrame, last = currentFrame + 1 == endFrame;
    if (playMode == PlayMode::Once) {
        // With autoDestruct, the animation keeps playing on its last frame, so that this image
        // gets its full time before Update calls End.
        destroyOnNextFrame = last && autoDestruct;
        playing = !last || autoDestruct;
    } else if (loopMode == LoopMode::Forward || endFrame - startFrame < 2) {
        if (last) currentFrame = startFrame - 1;
    } else if (frameInc > 0 ? last : first)
        frameInc = -frameInc;
}

void TSpriteAnimation::ShowFrame(int frame) {
    shownFrame = frame;
    // In a sheet of 4 columns and 2 rows, frame 5 is in column 1 and row 1, so its offset is 0.25,
    // 0.5. With TopToBottom, the row becomes 0.
    int columns = std::max(tilingX, 1), rows = std::max(tilingY, 1), row = frame / columns;
    if (tilingDirection == TilingDirection::TopToBottom) row = rows - 1 - row;
    renderer->OwnMaterial()->SetTextureOffset(
        Material::MainTexture, {float(frame % columns) / float(columns), float(row) / float(rows)});
}

void TSpriteAnimation::End() {
    playing = false;
    Destroy(root ? root : object);
}
