// Loading scenes, and objects that outlast them.
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "game_test.h"
#include <stdexcept>

namespace {
struct Traveller : Component {
    Texts* seen = nullptr;

    Routine Go(Ref<Template> to) {
        YIELD(Scene::Load(to));
        seen->push_back("arrived in " + Scene::Name());
    }
};

struct SceneMain : Component {
    // Static, because a scene load creates the component and the test has no instance to set it on
    // beforehand.
    static inline Texts* seen = nullptr;

    void Awake() override { seen->push_back("Awake in " + Scene::Name()); }

    void Start() override { seen->push_back("Start"); }

    // Adds an object while the scene is being torn down, to see that it doesn't outlive the load.
    void OnDestroy() override { SceneObject::Create("dropped at the end"); }
};
COMPONENT(SceneMain, Component)

class SceneLoadTest : public GameTest {
protected:
    Texts seen;
    SceneLoadTest() { SceneMain::seen = &seen; }
};
}

TEST_F(SceneLoadTest, ALoadReplacesAllObjectsExceptKeptOnes) {
    // Keeping kept takes it out of group, which goes with the old scene. After the load of Farm
    // the two roots are Farm and kept.
    auto kept = SceneObject::Create("kept", SceneObject::Create("group"));
    auto stays = kept->Add<Traveller>();
    stays->seen = &seen;
    auto goes = SceneObject::Create("goes")->Add<Traveller>();
    goes->seen = &seen;
    Scene::KeepThroughLoads(kept);
    Scene::Loaded().Subscribe(nullptr, [&](const std::string& name) { seen.push_back("loaded " + name); });
    stays->StartRoutine(stays->Go(ParseTemplate("Town\n  Main @SceneMain")));
    // Both routines ask for a load in the same frame, but seen shows one Awake: Town is built
    // once.
    goes->StartRoutine(goes->Go(ParseTemplate("Town\n  Main @SceneMain"))); // ends with its object
    EXPECT_TRUE(goes);                                                      // until the next frame
    RunFrames(1);
    EXPECT_FALSE(goes);
    EXPECT_EQ(seen, (Texts{"Awake in Town", "loaded Town", "Start", "arrived in Town"}));
    seen.clear();
    Scene::Load(ParseTemplate("Farm"));
    RunFrames(1);
    EXPECT_EQ(Scene::Name(), "Farm");
    EXPECT_TRUE(kept);
    EXPECT_EQ(Scene::Roots().size(), 2u)
        << "objects that are created by an object while it is destroyed are destroyed, too";
    EXPECT_THROW(Scene::Load("No such scene"), std::runtime_error);
    // Unlike the unknown name above, which throws at once, a faulty template fails later inside
    // the load: it is reported as an error and Farm stays the scene.
    stays->StartRoutine(stays->Go(ParseTemplate("Faulty @NoSuchThing", "f.txt")));
    RunFrames(2);
    EXPECT_EQ(Scene::Name(), "Farm");
    EXPECT_EQ(TakeErrors().size(), 2u) << "the template's, and that of the routine that waited for the scene";
}
