#include "world/cached_scene_objects.h"
#include "core/jobs/runner_root.h"

void CachedSceneObjects::AttachRunner(Ptr<SceneObject> runner) {
    if (!runnerRoot) runnerRoot = SceneObject::Create("Runner Root")->Add<RunnerRoot>()->object;
    runner->SetParent(runnerRoot);
}
