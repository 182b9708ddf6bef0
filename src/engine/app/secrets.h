// What no log may hold: the values that stand behind names such as password, accessToken or session_key, in JSON,
// addresses, headers and plain texts, become ***.
#pragma once
#include <string>

std::string WithoutSecrets(std::string text);
