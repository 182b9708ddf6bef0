#include "ui/states/guidance/short_cut_helper.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

namespace ShortCutHelper {
bool Stuff(int stuffRefID, bool onlyTest) { // TODO fields, trees, ranches and factories
    if (!onlyTest) NotBuilt(Format("the way to goods {0}", stuffRefID));
    return false;
}
}
