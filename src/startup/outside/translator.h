// Who translates for MachineTranslation while that has no key for the service outside.
#pragma once
#include <functional>
#include <string>

#include "core/services/service.h"

class Translator {
public:
  virtual ~Translator() = default;
  // Answers once; with "" when it can't.
  virtual void Translate(const std::string& /*text*/, const std::string& /*languageCode*/,
                         std::function<void(const std::string& translated)> answer) {
    answer("");
  }
};
