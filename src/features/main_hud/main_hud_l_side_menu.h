// MainHUDLSideMenu, the left side of the HUD.
#pragma once
#include "engine/ui/controls.h"
#include "state/avatar/refill.h"
#include <map>

// At home, the left side of the HUD has the buttons that collect everything at once. In another player's town, it has a
// button for each thing that a visitor can do, and shows how many more times they can do it.
class MainHUDLSideMenu final : public Component {
public:
    void SetDirtyView() { shownCounts.clear(); }
    void ShowInMyTown();
    void ShowInResidentTown(bool isOutdoor, bool isAquarium);
    void Hide();
    void UpdateCollectIcons();

    Ptr<SceneObject> GetWaterTarget() const { return water; }
    Ptr<SceneObject> GetFertilizeTarget() const { return treeWater; }
    Ptr<SceneObject> GetSpecialtyTarget() const { return specialty; }
    Ptr<SceneObject> GetFeedTarget() const { return feed; }
    Ptr<SceneObject> GetLetterTarget() const { return letter; }
    Ptr<SceneObject> GetRoseTarget() const { return rose; }
    Ptr<SceneObject> GetPackageTarget() const { return package; }
    Ptr<SceneObject> GetDailyGiftTarget() const { return dailyGift; }
    Ptr<SceneObject> GetLemurGameTarget() const { return lemurGame; }
    Ptr<SceneObject> GetArtifactMixerTarget() const { return artifactMixer; }
    Ptr<SceneObject> GetCollectTarget() const { return collect->object; }
    Ptr<SceneObject> GetFarmCollectTarget() const { return farmCollect; }
    Ptr<SceneObject> GetFactoryCollectTarget() const { return factoryCollect; }

    void OnEnable() override;
    void Update() override;

private:
    void UpdateVisitButtons(bool isOutdoor, bool isAquarium); // shows the visit buttons that the player's level permits
    void UpdateCounts();
    void UpdateRefillCount(Ptr<SceneObject> button, RefillKind kind);
    bool StoreCountIfChanged(Ptr<SceneObject> button, int count); // false: the button already shows this count

    Child<GridLayout> visitButtons{"LT/H/Grid"}, collect{"L/H/Collect"};
    Child<SceneObject> water{"LT/H/Grid/1-Water"}, treeWater{"LT/H/Grid/2-TreeWater"};
    Child<SceneObject> specialty{"LT/H/Grid/3-Specialty"}, feed{"LT/H/Grid/4-Feed"}, letter{"LT/H/Grid/5-Letter"};
    Child<SceneObject> rose{"LT/H/Grid/6-Rose"}, package{"LT/H/Grid/7-Package"}, dailyGift{"LT/H/Grid/8-DailyGift"};
    Child<SceneObject> lemurGame{"LT/H/Grid/9-LemurGame"}, artifactMixer{"LT/H/Grid/A-ArtifactMixer"};
    Child<SceneObject> farmCollect{"L/H/Collect/FarmCrop"}, factoryCollect{"L/H/Collect/FactoryProduct"};
    std::map<const SceneObject*, int> shownCounts; // the count that each button shows
    bool updateCollection = false;
};
