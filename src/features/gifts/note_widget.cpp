/*
 * Runs one screen in two modes, writing and reading, and leaves what differs between kinds of note
 * to virtual methods. When writing, OnClickOkay checks the place, then CanSendOrAlert, then starts
 * CheckAndSend, which filters the text, sends it and closes the screen on success. When reading,
 * the note stored by SetNote is shown with its remaining time, and can be switched to a
 * translation. The running check and the requests lock together keep a second send from starting.
 */
#include "features/gifts/note_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/gifts/sender.h"
#include "features/profile/report_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "platform/text/text_service.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/visiting.h"

COMPONENT(NoteWidget, PopupBaseType1, (),
    (OnClickOkay, OnChangeMessage, OnClickDelete, OnClickInfo, OnClickVisit, OnClickToolTip, OnClickTooltipHide,
        OnClickTranslate, OnClickReport))

namespace {
// The words of a note that couldn't be left, because somebody else took the place while the player was writing. The
// player's next note of this kind to the same reader begins with them.
struct UnsentNote final : Obj {
    Ptr<ResidentData> reader; // empty once the player has left the town
    UILetterType kind = {};
    std::string words;
};

// Lives outside the widget, so the words outlast the screen on which they were typed.
PerGame<UnsentNote> unsent;
}

// Both the reader and the kind must match. Words saved from a parcel are left alone when a letter
// is begun, and wait for the next parcel. The exchange empties the store, so they are offered
// once.
void NoteWidget::SetWriteMode() {
    isReading = false;
    if (unsent->reader == DataManager::Instance().Resident && unsent->kind == Kind())
        input->Set(std::exchange(unsent->words, ""));
}

void NoteWidget::SetNote(Note received) {
    note = std::move(received);
    isReading = true;
}

void NoteWidget::OnUpdateView() {
    auto me = DataManager::Instance().MyAvatar;
    from->text = StringUtil::GetUIString("From", isReading ? note.sender : me->Nickname.Get());
    to->text = StringUtil::GetUIString("To", DataManager::Instance().Resident->Nickname);
    profile->SetHead(isReading ? note.senderID : me->ID, isReading ? note.head : me->Head);
    for (auto& part : std::vector<Ptr<SceneObject>>{time, deletion, text->object}) part->SetActive(isReading);
    for (auto& part : std::vector<Ptr<SceneObject>>{okay, stock, input->object, count->object})
        part->SetActive(!isReading);
    visit->SetActive(isReading && Visiting::MayTravel());
    menu->SetActive(false);
    translate->SetActive(StringUtil::CanTranslate());
    if (isReading) {
        wroteAt->text = StringUtil::GetPastTimeSpanString(ServerClock->Now(), note.sentAt);
        ShowWords(/*translated=*/false);
    } else {
        // Must be set before OnChangeMessage, which prints the limit.
        input->characterLimit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::LetterTextLengthMax);
        input->defaultText = StringUtil::GetUIString("HudParcel_Desc7");
        OnChangeMessage();
    }
    OnUpdateState(); // not called automatically while the screen is still opening
}

// ---- writing

void NoteWidget::OnChangeMessage() {
    // Counts UTF-16 units, so an emoji outside the basic plane adds 2. Five plain letters with a
    // limit of 100 show as "5/100".
    count->text = Format("{0}/{1}", StringUtil::GetUtf16Length(input->value), input->characterLimit);
}

void NoteWidget::OnClickOkay() {
    if (!IsExpanded() || IsSending()) return;
    // Checked before the stock or the text, and the words are saved before the guide opens, since
    // the player has to go elsewhere and start the note again.
    if (!Leaving::IsPlayersCellFree()) {
        unsent->reader = DataManager::Instance().Resident;
        unsent->kind = Kind();
        unsent->words = input->value;
        return Leaving::OpenPlaceGuide(Kind());
    }
    if (CanSendOrAlert(input->value)) StartUnlessRunning(checking, CheckAndSend(input->value));
}

// The two conditions cover successive stages. CheckAndSend takes the lock before it ends, so there
// is no gap between the check and the request.
bool NoteWidget::IsSending() const { return checking || requests->IsLocked(); }

// The words are taken by value, so edits in the input during the wait don't change what is sent.
// The callback below writes to this copy, which lives as long as the routine.
Routine NoteWidget::CheckAndSend(std::string words) {
    // For spam, the service doesn't call back, so the code stays ForbiddenWords.
    int64_t code = words.empty() ? 0 : StringUtil::ForbiddenWords;
    if (!words.empty())
        YIELD(StringUtil::FilterText(
            words,
            [&](int64_t verdict, std::string allowed) {
                code = verdict;
                words = allowed;
            },
            /*isStop=*/true));
    // The screen may have closed during the wait, so this is tested again, before any alert.
    // TryLock comes last, so that no earlier exit leaves the lock held.
    if (!IsExpanded() || StringUtil::AlertIfForbiddenWords(code) || !requests->TryLock()) co_return;
    Send(words)->Unlock(requests)->OnSuccess(object, [SELF] { OnClickClose(); });
}

// ---- reading

void NoteWidget::OnUpdateState() {
    if (!isReading) {
        stockCount->text = ToNumberString(Stock());
        return;
    }
    auto expiresAt = ExpiresAt();
    auto left = expiresAt ? *expiresAt - ServerClock->Now() : TimeSpan();
    // A note that is gone has zero time left and shows nothing, as does one with 0.4 seconds left.
    // Fractions are cut off: 90.7 seconds are shown as 90.
    deleteAt->text = left.Seconds() < 1 ? ""
                                        : StringUtil::GetUIString("Letter_AutoDeleteAfter",
                                              StringUtil::GetShortTimeSpanString(Seconds(std::trunc(left.Seconds()))));
}

void NoteWidget::OnClickDelete() {
    // IsExpanded is tested first, because a lock taken without a request would have nothing to
    // release it.
    if (IsExpanded() && requests->TryLock()) Delete()->Unlock(requests)->Then(object, [SELF] { OnClickClose(); });
}

void NoteWidget::OnClickInfo() {
    int64_t writer = isReading ? note.senderID : DataManager::Instance().MyAvatarID;
    Sender::ShowProfile(writer);
}

void NoteWidget::OnClickVisit() {
    if (!isReading || !IsExpanded()) return;
    Sender::Visit(note.senderID);
}

void NoteWidget::OnClickToolTip() {
    // A parcel may come without words, and then there is nothing to translate or report.
    if (!isReading || note.words.empty()) return;
    menu->SetActive(true);
}

void NoteWidget::ShowWords(bool translated) {
    // Records what is really shown: with an empty translation the original stays, and the flag
    // stays false.
    isTranslated = translated && !translation.empty();
    text->text = isTranslated ? translation : note.words;
}

void NoteWidget::OnClickTranslate() {
    OnClickTooltipHide();
    // The first tap finds no translation and requests one, the second returns to the original, and
    // the third shows the stored translation without a new request. If the answer was empty, the
    // next tap asks again.
    if (isTranslated || !translation.empty()) return ShowWords(!isTranslated);
    StartRoutine(StringUtil::GetTranslateString(note.words, [SELF](std::string words) {
        translation = words;
        ShowWords(/*translated=*/true);
    }));
}

void NoteWidget::OnClickReport() {
    OnClickTooltipHide();
    // Reports the original words, even while the translation is shown.
    ReportWidget::OpenForText(note.senderID, note.words);
}
