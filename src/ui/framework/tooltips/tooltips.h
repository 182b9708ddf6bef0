// Tooltips of things. TODO their texts
#pragma once
#include "ui/framework/widget_base.h"

class TooltipStorageItem : public WidgetBase {
public:
    static constexpr char Id[] = "Tooltip Storage Item";
    void UpdateView(int ref, Ptr<SceneObject> /*at*/, int /*storageType*/, bool /*shortCut*/) { itemRef = ref; }
    int itemRef = 0;
};
class TooltipPropAction : public WidgetBase {
public:
    static constexpr char Id[] = "Tooltip Prop Action";
    void UpdateView(int ref, Ptr<SceneObject> /*at*/, int /*identifierType*/, bool /*change*/) { itemRef = ref; }
    int itemRef = 0;
};
