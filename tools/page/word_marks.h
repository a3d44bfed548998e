// Browsers know other words of Thai, Japanese and Chinese than the desktop, whose lists are too large for a page. So
// the game's own texts come there with a mark wherever a word or phrase begins, and break as on the desktop.
#pragma once
#include <algorithm>
#include <string>

#include "engine/paint/line_breaks.h"

inline std::string WithWordMarks(const std::string& text) {
  std::string shown;  // without tags, and with numbers where the game will put them
  Places places;      // of its bytes in the text
  for (std::size_t at = 0; at < text.size(); ++at) {
    const std::size_t end = text[at] == '<' ? text.find('>', at) : text[at] == '{' ? text.find('}', at) : text.npos;
    if (end == text.npos || text[at] == '{') {
      shown += end == text.npos ? text[at] : '5';
      places.push_back(at);
    }
    if (end != text.npos) at = end;
  }
  Places starts = ThaiWordStarts(shown), phrases = PhraseStarts(shown);
  starts.insert(starts.end(), phrases.begin(), phrases.end());
  const bool isOfThese = std::ranges::any_of(text, [](char letter) { return letter < 0; });
  if (starts.empty() && isOfThese) starts.push_back(0);  // one word, which no browser shall part
  std::ranges::sort(starts, std::greater());
  std::string marked = text;
  for (const std::size_t start : starts)
    if (start < places.size()) marked.insert(places[start], kWordMark);
  return marked;
}
