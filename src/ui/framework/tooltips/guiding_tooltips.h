// Tooltips with a button that takes the player somewhere.
#pragma once
#include "ui/framework/tooltips/tooltip.h"

// Explains an item. Its button opens the catalogue at the factory with the ID `refId`.
class TooltipShortCut final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Short Cut";

    // `shortCutType`: the button only does something for "UI_Factory".
    void UpdateView(std::string shortCutType, int refId, std::string desc, Ptr<SceneObject> target);
    void OnClickShortCut();
    // Returns a position above the current one, or to its left or right if there is no room above.
    Vec3 GetOptimalLocalPosition(int width, int height) const;

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { IsTargetInPlaceOrHide(); }

private:
    Child<Element> frame{"Child/Frame"};
    Child<TextLabel> label{"Child/Desc"};
    std::string description, shortCutType;
    int refID = 0;
};

// A tooltip that is part of a screen. It shows a name, and a button whose action the screen defines.
class TooltipShowMe final : public Tooltip {
public:
    Ptr<SceneObject> buttonShowMe;

    void UpdateView(std::string desc, Ptr<SceneObject> sibling, Action<> onClick);
    void OnClickShortCut();

protected:
    void OnSetupView() override;
    void OnUpdateView() override { label->text = description; }

private:
    Child<SceneObject> closeButton{"Child/Close"};
    Child<TextLabel> label{"Child/Desc"};
    std::string description;
    Action<> onClick;
};

// Base of the two tooltips about an object that needs more points than the town or the house has. The code that opens
// them sets `target` and `limitPoint`.
class TooltipPointLack : public Tooltip {
public:
    int limitPoint = 0;

    void OnClickEmpty() { Hide(); }

protected:
    void CloseAndSwitchTab(const std::string& screenID, int tab);
};

class TooltipFieldPointLack final : public TooltipPointLack {
public:
    static constexpr char Id[] = "Tooltip Point Lack";

    void OnClickFieldProp();

protected:
    void OnUpdateView() override;

private:
    Child<Element> frame{"Child/frame"};
    Child<SceneObject> layout{"Child/layout"};
    Child<TextLabel> description{"Child/layout/desc1"}, points{"Child/layout/info/point/value"};
};

class TooltipInteriorPointLack final : public TooltipPointLack {
public:
    static constexpr char Id[] = "Tooltip Interior Lack";

    void OnClickInteriorProp();

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> description{"Child/Frame/Desc1"}, points{"Child/Frame/Inner/Button/Label"};
};
