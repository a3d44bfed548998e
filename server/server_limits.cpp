#include "server_limits.h"

#include "data/game_data.h"
#include "data/profile/account_level.h"
#include "engine/base/format.h"
#include "engine/base/utf8.h"

namespace {
bool IsLetter(char32_t letter) { return letter >= ' ' && letter != 0x7F && letter != U'\uFFFD'; }
}  // namespace

void Require(bool isSo, const std::string& orElse, int status) {
  if (!isSo) throw ServerRefusal(orElse, status);
}

void RequireWithin(std::string_view what, std::int64_t number, std::int64_t least, std::int64_t most) {
  if (number < least || number > most)
    throw ServerRefusal(Format("{0} must be from {1} to {2}", std::string(what), least, most));
}

void RequireShallow(const std::string& json) {
  constexpr int kDeepest = 32;
  int depth = 0;
  bool isInText = false;
  for (std::size_t i = 0; i < json.size(); ++i) {
    const char sign = json[i];
    if (sign == '"')
      isInText = !isInText;
    else if (isInText)
      i += sign == '\\';
    else if (sign == ']' || sign == '}')
      --depth;
    else if ((sign == '[' || sign == '{') && ++depth > kDeepest)
      throw ServerRefusal("nested too deeply");
  }
}

void RequireText(std::string_view what, const std::string& text, int mostLetters) {
  RequireWithin("the length of " + std::string(what), CountCharacters(text), 0, mostLetters);
  for (std::size_t at = 0; at < text.size();)
    if (const char32_t letter = NextCharacter(text, at); !IsLetter(letter) && letter != '\n')
      throw ServerRefusal(std::string(what) + " holds what is no letter");
}

std::string PlainName(const std::string& name) {
  constexpr int kMostNameLetters = 16;
  std::string plain;
  int letters = 0;
  for (std::size_t at = 0; at < name.size() && letters < kMostNameLetters; ++letters)
    if (const char32_t letter = NextCharacter(name, at); IsLetter(letter) && letter != '<') AddCharacter(plain, letter);
  return plain;
}

void RequireFace(const std::string& name, int level, int avatarId, int frameId) {
  constexpr int kMostPictureId = 100'000;  // of later versions too; below 1 the avatar is the social network's picture
  Require(name == PlainName(name), "a name has at most 16 letters and no tags");
  RequireWithin("level", level, 0, GameData::staticData.accountLevels->MaxLevel());
  RequireWithin("avatarId", avatarId, -1, kMostPictureId);
  RequireWithin("frameId", frameId, -1, kMostPictureId);
}
