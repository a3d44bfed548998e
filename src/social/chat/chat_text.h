// What players have typed, as rich text that can't break a row.
#pragma once
#include <string>
#include <vector>

const std::vector<std::string>& ChatEmojis();  // a code names one by its place here: content/tables/chat_emojis.json

// On one line, with emojis for their codes. Colour, bold and italic are let through; other tags show as they were
// typed.
std::string ChatRichText(const std::string& content);
