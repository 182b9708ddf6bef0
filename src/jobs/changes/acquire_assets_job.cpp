// Decides which rewards in a response fly to the HUD, where they start, and when.
#include "core/jobs/job_helper.h"
#include "engine/render/camera.h"
#include "features/rewards/asset_changeset_manager.h"
#include "jobs/avatar/skill_jobs.h"
#include "jobs/changes/asset_jobs.h"
#include "jobs/changes/reward_flights.h"
#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "state/changes/asset_basket_data.h"
#include "state/changes/change_deltas.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

namespace {
// Copies the changes, so that what has already been shown can be removed. The event log needs the original list.
template<class Change> List<Ref<Change>> CopyOfChanges(List<Ref<Change>> changes) {
    // Going through the encoded bytes gives each copy its own nested records, so editing a copy
    // leaves the response as it was. No entry may be null.
    auto copies = New<List<Ref<Change>>>();
    for (auto& change : changes) {
        std::string bytes = Encode(*change);
        std::string_view rest = bytes;
        copies.push_back(New<Change>());
        Decode(rest, *copies.back());
    }
    return copies;
}

// Shows rewards. They appear in groups, side by side, and fly to the HUD one after another.
class RewardShow {
public:
    // `assets` must not be null. A missing basket is replaced by a new one, so the amounts below
    // can be read without a check.
    RewardShow(Vec2 origin, Ref<AssetArgs> assets, bool rare)
        : origin(origin), assets(assets), basket(OrNew(assets->AssetBasket)), rare(rare) {}

    // The order matters: each launch pushes back the shared delay, and level, money and fame move
    // the column along for whatever follows. The basket is closed first, because an open one keeps
    // the HUD from being set to the real values.
    void Run() {
        queue.CloseBasket(assets->AssetBasket);
        ApplyToModels(*assets);
        if (assets->Level) AcquireLevel();
        if (assets->Money) AcquireMoney();
        if (assets->Skills) AcquireSkills();
        if (assets->Fame) AcquireFame();
        AcquireGoods();
        FlyThings();
        AcquireSpecialtiesAndTickets();
    }

    // These flights return no ID, so nothing in the queue waits for them. FlyRareRewards calls
    // this without Run, so it must not depend on Run's earlier steps.
    void FlyThings() { // clothes, furniture and artifacts
        for (auto& item : ChangesOfKind(assets->ClothBags, &ClothBagChangeBase::ClothBagChangeItemCount))
            Fly(SpawnEquipmentFX, item->EquipmentRef, item->DeltaItemCount);
        for (auto& item : ChangesOfKind(assets->ClothCabinets, &ClothCabinetChangeBase::ClothCabinetChangeItemCount))
            Fly(SpawnCabinetFX, item->EquipmentRef, item->DeltaItemCount);
        for (auto& item : ChangesOfKind(assets->Furnitures, &FurnitureChangeBase::FurnitureItemChangeCount))
            Fly(SpawnFurnitureFX, item->FurnitureRef, item->DeltaItemCount);
        for (auto& item : ChangesOfKind(assets->Artifacts, &ArtifactChangeBase::ArtifactItemChangeCount))
            Fly(SpawnArtifactFX, item->ArtifactRef, item->DeltaItemCount);
    }

private:
    static constexpr float Rise = 50, ColumnWidth = 100;      // UI units
    static constexpr int Columns = 2;                         // any further groups appear in the middle
    static constexpr float AmountPause = 0.7f, FamePause = 1; // seconds

    // Level and skills share one group, and so do all kinds of items. Level, money and barn
    // changes give 1 + 1 + 0 + 1 = 3.
    int GroupCount() const {
        auto& a = *assets;
        bool items = a.Silos || a.Barns || a.Furnitures || a.Tickets || a.Artifacts || a.ClothBags || a.ClothCabinets ||
                     a.Specialties;
        return (a.Level || a.Skills) + bool(a.Money) + bool(a.Fame) + items;
    }
    // Returns the seconds between two items: usually one. More than five items all leave within five seconds.
    float ItemPause() const {
        // Counts the entries of the lists, not the pieces, and includes losses. Three entries give
        // min(1, 5/3) = 1 second, and ten give 0.5. With no entries the float division gives
        // infinity, so the result is still 1.
        constexpr float longest = 1, together = 5;
        auto count = [](auto&... lists) { return float((OrEmpty(lists).size() + ...)); };
        auto& a = *assets;
        return std::min(longest, together / count(a.Silos, a.Barns, a.ClothBags, a.ClothCabinets, a.Furnitures,
                                                a.Artifacts, a.Specialties, a.Tickets));
    }
    Vec2 Middle() const { return origin + Vec2{0, Rise}; }
    Vec2 Place() const {
        if (column >= Columns) return Middle();
        // Centres the row on the origin. One group starts at (1 - 1) * 100 / 2 = 0. Two or more
        // start at (1 - 2) * 100 / 2 = -50, so the two columns stand at -50 and 50.
        float first = float(1 - std::min(GroupCount(), Columns)) * ColumnWidth / 2;
        return Middle() + Vec2{first + ColumnWidth * float(column), 0};
    }

    // Makes a reward fly after the previous ones, and returns what `spawn` returns. Does nothing if there is no UI.
    template<class Id, class... A>
    Id Launch(Id (*spawn)(Vec2, float, A...), Vec2 place, float pause, std::type_identity_t<A>... reward) {
        // The delay stays as it is when nothing is launched. For flight IDs Id() is 0, which means
        // that the HUD needn't wait, and it also compiles where Id is void.
        if (!WidgetManager::Instance().IsReady()) return Id();
        // Passes on the old delay and stores the later one. With pauses of 0.7, three rewards
        // leave after 0, 0.7 and 1.4 seconds.
        return spawn(place, std::exchange(delay, delay + pause), reward...);
    }

