#pragma once
#include "engine/object/scene_object.h"
#include "engine/routine/running.h"
#include "protocol/names.h"
#include "world/effects/touchable_fx.h"
#include <optional>

class Warp;
struct Pose;

// Base of the tutorials' scripts. The row named GreetJames is played by the class T_GreetJames, whose file says
//   TUTORIAL(T_GreetJames)
// A script lives as long as the tables, and keeps its fields between plays. It steers people with NTAgentHelper.
class TutorialBase : public Obj {
public:
    // Rows that the scripts rely on.
    static constexpr int32_t NpcRefID_TrainStation = 1000, NpcRefID_Wiz = 2001, NpcRefID_Pierre = 1053;
    static constexpr int32_t NpcRefID_El = 5000, NpcRefID_Zodu = 2007, NpcRefID_Willow = 1372;
    static constexpr int32_t FactoryRefID_ForageMixer = 1011, FactoryRefID_Bakery = 1012, FieldDecoRefID_Cart = 55001;
    static constexpr int32_t SiteRefID = 1013, DockRefID = 2010, PropRefID_Farm = 1009, RanchRefID = 1008;
    static constexpr int32_t ItemRefID_Wheat = 20101, ItemRefID_Bread = 20120, ItemRefID_CowFeed = 20122;
    static constexpr int32_t LivestockRefID_Cow = 5955, bakeryTutorialID = 102, BoatItemRefID = 9411;
    static constexpr int32_t ThemeShopRefId = 1, ThemeShopItemRefId = 95801, ThemeShopSpecialtyId = 90801;
    static constexpr int32_t ThemeShopItemCount = 5;
    static constexpr int32_t ClosetRefID = 80018, BedRefID = 80001, QuestRefID = 20000, AquariumFishRef = 15000;

    // ---- what the CutsceneManager calls
    virtual std::optional<Pose> GetPlayerSpawnPointOnGameStart() const; // nothing: the player comes by train
    virtual bool IsCanPlay() const;                                     // in the player's own main town
    virtual Routine Prepare();                                          // takes the player out of doors
    virtual Routine Play();
    virtual void Finally(); // also after a skip

    // ---- the parts of the HUD that the script has opened; the UI's tutorial state shows them again
    bool showHudShopButton = false, showHudSocialButton = false, showHudBackMyTownButton = false, showHudQuest = false;
    void ShowShopButton();
    void ShowSocialButton();
    void ShowHomeButton();
    void ShowQuestWidget();
    void HideWidgets();

    // ---- a finger or an arrow that moves while the script waits
    void StartAnim(Routine routine); // does nothing until the last one has been stopped, also when that has ended
    void StopAnim();

    // ---- the way out of a room
    Ptr<Warp> HideIndoorWarp();          // and nothing of the town can be tapped; null when there is none
    void ShowIndoorWarp(Ptr<Warp> warp); // with a mark on it, which alone can be tapped

    // ---- movies of the game's data; one that is not there is passed over, and `onFinish` with it
    static void PlayMovie(const std::string& name, bool multiPlay, Action<> onFinish); // which waits for a free screen
    static Routine StartMovie(std::string name);                                       // waits for its end

    // On that mark: the player walks to the door and leaves.
    class WarpFX final : public TouchableFX {
    public:
        void OnClick() override;
    };

protected:
    int32_t animIdx = 2; // for the scripts to count their animations' steps

private:
    std::optional<Ptr<Running>> animRoutine;
};

// Base of the scripts of the table TriggerTutorial, TT_ and the row's name. Each start has a new one. The player may skip
// them, and whatever their end, they don't come back on this device.
class TriggerTutorial : public TutorialBase {
public:
    Ref<Blueprint::TriggerTutorial> TutorialRef;

    bool IsCanPlay() const override; // when the player is free: his building may be done while he is at something else
    Routine Prepare() override;
    void Finally() override;

protected:
    static void CancelTutorial();          // for a script that cannot go on, before it ends
    Ptr<Running> Await(Ptr<Running> step); // of NTAgentHelper: a skip ends it too

private:
    Ptr<Running> awaited;
};

Ref<TutorialBase> NewTutorialScript(const std::string& className); // null when there is no such class

struct RegisteredTutorial {
    using Maker = Ref<TutorialBase> (*)();
    RegisteredTutorial(const char* className, Maker make);
};

#define TUTORIAL(Class)                                                                                                \
    static const RegisteredTutorial registered##Class(#Class, [] { return Ref<TutorialBase>(New<Class>()); });
