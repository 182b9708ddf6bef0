// State that lives as long as one game: made at its first use, gone when the game ends, newest first.
//   inline PerGame<WeatherState> Weather;         Weather->rain = true;
// Every static that can change is one of these, so that no test sees what another left behind.
#pragma once
#include "engine/object/obj.h"

namespace detail {
void AtGameEnd(void (*drop)(void*), void* what);
struct Constructing { // throws when the constructor, or something that it calls, asks for what is being made
    Constructing(bool& underWay, const std::type_info& type);
    ~Constructing() { underWay = false; }
    bool& underWay;
};
}
void EndGame(); // the scene's objects first, then every PerGame, then the clocks

template<class T> class PerGame {
public:
    constexpr PerGame() = default;
    PerGame(const PerGame&) = delete;
    T* operator->() {
        if (!p_) [[unlikely]]
            Make();
        return p_;
    }
    T& operator*() { return *operator->(); }
    explicit operator bool() const { return p_; } // made already?
private:
    [[gnu::noinline]] void Make() {
        detail::Constructing constructing(underWay_, typeid(T));
        auto made = New<T>(); // what its constructor uses is older, and outlives it
        made->AddRef();
        p_ = made.get();
        detail::AtGameEnd([](void* at) { std::exchange(static_cast<PerGame*>(at)->p_, nullptr)->DropRef(); }, this);
    }
    T* p_ = nullptr;
    bool underWay_ = false;
};
