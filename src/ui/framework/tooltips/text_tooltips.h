// Tooltips with a few words, or a few buttons, beside what the player has pressed.
#pragma once
#include "ui/framework/tooltips/tooltip.h"

// Shows any text, and a second line that can change. It closes after `autoCloseInSec` of real time, but not while the
// player is pressing its target. 0: no limit.
class TooltipMessage final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Message";

    void UpdateViewByText(std::string text, Ptr<SceneObject> target, float autoCloseInSec); // keeps the second line
    void UpdateView(const std::string& stringID, Ptr<SceneObject> target, float autoCloseInSec);
    // `updateHandler`, if any, is called once a second, and returns the new second line.
    void UpdateView(const std::string& stringID, std::string subMessage, Ptr<SceneObject> target, float autoCloseInSec,
        Fn<std::string()> updateHandler);

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    void ShowLines();
    Routine KeepSecondLineUpToDate();

    Child<Element> frame{"Child/Frame"};
    Child<TextLabel> firstLine{"Child/Message"}, secondLine{"Child/SubMessage"};
    std::string text, subMessage;
    double showTime = 0;
    float autoCloseInSec = 0;
    Fn<std::string()> updateHandler;
};

// Offers actions for another player's chat message or comment. The message is the tooltip's target, and its methods
// OnClickTranslate, OnClickReport and VisitTown perform the actions.
class TooltipChat final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Chat";

    void UpdateView(Ptr<SceneObject> target, int64_t avatarID);
    void OnClickInfo();
    void OnClickTranslate() { PassToMessage("OnClickTranslate"); }
    void OnClickReport() { PassToMessage("OnClickReport"); }
    void OnClickVisitTown() { PassToMessage("VisitTown"); }

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { IsTargetInPlaceOrHide(); }

private:
    void PassToMessage(std::string_view method);

    Child<Element> frame{"Child/Frame"};
    Child<SceneObject> translate{"Child/Translate"};
    int64_t avatarID = 0;
};

// Shows the name of something that can be collected.
class TooltipCollection final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Collection";

    void UpdateView(Ptr<SceneObject> target, std::string title, bool isCollected);

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { IsTargetInPlaceOrHide(); }

private:
    Child<Element> frame{"Child/Frame"};
    Child<TextLabel> label{"Child/Title"};
    std::string title;
};

// Shows a guild's name next to its lane in a race. It is part of that screen, which activates it. It deactivates itself
// after a moment.
class TooltipGuildRaceItem final : public Component {
public:
    void UpdateView(int64_t guildID, const std::string& guildName, Ptr<SceneObject> target);
    void OnClickGuildInfo();
    void Awake() override;

private:
    Routine HideAfterDelay();

    Child<SceneObject> bubble{"BG"}, infoButton{"BG/Info"};
    Child<TextLabel> title{"BG/Title"};
    int64_t GuildID = 0;
};
