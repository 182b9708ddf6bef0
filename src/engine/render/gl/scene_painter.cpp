#include "engine/render/gl/scene_painter.h"
#include "engine/math/to_glm.h"
#include "engine/render/atmosphere.h"
#include "engine/render/camera.h"
#include "engine/render/gl/device.h"
#include "engine/render/in_sight.h"
#include "engine/render/light.h"
#include "engine/render/meshes/shapes.h"
#include "engine/render/screen.h"
#include <bit>
#include <limits>
#include <numbers>

namespace gfx {
using glm::mat4, glm::vec3, glm::vec4;

namespace {
vec4 ToGlm(Color c) { return {c.r, c.g, c.b, c.a}; }

vec4 Shining(const Light& l) { return ToGlm(l.color) * l.intensity; }
}

ScenePainter::ScenePainter(Device& device) : device_(device) { glGenBuffers(1, &frame_); }

ScenePainter::~ScenePainter() { glDeleteBuffers(1, &frame_); }

static bool ClearsTheScreen(const Camera& camera) {
    auto [x, y, w, h] = camera.rect;
    return camera.clears && !camera.targetTexture && x == 0 && y == 0 && w == 1 && h == 1;
}

void ScenePainter::Paint(Target& screen) {
    WarmUpNextShader();
    auto cameras = Camera::All();
    for (auto& c : cameras)
        if (c->targetTexture) PaintTexture(*c);
    if (std::ranges::none_of(cameras, [](auto& c) { return ClearsTheScreen(*c); })) screen.Clear({0, 0, 0});
    for (auto& c : cameras)
        if (!c->targetTexture) Paint(*c, screen, false);
}

void ScenePainter::PaintTexture(const Camera& camera) {
    Paint(camera, device_.targets.Of(*camera.targetTexture), true);
}

static mat4 ProjectionOf(const Camera& camera) { // the world is left-handed: z points away from the camera
    float n = camera.nearClip, f = camera.farClip, flat = 1 / camera.Aspect();
    if (camera.orthographic) {
        float up = 1 / camera.orthographicSize;
        return {
            vec4(up * flat, 0, 0, 0), vec4(0, up, 0, 0), vec4(0, 0, 2 / (f - n), 0), vec4(0, 0, -(f + n) / (f - n), 1)};
    }
    float up = 1 / std::tan(glm::radians(camera.fieldOfView) / 2);
    return {vec4(up * flat, 0, 0, 0), vec4(0, up, 0, 0), vec4(0, 0, (f + n) / (f - n), 1),
        vec4(0, 0, -2 * f * n / (f - n), 0)};
}

static mat4 ViewOf(const Camera& camera) {
    Quat turn = camera.object->WorldRotation();
    return ToGlm(Inverse(
        Matrix{turn * Vec3{1, 0, 0}, turn * Vec3{0, 1, 0}, turn * Vec3{0, 0, 1}, camera.object->WorldPosition()}));
}

// Fills in the ambient light, shadows and fog of the Atmosphere, and the wind.
static void AddAtmosphere(SceneShader::Frame& frame) {
    const AtmosphereState& air = *Atmosphere;
    frame.sky = ToGlm(air.sky);
    frame.equator = ToGlm(air.equator);
    frame.ground = ToGlm(air.ground);
    frame.shadowFall = {air.shadowFall.x, air.shadowFall.y};
    frame.fogColor = ToGlm(air.fogColor);
    frame.fogMode = air.fog ? int(air.fogMode) : 0;
    frame.fogStart = air.fogStart;
    frame.fogLength = std::max(air.fogEnd - air.fogStart, 1e-3f);
    frame.fogDensity = air.fogDensity / air.viewDistanceFactor;
    Vec4 wind = GlobalValues->GetVector("_WindSpeed");
    double trembled = std::fmod(Time::now * GlobalValues->GetFloat("_TremblingFrequency"), 2 * std::numbers::pi);
    frame.wind = {wind.x, wind.y};
    frame.tremblingAmplitude = GlobalValues->GetFloat("_TremblingAmplitude");
    frame.tremblingPhase = float(trembled);
}

static void AddOwnAmbientLight(SceneShader::Frame& frame, const Camera& camera) {
    frame.sky = frame.equator = frame.ground = ToGlm(camera.ambient);
}

// Returns the point where the middle of the view meets the ground or, if that is too far away, a point ahead.
static Vec3 FocusOf(const Camera& camera) {
    constexpr float farthest = 40;
    const Vec3 eye = camera.object->WorldPosition(), ahead = camera.object->Forward();
    const float toGround = ahead.y < 0 && eye.y > 0 ? eye.y / -ahead.y : farthest;
    return eye + ahead * std::min(toGround, farthest);
}

static void AddLights(SceneShader::Frame& frame, const Camera& camera) {
    if (auto* sun = Light::SunFor(camera)) {
        frame.sunDirection = vec4(ToGlm(-sun->object->Forward()), 0);
        frame.sun = Shining(*sun);
    }
    const Vec3 focus = FocusOf(camera);
    const Frustum sight = camera.ViewFrustum();
    auto reachesIntoSight = [&](const Light& lamp) {
        const Vec3 at = lamp.object->WorldPosition(), reach{lamp.range, lamp.range, lamp.range};
        return sight.Sees({at - reach, at + reach});
    };
    std::vector<const Light*> lamps;
    for (auto* light : Light::All())
        if (light->kind == Light::Kind::Lamp && light->ShinesFor(camera) && reachesIntoSight(*light))
            lamps.push_back(light);
    auto distance = [&](const Light* lamp) { return Length(lamp->object->WorldPosition() - focus); };
    std::ranges::stable_sort(lamps, {}, distance);
    // A lamp fades out before another one takes its place, so that the light never jumps.
    constexpr float fading = 1;
    constexpr size_t most = SceneShader::MostLamps;
    const float limit = lamps.size() > most ? distance(lamps[most]) : std::numeric_limits<float>::infinity();
    lamps.resize(std::min(lamps.size(), most));
    frame.lampCount = int(lamps.size());
    for (size_t i = 0; i < lamps.size(); ++i) {
        frame.lamps[i].position = vec4(ToGlm(lamps[i]->object->WorldPosition()), 1 / lamps[i]->range);
        frame.lamps[i].color = Shining(*lamps[i]) * std::min((limit - distance(lamps[i])) / fading, 1.f);
    }
}

void ScenePainter::UploadCameraValues(const Camera& camera, bool upsideDown) {
    Vec3 eye = camera.object->WorldPosition();
    SceneShader::Frame frame{};
    frame.viewProjection = ProjectionOf(camera) * ViewOf(camera);
    if (upsideDown) frame.viewProjection = glm::scale(mat4(1), vec3(1, -1, 1)) * frame.viewProjection;
    frame.eye = vec4(ToGlm(eye), 0);
    camera.IgnoresAtmosphere() ? AddOwnAmbientLight(frame, camera) : AddAtmosphere(frame);
    snow_ = camera.IgnoresAtmosphere() ? 0 : Atmosphere->snow;
    shaderDetail_ = camera.targetTexture ? ScreenState::HighestDetail : Screen->shaderDetail;
    AddLights(frame, camera);
    Use(frame);
}

void ScenePainter::Use(const SceneShader::Frame& frame) {
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, frame_);
    glBufferData(GL_UNIFORM_BUFFER, sizeof frame, &frame, GL_STREAM_DRAW);
}

