#pragma once
#include "ui/framework/popups/popup_base_type0.h"
#include <map>

class LemurGamePlayerData;

// The three best of the lemur game. A player keeps his row, which slides when his place changes.
class LemurGameRankBoardWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Lemur Game Rank Board Widget";
    void FetchTopChanges();

protected:
    void OnSetupView() override;

private:
    void ShowLeaders();
    void UpdateSlot(Ptr<SceneObject> slot, const LemurGamePlayerData& player);
    void FreeSlot(Ptr<SceneObject> slot);
    Ptr<SceneObject> GetNewSlot();

    std::vector<Ptr<SceneObject>> freeSlots;
    std::map<int64_t, Ptr<SceneObject>> slotOfPlayer;
};
