#pragma once
#include "engine/object/fn.h"
#include "platform/publisher/zentro_error.h"
#include <nlohmann/json_fwd.hpp>
#include <vector>

// A signed request to the publisher's passport service. Either handler may be null.
namespace ZentroRequest {
using Form = std::vector<std::pair<std::string, std::string>>;
using ZtRequestSuccess = Action<const nlohmann::json& /*data*/>; // must throw if the data is invalid
using ZtRequestError = Action<const ZentroError&>;
void ZtPost(const Form& formData, ZtRequestSuccess onSuccess, ZtRequestError onError);
}
