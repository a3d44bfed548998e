// What players have typed, as rich text that can't break a row.
#pragma once
#include <string>
#include <vector>

#include "data/modes/chat_message.h"

const std::vector<std::string>& ChatEmojis();  // a code names one by its place here: content/tables/chat_emojis.json

constexpr int kMostShown = 2 * ChatMessage::kMostLetters;  // a translation may be longer than what can be typed

// On one line, with emojis for their codes. Colour, bold and italic are let through; other tags show as they were
// typed.
std::string ChatRichText(const std::string& content, int most = kMostShown);
