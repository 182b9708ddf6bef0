// Tutorials for fishing with a float, the fish guidebook, and the reel at the pond.
#include "characters/players/player_character.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "features/fishing/fish_guidebook_widget.h"
#include "features/fishing/fishing_result_widget.h"
#include "features/fishing/fishing_rod_widget.h"
#include "features/fishing/pond_contest/pond_fishing_reel_widget.h"
#include "features/storage/storage_full_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/achievement.h"
#include "protocol/fish.h"
#include "protocol/mail.h"
#include "state/avatar/fishing_records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/ui_state_pond_fishing.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"

namespace {
// The ground stores a flat position; its y becomes the z of the world, at height 0.
Vec3 FishingSpot() {
    Vec2 place = GameManager->Scene->GetGround()->positionForFishingGuide;
    return {place.x, 0, place.y};
}

// Play has two independent parts: catching a first fish, and collecting a reward from the
// guidebook. Each is entered only if the player's data calls for it, so a restarted script can go
// straight to the second part. Pierre is sent home whether or not a part has run.
class T_Fishing final : public TutorialBase {
public:
    // The mark in the water. Tapping it offers the fishing rod again.
    class FishingFX final : public TouchableFX {
    public:
        void OnClick() override {
            PlayerHelper::GetPlayer()->DoFishing(GameManager->Scene->CameraController, FishingSpot());
        }
    };

private:
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

    // Returns the first fish with an uncollected reward for one of its grades, or null.
    static Ref<Orvo::FishBookItem> GetFishItem() {
        for (auto& fish : Me().FishGuidebook->FishBookItemList)
            if (GradeWithReward(*fish) != 0) return fish;
        return nullptr;
    }
    // Returns the lowest grade that was reached but not yet rewarded. If grades 1 and 2 are
    // reached and the reward of grade 1 is taken, the result is 2.
    static int GradeWithReward(const Orvo::FishBookItem& fish) { // 0: none
        if (fish.SizeGrade1 != 0 && !fish.RewardGrade1) return 1;
        if (fish.SizeGrade2 != 0 && !fish.RewardGrade2) return 2;
        return fish.SizeGrade3 != 0 && !fish.RewardGrade3 ? 3 : 0;
    }
    int32_t FishingFloatRefId() const { // the float that the tutorial gives; 0: none
        auto row = OwnRow();
        return row && row->Stuff && !row->Stuff.empty() ? row->Stuff[0]->ItemRef : 0;
    }
    // Null while the rod's screen is closed. The buttons are named after the item's ID, so the
    // lookup finds the float that the tutorial gives and no other.
    Ptr<SceneObject> FloatButton() const {
        auto rod = Opened<FishingRodWidget>();
        return rod ? rod->Find("Child/Buttons/" + std::to_string(FishingFloatRefId())) : nullptr;
    }
    // Needs a float left and an empty keepnet. A fish in the keepnet therefore stops the casting
    // until it has been put away.
    bool CanFish() const { return Me().GetStuffCount(FishingFloatRefId()) > 0 && Me().Keepnet.empty(); }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        if (Me().FishGuidebook->FishBookItemList.empty() && CanFish()) {
            Vec3 spot = FishingSpot();
            Look({spot.x, spot.z}, WorkView);
            YIELD(MeetPierre());
            YIELD(Talk(NpcRefID_Pierre, "g02_level", /*walksUp=*/true));
            // Cleared so that the loop below can tell a fish caught now from an earlier one. It
            // repeats the cast until the flag is set again, or until the floats run out or the
            // keepnet fills.
            Me().FishGuidebookNewFish = false;
            while (!Me().FishGuidebookNewFish && CanFish()) YIELD(Cast());
            YIELD(PutFishAway());
        }
        // Asked after the fishing, because the fish just caught may be the one that brings a
        // reward.
        if (GetFishItem()) {
            YIELD(MeetPierre());
            YIELD(Talk(NpcRefID_Pierre, "g02_book", /*walksUp=*/true));
            YIELD(CollectReward());
            YIELD(Talk(NpcRefID_Pierre, "g02_finish", /*walksUp=*/true));
        }
        ReturnNpcHome(NpcRefID_Pierre);
        YIELD(Close());
    }

    Routine MeetPierre() {
        // Pierre sets off without being waited for, so he and the player run at the same time. The
        // last line then waits for him in case he is slower.
        MakeNpcRunTo(NpcRefID_Pierre, {-3, 23});
        YIELD(MakePlayerRunTo({-4.5f, 23})); // any nearer, and the player's hat would hide Pierre's face
        YIELD(WaitForNpc(NpcRefID_Pierre));
    }

