/*
 * Keeps Bullet's collision world in step with the colliders and reports which of them touch. A
 * PhysicsBody compares its collider with the state it last applied, and does nothing if they are
 * equal. The refresh methods choose which bodies make this comparison, with the help of `lively`
 * and `moving`, so that resting ones cost little. SendContactEvents refreshes, lets Bullet find
 * the touching pairs, and compares them with the previous ones to tell begin, stay and end apart.
 * Bodies enter and leave the world and both lists themselves, because these hold plain pointers.
 */
#include "engine/physics/physics_world.h"
#include "engine/render/meshes/mesh.h"
#include "engine/rx/stream.h"
#include <algorithm>
#include <cmath>

static std::vector<uint32_t> WithoutShadow(const Mesh& mesh) {
    std::vector<uint32_t> solid;
    for (size_t part = 0; part < mesh.triangles.size(); ++part)
        if (!mesh.IsShadow(part)) solid.insert(solid.end(), mesh.triangles[part].begin(), mesh.triangles[part].end());
    return solid;
}

// Bullet doesn't copy the arrays, it keeps pointers into `vertices` and `indices`. Neither may be
// resized or changed while the shape exists.
MeshTriangles::MeshTriangles(Ref<Mesh> mesh, std::vector<uint32_t> corners)
    : mesh(mesh), stamp(mesh->stamp), vertices(mesh->vertices), indices(std::move(corners)) {
    btIndexedMesh all;
    all.m_numTriangles = int(indices.size() / 3);
    all.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(indices.data());
    all.m_triangleIndexStride = 3 * sizeof(uint32_t);
    all.m_numVertices = int(vertices.size());
    all.m_vertexBase = reinterpret_cast<const unsigned char*>(vertices.data());
    all.m_vertexStride = sizeof(Vec3);
    triangles.addIndexedMesh(all);
    shape = std::make_unique<btBvhTriangleMeshShape>(&triangles, true);
    // A margin would thicken the surface, and spheres would hit it too early.
    shape->setMargin(0);
}

static uint64_t lastNumber;

PhysicsBody::PhysicsBody(Collider& collider)
    : collider(collider), number(++lastNumber), mover(collider.object->GetInParents<RigidBody>()) {
    // Must be set before the body is added to the world: adding it can already call
    // needBroadphaseCollision, which reads this pointer.
    object.setUserPointer(this);
    // Bullet skips pairs in which both bodies sleep. Bodies with a mover never sleep, so their
    // pairs are still tested.
    object.forceActivationState(mover ? DISABLE_DEACTIVATION : ISLAND_SLEEPING);
    // Comes before addCollisionObject, which needs the shape and the place for the body's box, and
    // layer_ for its group.
    UpdateFromCollider();
    Collisions->world.addCollisionObject(&object, 1 << (layer_ & 31), -1);
    Collisions->moving.push_back(this);
    Collisions->lively.push_back(this);
}

PhysicsBody::~PhysicsBody() {
    Collisions->world.removeCollisionObject(&object);
    std::erase(Collisions->moving, this);
    if (isLively) std::erase(Collisions->lively, this);
}

// Compares first and returns early, as this runs for many bodies in a frame. The shape is only
// made again if the wanted shape or the scale differs: a mere move just sets the transform.
bool PhysicsBody::UpdateFromCollider() {
    const SceneObject& o = *collider.object;
    ColliderShape wanted = collider.Shape();
    if (place_ == o.MoveStamp() && center_ == collider.center && layer_ == o.layer && wanted_ == wanted) return false;
    rest.MarkChanged();
    Vec3 scale = o.WorldScale();
    if (!object.getCollisionShape() || wanted_ != wanted || scale_ != scale) {
        wanted_ = wanted;
        MakeShape(scale);
    }
    scale_ = scale;
    center_ = collider.center;
    place_ = o.MoveStamp();
    bool newLayer = std::exchange(layer_, o.layer) != o.layer;
    object.setWorldTransform(ToBullet(o.ToWorld(center_), o.WorldRotation()));
    // Null during the constructor's call, when the body isn't in the world yet. Later, the box
    // must follow the body at once, because rays and pairs are looked up by boxes.
    if (auto* inWorld = object.getBroadphaseHandle()) {
        inWorld->m_collisionFilterGroup = 1 << (layer_ & 31);
        Collisions->world.updateSingleAabb(&object);
        // Without this, Bullet would keep the pairs of the old layer.
        if (newLayer) Collisions->world.refreshBroadphaseProxy(&object);
    }
    return true;
}

// Height scales along the capsule's axis, and radius by the larger of the other two scales. With
// axis 1, radius 0.5, height 2 and scale (2, 3, 1), the height becomes 6 and the radius 1, which
// leaves 4 between the centres. If the height is less than twice the radius, the result is a
// sphere.
static std::unique_ptr<btCollisionShape> Capsule(int axis, float radius, float height, Vec3 scale) {
    float along[] = {scale.x, scale.y, scale.z};
    height *= std::exchange(along[axis], 0);
    radius *= *std::ranges::max_element(along);
    float between = std::max(0.f, height - 2 * radius); // between the centres of the caps
    if (axis == 0) return std::make_unique<btCapsuleShapeX>(radius, between);
    if (axis == 1) return std::make_unique<btCapsuleShape>(radius, between);
    return std::make_unique<btCapsuleShapeZ>(radius, between);
}

