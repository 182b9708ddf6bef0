// The scene objects of small things that can be picked up outdoors.
#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"

class TraitRoutineQ;

// Base of the components of letters, parcels, posies, gifts and treasure boxes.
class PickupObject : public FieldObject {
public:
    Vec3 GetTargetLookAtPosition() override { return object->WorldPosition() + Vec3{0, 2, 0}; }

protected:
    // Fades `part` out over 2/3 of a second, then calls `whenGone`, which can destroy the object.
    static Routine FadeOut(Ptr<SceneObject> part, Action<> whenGone);
};

// Something that a player has left. Each of its looks is a child of its template's "DRT".
class LeftObject final : public PickupObject {
public:
    Action<> whenGone; // called when the object has faded out

    void Show(const std::string& look); // shows only this look
    void DisappearAt(DateTime when);    // `when` is in server time; replaces an earlier time
    void CancelDisappear();
    void Disappear();

private:
    Ptr<SceneObject> shown;
};

// A flower or shellfish in the scene, from the template "+Beach". Its model fades in once it is loaded. A padlock is
// shown above it until the player reaches the level that its goods require. Derived classes need their own COMPONENT
// line to load a model.
class WildObject : public ModelHolder {
public:
    template<class T> static Ptr<T> Create() { return CreateHolder()->GetOrAdd<T>(); }
    void SetResourceInfo(int32_t goodsRef, int bundleNumber, std::string resName);
    void OnPickUpField(); // fades the object out; it stays until it is despawned

    void Awake() override;

protected:
    virtual float PadlockHeight() const = 0;
    void OnModelLoaded() override;
    void OnFreeResource() override;

private:
    static Ptr<SceneObject> CreateHolder();
    Routine ChangeView(bool active);

    int32_t stuffRef = 0;
    Ptr<TraitRoutineQ> routineQ; // runs the fades, once the model is loaded
};
