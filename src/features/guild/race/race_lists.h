// Two lists about the race: the leagues, and what each member has contributed.
#pragma once
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Rows run from the highest league down, and the list opens at the player's own.
class GuildRaceLeagueWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Race League Widget";

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Child<ScrollGrid> leagues{"Child/List"};
};

// Rows are sorted by score, highest first. Statistics of people who are no longer in the guild are
// left out.
class GuildRaceStatisticsWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Race Statistics Widget";

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Child<ScrollGrid> members{"Child/List"};
};