static bool IsScaled(Vec3 scale) { return Length(scale - Vec3{1, 1, 1}) > 0.001f; }

void PhysicsBody::MakeShape(Vec3 scale) {
    Vec3 size = wanted_.size, positive{std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)};
    std::unique_ptr<btCollisionShape> shape;
    // Bullet takes half the size of a box: size 3 with scale 2 gives 3 on each side of the centre.
    if (wanted_.kind == ColliderShape::Box)
        shape = std::make_unique<btBoxShape>(ToBullet(Times(size, positive) * 0.5f));
    else if (wanted_.kind == ColliderShape::Sphere)
        shape = std::make_unique<btSphereShape>(size.x * std::max({positive.x, positive.y, positive.z}));
    else if (wanted_.kind == ColliderShape::Capsule)
        shape = Capsule(std::clamp(wanted_.axis, 0, 2), size.x, size.y, positive);
    else if (!(triangles_ = Collisions->TrianglesOf(wanted_.mesh)) || positive.x * positive.y * positive.z == 0)
        shape = std::make_unique<btEmptyShape>();
    else if (IsScaled(scale)) // unscaled colliders share their mesh's shape, which makes sphere casts much faster
        shape = std::make_unique<btScaledBvhTriangleMeshShape>(triangles_->shape.get(), ToBullet(scale));
    // `shape` is null here only for an unscaled mesh, which uses the shared shape. The old shape_
    // is released after the object has let go of it.
    object.setCollisionShape(shape ? shape.get() : triangles_->shape.get());
    shape_ = std::move(shape);
}

// A pair counts if one of them is a trigger or has a mover that isn't kinematic. A kinematic train
// therefore makes no contact with the ground, but does set off a trigger.
static bool CanTouch(const PhysicsBody& a, const PhysicsBody& b) {
    auto pushes = [](const PhysicsBody& body) { return body.mover && !body.mover->kinematic; };
    return a.collider.isTrigger || b.collider.isTrigger || pushes(a) || pushes(b);
}

// Skips the exact test for pairs that can't touch, such as a walking character and the ground.
static void CollideIfAllowed(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
    if (CanTouch(PhysicsBody::Of(pair.m_pProxy0), PhysicsBody::Of(pair.m_pProxy1)))
        btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

PhysicsWorld::PhysicsWorld() {
    dispatcher.setNearCallback(CollideIfAllowed);
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(this);
    everyFrame_ = EveryFrame().Subscribe(nullptr, [this](int) { SendContactEvents(); });
}

// Brings a changed body back into the lists. The flag keeps a body that is already in `lively`
// from being added twice.
void PhysicsWorld::RefreshBody(PhysicsBody& body) {
    if (!body.UpdateFromCollider()) return;
    moving.push_back(&body);
    if (!std::exchange(body.isLively, true)) lively.push_back(&body);
}

void PhysicsWorld::Refresh(uint32_t layers) {
    // Only the first call in a frame goes on to the full check. Later ones look again at the
    // bodies in `moving`, which may have moved once more since.
    if (std::exchange(refreshedIn_, Time::frame) == Time::frame) {
        for (auto* body : moving)
            if (body->IsInLayers(layers)) body->UpdateFromCollider();
        return;
    }
    moving.clear();
    for (auto* body : lively) {
        // Clearing the list has also dropped the bodies created earlier in this frame, so they are
        // added again even if they haven't changed.
        if (body->UpdateFromCollider() || body->since == Time::frame) moving.push_back(body);
        // The flag and the list must agree, because RefreshBody and the destructor rely on the
        // flag alone. A body with a mover stays lively even when it stands still.
        body->isLively = body->mover || !body->rest.IsResting();
    }
    std::erase_if(lively, [](auto* body) { return !body->isLively; });
    auto& all = world.getCollisionObjectArray();
    const auto due = Rest::DueItems(size_t(all.size()));
    for (size_t i = due.first; i < due.end; ++i) RefreshBody(PhysicsBody::Of(all[int(i)]));
}

void PhysicsWorld::RefreshAround(const Bounds& area, uint32_t layers) {
    struct AtRest final : btBroadphaseAabbCallback {
        bool process(const btBroadphaseProxy* proxy) override {
            if (auto& body = PhysicsBody::Of(proxy); !body.isLively) bodies.push_back(&body);
            return true;
        }
        std::vector<PhysicsBody*> bodies;
    } atRest;
    Refresh(layers);
    // Only collects the bodies during the walk. Updating them at once would change the tree that
    // Bullet is walking through.
    broadphase.aabbTest(ToBullet(area.min), ToBullet(area.max), atRest);
    for (auto* body : atRest.bodies) RefreshBody(*body);
}

void PhysicsWorld::RefreshAll() {
    Refresh();
    // Refresh has already dealt with the changes to moving bodies, so a repeated call in the same
    // frame can stop here.
    if (std::exchange(allRefreshedIn_, Time::frame) == Time::frame) return;
    auto& all = world.getCollisionObjectArray();
    for (int i = 0; i < all.size(); ++i) RefreshBody(PhysicsBody::Of(all[i]));
}

// Colliders with the same mesh share its triangles. The map doesn't keep them alive, the bodies
// do, and entries whose triangles are gone are removed first. A changed stamp leads to new
// triangles. Returns null if there is no mesh or no solid triangle, and MakeShape then uses an
// empty shape.
Ref<MeshTriangles> PhysicsWorld::TrianglesOf(Ref<Mesh> mesh) {
    if (!mesh) return nullptr;
    std::erase_if(triangles_, [](auto& t) { return !t.second; });
    auto& known = triangles_[mesh.get()];
    if (known && known->stamp == mesh->stamp) return Ref(known.get());
    auto solid = WithoutShadow(*mesh);
    if (solid.size() < 3) return nullptr;
    auto made = New<MeshTriangles>(mesh, std::move(solid));
    known = made;
    return made;
}

// If only layer 3 is isolated, isolatedLayers is 8. A pair from layers 3 and 4 has the groups 8
// and 16, which share a bit with it when combined, so the pair is dropped. Two bodies in layer 3
// have equal groups and pass.
bool PhysicsWorld::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    bool layersMeet = a->m_collisionFilterGroup == b->m_collisionFilterGroup ||
                      !(uint32_t(a->m_collisionFilterGroup | b->m_collisionFilterGroup) & isolatedLayers);
    // Ignores bodies of the same RigidBody, and pairs without any RigidBody.
    return layersMeet && PhysicsBody::Of(a).mover != PhysicsBody::Of(b).mover;
}

