/*
 * Builds a widget tree from a text outline under a UIRoot and drives it with simulated fingers.
 * Show has to come first, since At searches the tree that it keeps in root. Each touch step runs a
 * frame of 0.02 s, so press, move and release reach the widgets in separate frames.
 */
#pragma once
#include "engine/input/input.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_touches.h"
#include "game_test.h"

// Shows widgets from an outline on a screen of 1280 x 720 pixels, and touches them. Positions are units from its
// centre.
class UITest : public GameTest {
protected:
    Ptr<SceneObject> root;

    void Show(const std::string& outline) {
        root = Instantiate(ParseTemplate("Root @UIRoot\n" + outline));
        RunFrames(1);
    }
    Ptr<SceneObject> At(const char* path) { return root->Find(path); }
    // The centre is pixel (640, 360), so (-40, 20) becomes (600, 380).
    static Vec2 Pixel(float x, float y) { return {640 + x, 360 + y}; }
    static void Press(float x, float y, int finger = 0) {
        Input->Press(Pixel(x, y), finger);
        RunFrames(1, 0.02f);
    }
    static void Move(float x, float y, int finger = 0) {
        Input->Move(Pixel(x, y), finger);
        RunFrames(1, 0.02f);
    }
    static void Release(int finger = 0) {
        Input->Release(finger);
        RunFrames(1, 0.02f);
    }
    static void Tap(float x, float y) {
        Press(x, y);
        Release();
    }
};
