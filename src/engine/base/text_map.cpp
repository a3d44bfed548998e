#include "engine/base/text_map.h"

#include <nlohmann/json.hpp>

std::map<std::string, std::string> ReadTextMap(const std::string& text, const std::string& source) {
  try {
    return nlohmann::json::parse(text, nullptr, true, true).get<std::map<std::string, std::string>>();
  } catch (const nlohmann::json::exception& error) {
    throw std::runtime_error(source + ": " + error.what());
  }
}
