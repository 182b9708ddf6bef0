#pragma once
#include "engine/assets/assets.h"
#include "engine/object/per_game.h"

// Base of asset types of which the game uses only one asset: the first in its ScriptableObjects folder, or a new one if
// there is none. Like every type of asset, T declares how it is read: static const AssetKind Kind;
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
