#pragma once
#include "engine/assets/assets.h"
#include "engine/object/per_game.h"

// Base class of asset types with a single asset in use: the first one in the ScriptableObjects folder, otherwise a new
// one. Like every type of asset, T declares how it is read: static const AssetKind Kind;
template<class T> class SingletonDataAsset : public Obj {
public:
    static Ref<T> Instance() { return held->instance; }

private:
    struct Held final : Obj {
        const Ref<T> instance = Load();
    };
    static Ref<T> Load() {
        auto found = Assets::BuiltIn()->LoadAll("ScriptableObjects", T::Kind);
        return found.empty() ? New<T>() : As<T>(found.front());
    }
    static inline PerGame<Held> held;
};