    // Shows how to cast a float into the water. Ends early if the fish of the last cast arrives late and fills the
    // keepnet.
    Routine Cast() {
        auto& ui = UIManager::Instance();
        auto mark = ui.SetFishingTarget(FishingSpot());
        YIELD(WaitForSeconds(1));
        // Checked again because a fish of the previous cast may have arrived during the second of
        // waiting.
        if (CanFish()) {
            // Offers the rod at once, without a tap. The component stays on the mark, so the
            // player can tap it to get the rod back after closing it.
            mark->GetOrAdd<FishingFX>()->OnClick();
            ui.SetExclusiveTouchTarget(mark);
        }
        while (CanFish() && !FloatButton()) YIELD();
        // Shows the drag until the player starts one. It also ends if the rod is closed or casting
        // is no longer possible.
        while (CanFish() && FloatButton() && !ui.IsItemDragging()) {
            StartAnim(ShowDrag([self = Ref(this)] { return self->FloatButton(); }, [mark] { return std::vector{mark}; },
                Drags::ItsPicture));
            YIELD();
        }
        StopAnim();
        // If there is nothing left to cast, the selection is dropped so that the wait for the rod
        // to close can end. A drag that has begun is left to finish.
        if (!CanFish() && !ui.IsItemDragging()) ui.DeselectObject();
        while (Opened<FishingRodWidget>() || ui.IsItemDragging()) YIELD();
        while (ui.GetCurrentState() == UIState::FishingFloatThrow) YIELD();
        ui.ClearExclusiveTouchTarget();
    }

    // Which screens appear depends on the catch and the storage, so each frame points at whichever
    // is open, until the game is back in its basic state.
    Routine PutFishAway() {
        bool hasRoom = Me().Stuff->CanInsertToStorage(1); // may still be too little for a large fish
        while (!UIManager::Instance().IsBasicState()) {
            if (auto full = Opened<StorageFullWidget>()) {
                // Stays false from here on. If one slot was free but the fish needs more, the
                // arrow first points at the fillet button, then closes the storage message, and
                // then points at the result's close button.
                hasRoom = false;
                PointAt(full->Find("Child/Close"));
            } else if (auto result = Opened<FishingResultWidget>()) {
                PointAt(hasRoom ? result->Find("Child/Button/FilletButton") : result->closeButton);
            }
            YIELD();
        }
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
    }

    Routine CollectReward() {
        auto stand = GameManager->Scene->GetGround()->fishguideBook;
        YIELD(PointInTownUntil(stand, IsOpen<FishGuidebookWidget>));
        auto book = Opened<FishGuidebookWidget>();
        while (!book->IsExpanded() || !book->GetCurrentFrontPage()) YIELD();
        auto page = book->GetCurrentFrontPage(); // several fish may have a reward, so this can be any of them
        auto fish = FishingRecords::BookItemOf(page->frontRef);
        // Remembered so that the wait below notices the collection: once grade 1 is rewarded,
        // GradeWithReward returns another value, such as 2 or 0.
        const int grade = GradeWithReward(*fish);
        // The reward's cell is named after its grade, so grade 2 is found under "Grid" as "2".
        PointAt(page->Find("Front/Content/Reward/Grid")->Find(std::to_string(grade))->Find("On/Qty/Icon"));
        while (Opened<FishGuidebookWidget>() && GradeWithReward(*fish) == grade) YIELD();
        if (book) PointAt(book->Find("Child/Above/Close"));
        YIELD(WaitUntilPlayerIdle());
    }
};
TUTORIAL(T_Fishing)

class T_PondFishing final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    Routine Play() override {
        constexpr float ArrowHangsLower = -4;
        YIELD(WaitUntilPlayerIdle());
        auto pond = GameManager->Scene->GetGround()->pond;
        Vec3 place = pond->WorldPosition();
        Look({place.x, place.z}, WorkView);
        MakeNpcRunTo(NpcRefID_Pierre, {18.3f, -34});
        YIELD(MakePlayerRunTo({18.5f, -32}));
        YIELD(WaitForNpc(NpcRefID_Pierre));
        YIELD(Talk(NpcRefID_Pierre, "01_fishingcontest_01", /*walksUp=*/true));
        YIELD(PointInTownUntil(pond, IsOpen<PondFishingReelWidget>, ArrowHangsLower));
        YIELD(Talk(NpcRefID_Pierre, "01_fishingcontest_04"));
        // The player may have left the reel while Pierre was talking, so it is looked up before it
        // is used.
        if (Opened<PondFishingReelWidget>()) PointAt(Opened<PondFishingReelWidget>()->object);
        // The state must be fetched before the wait. Once the player is idle, another UI state is
        // current, and the result can be read only from the one kept here.
        auto cast = As<UIStatePondFishing>(UIManager::Instance().GetUIStateBase());
        YIELD(WaitUntilPlayerIdle());
        // If the reel was already closed, `cast` is null and Pierre says the line for a failed
        // catch.
        bool isCatched = cast && cast->GetIsCatched();
        YIELD(Talk(NpcRefID_Pierre, isCatched ? "01_fishingsuccess_01" : "01_fishingfail_02", /*walksUp=*/true));
        YIELD(Talk(NpcRefID_Pierre, "01_fishingcontest_09", /*walksUp=*/true));
        ReturnNpcHome(NpcRefID_Pierre);
        YIELD(Close());
    }
};
TUTORIAL(T_PondFishing)
}
