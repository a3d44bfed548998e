#include "engine/base/json_text.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/json_parse.h"
#include "engine/base/json_place.h"

namespace {
std::vector<std::string> steps;
std::vector<bool> stepsAreRows;  // also those of the texts around this one
Reading mode = Reading::ANSWER;
std::vector<std::string>* noted = nullptr;

void NoteProblem(const std::vector<std::string>& place, const std::string& what) {
  if (noted) noted->push_back(JoinPlace(place) + " " + what);
}

bool ReadPartOfAnswer(void (*read)(void* step), void* step) {
  try {
    return read(step), true;
  } catch (const UnknownJsonValue& error) {
    const auto first = stepsAreRows.end() - std::ptrdiff_t(steps.size());
    const bool isInRow = std::find(first, stepsAreRows.end(), true) != stepsAreRows.end();
    if (isInRow && !stepsAreRows.back()) throw;  // a reward without its kind would be another reward
    NoteProblem(error.place, error.what());
    return false;
  }
}
}  // namespace

JsonStep::JsonStep(std::string_view member) {
  steps.emplace_back(member);
  stepsAreRows.push_back(false);
}
JsonStep::JsonStep(std::size_t index) {
  steps.push_back(std::to_string(index));
  stepsAreRows.push_back(true);
}
JsonStep::~JsonStep() {
  steps.pop_back();
  stepsAreRows.pop_back();
}

JsonError::JsonError(const std::string& what) : runtime_error(what), place(steps) {}
void WrongJson(const std::string& what) { throw JsonError(what); }

ReadingMode::ReadingMode(Reading reading, std::vector<std::string>* problems)
    : outerReading(std::exchange(mode, reading)),
      outerProblems(std::exchange(noted, problems)),
      outerPlace(std::exchange(steps, {})) {}
ReadingMode::~ReadingMode() {
  steps = outerPlace;
  mode = outerReading;
  noted = outerProblems;
}
std::vector<std::string> CurrentJsonPlace() { return steps; }
Reading CurrentReading() { return mode; }

bool ReadPart(void (*read)(void* step), void* step) {
  if (mode == Reading::ANSWER && noted) return ReadPartOfAnswer(read, step);
  if (mode != Reading::SAVE) return read(step), true;
  try {
    return read(step), true;
  } catch (const JsonError& error) {
    NoteProblem(error.place, error.what());
  } catch (const std::exception& error) {
    NoteProblem(steps, error.what());
  }
  return false;
}

std::string JoinPlace(const std::vector<std::string>& place) {
  std::string joined;
  for (const std::string& step : place) joined += (joined.empty() ? "" : ".") + step;
  return joined;
}

std::string Located(const std::string& source, const std::string& text, const JsonError& error) {
  const std::string place = error.place.empty() ? "the whole" : JoinPlace(error.place);
  return source + ":" + std::to_string(LineOf(text, error.place)) + ": " + place + " " + error.what();
}

std::string WriteText(void (*write)(Json& to, const void* from), const void* from, bool indented) {
  Json json;
  write(json, from);
  return json.dump(indented ? 1 : -1, ' ', false, Json::error_handler_t::replace);
}

void ReadText(const std::string& text, const std::string& source, Reading reading, std::vector<std::string>* problems,
              void (*read)(const Json& from, void* to), void* to) {
  const Json json = ParseJson(text, source);
  ReadingMode during(reading, problems);
  try {
    read(json, to);
  } catch (const JsonError& error) {
    throw std::runtime_error(Located(source, text, error));
  }
}
