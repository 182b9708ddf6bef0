#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/lists/recycling_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Who has put what into the guild's store, and who has taken it out.
class GuildStorageLogWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Storage Log Widget";
    void ResetLayout(); // after a new line

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override { ResetLayout(); }

private:
    Child<RecyclingGrid> lines{"Child/List"};
    Child<TextLabel> desc{"Child/Desc"};
};
