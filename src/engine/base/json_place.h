// Where in a text the reader is, for the engine's own readers of JSON.
#pragma once
#include "engine/base/json_text.h"

struct JsonError : std::runtime_error {
  explicit JsonError(const std::string& what);
  std::vector<std::string> place;  // names and indexes from the root to the value
};

struct UnknownJsonValue : JsonError {  // of the right type, but no id of this version
  using JsonError::JsonError;
};

class ReadingMode {  // holds for the text that is read while it lives
public:
  explicit ReadingMode(Reading reading, std::vector<std::string>* problems = nullptr);
  ~ReadingMode();
  ReadingMode(const ReadingMode&) = delete;

private:
  Reading outerReading;
  std::vector<std::string>* outerProblems;
  std::size_t outerStep;
};
std::vector<std::string> CurrentJsonPlace();
Reading CurrentReading();

std::string JoinPlace(const std::vector<std::string>& place);                // "waves.2.groups"
int LineOf(const std::string& text, const std::vector<std::string>& place);  // 0 when it isn't there
std::string Located(const std::string& source, const std::string& text, const JsonError& error);  // "file:3: a.b what"
