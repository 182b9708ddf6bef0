#pragma once
#include "app/startup/flow_step.h"

// Runs a chain of steps. If it fails, notifies the player, logs the error, and reports it to the publisher.
//   GameFlow::GetDisposable()->Add(GameObserver::GetGameObserver("FinishDownload").Run(chain));
class GameObserver {
public:
    static GameObserver GetGameObserver(std::string tag) { return {std::move(tag), false}; }
    // After a failure, the player stays in the town.
    static GameObserver GetGameObserverInTown(std::string tag) { return {std::move(tag), true}; }

    [[nodiscard]] Ref<Disposable> Run(const FlowStep& chain) const; // starts the chain; to stop it, dispose the result

private:
    GameObserver(std::string tag, bool inTown) : tag(std::move(tag)), inTown(inTown) {}
    std::string Kind() const { return inTown ? "GetGameObserverInTown" : "GetGameObserver"; }
    void OnError(rx::Error error) const;
    void Report(Ref<SystemResult> result, const std::string& logDetail, const std::string& errorText) const;

    std::string tag;
    bool inTown;
};
