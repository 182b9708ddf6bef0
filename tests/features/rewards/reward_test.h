/*
 * Gives reward tests a prepared player, a clock and builders for server changes. Play moves the
 * network, the changeset queue and the scene forward together. The static builders assemble quoted
 * text and let MakeRecords turn it into change records, which a test can place in a sample
 * response.
 */
#pragma once
#include "core/jobs/job_helper.h"
#include "engine/ui/ui_root.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/rewards/magnets/magnet.h"
#include "foundation/text/format.h"
#include "protocol/avatar.h"
#include "protocol/storage.h"
#include "records.h"
#include "screen_test.h"
#include "state/avatar/storage_data.h"

// A player at level 5, at home with 100 coins. The HUD is visible.
class RewardTest : public ScreenTest {
protected:
    static constexpr int wheat = 20101, milk = 20111, egg = 20112, plank = 21101, gachaTicket = 3000;
    AssetChangesetManager& queue = AssetChangesetManager::Instance();
    Ptr<MainHUDWidget> hud;

    RewardTest() {
        me->Level = me->RewardLevel = 5;
        me->Stat->MaxExp = 100;
        me->Money->SetCoin(100);
        me->ResetFX();
        hud = WidgetManager::Instance().Show<MainHUDWidget>();
        RunFrames(1);
    }

    // Covers the duration in steps of 0.05 seconds, rounded up: Play(0.12f) runs three. Responses
    // are handled before the queue and the queue before the frame, so a change can pass through
    // them within one step.
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f) {
            NetworkManager::Instance().Update();
            queue.Update();
            Scene::RunFrame(0.05f);
        }
    }
    template<class T = Magnet> static std::vector<Ptr<T>> InFlight() {
        return WidgetManager::Instance().GetUIRoot()->object->GetAllInChildren<T>();
    }

    // Coins(105, 5) describes a balance of 105 after a gain of 5; the two numbers aren't checked
    // against each other. The outer braces are joined on separately because Format uses braces for
    // its placeholders.
    static List<Ref<Orvo::AvatarMoneyChangeBase>> Coins(int total, int delta) {
        return MakeRecords<Orvo::AvatarMoneyChangeBase>(
            {"'AvatarMoneyChangeCoin':{" + Format("'NewCoin':{0},'DeltaCoin':{1}", total, delta) + "}"});
    }
    static List<Ref<Orvo::AvatarLevelChangeBase>> Exp(int total, int delta) {
        return MakeRecords<Orvo::AvatarLevelChangeBase>(
            {"'AvatarLevelChangeExp':{" + Format("'NewExp':{0},'DeltaExp':{1}", total, delta) + "}"});
    }
    // Changes to the count of an item, if its store holds no other kind.
    static List<Ref<Orvo::SiloChangeBase>> InSilo(int ref, int total, int delta) {
        return MakeRecords<Orvo::SiloChangeBase>({"'SiloItemChangeCount':{'SiloItemRef':" + Counts(ref, total, delta)});
    }
    static List<Ref<Orvo::BarnChangeBase>> InBarn(int ref, int total, int delta) {
        return MakeRecords<Orvo::BarnChangeBase>({"'BarnItemChangeCount':{'BarnItemRef':" + Counts(ref, total, delta)});
    }

private:
    // Finishes the record that InSilo or InBarn has begun, including its closing brace. For
    // (20101, 5, 3), both new counts are 5 and the delta is 3.
    static std::string Counts(int ref, int total, int delta) {
        return Format("{0},'NewItemCount':{1},'NewTypeCount':{1},'DeltaItemCount':{2}", ref, total, delta) + "}";
    }
};
