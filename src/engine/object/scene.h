#pragma once
#include "engine/object/component.h"
#include "engine/rx/stream.h"

struct Template;

// Owns all objects and runs the frames. The order of a frame is: input, FixedUpdate, Start, timers and streams, Update,
// routines, tweens, animations, AfterUpdate, routines that wait for the end of the frame, destruction, and Start for
// the objects that this frame has created. So nothing is drawn before its Start.
class Scene {
public:
    static void RunFrame(float dt);
    static void Clear();

    static Ptr<SceneObject> Find(std::string_view name); // searches all active objects
    static std::vector<Ptr<SceneObject>> ObjectsWithTag(std::string_view tag);

    // At the start of the next frame, replaces all objects, except those that are kept, with the template of this name.
    //   YIELD(Scene::Load("TownScene"));
    static Ref<Wait> Load(const std::string& name); // throws if there is no such template
    static Ref<Wait> Load(Ref<Template> t);
    static void KeepThroughLoads(Ptr<SceneObject> o); // the object survives all loads; it is detached from its parent
    static const std::string& Name();                 // the name of the last template loaded
    static Stream<std::string> Loaded(); // reports the template's name when its objects are awake, before their Start

    static const std::vector<Ref<SceneObject>>& Roots() { return roots; }
    static size_t HeldDestroyedCount() { // how many destroyed components a callback or routine still holds
        return heldDestroyed.size();
    }
    static inline double holdSeconds = 60; // destroyed components held for longer lose their callbacks, to break cycles
    // Calls a hook of all components that are On().
    template<class... P>
    static void Tell(const char* name, void (Component::*hook)(P...), std::type_identity_t<P>... p) {
        for (auto& c : ActiveComponents())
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
    struct HeldComponent {
        Ref<Component> component;
        double since;
        bool cut;
    };

    // Hooks may add more objects to those being started or destroyed, but only this many times in a row.
    static constexpr int mostRounds = 10;

    static std::vector<Ptr<Component>> ActiveComponents();
    static void RunFixedSteps();
    static void LoadNextScene();
    static void DestroyRoots(bool exceptKept);
    static void RunHooks(std::vector<Ptr<Component>>& list, void (Component::*hook)(), const char* name);
    static bool Step(const Started& s);
    static void RunRoutines();
    static void RunEndOfFrameRoutines();
    static void DestroyDoomed();
    static void FreeDestroyed();

    static inline std::vector<Ref<SceneObject>> roots;
    static inline std::vector<Ptr<Component>> starts, fixedUpdates, updates, afterUpdates;
    static inline std::vector<Started> routines;
    static inline std::vector<Ref<Obj>> doomed, destroyed; // to be destroyed, and to be freed, at the end of the frame
    static inline std::vector<HeldComponent> heldDestroyed;
};
