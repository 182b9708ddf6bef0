#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "engine/rx/main_thread.h"
#include <stdexcept>

namespace {
struct Drop {
    void (*drop)(void*);
    void* what;
};

std::vector<Drop>& Drops() {
    static std::vector<Drop> v;
    return v;
}
}

void detail::AtGameEnd(void (*drop)(void*), void* what) { Drops().push_back({drop, what}); }

detail::Constructing::Constructing(bool& underWay, const std::type_info& type) : underWay(underWay) {
    if (std::exchange(underWay, true))
        throw std::logic_error(Demangled(type) + " is requested while it is being created");
}

void EndGame() {
    Scene::Clear();
    while (!Drops().empty()) { // a destructor may use another PerGame, and thereby create it
        auto d = Drops().back();
        Drops().pop_back();
        d.drop(d.what);
        detail::FreeRetired();
    }
    MainThread::Reset();
    Scene::RunFrame(0);                                 // frees what the destroyed objects were holding
    double keep = std::exchange(Scene::holdSeconds, 0); // clears the callbacks of held components immediately
    Scene::RunFrame(0);
    Scene::RunFrame(0);
    Scene::holdSeconds = keep;
    Time::now = Time::unscaled = Time::fixed = 0;
    Time::delta = Time::unscaledDelta = 0;
    Time::scale = 1;
    Time::frame = 0;
}
