#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// Says who is logged in, and where.
class WelcomeWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Welcome Widget";

protected:
    void OnShow() override;

private:
    Child<TextLabel> greeting{"Card/Greeting"}, account{"Card/Account"};
};