PhysicsWorld::Contacts PhysicsWorld::FindContacts() {
    Refresh();
    // Skips the world's own function, which would first update the boxes of all bodies. They are already up to date.
    world.computeOverlappingPairs();
    dispatcher.dispatchAllCollisionPairs(broadphase.getOverlappingPairCache(), world.getDispatchInfo(), &dispatcher);
    Contacts found;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        auto& manifold = *dispatcher.getManifoldByIndexInternal(i);
        bool touching = false;
        // Bullet can keep points for bodies that are near each other but still apart. Only a
        // distance of 0 or less counts as touching.
        for (int j = 0; j < manifold.getNumContacts(); ++j) touching |= manifold.getContactPoint(j).getDistance() <= 0;
        if (!touching) continue;
        auto &a = PhysicsBody::Of(manifold.getBody0()), &b = PhysicsBody::Of(manifold.getBody1());
        if (!CanTouch(a, b)) continue; // one of them has changed since they were last tested
        // The smaller number comes first, so a pair has the same key in whichever order Bullet
        // lists it. A recreated body has a new number, and its contacts end and begin again.
        found[std::minmax(a.number, b.number)] = {
            &a.collider, &b.collider, a.collider.isTrigger || b.collider.isTrigger};
    }
    return found;
}

// Notifies both colliders of each other, and the RigidBody that each belongs to.
static void Tell(Ptr<Collider> a, Ptr<Collider> b, const char* name, void (Component::*hook)(Ptr<Collider>)) {
    for (auto [me, other] : {std::pair(a, b), std::pair(b, a)}) {
        if (!me || !other) continue; // one of them has been destroyed, and every Ptr to it is null
        auto body = me->object->GetInParents<RigidBody>();
        // A hook may destroy either collider or the RigidBody, so the next line checks them again.
        // It also avoids telling an object twice if the collider and the RigidBody are both on it.
        me->object->Tell(name, hook, other);
        if (body && other && (!me || body->object != me->object)) body->object->Tell(name, hook, other);
    }
}

void PhysicsWorld::SendContactEvents() {
    // contacts_ is replaced before any hook runs, and the loops use local copies, so nothing that
    // a hook does can change the maps being walked. Pairs that have ended are reported before new
    // ones.
    auto now = FindContacts(), before = std::exchange(contacts_, now);
    for (auto& [key, t] : before)
        if (!now.contains(key))
            t.passes ? Tell(t.a, t.b, "OnTriggerExit", &Component::OnTriggerExit)
                     : Tell(t.a, t.b, "OnContactEnd", &Component::OnContactEnd);
    for (auto& [key, t] : now)
        if (!before.contains(key))
            t.passes ? Tell(t.a, t.b, "OnTriggerEnter", &Component::OnTriggerEnter)
                     : Tell(t.a, t.b, "OnContactBegin", &Component::OnContactBegin);
        else if (t.passes)
            Tell(t.a, t.b, "OnTriggerStay", &Component::OnTriggerStay);
        else
            Tell(t.a, t.b, "OnContact", &Component::OnContact);
}
