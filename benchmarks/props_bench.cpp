#include "bench.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"

// Measures frames with 1,500 props of five kinds. Two of the kinds have an idle clip that loops.
BENCHMARK_OF(props) {
    const char* kinds[] = {"Park Bench", "Day Bed", "Garden Swing", "Maypole", "Bell Post"};
    auto camera = Instantiate(ParseTemplate("Eye 0,15,-20 angles=35,180,0  @Camera main fieldOfView=30"));
    for (int i = 0; i < 1500; ++i)
        Instantiate(LoadTemplate(kinds[i % 5]))->position = {float(i % 40 * 3 - 60), 0, float(i / 40 * 3)};
    auto frame = [] { Scene::RunFrame(1 / 60.f); };
    for (int i = 0; i < 60; ++i) frame(); // until they are at rest
    bench::ReportAtMost("frame, 1,500 props out of sight", bench::Micros(100, frame), 300, "us");
    camera->SetAngles({35, 0, 0});
    camera->position.z = 20;
    bench::ReportAtMost("frame, 1,500 props, a screenful in sight", bench::Micros(100, frame), 300, "us");
}
