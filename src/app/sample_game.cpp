/*
 * Runs the game on fake servers and shows one sample or template in it. StartSampleGame must come
 * first, as it creates the player, directs both server clients to the samples' responses and
 * starts the widgets. A component that outlives scene changes then keeps the network and the
 * rewards updated.
 */
#include "app/sample_game.h"
#include "app/sample_data.h"
#include "core/audio/sound_manager.h"
#include "core/jobs/job_manager.h"
#include "engine/device/device_info.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/network_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include <stdexcept>

namespace {
// Updates two managers, because a sample game has no SceneMainBase to do it.
class SampleServers final : public Component {
public:
    void Update() override {
        NetworkManager::Instance().Update();
        AssetChangesetManager::Instance().Update();
    }
};

struct SampleGameState final : Obj {
    Ptr<SampleServers> servers;
};

PerGame<SampleGameState> sampleGame;
}

COMPONENT(SampleServers, Component)

void StartSampleGame() {
    CreateSamplePlayerAndTown();
    ThisDevice->network = [] { return Reachability::LocalNetwork; };
    // Set before the widgets start, so their requests already go to the fake servers.
    for (auto server : {TSocketType::DS, TSocketType::TS})
        NetworkManager::Instance().Client(server).UseFakeServer(&Sample::ResponseTo);
    // Empty on the first call, or if the object has been destroyed. Otherwise this is skipped, so
    // there is never a second updater and the two managers aren't woken again.
    if (!sampleGame->servers) {
        sampleGame->servers = SceneObject::Create("Sample Servers")->Add<SampleServers>();
        Scene::KeepThroughLoads(sampleGame->servers->object);
        JobManager::Instance().Awake();
        SoundManager::Instance().Awake();
    }
    WidgetManager::Instance().Start();
}

// Never returns null, so callers use the result directly.
static Ref<Template> NeededTemplate(const std::string& name) {
    auto found = LoadTemplate(name);
    return found ? found : throw std::runtime_error("no sample and no template " + name);
}

bool IsScreenTemplate(const std::string& name) {
    // Only the components of the template's root count, not those of its children.
    return std::ranges::count(NeededTemplate(name)->root.comps, "WidgetPosition", &TemplateNode::Comp::type) > 0;
}

void ShowSampleOrTemplate(const std::string& name) {
    // A sample takes precedence over a template of the same name.
    if (auto* sample = Sample::Find(name))
        sample->Show();
    else if (IsScreenTemplate(name))
        WidgetManager::Instance().Show(name);
    else if (Instantiate(NeededTemplate(name))->GetInChildren<Camera>())
        return;
    if (!Camera::Main()) Instantiate(NeededTemplate("Stage"));
}
