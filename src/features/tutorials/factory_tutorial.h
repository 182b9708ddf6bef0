#pragma once
#include "features/tutorials/tutorial_base.h"

class FactoryController;

// Base of the tutorials in which the player makes something in a factory: they drag a recipe into the queue, speed it
// up, and collect the product. If the factory is already working, the tutorial continues from there.
class FactoryTutorial : public TutorialBase {
protected:
    struct Making {
        int32_t factory, recipe;
        std::string invitation = {}; // what Wiz says first; empty: nothing
        std::string hurry;           // what Wiz says during the production
    };
    Routine Make(Making making); // ends early if the player lacks goods, room or crystals

private:
    using Factory = Ref<FactoryController>;
    Routine Begin(Factory factory, int32_t recipe);
    void GuideToRecipe(Factory factory, int32_t recipe);
    Routine LeadToSpeedUp(Factory factory, std::string words);
    Routine Collect(Factory factory);
    static Routine Open(Factory factory);
    bool isMarked = false; // an arrow points at the factory
};
