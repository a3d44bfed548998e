// What the log says at the end of a game that died, with the names of the functions it was in.
#pragma once
#include <filesystem>
#include <string>

std::string LastWords(const std::filesystem::path& log, const std::string& program);
