#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/lists/recycling_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The log of what members have put into the guild's storage, and what they have taken out.
class GuildStorageLogWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Storage Log Widget";
    void ResetLayout(); // call this when there is a new entry

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override { ResetLayout(); }

private:
    Child<RecyclingGrid> lines{"Child/List"};
    Child<TextLabel> desc{"Child/Desc"};
};
