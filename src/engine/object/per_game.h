// State that belongs to one game. Each PerGame is created on first use, and the newest is destroyed first.
//   inline PerGame<WeatherState> Weather;         Weather->rain = true;
// Use this for all mutable static state, so that no test is affected by an earlier one.
#pragma once
#include "engine/object/obj.h"

namespace detail {
void AtGameEnd(void (*drop)(void*), void* what);
// Throws if the constructor of a PerGame's object uses that same PerGame, directly or indirectly.
struct Constructing {
    Constructing(bool& underWay, const std::type_info& type);
    ~Constructing() { underWay = false; }
    bool& underWay;
};
}
void EndGame(); // destroys the scene's objects, then every PerGame, and resets the clocks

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
    explicit operator bool() const { return p_; } // whether the object has been created
private:
    [[gnu::noinline]] void Make() {
        detail::Constructing constructing(underWay_, typeid(T));
        auto made = New<T>(); // a PerGame that its constructor uses is older, and so outlives it
        made->AddRef();
        p_ = made.get();
        detail::AtGameEnd([](void* at) { std::exchange(static_cast<PerGame*>(at)->p_, nullptr)->DropRef(); }, this);
    }
    T* p_ = nullptr;
    bool underWay_ = false;
};
