#include "features/factory/factory_complete_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"

SAMPLE("FactoryComplete Widget") {
    Ptr<SceneObject> bubble;
    FactoryCompleteWidget::ShowOver(SampleThings::PlaceInTown(), {SampleThings::Bread, SampleThings::Cake}, bubble);
}
