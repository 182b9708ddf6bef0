// Actions for the objects that others have left in the player's town, such as letters. The player walks up to the
// object and picks it up.
#include "characters/players/player_helper.h"
#include "characters/states/work/character_state_pick.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"
#include "world/pickups/letter_manager.h"

// Shared by all the actions below. `thing` may be null, since the object can disappear between the
// tap and this call. The selection is cleared in every case, even if nothing else happens.
template<class PickUp, class Controller> static void WalkTo(Ref<Controller> thing) {
    // The player stops this far from the object's center instead of walking into it.
    constexpr float stopDistance = 0.5f;
    UIManager::Instance().DeselectObject(); // otherwise the next tap on the object would only deselect it
    auto object = thing ? thing->GetSceneObject() : nullptr;
    if (!object) return; // it no longer exists
    SceneHelper::SelectVFX::PlayOnce(object);
    // Comes after the effect, so a second tap still gets a visible response but starts no second
    // walk.
    if (thing->IsLocked()) return; // already picked up, and opens soon
    // The pick-up is passed along as a new state for the end of the walk, and it holds the
    // reference to the object.
    PlayerHelper::GetPlayer()->MoveTo(object->WorldPosition(), stopDistance, New<PickUp>(thing));
}

// Covers kinds whose manager finds the object by its ID. A new kind needs its identifier type, its
// manager and its pick-up state, plus a button ID for the inherited constructor.
template<class Self, IdentifierType Kind, class Manager, class PickUp>
class PickUpAction : public TargetActionBaseWithNew<Self> {
public:
    using TargetActionBaseWithNew<Self>::TargetActionBaseWithNew;
    // Looks the object up when the action runs and keeps no reference from the tap. An ID that is
    // gone gives null, which WalkTo accepts.
    void Run() override { WalkTo<PickUp>(Manager::Instance().Ctrls.GetOrNull(this->Context()->inputTarget.ID())); }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.IsOfKindInOwnTown(Kind)) this->SetActionRunAsDefault();
    }
};

struct LetterActionSelect final
    : PickUpAction<LetterActionSelect, IdentifierType::Letter, LetterManager, CharacterStatePickUpLetter> {
    // The advert, the package and the posy use this same button ID, so it doesn't tell the kinds
    // apart. The identifier type in Decide does.
    LetterActionSelect() : PickUpAction(ActionButtonID::LetterSelect) {}
};
TARGET_ACTION(LetterActionSelect, 51)

class LetterAdvertActionSelect final : public TargetActionBaseWithNew<LetterAdvertActionSelect> {
public:
    LetterAdvertActionSelect() : TargetActionBaseWithNew(ActionButtonID::LetterSelect) {}
    // The advert is fetched directly from the manager and not by ID, so this class can't use
    // PickUpAction.
    void Run() override { WalkTo<CharacterStatePickUpLetterAd>(LetterManager::Instance().Advert()); }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.IsOfKindInOwnTown(IdentifierType::LetterAdvert)) SetActionRunAsDefault();
    }
};
TARGET_ACTION(LetterAdvertActionSelect, 52)

struct PackageActionSelect final
    : PickUpAction<PackageActionSelect, IdentifierType::Package, PackageManager, CharacterStatePickUpPackage> {
    PackageActionSelect() : PickUpAction(ActionButtonID::LetterSelect) {}
};
TARGET_ACTION(PackageActionSelect, 53)

struct PosyActionSelect final
    : PickUpAction<PosyActionSelect, IdentifierType::Posy, PosyManager, CharacterStatePickUpPosy> {
    PosyActionSelect() : PickUpAction(ActionButtonID::LetterSelect) {}
};
TARGET_ACTION(PosyActionSelect, 54)

struct DailyGiftActionSelect final
    : PickUpAction<DailyGiftActionSelect, IdentifierType::DailyGift, DailyGiftManager, CharacterStatePickUpDailyGift> {
    // Has a button ID of its own, unlike the other things to pick up.
    DailyGiftActionSelect() : PickUpAction(ActionButtonID::DailyGift) {}
};
TARGET_ACTION(DailyGiftActionSelect, 88)
