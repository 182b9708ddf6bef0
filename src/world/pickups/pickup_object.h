// The scene's side of the things that lie in the field.
#pragma once
#include "world/objects/model_holder.h"

class TraitRoutineQ;

// On the template of a letter, parcel, posy, gift or treasure box.
class PickupObject : public FieldObject {
public:
    Vec3 GetTargetLookAtPosition() override { return object->WorldPosition() + Vec3{0, 2, 0}; }

protected:
    // Fades that part out within two thirds of a second. Then the kind forgets its record and despawns it, in `whenGone`.
    static Routine Disappear(Ptr<SceneObject> part, Action<> whenGone);
};

// The holder "+Beach" of a flower or a shellfish. Its model fades in when it has loaded; it has a lock until the
// player's level is that of its row of the goods. A kind needs its COMPONENT line, or no model comes.
class WildObject : public ModelHolder {
public:
    template<class T> static Ptr<T> Create() { return CreateHolder()->GetOrAdd<T>(); }
    void SetResourceInfo(int32_t goodsRef, int bundleNumber, std::string resName);
    void OnPickUpField(); // fades out, and stays until it is despawned

    void Awake() override;

protected:
    virtual float LockHeight() const = 0;
    void OnModelLoaded() override;
    void OnFreeResource() override;

private:
    static Ptr<SceneObject> CreateHolder();
    Routine ChangeView(bool active);

    int32_t stuffRef = 0;
    Ptr<TraitRoutineQ> routineQ; // waits for the model
};
