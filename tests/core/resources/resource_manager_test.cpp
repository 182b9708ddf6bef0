/*
 * Checks the scheduler that spreads the loading of models and the delivery of assets over frames.
 * Wait adds a model at a given x, After runs frames with one update each, and both kinds of work
 * append names to the same list, so the order can be compared directly. The camera has to exist
 * before models are scheduled, because distance and visibility decide when they load.
 */
#include "core/game/game_manager.h"
#include "core/resources/resource_manager.h"
#include "engine/assets/assets.h"
#include "game_test.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/traits/trait_visibility.h"

namespace {
struct Model final : Component, IResourceLoadable {
    Texts* loaded = nullptr;
    void OnLoadScheduledResource(Ref<Obj>) override { loaded->push_back(object->name); }
};

struct ResourceManagerTest : GameTest {
    ResourceManagerTest() {
        GameManager->Scene->CameraController = SceneObject::Create("camera")->Add<CameraController>();
        manager.Activate();
    }

    Ptr<Model> Wait(const std::string& name, float x, SchedulePolicy policy = SchedulePolicy::Default) {
        auto object = SceneObject::Create(name);
        object->position = {x, 0, 0};
        // The list is set while the component is being added, since with SchedulePolicy::None the
        // model loads as soon as it is scheduled.
        auto model = object->Add<Model>([&](auto& m) { m.loaded = &loaded; });
        manager.AddToScheduler(model, object, object->Add<TraitVisibility>(), nullptr, policy);
        return model;
    }

    Texts After(int frames) {
        for (; frames > 0; --frames) {
            RunFrames(1);
            manager.Update();
        }
        // Empties the list, so each call reports only what is new. After(0) runs no frame and
        // shows what was loaded immediately.
        return std::exchange(loaded, {});
    }

    ResourceManager& manager = ResourceManager::Instance();
    Texts loaded;
};
}

TEST_F(ResourceManagerTest, ModelsLoadWhenTheCameraIsNearOrSeesThem) {
    Wait("now", 99, SchedulePolicy::None);
    EXPECT_EQ(After(0), Texts{"now"});
    Wait("b", 4);
    Wait("a", 1);
    auto seen = Wait("seen", 60);
    Wait("far", 20);
    Wait("farther", 30);
    auto gone = Wait("gone", 2), removed = Wait("removed", 2), asked = Wait("asked", 70);
    DestroyNow(gone->object);
    manager.RemoveFromScheduler(removed);
    manager.LoadImmediately(asked);
    EXPECT_EQ(After(0), Texts{"asked"});
    EXPECT_EQ(After(1), Texts{"b"}); // one per frame, in the order in which they were added
    EXPECT_EQ(After(1), Texts{"a"});
    seen->Get<TraitVisibility>()->isVisible = true;
    EXPECT_EQ(After(5), (Texts{"seen", "far"}));
    // At 30 the model is too far away however long it waits, while the one at 20 was near enough.
    EXPECT_EQ(After(40), Texts());
    Wait("b", 4);
    Wait("a", 1);
    // An idle camera keeps the order of adding too: b comes before a although a is nearer.
    GameManager->Scene->CameraController->isIdle = true;
    EXPECT_EQ(After(5), (Texts{"b", "a"}));
    // Loads what is still waiting, whatever its distance.
    manager.Flush();
    EXPECT_EQ(After(0), Texts{"farther"});
}

TEST_F(ResourceManagerTest, AssetsAreDeliveredOnePerFrameAndBeforeAnyModel) {
    auto add = [&](Ref<AssetRequest> request, std::string name) {
        return manager.AddAsyncOperation(request, [this, name](int64_t, Ref<Obj>) { loaded.push_back(name); });
    };
    auto file = [](const char* name) { return Assets::BuiltIn()->LoadAsync<TextAsset>(name); };
    Wait("model", 1);
    // A null request is accepted but never delivered.
    add(nullptr, "never asked for");
    add(file("shaders"), "first");
    const int64_t cancelled = add(file("layers"), "cancelled");
    add(file("no such file"), "missing");
    add(file("device"), "last");
    manager.CancelAsyncOperation(cancelled);
    // The files can finish loading here, but nothing is delivered without an update.
    RunFrames(5);
    EXPECT_EQ(After(1), Texts{"first"});
    // The missing file is passed over without a call, and the model, though scheduled first, comes
    // after the last asset.
    EXPECT_EQ(After(3), (Texts{"last", "model"}));
    manager.UnloadGame();
    EXPECT_EQ(add(file("shaders"), "too late"), 0);
}
