#include "engine/base/json_text.h"

#include <algorithm>
#include <functional>
#include <nlohmann/json.hpp>
#include <span>

#include "engine/base/json_parse.h"
#include "engine/base/json_place.h"

namespace {
struct Step {  // a member's name or, of a row, its index
  std::string_view name;
  std::size_t row = 0;

  bool IsRow() const { return !name.data(); }
};
std::vector<Step> steps;    // also those of the texts around this one
std::size_t firstStep = 0;  // of this one
Reading mode = Reading::ANSWER;
std::vector<std::string>* noted = nullptr;

void NoteProblem(const std::vector<std::string>& place, const std::string& what) {
  if (noted) noted->push_back(JoinPlace(place) + " " + what);
}

bool ReadPartOfAnswer(void (*read)(void* step), void* step) {
  try {
    return read(step), true;
  } catch (const UnknownJsonValue& error) {
    const bool isInRow = std::any_of(steps.begin() + std::ptrdiff_t(firstStep), steps.end(), std::mem_fn(&Step::IsRow));
    if (isInRow && !steps.back().IsRow()) throw;  // a reward without its kind would be another reward
    NoteProblem(error.place, error.what());
    return false;
  }
}
}  // namespace

JsonStep::JsonStep(std::string_view member) { steps.push_back({member.data() ? member : ""}); }
JsonStep::JsonStep(std::size_t index) { steps.push_back({{}, index}); }
JsonStep::~JsonStep() { steps.pop_back(); }

JsonError::JsonError(const std::string& what) : runtime_error(what), place(CurrentJsonPlace()) {}
void WrongJson(const std::string& what) { throw JsonError(what); }

ReadingMode::ReadingMode(Reading reading, std::vector<std::string>* problems)
    : outerReading(std::exchange(mode, reading)),
      outerProblems(std::exchange(noted, problems)),
      outerStep(std::exchange(firstStep, steps.size())) {}
ReadingMode::~ReadingMode() {
  firstStep = outerStep;
  mode = outerReading;
  noted = outerProblems;
}
std::vector<std::string> CurrentJsonPlace() {
  std::vector<std::string> place;
  for (const Step& step : std::span(steps).subspan(firstStep))
    place.push_back(step.IsRow() ? std::to_string(step.row) : std::string(step.name));
  return place;
}
Reading CurrentReading() { return mode; }

bool ReadPart(void (*read)(void* step), void* step) {
  if (mode == Reading::ANSWER && noted) return ReadPartOfAnswer(read, step);
  if (mode != Reading::SAVE) return read(step), true;
  try {
    return read(step), true;
  } catch (const JsonError& error) {
    NoteProblem(error.place, error.what());
  } catch (const std::exception& error) {
    NoteProblem(CurrentJsonPlace(), error.what());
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