// Returns the depth that an item is sorted by. For solid and glowing items, it is that of their nearest point, because
// they hide or outshine others from there on. For other transparent items, it is that of their position.
static float DepthOf(const DrawItem& item, const Camera& camera) {
    // Only the lowest 2 units count, otherwise a character in front of a house would be sorted behind its roof.
    constexpr float person = 2;
    const Vec3 ahead = camera.object->Forward();
    Vec3 nearest = item.place.origin;
    const Shader& shader = item.material->GetShader();
    if (!shader.IsAlwaysTransparent() || shader.blend == Shader::Blend::Add) {
        const Bounds box = item.place * item.mesh->PartBounds(item.part);
        nearest = {ahead.x > 0 ? box.min.x : box.max.x,
            ahead.y > 0 ? box.min.y : std::min(box.max.y, box.min.y + person), ahead.z > 0 ? box.min.z : box.max.z};
    }
    return Dot(nearest - camera.object->WorldPosition(), ahead);
}

// Sorts by queue. Items in the same queue are sorted by texture and mesh or, from FirstSortedQueue on, by `order` and
// then from back to front.
void ScenePainter::Sort(const Camera& camera) {
    order_.clear();
    for (uint32_t i = 0; i < items_.size(); ++i) {
        const DrawItem& item = items_[i];
        int queue = std::clamp(item.material->RenderQueue(), 0, 0xffff);
        uint64_t key = uint64_t(queue) << 48;
        if (queue >= Shader::FirstSortedQueue) {
            float depth = std::max(0.f, DepthOf(item, camera)); // not negative, so its bits sort like its value
            key |= uint64_t((item.order + 0x8000) & 0xffff) << 32 | ~std::bit_cast<uint32_t>(depth);
        } else {
            auto& picture = item.material->CurrentLook().texture;
            key |=
                (picture ? uint64_t(picture->serial) & 0xffff : 0) << 32 | uint32_t(item.mesh->serial << 4 | item.part);
        }
        order_.push_back({key, i});
    }
    std::ranges::sort(order_, {}, [](auto& s) { return std::pair(s.key, s.index); });
}

