#pragma once
#include "engine/ui/text_input.h"
#include "features/gifts/leaving.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// Base of the screens for letters and parcels. A guest writes a few words to the owner of the town and leaves the note
// where they are standing. The owner reads it, and can delete, translate or report it, or visit the writer.
class NoteWidget : public PopupBaseType1 {
public:
    void SetWriteMode(); // call this, or the subclass's SetReadMode, before the screen opens

    void OnClickOkay(); // sends the note; the screen closes if that succeeds
    void OnChangeMessage();
    virtual void OnClickDelete();
    void OnClickInfo();
    void OnClickVisit();
    void OnClickToolTip();
    void OnClickTooltipHide() { menu->SetActive(false); }
    void OnClickTranslate();
    void OnClickReport();

protected:
    struct Note { // the received letter or parcel
        int64_t senderID;
        std::string sender, words;
        DateTime sentAt;
        Ref<Orvo::AvatarHead> head;
    };
    void SetNote(Note received);
    bool IsReadMode() const { return isReading; }
    int64_t SenderID() const { return note.senderID; }

    virtual UILetterType Kind() const = 0;
    virtual int Stock() const = 0;                             // the player's paper or stamps; each note costs one
    virtual bool CanSendOrAlert(const std::string& words) = 0; // if false, also shows the player what is missing
    virtual Ref<NetMessageContext> Send(std::string words) = 0;
    bool IsSending() const;
    virtual std::optional<DateTime> ExpiresAt() const = 0; // when the note will be deleted; nullopt: it is already gone
    virtual Ref<NetMessageContext> Delete() = 0;

    void OnUpdateView() override;
    void OnUpdateState() override;

    Child<TextInput> input{"Child/Message/Field"};

private:
    void ShowWords(bool translated);
    Routine CheckAndSend(std::string words);

    bool isReading = false;
    Ptr<Running> checking; // the running check of the text to be sent
    Note note{};
    std::string translation; // empty until it has arrived
    bool isTranslated = false;

    Child<TextLabel> from{"Child/From/Who"}, to{"Child/To/Who"};
    Child<TextLabel> wroteAt{"Child/Time/WroteAt"}, deleteAt{"Child/Time/DeleteAt"};
    Child<SceneObject> time{"Child/Time"}, deletion{"Child/Delete"}, okay{"Child/OK"};
    Child<TextLabel> text{"Child/Message/Text"}, count{"Child/Message/Count"};
    Child<PortraitView> profile{"Child/Profile"};
    Child<SceneObject> visit{"Child/Visit"}, menu{"Child/Menu"}, stock{"Child/Stock"};
    Child<TextLabel> stockCount{"Child/Stock/Count"};
    Child<TButtonEnabler> translate{"Child/Menu/Translate"}, report{"Child/Menu/Report"};
};