    void AcquireLevel() {
        // The caller's icon is already on its way, so the changes wait for that one. Nothing is
        // launched and no column is used.
        if (assets->ExpFxID != 0) return ShowAvatarLevelChange(assets->Level, assets->ExpFxID);
        auto changes = CopyOfChanges(assets->Level);
        int exp = DataHelper::AdjustExp(changes, basket->GetExp());
        ShowAvatarLevelChange(changes, exp > 0 ? Launch(SpawnExpFX, Place(), AmountPause, exp) : 0);
        ++column;
    }

    void AcquireMoney() {
        auto changes = CopyOfChanges(assets->Money);
        // Keeps a flight that the caller has started. If nothing is left to fly, the ID stays 0
        // and the HUD changes at once. The three currencies share a place and differ only in their
        // delay.
        auto flight = [&](int64_t underWay, int amount, int64_t (*spawn)(Vec2, float, int)) {
            return underWay != 0 || amount < 1 ? underWay : Launch(spawn, Place(), AmountPause, amount);
        };
        using namespace DataHelper;
        auto coin = flight(assets->CoinFxID, AdjustCoin(changes, basket->GetCoinDelta()), SpawnCoinFX);
        auto crystal = flight(assets->CrystalFxID, AdjustCrystal(changes, basket->GetCrystalDelta()), SpawnCrystalFX);
        auto heart = flight(assets->HeartFxID, AdjustHeart(changes, basket->GetHeartDelta()), SpawnHeartFX);
        queue.EnqueueMoneyFX(changes, coin, crystal, heart);
        ++column;
    }

    void AcquireSkills() {
        // The adjusted copy only serves to find the amount that flies, while the skills get the
        // original list below. The flight starts in the middle and uses no column.
        int64_t exp = DataHelper::AdjustSkillExp(CopyOfChanges(assets->Skills), basket->GetSkillExp());
        if (exp > 0) Launch(SpawnSkillExpFX, Middle(), AmountPause, exp);
        ApplySkillChange(assets->Skills);
    }

    void AcquireFame() {
        // Without a gain nothing flies and no column is used, but the list is applied in either
        // case.
        if (int fame = DataHelper::GetFameDelta(assets->Fame); fame > 0) {
            Launch(SpawnFameFX, Place(), FamePause, fame);
            ++column;
        }
        ApplyFameChange(assets->Fame);
    }

    // Does nothing for a loss, because only gains fly to the HUD.
    template<class Id> Id Fly(Id (*spawn)(Vec2, float, int, int, bool), int itemRefID, int count) {
        return count > 0 ? Launch(spawn, Place(), itemPause, itemRefID, count, rare) : Id();
    }

    void AcquireGoods() {
        // Each change is queued alone with its own flight ID, so its count waits for its own icon
        // and no other. A loss gets ID 0 and shows at once.
        for (auto& change : basket->EliminateSiloItemsFrom(OrEmpty(assets->Silos)))
            if (auto item = change->SiloItemChangeCount)
                queue.EnqueueSiloFX({change}, Fly(SpawnStorageFX, item->SiloItemRef, item->DeltaItemCount));
        for (auto& change : basket->EliminateBarnItemsFrom(OrEmpty(assets->Barns)))
            if (auto item = change->BarnItemChangeCount)
                queue.EnqueueBarnFX({change}, Fly(SpawnStorageFX, item->BarnItemRef, item->DeltaItemCount));
    }

    void AcquireSpecialtiesAndTickets() {
        for (auto& change : OrEmpty(assets->Specialties))
            if (auto item = change->SpecialtyItemChangeCount)
                queue.EnqueueSpecialtyFX({change}, Fly(SpawnSpecialtyFX, item->SpecialtyRef, item->DeltaItemCount));
        for (auto& change : OrEmpty(assets->Tickets)) {
            // Doesn't use Fly, because SpawnTicketFX has no rare flag. A change without a count is
            // still queued, with ID 0.
            auto item = change->TicketItemChangeCount;
            bool gained = item && item->DeltaCount > 0;
            auto flight = gained ? Launch(SpawnTicketFX, Place(), itemPause, item->TicketRef, item->DeltaCount) : 0;
            queue.EnqueueTicketFX({change}, flight);
        }
    }

    AssetChangesetManager& queue = AssetChangesetManager::Instance();
    const Vec2 origin;
    const Ref<AssetArgs> assets;
    const Ref<AssetBasketData> basket; // what the HUD has already shown
    const bool rare;
    // ItemPause reads `assets`, so this member must stay declared after it: members are
    // initialised in the order of their declaration.
    const float itemPause = ItemPause();
    int column = 0;
    float delay = 0; // seconds until the next reward flies
};
}

Routine AcquireAssets(Vec2 targetPosition, Ref<AssetArgs> assetArgs, bool isRareEffect) {
    if (assetArgs) RewardShow(targetPosition, assetArgs, isRareEffect).Run();
    co_return;
}

void FlyRareRewards(Vec2 position, Ref<AssetArgs> applied) { RewardShow(position, applied, /*rare=*/true).FlyThings(); }

Routine AcquireAssetsInField(Vec3 targetPosition, float targetHeight, Ref<AssetArgs> assetArgs, bool isRareEffect) {
    // Stays zero between two scenes, when there is no camera. The changes must still be applied.
    Vec2 onScreen;
    // The height is added before the projection, so a target at y = 1 with a height of 2 is
    // projected from y = 3.
    if (Camera::Main()) onScreen = GUIUtil::TownWorldToUIScreenPoint(targetPosition + Vec3{0, targetHeight, 0});
    JobHelper::Run(AcquireAssets(onScreen, assetArgs, isRareEffect));
    co_return;
}
}
