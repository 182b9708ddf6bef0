#pragma once
#include "features/tutorials/tutorial_base.h"

class FactoryController;

// Base of the lessons in which the player makes something in a factory: a recipe is dragged into the queue, hastened, and
// collected. What is under way already goes on from there.
class FactoryLesson : public TutorialBase {
protected:
    struct Making {
        int32_t factory, recipe;
        std::string invitation = {}; // what Wiz says before it begins; empty: nothing
        std::string hurry;           // and while it is being made
    };
    Routine Make(Making making); // ends early when the player lacks goods, room or crystals

private:
    using Factory = Ref<FactoryController>;
    Routine Begin(Factory factory, int32_t recipe);
    void GuideToRecipe(Factory factory, int32_t recipe);
    Routine Hasten(Factory factory, std::string words);
    Routine Collect(Factory factory);
    static Routine Open(Factory factory);
    bool isMarked = false; // the factory
};
