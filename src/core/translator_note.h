// Some English texts say too little for a translator: Localize("Block [a blow]") shows "Block".
#pragma once
#include <string>

inline std::string WithoutNote(const std::string& text) {
  const std::size_t note = text.ends_with(']') ? text.rfind(" [") : text.npos;
  return text.substr(0, note);
}