void ScenePainter::FillInstances() {
    instances_.clear();
    for (auto& o : order_) {
        const DrawItem& item = items_[o.index];
        const Matrix& m = item.place;
        auto& look = item.material->CurrentLook();
        // Moving textures are tiled, so the fraction is enough.
        auto moved = [](float speed) { return float(std::fmod(speed * Time::now, 1)); };
        Vec2 offset{look.offset.x + moved(look.speed.x), look.offset.y + moved(look.speed.y)};
        instances_.push_back(
            {{{m.x.x, m.y.x, m.z.x, m.origin.x}, {m.x.y, m.y.y, m.z.y, m.origin.y}, {m.x.z, m.y.z, m.z.z, m.origin.z}},
                ToGlm(item.color * look.color), {look.scale.x, look.scale.y, offset.x, offset.y}});
    }
}

void ScenePainter::Paint(const Camera& camera, Target& target, bool upsideDown) {
    Collect(camera);
    UploadCameraValues(camera, upsideDown);
    Sort(camera);
    FillInstances();
    PrepareTarget(camera, target, upsideDown);
    DrawItems();
    glBindVertexArray(0);
    glDisable(GL_SCISSOR_TEST);
}

void ScenePainter::Collect(const Camera& camera) {
    items_.clear();
    Frustum sight = camera.ViewFrustum();
    for (auto* r : RenderersInSight(camera))
        if (r->IsDrawn() && camera.cullingMask.Has(r->object->layer))
            if (Bounds b = r->WorldBounds(); !b.Empty() && sight.Sees(b)) r->Collect(camera, items_);
}

void ScenePainter::PrepareTarget(const Camera& camera, Target& target, bool upsideDown) {
    const float width = float(target.width), height = float(target.height); // at low qualities smaller than the screen
    const Rect rect{camera.rect.x * width, camera.rect.y * height, camera.rect.w * width, camera.rect.h * height};
    int bottom = int(upsideDown ? height - rect.y - rect.h : rect.y);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(int(rect.x), bottom, int(rect.w), int(rect.h));
    glScissor(int(rect.x), bottom, int(rect.w), int(rect.h));
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    Color background = camera.Background();
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_DEPTH_BUFFER_BIT | (camera.clears ? GL_COLOR_BUFFER_BIT : 0u));
    glFrontFace(upsideDown ? GL_CCW : GL_CW);
    // Marks, such as shadows, are drawn slightly in front of the ground (see Use). How far depends on the size of a
    // pixel, which is larger at low quality. Without this factor, shadows would then also cover thin floors.
    glPolygonOffset(-rect.w / camera.PixelRect().w, -2);
}

// Without a graphics card, the driver compiles a program when it is first used, and again for each blend mode and each
// kind of texture. Each time takes longer than a frame. Therefore each combination is drawn once off-screen: one per
// frame, while the title and the curtain are shown.
void ScenePainter::WarmUpNextShader() {
    auto material = warmUp_.Next();
    if (!material) return;
    Target unseen(4, 4);
    glBindFramebuffer(GL_FRAMEBUFFER, unseen.framebuffer);
    glViewport(0, 0, unseen.width, unseen.height);
    glEnable(GL_DEPTH_TEST);
    SceneShader::Frame frame{};
    frame.viewProjection = mat4(1);
    Use(frame);
    items_ = {{&Shapes::Card(), 0, material.get(), {}}};
    order_ = {{0, 0}};
    FillInstances();
    DrawItems();
    glBindVertexArray(0);
}

