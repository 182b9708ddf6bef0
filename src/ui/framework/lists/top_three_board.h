#pragma once
#include "ui/framework/popups/popup_base_type0.h"
#include <map>

// Shows the three leading players of a game. Players who stay in the top three keep their rows, which slide when the
// ranks change. The children of the view are three +LeaderRow.
class TopThreeBoard : public PopupBaseType0 {
public:
    static constexpr int Places = 3;

protected:
    struct Leader {
        int64_t playerID;
        int rank; // 1 to Places
        std::string name, score;
    };
    void OnSetupView() override;
    void ShowLeaders(const std::vector<Leader>& leaders); // removes all other players from the board

private:
    void Fill(Ptr<SceneObject> row, const Leader& leader);
    void ReleaseRow(Ptr<SceneObject> row);
    Ptr<SceneObject> TakeRow();

    std::vector<Ptr<SceneObject>> freeRows;
    std::map<int64_t, Ptr<SceneObject>> rowOfPlayer;
};
