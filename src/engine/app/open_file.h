// Shows a file of the game's own in the program that the system has for its kind.
#pragma once
#include <string>

void OpenFile(const std::string& path); // Application::browser takes its address instead