static bool CanShareDrawCall(const Material& a, const Material& b) {
    return &a.GetShader() == &b.GetShader() && a.CurrentLook().SharesDraw(b.CurrentLook());
}

// Returns whether one call can draw both items. Their colours and positions can differ.
static bool CanShareDrawCall(const DrawItem& a, const DrawItem& b) {
    return a.mesh == b.mesh && a.part == b.part && CanShareDrawCall(*a.material, *b.material);
}

// Draws the items and flushes them in groups. Without a graphics card, other cores then draw one group while this core
// prepares the next. The lowest queue is flushed separately, because it contains the ground, which fills most of the
// frame.
void ScenePainter::DrawItems() {
    constexpr size_t worthBeginning = 400;
    auto at = [this](size_t i) -> const DrawItem& { return items_[order_[i].index]; };
    auto isInLowestQueue = [this](size_t i) { return order_[i].key >> 48 == order_[0].key >> 48; };
    size_t handedOver = 0;
    const Material* inUse = nullptr;
    for (size_t first = 0, end; first < order_.size(); first = end) {
        const Material& material = *at(first).material;
        const bool isFaint = material.GetShader().faint; // drawn one by one, so that each only hides its own back
        for (end = first + 1; !isFaint && end < order_.size() && CanShareDrawCall(at(first), at(end));) ++end;
        if (!inUse || !CanShareDrawCall(*inUse, material)) Use(material);
        inUse = &material;
        if (isFaint) DrawDepthOnly(first);
        DrawBatch(first, end);
        bool endsGround = isInLowestQueue(first) && end < order_.size() && !isInLowestQueue(end);
        if (end - handedOver < worthBeginning && !endsGround) continue;
        glFlush();
        handedOver = end;
    }
}

void ScenePainter::Use(const Material& material) {
    const Shader& shader = material.GetShader();
    auto& look = material.CurrentLook();
    int features = SceneShader::FeaturesOf(material);
    if (shader.detail > shaderDetail_) features &= ~SceneShader::Textured;
    const Program& program = shader_.With(features);
    program.Use();
    program.Set("uRim", ToGlm(look.rim));
    bool opaque = shader.blend == Shader::Blend::None; // if so, vertices with alpha 0 get the skin colour
    program.Set("uSnow", look.snow < 0 ? snow_ : look.snow);
    program.Set("uSkin", vec4(look.skin.r, look.skin.g, look.skin.b, opaque));
    if (features & SceneShader::Textured) {
        program.Set("uTexture", device_.TextureOf(*look.texture), 0);
        program.Set("uHalfOffsets", vec4(look.halves.x, look.halves.y, look.halves.z, look.halves.w));
    }
    if (features & SceneShader::Cutoff) program.Set("uCutoff", look.cutoff);
    if (look.cellMap) program.Set("uCellMap", device_.TextureOf(*look.cellMap), 1);
    if (features & SceneShader::ClipX) program.Set("uXRange", vec4(look.xRange.x, look.xRange.y, 0, 0));
    (opaque ? glDisable : glEnable)(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, shader.blend == Shader::Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
        GL_ONE_MINUS_SRC_ALPHA);
    glDepthMask(opaque);
    (shader.IsAlwaysTransparent() ? glEnable : glDisable)(GL_POLYGON_OFFSET_FILL); // keeps the ground from hiding marks
    (shader.twoSided ? glDisable : glEnable)(GL_CULL_FACE);
    glDepthFunc(shader.overlay ? GL_ALWAYS : GL_LEQUAL);
}

// Draws only the depth of a faint item, so that its nearest faces then hide those behind them.
void ScenePainter::DrawDepthOnly(size_t i) {
    glColorMask(false, false, false, false);
    glDepthMask(true);
    DrawBatch(i, i + 1);
    glDepthMask(false);
    glColorMask(true, true, true, true);
}

void ScenePainter::DrawBatch(size_t first, size_t end) {
    const DrawItem& item = items_[order_[first].index];
    const MeshBuffer& mesh = device_.meshes.Of(*item.mesh);
    if (item.part >= mesh.parts.size()) return; // the mesh was changed without Apply
    mesh.Draw(mesh.parts[item.part], std::span(instances_).subspan(first, end - first));
}
}
