/*
 * Keeps three counters in step with the player's Fx amounts. Show turns them on and writes the
 * amounts once with `progress` off; each Update then passes them on with `progress` on and decides
 * again whether the shop buttons are visible.
 */
#pragma once
#include "features/main_hud/hud_counter.h"

// Hearts, coins and crystals on the main HUD.
class MainHUDMoney : public Component {
public:
    void Show();
    void Hide();
    void ResetFX();
    void ForceUpdate() { UpdateAmounts(false); }
    void PlayHeartFX() { heart->flash->PlayOnce(); }
    void PlayCoinFX() { coin->flash->PlayOnce(); }
    void PlayCrystalFX() { crystal->flash->PlayOnce(); }
    Ptr<SceneObject> GetHeartTarget() { return heart->icon; } // where the reward effects fly to
    Ptr<SceneObject> GetCoinTarget() { return coin->icon; }
    Ptr<SceneObject> GetCrystalTarget() { return crystal->icon; }

    void Update() override;

private:
    void UpdateShopButtons();
    void UpdateAmounts(bool progress);
    Child<HUDCounter> heart{"RT/V/Heart"}, coin{"RT/V/Coin"}, crystal{"RT/V/Crystal"};
};
