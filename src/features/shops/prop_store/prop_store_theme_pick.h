#pragma once
#include "engine/object/component.h"
#include "engine/render/render_texture.h"
#include "engine/routine/routine.h"
#include "features/shops/prop_store/theme_draw.h"

// The stage on which a wizard conjures up the drawn prizes one after another. It is far above the town and has its own
// camera, whose image the PropThemePickWidget shows. The prizes must be set before its first frame.
class PropStoreThemePick final : public Component {
public:
    Ptr<SceneObject> parentFX; // its children FX_02n, FX_03 ... are visible during the clip of that name

    void SetRewardItemList(int grade, ThemePrizes prizes);
    Ref<RenderTexture> Picture();
    void SetSkip(); // skips to the next prize if one is being shown
    void Start() override;

private:
    Routine EffectFirstStep();
    Routine EffectPickStep();
    Routine ShowPrize(ThemePrizes::value_type drawn);
    Routine PlayClipToEnd(std::string clip);
    float PlayClip(const std::string& name); // returns the seconds until the next clip
    void DressWizard();

    int boxGrade = 1;
    ThemePrizes rewardItemList;
    size_t shown = 0;           // the number of prizes that have been announced
    bool isOnShow = false;      // the last announced prize is visible
    Ref<RenderTexture> picture; // null until Picture() is called
};
