// Small tooltips with a few facts, such as a name, a count or a price.
#pragma once
#include "core/game/instance_id.h"
#include "ui/framework/tooltips/tooltip.h"

// Appears beside a button that offers goods. Shows their name, how many the player has and how long seeds take to grow.
class TooltipActionButton final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Action Button";

    void UpdateView(Ptr<SceneObject> target, int refId);

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { HasTargetOrHide(); }

private:
    void SetTimeVisible(bool shown);

    Child<Element> frame{"Child/Frame"};
    Child<TextLabel> name{"Child/Name"}, have{"Child/Sub/Have"}, time{"Child/Sub/Time"};
    Child<SceneObject> haveText{"Child/Sub/HaveText"}, timeText{"Child/Sub/TimeText"};
    int refID = 0;
};

// Briefly shows the name of a piece of furniture and its interior points.
class TooltipFurnitureItem final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Furniture Item";
    float timeOut = 1; // seconds; 0: stays as long as the target exists

    void UpdateView(int refId, Ptr<SceneObject> target);

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { timeOut > 0 ? HasTimeLeftOrHide(timeOut) : HasTargetOrHide(); }

private:
    Child<TextLabel> name{"Child/Name"}, points{"Child/Point/Label"};
    Child<SceneObject> pointRow{"Child/Point"};
    int refID = 0;
};

// Briefly shows the name of a decoration in the town and its field points, below the decoration.
class TooltipOutdoorProp final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Outdoor Prop";
    float timeOut = 1;

    void UpdateView(int refId, Ptr<SceneObject> target, IdentifierType type);
    void AfterUpdate() override;

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    Child<Element> area{"Child/Area"}; // the frame and the points below it
    Child<TextLabel> name{"Child/Desc"}, points{"Child/SubFrame/Value"};
    Child<SceneObject> pointRow{"Child/SubFrame"};
    IdentifierType idType = IdentifierType::Undefined;
    int refID = 0;
};

// Counts from the house's previous interior points to its current ones, then closes.
class TooltipHouse final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip House";

    void UpdateView(int beforePoint);

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    Child<TextLabel> points{"Child/Point/Label"};
    double beforePoint = 0; // the number on the screen
    int afterPoint = 0;
};

// Shows what each turn of the gacha costs. A touch outside the tooltip closes it.
class TooltipGacha final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Gacha";

protected:
    void OnSetupView() override;

private:
    Child<SceneObject> slots{"Child/Frame/Inner/Slots"};
};
