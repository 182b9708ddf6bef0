#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// What somebody says, in a bubble. WidgetManager::SayBubble shows it.
class BubbleWidget final : public WidgetBase { // TODO following the speaker, the tail, the size of the text
public:
    static constexpr char Id[] = "Bubble Widget";
    std::string text;
    Ptr<SceneObject> attachTo;
    Pivot pivot = Pivot::Bottom;
    Vec3 offset;
    float timeOut = 0;
    Color tintColor;

protected:
    void OnUpdateView() override {
        WidgetBase::OnUpdateView();
        label->text = text;
        HideAfter(timeOut);
    }

private:
    Child<TextLabel> label{"Child/Text"};
};
