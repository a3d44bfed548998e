#include "engine/play/service_answers.h"

#include <map>

namespace {
std::map<std::string, std::string>& Answers() {
  static auto& answers = *new std::map<std::string, std::string>;
  return answers;
}
}  // namespace

void SetServiceAnswer(const std::string& service, const std::string& answer) { Answers()[service] = answer; }

std::string ServiceAnswer(const std::string& service) {
  const auto found = Answers().find(service);
  return found == Answers().end() ? "" : found->second;
}

void ForgetServiceAnswers() { Answers().clear(); }
