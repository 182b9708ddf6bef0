// Widgets that act.
#pragma once
#include "engine/object/component.h"

class PushButton : public Component {
public:
    Action<> onClick;
    void OnClick() {
        if (Enabled()) Call(onClick);
    }
};
class GridLayout : public Component { // puts its children in rows
public:
    Vec3 cell{100, 100, 0};
    int columns = 1;
    void Reposition();
};
class SlideBar : public Component {
public:
    float value = 0;
}; // TODO its bar
class SpriteLoop : public Component {
public:
    void PlayOnce() { SetActive(true); }
}; // TODO its pictures
