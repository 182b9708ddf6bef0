#pragma once
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "engine/math/vec3.h"
#include "state/changes/asset_args.h"
#include <concepts>
#include <optional>

namespace NetworkHelper {
// Where the rewards of a response appear, before they fly to the HUD:   FromField(position).Rare()
struct RewardOrigin {
    Vec3 point;                  // in the town, or in UI units from the centre of the screen
    std::optional<float> height; // above that point in the town; nullopt: the point is on the screen
    bool rare = false;           // rare rewards stay for a moment and glitter before they fly

    RewardOrigin Rare() const { return {point, height, /*rare=*/true}; }
};
inline RewardOrigin FromScreen(Vec2 point) { return {{point.x, point.y, 0}, std::nullopt}; }
inline RewardOrigin FromCentre() { return FromScreen({0, 0}); }
inline RewardOrigin FromField(Vec3 position, float height = 1) { return {position, height}; }

// Pushes the jobs of one response. They run in the order of the calls. Lists that are null are skipped.
class ResponseJobs {
public:
    // Pushes the job for each list's type (core/jobs/change_job.h). For another job: PushIf(list, job, arguments...).
    template<class... Change> void ApplyChanges(const List<Ref<Change>>&... lists) {
        (JobHelper::PushIf(lists, Jobs::ApplyChanges<Change>), ...);
    }

    // Applies changes to what the player owns. `parts`: any lists that AssetArgs takes, and the basket with what the
    // HUD has already shown. If some gains are already flying to the HUD, the first argument is the AssetArgs with the
    // IDs of their flights. The basket and the AssetArgs can be null.
    template<class... Part> void ApplyAssets(const Part&... parts) {
        Gather(parts...);
        PushAssets(std::nullopt);
    }
    template<class... Part> void AcquireAssets(RewardOrigin origin, const Part&... parts) { // gains fly to the HUD
        Gather(parts...);
        PushAssets(origin);
    }

    // Applies changes to mail, quests, orders and missions. Further options: ->SetCallByDialog(), ->MailFxStartAt.
    template<class... Change> Ref<NonAssetArgs> ApplyNonAssets(const List<Ref<Change>>&... lists) {
        nonAssets = NonAssetArgs::New(lists...);
        PushNonAssets();
        return nonAssets;
    }

    // Logs an analytics event. If the event takes one more argument, it gets what this response has applied so far, as
    // EventLogArgs, AssetArgs or NonAssetArgs.   jobs.Log(Analytics::OnFarmCropWater, residentID);
    template<class Event, class... A> void Log(Event event, A... arguments) {
        JobHelper::Push([event, arguments..., applied = Applied()] {
            if constexpr (std::invocable<Event, A...>)
                event(arguments...);
            else if constexpr (std::invocable<Event, A..., Ref<EventLogArgs>>)
                event(arguments..., applied);
            else if constexpr (std::invocable<Event, A..., Ref<AssetArgs>>)
                event(arguments..., applied->Asset);
            else
                event(arguments..., applied->NonAsset);
        });
    }
    Ref<EventLogArgs> Applied() const { return EventLogArgs::New(assets, nonAssets); }

private:
    template<class... Part> void Gather(const Part&... parts) { assets = AssetArgs::New(parts...); }
    template<class... Part> void Gather(const Ref<AssetArgs>& callers, const Part&... parts) {
        assets = callers ? callers->With(parts...) : AssetArgs::New(parts...);
    }
    void PushAssets(std::optional<RewardOrigin> origin) const;
    void PushNonAssets() const;

    Ref<AssetArgs> assets;
    Ref<NonAssetArgs> nonAssets;
};
}
