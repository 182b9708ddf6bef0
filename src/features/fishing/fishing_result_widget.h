#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows a fish in the keepnet. The player can put it into the aquarium, fillet it, or leave it in the net.
// UIStateFishingResult shows this screen.
class FishingResultWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Fishing Result Widget";

    int32_t fishRefID = 0; // 0: the net is empty
    int16_t fishGrade = 0;
    int32_t fishSize = 0;     // grams
    bool isFinishNet = false; // shows the title for the keepnet, not for a catch
    bool pondMode = false;    // hides the buttons and the record; can be set by a template

    Child<SceneObject> aquariumButton{"Child/Button/AquariumButton"}, closeButton{"Child/Frame/Close"};

    void OnClickAquarium();
    void OnClickFillet();
    void OnClickGuidebook();

protected:
    void OnUpdateView() override;
    bool ShouldClose() const override;

private:
    void ShowFishDetails(const Blueprint::Fish& fish);
    void UpdateButtons(const Blueprint::Fish& fish);
    void UpdateFishingLevel();
    int FilletCount() const;

    Child<TWidgetTitle> title{"Child/Frame/Title"};
    Child<SceneObject> empty{"Child/Empty"}, fishInfo{"Child/FishInfo"}, buttons{"Child/Button"};
    Child<SpriteView> water{"Child/FishInfo/Water"};
    Child<TextureView> picture{"Child/FishInfo/Fish"};
    Child<TextLabel> fishName{"Child/FishInfo/Name"}, weight{"Child/FishInfo/Size"};
    Child<SceneObject> record{"Child/FishInfo/Record"}, stars{"Child/FishInfo/Record/Rate"};
    Child<SceneObject> newFish{"Child/FishInfo/Record/New"}, newRecord{"Child/FishInfo/Record/NewR"};
    Child<TextLabel> rarity{"Child/FishInfo/Record/Rarity/Value"}, fee{"Child/FishInfo/Record/Fee/Value"};
    Child<SceneObject> guidebookMark{"Child/Button/Guidebook/Checked"};
    Child<TextLabel> filletLabel{"Child/Button/FilletButton/Label"};
    Child<SceneObject> riverIcon{"Child/Button/AquariumButton/River"}, seaIcon{"Child/Button/AquariumButton/Ocean"};
    Child<SceneObject> level{"Child/FishInfo/FishingLevel"};
    Child<TextLabel> levelName{"Child/FishInfo/FishingLevel/Label"};
    Child<SlideBar> levelBar{"Child/FishInfo/FishingLevel/LevelBar"};
    Child<TextLabel> levelProgress{"Child/FishInfo/FishingLevel/LevelBar/Rate"};
};
