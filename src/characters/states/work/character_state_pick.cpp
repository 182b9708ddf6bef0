/*
 * Plays the picking or digging clip and then lets the thing react. Letters, packages and gifts
 * share one Run and differ only in the action they hand to the base, which is a locked read
 * request or, for adverts, OpenAdvert. Flowers and shellfish share the digging Run and differ in
 * tool and clip. Their controller hears of it at the start of the clip, while a read request waits
 * for the end.
 */
#include "characters/states/work/character_state_pick.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "net/net_message_context.h"
#include "platform/in_game_tools.h"
#include "protocol/event.h"
#include "protocol/lookup.h"
#include "requests/social/gift_requests.h"
#include "requests/social/left_things_requests.h"
#include "requests/social/letter_requests.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/pickups/daily_gift_controller.h"
#include "world/pickups/flower_controller.h"
#include "world/pickups/letter_controller.h"
#include "world/pickups/package_controller.h"
#include "world/pickups/posy_controller.h"
#include "world/pickups/shellfish_controller.h"

// ---- letters, packages and gifts

Routine CharacterStatePickUp::Run() {
    TurnToTarget();
    YIELD(WaitForSeconds(Play("pick01")));
    // Set only now, so if the clip is interrupted, there is no action to run and the thing stays
    // unread.
    if (IsPlayer()) afterAction = onPicked;
    BecomeIdle();
}

// Returns an action that sends the request to read the thing. It locks the thing until the response has arrived,
// otherwise a second tap on a slow connection would open it twice.
static Action<> ReadAction(Ref<ObjectController> thing, int64_t no, Ref<NetMessageContext> (*send)(int)) {
    // Captures by value, because the action runs long after this function has returned.
    return [=] {
        // If the thing is already locked, the tap has no effect.
        if (thing->TryLock()) send(int(no))->Unlock(thing);
    };
}

// The letter must not be null here: its scene object and its number are both read when the state
// is created, not when the clip ends.
CharacterStatePickUpLetter::CharacterStatePickUpLetter(Ptr<LetterController> letter)
    : CharacterStatePickUp(
          letter->GetSceneObject(), ReadAction(letter.get(), letter->Data->LetterNo, NetworkHelper::SendLetterRead)) {}

CharacterStatePickUpPackage::CharacterStatePickUpPackage(Ptr<PackageController> package)
    : CharacterStatePickUp(package->GetSceneObject(),
          ReadAction(package.get(), package->Data->PackageID, NetworkHelper::SendPackageRead)) {}

CharacterStatePickUpPosy::CharacterStatePickUpPosy(Ptr<PosyController> posy)
    : CharacterStatePickUp(
          posy->GetSceneObject(), ReadAction(posy.get(), posy->Data->PosyID, NetworkHelper::SendPosyRead)) {}

CharacterStatePickUpDailyGift::CharacterStatePickUpDailyGift(Ptr<DailyGiftController> gift)
    : CharacterStatePickUp(gift->GetSceneObject(),
          ReadAction(gift.get(), gift->Data->FriendGiftNo, NetworkHelper::SendFriendGiftRead)) {}

// Runs after the clip, so whether an advert is ready is decided at that moment and not at the tap.
// If one is ready, the view opens and nothing below happens.
static void OpenAdvert(Ptr<LetterAdvertController> letter) {
    auto& ads = *GameManager->Tools->ads;
    if (ads.IsReadyLetterAd())
        return UIManager::Instance().ChangeToGUIView("Letter Advert Widget", GUIViewOption::Default);
    UIManager::Instance().DeselectObject();
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_OutOfAdvert");
    NetworkHelper::SendAdvertFailRewardCollect(OrNew(ads.letterAdvertRef)->ID);
    // The letter may have disappeared by itself during the clip, so the pointer is tested again.
    if (letter) letter->DisappearAndDestroy();
}

CharacterStatePickUpLetterAd::CharacterStatePickUpLetterAd(Ptr<LetterAdvertController> letter)
    : CharacterStatePickUp(letter->GetSceneObject(), [letter] { OpenAdvert(letter); }) {}

// ---- digging

CharacterStateDigUp::CharacterStateDigUp(Ptr<DugPickupController> thing, Digging digging, Action<> afterAction)
    : CharacterStateWork(PICK_UP, thing->GetSceneObject(), std::move(afterAction)), thing(thing), digging(digging) {}

// Digs with two strokes, the second one second after the first. With a clip of 2.5 seconds, the
// sounds come at 0 and 1, and the character becomes idle after another 1.5.
Routine CharacterStateDigUp::Run() {
    constexpr float UntilSecondStroke = 1, Volume = 0.7f;
    PutToolInHand(digging.toolRefID);
    TurnToTarget();
    // The thing can be gone by now. The digging is played all the same, but nobody is told.
    if (thing && IsPlayer()) thing->OnPickUpField();
    float seconds = Play(digging.clip);
    PlaySound("3D-Ground-Dig", Volume);
    YIELD(WaitForSeconds(UntilSecondStroke));
    PlaySound("3D-Ground-Dig", Volume);
    YIELD(WaitForSeconds(seconds - UntilSecondStroke));
    if (!IsPlayer()) PutToolAway();
    BecomeIdle();
}

// The tool and its clip belong together. The clip is kept as a bare pointer, so it has to be a
// string literal or something else that outlives the state.
CharacterStatePickFlower::CharacterStatePickFlower(Ptr<FlowerController> flower, Action<> afterAction)
    : CharacterStateDigUp(flower, {GameConfig::Contents::ItemRefID_Trowel, "trowel_plant01"}, std::move(afterAction)) {}

CharacterStatePickShellfish::CharacterStatePickShellfish(Ptr<ShellfishController> shellfish, Action<> afterAction)
    : CharacterStateDigUp(shellfish, {GameConfig::Contents::ItemRefID_Clamhoe, "clamhoe"}, std::move(afterAction)) {}
