// The scene's side of the things that lie in the field.
#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"

class TraitRoutineQ;

// On the template of a letter, parcel, posy, gift or treasure box.
class PickupObject : public FieldObject {
public:
    Vec3 GetTargetLookAtPosition() override { return object->WorldPosition() + Vec3{0, 2, 0}; }

protected:
    // Within two thirds of a second. `whenGone` may destroy the object.
    static Routine FadeOut(Ptr<SceneObject> part, Action<> whenGone);
};

// What others have left. Its template has its looks beside each other below "DRT".
class LeftObject final : public PickupObject {
public:
    Action<> whenGone; // it has faded out

    void Show(const std::string& look); // and none of the other looks
    void DisappearAt(DateTime when);    // by the server's clock, in place of any earlier time
    void Stay();                        // until it is told otherwise
    void Disappear();

private:
    Ptr<SceneObject> shown;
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
