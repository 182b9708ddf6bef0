#pragma once
#include "core/game/instance_id.h"
#include "ui/framework/tooltips/tooltip.h"

struct PropFacts;

// Describes a kind of object that can be placed in the town: its name, what it is, its footprint and its field points.
class TooltipPropAction final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Prop Action";

    // isChangeMode: adds a button that exchanges a stored object at the theme store.
    void UpdateView(int refId, Ptr<SceneObject> target, IdentifierType type, bool isChangeMode);
    void OnClickExchange();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { IsTargetInPlaceOrHide(); }

private:
    void ShowFacts(const PropFacts& facts);

    Child<Element> frame{"Child/frame"};
    Child<SceneObject> layout{"Child/layout"}, exchange{"Child/layout/exchange"};
    Child<TextLabel> title{"Child/layout/title"}, description{"Child/layout/desc"};
    Child<SceneObject> footprintRow{"Child/layout/0"}, pointRow{"Child/layout/1"}, minus{"Child/layout/1/Minus"};
    Child<TextLabel> footprint{"Child/layout/0/Value"}, points{"Child/layout/1/Value"};
    IdentifierType idType = IdentifierType::Undefined;
    int refID = 0;
    bool isChangeMode = false;
};
