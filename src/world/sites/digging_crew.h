#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "engine/routine/routine.h"
#include <vector>

class CreatureController;

// Four lemurs that clear a piece of land: they hop in from all sides, dig in a cloud of soil, and run off. Keep this
// object until the lemurs are gone, because they are removed with it.
//   YIELD(crew->ComeAndDig());   SceneHelper::VFX::FadeOut(trees, 1);   YIELD(crew->RunOff());
class DiggingCrew final : public Obj {
public:
    DiggingCrew(Ptr<SceneObject> land, float radius) : land(land), radius(radius) {}
    ~DiggingCrew() override { Dismiss(); }

    Routine ComeAndDig(); // ends when the trees can be removed
    Routine RunOff();
    void Dismiss(); // removes the lemurs immediately, with their dust

private:
    void SpawnDigger(int index);
    Vec2 SiteCentre() const;

    const Ptr<SceneObject> land;
    const float radius; // the radius of the area where they dig
    std::vector<Ref<CreatureController>> lemurs;
    Ptr<SceneObject> dustFX;
};
