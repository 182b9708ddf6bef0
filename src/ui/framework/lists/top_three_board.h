#pragma once
#include "ui/framework/popups/popup_base_type0.h"
#include <map>

// A board of the three who lead in a game. Who stays among them keeps his row, which slides when his place changes.
// The children of its view are three +LeaderRow.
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
    void ShowLeaders(const std::vector<Leader>& leaders); // whoever is not among them leaves the board

private:
    void Fill(Ptr<SceneObject> row, const Leader& leader);
    void FreeRow(Ptr<SceneObject> row);
    Ptr<SceneObject> TakeRow();

    std::vector<Ptr<SceneObject>> freeRows;
    std::map<int64_t, Ptr<SceneObject>> rowOfPlayer;
};
