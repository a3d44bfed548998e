#include "social/chat/chat_text.h"

#include <algorithm>
#include <cctype>

#include "engine/base/content_files.h"
#include "engine/base/utf8.h"

namespace {
bool IsChatDigit(char sign) { return sign >= '0' && sign <= '9'; }

bool IsHarmlessTag(std::string_view tag) {
  constexpr std::string_view kColor = "color=";
  if (!tag.starts_with(kColor)) return tag == "b" || tag == "/b" || tag == "i" || tag == "/i" || tag == "/color";
  tag.remove_prefix(kColor.size());
  if (tag.starts_with('#'))
    return tag.size() == 7 && std::ranges::all_of(tag.substr(1), [](unsigned char c) { return std::isxdigit(c); });
  return std::ranges::all_of(tag, [](char sign) { return sign >= 'a' && sign <= 'z'; });
}

const std::string* EmojiOfCode(std::string_view code) {
  if (code.size() < 3 || code[0] != ':' || !IsChatDigit(code[1]) || !IsChatDigit(code[2])) return nullptr;
  const auto index = std::size_t((code[1] - '0') * 10 + code[2] - '0');
  return index < ChatEmojis().size() ? &ChatEmojis()[index] : nullptr;
}
}  // namespace

const std::vector<std::string>& ChatEmojis() {
  static const auto emojis = LoadContent<std::vector<std::string>>("tables/chat_emojis");
  return emojis;
}

std::string ChatRichText(const std::string& content, int most) {
  std::string rich;
  std::size_t at = 0;
  for (int shown = 0; at < content.size() && shown < most; ++shown) {
    const std::string_view rest = std::string_view(content).substr(at);
    const bool isInNumber = !rich.empty() && IsChatDigit(rich.back());  // 18:00 is a time
    if (const std::string* emoji = isInNumber ? nullptr : EmojiOfCode(rest)) {
      rich += *emoji;
      at += 3;
    } else if (const std::size_t end = rest.find('>');
               rest[0] == '<' && end != rest.npos && IsHarmlessTag(rest.substr(1, end - 1))) {
      rich += rest.substr(0, end + 1);
      at += end + 1;
    } else if (const char32_t letter = NextCharacter(content, at); letter == '<') {
      rich += "<<b></b>";  // what follows is no tag any more
    } else {
      AddCharacter(rich, std::max(letter, U' '));
    }
  }
  return rich;
}
