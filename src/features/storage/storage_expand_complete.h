#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"

// Celebrates a larger silo or barn in front of the storage screen, for three seconds. For some grades, a poster for
// sharing is shown afterwards.
class StorageExpandComplete final : public Component {
public:
    void Play(bool isSeed); // call this when the storage gets its new grade
    void Hide() { SetActive(false); }
    bool IsPlaying() const { return object->ActiveSelf(); }

private:
    Routine ExpandCompleteEffect(bool isSeed);
    Routine ShowCapacities(Ref<Blueprint::WareHouse> grade);

    Child<SceneObject> view{"Child"}, capacities{"Child/Text"};
    Child<SpriteView> picture{"Child/Texture"};
    Child<TextLabel> before{"Child/Text/Before"}, after{"Child/Text/After"};
};
