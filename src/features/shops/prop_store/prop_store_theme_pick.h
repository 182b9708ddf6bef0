#pragma once
#include "engine/object/component.h"
#include "engine/render/render_texture.h"
#include "engine/routine/routine.h"
#include "features/shops/prop_store/theme_draw.h"

// The stage on which a wizard conjures up what has been drawn, one thing after another. It stands far above the town, and
// the screen of the show sees it through its own camera. Gets its prizes before its first frame.
class PropStoreThemePick final : public Component {
public:
    Ptr<SceneObject> parentFX; // FX_02n, FX_03 ... are seen with the clip of that name

    void SetRewardItemList(int grade, ThemePrizes prizes);
    Ref<RenderTexture> Picture();
    void SetSkip(); // from a prize that is on show to the next
    void Start() override;

private:
    Routine EffectFirstStep();
    Routine EffectPickStep();
    Routine ShowPrize(ThemePrizes::value_type drawn);
    Routine Await(std::string clip);
    float PlayClip(const std::string& name); // gives the seconds until the next
    void Dress();

    int boxGrade = 1;
    ThemePrizes rewardItemList;
    size_t shown = 0;           // prizes of which the show has at least begun
    bool isOnShow = false;      // the last of them is
    Ref<RenderTexture> picture; // null until somebody looks
};
