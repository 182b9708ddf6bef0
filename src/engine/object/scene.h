#pragma once
#include "engine/object/component.h"
#include "engine/rx/stream.h"

struct Template;

// All objects, and the order of a frame: first-frame hooks, timers and streams, Update, routines, tweens, AfterUpdate,
// routines that wait for its end, destruction, first-frame hooks of what it has made: nothing is drawn before it has started.
class Scene {
public:
    static void Frame(float dt);
    static void Clear();

    static Ptr<SceneObject> Find(std::string_view name); // among all that are active
    static std::vector<Ptr<SceneObject>> Tagged(std::string_view tag);

    // Puts the template of this name in place of all objects that are not kept, at the next frame's start.
    //   YIELD(Scene::Load("TownScene"));
    static Ref<Wait> Load(const std::string& name); // throws when there is none
    static Ref<Wait> Load(Ref<Template> t);
    static void Keep(Ptr<SceneObject> o); // through all loads; it leaves its parent
    static const std::string& Name();     // of the template that was loaded last
    static Stream<std::string> Loaded();  // names; its objects are awake, and have not started yet

    static const std::vector<Ref<SceneObject>>& Roots() { return roots; }
    static size_t Kept() { return kept.size(); } // destroyed components that a callback or routine still holds
    static inline double keepSeconds = 60; // after that their own callback fields are cleared, which breaks cycles
    // Runs a hook of all components that are on.
    template<class... P>
    static void Tell(const char* name, void (Component::*hook)(P...), std::type_identity_t<P>... p) {
        for (auto& c : AllOn())
            if (c && c->On()) c->Run(hook, name, p...);
    }

private:
    friend class Component;
    friend class SceneObject;
    friend void Destroy(Ptr<SceneObject>);
    friend void DestroyNow(Ptr<SceneObject>);
    friend void Destroy(Ptr<Component>);
    struct Started {
        Ptr<Component> owner;
        Ref<Running> run;
        int frame;
    };
    struct KeptOne {
        Ref<Component> component;
        double since;
        bool cut;
    };

    static constexpr int mostRounds = 10; // hooks may add to what is being started or destroyed, but not for ever

    static std::vector<Ptr<Component>> AllOn();
    static void RunFixedSteps();
    static void LoadNext();
    static void DestroyRoots(bool butKept);
    static void RunHooks(std::vector<Ptr<Component>>& list, void (Component::*hook)(), const char* name);
    static bool Step(const Started& s);
    static void RunRoutines();
    static void RunEndOfFrame();
    static void DestroyDoomed();
    static void FreeGrave();

    static inline std::vector<Ref<SceneObject>> roots;
    static inline std::vector<Ptr<Component>> starts, fixedUpdates, updates, lateUpdates;
    static inline std::vector<Started> routines;
    static inline std::vector<Ref<Obj>> doomed, grave; // to destroy, and to free, at the frame's end
    static inline std::vector<KeptOne> kept;
};
