#pragma once
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "engine/math/vec3.h"
#include "state/changes/asset_args.h"
#include <concepts>
#include <optional>

namespace NetworkHelper {
// Where the rewards of an answer appear, before they fly to the HUD:   FromField(position).Rare()
struct RewardOrigin {
    Vec3 point;                  // on the screen, in units from its centre; with a height, in the town
    std::optional<float> height; // above that place
    bool rare = false;           // rare things stay for a moment, and glitter

    RewardOrigin Rare() const { return {point, height, /*rare=*/true}; }
};
inline RewardOrigin FromScreen(Vec2 point) { return {{point.x, point.y, 0}, std::nullopt}; }
inline RewardOrigin FromCentre() { return FromScreen({0, 0}); }
inline RewardOrigin FromField(Vec3 position, float height = 1) { return {position, height}; }

// Pushes the jobs of one answer, which run in the order of the calls. A list that the answer lacks is passed over.
class AnswerJobs {
public:
    // The job of each list's type (core/jobs/change_job.h). For another job: PushIf(list, job, arguments...).
    template<class... Change> void ApplyChanges(const List<Ref<Change>>&... lists) {
        (JobHelper::PushIf(lists, Jobs::ApplyChanges<Change>), ...);
    }

    // What the player owns: any lists that AssetArgs takes, the caller's basket, or the caller's own AssetArgs with the
    // ids of flights that are under way. Basket and AssetArgs may be null; the AssetArgs stand first.
    template<class... Part> void ApplyAssets(const Part&... parts) {
        Gather(parts...);
        PushAssets(std::nullopt);
    }
    template<class... Part> void AcquireAssets(RewardOrigin origin, const Part&... parts) { // and each gain flies
        Gather(parts...);
        PushAssets(origin);
    }

    // Mail, quests, orders and missions. What it gives can still be told more: ->SetCallByDialog(), ->MailFxStartAt.
    template<class... Change> Ref<NonAssetArgs> ApplyNonAssets(const List<Ref<Change>>&... lists) {
        nonAssets = NonAssetArgs::New(lists...);
        PushNonAssets();
        return nonAssets;
    }

    // Tells the analysts. When the event takes one more argument, that is what this answer has applied so far: its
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
