// Actions for ranches and their animals.
#include "actions/buildings/building_actions.h"
#include "features/tutorials/beginner_guide.h"
#include "net/net_message_context.h"
#include "requests/production/ranch_requests.h"
#include "state/data_manager.h"
#include "ui/states/target_actions/storage_item_choose_button.h"
#include "ui/states/working/livestock_work_states.h"
#include "ui/states/working/work_drag.h"
#include "world/objects/identity.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"

// Returns null if the tap isn't on a ranch, or is in another player's town.
static Ref<RanchData> MyTappedRanch(const InputTarget& tap) {
    // The number is looked up only after the type and the town have been checked, because it
    // identifies a ranch only in the player's own list.
    return tap.IsOfKindInOwnTown(IdentifierType::Ranch) ? At(DataManager::Instance().Ranches, tap.ID().No) : nullptr;
}

// An action dragged over the animals of the player's finished ranches. It is inactive if no animal of the tapped ranch
// needs it.
template<class T> class RanchWorkAction : public TargetActionBaseWithNew<T>, public WorkDrag {
public:
    using TargetActionBaseWithNew<T>::TargetActionBaseWithNew;
    ITargetActionDraggable* GetDraggable() final { return this; }

    // Turns a tap on an animal into a tap on its ranch, so Decide has to deal only with ranches.
    // For an animal with RanchNo 2, both references are changed to ranch 2. If the target isn't an
    // animal, or its ranch has no controller, both stay as they were.
    void FilterTarget(Ptr<SceneObject>& target, Ptr<Identity>& identity) final {
        auto animal = LivestockManager::Instance().Find(target);
        auto ranch = animal ? RanchManager::Instance().Ctrls.GetOrNull(animal->Data->RanchNo) : nullptr;
        if (!ranch) return;
        target = ranch->GetSceneObject();
        identity = target->Get<Identity>();
    }

protected:
    // Called with ranchData set; implementations use it without a check.
    virtual int AnimalsThatWait() const = 0;
    virtual const char* NoneWaitsID() const = 0; // the text shown if no animal needs this action

    // A ranch in any state but Normal, such as one under construction, gets no work action.
    void Decide(const InputTarget& tap) final {
        ranchData = MyTappedRanch(tap);
        if (ranchData && ranchData->RanchState == Orvo::RanchState::Normal) CountAnimals();
    }
    // Zero can mean two things, so the text tells them apart. A ranch with four animals that are
    // all fed gives Action_NoneHungry, while an empty one gives Action_NoAnimals.
    void CountAnimals() {
        if (AnimalsThatWait() > 0)
            this->SetActionActive();
        else
            this->SetActionInactive(ranchData->Livestocks.empty() ? "Action_NoAnimals" : NoneWaitsID());
    }

    // The tapped ranch, set anew by each Decide and null if the tap isn't on a ranch of the
    // player's own. The counts, the feed and the button all read it.
    Ref<RanchData> ranchData;
};

class RanchActionFeed final : public RanchWorkAction<RanchActionFeed> {
public:
    RanchActionFeed() : RanchWorkAction(ActionButtonID::RanchFeed) {}

    void DragMove(Ptr<SceneObject> handle) override {
        WorkDrag::DragMove(handle);
        // The feed depends on the ranch, so its ID is read from ranchData on each move.
        handle->Get<StorageItemChooseButton>()->UpdateQty1InProgress(
            ranchData->FeedRefID(), Blueprint::StuffType::Barn);
    }

private:
    int AnimalsThatWait() const override { return ranchData->CalcHungryLivestockCount(); }
    const char* NoneWaitsID() const override { return "Action_NoneHungry"; }
    Ref<WorkStateBase> NewWork() const override { return New<UIStateLivestockFeed>(ranchData->FeedRefID()); }

    // Replaces the ordinary button with one that shows an item: this ranch's feed, one unit per
    // use. It reads ranchData, so Decide must have found the ranch before.
    Ref<UIContextActionButton> NewContext(const InputTarget& tap) override {
        auto feed = New<UIContextItemChooseButton>(tap);
        feed->itemRefID = ranchData->FeedRefID();
        feed->stuffType = Blueprint::StuffType::Barn;
        feed->reqQty = 1;
        return feed;
    }
};
TARGET_ACTION(RanchActionFeed, 81)

class RanchActionGather final : public RanchWorkAction<RanchActionGather> {
public:
    RanchActionGather() : RanchWorkAction(ActionButtonID::RanchGather) {}
    // Counts again without a new tap, so the button becomes inactive once the last product has
    // been gathered. The ranch stays the one that Decide found.
    void UpdateState() override { CountAnimals(); }

private:
    int AnimalsThatWait() const override { return ranchData->CalcLivestockCountHasProduct(); }
    const char* NoneWaitsID() const override { return "Action_NothingToGather"; }
    Ref<WorkStateBase> NewWork() const override { return New<UIStateLivestockGather>(); }
};
TARGET_ACTION(RanchActionGather, 82)

// Shows how long it will take to finish the player's own ranch, or completes it. Any other ranch only flashes.
class RanchActionSelect final : public TargetActionBaseWithNew<RanchActionSelect> {
public:
    RanchActionSelect() : TargetActionBaseWithNew(ActionButtonID::RanchSelect) {}

    void Run() override {
        int no = int(Context()->inputTarget.ID().No);
        // The number is captured by value, so the request doesn't depend on the context when
        // Select uses it.
        BuildingActions::Select(*Context(), [no] { return NetworkHelper::SendRanchComplete(no); });
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() != IdentifierType::Ranch) return;
        SetActionRunAsDefault();
        // The guide hears of the tap while the actions are still being decided, not when Run is
        // called.
        if (auto guide = BeginnerGuide::GetBeginnerGuide()) guide->OnClickRanch(tap.ID().No);
    }
};
TARGET_ACTION(RanchActionSelect, 83)
