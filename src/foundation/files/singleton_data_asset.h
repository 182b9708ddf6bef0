#pragma once
#include "engine/assets/assets.h"
#include "engine/object/per_game.h"

// The base of a kind of asset of which the game uses one: the first that it brings along, or else a new one.
// T says how it is read, as every asset does: static const AssetKind Kind;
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
