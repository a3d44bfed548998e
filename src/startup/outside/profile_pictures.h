// The pictures that players have in their social network. FbController knows where they are.
#pragma once
#include <functional>
#include <string>

#include "core/services/service.h"

class ProfilePictures {
public:
  virtual ~ProfilePictures() = default;
  // Answers once with the name of a sprite, or with none when there is no picture.
  virtual void Get(const std::string& playerId, std::function<void(const std::string& sprite)> answer);
};
