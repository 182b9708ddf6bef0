// Keeps secrets out of the log. Replaces the values of names such as password, accessToken or session_key with ***, in
// JSON, URLs, headers and plain text.
#pragma once
#include <string>

std::string WithoutSecrets(std::string text);
