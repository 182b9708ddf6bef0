/*
 * Declares the letter version of NoteWidget, whose base class runs the screen and calls these
 * private overrides for everything that differs between letters and parcels.
 */
#pragma once
#include "features/gifts/note_widget.h"

// A letter, which costs the writer a sheet of paper.
class LetterWidget final : public NoteWidget {
public:
    static constexpr char Id[] = "Letter Widget";
    void SetReadMode(int letterNo, Ref<Orvo::LetterDetail> detail);

private:
    UILetterType Kind() const override { return UILetterType::Letter; }
    int Stock() const override;
    bool CanSendOrAlert(const std::string& words) override;
    Ref<NetMessageContext> Send(std::string words) override;
    std::optional<DateTime> ExpiresAt() const override;
    Ref<NetMessageContext> Delete() override;

    // Stays 0 in write mode.
    int no = 0;
};
